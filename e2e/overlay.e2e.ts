import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import { expect, it } from 'vitest';
import { beginStory } from './harness/begin-story';
import { expectOverGame, GAME_PLACES, middleOf } from './harness/overlay';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

/** No manifest serves it, so nothing but the debug overlay opens over it. */
const GAME = { classId: OwGameId.Valorant, name: 'Valorant' };

it.each(['first', 'scaled'] as const)(
  'the debug overlay shares the mouse with a game on the %s display',
  async (where) => {
    const place = GAME_PLACES[where];
    const story = await beginStory({ processEnv: TWO_DISPLAYS });
    const { games } = story.standIns;
    await story.start();
    const main = await story.window();
    await main.evaluate(
      `__DESKTOP__BRIDGE__.eventBus.addEventListener('GAME_WINDOW_UPDATED', (report) => (window.report = report))`,
    );
    // Answered only after the subscription, which travels the same way.
    expect(await main.evaluate('__DESKTOP__BRIDGE__.getOverlayWindowClientResolution()')).toBeNull();

    await games.launchGame({ ...GAME, window: { bounds: place.bounds } });
    expect(await until('the window report', () => main.evaluate('window.report'))).toMatchObject({
      gameId: GAME.classId,
      gameWindowInfo: {
        bounds: place.bounds,
        logicWidth: place.logical.width,
        logicHeight: place.logical.height,
        dpiScale: place.scale,
      },
    });

    // The first call makes the window, the second shows it.
    const open = () => story.callService('OverlayManagerService', 'openWindow', WindowKey.CORV_DEBUG_OVERLAY);
    await open();
    await open();
    const overlay = await story.window(WindowKey.CORV_DEBUG_OVERLAY);
    await expectOverGame(overlay, {
      ...place,
      bounds: { ...place.bounds, width: 1920, height: 1080 },
      logical: { width: 1920 / place.scale, height: 1080 / place.scale },
    });

    const pointAt = async (card: string, passthrough: string) => {
      const point = await middleOf(overlay, card);
      await games.mouse({ type: 'move', ...point });
      await until(passthrough, async () => (await games.inspect()).windows[0]?.passthrough === passthrough);
      return point;
    };
    const capturing = await pointAt('#widget2', 'noPassThrough');
    expect(await overlay.evaluate('__DESKTOP__BRIDGE__.getCursorPosition()')).toEqual({
      x: capturing.x / place.scale,
      y: capturing.y / place.scale,
    });
    const dropped = { x: capturing.x + 90, y: capturing.y - 60 };
    expect(await games.mouse({ type: 'down', ...capturing })).toMatchObject({ reachedGame: false });
    await games.mouse({ type: 'move', ...dropped });
    await games.mouse({ type: 'up', ...dropped });
    expect(await middleOf(overlay, '#widget2')).toEqual(dropped);
    await overlay.screenshot(`debug-overlay-${where}`);

    const passing = await pointAt('#widget1', 'passThroughAndNotify');
    expect(await games.click(passing)).toMatchObject({ reachedGame: true });
  },
);

it("a person starts a game from the web app's panel and hides its overlay with the hotkey", async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { games } = story.standIns;
  await story.start();
  const main = await story.window();
  await main.reloadedBy(() => main.click('#start-game'));
  const { name } = await until('the overlay', async () => (await games.inspect()).windows[0]);
  const overlay = await story.window(name);
  await until('the hotkey', async () => (await games.inspect()).hotkeys.length > 0);
  await main.click('#resize-game');
  await until('the new size', async () => (await overlay.text('#size')) === '1280 × 720');
  await overlay.screenshot('stand-in-overlay');
  await main.screenshot('game-panel');

  for (const isHidden of [true, false]) {
    await main.click('#press-hotkey');
    await until('the switch', () =>
      overlay.evaluate(`document.querySelector('#overlay').hidden === ${isHidden}`),
    );
  }

  await main.click('#end-game');
  await expect
    .poll(() => games.inspect(), { timeout: 10_000 })
    .toEqual({ games: [], windows: [], hotkeys: [] });
});

it('a game that ran before the app gets its overlay, and a new one when that hangs', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { games } = story.standIns;
  const { bounds } = GAME_PLACES.scaled;
  await games.launchGame({ classId: OwGameId.Deadlock, name: 'Deadlock', window: { bounds } });
  await story.start('--ow-game-launch');
  const { name } = await until('the overlay', async () => (await games.inspect()).windows[0]);
  const hung = await story.window(name);
  await expectOverGame(hung, GAME_PLACES.scaled);

  await hung.evaluate('void setTimeout(() => { for (;;); })');
  // In steps, since one long leap would pass for a sleep.
  await until('the end of the hung window', () => story.jump(5000).then(async () => !(await hung.state())));
  await expectOverGame(await story.window(name), GAME_PLACES.scaled);
});
