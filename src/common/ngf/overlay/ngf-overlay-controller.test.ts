/*
 * Runs the overlay controller against a scripted game and platform, and checks which windows and
 * hotkeys exist afterwards. `overlayFeature` builds the controller with its settings and returns
 * the steps that the tests share: launching, switching the setting and announcing hotkeys as the
 * page would. The first group covers the window through failures, crashes, settings and repeated
 * runs, the second the hotkeys. Time passes only through the bed's clock, so long waits cost
 * nothing.
 */
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { HotkeyDefaultsAnnouncement } from '@corvantile/corv-shared/common/types/hotkeys';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import {
  GAME,
  GAME_ID,
  KEY,
  ON_FIRST_DISPLAY,
  ON_SCALED_DISPLAY,
} from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, it, vi } from 'vitest';
import { overlayBed } from '../../services/overlay-manager-service/overlay-bed.fixture';
import {
  OVERLAY_CRASH_PAUSE_MS,
  OVERLAY_PACE,
} from '../../services/overlay-manager-service/overlay-manager-service.impl';
import { NGFOverlayControllerImpl } from './ngf-overlay-controller.impl';

const { IN_GAME_OVERLAY_ENABLED, OL_DOCUMENT_SETTINGS } = NGFSettingsKey;
const key = (keyCode: number) => ({ title: '', keyCode });

async function overlayFeature(feature: { windowKey?: string } = { windowKey: 'a' }) {
  const bed = await overlayBed();
  const { manifest, bus, settings, script } = bed;
  // The overlay is on by default and the user has changed no hotkey, so a test that sets nothing
  // gets an open window and the page's own keys.
  settings.connectDefaultSettings(
    { [IN_GAME_OVERLAY_ENABLED]: true, [OL_DOCUMENT_SETTINGS]: null },
    'deadlock',
  );
  const controller = bed.own(
    new NGFOverlayControllerImpl(manifest, feature, bus, settings, bed.manager, bed.clock),
  );
  // Opening and closing run in a queue, so the state is read only after pending work has settled.
  const state = () => bed.settle().then(() => script.inspect());
  return {
    ...bed,
    controller,
    state,
    // The controller hears of the start before the game's window appears. The opposite order takes
    // another path in the controller and has its own test.
    launch: async () => {
      await controller.onGameStarted(GAME);
      script.launchGame(GAME);
      return state();
    },
    // The game can be named, to show that another game's setting is ignored.
    enable: (isOn: boolean, game = 'deadlock') => settings.set(IN_GAME_OVERLAY_ENABLED, isOn, game),
    announce: (changes: Partial<HotkeyDefaultsAnnouncement> = {}) =>
      bus.dispatchEvent(CommonEventBusKeys.NGF_OL_HOTKEY_DEFAULTS_LOADED, {
        game: 'deadlock',
        activationHotkeyName: 'show',
        hotkeys: { show: key(KEY.TAB), 'upgrade-check': key(KEY.U) },
        ...changes,
      }),
  };
}

const OVER_THE_GAME = [{ isVisible: true, bounds: { x: 0, y: 0, width: 1280, height: 720 } }];

