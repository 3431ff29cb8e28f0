import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftNotificationsStage } from '@corvantile/game-tft/overlay/notifications';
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
import type { TftSettingsServiceImpl } from './settings-service';

const {
  TFT_DEFAULT_SETTINGS_CHANGED: DEFAULTS,
  TFT_COMMON_SETTINGS_CHANGED: COMMON,
  TFT_VISIBILITY_SETTINGS_CHANGED: SHOWN,
} = Event;

describe('settings', () => {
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
      (s) => s.setDefaultHighlightsVisibility(false),
      [DEFAULTS, SHOWN, Key.TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE],
    ],
    [(s) => s.setDefaultLevellingVisibility(false), [DEFAULTS, Key.TFT_OVERLAY_LEVELLING_IS_VISIBLE]],
    [(s) => s.setIsSettingsShown(true), [SHOWN]],
    [(s) => s.setLastSelectedItem({ slug: '' }), []],
    [(s) => s.setCurrentDefaultSet("x' or true" as GameSet), []],
    [(s) => [NaN, 0, -3, 1e9].forEach((scale) => s.setDefaultScale(scale)), []],
    [(s) => s.reset(), []],
  ])('announces and stores in order: %s', async (change, steps) => {
    const { settings, sent, bus, own } = await tftOverlayBed();
    own(bus.addEventListener(CommonEventBusKeys.APP_SETTINGS_SET, ({ key }) => sent.push(key)));
    change(settings);
    expect(sent).toEqual(steps);
  });

  it('begins a match with the default panels, and keeps the selection, which a restart finds as last played', async () => {
    const { settings, createSettings } = await tftOverlayBed();
    settings.setDefaultItemsCheatSheetPanelVisibility(true);
    settings.setIsTeamCompPanelShown(false);
    settings.setIsLiveCompanionShown(true);
    settings.setIsSettingsShown(true);
    settings.setSelectedTeamCompositionSlug('y');
    settings.reset();
    expect(settings.getWidgetsVisibilitySettings()).toMatchObject({
      isTeamCompPanelShown: true,
      isItemsCheatSheetPanelShown: true,
      isLiveCompanionShown: false,
      isSettingsShown: true,
    });
    expect(createSettings().getSelectedTeamCompositionSlug()).toBe('y');
    settings.setDefaultTeamComp('x');
    expect([settings, createSettings()].map((s) => s.getSelectedTeamCompositionSlug())).toEqual(['y', 'x']);
  });

  it('has a scale chosen anew when the stored one is of no use', async () => {
    const { appSettings, createSettings } = await tftOverlayBed();
    appSettings.set(Key.TFT_OVERLAY_SCALE, 0);
    expect(createSettings().getDefaultScale()).toBe(-1);
  });

  it.each([
    [PREV_GAME_SET, DEFAULT_GAME_SET],
    [PRE_EMBARGO_SET, PRE_EMBARGO_SET],
  ])('takes the stored set %s as %s', async (stored, taken) => {
    const { appSettings, createSettings } = await tftOverlayBed();
    appSettings.set(Key.TFT_CURRENT_DEFAULT_SET, stored);
    expect([createSettings().getCurrentDefaultSet(), appSettings.get(Key.TFT_CURRENT_DEFAULT_SET)]).toEqual([
      taken,
      taken,
    ]);
  });
});

describe('dragging', () => {
  it('moves each widget from its own corner, the three panels as one, and is there after a restart', async () => {
    const { dimensions, heard, bus, createSettings } = await tftOverlayBed();
    const positions = heard(Event.TFT_WIDGET_POSITIONS_CHANGED);
    dimensions.setOverlaySize({ width: 1920, height: 1080 });
    dimensions.setTeamCompsWidgetPos({ x: 96, y: 54 });
    dimensions.setSettingsWidgetPos({ x: 96, y: -54 });
    dimensions.setLevellingWidgetPos({ x: NaN, y: Infinity });
    dimensions.setLevellingWidgetPos({ x: 192, y: 0 });
    const panel = { left: '5.00%', bottom: '12.00%' };
    expect(positions.at(-1)).toMatchObject({
      teamCompsWidgetPos: { right: '1.50%', top: '5.00%' },
      settingsWidgetPos: panel,
      recommendedItemsWidgetPos: panel,
      itemsCheatSheetWidgetPos: panel,
    });
    const restarted = new TftDimensionsServiceImpl(bus, createSettings());
    expect([restarted.getWidgetPosition(), restarted.getLevellingWidgetPos()]).toEqual([
      positions.at(-1),
      { x: 0.1, y: 0 },
    ]);
  });

  it('does nothing while it is locked', async () => {
    const { dimensions, settings, sent } = await tftOverlayBed();
    dimensions.setOverlaySize({ width: 1920, height: 1080 });
    settings.setIsDragLocked(true);
    sent.length = 0;
    dimensions.setMainMenuWidgetPos({ x: 96, y: 0 });
    expect([sent, dimensions.getMainMenuWidgetPos().left]).toEqual([[], '0.00%']);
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
    await clock.advance(14_999);
    expect(stages()).toEqual(['EARLY']);
    await clock.advance(1);
    for (const round of ['3-3', '3-4']) reach(round);
    settings.setIsTeamCompPanelShown(false);
    bus.dispatchEvent(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, TftNotificationsStage.MID);
    expect(stages()).toEqual(['EARLY', null, 'MID', null]);
    expect(settings.getWidgetsVisibilitySettings().isTeamCompPanelShown).toBe(true);
    expect(events.at(-1)).toMatchObject(['Notification clicked', { 'Game round': '3-4' }]);
  });

  it('shows none while they are switched off, nor for 48 hours after a mute', async () => {
    const { reach, stages, clock, settings, notifications } = await notificationBed();
    settings.setAreNotificationsShown(false);
    reach('2-2');
    notifications.muteNotifications();
    settings.reset();
    await clock.advance(48 * HOUR - 1);
    reach('2-2');
    await clock.advance(1);
    reach('3-3');
    expect(stages()).toEqual([null, 'MID']);
  });
});
