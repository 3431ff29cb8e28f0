import { setTimeout as delay } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import type { DisplaysData } from '@corvantile/corv-shared/desktop/types/display';
import type { ScreenState } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Rect } from '@corvantile/framework/geometry';
import type { StandIns } from '@corvantile/stand-ins/deployment';
import { SCENES } from '@corvantile/stand-ins/tft/match/script';
import { GameViewer } from '../../e2e/harness/game-viewer';
import type { Stage } from '../../e2e/harness/stage';
import { userAt } from '../../e2e/harness/user';
import { fromRoot } from '../project.ts';
import { sideBySide } from './side-by-side.ts';

const PERIOD_MS = 300;

export const openGameViewer = (standIns: StandIns) =>
  GameViewer.open(standIns, fromRoot('dist/game-window-profile'), process.env);

/** The game that has something to show. TFT's program also runs for its menus, which nobody has painted. */
export async function gameInMatch({ games, tft: { match } }: StandIns): Promise<ScreenState['game']> {
  const game = await games.shownGame();
  if (!TFT_GAME_IDS.some((id: number) => id === game?.classId)) return game;
  const isInMatch =
    match.scene && match.current.time >= SCENES.loading && match.current.time < SCENES['end-of-game'];
  return isInMatch ? game : undefined;
}

/**
 * Gives a scripted game its window for as long as it runs. The main window, with the tour's bar, stays in sight beside it.
 * `quitGame` is called when the person closes that window.
 */
export async function keepShowingGame(stage: Stage, quitGame: () => Promise<void>): Promise<never> {
  const user = userAt(stage.standIns.desk);
  let viewer: GameViewer | undefined;
  let onClosedByPerson: Disposable | undefined;
  let placedFor: Rect | undefined;
  let putMainWindowBack: (() => Promise<unknown>) | undefined;

  async function moveMainWindow(bounds: Rect): Promise<void> {
    const main = await stage.mainWindowState();
    if (!main?.isVisible || main.isMaximized || main.isMinimized) return;
    putMainWindowBack ??= () => user('user.dragWindow', main.pageId, main.bounds);
    // The app sets its own minimum again whenever it brings the window up.
    await stage.standIns.desk.call('windows.setMinimumSize', main.pageId, { width: 0, height: 0 });
    await user('user.dragWindow', main.pageId, bounds);
  }

  async function show(bounds: Rect): Promise<void> {
    if (isDeepStrictEqual(bounds, placedFor)) return;
    placedFor = bounds;
    const { workArea } = (await stage.callService<DisplaysData>('displays-service', 'getData'))
      .primaryDisplay;
    const places = sideBySide(workArea, bounds);
    await moveMainWindow(places.main);
    // Last, so that it has the keyboard.
    viewer ??= await openGameViewer(stage.standIns);
    onClosedByPerson ??= viewer.page.onClose(() => void quitGame().catch(() => {}));
    await viewer.place(places.game);
  }

  async function close(): Promise<void> {
    const [closing, putBack] = [viewer, putMainWindowBack];
    onClosedByPerson?.[Symbol.dispose]();
    viewer = onClosedByPerson = placedFor = putMainWindowBack = undefined;
    await closing?.[Symbol.asyncDispose]();
    await putBack?.();
  }

  for (;;) {
    await delay(PERIOD_MS);
    await gameInMatch(stage.standIns)
      .then((game) => (game ? show(game.bounds) : close()))
      // The app is starting anew, or the person has closed the window.
      .catch(() => {});
  }
}
