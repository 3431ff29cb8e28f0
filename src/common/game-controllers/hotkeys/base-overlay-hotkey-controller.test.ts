/*
 * Exercises the hotkey controller and its helpers against a scripted overlay platform. `started`
 * builds a small subclass with the real merge function, launches the game and starts the
 * controller, but leaves `installAll` to each test. The tests then press keys, send changes over
 * the event bus and compare who received the key, whether the game got it too, and which labels
 * the pages were told. The last two tests need no controller and check key labels alone.
 */
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type {
  HotkeyOverrides,
  OverlayHotkey,
  OverlayHotkeys,
} from '@corvantile/corv-shared/common/types/hotkeys';
import { followKeyboard, hotkeyToBinding, MOD } from '@corvantile/corv-shared/common/utils/hotkeys';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { GAME, GAME_ID, KEY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, it, onTestFinished, vi } from 'vitest';
import { overlayBed } from '../../services/overlay-manager-service/overlay-bed.fixture';
import { BaseOverlayHotkeysControllerImpl } from './base-overlay-hotkey-controller.impl';
import {
  getHotkeyBinding,
  getModifierKeyCode,
  mergeHotkeyWithOverlayToggleHotkey,
} from './base-overlay-hotkey-controller.utils';

/**
 * Only the toggle lets its key through to the game, which the first test reads from `reachedGame`.
 */
const hotkeys: OverlayHotkeys = {
  toggle: { title: 'Overlay', keyCode: KEY.TAB, passthrough: true },
  gold: { title: 'Gold', keyCode: KEY.G },
};

async function started({ isReady = true } = {}) {
  const bed = await overlayBed({ isReady });
  const onGold = vi.fn();
  const notices: string[][] = [];
  class Controller extends BaseOverlayHotkeysControllerImpl {
    protected readonly manifest = {
      game: 'deadlock',
      gameIds: [GAME_ID],
      hotkeys,
      overlayToggleHotkey: 'toggle',
    };
    /**
     * The toggle has no callback on purpose: it is still registered and receives its key.
     */
    protected readonly overlayHotkeyCallbackMap = { gold: onGold };
    protected mergeWithOverlayToggleHotkey = mergeHotkeyWithOverlayToggleHotkey;
    protected notify(installed: OverlayHotkeys) {
      // Kept as labels in table order, so a later change to the controller's table cannot alter an
      // earlier notice.
      notices.push(Object.values(installed).map(hotkeyToBinding));
    }
  }
  const controller = bed.own(new Controller(bed.bus, bed.settings, bed.manager));
  bed.script.launchGame(GAME);
  await controller.onGameStarted(GAME);
  // Not awaited: the controller registers the new table before its first await, so a test can
  // press keys right after a change. An await put before the registration would break that.
  const change = (changes: HotkeyOverrides) =>
    bed.bus.dispatchEvent(CommonEventBusKeys.HOTKEY_CHANGED_ELECTRON, changes);
  return { ...bed, controller, onGold, notices, change };
}

it('lets a widget key act only while the toggle key is held, and only until the game stops', async () => {
  const { controller, press, onGold, script, change, manager } = await started();
  (await manager.openWindow('a'))?.window.showInactive();
  expect(script.inspect().hotkeys).toEqual([]);
  await controller.installAll();
  expect(press(KEY.TAB)).toEqual({ receivers: ['toggle'], reachedGame: true });
  expect(press(KEY.G)).toEqual({ receivers: [], reachedGame: true });
  // G is registered with Tab as its held key and without passthrough, so the game does not see it.
  expect(press(KEY.TAB, KEY.G)).toEqual({ receivers: ['gold'], reachedGame: false });
  // One press goes down and up again, hence both states.
  expect(onGold.mock.calls.map(([state]) => state)).toEqual(['pressed', 'released']);

  await controller.onGameStopped(GAME);
  // A controller that still listened would register its whole table again at any change, even this
  // one.
  change({ gold: null });
  expect(script.inspect().hotkeys).toEqual([]);
});

it("merges every hotkey anew with a changed toggle, and keeps the change in the settings' own map", async () => {
  const { controller, change, notices, settings, press, bus } = await started();
  await controller.installAll();
  // Gold takes over the Ctrl flag and H as its held key, giving Ctrl+H+G.
  const toggle = { title: 'Overlay', keyCode: KEY.H, modifiers: { ctrl: true } };
  change({ toggle, unknown: null });
  expect(press(KEY.CTRL, KEY.H, KEY.G)?.receivers).toEqual(['gold']);
  expect(settings.get(CommonSettingsKey.HOTKEY_OVERRIDES)).toEqual({ toggle });
  expect(loggedText()).toContain('no hotkey for unknown');

  // Null brings back the manifest's Tab, so the third notice equals the first.
  change({ toggle: null });
  expect(notices).toEqual([
    ['Tab', 'Tab+G'],
    ['Ctrl+H', 'Ctrl+H+G'],
    ['Tab', 'Tab+G'],
  ]);
  change({ gold: { title: 'Gold', keyCode: KEY.U } });
  // The reset comes before the event, because the handler reads the overrides as they are at that
  // moment.
  settings.resetToDefault();
  expect(settings.get(CommonSettingsKey.HOTKEY_OVERRIDES)).toEqual({});
  bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
  expect(press(KEY.TAB, KEY.G)?.receivers).toEqual(['gold']);
});

