/*
 * Keeps the registered hotkeys of one game equal to what its overlay page last announced, merged
 * with the user's stored changes. An announcement, a changed setting and a settings reset all lead
 * to `registerHotkeys`, which compares the wanted set with the last one and replaces it as a
 * whole. Presses come back from the platform under the registered name and go out on the bus under
 * the announced one. `stop` also forgets the announcement, so after a new `start` nothing is
 * registered until the page announces again.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type {
  HotkeyDefaultsAnnouncement,
  HotkeyState,
  OverlayHotkeys,
} from '@corvantile/corv-shared/common/types/hotkeys';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { HotkeyService, PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { OverlayManagerService } from '../../services/overlay-manager-service/overlay-manager-service.types';
import { toBaseHotkeyName, toRegistrations } from './document-hotkeys';
import { followGameSetting } from './follow-game-setting';

/**
 * The overlay page of a manifest-driven game defines its hotkeys itself. This registers what it announces, with
 * the user's changes, and reports every press and release on the bus.
 */
export class NGFOlHotkeysManager {
  readonly #logger = getLogger(LoggingCategory.NGFOlHotkeysManager);
  readonly #game: string;
  readonly #gameIds: readonly number[];
  readonly #bus: BaseEventBus;
  readonly #settings: AppSettingsService;
  readonly #overlayManager: OverlayManagerService;
  /**
   * Also tells whether the manager is started: `start` returns early while it is set.
   */
  #subscriptions: DisposableStack | undefined;
  #announced: HotkeyDefaultsAnnouncement | undefined;
  /**
   * Holds just the names whose registration did not throw, so it can be shorter than the set that
   * was asked for.
   */
  #registeredHotkeyNames: string[] = [];
  #registeredHotkeysSignature: string | null = null;

  constructor(
    { game, gameIds }: Pick<GameManifest, 'game' | 'gameIds'>,
    bus: BaseEventBus,
    settings: AppSettingsService,
    overlayManager: OverlayManagerService,
  ) {
    this.#game = game;
    this.#gameIds = gameIds;
    this.#bus = bus;
    this.#settings = settings;
    this.#overlayManager = overlayManager;
  }

  /** Registers nothing yet: that waits for the page's announcement. */
  start(): void {
    // The overlay controller calls this at game start and again whenever it switches on. A second
    // run must neither subscribe twice nor lose the announcement.
    if (this.#subscriptions) return;
    const owned = (this.#subscriptions = new DisposableStack());
    const setting = { key: NGFSettingsKey.OL_DOCUMENT_SETTINGS, game: this.#game };
    owned.use(followGameSetting(this.#bus, setting, () => this.registerHotkeys()));
    owned.use(
      this.#bus.addEventListener(CommonEventBusKeys.NGF_OL_HOTKEY_DEFAULTS_LOADED, (announcement) => {
        // The bus carries the announcements of other games' pages too.
        if (announcement.game !== this.#game) return;
        this.#announced = announcement;
        this.registerHotkeys();
      }),
    );
  }

  stop(): void {
    this.#subscriptions?.dispose();
    this.#subscriptions = this.#announced = undefined;
    this.unregisterHotkeys();
  }

  /** Leaves an unchanged set alone, unless a part of it failed last time. */
  registerHotkeys(): void {
    const service = this.#overlayManager.getHotkeys();
    if (!service) return this.#logger.warn('NGF OL hotkeys API is not available', this.#game);
    if (!this.#announced?.hotkeys) {
      return this.#logger.info('NGF OL hotkey defaults are not loaded yet, skip registration', this.#game);
    }
    const { activationHotkeyName } = this.#announced;
    const hotkeys = this.#withUserChanges(this.#announced.hotkeys);
    const signature = JSON.stringify({ activationHotkeyName, hotkeys });
    const registrations = toRegistrations(hotkeys, activationHotkeyName);
    // With three registrations of which one threw, 2 names stand against 3, so the same
    // announcement tries again. Once all 3 are held, it changes nothing.
    const isComplete = this.#registeredHotkeyNames.length === registrations.length;
    if (signature === this.#registeredHotkeysSignature && isComplete) return;

    // The old set goes first, as its names mostly return in the new one. This also clears the
    // signature, which is why that is stored only after the loop.
    this.unregisterHotkeys();
    for (const record of registrations) this.#register(service, record);
    this.#registeredHotkeysSignature = signature;
  }

  unregisterHotkeys(): void {
    for (const name of this.#registeredHotkeyNames) {
      // Caught for each name, so that one failure does not leave the remaining hotkeys registered.
      try {
        this.#overlayManager.getHotkeys()?.unregister(name, this.#gameIds);
      } catch (error) {
        this.#logger.warn('Unable to unregister NGF OL hotkey', name, error);
      }
    }
    this.#registeredHotkeyNames = [];
    this.#registeredHotkeysSignature = null;
  }

  #withUserChanges(defaults: OverlayHotkeys): OverlayHotkeys {
    // Only announced names are walked, so a stored change for another name has no effect, and a
    // name without a stored change keeps the page's default.
    const chosen = this.#settings.get(NGFSettingsKey.OL_DOCUMENT_SETTINGS, this.#game)?.hotkeys;
    return Object.fromEntries(
      Object.entries(defaults).map(([name, hotkey]) => [name, chosen?.[name] ?? hotkey]),
    );
  }

  #register(service: HotkeyService, record: PlatformHotkey): void {
    try {
      // A press of `upgrade-check:alt` is reported as `upgrade-check`; the page never learns of
      // the variant. The name is recorded after this call, so a registration that throws is not
      // counted.
      service.register(
        record,
        ({ name }, state) => this.#report(toBaseHotkeyName(name), state),
        this.#gameIds,
      );
      this.#registeredHotkeyNames.push(record.name);
      this.#logger.info('NGF OL hotkey registered', this.#game, record);
    } catch (error) {
      this.#logger.error('Unable to register NGF OL hotkey', record.name, error);
    }
  }

  #report(name: string, state: HotkeyState): void {
    this.#bus.dispatchEvent(CommonEventBusKeys.HOTKEY_CHANGED_STATE_ELECTRON, { [name]: state }, this.#game);
  }
}
