/*
 * Exercises the overlay's settings together with the parts that react to them: the feed of
 * selectable compositions, the widget positions and the notifications. A test builds its own bed,
 * whose services share one event bus and one store of app settings. It then acts through a setter,
 * a bus event or a match phase, and compares what was announced with what the getters return.
 * Restarts are played by building a second service on the same store, so that only stored values
 * can reach it. Time is moved by hand through the bed's clock.
 */
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftNotificationsStage } from '@corvantile/game-tft/overlay/notifications';
import type { TftCompositionStats } from '@corvantile/game-tft/rules/compositions/composition-stats';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { TftSettingsKey as Key } from '@corvantile/game-tft/types/desktop/settings.types';
import {
  DEFAULT_GAME_SET,
  type GameSet,
  PRE_EMBARGO_SET,
  PREV_GAME_SET,
} from '@corvantile/game-tft/types/game-set';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { describe, expect, it } from 'vitest';
import { TftDimensionsServiceImpl } from './dimensions-service';
import { tftOverlayBed } from './overlay.fixture';
import { SelectableCompositionsFeed } from './selectable-compositions';
import type { TftSettingsServiceImpl } from './settings-service';

/**
 * Short names, so that the table below reads as a sequence of announcements and stored keys.
 */
const {
  TFT_DEFAULT_SETTINGS_CHANGED: DEFAULTS,
  TFT_COMMON_SETTINGS_CHANGED: COMMON,
  TFT_VISIBILITY_SETTINGS_CHANGED: SHOWN,
} = Event;

describe('settings', () => {
  // Each row pairs a change with the full sequence it must cause. The first is long because
  // setDefaultTeamComp() calls setLastPlayedComp() before its own announcements: that one sends
  // both events and stores its key, then the outer method does the same for the default. Selecting
  // 'last-played-comp' gives a single COMMON, as setLastPlayedComp() returns early for that marker
  // and stores nothing. The scales leave no trace: NaN fails both comparisons, 0 and -3 are below
  // 0.1, and 1e9 is above 5.
  it.each<[(settings: TftSettingsServiceImpl) => void, string[]]>([
    [
      (s) => s.setDefaultTeamComp('x'),
      [
        DEFAULTS,
        COMMON,
        Key.TFT_OVERLAY_LAST_PLAYED_COMP,
        DEFAULTS,
        COMMON,
        Key.TFT_OVERLAY_DEFAULT_TEAM_COMP,
      ],
    ],
    [
      (s) => s.setSelectedTeamCompositionSlug('y'),
      [COMMON, DEFAULTS, COMMON, Key.TFT_OVERLAY_LAST_PLAYED_COMP],
    ],
    [(s) => s.setSelectedTeamCompositionSlug('last-played-comp'), [COMMON]],
    [
      (s) => s.setDefaultVisibility('defaultHighlightsVisibility', false),
      [DEFAULTS, SHOWN, Key.TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE],
    ],
    [
      (s) => s.setDefaultVisibility('defaultLevellingVisibility', false),
      [DEFAULTS, Key.TFT_OVERLAY_LEVELLING_IS_VISIBLE],
    ],
    [(s) => s.setIsSettingsShown(true), [SHOWN]],
    [(s) => s.setLastSelectedItem({ slug: '' }), []],
    [(s) => s.setCurrentDefaultSet("x' or true" as GameSet), []],
    [(s) => [NaN, 0, -3, 1e9].forEach((scale) => s.setDefaultScale(scale)), []],
    [(s) => s.reset(), []],
  ])('announces and stores in order: %s', async (change, steps) => {
    const { settings, sent, bus, own } = await tftOverlayBed();
    // Stored keys go into the same array as the events. Two separate lists could not show that an
    // announcement comes before its store.
    own(bus.addEventListener(CommonEventBusKeys.APP_SETTINGS_SET, ({ key }) => sent.push(key)));
    change(settings);
    // The whole list is compared, so an additional event or a second store fails the row too.
    expect(sent).toEqual(steps);
  });

  it('begins a match with the default panels', async () => {
    const { settings } = await tftOverlayBed();
    // This changes the stored default and leaves the open panels alone. The cheat sheet appears
    // only once reset() has read the store again.
    settings.setDefaultVisibility('defaultItemsCheatSheetPanelVisibility', true);
    settings.setIsTeamCompPanelShown(false);
    settings.setIsLiveCompanionShown(true);
    settings.setIsSettingsShown(true);
    // Without keepsOthers, the settings panel and the live companion close, while the other panels
    // return to their stored defaults. The team panel was hidden for the running match only, so it
    // comes back.
    settings.reset();
    expect(settings.getWidgetsVisibilitySettings()).toMatchObject({
      isTeamCompPanelShown: true,
      isItemsCheatSheetPanelShown: true,
      isLiveCompanionShown: false,
      isSettingsShown: false,
    });
  });

  it('has a scale chosen anew when the stored one is of no use', async () => {
    const { appSettings, createSettings } = await tftOverlayBed();
    appSettings.set(Key.TFT_OVERLAY_SCALE, 0);
    // A stored 0 is under the lower limit of 0.1, so readStored() puts the default scale in its
    // place, here -1. That value is itself outside the limits, which is why setDefaultScale() lets
    // it through by a separate comparison.
    expect(createSettings().getDefaultScale()).toBe(-1);
  });

  // The previous set is no longer among the available ones, so reset() replaces it with the
  // default set and hands that to the store as a suggestion. The other set is available and stays.
  it.each([
    [PREV_GAME_SET, DEFAULT_GAME_SET],
    [PRE_EMBARGO_SET, PRE_EMBARGO_SET],
  ])('takes the stored set %s as %s', async (stored, taken) => {
    const { appSettings, createSettings } = await tftOverlayBed();
    appSettings.set(Key.TFT_CURRENT_DEFAULT_SET, stored);
    // Both sides are checked: what the service holds, and what the store gives to the next reader.
    expect([createSettings().getCurrentDefaultSet(), appSettings.get(Key.TFT_CURRENT_DEFAULT_SET)]).toEqual([
      taken,
      taken,
    ]);
  });
});

