/*
 * Installs a game's hotkeys on the overlay platform and keeps them in step with the user's
 * overrides. A table run takes the manifest's defaults, puts the overrides on top, merges each
 * hotkey with the toggle hotkey, registers what can be pressed, stores the result in `hotKeys` and
 * then tells the pages. The start of the game only begins listening; a change or a settings reset
 * removes the whole table and registers it anew, because one changed toggle alters the other
 * merged hotkeys. A key event comes back by name, runs the callback mapped to that name and is
 * then sent out on the event bus.
 */
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type {
  HotkeyOverrides,
  HotkeyState,
  OverlayHotkey,
  OverlayHotkeys,
} from '@corvantile/corv-shared/common/types/hotkeys';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { OverlayManagerService } from '../../services/overlay-manager-service/overlay-manager-service.types';
import { BaseGameController } from '../base-game-controller';
import { hasKey, toOverlayHotkey } from './base-overlay-hotkey-controller.utils';

export type OverlayHotkeyCallback = (state: HotkeyState, hotkey: OverlayHotkey) => void | Promise<void>;

/** For a key whose release means nothing. */
export function onPress(action: () => void): OverlayHotkeyCallback {
  // The result of `action` is dropped, so `#overlayCallback` catches what it throws directly but
  // does not wait for a promise it returns.
  return (state) => {
    if (state === 'pressed') action();
  };
}

/**
 * The hotkeys of a built-in game's manifest, with the user's overrides. Nothing is installed at the game's start:
 * the subclass calls `installAll` once its game is ready for the overlay.
 */
export abstract class BaseOverlayHotkeysControllerImpl extends BaseGameController {
  /**
   * A subclass field gets its value only after the constructor here has run, so the constructor
   * must not read it.
   */
  protected abstract readonly manifest: Pick<
    GameManifest,
    'game' | 'gameIds' | 'hotkeys' | 'overlayToggleHotkey'
  >;
  /**
   * A name without a callback still has its state sent out on the event bus.
   */
  protected abstract readonly overlayHotkeyCallbackMap: Partial<Record<string, OverlayHotkeyCallback>>;
  protected readonly logger: Logger = getLogger(LoggingCategory.BaseHotkeyController);
  /** As installed, so merged with the toggle hotkey. */
  protected hotKeys: OverlayHotkeys = {};

  constructor(
    protected readonly eventBus: BaseEventBus,
    protected readonly appSettingsService: AppSettingsService,
    protected readonly overlayManagerService: OverlayManagerService,
  ) {
    super(eventBus);
  }

  /** Tells the game's pages which hotkeys are installed now. */
  protected abstract notify(installed: OverlayHotkeys): void | Promise<void>;

  /** `toggle` is null for the toggle hotkey itself. Gives null for a hotkey that cannot be pressed now. */
  protected abstract mergeWithOverlayToggleHotkey(
    hotkey: OverlayHotkey,
    toggle: OverlayHotkey | null,
  ): OverlayHotkey | null;

  /** A key without a use now stays the game's. */
  protected hasUse(_name: string): boolean {
    // Asked only while the table is registered, so a changed answer takes effect at the next
    // registration. A hotkey refused here stays in `hotKeys`, and pages still hear of it.
    return true;
  }

  async onGameStarted(_gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('BaseOverlayHotkeysControllerImpl:onGameStarted');
    this.subscriptions.clear();
    this.subscriptions.listen(CommonEventBusKeys.HOTKEY_CHANGED_ELECTRON, (changes) =>
      this.#onChangeHotkey(changes),
    );
    this.subscriptions.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () => this.#onSettingsReset());
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('BaseOverlayHotkeysControllerImpl:onGameStopped');
    // Runs before the first await, so the keys are given up even if the base class's stop takes
    // time or fails.
    this.uninstallAll();
    await super.onGameStopped(gameInfo);
  }

  override [Symbol.dispose](): void {
    super[Symbol.dispose]();
    this.uninstallAll();
  }

  getDefaultHotkeys(): OverlayHotkeys {
    // A copy, because these objects end up in `hotKeys` and are handed to callbacks and pages,
    // which could otherwise change the manifest.
    return structuredClone(this.manifest.hotkeys);
  }

