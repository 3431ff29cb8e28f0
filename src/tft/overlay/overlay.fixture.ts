/*
 * Builds a test bed in which the real overlay, hotkey, settings, dimension and notification
 * classes run over a scripted platform, with stubs for the client, the data, the recommendations
 * and the app's windows. A test launches the game, enters flow phases and stops it again, then
 * looks at the open windows and the recorded events. One client state is shared by all steps:
 * `enter` changes it, `stop` resets it, and the stubbed client hands out its current value.
 */
import {
  OVERLAY_ENTRY,
  overlayBed,
} from '@corvantile/common/services/overlay-manager-service/overlay-bed.fixture';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { OwGameId, TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import { type LcuState, resetState } from '@corvantile/game-lol/client/lcu-state';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { TftOverlayWidgetNameElectron } from '@corvantile/game-tft/overlay/widgets';
import { NO_DYNAMIC_DATA, type TftDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import { TftSettingsDefaultValues, TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { DEFAULT_GAME_SET, type GameSet } from '@corvantile/game-tft/types/game-set';
import { GAME } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { vi } from 'vitest';
import { TftAnalyticsServiceImpl } from './analytics-service';
import { TftDimensionsServiceImpl } from './dimensions-service';
import { TftHotkeysControllerImpl } from './hotkeys-controller';
import { TftNotificationsServiceImpl } from './notifications-service';
import { type OverlayControllerServices, TftOverlayControllerImpl } from './overlay-controller';
import { TftOverlayServiceImpl } from './overlay-service';
import { TftSettingsServiceImpl } from './settings-service';

export const TFT_GAME = { ...GAME, classId: OwGameId.TFT_UNREAL };

const WINDOWS = Object.fromEntries(
  Object.values(TftOverlayWidgetNameElectron).map((key) => [key, OVERLAY_ENTRY]),
);

/**
 * Takes a getter because the bed replaces its state object instead of changing it. The stubs
 * answer as in a match under way: reports are there, the inputs arrive at once and a set is
 * loaded. `getGameSet` keeps returning that set after `clear`, so a test of an unloaded set must
 * override it.
 */
function neighboursOf(getState: () => LcuState) {
  type Client = OverlayControllerServices['client'];
  return {
    client: {
      getState,
      hasMatchReports: vi.fn(() => true),
      waitForGameSetInputs: vi.fn<Client['waitForGameSetInputs']>(async () => ({
        gameVersion: '16.24',
        queueId: 1100,
      })),
    },
    data: {
      init: vi.fn(async () => {}),
      clear: vi.fn(),
      getGameSet: vi.fn((): GameSet => DEFAULT_GAME_SET),
      getDynamicData: vi.fn((): TftDynamicData => NO_DYNAMIC_DATA),
    },
    recommendations: { reset: vi.fn() },
    windows: { isOpened: vi.fn(() => false), isHidden: vi.fn(() => false) },
  };
}

/** The whole topic over the scripted platform. The game has not been launched yet. */
export async function tftOverlayBed() {
  const bed = await overlayBed({ windows: WINDOWS, gameIds: TFT_GAME_IDS });
  const { bus, clock, own, manager: overlays, settings: appSettings } = bed;
  appSettings.connectDefaultSettings(defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues));
  let state = resetState();
  const neighbours = neighboursOf(() => state);
  /** As after a restart of the app. */
  const createSettings = () => new TftSettingsServiceImpl(bus, new TftAnalyticsServiceImpl(), appSettings);
  const settings = createSettings();
  const services = {
    ...neighbours,
    settings,
    appSettings,
    overlays,
    dimensions: new TftDimensionsServiceImpl(bus, appSettings, settings),
    overlay: new TftOverlayServiceImpl(bus, settings, overlays),
    notifications: own(new TftNotificationsServiceImpl(bus, clock, settings)),
  };
  // Launching and stopping go through this list in order, each controller being awaited before the
  // next.
  const controllers = [
    own(new TftHotkeysControllerImpl(neighbours.client, overlays, bus, appSettings, settings)),
    own(new TftOverlayControllerImpl(bus, clock, services)),
  ];

  /** The names of the module's events, in their order. */
  const sent: string[] = [];
  for (const type of Object.values(TftEventBusKeys)) own(bus.addEventListener(type, () => sent.push(type)));

  /** The game's window is reported before the controllers start, as for an app that comes late. */
  async function launch(bounds = GAME.window.bounds): Promise<void> {
    bed.script.launchGame({ ...TFT_GAME, window: { bounds } });
    // A state entered before the launch is still picked up, because the overlay controller asks
    // the client for its state when the game starts.
    for (const controller of controllers) await controller.onGameStarted(TFT_GAME);
  }

  async function stop(): Promise<void> {
    bed.script.exitGame(TFT_GAME.classId);
    // Reset before the controllers are told, so that the next launch doesn't begin with the last
    // match's phase.
    state = resetState();
    for (const controller of controllers) await controller.onGameStopped(TFT_GAME);
  }

  async function enter(flowPhase: LcuFlowSessionPhase, changes: Partial<LcuState> = {}): Promise<void> {
    const player = {
      observableSummoner: sparse({ riotRegion: 'EUW' }),
      queueInfo: sparse({ id: QueueId.TFT_RANKED }),
    };
    // Later entries win: the player's defaults replace the earlier state, and `changes` replaces
    // both, so passing `isGameSupported: false` leads to the unsupported case. Other changed
    // fields stay for the following calls.
    state = { ...state, ...player, isGameSupported: true, flowPhase, ...changes } as LcuState;
    bus.dispatchEvent(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, state);
    // The controller doesn't hand out the promise of a transition begun by a state change, so the
    // bed has to settle before a test looks at the result.
    await bed.settle();
  }

  // The services are spread last, so `settings` is the TFT service here, while the bed's own
  // settings remain reachable as `appSettings`.
  return {
    ...bed,
    ...services,
    createSettings,
    sent,
    launch,
    stop,
    enter,
    // A function, so that each call sees the windows as they are at that moment.
    openWindows: () => bed.script.inspect().windows,
  };
}
