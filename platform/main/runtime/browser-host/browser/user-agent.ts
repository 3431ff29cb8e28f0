import { readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Protocol } from 'devtools-protocol';
import type { FoundBrowser } from './browser';

type Version = Protocol.Browser.GetVersionResponse;

/** It lies beside the profiles, so that the second browser need not ask again. */
export const USER_AGENT_FILE = 'Browser User Agent';

interface Known {
  executable: string;
  /** The only part of the version that the text names. */
  majorVersion: string;
  text: string;
}

const majorVersionOf = ({ product }: Version) => /\d+/.exec(product)?.[0] ?? '';

/**
 * The browser's own User-Agent, remembered between runs. Only a switch at its start gets the suffix onto every
 * request of every worker and leaves `navigator.userAgentData` filled, and that switch takes the whole text.
 */
export class OwnUserAgent {
  readonly #file: string;
  readonly #settings: FoundBrowser;
  #known: Known | undefined;

  constructor(settings: FoundBrowser) {
    this.#file = join(dirname(settings.profileFolder), USER_AGENT_FILE);
    this.#settings = settings;
    try {
      const stored = JSON.parse(readFileSync(this.#file, 'utf8')) as Known;
      if (stored.executable === settings.executable && typeof stored.text === 'string') this.#known = stored;
    } catch {
      // The browser will tell it.
    }
  }

  /** Whether a browser must first be started without the switch, to tell its own text. */
  get mustBeAsked(): boolean {
    return !this.#known && this.#settings.userAgentSuffix !== '';
  }

  /** What to start the browser with. */
  get withSuffix(): string | undefined {
    return this.#known && this.#known.text + this.#settings.userAgentSuffix;
  }

  learn(version: Version): void {
    // Servers turn a headless browser away as a robot, and every overlay is drawn by one.
    this.#keep(version, version.userAgent.replaceAll('Headless', ''));
  }

  /** Whether a browser that was started with `withSuffix` can stay. After an update, that has changed. */
  confirm(version: Version): boolean {
    const [known, current] = [this.#known, majorVersionOf(version)];
    if (!known || known.majorVersion === current) return true;
    this.#keep(version, known.text.replaceAll(`/${known.majorVersion}.`, `/${current}.`));
    return false;
  }

  #keep(version: Version, text: string): void {
    this.#known = { executable: this.#settings.executable, majorVersion: majorVersionOf(version), text };
    try {
      writeFileSync(this.#file, JSON.stringify(this.#known));
    } catch {
      // The next run asks again.
    }
  }
}