describe('the selected composition', () => {
  // Adds the real feed to the bed, with a match's compositions and statistics under the test's
  // control.
  async function selectionBed() {
    const bed = await tftOverlayBed();
    const { bus, own, settings, data, heard } = bed;
    // The feed asks for the statistics while it handles their event, so measure() has to replace
    // this list before it dispatches.
    let measured: string[] = [];
    const statistics = {
      // Each entry needs a tier, because the feed drops those without one.
      getMetricsData: () => ({
        compositionsStats: measured.map((slug) => sparse<TftCompositionStats>({ slug, tier: 'S' })),
        compositionsStatsDict: {},
      }),
    };
    own(new SelectableCompositionsFeed(bus, data, statistics, settings));
    const announced = heard(Event.TFT_COMMON_SETTINGS_CHANGED);
    return {
      ...bed,
      // Reads the last announcement and not the getter, so a selection that changed without an
      // event would be noticed.
      selected: () => announced.at(-1)?.selectedTeamCompositionSlug,
      /** A match's compositions, the best first. Its statistics are still to come. */
      beginMatch(slugs: string[], gameSet: GameSet = DEFAULT_GAME_SET): void {
        // The reset comes before the new data. It announces nothing, but may drop the player's
        // choice, and the announcement that the feed sets off below must already count with that.
        settings.reset();
        const metaCompositions = slugs.map((slug) => sparse<TeamComposition>({ slug }));
        data.getGameSet.mockReturnValue(gameSet);
        data.getDynamicData.mockReturnValue({
          metaCompositions,
          compositionsDictBySlug: dictByKey(metaCompositions, 'slug'),
        });
        bus.dispatchEvent(Event.TFT_DYNAMIC_DATA_CHANGED);
      },
      measure(...slugs: string[]): void {
        measured = slugs;
        bus.dispatchEvent(Event.TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED);
      },
    };
  }

  it('is the best one at first, and then the later of a choice and a changed default', async () => {
    const { settings, createSettings, beginMatch, selected } = await selectionBed();
    const seen: unknown[] = [];
    // Every change is looked at twice: in the running match, and after the next one has begun with
    // another best composition.
    const changes = [
      () => {},
      () => settings.setDefaultTeamComp('x'),
      () => settings.setSelectedTeamCompositionSlug('y'),
      () => settings.setDefaultTeamComp('x'),
      () => settings.setDefaultTeamComp('last-played-comp'),
    ];
    beginMatch(['best', 'x', 'y']);
    for (const change of changes) {
      change();
      seen.push(selected());
      beginMatch(['new-best', 'best', 'x', 'y']);
      seen.push(selected());
    }
    // Read it in pairs. With nothing chosen the selection moves from 'best' to 'new-best'. Then
    // 'x', 'y' and 'x' each hold across a match, the second 'x' because setting a default clears
    // the choice, even when the default is the same. The last pair stays 'x': the marker leaves
    // the last played composition as it was.
    expect(seen).toEqual(['best', 'new-best', 'x', 'x', 'y', 'y', 'x', 'x', 'x', 'x']);
    expect(createSettings().getSelectedTeamCompositionSlug()).toBe('x');
  });

  it('follows a default that the web app has changed', async () => {
    const { settings, appSettings, beginMatch, selected } = await selectionBed();
    settings.setSelectedTeamCompositionSlug('y');
    // Written past the service, which learns of it at the next reset(). There the default differs
    // from the earlier one, so the choice 'y' is dropped; otherwise it would win, as the match has
    // it too.
    appSettings.set(Key.TFT_OVERLAY_DEFAULT_TEAM_COMP, 'x');
    beginMatch(['best', 'x', 'y']);
    expect(selected()).toBe('x');
  });

  it('can be one that was saved after the match', async () => {
    const { settings, beginMatch, selected, launch, enter } = await selectionBed();
    await launch();
    await enter('InProgress');
    beginMatch(['best']);
    await enter('EndOfGame');
    // 'saved' is not in the match's list. It can be selected only when the list has been set to
    // null; with the list still in place the answer would be 'best'.
    settings.setSelectedTeamCompositionSlug('saved');
    expect(selected()).toBe('saved');
  });

  it('can be one that only the statistics have, for as long as they do and in their set', async () => {
    const { settings, beginMatch, measure, selected } = await selectionBed();
    beginMatch(['best']);
    measure('m', 'n');
    settings.setSelectedTeamCompositionSlug('m');
    const seen = [
      () => beginMatch(['best']),
      () => measure('m'),
      () => beginMatch(['old'], PREV_GAME_SET),
      () => beginMatch(['best']),
      () => measure('n'),
    ].map((step) => {
      step();
      return selected();
    });
    // In order: 'm' is kept from the last match's statistics, then confirmed by new ones. In the
    // other set those statistics do not count, so 'old' is the best there. Back in the first set
    // the choice is still remembered, and it gives way to 'best' once only 'n' is measured.
    expect(seen).toEqual(['m', 'm', 'old', 'm', 'best']);
  });
});

