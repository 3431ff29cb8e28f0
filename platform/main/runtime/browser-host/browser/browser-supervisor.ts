import { dispose, toDisposable } from '@corvantile/framework/disposable';
import { HostEmitter } from '../host-emitter';
import { realTime } from '../real-time';
import { Browser, type BrowserSettings } from './browser';
import type { BrowserEnd } from './browser-process';

const MAX_DEATHS = 3;
const DEATHS_PERIOD_MS = 60_000;

interface SupervisorEvents {
  /** Before anybody else gets the browser. */
  launched: [browser: Browser];
  died: [end: BrowserEnd];
  /** An installed browser did not start. Another may have. */
  unusable: [reason: string];
  /** It died too often. */
  'given-up': [reason: string];
}

/**
 * Keeps a browser under the app while somebody needs it. One that has died is started again when it is next needed,
 * and so is one that was ended because nobody did: it costs memory, and Chromium (156) begins to restart itself when
 * it has been without a window for hours, after which it opens none any more.
 */
export class BrowserSupervisor extends HostEmitter<SupervisorEvents> {
  readonly #keptUnusedMs: number;
  #settings: BrowserSettings | undefined;
  #makeReady: ((browser: Browser) => Promise<void>) | undefined;
  #launch: Promise<Browser> | undefined;
  #running: Browser | undefined;
  #deaths: number[] = [];
  #holders = 0;
  #unused: Disposable | undefined;
  /** Settles when the last browser has ended, which holds the profile until then. */
  #farewell: Promise<void> = Promise.resolve();
  readonly #starts = new AbortController();

  constructor(keptUnusedMs: number) {
    super();
    this.#keptUnusedMs = keptUnusedMs;
  }

  /** The browser, if one runs: for work that is not worth starting one. */
  get running(): Browser | undefined {
    return this.#running;
  }

  /** `makeReady` is what must be done before anybody gets a browser that has started. */
  configure(settings: BrowserSettings, makeReady?: (browser: Browser) => Promise<void>): void {
    this.#settings = settings;
    this.#makeReady = makeReady;
  }

  async browser(): Promise<Browser> {
    const settings = this.#settings;
    if (!settings) throw new Error('the runtime is not running');
    this.#launch ??= this.#launchWith(settings).catch((error: unknown) => {
      // Starting the app afresh would bring no browser back, and whoever needs it next tries again.
      this.#launch = undefined;
      throw error;
    });
    this.#endWhenUnused();
    return this.#launch;
  }

  /** From now on the browser is needed, and started if it is not there. Who asks for it hears of a failure. */
  hold(): Disposable {
    this.#holders++;
    this.browser().catch(() => {});
    return toDisposable(() => {
      this.#holders--;
      this.#endWhenUnused();
    });
  }

  async stop(): Promise<void> {
    this.#settings = undefined;
    dispose(this.#unused);
    await this.#farewell;
    // One that is still starting may need minutes for it.
    if (!this.#running) this.#starts.abort();
    const browser = this.#running ?? (await this.#launch?.catch(() => undefined));
    await browser?.close();
  }

  async #launchWith(settings: BrowserSettings): Promise<Browser> {
    await this.#farewell;
    const browser = await Browser.launch(settings, this.#starts.signal, (error) =>
      this.emit('unusable', String(error)),
    );
    this.#running = browser;
    browser.root.onClose(() => {
      if (this.#running !== browser) return;
      this.#running = undefined;
      if (!this.#settings) return;
      this.#launch = undefined;
      if (browser.isForbidden) this.emit('unusable', `${browser.product} may not be debugged`);
      else void browser.ended.then((end) => this.#mourn(end));
    });
    this.emit('launched', browser);
    await this.#makeReady?.(browser);
    this.#endWhenUnused();
    return browser;
  }

  #mourn(end: BrowserEnd): void {
    const now = realTime.monotonic();
    this.#deaths = [...this.#deaths.filter((at) => now - at < DEATHS_PERIOD_MS), now];
    this.emit('died', end);
    if (this.#deaths.length >= MAX_DEATHS) this.emit('given-up', `the browser keeps dying: ${end.output}`);
  }

  #endWhenUnused(): void {
    dispose(this.#unused);
    if (this.#holders > 0 || !this.#settings) return;
    this.#unused = realTime.after(this.#keptUnusedMs, () => {
      const browser = this.#running;
      if (!browser) return;
      if (browser.downloads.areRunning) return this.#endWhenUnused();
      this.#running = this.#launch = undefined;
      this.#farewell = browser.close();
    });
  }
}
