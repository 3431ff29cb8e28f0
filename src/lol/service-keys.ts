import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { LolActionsBridge, LolClientBridge } from '@corvantile/game-lol/desktop-bridge';
import type { LolHighlightsBridge } from '@corvantile/game-lol/highlights/highlights-bridge';
import type { LolOverlayBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import type { ClientConnection } from './client/client-connection';
import type { ClientFollowers } from './client/flow/client-followers';
import type { LolFlowServiceImpl } from './client/flow/lol-flow-service';
import type { LolGamePathServiceImpl } from './client/game-folder/lol-game-path-service';
import type { LolGameSettingsServiceImpl } from './client/game-settings/lol-game-settings-service';
import type { LOLLauncherControllerImpl } from './client/launcher-controller';
import type { LcuApiService } from './client/rest/lcu-api-service.types';
import type { LcuSocketService } from './client/socket/lcu-socket-service.types';
import type { LcuStateServiceImpl } from './client/state/lcu-state-service';
import type { RiotSummonerServiceImpl } from './client/state/riot-summoner-service';
import type { LolPostGameHighlightsServiceImpl } from './highlights/judging/final-highlights-service';
import type { LolGameHighlightsManagerServiceImpl } from './highlights/library/highlights-manager';
import type { LolGameHighlightsServiceImpl } from './highlights/recording/highlights-service';
import type { PostGameHighlightsStore } from './highlights/store/clip-files';
import type { LoLPostGameHighlightsSettingsImpl } from './highlights/store/highlight-settings';
import type { LolGameHighlightsDbServiceImpl } from './highlights/store/highlights-db';
import type { WeeklyReportMaker } from './highlights/weekly/report-maker';
import type { LolWeeklyHighlightsReportsControllerImpl } from './highlights/weekly/weekly-reports-controller';
import type { LolLcAnalyticsServiceImpl } from './live-companion/analytics-service';
import type { LolLcArenaAugmentsServiceImpl } from './live-companion/augments/arena-augments-service';
import type { LolLcMayhemAugmentsServiceImpl } from './live-companion/augments/mayhem-augments-service';
import type { CurrentBuild } from './live-companion/build-import/current-build';
import type { LolLcImportsServiceImpl } from './live-companion/build-import/imports-service';
import type { LolLcChampionBuildsServiceImpl } from './live-companion/builds/champion-builds-service';
import type { LolChallengeControllerImpl } from './live-companion/challenges/challenge-controller';
import type { LolLiveCompanionServiceImpl } from './live-companion/live-companion-service.impl';
import type { LolDataLoaderServiceImpl } from './live-companion/loading/data-loader-service';
import type { LolDynamicDataServiceImpl } from './live-companion/loading/dynamic-data-service';
import type {
  LolObservableSummonerDataLoaderImpl,
  LolTeamsSummonerDataLoaderImpl,
} from './live-companion/loading/guide-loaders';
import type { LolProfileRefreshServiceImpl } from './live-companion/profile-refresh/profile-refresh-service';
import type { CombosRunesSpells } from './live-companion/static-data/combos-runes-spells';
import type { LolStaticDataServiceImpl } from './live-companion/static-data/static-data-service';
import type { LolLcStatusServiceImpl } from './live-companion/status/status-service';
import type { LolLcSummonerTierMetricsServiceImpl } from './live-companion/tier-metrics/tier-metrics-service';
import type { AugmentRouter } from './live-data/controllers/augment-router';
import type { LolLiveDataControllerImpl } from './live-data/controllers/live-data-controller';
import type { LolProviderDataControllerImpl } from './live-data/controllers/provider-data-controller';
import type { LolStaticDataControllerImpl } from './live-data/controllers/static-data-controller';
import type { GameDataPoller } from './live-data/poller/game-data-poller';
import type { LolLiveGameDataServiceImpl } from './live-data/state/live-game-data-service';
import type { LolStaticDataStorageImpl } from './live-data/state/static-data-storage';
import type { LolOverlayHotkeysControllerImpl } from './overlay/hotkeys/hotkeys-controller';
import type { LolOverlayInputTrackingServiceImpl } from './overlay/hotkeys/input-tracking-service';
import type { LolOverlayMixpanelServiceImpl } from './overlay/overlay-analytics';
import type { LolOverlayControllerImpl } from './overlay/overlay-controller';
import type { LolOverlayServiceImpl } from './overlay/overlay-service';
import type { LolPostGameControllerImpl } from './post-game/post-game-controller';
import type { LolLcPostGameDataStorageImpl } from './post-game/post-game-storage';
import type { ClientGreeter } from './windows/client-greeter';
import type { LolWindowControllerImpl } from './windows/lol-window-controller';

/** Every lasting object of the LoL module, by topic. */
export const LolServiceKey = {
  LolEventBus: service<BaseEventBus>('lol-event-bus'),

  // client
  LocalApiAgent: service<LocalApiAgent>('lcu-https-agent'),
  LcuApiService: service<LcuApiService>('lcu-api-service'),
  LcuSocketService: service<LcuSocketService>('lcu-rdt-service-impl'),
  LcuStateService: service<LcuStateServiceImpl>('lcu-state-service-impl'),
  RiotSummonerService: service<RiotSummonerServiceImpl>('riot-summoner-service'),
  ClientConnection: service<ClientConnection>('lol-client-connection'),
  ClientFollowers: service<ClientFollowers>('lol-client-followers'),
  LolFlowService: service<LolFlowServiceImpl>('lol-flow-service'),
  LolLauncherController: service<LOLLauncherControllerImpl>('lol-launcher-controller'),
  LolGamePathService: service<LolGamePathServiceImpl>('lol-game-path-service'),
  LolGameSettingsService: service<LolGameSettingsServiceImpl>('lol-settings-service'),

  // windows
  LolDesktopBridge: service<LolClientBridge>('lol-desktop-bridge'),
  LolWindowController: service<LolWindowControllerImpl>('lol-window-controller'),
  ClientGreeter: service<ClientGreeter>('lol-client-greeter'),

  // live-companion/static-data
  LolStaticDataService: service<LolStaticDataServiceImpl>('lol-lc-static-data-service'),
  CombosRunesSpells: service<CombosRunesSpells>('lol-lc-static-data-service-v2'),

  // live-companion: actions and advice
  LolLcImportsService: service<LolLcImportsServiceImpl>('lol-lc-imports-service'),
  LolLcStatusService: service<LolLcStatusServiceImpl>('lol-lc-status-service'),
  LolChallengeController: service<LolChallengeControllerImpl>('lol-challenge-controller'),
  LolActionsBridge: service<LolActionsBridge>('lol-actions-bridge'),
  LolLcSummonerTierMetricsService: service<LolLcSummonerTierMetricsServiceImpl>(
    'lol-lc-summoner-tier-metrics-service',
  ),
  LolLcArenaAugmentsService: service<LolLcArenaAugmentsServiceImpl>('lol-lc-arena-augments-service'),
  LolLcMayhemAugmentsService: service<LolLcMayhemAugmentsServiceImpl>('lol-lc-mayhem-augments-service'),

  // live-companion
  LolLiveCompanionService: service<LolLiveCompanionServiceImpl>('lol-live-companion-service'),
  LolDataLoaderService: service<LolDataLoaderServiceImpl>('lol-data-loader-service'),
  LolDynamicDataService: service<LolDynamicDataServiceImpl>('lol-dynamic-data-service'),
  LolObservableSummonerDataLoader: service<LolObservableSummonerDataLoaderImpl>(
    'lol-observable-summoner-data-loader',
  ),
  LolTeamsSummonerDataLoader: service<LolTeamsSummonerDataLoaderImpl>('lol-teams-summoner-data-loader'),
  CurrentBuild: service<CurrentBuild>('lol-current-build'),
  LolChampionBuildsService: service<LolLcChampionBuildsServiceImpl>('lol-champion-builds-service'),
  LolProfileRefreshService: service<LolProfileRefreshServiceImpl>('lol-lc-summoner-subscription-service'),
  LolLcAnalyticsService: service<LolLcAnalyticsServiceImpl>('lol-lc-analytics-service'),

  // live-data
  GameDataPoller: service<GameDataPoller>('lcu-game-data-service'),
  LolStaticDataStorage: service<LolStaticDataStorageImpl>('lol-static-data-storage'),
  LolLiveGameDataService: service<LolLiveGameDataServiceImpl>('lol-live-game-data-service'),
  LolStaticDataController: service<LolStaticDataControllerImpl>('lol-static-data-controller'),
  LolLiveDataController: service<LolLiveDataControllerImpl>('lol-live-data-controller'),
  AugmentRouter: service<AugmentRouter>('lol-augment-router'),
  LolProviderDataController: service<LolProviderDataControllerImpl>('lol-in-memory-data-controller'),

  // overlay
  LolOverlayService: service<LolOverlayServiceImpl>('lol-overlay-service'),
  LolOverlayBridgeService: service<LolOverlayBridge>('lol-overlay-bridge-service'),
  LolOverlayController: service<LolOverlayControllerImpl>('lol-overlay-controller'),
  LolOverlayHotkeysController: service<LolOverlayHotkeysControllerImpl>('lol-overlay-hotkeys-controller'),
  LolOverlayInputTrackingService: service<LolOverlayInputTrackingServiceImpl>(
    'lol-overlay-input-tracking-service',
  ),
  LolOverlayMixpanelService: service<LolOverlayMixpanelServiceImpl>('lol-overlay-mixpanel-service'),

  // highlights
  LolGameHighlightsDbService: service<LolGameHighlightsDbServiceImpl>('lol-game-highlights-db-service'),
  LolHighlightSettingsService: service<LoLPostGameHighlightsSettingsImpl>('lol-hightlight-settings-service'),
  PostGameHighlightsStore: service<PostGameHighlightsStore>('post-game-highlights-store'),
  LolGameHighlightsService: service<LolGameHighlightsServiceImpl>('lol-game-highlight-service'),
  LolGameHighlightsManagerService: service<LolGameHighlightsManagerServiceImpl>(
    'lol-game-highlights-manager-service',
  ),
  LolPostGameHighlightsService: service<LolPostGameHighlightsServiceImpl>('lol-post-game-highlight-service'),
  LolHighlightsBridge: service<LolHighlightsBridge>('lol-highlights-bridge'),
  WeeklyReportMaker: service<WeeklyReportMaker>('lol-weekly-report-maker'),
  LolWeeklyHighlightsReportsController: service<LolWeeklyHighlightsReportsControllerImpl>(
    'lol-weekly-highlights-reports-controller',
  ),

  // post-game
  LolPostGameController: service<LolPostGameControllerImpl>('lol-post-game-controller'),
  LolLcPostGameDataStorage: service<LolLcPostGameDataStorageImpl>('lol-lc-post-game-data-storage'),
} as const;
