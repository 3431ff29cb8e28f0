/*
 * Builds the object through which the overlay's pages reach the main process. It joins narrowed
 * services, each with a fixed list of operations, to four members made here from the environment,
 * the app settings and the client. A page can take its whole first state from
 * getDefaultSerializableState and call the single operations afterwards. The snapshot and the
 * facades are built from the same services, so both show the same state.
 */
import { computeHotkeys } from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import type { EnvService } from '@corvantile/common/services/env-service/env-service.types';
import { operationsOf } from '@corvantile/common/utils/operations-of';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { tftManifest } from '@corvantile/game-tft/manifest';
import type {
  TftOverlayBridge,
  TftOverlayBridgeDefaultSerializableState,
} from '@corvantile/game-tft/overlay/overlay-bridge';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { GameSet } from '@corvantile/game-tft/types/game-set';
import type { TftClientStateService } from '../client/client-state-service.types';

/**
 * The four names left out are the members that createOverlayBridge makes itself; a caller has to
 * supply the rest.
 */
type Services = Omit<
  TftOverlayBridge,
  'getDefaultSerializableState' | 'corvSharedConfig' | 'getTftCurrentDefaultSet' | 'computeHotkeys'
>;
/**
 * Derived from the bridge's own method, so the snapshot's hotkeys cannot drift from what
 * computeHotkeys returns.
 */
type Hotkeys = ReturnType<TftOverlayBridge['computeHotkeys']>;

/** Environment and app settings serve the bridge alone: the configuration holds a signing key. */
export function createOverlayBridge(
  services: Services,
  env: Pick<EnvService, 'getConfig'>,
  appSettings: Pick<SettingsAccess, 'get'>,
  client: Pick<TftClientStateService, 'hasMatchReports'>,
): TftOverlayBridge {
  // Reads the user's overrides at each call, so a changed key shows without a new bridge. The
  // snapshot and the bridge's computeHotkeys share it and cannot disagree.
  const getHotkeys = () => computeHotkeys(tftManifest, appSettings.get(CommonSettingsKey.HOTKEY_OVERRIDES));
  return {
    ...facadesOf(services),
    // Built anew at each call and without a wait inside, so the values belong to one moment. Being
    // async, it turns an error from a getter into a rejected promise. hasMatchReports is added
    // here because snapshotOf is not given the client.
    getDefaultSerializableState: async () => ({
      ...snapshotOf(services, getHotkeys()),
      hasMatchReports: client.hasMatchReports(),
    }),
    // One field is copied by name. Spreading the configuration would hand the signing key to the
    // pages.
    corvSharedConfig: () => ({ APP_ORIGIN: env.getConfig().appOrigin }),
    // The setting is stored data and may hold a value that is no game set, so it is checked before
    // a page gets it.
    getTftCurrentDefaultSet: () =>
      validateStrEnumValue(GameSet, appSettings.get(TftSettingsKey.TFT_CURRENT_DEFAULT_SET)),
    computeHotkeys: getHotkeys,
  };
}