// A modifier key is registered as its flag, not as a key code: with Shift as the toggle, gold
// becomes G with the shift flag and no `custom` key.
it.each([MOD.SHIFT, MOD.CTRL, MOD.ALT])('takes the modifier key %i alone as the toggle', async (keyCode) => {
  const { controller, change, press } = await started();
  await controller.installAll();
  change({ toggle: { title: 'Overlay', keyCode } });
  expect(press(keyCode)?.receivers).toEqual(['toggle']);
  expect(press(keyCode, KEY.G)?.receivers).toEqual(['gold']);
  expect(press(KEY.G)?.receivers).toEqual([]);
});

// Each of these shapes fails `hasKey`, as neither null nor undefined is greater than 0. The last
// one keeps a Ctrl flag, which must not turn gold into Ctrl+G.
it.each([{ keyCode: 0 }, { keyCode: null }, {}, { keyCode: 0, modifiers: { ctrl: true } }])(
  'leaves the game all keys while the overlay has none: %j',
  async (cleared) => {
    const { controller, change, press } = await started();
    await controller.installAll();
    change({ toggle: { title: 'Overlay', ...cleared } as OverlayHotkey });
    expect([press(KEY.G), press(KEY.CTRL, KEY.G)]).toEqual(
      Array(2).fill({ receivers: [], reachedGame: true }),
    );
    change({ toggle: null });
    expect(press(KEY.TAB, KEY.G)?.receivers).toEqual(['gold']);
  },
);

it('reports a press whose callback fails, beside a hotkey that the platform refused', async () => {
  const { controller, platform, onGold, script, record, settle } = await started();
  const states = record(CommonEventBusKeys.HOTKEY_CHANGED_STATE_ELECTRON);
  // Hits the first registration, which is the toggle's, as the table is registered in manifest
  // order.
  vi.spyOn(platform.scripted.overlay.hotkeys, 'register').mockThrowOnce(new Error('taken'));
  onGold.mockRejectedValue(new Error('broken'));
  await controller.installAll();
  // The keys stay down, so no release is reported. Gold needs Tab held, not the toggle registered,
  // and therefore still fires.
  script.keyDown(KEY.TAB);
  script.keyDown(KEY.G);
  await settle();
  expect(states).toEqual([{ gold: 'pressed' }]);
  expect(loggedText()).toMatch(/registerOne failed toggle[^]*hotkey callback failed gold pressed/);
});

it('installs nothing without the platform, but still takes and tells a change', async () => {
  const { controller, change, notices } = await started({ isReady: false });
  await controller.installAll();
  change({ gold: { title: 'Gold', keyCode: KEY.U } });
  // A single notice: `installAll` returns before the table without the platform, while a change
  // goes through it and merely registers nothing.
  expect(notices).toEqual([['Tab', 'Tab+U']]);
});

it("calls a punctuation key what the player's keyboard calls it", () => {
  // The lookup is shared by the whole module, so it is put back for the label tests below.
  onTestFinished(() => followKeyboard(() => null));
  // Null for 186 falls back to the built-in label, and G keeps its letter although this lookup
  // would answer with another one.
  followKeyboard((code) => (code === 186 ? null : 'ü'));
  expect([221, 186, 71].map((keyCode) => hotkeyToBinding({ keyCode }))).toEqual(['ü', ';', 'G']);
});

// The columns are key code, modifiers, label without the held key, label with it, and the held
// key's code. Flags come out as Ctrl, Alt, Shift, Meta whatever their order in the object, and a
// code without a name is shown in brackets.
it.each([
  [90, { ctrl: true }, 'Ctrl+Z', 'Ctrl+Z', 0],
  [71, { custom: 9 }, 'G', 'Tab+G', 9],
  [
    221,
    { meta: true, shift: true, alt: true, ctrl: true },
    'Ctrl+Alt+Shift+Meta+]',
    'Ctrl+Alt+Shift+Meta+]',
    0,
  ],
  [111, { custom: 107 }, 'Num /', 'Num ++Num /', 107],
  [123, { custom: 192 }, 'F12', '`+F12', 192],
  [19, undefined, '[19]', '[19]', 0],
])('labels key %i with %j', (keyCode, modifiers, ...expected) => {
  const hotkey = { title: '', keyCode, modifiers };
  expect([getHotkeyBinding(hotkey), hotkeyToBinding(hotkey), getModifierKeyCode(hotkey)]).toEqual(expected);
});