describe('the window', () => {
  it('covers the game, see-through and without taking the focus, and tells pages of a new size', async () => {
    const { launch, runtime, script, record, state } = await overlayFeature();
    const resolutions = record(CommonEventBusKeys.OVERLAY_RESOLUTION_CHANGED);
    expect((await launch()).windows).toMatchObject(OVER_THE_GAME);
    expect(runtime.windows.created).toMatchObject([
      {
        focused: false,
        backgroundColor: '#00000000',
        page: { insertedCss: [expect.stringContaining('transparent')] },
      },
    ]);

    // Only the second change brings an event: 1500 by 900 physical pixels are 1000 by 600 logical
    // ones at a scale of 1.5. Neither the opening nor this first change is reported as a new size.
    script.setGameWindow(GAME_ID, { bounds: { ...ON_FIRST_DISPLAY, x: 0 } });
    script.setGameWindow(GAME_ID, { bounds: ON_SCALED_DISPLAY });
    expect((await state()).windows).toMatchObject([{ bounds: { width: 1500, height: 900 } }]);
    expect(resolutions).toEqual([{ width: 1500, height: 900, logicalWidth: 1000, logicalHeight: 600 }]);
  });

  it('opens over a game whose window was reported before the start', async () => {
    const { controller, script, state } = await overlayFeature();
    // The window is reported while the controller does not yet count the game as running. It is
    // not reported again, so `onGameStarted` has to look for it itself.
    script.launchGame(GAME);
    await controller.onGameStarted(GAME);
    expect((await state()).windows).toMatchObject(OVER_THE_GAME);
  });

  it('opens once the web app can be reached again, unless the game has ended', async () => {
    const { launch, runtime, clock, state, script, controller } = await overlayFeature();
    runtime.windows.loadFailure = () => ({ code: -106, desc: 'offline' });
    expect((await launch()).windows).toEqual([]);
    // The attempt after this pause fails as well. The next one is given twice the time, and by
    // then the page loads.
    await clock.advance(OVERLAY_PACE.firstMs);
    expect((await state()).windows).toEqual([]);
    runtime.windows.loadFailure = () => undefined;
    await clock.advance(2 * OVERLAY_PACE.firstMs);
    expect((await state()).windows).toMatchObject(OVER_THE_GAME);

    // The open window fails just before the game ends, which would normally call for another
    // attempt.
    runtime.windows.created
      .at(-1)!
      .page.emit('load-failed', { code: -2, desc: '', url: '', isMainFrame: true });
    await controller.onGameStopped(GAME);
    script.exitGame(GAME_ID);
    // Taking the number out now matters, since `created` is a live array that would grow along
    // with any late window.
    const { length } = runtime.windows.created;
    await clock.advance(OVERLAY_PACE.longestMs);
    expect(runtime.windows.created).toHaveLength(length);
  });

  it('starts few browsers for a page that cannot be had all match long, and a new match begins anew', async () => {
    const { launch, runtime, clock, script, controller } = await overlayFeature();
    runtime.windows.loadFailure = () => ({ code: -106, desc: 'offline' });
    for (const match of [1, 2]) {
      await launch();
      await clock.advance(40 * MINUTE);
      // The list runs on across matches, so 12 and then 24 are expected. A second match that kept
      // the long pauses of the first would fall short of 24.
      expect(runtime.windows.created).toHaveLength(12 * match);
      await controller.onGameStopped(GAME);
      script.exitGame(GAME_ID);
    }
  });

  it('is back a minute after a crash that took it away', async () => {
    const { launch, runtime, clock, state } = await overlayFeature();
    await launch();
    const [first] = runtime.windows.created;
    first!.page.emit('process-gone', { reason: 'crashed', exitCode: 1 });
    first!.destroy();
    expect((await state()).windows).toEqual([]);
    await clock.advance(OVERLAY_CRASH_PAUSE_MS);
    expect((await state()).windows).toMatchObject(OVER_THE_GAME);
  });

  it("follows its own game's setting, where the last switch decides", async () => {
    const { launch, enable, announce, state, settings, bus } = await overlayFeature();
    // Switched off before the launch, so the first expectation shows that a start alone opens
    // nothing.
    enable(false);
    expect((await launch()).windows).toEqual([]);
    // The switches follow each other without a wait, so their steps queue up. On, off, on must end
    // with one open window, and the other game's "off" must not close it.
    for (const isOn of [true, false, true]) enable(isOn);
    enable(false, 'diablo-4');
    expect((await state()).windows).toMatchObject(OVER_THE_GAME);

    // Gives the overlay hotkeys to lose, so that the empty list after switching off proves
    // something.
    announce();
    enable(false);
    expect(await state()).toMatchObject({ windows: [], hotkeys: [] });
    // The default is on, so the window comes back. The hotkeys do not, because switching off
    // dropped the announcement and no page has announced since.
    settings.resetToDefault();
    bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    expect(await state()).toMatchObject({ windows: OVER_THE_GAME, hotkeys: [] });
  });

  it('closes at a stop without an exit report, and opens in the next run', async () => {
    const { launch, controller, announce, state, script } = await overlayFeature();
    await launch();
    announce();
    // The game's window still exists here, as its exit is scripted only further down. The overlay
    // must close on the stop alone.
    await controller.onGameStopped(GAME);
    expect(await state()).toMatchObject({ windows: [], hotkeys: [] });
    script.exitGame(GAME_ID);
    expect((await launch()).windows).toMatchObject(OVER_THE_GAME);
  });

  it('stays away without a window key, while the hotkeys work', async () => {
    // An empty feature entry has no `windowKey`: no widget is set up and an error is logged, but
    // the hotkeys manager starts all the same.
    const { launch, announce, state } = await overlayFeature({});
    await launch();
    announce({ hotkeys: { show: key(KEY.TAB) } });
    expect(await state()).toMatchObject({ windows: [], hotkeys: ['show'] });
    expect(loggedText()).toContain('IN_GAME_OVERLAY feature for deadlock has no windowKey');
  });
});

