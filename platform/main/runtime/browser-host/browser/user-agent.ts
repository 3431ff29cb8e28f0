import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Protocol } from 'devtools-protocol';
import type { BrowserSettings } from './browser';

type Version = Protocol.Browser.GetVersionResponse;

/**
 * The browser's own User-Agent, kept in its profile. Only a switch at its start gets the suffix onto every request
 * of every worker and leaves `navigator.userAgentData` filled, and that switch takes the whole text.
 */
export class OwnUserAgent {
  readonly #file: string;
  readonly #settings: BrowserSettings;
  #known: { browser?: string; userAgent?: string } | undefined;

  constructor(settings: BrowserSettings) {
    this.#file = join(settings.profileFolder, 'Own User Agent');
    this.#settings = settings;
    try {
      this.#known = JSON.parse(readFileSync(this.#file, 'utf8')) as object;
    } catch {
      // The browser will tell it.
    }
  }

  /** What to start the browser with; nothing while it has yet to tell its own. */
  get withSuffix(): string | undefined {
    const own = this.#known?.userAgent;
    return own && own + this.#settings.userAgentSuffix;
  }

  /** Whether a browser that was started with `withSuffix` can stay. If not, that has changed for the next start. */
  confirm({ product, userAgent }: Version): boolean {
    const { executable, headlessScreens } = this.#settings;
    // The text names only the first number of the version.
    const browser = [executable, product.split('.')[0], headlessScreens ? 'headless' : 'on screen'].join();
    if (this.withSuffix && this.#known?.browser === browser) return true;

    this.#known = this.withSuffix ? undefined : { browser, userAgent };
    try {
      if (this.#known) writeFileSync(this.#file, JSON.stringify(this.#known));
    } catch {
      // The next run asks again.
    }
    return false;
  }
}
