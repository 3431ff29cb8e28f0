/*
 * Tests the life of the overlay window against a scripted platform: when it opens and closes with
 * the match, how it follows the settings, which events are sent, and when analytics calls it
 * loaded. A test enters phases or changes settings, lets the work settle where it isn't awaited,
 * and reads back windows, listeners and events. The bed's list of sent events grows through a
 * test, so it is emptied before the part that is compared.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { isWidgetAvailableForQueue } from '@corvantile/game-lol/overlay/widget-availability';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LolSettingsKey as Key } from '@corvantile/game-lol/types/desktop/settings.types';
import { ON_SCALED_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, it } from 'vitest';
import { LOL_GAME, lolOverlayBed } from './overlay.fixture';

async function inMatch() {
  const bed = await lolOverlayBed();
  bed.script.launchGame(LOL_GAME);
  await bed.enter('InProgress');
  // Emptied in place, because the bed goes on adding to this same array. The tests then see what
  // comes after the match has begun.
  bed.sent.length = 0;
  return { ...bed, windowCount: () => bed.script.inspect().windows.length };
}

it('opens the window once the match is in progress and the game has one, and over all of it', async () => {
  const { enter, script, settle, overlay } = await lolOverlayBed();
  await enter('GameStart');
  await enter('InProgress');
  // The client is in a match, but the game has no window yet for the overlay to lie over.
  expect(script.inspect().windows).toEqual([]);
  await expect(overlay.getGameClientResolution()).rejects.toThrow();

  script.launchGame({ ...LOL_GAME, window: { bounds: ON_SCALED_DISPLAY } });
  await settle();
  expect(script.inspect().windows).toMatchObject([{ bounds: { width: 1500, height: 900 } }]);
  // The display is scaled by 1.5: 1500 by 900 physical pixels are 1000 by 600 logical ones.
  expect(await overlay.getGameClientResolution()).toEqual({
    width: 1500,
    height: 900,
    logicalWidth: 1000,
    logicalHeight: 600,
  });
});

it.each([
  'Reconnect',
  'TerminatedInError',
  'None',
  'Lobby',
  'EndOfGame',
  'WaitingForStats',
  'PreEndOfGame',
] as const)('turns off at %s, and on again with the match', async (phase) => {
  const { enter, windowCount, sent } = await inMatch();
  await enter(phase);
  // The whole list is compared, so a second END_OF_GAME or another event on the way down would
  // fail this.
  expect([windowCount(), sent]).toEqual([0, ['END_OF_GAME']]);
  await enter('InProgress');
  expect(windowCount()).toBe(1);
});

it("asks for the players' combos during the match, and not again after it", async () => {
  const { enter, world, services } = await inMatch();
  world.client.allies = [sparse({ selectedChampionSlug: 'ysolde' })];
  // InProgress is entered a second time, now with a champion to ask for; that one request has to
  // do for the phases after it.
  for (const phase of ['InProgress', 'WaitingForStats', 'PreEndOfGame', 'EndOfGame'] as const)
    await enter(phase);
  expect(services.staticCache.fetchChampionCombos.mock.calls).toEqual([['ysolde']]);
});

it.each(['is left for it', 'was played with the overlay switched off'])(
  'stays away from a TFT match after a LoL match that %s',
  async (reason) => {
    const { enter, windowCount, script, settle, overlay } = await inMatch();
    if (reason !== 'is left for it') {
      // Here the LoL match ends while no window is open, and what remains of it must still not
      // bring one up in the TFT match.
      overlay.settings.setOverlayEnabled(false);
      for (const phase of ['EndOfGame', 'Lobby'] as const) await enter(phase);
    }
    script.exitGame(LOL_GAME.classId);
    await enter('Lobby', 1100);
    // In queue 1100 neither the switch, the phase nor the new game process may open a window.
    overlay.settings.setOverlayEnabled(true);
    await enter('InProgress', 1100);
    script.launchGame(LOL_GAME);
    await settle();
    expect(windowCount()).toBe(0);
    // Without a queue given, the bed enters a LoL one, and the game that is already running gets
    // its window.
    await enter('InProgress');
    expect(windowCount()).toBe(1);
  },
);

it("ignores the client's exit, but ends with the module", async () => {
  const { windowCount, script, settle, controllers } = await inMatch();
  script.launchGame({ classId: OwGameId.LCU_Launcher, name: 'client' });
  script.exitGame(OwGameId.LCU_Launcher);
  await settle();
  expect(windowCount()).toBe(1);
  // Stopping the controllers, unlike the client's exit, takes down both the window and the
  // hotkeys.
  for (const controller of controllers) await controller.onGameStopped(LOL_GAME);
  await settle();
  expect(script.inspect()).toMatchObject({ windows: [], hotkeys: [] });
});

it('opens again for a client that is back in the match at once', async () => {
  const { enter, windowCount, controllers } = await inMatch();
  // Nothing settles between stop and start, so work left over from the stop mustn't undo the new
  // start.
  for (const controller of controllers) await controller.onGameStopped(LOL_GAME);
  for (const controller of controllers) await controller.onGameStarted(LOL_GAME);
  await enter('InProgress');
  expect(windowCount()).toBe(1);
});

it('follows its switch, and doubles no listener however often the settings change', async () => {
  const { overlay, settle, windowCount, bus, sent } = await inMatch();
  const listeners = bus.listenerCount();
  overlay.settings.setOverlayEnabled(false);
  await settle();
  expect(windowCount()).toBe(0);
  overlay.settings.setOverlayEnabled(true);
  overlay.settings.setOverlayOpacity(0.5);
  await settle();
  // Cleared after the settling, so that the one press is counted alone; a listener left over from
  // before the switch would add a second SKILL_LEVEL_UP.
  sent.length = 0;
  bus.dispatchEvent(LolEventBusKeys.LOL_ABILITY_LEVEL_UP_HOTKEY_PRESSED, { skillKey: 'Q' });
  expect([windowCount(), bus.listenerCount(), sent]).toEqual([1, listeners, ['SKILL_LEVEL_UP']]);
});

it('is back with all defaults after a reset of the settings', async () => {
  const { overlay, settings, settle, windowCount, bus, heard } = await inMatch();
  settings.set(Key.LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED, false);
  overlay.settings.setOverlayOpacity(0.5);
  overlay.settings.setOverlayEnabled(false);
  await settle();
  // Listening begins after the three changes, so that what is heard comes from the reset.
  const [looks, widgets] = [
    heard(Event.OVERLAY_SETTINGS_CHANGED_ELECTRON),
    heard(Event.WIDGET_ENABLED_CHANGED),
  ];
  settings.resetToDefault();
  bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
  await settle();
  expect(windowCount()).toBe(1);
  expect(looks).toEqual([{ enabled: true, opacity: 1, scale: 1 }]);
  expect(widgets.at(-1)?.state[WidgetName.GOLD_DIFFERENCE]).toBe(true);
});

// The events are compared at once, without settling, so they have to be sent within the call that
// sets the value. A new scale also announces the resolution, and the last row, a setting outside
// the overlay, sends nothing.
it.each([
  [
    Key.LOL_OVERLAY_SCALE,
    1.2,
    [Event.GAME_CLIENT_RESOLUTION_CHANGED, Event.OVERLAY_SETTINGS_CHANGED_ELECTRON],
  ],
  [
    Key.LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED,
    false,
    [Event.GOLD_DIFFERENCE_SETTINGS_CHANGED, Event.WIDGET_ENABLED_CHANGED],
  ],
  [Key.LOL_OVERLAY_JUNGLE_TIMERS_IS_ENABLED, false, [Event.WIDGET_ENABLED_CHANGED]],
  [Key.LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED, false, [Event.WELCOME_POPUP_WIDGET_ENABLED_CHANGED]],
  [Key.LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT, 'HORIZONTAL', [Event.PERFORMANCE_TRACKER_SETTINGS_CHANGED]],
  [Key.LOL_AUTO_IMPORT, false, []],
])('announces a change of %s', async (key: string, value, events) => {
  const { settings, sent } = await inMatch();
  settings.set(key, value);
  expect(sent).toEqual(events);
});

it('reports the overlay as loaded once, when the last widget of the queue that is enabled has reported', async () => {
  const events = trackedEvents();
  const { enter, overlay, settings } = await lolOverlayBed();
  settings.set(Key.LOL_OVERLAY_SKILL_TO_LEARN_IS_ENABLED, false);
  await enter('GameStart', 1700);
  const { JUNGLE_TIMERS, SKILL_HIGHLIGHTER, SETTINGS } = WidgetName;
  // The widgets that will report: those queue 1700 has, without the two left out by name, for
  // which the event mustn't wait.
  const [first, ...others] = Object.values(WidgetName).filter(
    (widget) =>
      ![JUNGLE_TIMERS, SKILL_HIGHLIGHTER].includes(widget) && isWidgetAvailableForQueue(widget, 1700),
  );
  // This report comes before the match is in progress and has to count all the same.
  overlay.onWidgetWindowOpened(first!);
  await enter('InProgress', 1700);
  for (const widget of others.slice(1)) overlay.onWidgetWindowOpened(widget);
  expect(events).toEqual([]);
  // The widget held back so far completes the list. The settings' report after it must not send
  // the event again.
  for (const widget of [others[0]!, SETTINGS]) overlay.onWidgetWindowOpened(widget);
  const names = expect.arrayContaining(['Main menu', 'Arena augments pick rates']);
  expect(events).toEqual([['LoL overlay loaded', { Widget: names, 'Game type': 'ARENA' }]]);
});

it('waits for no widget that the page lacks', async () => {
  const events = trackedEvents();
  const { enter, overlay } = await lolOverlayBed();
  await enter('InProgress', 420);
  // The jungle timers stay silent, and the event has to come without them.
  for (const widget of Object.values(WidgetName))
    if (widget !== WidgetName.JUNGLE_TIMERS) overlay.onWidgetWindowOpened(widget);
  expect(events).toMatchObject([['LoL overlay loaded', { 'Game type': 'RANKED_SOLO' }]]);
});
