import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { throttle } from '@corvantile/framework/time/throttle';
import type { WebSocket } from 'ws';

const BEAT_MS = 5000;
const SILENCE_LIMIT_MS = 30_000;
const LOG_PAUSE_MS = 60_000;

/**
 * Keeps an open socket from going idle, and ends one on which nothing comes or goes any more. Silence is counted in
 * beats, since the clock also runs while the computer sleeps.
 */
export function startHeartbeat(socket: WebSocket, clock: Clock, log: Logger): Disposable {
  const logRarely = throttle(clock, LOG_PAUSE_MS, log.debug);
  let unanswered = 0;
  const onPong = () => void (unanswered = 0);

  log.debug('start heartbeat');
  socket.on('pong', onPong);
  const ticks = clock.every(BEAT_MS, () => {
    if (unanswered++ * BEAT_MS >= SILENCE_LIMIT_MS) {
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
