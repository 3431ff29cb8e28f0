import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import type { ClientHttp2Stream, Http2Session } from 'node:http2';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';

const PING_PERIOD_MS = 30_000;
/** Counted in pings, so that a sleep of the machine is no silence. */
const UNANSWERED_PINGS = 2;

/** Tells of every HTTP/2 request of this process. The document store's client is the only one that makes any. */
const REQUESTS = 'http2.client.stream.created';

/**
 * Ends connections that no longer answer, as after a sleep or a router's reconnect; the client then makes new ones.
 * gRPC has such a keepalive, but the client gives nobody a way to turn it on.
 */
export function endSilentConnections(clock: Clock): Disposable {
  const unanswered = new Map<Http2Session, number>();
  const onRequest = (message: unknown) => {
    const { session } = (message as { stream: ClientHttp2Stream }).stream;
    if (!session || unanswered.has(session)) return;
    unanswered.set(session, 0);
    session.once('close', () => unanswered.delete(session));
  };
  subscribe(REQUESTS, onRequest);
  const timer = clock.every(PING_PERIOD_MS, () => {
    for (const [session, count] of unanswered) {
      if (count === UNANSWERED_PINGS) session.destroy();
      if (session.destroyed) continue;
      unanswered.set(session, count + 1);
      session.ping((failure) => {
        if (!failure) unanswered.set(session, 0);
      });
    }
  });
  return toDisposable(() => {
    unsubscribe(REQUESTS, onRequest);
    dispose(timer);
  });
}
