/*
 * Keeps the registered overlay hotkeys in step with the queue the client is in, and turns key
 * presses into changes of the overlay's toggles and settings. Client states come from one read at
 * the start and then from events. Both go through one method, which compares the served queue with
 * the remembered one and reinstalls on a difference. The remembered queue also decides which
 * widget keys are of use, so it has to be set before an install.
 */
import {
  BaseOverlayHotkeysControllerImpl,
  onPress,
  type OverlayHotkeyCallback,
} from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.impl';
import {
  describeHotkeys,
  mergeHotkeyWithOverlayToggleHotkey,
} from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import type { HotkeyState, OverlayHotkeys } from '@corvantile/corv-shared/common/types/hotkeys';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { getServedQueueId } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { isWidgetAvailableForQueue } from '@corvantile/game-lol/overlay/widget-availability';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { LcuStateServiceImpl } from '../../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolOverlayMixpanelServiceImpl } from '../overlay-analytics';
import type { LolOverlayServiceImpl } from '../overlay-service';
import { hotkeyToWidgetName } from './hotkey-map';

type Overlay = Pick<LolOverlayServiceImpl, 'toggles' | 'settings'>;
type Analytics = Pick<LolOverlayMixpanelServiceImpl, 'onWidgetVisibleOn'>;
type Client = Pick<LcuStateServiceImpl, 'getState'>;

/**
 * The overlay key and the keys of the widgets that the queue has. Installed at the client's first LoL queue, anew at
 * each other one, and kept until the client goes.
 */
export class LolOverlayHotkeysControllerImpl extends BaseOverlayHotkeysControllerImpl {
  protected readonly manifest = lolManifest;
  protected override readonly logger = getLogger(LolLoggingCategory.LolOverlayControllerHotkeys);
  /**
   * The Record type makes the compiler demand an entry for each member of Hotkey. The overlay key
   * takes the raw state, since its release matters as much as its press.
   */
  protected readonly overlayHotkeyCallbackMap: Record<Hotkey, OverlayHotkeyCallback> = {
    [Hotkey.OVERLAY_TOGGLE]: (state) => this.#onOverlayKey(state),
    [Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE]: onPress(() => this.#switch(WidgetName.PERFORMANCE_TRACKER)),
    [Hotkey.GOLD_TO_NEXT_ITEM_WIDGET_TOGGLE]: onPress(() => this.#switch(WidgetName.GOLD_TO_NEXT_ITEM)),
    [Hotkey.SETTINGS_WIDGET_TOGGLE]: onPress(() => this.#toggle(WidgetName.SETTINGS)),
    [Hotkey.MATCHUP_INFO_WIDGET_TOGGLE]: onPress(() => this.#toggle(WidgetName.MATCHUP_INFO)),
    [Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE]: onPress(() => this.#toggle(WidgetName.GAME_OVERVIEW)),
    [Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE]: onPress(() => this.#toggle(WidgetName.PLAYER_OVERVIEW)),
  };
  protected readonly mergeWithOverlayToggleHotkey = mergeHotkeyWithOverlayToggleHotkey;
  readonly #overlay: Overlay;
  readonly #analytics: Analytics;
  readonly #client: Client;
  /** Null before the first, and in one that the overlay doesn't serve. */
  #installedQueueId: number | null = null;

  constructor(
    overlays: OverlayManagerService,
    bus: BaseEventBus,
    settings: AppSettingsService,
    overlay: Overlay,
    analytics: Analytics,
    client: Client,
  ) {
    // The base class takes the bus first and the overlays last, unlike this constructor.
    super(bus, settings, overlays);
    this.#overlay = overlay;
    this.#analytics = analytics;
    this.#client = client;
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('LolHotkeysControllerImpl:onGameStarted - subscribing to LCU state changes');
    await super.onGameStarted(gameInfo);
    this.subscriptions.listen(LolEventBusKeys.LOL_LCU_STATE_CHANGED, (state) => this.#processState(state));
    // The event tells of changes, so a queue that the client was in before the listener existed is
    // read here once.
    await this.#processState(this.#client.getState());
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('LolOverlayHotkeysControllerImpl:onGameStopped');
    // Forgetting the queue makes the next client install anew even in the same queue; otherwise
    // #processState would see no difference and return.
    this.#installedQueueId = null;
    await super.onGameStopped(gameInfo);
  }

  protected notify(installed: OverlayHotkeys): void {
    this.eventBus.dispatchEvent(
      OverlayBridgeEventType.WIDGETS_HOTKEYS_CHANGED_ELECTRON,
      describeHotkeys(installed),
    );
  }

  protected override hasUse(name: string): boolean {
    // The overlay key has no widget in the map and so is of use in any queue. A widget's key
    // depends on the stored queue: in Arena, for example, S for the settings is taken while Q, W
    // and E are left to the game.
    const widget = hotkeyToWidgetName.get(name);
    return !widget || isWidgetAvailableForQueue(widget, this.#installedQueueId);
  }

  async #processState(state: LcuState): Promise<void> {
    // An unserved queue gives null, which equals the initial value: a first lobby for queue 1100
    // installs nothing, and a later one for 420 does.
    const queueId = getServedQueueId(state.queueInfo);
    // A client that goes in mid-match takes its word with it.
    if (!state.queueInfo || queueId === this.#installedQueueId) return;
    // Without the platform's service nothing gets registered, and the next state tries again.
    if (this.overlayManagerService.getHotkeys()) this.#installedQueueId = queueId;
    // The queue is stored before the first await, so a state with the same queue that arrives
    // during the install returns early.
    this.uninstallAll();
    await this.installAll();
  }

  #onOverlayKey(state: HotkeyState): void {
    if (state !== 'pressed' && state !== 'released') return;
    // Runs on both edges, so a widget opened while the key was held is closed by the release, and
    // the next press starts with none open.
    this.#overlay.toggles.unsetAllWidgetToggle();
    this.#overlay.toggles.setOverlayToggle(state === 'pressed');
  }

  /** For the widgets that stay on the screen: the change is stored. */
  #switch(widget: WidgetName): void {
    this.#overlay.settings.toggleWidgetEnabled(widget);
  }

  /** For those that are open only while the overlay key is held. */
  #toggle(widget: WidgetName): void {
    this.#overlay.toggles.toggleWidgetToggle(widget);
    // Read after the toggle, so that an opening is reported and a closing isn't.
    if (this.#overlay.toggles.getWidgetToggle(widget)) this.#analytics.onWidgetVisibleOn(widget);
  }
}
