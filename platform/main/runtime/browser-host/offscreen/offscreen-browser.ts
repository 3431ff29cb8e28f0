import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { toDisposable } from '@corvantile/framework/disposable';
import type { Browser, BrowserSettings } from '../browser/browser';
import { BrowserSupervisor } from '../browser/browser-supervisor';
import { DEFAULT_SCREENS } from '../browser/launch-arguments';

/**
 * The second, headless browser. It runs only while somebody holds it, and is started again when a page needs it
 * after a death, however often that is.
 */
export class OffscreenBrowser {
  readonly supervisor = new BrowserSupervisor();
  /** A start must wait for the stop before it, which still holds the profile. */
  readonly #turns = new SerialQueue();
  #settings: BrowserSettings | undefined;
  #holders = 0;

  /** Takes the settings of the first browser, and keeps its own profile beside that one's. */
  configure(first: BrowserSettings): void {
    this.#settings = {
      ...first,
      profileFolder: `${first.profileFolder}-Offscreen`,
      headlessScreens: DEFAULT_SCREENS,
      // Every frame would have to be read back from the graphics card, which belongs to the game.
      hardwareAcceleration: false,
      isOffscreen: true,
    };
  }

  hold(): Disposable {
    const settings = this.#settings;
    if (!settings) throw new Error('the runtime is not running');
    // A failure reaches the pages that ask for the browser.
    if (this.#holders++ === 0) this.#turns.add(() => this.supervisor.start(settings)).catch(() => {});
    return toDisposable(() => {
      if (--this.#holders === 0) void this.#turns.add(() => this.supervisor.stop());
    });
  }

  async browser(): Promise<Browser> {
    await this.settled();
    return this.supervisor.browser();
  }

  /** Settles when no start or stop is under way. */
  settled(): Promise<void> {
    return this.#turns.idle();
  }
}