describe("the page's hotkeys", () => {
  // The columns are a label, the key of `show`, the announced activation name, the keys pressed
  // and the expected upgrade checks. U alone does nothing while Tab is the activation key. Holding
  // Alt as well still gives one check, through the `:alt` variant. An activation name that matches
  // no hotkey leaves U free to work alone, whereas an activation hotkey without a key keeps it
  // silent.
  it.each([
    ['Tab', KEY.TAB, 'show', [KEY.U], 0],
    ['Tab', KEY.TAB, 'show', [KEY.TAB, KEY.U], 1],
    ['Tab', KEY.TAB, 'show', [KEY.TAB, KEY.ALT, KEY.U], 1],
    ['Alt', KEY.ALT, 'show', [KEY.ALT, KEY.U], 1],
    ['Tab', KEY.TAB, 'missing', [KEY.U], 1],
    ['no key', 0, 'show', [KEY.U], 0],
  ])('with %s (%i) as "%s", keys %j check upgrades %i times', async (_label, code, name, keys, times) => {
    const { launch, announce, record, press } = await overlayFeature();
    const states = record(CommonEventBusKeys.HOTKEY_CHANGED_STATE_ELECTRON);
    await launch();
    announce({ activationHotkeyName: name, hotkeys: { show: key(code), 'upgrade-check': key(KEY.U) } });
    press(...keys);
    expect(states.filter((state) => state['upgrade-check'] === 'pressed')).toHaveLength(times);
    // The release of `show` is expected exactly when its own key was among those pressed; code 0
    // never is.
    expect(states.some((state) => state.show === 'released')).toBe(keys.includes(code));
  });

  it("take the user's changes, but only for names that the page announced", async () => {
    const { launch, announce, settings, press, script } = await overlayFeature();
    await launch();
    // Another game's announcement registers nothing.
    announce({ game: 'diablo-4' });
    expect(script.inspect().hotkeys).toEqual([]);
    announce();
    settings.set(OL_DOCUMENT_SETTINGS, { hotkeys: { show: key(KEY.H), extra: key(KEY.G) } }, 'deadlock');
    // Read without settling, since registration happens while the event is dispatched. `extra` is
    // missing because the page did not announce it, and only `upgrade-check` gets an `:alt`
    // variant.
    expect(script.inspect().hotkeys).toEqual(['show', 'upgrade-check', 'upgrade-check:alt']);
    // H has taken the place of Tab as the key to hold, so Tab with U reaches nothing and H with U
    // reaches the upgrade check.
    expect([press(KEY.TAB, KEY.U)?.receivers, press(KEY.H, KEY.U)?.receivers]).toEqual([
      [],
      ['upgrade-check'],
    ]);
  });

  it('are registered again after a failure, and otherwise left alone', async () => {
    const { launch, announce, platform } = await overlayFeature();
    await launch();
    // Only the first registration throws. The spy can come after the launch because nothing is
    // registered before an announcement.
    const register = vi
      .spyOn(platform.scripted.overlay.hotkeys, 'register')
      .mockThrowOnce(new Error('taken'));
    // The counts are running totals. The first announcement tries 3 hotkeys and gets 2, the second
    // finds the set incomplete and tries all 3 again, making 6, and the third finds it complete
    // and adds none.
    const counts = [1, 2, 3].map(() => (announce(), register.mock.calls.length));
    expect(counts).toEqual([3, 6, 6]);
  });
});