/** Each service with only the operations that the overlay's pages get. The compiler asks for a missing one. */
function facadesOf(services: Services): Services {
  // The lists decide what a page may call, so a new operation must be named here to reach it.
  // Operations of the main process stay out: setOverlaySize and announcePositions of the
  // dimensions, for instance, or setOverlayToggle, although its getter is listed.
  return {
    i18nService: operationsOf(services.i18nService, [
      'getCurrentLang',
      'getTranslationsMap',
      'loadTranslationsForGame',
    ]),
    displayService: operationsOf(services.displayService, ['getData']),
    accountService: operationsOf(services.accountService, ['getData']),
    dataService: operationsOf(services.dataService, [
      'getDynamicData',
      'getGameSet',
      'getTftImagesVersion',
      'getAppVersion',
      'getOwAdsDebugMode',
    ]),
    staticDataService: operationsOf(services.staticDataService, ['getStaticData']),
    settingsService: operationsOf(services.settingsService, [
      'getWidgetsVisibilitySettings',
      'setIsTeamCompPanelShown',
      'setIsItemsCheatSheetPanelShown',
      'setIsRecommendedItemsPanelShown',
      'setIsSettingsShown',
      'setIsLiveCompanionShown',
      'getDefaultSettings',
      'setDefaultVisibility',
      'setDefaultTeamComp',
      'getTftOverlayCommonSettings',
      'setSelectedTeamCompositionSlug',
      'setLastSelectedItem',
      'getDefaultScale',
      'setDefaultScale',
      'getIsDragLocked',
      'setIsDragLocked',
      'getOverlayToggle',
    ]),
    dimensionsService: operationsOf(services.dimensionsService, [
      'getOverlayWindowDimensions',
      'getGameScreenInfo',
      'getWidgetPositions',
      'moveWidget',
      'startDrag',
      'stopDrag',
    ]),
    overlayService: operationsOf(services.overlayService, ['getWidgetMaxScale', 'closeWidgetWindow']),
    notificationsService: operationsOf(services.notificationsService, ['muteNotifications']),
    liveDataService: operationsOf(services.liveDataService, [
      'getAugments',
      'getAugmentsRaw',
      'getAugmentsSelectionRoundNumber',
      'getPickedAugments',
      'getItemShopItems',
      'getIsShopVisible',
      'getShopChampions',
      'getBoardChampions',
      'getOwnedChampionSlugs',
    ]),
    preGameDataService: operationsOf(services.preGameDataService, ['getPreGameData']),
    currentSummonerSpecificDataService: operationsOf(services.currentSummonerSpecificDataService, [
      'getMetricsData',
      'getFiltersHash',
    ]),
    recommendedCompositionsService: operationsOf(services.recommendedCompositionsService, [
      'getRecommendedCompositions',
      'getIsLoading',
      'fetchData',
    ]),
    competitorsMatchHistoryService: operationsOf(services.competitorsMatchHistoryService, [
      'getMatchHistoryData',
      'getIsLoading',
      'fetchData',
    ]),
  };
}

/**
 * Collects what the pages begin with, as plain values instead of services. Its return type leaves
 * out hasMatchReports, so the compiler makes the caller add it. Some getters of the facades have
 * no counterpart here, such as getShopChampions, getBoardChampions and getGameScreenInfo; a page
 * has to call those itself.
 */
function snapshotOf(
  services: Services,
  hotkeys: Hotkeys,
): Omit<TftOverlayBridgeDefaultSerializableState, 'hasMatchReports'> {
  // The services are taken out, not their methods. A method called without its object would lose
  // "this", and a class with private fields, like the dimensions service, would throw.
  const {
    settingsService: settings,
    dimensionsService: dimensions,
    liveDataService: live,
    dataService: data,
  } = services;
  // The getters of these three are also read in one go, so the filters' hash fits the metrics
  // beside it, and a loading flag fits its data.
  const {
    currentSummonerSpecificDataService: metrics,
    recommendedCompositionsService: recommendations,
    competitorsMatchHistoryService: histories,
  } = services;
  // The section names follow the services, except that settingsService becomes tftSettingsService.
  // A filtersHash with undefined metricsData means that the metrics for that rank and set have not
  // come yet.
  return {
    tftSettingsService: {
      isDragLocked: settings.getIsDragLocked(),
      defaultScale: settings.getDefaultScale(),
      defaultSettings: settings.getDefaultSettings(),
      overlayCommonSettings: settings.getTftOverlayCommonSettings(),
      overlayToggle: settings.getOverlayToggle(),
      hotkeys,
    },
    currentSummonerSpecificDataService: {
      metricsData: metrics.getMetricsData(),
      filtersHash: metrics.getFiltersHash(),
    },
    recommendedCompositionsService: {
      isLoading: recommendations.getIsLoading(),
      recommendedCompositions: recommendations.getRecommendedCompositions(),
    },
    dimensionsService: {
      overlayWindowDimensions: dimensions.getOverlayWindowDimensions(),
      widgetPositions: dimensions.getWidgetPositions(),
    },
    liveDataService: {
      augments: live.getAugments(),
      augmentsRaw: live.getAugmentsRaw(),
      augmentsSelectionRoundNumber: live.getAugmentsSelectionRoundNumber(),
      pickedAugments: live.getPickedAugments(),
      itemShopItems: live.getItemShopItems(),
      isShopVisible: live.getIsShopVisible(),
    },
    dataService: {
      dynamicData: data.getDynamicData(),
      gameSet: data.getGameSet(),
      imagesVersion: data.getTftImagesVersion(),
    },
    displayService: { displaysData: services.displayService.getData() },
    staticDataService: { staticData: services.staticDataService.getStaticData() },
    preGameDataService: { preGameData: services.preGameDataService.getPreGameData() },
    accountService: { accountData: services.accountService.getData() },
    competitorsMatchHistoryService: {
      matchHistoryData: histories.getMatchHistoryData(),
      isLoading: histories.getIsLoading(),
    },
  };
}
