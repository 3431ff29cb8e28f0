/*
 * Turns a verdict on a request that the browser holds paused into the one protocol command that
 * releases it. `settle` waits for the verdict and picks the command by its shape; a reply whose
 * body is still to be read takes a turn in a shared queue and then passes through `settle` again
 * with its bytes.
 */
import { STATUS_CODES } from 'node:http';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';

export type PausedRequest = Protocol.Fetch.RequestPausedEvent;

export interface Reply {
  status: number;
  headers: Record<string, string>;
  /** A long one is read only when its turn has come. */
  body?: Uint8Array | (() => Promise<Uint8Array>);
}

export type Verdict = Reply | 'pass' | { referrer: string } | Protocol.Network.ErrorReason;

/**
 * A 307 keeps the method and the body of the request, unlike a 302.
 */
export function redirectTo(location: string): Reply {
  return { status: 307, headers: { location, 'access-control-allow-origin': '*' } };
}

/** The browser answers nothing while it takes a long body: several at once would pass for a hang, and fill the memory. */
const longBodies = new SerialQueue();

export async function settle(
  session: Session,
  paused: PausedRequest,
  judgement: Promise<Verdict>,
): Promise<void> {
  const { requestId, request } = paused;
  // A judgement that rejects fails the request, which would otherwise stay paused.
  const verdict = await judgement.catch((): Verdict => 'Failed');
  if (verdict === 'pass') session.post('Fetch.continueRequest', { requestId });
  else if (typeof verdict === 'string')
    session.post('Fetch.failRequest', { requestId, errorReason: verdict });
  else if ('referrer' in verdict) {
    // Headers given here replace the whole set, so the request's own are copied in first.
    const headers = toEntries({ ...request.headers, Referer: verdict.referrer });
    session.post('Fetch.continueRequest', { requestId, headers });
  } else if (typeof verdict.body === 'function') {
    const { body: read } = verdict;
    const whole = async () => ({ ...verdict, body: await read() });
    // `whole()` runs only inside the queued task, so reading waits too. The second pass finds
    // bytes, not a function, and so never queues within the queue.
    await longBodies.add(() => settle(session, paused, whole()));
  } else {
    const fulfilled = session.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: verdict.status,
      responsePhrase: STATUS_CODES[verdict.status] ?? 'Unknown',
      responseHeaders: toEntries(verdict.headers),
      body: Buffer.from(verdict.body ?? []).toString('base64'),
    });
    // The page may have gone.
    await fulfilled.catch(() => {});
  }
}

export function toEntries(headers: Record<string, string>): Protocol.Fetch.HeaderEntry[] {
  return Object.entries(headers).map(([name, value]) => ({ name, value }));
}
