/*
 * Builds the object through which overlay pages reach the overlay: hotkeys, version, translations,
 * a snapshot of the state, and a fixed set of forwarded operations. The snapshot gathers at once
 * what the forwarded getters give piece by piece. The bridge keeps no state of its own; its
 * functions ask the overlay and the settings when they are called. What a page can reach is
 * decided by the names picked here.
 */
import { computeHotkeys } from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import type { EnvService } from '@corvantile/common/services/env-service/env-service.types';
import { operationsOf } from '@corvantile/common/utils/operations-of';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { lolManifest } from '@corvantile/game-lol/manifest';
import type { LolOverlayBridge, LolOverlaySnapshot } from '@corvantile/game-lol/overlay/overlay-bridge';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { bindingsByWidget } from './hotkeys/hotkey-map';
import type { LolOverlayServiceImpl } from './overlay-service';

/**
 * These are the candidates; snapshotOf keeps those that the current queue has, in this order.
 */
const MAIN_MENU_WIDGETS = [
  WidgetName.PLAYER_OVERVIEW,
  WidgetName.GAME_OVERVIEW,
  WidgetName.MATCHUP_INFO,
  WidgetName.SETTINGS,
];

/**
 * The narrow types are gone at run time and hide nothing from a page by themselves; the picking of
 * operations in createOverlayBridge does that.
 */
interface AppServices {
  i18n: I18nAccess;
  env: Pick<EnvService, 'getConfig' | 'getVersion'>;
  settings: Pick<SettingsAccess, 'get'>;
}

/** Made of single operations, never of services: the environment's configuration holds a signing key. */
export function createOverlayBridge(
  overlay: LolOverlayServiceImpl,
  { i18n, env, settings }: AppServices,
): LolOverlayBridge {
  // Computed at each call, so a key that the user has just changed shows in the next answer.
  const getHotkeys = () => computeHotkeys(lolManifest, settings.get(CommonSettingsKey.HOTKEY_OVERRIDES));
  return {
    i18nService: operationsOf(i18n, ['getCurrentLang', 'getTranslationsMap', 'loadTranslationsForGame']),
    getDefaultSerializableState: async () => ({
      overlayService: { ...snapshotOf(overlay), hotkeys: getHotkeys(), version: env.getVersion() },
    }),
    // Copies the one value out, since returning the configuration itself would hand over
    // everything in it.
    getCorvSharedConfig: () => ({ APP_ORIGIN: env.getConfig().appOrigin }),
    getVersion: () => env.getVersion(),
    getHotkeys,
    computeHotkeys: getHotkeys,
    // Gives key texts by widget, for instance Ctrl+H for the settings when the user has put the
    // overlay key on Ctrl+X and the settings on H.
    getWidgetHotkeysSettings: () => bindingsByWidget(getHotkeys()),
    getWidgetName: async () => null,
    getWindowSize: async () => ({ width: 0, height: 0 }),
    closeOverlayWindow: (windowKey) => overlay.closeWidgetWindow(windowKey),
    onWidgetOpened: (widgetName) => overlay.onWidgetWindowOpened(widgetName),
    ...forwardedTo(overlay),
  };
}

function snapshotOf(overlay: LolOverlayServiceImpl): Omit<LolOverlaySnapshot, 'hotkeys' | 'version'> {
  const { settings, toggles } = overlay;
  // Read in one pass without an await, so no other code runs between the parts. The widget data
  // are stored under the keys of WidgetDataEvent, and a new key there enters the snapshot by
  // itself.
  return {
    ...Object.fromEntries(objectKeys(WidgetDataEvent).map((name) => [name, overlay.getWidgetData(name)])),
    overlaySettings: settings.getOverlaySettings(),
    goldToNextItemSettings: settings.getGoldToNextItemSettings(),
    goldDifferenceSettings: settings.getGoldDifferenceSettings(),
    jungleTimersSettings: settings.getJungleTimerSettings(),
    performanceTrackerSettings: settings.getPerformanceTrackerSettings(),
    overlayToggle: toggles.getOverlayToggle(),
    widgetToggleState: toggles.getWidgetToggleState(),
    widgetEnabledState: settings.getWidgetEnabledState(),
    widgetAvailabilityForQueue: settings.getWidgetAvailabilityForQueue(),
    welcomePopupEnabled: settings.isWelcomePopupEnabled(),
    gameTime: overlay.getGameTime(),
    mainMenuAvailableWidgets: MAIN_MENU_WIDGETS.filter((widget) =>
      settings.isWidgetAvailableForCurrentQueue(widget),
    ),
  };
}

/**
 * The result is spread last into the bridge, so a name here that equals one written out there
 * would replace it. FORWARDED is declared further down, which works because it is read when a
 * bridge is made and not while the module loads.
 */
function forwardedTo(overlay: LolOverlayServiceImpl) {
  return {
    ...operationsOf(overlay, FORWARDED.service),
    ...operationsOf(overlay.settings, FORWARDED.settings),
    ...operationsOf(overlay.toggles, FORWARDED.toggles),
    ...operationsOf(overlay.content, FORWARDED.content),
  };
}

/**
 * The const assertion keeps the names as literal types instead of plain strings. Several of these
 * operations write settings or toggles, so a name added here can let a page change state as well
 * as read it.
 */
const FORWARDED = {
  service: [
    'getWidgetData',
    'setPerformanceTrackerTier',
    'getGameClientResolution',
    'getArenaAugmentsPickRates',
    'getMayhemAugmentsTiers',
    'getLolSettingsData',
    'processAbilityLevelUp',
    'selectAndShowArenaBuildByPrismatic',
  ],
  settings: [
    'getOverlaySettings',
    'setOverlayEnabled',
    'setOverlayScale',
    'setOverlayOpacity',
    'isWidgetAvailableForCurrentQueue',
    'isWidgetEnabled',
    'setWidgetEnabled',
    'toggleWidgetEnabled',
    'getWidgetEnabledState',
    'isWelcomePopupEnabled',
    'setIsWelcomePopupEnabled',
    'getPerformanceTrackerSettings',
    'setPerformanceTrackerOpacity',
    'setPerformanceTrackerLayout',
    'setPerformanceTrackerDisplaySetting',
    'togglePerformanceTrackerVisibility',
    'getJungleTimerSettings',
    'setJungleTimersScale',
    'getGoldDifferenceSettings',
    'setGoldDifferenceOpacity',
    'getGoldToNextItemSettings',
    'setGoldToNextItemOpacity',
  ],
  toggles: [
    'getOverlayToggle',
    'setOverlayPassthrough',
    'getWidgetToggle',
    'setWidgetToggle',
    'toggleWidgetToggle',
    'getWidgetToggleState',
    'unsetAllWidgetToggle',
  ],
  content: [
    'getStaticMatchData',
    'fetchGameItems',
    'fetchChampionAbilityBySlug',
    'fetchPerks',
    'fetchSummonerSpellByRiotId',
  ],
} as const;
