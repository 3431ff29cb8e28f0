import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** A secure origin that the host serves itself; the system shows its name on notifications. */
const UTILITY_ORIGIN = 'https://corvantile.localhost';

const PERMISSIONS = ['clipboard-read', 'clipboard-write', 'notifications'];
const DEFAULT_LIMIT_MS = 20_000;
/** The page costs a process, and is needed a few times a day. */
const KEEP_MS = 10_000;

/** A page without a window, for what only a page can do: the clipboard, notifications, image encoding. */
export class UtilityPage {
  readonly #supervisor: BrowserSupervisor;
  #opening: Promise<Session> | undefined;
  #users = 0;
  #closing: Disposable | undefined;

  constructor(supervisor: BrowserSupervisor) {
    this.#supervisor = supervisor;
  }

  /** Calls the function with this source on plain-data arguments, and gives its awaited result. */
  async call<Result>(source: string, args: unknown[], limitMs = DEFAULT_LIMIT_MS): Promise<Result> {
    using _browser = this.#supervisor.hold();
    this.#users++;
    dispose(this.#closing);
    try {
      return await withTimeLimit(realTime, limitMs, async () => {
        const session = await this.#open();
        return session.evaluate<Result>(`(${source})(...${JSON.stringify(args)})`);
      });
    } finally {
      if (--this.#users === 0) this.#closing = realTime.after(KEEP_MS, () => this.#close());
    }
  }

  #open(): Promise<Session> {
    if (this.#opening) return this.#opening;
    const opening = (this.#opening = this.#create());
    const forget = () => this.#opening === opening && (this.#opening = undefined);
    opening.then((session) => session.onClose(forget), forget);
    return opening;
  }

  async #create(): Promise<Session> {
    const browser = await this.#supervisor.browser();
    for (const name of PERMISSIONS) {
      browser.root.post('Browser.setPermission', {
        permission: { name },
        setting: 'granted',
        origin: UTILITY_ORIGIN,
      });
    }
    const session = await browser.openHiddenPage();
    session.on('Fetch.requestPaused', ({ requestId }) => {
      const responseHeaders = [{ name: 'content-type', value: 'text/html' }];
      session.post('Fetch.fulfillRequest', { requestId, responseCode: 200, responseHeaders });
    });
    session.post('Fetch.enable');
    await session.send('Page.navigate', { url: UTILITY_ORIGIN });
    // The clipboard opens only to a page that has the focus.
    await session.send('Emulation.setFocusEmulationEnabled', { enabled: true });
    return session;
  }

  #close(): void {
    this.#opening?.then(
      (session) => session.post('Page.close'),
      () => {},
    );
    this.#opening = undefined;
  }
}
