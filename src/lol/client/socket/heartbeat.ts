import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { throttle } from '@corvantile/framework/time/throttle';
import type { WebSocket } from 'ws';

export const OW_WEBSOCKET_CONNECTOR_CONFIG = {
  pingInterval: 5000,
  pingTimeout: 30_000,
  logHeartbeatInterval: 60_000,
};

/**
 * Keeps an open socket from going idle, and ends one on which nothing comes or goes any more. Silence is counted in
 * beats, since the clock also runs while the computer sleeps.
 */
export function startHeartbeat(socket: WebSocket, clock: Clock, log: Logger): Disposable {
  const { pingInterval, pingTimeout, logHeartbeatInterval } = OW_WEBSOCKET_CONNECTOR_CONFIG;
  const logRarely = throttle(clock, logHeartbeatInterval, log.debug);
  let unanswered = 0;
  const onPong = () => void (unanswered = 0);

  log.debug('start heartbeat');
  socket.on('pong', onPong);
  const ticks = clock.every(pingInterval, () => {
    if (unanswered++ * pingInterval >= pingTimeout) {
      log.debug('heartbeat -> WS connection is not alive');
      return socket.terminate();
    }
    logRarely('heartbeat -> WS connection alive');
    socket.ping();
    socket.send('[0]', (error) =>
      error ? log.error('custom pong error', { error: error.message }) : onPong(),
    );
  });

  return toDisposable(() => {
    log.debug('stop heartbeat');
    socket.off('pong', onPong);
    dispose(ticks);
    dispose(logRarely);
  });
}
