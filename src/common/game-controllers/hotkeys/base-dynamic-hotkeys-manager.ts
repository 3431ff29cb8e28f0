/*
 * Registers and removes hotkeys through the overlay's API and keeps the names of those that were
 * accepted. The API is asked for anew on each call, because it can be absent at first and appear
 * later. Subclasses supply the game ids, which go along with both registration and removal.
 */
import type { Logger } from '@corvantile/framework/log-levels';
import type { HotkeyCallback, PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';
import type { OverlayManagerService } from '../../services/overlay-manager-service/overlay-manager-service.types';

/** For services whose hotkeys stand in no manifest. Nothing here fails: trouble is logged and answered as false. */
export abstract class BaseDynamicHotkeysManager {
  protected abstract readonly gameIds: readonly number[];
  /**
   * A set, so a name registered twice counts once.
   */
  readonly #registeredHotkeys = new Set<string>();

  constructor(
    protected readonly overlayManagerService: Pick<OverlayManagerService, 'getHotkeys'>,
    protected readonly logger: Logger,
  ) {}

  isHotkeysApiAvailable(): boolean {
    return this.overlayManagerService.getHotkeys() !== undefined;
  }

  getRegisteredHotkeysCount(): number {
    return this.#registeredHotkeys.size;
  }

  registerHotkey(hotkey: PlatformHotkey, callback: HotkeyCallback): boolean {
    const service = this.overlayManagerService.getHotkeys();
    if (!service) {
      this.logger.warn('Hotkeys API not available', hotkey.name);
      return false;
    }
    try {
      service.register(hotkey, callback, this.gameIds);
    } catch (error) {
      this.logger.error('Failed to register hotkey', hotkey.name, error);
      return false;
    }
    // Reached only if `register` didn't throw, so a refused hotkey is not counted.
    this.#registeredHotkeys.add(hotkey.name);
    this.logger.debug('Hotkey registered', hotkey.name, hotkey);
    return true;
  }

  unregisterHotkey(name: string): boolean {
    const service = this.overlayManagerService.getHotkeys();
    if (!service) {
      this.logger.warn('Hotkeys API not available for unregistration', name);
      return false;
    }
    try {
      service.unregister(name, this.gameIds);
    } catch (error) {
      this.logger.error('Failed to unregister hotkey', name, error);
      return false;
    }
    // After a failure the name stays in the set, so a later call can try again.
    this.#registeredHotkeys.delete(name);
    this.logger.debug('Hotkey unregistered', name);
    return true;
  }

  /** Forgets every name, and answers how many the platform removed. */
  unregisterAllHotkeys(): number {
    // Copied first, since the set is emptied before the names are used.
    const names = [...this.#registeredHotkeys];
    // Emptied up front, so names are forgotten even where the API is gone or a removal fails.
    this.#registeredHotkeys.clear();
    if (!this.isHotkeysApiAvailable()) {
      this.logger.warn('Hotkeys API not available for bulk unregistration');
      return 0;
    }
    // With three names and one failed removal the answer is 2. Each failure is logged by
    // `unregisterHotkey` and doesn't stop the others.
    const count = names.filter((name) => this.unregisterHotkey(name)).length;
    this.logger.debug('All hotkeys unregistered', count);
    return count;
  }
}