it("after a reset of the app's settings an open overlay is as new", async () => {
  const { appSettings, bus, settings, dimensions, heard, launch, enter } = await tftOverlayBed();
  await launch({ x: 0, y: 0, width: 2560, height: 1440 });
  await enter('InProgress');
  const firstScale = settings.getDefaultScale();
  const [positions, common, scales] = [
    heard(Event.TFT_WIDGET_POSITIONS_CHANGED),
    heard(Event.TFT_COMMON_SETTINGS_CHANGED),
    heard(Event.TFT_OVERLAY_SCALE_CHANGED),
  ];
  const first = dimensions.getWidgetPositions();
  dimensions.moveWidget('MAIN_MENU', { x: 96, y: -54 });
  settings.setSelectedTeamCompositionSlug('y');
  settings.setDefaultScale(0.7);
  // The store goes back first and the event follows, because forget() reads the store again.
  appSettings.resetToDefault();
  bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
  expect(positions.at(-1)).toEqual(first);
  expect(common.at(-1)).toEqual({ selectedTeamCompositionSlug: null, lastSelectedItemSlug: null });
  // The getter alone would not do. forget() announces no scale itself, and without a further
  // announcement the last one heard would still be 0.7.
  expect([settings.getDefaultScale(), scales.at(-1)]).toEqual([firstScale, firstScale]);
});

