/*
 * Checks that the operations which `withPlacesByName` and `withSettingsByName` add by name reach
 * the service they are added to. A test takes the services of a fresh bed, calls them through the
 * added names and reads the outcome back from the service or through another name. The added names
 * are absent from the declared types, hence the casts to plain records.
 */
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { expect, test } from 'vitest';
import { tftOverlayBed } from '../overlay/overlay.fixture';
import { withPlacesByName, withSettingsByName } from './names-of-web-app';

test("the web app's operations for one widget or switch do what the table's do", async () => {
  const { dimensions, settings, appSettings } = await tftOverlayBed();
  const places = withPlacesByName(dimensions) as object as Record<string, (step?: object) => unknown>;
  const stored = withSettingsByName(settings, appSettings) as object as Record<
    string,
    (value?: unknown) => unknown
  >;
  // Steps are in pixels of this size, so it has to be set before the moves: 192 of 1920 takes the
  // levelling popup to x 0.1.
  dimensions.setOverlaySize({ width: 1920, height: 1080 });

  places.setTeamCompsWidgetPos!({ x: 96, y: 54 });
  places.setLevellingWidgetPos!({ x: 192, y: 0 });
  stored.setMainGroupWidgetsPos!({ x: 0.25, y: 0.5 });
  const panel = { left: '25.00%', bottom: '50.00%' };
  expect(places.getWidgetPosition!()).toMatchObject({
    teamCompsWidgetPos: { right: '1.50%', top: '5.00%' },
    settingsWidgetPos: panel,
    itemsCheatSheetWidgetPos: panel,
    shopHighlightedChampionsWidgetPos: { left: '0.00%', bottom: '0.00%' },
  });
  expect([places.getRecommendedItemsWidgetPos!(), places.getLevellingWidgetPos!()]).toEqual([
    panel,
    { x: 0.1, y: 0 },
  ]);

  stored.setDefaultLevellingVisibility!(false);
  expect(settings.getDefaultSettings().defaultLevellingVisibility).toBe(false);
});

test('the web app has the stored settings read again without closing what no setting opens', async () => {
  const { settings, appSettings, sent } = await tftOverlayBed();
  const { setDefaultValues } = withSettingsByName(settings, appSettings) as object as Record<
    string,
    () => void
  >;
  settings.setIsSettingsShown(true);
  settings.setIsLiveCompanionShown(true);
  appSettings.set(TftSettingsKey.TFT_OVERLAY_ITEMS_CHEAT_SHEET_IS_VISIBLE, true);
  // Emptied here so that the expected `[]` speaks of `setDefaultValues` alone, and not of the
  // three calls above.
  sent.length = 0;
  setDefaultValues!();
  expect([settings.getWidgetsVisibilitySettings(), sent]).toMatchObject([
    { isItemsCheatSheetPanelShown: true, isSettingsShown: true, isLiveCompanionShown: true },
    [],
  ]);
});
