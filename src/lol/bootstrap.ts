import type { Registry } from '@corvantile/common/core/registry/registry';
import type { GameBound } from '@corvantile/common/game-controllers/base-game-controller';
import type { GameModule } from '@corvantile/common/game-controllers/game-module';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { ServiceKey } from '@corvantile/framework/keys';
import { LOL_DESKTOP_BRIDGE } from '@corvantile/game-lol/desktop-bridge';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { LOLLauncherControllerImpl } from './client/launcher-controller';
import { clientTopic } from './client/topic';
import { highlightsTopic } from './highlights/topic';
import { companionActionsTopic } from './live-companion/actions-topic';
import { inMatchAdviceTopic } from './live-companion/in-match-topic';
import { staticDataTopic } from './live-companion/static-data/topic';
import { liveCompanionTopic } from './live-companion/topic';
import { liveDataTopic } from './live-data/topic';
import { overlayTopic } from './overlay/topic';
import { postGameTopic } from './post-game/topic';
import { LolServiceKey as Key } from './service-keys';
import { windowsTopic } from './windows/topic';

/** In start order. */
const TOPICS: readonly GameTopic[] = [
  clientTopic,
  staticDataTopic,
  windowsTopic,
  liveCompanionTopic,
  companionActionsTopic,
  inMatchAdviceTopic,
  liveDataTopic,
  overlayTopic,
  highlightsTopic,
  postGameTopic,
];

/**
 * They start and stop in this order, and so hear `LOL_PHASE_CHANGED` in it: windows, static data, live data,
 * post-game, the provider's data, overlay, overlay hotkeys, challenges.
 */
const CONTROLLERS: Readonly<Record<string, ServiceKey<GameBound>>> = {
  LolWindowController: Key.LolWindowController,
  LolStaticDataController: Key.LolStaticDataController,
  LolLiveDataController: Key.LolLiveDataController,
  LolPostGameController: Key.LolPostGameController,
  LolProviderDataController: Key.LolProviderDataController,
  LolOverlayController: Key.LolOverlayController,
  LolOverlayHotkeysController: Key.LolOverlayHotkeysController,
  LolChallengeController: Key.LolChallengeController,
};

export const lolModule: GameModule = {
  manifest: lolManifest,
  settings: defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues),
  settingsClosedToPages: [LolSettingsKey.LOL_GAME_FOLDER_PATH],
  localFolderSettings: [LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH],
  events: LolEventBusKeys,
  pageEvents: [
    LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_ENABLED,
    LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_RESOLUTION,
    LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_FPS,
    LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_AUDIO_SETTINGS,
    LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_STORAGE_LIMIT,
    LOL_IPC_MESSAGE.LOL_OVERLAY_ENABLED,
    LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_SHOWN,
    LOL_IPC_MESSAGE.LOL_MULTIPLE_SCREEN_TOGGLE,
    LOL_IPC_MESSAGE.SHOW_CORV_LC_LOL,
    LOL_IPC_MESSAGE.LOL_CHANGE_LC_SUMMONER_ROLE,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_ACTIVATE,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_PAUSE,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_RESUME,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_RESTART,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_CANCEL,
    LOL_IPC_MESSAGE.LOL_LC_CHALLENGE_ACKNOWLEDGE,
  ],

  async start(registry) {
    for (const topic of TOPICS) topic.register(registry);
    bindDesktopBridge(registry);
    for (const topic of TOPICS) await topic.start?.(registry);
    runLauncher(registry);
  },
};

/** Each part holds its operations as members of its own, so that they can be spread. */
function bindDesktopBridge(registry: Registry): void {
  const companion = registry.resolve(Key.LolLiveCompanionService);
  registry.resolve(Common.BridgeService).bootstrapWindowBridge(LOL_DESKTOP_BRIDGE, {
    ...registry.resolve(Key.LolDesktopBridge),
    ...registry.resolve(Key.LolActionsBridge),
    ...registry.resolve(Key.LolHighlightsBridge),
    getState: async () => companion.getState(),
  });
}

function runLauncher(registry: Registry): void {
  const services = {
    connection: registry.resolve(Key.ClientConnection),
    flow: registry.resolve(Key.LolFlowService),
    followers: registry.resolve(Key.ClientFollowers),
    games: registry.resolve(Common.GameManagerService),
    settings: registry.resolve(Common.AppSettingsService),
  };
  const controllers = Object.entries(CONTROLLERS).map(
    ([name, key]) => [name, registry.resolve(key)] as const,
  );
  const [bus, clock] = [registry.resolve(Key.LolEventBus), registry.resolve(CoreKey.Clock)];
  registry.addFactory(
    Key.LolLauncherController,
    () => new LOLLauncherControllerImpl(bus, clock, services, controllers),
  );
  void registry.resolve(Key.LolLauncherController).run();
}
