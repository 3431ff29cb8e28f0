// What the web app may call, and nobody else does: an operation for each widget and each switch, in the place of one
// that takes its name. The web app comes with these names, so none may go.

import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import {
  translateToRelativePos,
  type WidgetPos,
} from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { Point } from '@corvantile/framework/geometry';
import type { TftDimensionsBridge, TftSettingsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { TFT_DEFAULT_VISIBILITIES } from '@corvantile/game-tft/overlay/overlay-state';
import { isDraggable, TFT_WIDGETS } from '@corvantile/game-tft/overlay/widgets';
import { TftSettingsKey as Key } from '@corvantile/game-tft/types/desktop/settings.types';
import type { TftSettingsServiceImpl } from '../overlay/settings-service';

type Operations = Record<string, (...args: never[]) => unknown>;

const WIDGETS = {
  mainMenuWidgetPos: 'MAIN_MENU',
  teamCompsWidgetPos: 'TEAM_COMPS',
  notificationsWidgetPos: 'NOTIFICATIONS',
  recommendedItemsWidgetPos: 'RECOMMENDED_ITEMS',
  itemsCheatSheetWidgetPos: 'ITEMS_CHEAT_SHEET',
  settingsWidgetPos: 'SETTINGS',
  liveAugmentsWidgetPos: 'LIVE_AUGMENTS',
  recommendedAugmentsWidgetPos: 'RECOMMENDED_AUGMENTS',
  recommendedAnomaliesWidgetPos: 'RECOMMENDED_ANOMALIES',
  recommendedPowerUpsWidgetPos: 'RECOMMENDED_POWER_UPS',
} as const;

const STORED_PLACES = {
  mainMenuPos: Key.TFT_OVERLAY_MAIN_WIDGET_POS,
  teamCompsPos: Key.TFT_OVERLAY_TEAM_COMPS_WIDGET_POS,
  notificationsPos: Key.TFT_OVERLAY_NOTIFICATIONS_POS,
  mainGroupWidgetsPos: Key.TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS,
  liveAugmentsWidgetPos: Key.TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS,
  recommendedAugmentsWidgetPos: Key.TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS,
  recommendedAnomaliesWidgetPos: Key.TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS,
  recommendedPowerUpsWidgetPos: Key.TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS,
  levellingWidgetPos: Key.TFT_OVERLAY_LEVELLING_WIDGET_POS,
};

/** The highlights lie on the game's own shop, and are never moved. */
const HIGHLIGHTS = { stored: { x: 0, y: 0 }, drawn: { left: '0.00%', bottom: '0.00%' } };

/** Such as `setMainMenuPos`. */
const nameOf = (verb: 'get' | 'set', what: string) => `${verb}${what[0]!.toUpperCase()}${what.slice(1)}`;

/** Each widget's place as CSS offsets, and its moves. */
export function withPlacesByName<Service extends TftDimensionsBridge>(dimensions: Service): Service {
  const drawnAt = (name: keyof typeof WIDGETS) => {
    const widget = WIDGETS[name];
    return translateToRelativePos(TFT_WIDGETS[widget].place.corner, dimensions.getWidgetPositions()[widget]);
  };
  const operations: Operations = {
    getWidgetPosition: () => ({
      ...Object.fromEntries(objectKeys(WIDGETS).map((name) => [name, drawnAt(name)])),
      shopHighlightedChampionsWidgetPos: HIGHLIGHTS.drawn,
    }),
    getShopHighlightedChampionsWidgetPos: () => HIGHLIGHTS.drawn,
    // The only one in fractions
    getLevellingWidgetPos: () => dimensions.getWidgetPositions().LEVELLING_POPUP,
    setLevellingWidgetPos: (step: Point) => dimensions.moveWidget('LEVELLING_POPUP', step),
  };
  for (const name of objectKeys(WIDGETS)) {
    const widget = WIDGETS[name];
    operations[nameOf('get', name)] = () => drawnAt(name);
    if (isDraggable(widget))
      operations[nameOf('set', name)] = (step: Point) => dimensions.moveWidget(widget, step);
  }
  return Object.assign(dimensions, operations);
}

/** The places as they are stored, the switches of what a match begins with, and a new reading of all settings. */
export function withSettingsByName<Service extends TftSettingsBridge & Pick<TftSettingsServiceImpl, 'reset'>>(
  tftSettings: Service,
  settings: Pick<SettingsAccess, 'get' | 'set'>,
): Service {
  const operations: Operations = {
    getShopHighlightedChampionsWidgetPos: () => HIGHLIGHTS.stored,
    setDefaultValues: () => tftSettings.reset({ keepsOthers: true }),
  };
  for (const [name, key] of Object.entries(STORED_PLACES)) {
    operations[nameOf('get', name)] = () => settings.get(key);
    operations[nameOf('set', name)] = (position: WidgetPos) => settings.set(key, position);
  }
  for (const name of objectKeys(TFT_DEFAULT_VISIBILITIES))
    operations[nameOf('set', name)] = (isOn: boolean) => tftSettings.setDefaultVisibility(name, isOn);
  return Object.assign(tftSettings, operations);
}
