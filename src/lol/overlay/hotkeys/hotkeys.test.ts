/*
 * Drives the hotkeys through a scripted platform: a test enters client phases, launches the game
 * and presses keys, then looks at which hotkeys received them and which events came of it. The
 * phase has to be entered before the keys are pressed, since the installs follow the client's
 * state. Computing and parsing hotkeys are plain functions and are tested here without a platform.
 */
import { computeHotkeys } from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { resetState } from '@corvantile/game-lol/client/lcu-state';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { KEY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, it } from 'vitest';
import { LOL_GAME, lolOverlayBed } from '../overlay.fixture';
import { parseRiotKeysToOverlayHotkey } from './game-key-names';
import { bindingsByWidget } from './hotkey-map';

/**
 * The key codes of the letters, equal to the ASCII codes of the capitals.
 */
const [Q, W, E, S] = [81, 87, 69, 83];

it('installs the hotkeys at the first LoL queue that finds the platform ready, and only once', async () => {
  const { enter, platform, heard } = await lolOverlayBed({ isReady: false });
  const notices = heard(OverlayBridgeEventType.WIDGETS_HOTKEYS_CHANGED_ELECTRON);
  await enter('Lobby');
  platform.makeReady();
  // The platform is ready by now, but queue 1100 isn't served: its null matches the controller's
  // initial null, and nothing is installed.
  await enter('Lobby', 1100);
  expect(notices).toEqual([]);
  await enter('Matchmaking');
  await enter('ChampSelect');
  expect(notices).toEqual([computeHotkeys(lolManifest, {})]);
});

it('gives the window the mouse while Tab is held, and reports the overviews that are opened', async () => {
  const events = trackedEvents();
  const { enter, script, press } = await lolOverlayBed();
  script.launchGame(LOL_GAME);
  await enter('InProgress');
  script.keyDown(KEY.TAB);
  expect(script.inspect().windows[0]?.passthrough).toBe('noPassThrough');
  // The first W opens the game overview and the second closes it; S opens the settings, which
  // analytics doesn't report. Three presses thus leave one event.
  for (const key of [W, W, S]) press(key);
  script.keyUp(KEY.TAB);
  expect(script.inspect().windows[0]?.passthrough).toBe('passThroughAndNotify');
  expect(events).toEqual([['Game overview overlay opened', { 'Game type': 'RANKED_SOLO' }]]);
});

it('leaves the game the keys of widgets that the queue lacks, until a queue has them', async () => {
  const { enter, script, press, bus } = await lolOverlayBed();
  script.launchGame(LOL_GAME);
  const taken: unknown[] = [];
  for (const queueId of [420, QueueId.LOL_ARENA, QueueId.LOL_SWARM, 420]) {
    await enter('Lobby', queueId);
    // The user changes a key in the menus, and comes back to the queue.
    await enter('None', 0);
    bus.dispatchEvent(CommonEventBusKeys.HOTKEY_CHANGED_ELECTRON, {});
    await enter('Lobby', queueId);
    // The client goes, while its match may go on.
    bus.dispatchEvent(LolEventBusKeys.LOL_LCU_STATE_CHANGED, resetState());
    // Keeps the keys that some hotkey received. The last round repeats 420 to show that keys given
    // up for a queue come back.
    taken.push([Q, W, E, S].filter((key) => press(KEY.TAB, key)?.receivers.length));
  }
  expect(taken).toEqual([[Q, W, E, S], [S], [], [Q, W, E, S]]);
});

it("chains every widget's key to the overlay key that the user has chosen", () => {
  const hotkeys = computeHotkeys(lolManifest, {
    [Hotkey.OVERLAY_TOGGLE]: { title: '', keyCode: 88, modifiers: { ctrl: true } },
    [Hotkey.SETTINGS_WIDGET_TOGGLE]: { title: '', keyCode: KEY.H },
    [Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE]: null,
  });
  expect(hotkeys[Hotkey.OVERLAY_TOGGLE]).toMatchObject({ binding: 'Ctrl+X', modifier: 0 });
  // The widget's modifier holds the overlay key's code, 88 for X, while its text names Ctrl. The
  // null override for the game overview counts as no choice and leaves W.
  expect(hotkeys[Hotkey.SETTINGS_WIDGET_TOGGLE]).toMatchObject({ keycode: KEY.H, modifier: 88 });
  expect(bindingsByWidget(hotkeys)).toMatchObject({ settings: 'Ctrl+H', 'game-overview': 'Ctrl+W' });
});

it('watches every level-up key without taking it, and none after a match that ended while they were read', async () => {
  const { enter, script, press, heard, world } = await lolOverlayBed();
  const levelUps = heard(OverlayBridgeEventType.SKILL_LEVEL_UP);
  // F1 keeps its place in the list whatever comes before it: slot 3, index 2, hence the name
  // lol-ability-lvlup-3-2 below.
  world.gameSettings.evtLevelSpell4 = [['Button 4'], [], ['F1']];
  script.launchGame(LOL_GAME);
  await enter('InProgress');
  expect(press(KEY.CTRL, Q)).toEqual({ receivers: ['lol-ability-lvlup-0-0'], reachedGame: true });
  expect(press(112)?.receivers).toEqual(['lol-ability-lvlup-3-2']);
  expect(levelUps).toEqual([{ skillKey: 'Q' }, { skillKey: 'R' }]);

  // The phases overlap, so the match ends while a start still waits for the game settings; that
  // start must register nothing.
  await Promise.all([enter('Reconnect'), enter('InProgress'), enter('EndOfGame')]);
  expect(press(KEY.CTRL, Q)?.receivers).toEqual([]);
});

// Upper and lower case are read alike. Of 1, F12 and Wheel the result is 123, the code of F12, and
// modifiers alone make no hotkey. Plain objects inherit a property named constructor, and a lookup
// must not take it for a key.
it.each([
  [
    ['CONTROL', 'Shift', 'q'],
    { keyCode: Q, modifiers: { ctrl: true, shift: true, alt: false, meta: false } },
  ],
  [['LWin', 'PageUp'], { keyCode: 33, modifiers: { meta: true } }],
  [['1', 'F12', 'Wheel'], { keyCode: 123 }],
  [['Ctrl', 'Alt'], null],
  [['constructor'], null],
])('reads the binding %j', (keys, hotkey) => {
  expect({ hotkey: parseRiotKeysToOverlayHotkey('name', keys) }).toMatchObject({ hotkey });
});
