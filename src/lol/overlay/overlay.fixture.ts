/*
 * Builds the overlay's real service, controllers, analytics and input tracking over a scripted
 * platform, with simple doubles for the neighbouring services. A test alters world, moves the
 * client on with enter or sends live data with poll, and then looks at sent or at the spies in
 * services. The doubles look into world at each call, so a change made there takes effect without
 * building anything again.
 */
import {
  OVERLAY_ENTRY,
  overlayBed,
} from '@corvantile/common/services/overlay-manager-service/overlay-bed.fixture';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import { resetState } from '@corvantile/game-lol/client/lcu-state';
import { getServedQueueId } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import { LolWindowKey, lolManifest } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { GAME } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { vi } from 'vitest';
import { followClient } from '../client/flow/flow.fixture';
import { LolOverlayHotkeysControllerImpl } from './hotkeys/hotkeys-controller';
import { LolOverlayInputTrackingServiceImpl } from './hotkeys/input-tracking-service';
import { LolOverlayMixpanelServiceImpl } from './overlay-analytics';
import { LolOverlayControllerImpl } from './overlay-controller';
import { LolOverlayServiceImpl, type OverlayServices } from './overlay-service';

/**
 * Differs from the scripted game in its class id alone.
 */
export const LOL_GAME = { ...GAME, classId: OwGameId.LCU };

/** What the overlay reads of the other topics; a test changes it in place. */
function inputs() {
  // Made anew for each bed. The companion's initial state is a shared constant, so it is copied;
  // otherwise a change in one test would show up in the next.
  return {
    client: resetState(),
    companion: deepCopy(INITIAL_LC_STATE),
    staticData: sparse<LcStaticDataRecord>({ items: [] }),
    gameSettings: sparse<GameClientSettings>({ evtLevelSpell1: [['Ctrl', 'q']] }),
  };
}

function neighboursOf(world: ReturnType<typeof inputs>) {
  return {
    client: {
      // A function and not a stored state: enter puts a new object into world.client, and a
      // reference taken here would go on showing the old one.
      getState: () => world.client,
      getServedQueueId: () => getServedQueueId(world.client.queueInfo),
    },
    account: { getData: () => null },
    companion: { viewState: () => world.companion },
    staticData: { getStaticData: () => world.staticData },
    gameSettings: { ensureDataLoaded: async () => world.gameSettings },
    imports: {
      // Fixed, and not part of world: a test that needs another build has to replace this method.
      getCurrentImportedBuild: () => ({
        buildId: 1,
        runes: { selectedPerkIds: [8304] },
        gameItems: { title: '', championRiotId: 103, blocks: [] },
      }),
    },
    tierMetrics: {
      fetchTierMetrics: vi.fn(),
      // With null here and a bare spy for isLoading, which returns undefined, the metrics appear
      // neither loaded nor on their way.
      getTierMetrics: () => null,
      isLoading: vi.fn(),
      resetData: vi.fn(),
    },
    staticCache: {
      fetchPerks: vi.fn(),
      fetchSummonerSpells: vi.fn(),
      fetchChampionCombos: vi.fn(),
      resetData: vi.fn(),
    },
  };
}

/** The whole topic over the scripted platform, with a client that has just started. */
export async function lolOverlayBed({ isReady = true } = {}) {
  const bed = await overlayBed({
    isReady,
    gameIds: lolManifest.gameIds,
    windows: { [LolWindowKey.OVERLAY_MAIN_ELECTRON]: OVERLAY_ENTRY },
  });
  const { bus, clock, own, settings, manager } = bed;
  // Comes before the services and controllers are built, so that whatever reads a setting finds
  // its default, including whether the overlay is enabled.
  settings.connectDefaultSettings(defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues));
  const world = inputs();
  const services = {
    ...neighboursOf(world),
    settings,
    overlays: manager,
    analytics: new LolOverlayMixpanelServiceImpl(),
  };
  // The doubles offer only part of what the interface asks for, hence the cast. The compiler
  // therefore won't tell when the service starts to use a further method; the test that reaches it
  // will fail instead.
  const overlay = own(new LolOverlayServiceImpl(bus, services as unknown as OverlayServices));
  const inputTracking = new LolOverlayInputTrackingServiceImpl(bus, services.gameSettings, manager);
  // Receives the same overlay and analytics objects that the bed returns, so a test can watch them
  // from outside.
  const controller = own(new LolOverlayControllerImpl(bus, clock, { ...services, overlay, inputTracking }));
  followClient(bed, controller);
  const controllers = [
    controller,
    own(
      new LolOverlayHotkeysControllerImpl(
        manager,
        bus,
        settings,
        overlay,
        services.analytics,
        services.client,
      ),
    ),
  ];
  // One after the other, in the order of the array: the overlay controller has registered its
  // listeners before the hotkeys controller starts.
  for (const controller of controllers) await controller.onGameStarted(LOL_GAME);

  /** The names of the events for the page, in their order. */
  const sent: string[] = [];
  // Registered after the controllers have started, so events from the start itself are not in the
  // list. One array serves all types, which keeps the order between widget data and other events.
  for (const type of [...Object.values(OverlayBridgeEventType), ...Object.values(WidgetDataEvent)])
    own(bus.addEventListener(type, () => sent.push(type)));

  async function enter(flowPhase: LcuFlowSessionPhase, queueId = 420): Promise<void> {
    // The new state is put into world before it is dispatched, so that code calling getState
    // during the event sees the same state as the event carries. Other fields stay, so a test can
    // set the teams first and then enter a phase.
    const state = (world.client = { ...world.client, flowPhase, queueInfo: sparse({ id: queueId }) });
    bus.dispatchEvent(LolEventBusKeys.LOL_LCU_STATE_CHANGED, state);
    // The controller opens windows and fetches data without awaiting them, so the test has to wait
    // here before it checks the results.
    await bed.settle();
  }

  function poll(live: LiveGameState): void {
    // Returns at once and waits for nothing. A test that expects asynchronous work from it has to
    // settle the bed itself.
    bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED, live);
  }

  // The bed is spread first, so the names after it win if both have one.
  return { ...bed, world, services, overlay, controllers, sent, enter, poll };
}
