import { setDefaultAutoSelectFamilyAttemptTimeout } from 'node:net';
import { getCACertificates, setDefaultCACertificates } from 'node:tls';
import type { Logger } from '@corvantile/framework/log-levels';

/** Node's own 250 ms are less than one round trip on a slow line. The updater has the same limit. */
const ADDRESS_ATTEMPT_MS = 1500;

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
}
