import { setGlobalProxyFromEnv } from 'node:http';
import { setDefaultAutoSelectFamilyAttemptTimeout } from 'node:net';
import { getCACertificates, setDefaultCACertificates } from 'node:tls';
import { type ProxyVariables, systemProxy } from '@corvantile/common/core/system-proxy';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { System } from '@corvantile/platform/system/system.types';

/** Node's own 250 ms are less than one round trip on a slow line. The updater has the same limit. */
const ADDRESS_ATTEMPT_MS = 1500;

/** `fetch` and the `http` module each know the last address by another name. */
const THIS_COMPUTER = ['localhost', '127.0.0.1', '[::1]', '::1'];

interface Surroundings {
  clock: Pick<Clock, 'every'>;
  system: Pick<System, 'registry'>;
}

/**
 * Lets our own requests reach what the browser reaches. A virus scanner or a company's network that reads TLS signs
 * with a root that only the system knows. Costs tens of milliseconds, and must come before the first request.
 */
export function connectAsBrowser(log: Logger, platform: Surroundings): void {
  setDefaultAutoSelectFamilyAttemptTimeout(ADDRESS_ATTEMPT_MS);
  try {
    setDefaultCACertificates([...getCACertificates(), ...getCACertificates('system')]);
  } catch (error) {
    log.error('unable to read the certificates of the system', error);
  }
  try {
    followProxy();
    followSystemProxy(platform);
  } catch (error) {
    log.error('unable to use the proxy', error);
  }
}

/** Node takes the proxy that HTTPS_PROXY names only when told to, and then for requests to this computer as well. */
function followProxy(): void {
  const { env } = process;
  // The document store's client looks both up in the environment, in lower case, and an empty word would mean every
  // host to it.
  env.no_proxy = withThisComputer(env.no_proxy || env.NO_PROXY);
  if (env.HTTPS_PROXY) env.https_proxy ||= env.HTTPS_PROXY;
  setGlobalProxyFromEnv();
}

/** Programs for a private network set it and take it back while the app runs. */
export function followSystemProxy({ clock, system }: Surroundings): void {
  let followed = '{}';
  let leave = () => {};
  const look = () => {
    const proxy = systemProxy(system.registry);
    tellDocumentStore(proxy);
    const found = JSON.stringify(proxy);
    if (found === followed) return;
    followed = found;
    leave();
    leave = setGlobalProxyFromEnv({ ...proxy, NO_PROXY: withThisComputer(proxy.NO_PROXY) });
  };
  clock.every(MINUTE, look);
  look();
}

/**
 * Its client, gRPC, looks only into the environment. A game that the app starts inherits these names, but reads neither.
 * So does an app that the watchdog starts again, for which they may be out of date.
 */
function tellDocumentStore({ HTTPS_PROXY, NO_PROXY }: ProxyVariables): void {
  const { env } = process;
  delete env.grpc_proxy;
  delete env.no_grpc_proxy;
  if (!HTTPS_PROXY) return;
  env.grpc_proxy = HTTPS_PROXY;
  // To it a name stands for all that end in it.
  env.no_grpc_proxy = withThisComputer(NO_PROXY).replaceAll('*.', '.');
}

/** A star counts only alone. */
function withThisComputer(direct = ''): string {
  if (direct === '*') return direct;
  return [...direct.split(/[\s,]+/), ...THIS_COMPUTER].filter(Boolean).join(',');
}
