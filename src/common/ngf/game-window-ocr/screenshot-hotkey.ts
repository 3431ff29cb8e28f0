/*
 * Holds at most one global shortcut and turns a press into a flag that other code polls. register
 * first releases the shortcut held so far, then checks the config value and the feature flag, and
 * remembers the accelerator only once the desktop has accepted it. Failures are logged and not
 * thrown, so a bad accelerator leaves the game without a hotkey and nothing worse.
 */
import type { Logger } from '@corvantile/framework/log-levels';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';

/** The global shortcut that asks for a screenshot, and the request that it leaves for the next frame. */
export class ScreenshotHotkey implements Disposable {
  /**
   * A press only sets this to true, and several presses before a frame count as one. Nothing in
   * this class clears it, so that falls to the code that reads it.
   */
  isRequested = false;
  readonly #desktop: Desktop;
  readonly #logger: Logger;
  #registered: string | undefined;

  constructor(desktop: Desktop, logger: Logger) {
    this.#desktop = desktop;
    this.#logger = logger;
  }

  /** Takes the place of the one registered before, also when this one is refused. */
  register(accelerator: unknown, isFlagOn: boolean): void {
    this.#unregister();
    if (typeof accelerator !== 'string' || !accelerator) {
      return this.#logger.info(
        'screenshot hotkey not registered: no "screenshot-hotkey" in the GAME_WINDOW_OCR feature',
      );
    }
    if (!isFlagOn) {
      return this.#logger.info('screenshot hotkey not registered: GameWindowOCRUpload feature flag is off');
    }
    try {
      // A refusal returns false and a malformed accelerator may throw; either way #registered
      // stays undefined, and nothing is unregistered later.
      if (!this.#desktop.registerShortcut(accelerator, () => this.#onPress())) {
        return this.#logger.warn('could not register screenshot hotkey', accelerator, '(already in use?)');
      }
      this.#registered = accelerator;
      this.#logger.info(`screenshot hotkey registered: ${accelerator}`);
    } catch (error) {
      this.#logger.error('invalid screenshot hotkey', accelerator, error);
    }
  }

  [Symbol.dispose](): void {
    this.#unregister();
  }

  #onPress(): void {
    this.isRequested = true;
    this.#logger.info('screenshot requested, taking it on the next OCR frame');
  }

  #unregister(): void {
    try {
      if (this.#registered) this.#desktop.unregisterShortcut(this.#registered);
    } catch (error) {
      this.#logger.error('unable to unregister screenshot hotkey:', error);
    }
    // Cleared even after a failure, so the same accelerator is not released twice.
    this.#registered = undefined;
  }
}
