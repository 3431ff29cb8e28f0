import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { type GameIdentity, isReportOf } from '../game-controllers/game-run';

/** Every launch and window report of the game: the moments at which a launch flow that could not run tries again. */
export function followLaunchReports(
  bus: BaseEventBus,
  game: GameIdentity,
  retry: (report: { pid?: number }) => unknown,
): Disposable {
  const { GAME_WINDOW_UPDATED, GAME_LAUNCHED } = DesktopEventBusKeys;
  const subscriptions = new DisposableStack();
  subscriptions.use(
    bus.addEventListener(
      GAME_WINDOW_UPDATED,
      (report) => game.gameIds.includes(report.gameId) && retry(report),
    ),
  );
  subscriptions.use(
    bus.addEventListener(GAME_LAUNCHED, (report) => isReportOf(game, report) && retry(report)),
  );
  return subscriptions;
}
