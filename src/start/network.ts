import { setGlobalProxyFromEnv } from 'node:http';
import { setDefaultAutoSelectFamilyAttemptTimeout } from 'node:net';
import { getCACertificates, setDefaultCACertificates } from 'node:tls';
import type { Logger } from '@corvantile/framework/log-levels';

/** Node's own 250 ms are less than one round trip on a slow line. The updater has the same limit. */
const ADDRESS_ATTEMPT_MS = 1500;

/** `fetch` and the `http` module each know the last address by another name. */
const THIS_COMPUTER = ['localhost', '127.0.0.1', '[::1]', '::1'];

/**
 * Lets our own requests reach what the browser reaches. A virus scanner or a company's network that reads TLS signs
 * with a root that only the system knows. Costs tens of milliseconds, and must come before the first request.
 */
export function connectAsBrowser(log: Logger): void {
  setDefaultAutoSelectFamilyAttemptTimeout(ADDRESS_ATTEMPT_MS);
  try {
    setDefaultCACertificates([...getCACertificates(), ...getCACertificates('system')]);
  } catch (error) {
    log.error('unable to read the certificates of the system', error);
  }
  try {
    followProxy();
  } catch (error) {
    log.error('unable to use the proxy of the environment', error);
  }
}

/** Node takes the proxy that HTTPS_PROXY names only when told to, and then for requests to this computer as well. */
function followProxy(): void {
  const { env } = process;
  const direct = env.no_proxy || env.NO_PROXY || '';
  // The document store's client looks both up in the environment, in lower case, and an empty word would mean every
  // host to it. A star counts only alone.
  if (direct !== '*') env.no_proxy = [...direct.split(/[\s,]+/), ...THIS_COMPUTER].filter(Boolean).join(',');
  if (env.HTTPS_PROXY) env.https_proxy ||= env.HTTPS_PROXY;
  setGlobalProxyFromEnv();
}
