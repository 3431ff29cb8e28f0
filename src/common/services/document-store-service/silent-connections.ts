import { AsyncLocalStorage } from 'node:async_hooks';
import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import type { ClientHttp2Stream, Http2Session } from 'node:http2';
import type { Socket } from 'node:net';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';

const LOOK_PERIOD_MS = 30_000;
/** Counted in looks, so that a sleep of the machine is no silence. */
const SILENT_LOOKS = 2;

/** Tells of every connection that this process begins. */
const CONNECTIONS = 'net.client.socket';
/** Tells of every HTTP/2 request of this process. The document store's client is the only one that makes any. */
const REQUESTS = 'http2.client.stream.created';

/** Others, such as those to the League client, may be silent on purpose. */
const storeClient = new AsyncLocalStorage<true>();

/** All connections that come of this, now or later, count as the document store's. */
export function asStoreClient<T>(action: () => T): T {
  return storeClient.run(true, action);
}

/**
 * Ends the document store's connections that bring nothing, as after a sleep or a router's reconnect, or if nobody
 * answers from the start; the client then makes new ones. gRPC has such a keepalive, but the client gives nobody a way
 * to turn it on.
 */
export function endSilentConnections(clock: Clock): Disposable {
  const connections = new Map<Socket, { bytesRead: number; silentLooks: number }>();
  const sessions = new Set<Http2Session>();
  const onConnection = (message: unknown) => {
    const { socket } = message as { socket: Socket };
    if (storeClient.getStore()) connections.set(socket, { bytesRead: -1, silentLooks: 0 });
  };
  const onRequest = (message: unknown) => {
    const { session } = (message as { stream: ClientHttp2Stream }).stream;
    if (session) sessions.add(session);
  };
  const look = () => {
    for (const [socket, last] of connections) {
      const { bytesRead } = socket;
      if (socket.destroyed) connections.delete(socket);
      else if (bytesRead !== last.bytesRead) connections.set(socket, { bytesRead, silentLooks: 0 });
      // Without an error, gRPC (1.14) goes on waiting for an answer to its TLS handshake.
      else if (++last.silentLooks === SILENT_LOOKS)
        socket.once('error', () => {}).destroy(new Error('the document store is silent'));
    }
    // So that a connection in order brings something until the next look.
    for (const session of sessions) {
      if (session.destroyed) sessions.delete(session);
      else session.ping(() => {});
    }
  };
  subscribe(CONNECTIONS, onConnection);
  subscribe(REQUESTS, onRequest);
  const timer = clock.every(LOOK_PERIOD_MS, () => asStoreClient(look));
  return toDisposable(() => {
    unsubscribe(CONNECTIONS, onConnection);
    unsubscribe(REQUESTS, onRequest);
    dispose(timer);
  });
}
