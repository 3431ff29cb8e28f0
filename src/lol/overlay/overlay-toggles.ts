/*
 * Keeps the passing state of the overlay in memory: whether the overlay as a whole is toggled on,
 * and which widgets are toggled open. Changes to widgets are written to one map and then announced
 * as the whole map, so a listener needs no earlier event to know where things stand. The overlay's
 * own toggle also decides whether its window lets the mouse through. The overlay service empties
 * the map at each reset.
 */
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import type { OverlayTogglesBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import { type WidgetFlags, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolOverlayService);

/** These two lie in the same place on the screen. */
const DISPLACED_BY = new Map([
  [WidgetName.GAME_OVERVIEW, WidgetName.MATCHUP_INFO],
  [WidgetName.MATCHUP_INFO, WidgetName.GAME_OVERVIEW],
]);

type Overlays = Pick<OverlayManagerService, 'setWindowPassthrough'>;

/** Whether the overlay key is held, and which widgets have been opened meanwhile. Nothing of it is stored. */
export class LolOverlayToggles implements OverlayTogglesBridge {
  readonly #bus: BaseEventBus;
  readonly #overlays: Overlays;
  #overlayToggle = false;
  /**
   * A missing entry means the same as false, so an empty map is a valid start.
   */
  #widgetToggleMap: Partial<WidgetFlags> = {};

  constructor(bus: BaseEventBus, overlays: Overlays) {
    this.#bus = bus;
    this.#overlays = overlays;
  }

  getOverlayToggle(): boolean {
    return this.#overlayToggle;
  }

  /** While it is on, the overlay's window takes the mouse. */
  setOverlayToggle(value: boolean): void {
    this.#overlayToggle = value;
    // The reverse of the toggle: true turns passthrough off, false turns it on and gives the mouse
    // back to the game. It is requested before listeners are told.
    this.setOverlayPassthrough(!value);
    this.#bus.dispatchEvent(OverlayBridgeEventType.OVERLAY_TOGGLE_CHANGED, value);
  }

  /**
   * Can also be called by itself; the toggle then keeps its value and no event goes out.
   */
  setOverlayPassthrough(passthrough: boolean): void {
    logger.debug(`setOverlayPassthrough: ${passthrough}`);
    this.#overlays.setWindowPassthrough(LolWindowKey.OVERLAY_MAIN_ELECTRON, passthrough);
  }

  getWidgetToggle(widgetName: WidgetName): boolean {
    return this.#widgetToggleMap[widgetName] === true;
  }

  setWidgetToggle(widgetName: WidgetName, value: boolean): void {
    this.#widgetToggleMap[widgetName] = value;
    const displaced = DISPLACED_BY.get(widgetName);
    // With MATCHUP_INFO open, opening GAME_OVERVIEW leaves GAME_OVERVIEW true and MATCHUP_INFO
    // false, and one event reports both. Closing a widget does not bring the other back.
    if (value && displaced) this.#widgetToggleMap[displaced] = false;
    this.#dispatchWidgetToggles();
  }

  toggleWidgetToggle(widgetName: WidgetName): void {
    // A widget never touched before counts as closed, so its first toggle opens it.
    this.setWidgetToggle(widgetName, !this.getWidgetToggle(widgetName));
  }

  getWidgetToggleState(): Partial<WidgetFlags> {
    // A copy, so that neither a caller nor a listener can change the map behind this class's back.
    return { ...this.#widgetToggleMap };
  }

  unsetAllWidgetToggle(): void {
    const open = objectKeys(this.#widgetToggleMap).filter((widget) => this.getWidgetToggle(widget));
    // Set to false and not removed, so that the event names each widget that was closed. However
    // many there were, a single event follows, and none if nothing was open.
    for (const widget of open) this.#widgetToggleMap[widget] = false;
    if (open.length > 0) this.#dispatchWidgetToggles();
  }

  /** The overlay toggle stays: the key may still be held. */
  reset(): void {
    // Sends no event, unlike unsetAllWidgetToggle.
    this.#widgetToggleMap = {};
  }

  #dispatchWidgetToggles(): void {
    this.#bus.dispatchEvent(OverlayBridgeEventType.WIDGET_TOGGLE_CHANGED, {
      state: this.getWidgetToggleState(),
    });
  }
}
