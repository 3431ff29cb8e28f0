import { STATUS_CODES } from 'node:http';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';

export type PausedRequest = Protocol.Fetch.RequestPausedEvent;

export interface Reply {
  status: number;
  headers: Record<string, string>;
  body?: Uint8Array;
}

export type Verdict = Reply | 'pass' | { referrer: string } | Protocol.Network.ErrorReason;

export function redirectTo(location: string): Reply {
  return { status: 307, headers: { location, 'access-control-allow-origin': '*' } };
}

export async function settle(
  session: Session,
  { requestId, request }: PausedRequest,
  judgement: Promise<Verdict>,
): Promise<void> {
  const verdict = await judgement.catch((): Verdict => 'Failed');
  if (verdict === 'pass') session.post('Fetch.continueRequest', { requestId });
  else if (typeof verdict === 'string')
    session.post('Fetch.failRequest', { requestId, errorReason: verdict });
  else if ('referrer' in verdict) {
    const headers = toEntries({ ...request.headers, Referer: verdict.referrer });
    session.post('Fetch.continueRequest', { requestId, headers });
  } else {
    session.post('Fetch.fulfillRequest', {
      requestId,
      responseCode: verdict.status,
      responsePhrase: STATUS_CODES[verdict.status] ?? 'Unknown',
      responseHeaders: toEntries(verdict.headers),
      body: Buffer.from(verdict.body ?? []).toString('base64'),
    });
  }
}

export function toEntries(headers: Record<string, string>): Protocol.Fetch.HeaderEntry[] {
  return Object.entries(headers).map(([name, value]) => ({ name, value }));
}
