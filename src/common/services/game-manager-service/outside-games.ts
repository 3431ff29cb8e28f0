import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import type { GameManagerService } from './game-manager-service.types';

/** How often to look whether the game is over. At the start it gives the platform time to report one that runs. */
const GAME_CHECK_MS = 15_000;

/** Runs it once, as soon as no game is found running. It never looks at once. */
export function outsideGames(
  clock: Clock,
  games: Pick<GameManagerService, 'hasRunningGame'>,
  run: () => unknown,
): Disposable {
  const checks = clock.every(GAME_CHECK_MS, () => {
    if (games.hasRunningGame()) return;
    dispose(checks);
    run();
  });
  return checks;
}
