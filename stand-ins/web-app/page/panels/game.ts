/*
 * Launches, moves, resizes and ends a game through the desk, and shows which games, overlay
 * windows and hotkeys the platform then knows. A button runs its action and reads that state once.
 * Game events from the desktop start a follower that goes on reading for a limited time, as the
 * overlay catches up later than the event. The last window bounds are kept in the card, so each
 * move or resize builds on the one before.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { hotkeyToBinding } from '@corvantile/corv-shared/common/utils/hotkeys';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { OverlayState } from '@corvantile/corv-shared/desktop/types/game-script';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Rect } from '@corvantile/framework/geometry';
import { bridge } from '../bridge';
import { callDesk } from '../desk';
import { TOGGLE_HOTKEY } from '../overlay/toggle-hotkey';
import { type Card, element, type Panel } from '../panel';

/** Right of this panel. */
const FIRST_BOUNDS: Rect = { x: 950, y: 120, width: 960, height: 540 };
/** Overlay and hotkeys follow a game's start or change within seconds, and the platform tells nobody. */
const FOLLOW_MS = 20_000;
/**
 * Within `FOLLOW_MS` this makes about 40 rounds.
 */
const REFRESH_MS = 500;

/**
 * Steps the window and wraps around, so it stays near its first place: x goes 950, 1010, 1070 and
 * back to 950, while y goes 120, 160, 200, 0, 40, 80 and back to 120.
 */
const moved = (bounds: Rect): Rect => ({
  ...bounds,
  x: FIRST_BOUNDS.x + ((bounds.x - FIRST_BOUNDS.x + 60) % 180),
  y: (bounds.y + 40) % 240,
});
/**
 * Switches between 960 × 540 and 1280 × 720 and leaves the position as it is.
 */
const resized = (bounds: Rect): Rect =>
  bounds.width === FIRST_BOUNDS.width
    ? { ...bounds, width: 1280, height: 720 }
    : { ...bounds, width: 960, height: 540 };

/** Gives the function that shows anew what the platform knows, and tells whether a game runs. */
function showState(card: Card): () => Promise<boolean> {
  const showGames = card.fact('running-games', 'Running');
  const showOverlays = card.fact('overlay-windows', 'Overlays');
  const showHotkeys = card.fact('overlay-hotkeys', 'Hotkeys');
  const list = (names: unknown[]) => names.join(', ') || '–';
  return async () => {
    const { games, windows, hotkeys } = await callDesk<OverlayState>('overlay.inspect');
    // An id without a name in the enum is shown as the id itself.
    showGames(list(games.map((id) => OwGameId[id] ?? id)));
    showOverlays(list(windows.map(({ bounds }) => `${bounds.width} × ${bounds.height}`)));
    showHotkeys(list(hotkeys));
    return games.length > 0;
  };
}

/** Gives the function that keeps the card fresh for a while. Asking all the time would keep an idle app awake. */
function follower(refresh: () => Promise<unknown>): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  return () => {
    const until = performance.now() + FOLLOW_MS;
    // A further call ends the earlier interval and starts a full new period, so events in quick
    // succession leave one timer running.
    clearInterval(timer);
    timer = setInterval(() => {
      // The round that finds the time used up stops the interval but still refreshes, as a last
      // look.
      if (performance.now() > until) clearInterval(timer);
      // The next round mends what a failure leaves stale.
      refresh().catch(() => {});
    }, REFRESH_MS);
  };
}

export const panel: Panel = {
  title: 'Game',
  order: 20,
  async fill(card) {
    const refresh = showState(card);
    const choice = element('select', { id: 'game-choice', ariaLabel: 'Game' });
    const gameIds = await callDesk<OwGameId[]>('manifests.gameIds');
    // An option's value is text, so the id is written as a string here and turned back into a
    // number at the click.
    choice.append(...gameIds.map((id) => new Option(OwGameId[id], String(id))));
    card.body.append(choice);

    let bounds = FIRST_BOUNDS;
    const button = (id: string, label: string, action: (classId: number) => Promise<unknown>) =>
      card.button(id, label, async () => {
        // If the action fails, the refresh is skipped and the failure goes to the card.
        await action(Number(choice.value));
        await refresh();
      });
    // `bounds` changes as the call is made, not when it is answered, so a quick second press goes
    // on from the newest place.
    const place = (classId: number, next: Rect) =>
      callDesk('overlay.setGameWindow', classId, { bounds: (bounds = next) });

    button('start-game', 'Start', async (classId) => {
      await callDesk('overlay.launchGame', { classId, name: OwGameId[classId] });
      // A started game begins at the first bounds again, wherever the previous one was moved. The
      // window is set after the launch has been answered.
      await place(classId, FIRST_BOUNDS);
    });
    button('end-game', 'End', (classId) => callDesk('overlay.exitGame', classId));
    card.body.append(element('br'));
    button('move-game', 'Move', (classId) => place(classId, moved(bounds)));
    button('resize-game', 'Resize', (classId) => place(classId, resized(bounds)));
    // A press that overtook the release before it would pass for a repeat.
    const presses = new SerialQueue();
    // Down and up form one entry of the queue, so two quick clicks give down, up, down, up.
    button('press-hotkey', `Press ${hotkeyToBinding(TOGGLE_HOTKEY)}`, () =>
      presses.add(async () => {
        await callDesk('overlay.keyDown', TOGGLE_HOTKEY.keyCode);
        await callDesk('overlay.keyUp', TOGGLE_HOTKEY.keyCode);
      }),
    );
    button('send-event', 'Score a kill', (gameId) =>
      callDesk('overlay.sendEvent', { gameId, feature: 'match_info', key: 'kill', value: null }),
    );
    const follow = follower(refresh);
    const { GAME_LAUNCHED, GAME_WINDOW_UPDATED, GAME_EXIT } = DesktopEventBusKeys;
    for (const change of [GAME_LAUNCHED, GAME_WINDOW_UPDATED, GAME_EXIT])
      bridge.eventBus.addRemoteEventListener(change, follow);
    // A game that was running before this page loaded may send no further event, so following
    // starts at once.
    if (await refresh()) follow();
  },
};
