import { HostEmitter } from '../host-emitter';
import { realTime } from '../real-time';
import { Browser, type BrowserSettings } from './browser';
import type { BrowserEnd } from './browser-process';
import { findBrowser } from './find-browser';

const MAX_DEATHS = 3;
const DEATHS_PERIOD_MS = 60_000;

interface SupervisorEvents {
  /** Before anybody else gets the browser. */
  launched: [browser: Browser];
  died: [end: BrowserEnd];
  /** It died too often, or cannot be started again. */
  'given-up': [reason: string];
}

/** Keeps a browser under the app: one that has died is started again when it is next needed. */
export class BrowserSupervisor extends HostEmitter<SupervisorEvents> {
  #settings: BrowserSettings | undefined;
  #launch: Promise<Browser> | undefined;
  #running: Browser | undefined;
  #deaths: number[] = [];

  /** For work that is not worth starting a browser. */
  get running(): Browser | undefined {
    return this.#running;
  }

  start(settings: BrowserSettings): Promise<Browser> {
    this.#settings = settings;
    return (this.#launch = this.#launchWith(settings));
  }

  async browser(): Promise<Browser> {
    const settings = this.#settings;
    if (!settings) throw new Error('the runtime is not running');
    this.#launch ??= this.#launchWith(settings).catch((error: unknown) => {
      // Starting afresh would not bring back a browser that is missing; whoever needs it next looks for it again.
      if (findBrowser(settings.env)) this.emit('given-up', String(error));
      else this.#launch = undefined;
      throw error;
    });
    return this.#launch;
  }

  async stop(): Promise<void> {
    this.#settings = undefined;
    const browser = await this.#launch?.catch(() => undefined);
    await browser?.close();
  }

  async #launchWith(settings: BrowserSettings): Promise<Browser> {
    const browser = await Browser.launch(settings);
    this.#running = browser;
    browser.root.onClose(() => {
      this.#running = undefined;
      if (!this.#settings) return;
      this.#launch = undefined;
      void browser.ended.then((end) => this.#mourn(end));
    });
    this.emit('launched', browser);
    return browser;
  }

  #mourn(end: BrowserEnd): void {
    const now = realTime.monotonic();
    this.#deaths = [...this.#deaths.filter((at) => now - at < DEATHS_PERIOD_MS), now];
    this.emit('died', end);
    if (this.#deaths.length >= MAX_DEATHS) this.emit('given-up', `the browser keeps dying: ${end.output}`);
  }
}
