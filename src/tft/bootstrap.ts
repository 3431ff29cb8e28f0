/*
 * Describes the TFT module to the app and brings it up. Starting goes in three passes over one
 * shared registry: the topics register their services, the topics start one after another, and the
 * launcher controller is built with the game-bound controllers and set running. Both lists below
 * are ordered, and their order is the order of starting.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import type { GameBound } from '@corvantile/common/game-controllers/base-game-controller';
import type { GameModule } from '@corvantile/common/game-controllers/game-module';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { ServiceKey } from '@corvantile/framework/keys';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { TftSettingsDefaultValues, TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { TftLauncherControllerImpl } from './client/launcher-controller';
import { clientTopic } from './client/topic';
import { liveCompanionTopic } from './live-companion/topic';
import { liveDataTopic } from './live-data/topic';
import { matchHelpTopic } from './match-help/topic';
import { overlayTopic } from './overlay/topic';
import { screenTextTopic } from './screen-text/topic';
import { TftServiceKey as Key } from './service-keys';
import { setDataTopic } from './set-data/topic';
import { windowsTopic } from './windows/topic';

/** In start order. */
const TOPICS: readonly GameTopic[] = [
  clientTopic,
  setDataTopic,
  liveDataTopic,
  matchHelpTopic,
  overlayTopic,
  windowsTopic,
  liveCompanionTopic,
  screenTextTopic,
];

/** They start and stop in this order, and so hear each client state in it. */
const CONTROLLERS: Readonly<Record<string, ServiceKey<GameBound>>> = {
  TftLiveCompanionController: Key.TftLiveCompanionController,
  TftHotkeysController: Key.TftHotkeysController,
  TftOverlayController: Key.TftOverlayController,
  TftOverlayProfileController: Key.TftOverlayProfileController,
  TftWindowsController: Key.TftWindowsController,
  TftLiveDataController: Key.TftLiveDataController,
};

/**
 * The fields are worked out on import, while services come into being only through `start`. In
 * `events`, a client key would replace a bus key of the same name, as it is spread later.
 */
export const tftModule: GameModule = {
  manifest: tftManifest,
  settings: defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues),
  events: { ...TftEventBusKeys, ...TftClientEventKeys },
  pageEvents: [
    TftEventBusKeys.TFT_GUIDE_SELECTED,
    TftEventBusKeys.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED,
    TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_MY_TEAM_COMPS,
    TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_COMMUNITY_COMPS,
  ],

  async start(registry) {
    // A full pass before the first start, so a topic that starts early can resolve a service
    // registered by a later one.
    for (const topic of TOPICS) topic.register(registry);
    // One at a time, since a topic may build on those before it. `start` is optional, and a topic
    // that rejects ends the loop, so neither the later topics nor the launcher start.
    for (const topic of TOPICS) await topic.start?.(registry);
    // Must come last: it resolves the controllers at once, so their factories have to be
    // registered by now.
    runLauncher(registry);
  },
};

function runLauncher(registry: Registry): void {
  // `Object.entries` keeps the written order of these names, which carries the start order into
  // the launcher's list of pairs.
  const controllers = Object.entries(CONTROLLERS).map(
    ([name, key]) => [name, registry.resolve(key)] as const,
  );
  // The factory resolves the bus, clock and services when it runs, but the controllers it passes
  // on were already resolved above.
  registry.addFactory(
    Key.TftLauncherController,
    () =>
      new TftLauncherControllerImpl(
        registry.resolve(Key.TftEventBus),
        registry.resolve(CoreKey.Clock),
        registry.resolve(Common.GameEventService),
        registry.resolve(Key.TftClientStateService),
        controllers,
      ),
  );
  // Not awaited, so the module's `start` can end while the launcher is still taking up a running
  // game.
  void registry.resolve(Key.TftLauncherController).run();
}
