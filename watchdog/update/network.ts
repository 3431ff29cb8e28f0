import net from 'node:net';
import tls from 'node:tls';
import { messageOf } from '../common/failures';
import type { Log } from '../common/line-log';

const ADDRESS_ATTEMPT_MS = 1500;

/** As in the app: slow lines get more time, and whom the system trusts is trusted. */
export function connectAsBrowser(log: Log): void {
  net.setDefaultAutoSelectFamilyAttemptTimeout(ADDRESS_ATTEMPT_MS);
  try {
    tls.setDefaultCACertificates([...tls.getCACertificates(), ...tls.getCACertificates('system')]);
  } catch (error) {
    log('unable to read the certificates of the system', messageOf(error));
  }
}