describe('dragging', () => {
  it('moves each widget from its own corner, the three panels as one, and is there after a restart', async () => {
    const { dimensions, heard, bus, appSettings, settings } = await tftOverlayBed();
    const positions = heard(Event.TFT_WIDGET_POSITIONS_CHANGED);
    dimensions.setOverlaySize({ width: 1920, height: 1080 });
    dimensions.moveWidget('TEAM_COMPS', { x: 96, y: 54 });
    dimensions.moveWidget('SETTINGS', { x: 96, y: -54 });
    // A move that is not finite must leave the position untouched. Were NaN added to it, the next
    // move could not arrive at exactly 0.1.
    dimensions.moveWidget('LEVELLING_POPUP', { x: NaN, y: Infinity });
    dimensions.moveWidget('LEVELLING_POPUP', { x: 192, y: 0 });
    // Positions are shares of the overlay: 96 of 1920 and 54 of 1080 are both 0.05. Only SETTINGS
    // is dragged, yet all three panels must report this place.
    const panel = { x: 0.05, y: expect.closeTo(0.12) };
    expect(positions.at(-1)).toMatchObject({
      TEAM_COMPS: { x: expect.closeTo(0.015), y: 0.05 },
      SETTINGS: panel,
      RECOMMENDED_ITEMS: panel,
      ITEMS_CHEAT_SHEET: panel,
      LEVELLING_POPUP: { x: 0.1, y: 0 },
    });
    const restarted = new TftDimensionsServiceImpl(bus, appSettings, settings);
    expect(restarted.getWidgetPositions()).toEqual(positions.at(-1));
  });

  it('does nothing while it is locked', async () => {
    const { dimensions, settings, sent } = await tftOverlayBed();
    dimensions.setOverlaySize({ width: 1920, height: 1080 });
    settings.setIsDragLocked(true);
    // Locking sends an event of its own, so the record is emptied in place before the move.
    sent.length = 0;
    dimensions.moveWidget('MAIN_MENU', { x: 96, y: 0 });
    expect([sent, dimensions.getWidgetPositions().MAIN_MENU]).toEqual([[], { x: 0, y: 0 }]);
  });
});

describe('notifications', () => {
  async function notificationBed() {
    const bed = await tftOverlayBed();
    const states = bed.heard(Event.TFT_NOTIFICATION_STATE_CHANGED);
    const reach = (round: string) => bed.bus.dispatchEvent(Event.TFT_ROUND_REACHED, round);
    return { ...bed, reach, stages: () => states.map(({ stage }) => stage) };
  }

  it('shows one for 15 s in two rounds, and opens the compositions at a click', async () => {
    const events = trackedEvents();
    const { reach, stages, clock, bus, settings } = await notificationBed();
    for (const round of ['2-1', '2-2']) reach(round);
    // One millisecond short of 15 s the notification still stands, and the next millisecond ends
    // it.
    await clock.advance(14_999);
    expect(stages()).toEqual(['EARLY']);
    await clock.advance(1);
    for (const round of ['3-3', '3-4']) reach(round);
    // Closed first, or the panel being open at the end would prove nothing about the click.
    settings.setIsTeamCompPanelShown(false);
    bus.dispatchEvent(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, TftNotificationsStage.MID);
    expect(stages()).toEqual(['EARLY', null, 'MID', null]);
    expect(settings.getWidgetsVisibilitySettings().isTeamCompPanelShown).toBe(true);
    // The tracked round is the latest one reached, 3-4, although the stage had already begun at
    // 3-3.
    expect(events.at(-1)).toMatchObject(['Notification clicked', { 'Game round': '3-4' }]);
  });

  it('shows none while they are switched off, nor for 48 hours after a mute', async () => {
    const { reach, stages, clock, settings, notifications } = await notificationBed();
    settings.setAreNotificationsShown(false);
    reach('2-2');
    notifications.muteNotifications();
    // Switching off was for this match only, so the reset brings notifications back. From here on
    // the stored mute alone holds back the second 2-2.
    settings.reset();
    await clock.advance(48 * HOUR - 1);
    reach('2-2');
    await clock.advance(1);
    reach('3-3');
    expect(stages()).toEqual([null, 'MID']);
  });
});
