import { dispose, toDisposable } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import { HostEmitter } from '../host-emitter';
import { realTime } from '../real-time';
import { Browser, type BrowserSettings } from './browser';
import type { BrowserEnd } from './browser-process';
import { findBrowser } from './find-browser';

const MAX_DEATHS = 3;
const DEATHS_PERIOD_MS = 60_000;
const FAREWELL_LIMIT_MS = 3000;

interface SupervisorEvents {
  /** Before anybody else gets the browser. */
  launched: [browser: Browser];
  died: [end: BrowserEnd];
  /** It died too often, or could not be started as often. */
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
  #makeReady: (browser: Browser) => Promise<void> = async () => {};
  #launch: Promise<Browser> | undefined;
  #running: Browser | undefined;
  #deaths: number[] = [];
  #holders = 0;
  #unused: Disposable | undefined;
  /** When the last one has ended, which holds the profile until then. */
  #farewell: Promise<void> = Promise.resolve();
  /** They would end with the browser, and mean the app's session. */
  #sessionCookies: Protocol.Network.Cookie[] = [];
  readonly #starts = new AbortController();

  constructor(keptUnusedMs: number) {
    super();
    this.#keptUnusedMs = keptUnusedMs;
  }

  /** For work that is not worth starting a browser. */
  get running(): Browser | undefined {
    return this.#running;
  }

  /** `makeReady` is what must be done before anybody gets a browser that has started. */
  configure(settings: BrowserSettings, makeReady = this.#makeReady): void {
    this.#settings = settings;
    this.#makeReady = makeReady;
  }

  async browser(): Promise<Browser> {
    const settings = this.#settings;
    if (!settings) throw new Error('the runtime is not running');
    this.#launch ??= this.#launchWith(settings).catch((error: unknown) => {
      this.#launch = undefined;
      // Starting the app afresh would not bring back a browser that is missing.
      if (findBrowser(settings.env)) this.#countDeath(String(error));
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
    // One that is still starting may need minutes for it.
    if (!this.#running) this.#starts.abort();
    const browser = await this.#launch?.catch(() => undefined);
    await browser?.close();
    await this.#farewell;
  }

  async #launchWith(settings: BrowserSettings): Promise<Browser> {
    await this.#farewell;
    const browser = await Browser.launch(settings, this.#starts.signal);
    this.#running = browser;
    browser.root.onClose(() => {
      if (this.#running !== browser) return;
      this.#running = undefined;
      if (!this.#settings) return;
      this.#launch = undefined;
      void browser.ended.then((end) => {
        this.emit('died', end);
        this.#countDeath(end.output);
      });
    });
    this.emit('launched', browser);
    await browser.root
      .send('Storage.setCookies', { cookies: this.#sessionCookies.splice(0) })
      .catch(() => {});
    await this.#makeReady(browser);
    this.#endWhenUnused();
    return browser;
  }

  #countDeath(why: string): void {
    const now = realTime.monotonic();
    this.#deaths = [...this.#deaths.filter((at) => now - at < DEATHS_PERIOD_MS), now];
    if (this.#deaths.length >= MAX_DEATHS) this.emit('given-up', `the browser keeps dying: ${why}`);
  }

  #endWhenUnused(): void {
    dispose(this.#unused);
    if (this.#holders > 0 || !this.#settings) return;
    this.#unused = realTime.after(this.#keptUnusedMs, () => {
      const browser = this.#running;
      if (!browser) return;
      if (browser.downloads.areRunning) return this.#endWhenUnused();
      this.#running = this.#launch = undefined;
      this.#farewell = this.#end(browser);
    });
  }

  async #end(browser: Browser): Promise<void> {
    const asked = browser.root.send('Storage.getCookies', {});
    const answer = await withTimeLimit(realTime, FAREWELL_LIMIT_MS, asked).catch(() => undefined);
    this.#sessionCookies = answer?.cookies.filter(({ session }) => session) ?? [];
    await browser.close();
  }
}