  getOverlayToggleHotkey(): { name: string; hotkey: OverlayHotkey } | null {
    const name = this.manifest.overlayToggleHotkey;
    const hotkey = name ? this.manifest.hotkeys[name] : undefined;
    // An override of null falls back to the manifest's hotkey, while one with key code 0 wins and
    // leaves the toggle without a key. A name that the manifest's table lacks gives null, even if
    // an override exists for it.
    return name && hotkey ? { name, hotkey: this.#overrides()[name] ?? hotkey } : null;
  }

  async installAll(): Promise<void> {
    if (!this.overlayManagerService.getHotkeys()) return this.logger.warn('hotkey API not available');
    await this.#registerTable('installAll');
  }

  uninstallAll(): void {
    // Takes in names that were stored but not registered; `unregisterOne` catches a failure, so
    // the loop reaches the rest.
    for (const name of Object.keys(this.hotKeys)) this.unregisterOne(name);
    this.hotKeys = {};
  }

  registerOne(record: PlatformHotkey): void {
    const service = this.overlayManagerService.getHotkeys();
    if (!service) return;
    try {
      // A refusal is caught for this one hotkey, so the rest of the table is still registered.
      service.register(
        record,
        ({ name }, state) => this.#overlayCallback(name, state),
        this.manifest.gameIds,
      );
      this.logger.debug('hotkey registered', record.name, record);
    } catch (error) {
      this.logger.error('registerOne failed', record.name, error);
    }
  }

  unregisterOne(name: string): void {
    try {
      this.overlayManagerService.getHotkeys()?.unregister(name, this.manifest.gameIds);
      this.logger.debug('hotkey unregistered', name);
    } catch (error) {
      this.logger.error('unregisterOne failed', name, error);
    }
  }

  #overrides(): HotkeyOverrides {
    return this.appSettingsService.get(CommonSettingsKey.HOTKEY_OVERRIDES);
  }

  async #onChangeHotkey(changes: HotkeyOverrides): Promise<void> {
    // The settings service's own map, so that pages read the change at once. Storing it is the page's business.
    const overrides = this.#overrides();
    // Names absent from `changes` keep their override. With `{ toggle: Ctrl+H, unknown: null }`
    // the toggle is stored, and `unknown` is only logged if the manifest lacks it.
    for (const [name, hotkey] of Object.entries(changes)) {
      if (hotkey || this.manifest.hotkeys[name]) overrides[name] = hotkey;
      else this.logger.warn('no hotkey for', name);
    }
    this.uninstallAll();
    await this.#registerTable('onChangeHotkey');
  }

  /** Nothing is installed before the game is ready for it. */
  async #onSettingsReset(): Promise<void> {
    // An empty table means nothing is installed. Otherwise the overrides are read afresh below, so
    // the settings must already be reset when the event is sent.
    if (Object.keys(this.hotKeys).length === 0) return;
    this.uninstallAll();
    await this.#registerTable('onSettingsReset');
  }

  /**
   * Adds to `hotKeys` without emptying it, which is why a change and a reset call `uninstallAll`
   * first. The pages are told once, after the last hotkey.
   */
  async #registerTable(occasion: string): Promise<void> {
    const overrides = this.#overrides();
    for (const [name, byDefault] of Object.entries(this.getDefaultHotkeys())) {
      const hotkey = overrides[name] ?? byDefault;
      if (hotkey) this.#registerAndStoreHotkey(name, hotkey);
      else this.logger.warn(`${occasion}: manifest missing hotkey`, name);
    }
    await this.notify(this.hotKeys);
  }

  #registerAndStoreHotkey(name: string, hotkey: OverlayHotkey): void {
    const toggle = this.getOverlayToggleHotkey();
    // The toggle gets null, or it would need itself held down. With Tab as the toggle, G becomes G
    // with Tab held.
    const merged = this.mergeWithOverlayToggleHotkey(
      hotkey,
      toggle && toggle.name !== name ? toggle.hotkey : null,
    );
    if (merged && hasKey(merged) && this.hasUse(name)) this.registerOne(toOverlayHotkey(merged, name));
    // Stored even when it was not registered, so that pages can still show it; without a merged
    // form the plain hotkey stands in.
    this.hotKeys[name] = merged ?? hotkey;
  }

  async #overlayCallback(name: string, state: HotkeyState): Promise<void> {
    // Looked up at the time of the event, so one that arrives after `uninstallAll` is ignored.
    const hotkey = this.hotKeys[name];
    if (!hotkey) return;
    try {
      // Awaited, so the state event below goes out only after the callback has ended. A failure is
      // logged and does not hold the event back.
      await this.overlayHotkeyCallbackMap[name]?.(state, hotkey);
    } catch (error) {
      this.logger.error('hotkey callback failed', name, state, error);
    }
    const { HOTKEY_CHANGED_STATE_ELECTRON } = CommonEventBusKeys;
    this.eventBus.dispatchEvent(HOTKEY_CHANGED_STATE_ELECTRON, { [name]: state }, this.manifest.game);
  }
}
