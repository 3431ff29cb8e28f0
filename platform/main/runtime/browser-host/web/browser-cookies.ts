import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import type { Cookie, Cookies } from '../../web.types';
import type { Browser } from '../browser/browser';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { HostEmitter } from '../host-emitter';
import { realTime } from '../real-time';

/** Pages report what their scripts can see; this finds the rest. */
const POLL_MS = 15_000;
/** The least time between two looks, however busy a page is with its cookies. */
const LEAST_PAUSE_MS = 100;
/** How long a copy may take: enough to start the browser that has the cookies. */
const COPY_LIMIT_MS = 10_000;

export class BrowserCookies extends HostEmitter<{ changed: [name: string] }> implements Cookies {
  readonly #supervisor: BrowserSupervisor;
  #known: Map<string, Cookie> | undefined;
  #isCheckDue = false;

  constructor(supervisor: BrowserSupervisor) {
    super();
    this.#supervisor = supervisor;
    supervisor.on('launched', ({ root }) => {
      const timer = realTime.every(POLL_MS, () => this.checkSoon());
      root.onClose(() => dispose(timer));
    });
  }

  async get({ url, name }: { url: string; name: string }): Promise<Cookie[]> {
    const { root } = await this.#supervisor.browser();
    const { cookies } = await root.send('Storage.getCookies', {});
    this.#known ??= byIdentity(cookies);
    return cookies
      .filter((cookie) => cookie.name === name && isSentTo(cookie, new URL(url)))
      .sort((a, b) => b.path.length - a.path.length)
      .map(({ value }) => ({ name, value }));
  }

  checkSoon(): void {
    if (this.#isCheckDue || this.listenerCount() === 0) return;
    this.#isCheckDue = true;
    realTime.after(LEAST_PAUSE_MS, () => {
      this.#isCheckDue = false;
      this.#supervisor.running?.root.send('Storage.getCookies', {}).then(
        ({ cookies }) => this.#compare(byIdentity(cookies)),
        () => {},
      );
    });
  }

  #compare(now: Map<string, Cookie>): void {
    const before = this.#known ?? new Map<string, Cookie>();
    this.#known = now;
    const changed = [...before, ...now].filter(([key]) => before.get(key)?.value !== now.get(key)?.value);
    for (const name of new Set(changed.map(([, cookie]) => cookie.name))) this.emit('changed', name);
  }
}

/** Gives a browser the cookies that another has for the host of an address, in place of those that it had for it. */
export async function copyCookies(url: string, from: BrowserSupervisor, to: Browser): Promise<void> {
  const { hostname } = new URL(url);
  if (!hostname) return;
  const ofHost = async ({ root }: Browser) =>
    (await root.send('Storage.getCookies', {})).cookies.filter((cookie) => isForHost(cookie, hostname));
  // A page without its cookies is better than none.
  const cookies = await withTimeLimit(realTime, COPY_LIMIT_MS, from.browser().then(ofHost)).catch(
    () => undefined,
  );
  if (!cookies) return;
  const expired = (await ofHost(to)).map((cookie) => ({ ...cookie, expires: 1 }));
  for (const batch of [expired, cookies]) await to.root.send('Storage.setCookies', { cookies: batch });
}

function byIdentity(cookies: Protocol.Network.Cookie[]): Map<string, Cookie> {
  return new Map(
    cookies.map(({ domain, path, name, value }) => [`${domain};${path};${name}`, { name, value }]),
  );
}

/** A domain with a leading dot includes its subdomains. */
function isForHost({ domain }: Protocol.Network.Cookie, hostname: string): boolean {
  return domain.startsWith('.') ? `.${hostname}`.endsWith(domain) : hostname === domain;
}

function isSentTo(cookie: Protocol.Network.Cookie, { hostname, pathname }: URL): boolean {
  const { path } = cookie;
  return isForHost(cookie, hostname) && `${pathname}/`.startsWith(path.endsWith('/') ? path : `${path}/`);
}
