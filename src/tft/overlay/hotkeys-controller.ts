/*
 * Installs the overlay's hotkeys once in a run of the game, as soon as the client's state points
 * to a TFT match or queue. onGameStarted listens for state changes and also checks the present
 * state; both go through #processState, which hands over to the base class's installAll. The
 * methods overridden here give that class the default keys, the callbacks and the notice to the
 * pages. onGameStopped makes the next run install again.
 */
import {
  BaseOverlayHotkeysControllerImpl,
  onPress,
  type OverlayHotkeyCallback,
} from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.impl';
import { describeHotkeys } from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import type { OverlayHotkey, OverlayHotkeys } from '@corvantile/corv-shared/common/types/hotkeys';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { tftManifest, TftWindowKey } from '@corvantile/game-tft/manifest';
import { TftInGameOverlayHotkeys as Hotkey } from '@corvantile/game-tft/overlay/hotkeys';
import type { TftClientStateService } from '../client/client-state-service.types';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftSettingsServiceImpl } from './settings-service';

/** The queue of a match that is running may never become known. */
function getIsTftGame({ isGameSupported, flowPhase }: LcuState): boolean {
  // A known answer wins, also when it is false. With null the phase decides: a match under way
  // counts as TFT, a lobby does not.
  return isGameSupported ?? isMatchPhase(flowPhase);
}

/** The keys of the overlay and of its live companion, from the first supported match until the game stops. */
export class TftHotkeysControllerImpl extends BaseOverlayHotkeysControllerImpl {
  protected readonly manifest = tftManifest;
  protected override readonly logger = getLogger(TftLoggingCategory.TftOverlayControllerHotkeys);
  protected readonly overlayHotkeyCallbackMap: Record<Hotkey, OverlayHotkeyCallback>;
  readonly #client: Pick<TftClientStateService, 'getState' | 'hasMatchReports'>;
  /**
   * True from the first installation until the game stops.
   */
  #isHotkeysInstalled = false;

  constructor(
    client: Pick<TftClientStateService, 'getState' | 'hasMatchReports'>,
    overlays: OverlayManagerService,
    bus: BaseEventBus,
    appSettings: AppSettingsService,
    settings: TftSettingsServiceImpl,
  ) {
    // The fields of this class, with the callback map, are set after super returns, so the base
    // constructor cannot rely on them.
    super(bus, appSettings, overlays);
    this.#client = client;
    // The program's menus have no overlay, and the player would find the next match's hidden.
    const onPressInMatch = (action: () => void) =>
      onPress(() => overlays.getWindowByName(TftWindowKey.CORV_OVERLAY_TFT_MAIN_WINDOW) && action());
    // The main window is looked up at each press, not while this map is built. Without that window
    // the press changes no setting.
    this.overlayHotkeyCallbackMap = {
      [Hotkey.OVERLAY_TOGGLE]: onPressInMatch(() => settings.setOverlayToggle()),
      [Hotkey.LIVE_COMPANION_WIDGET_TOGGLE]: onPressInMatch(() => settings.setLiveCompanionToggle()),
    };
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('TftHotkeysControllerImpl:onGameStarted - subscribing to TFT state changes');
    await super.onGameStarted(gameInfo);
    // Listening starts before the present state is read, so no change can slip between the two. If
    // both report a match, the flag lets one through.
    this.subscriptions.listen(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) =>
      this.#processState(state),
    );
    // The client may have reached its state before the game was launched, and then no event would
    // follow to install the keys.
    await this.#processState(this.#client.getState());
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('TftHotkeysControllerImpl:onGameStopped');
    this.#isHotkeysInstalled = false;
    await super.onGameStopped(gameInfo);
  }

  /** Without reports from the match there is nobody to scout. */
  override getDefaultHotkeys(): OverlayHotkeys {
    // Takes the companion's key out of the defaults and puts it back only if it was there and the
    // client has match reports. This is decided at each call.
    const { [Hotkey.LIVE_COMPANION_WIDGET_TOGGLE]: scouting, ...others } = super.getDefaultHotkeys();
    return scouting && this.#client.hasMatchReports()
      ? { ...others, [Hotkey.LIVE_COMPANION_WIDGET_TOGGLE]: scouting }
      : others;
  }

  protected mergeWithOverlayToggleHotkey(hotkey: OverlayHotkey): OverlayHotkey {
    // Returned as it is: the overlay's toggle adds nothing to the other bindings.
    return hotkey;
  }

  /**
   * The pages get a plain list of descriptions, without the hotkey names that serve as keys in the
   * installed record.
   */
  protected notify(installed: OverlayHotkeys): void {
    this.eventBus.dispatchEvent(
      TftEventBusKeys.TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON,
      Object.values(describeHotkeys(installed)),
    );
  }

  async #processState(state: LcuState): Promise<void> {
    if (this.#isHotkeysInstalled || !getIsTftGame(state)) return;
    // Set before the wait, because another state may arrive during the installation and would
    // otherwise begin a second one.
    this.#isHotkeysInstalled = true;
    await this.installAll();
  }
}
