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

/** Keeps an open socket from going idle. Of a socket that has gone silent it only tells the log. */
export function startHeartbeat(socket: WebSocket, clock: Clock, log: Logger): Disposable {
  const { pingInterval, pingTimeout, logHeartbeatInterval } = OW_WEBSOCKET_CONNECTOR_CONFIG;
  const logRarely = throttle(clock, logHeartbeatInterval, log.debug);
  let lastPong = clock.now() + pingInterval;
  const onPong = () => void (lastPong = clock.now());

  log.debug('start heartbeat');
  socket.on('pong', onPong);
  const ticks = clock.every(pingInterval, () => {
    if (clock.now() - lastPong >= pingTimeout) return logRarely('heartbeat -> WS connection is not alive');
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
