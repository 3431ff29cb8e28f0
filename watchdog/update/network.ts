import http from 'node:http';
import net from 'node:net';
import tls from 'node:tls';
import { messageOf } from '../common/failures';
import type { Log } from '../common/line-log';

const ADDRESS_ATTEMPT_MS = 1500;
const THIS_COMPUTER = ['localhost', '127.0.0.1', '[::1]', '::1'];

/**
 * As in the app: slow lines get more time, whom the system trusts is trusted, and the proxy is that of the environment or
 * of Windows' settings, which the app hands on.
 */
export function connectAsBrowser(log: Log): void {
  net.setDefaultAutoSelectFamilyAttemptTimeout(ADDRESS_ATTEMPT_MS);
  try {
    tls.setDefaultCACertificates([...tls.getCACertificates(), ...tls.getCACertificates('system')]);
  } catch (error) {
    log('unable to read the certificates of the system', messageOf(error));
  }
  try {
    const ofSystem = JSON.parse(process.env.SYSTEM_PROXY ?? '{}') as NodeJS.ProcessEnv;
    const env = ofSystem.HTTPS_PROXY ? ofSystem : process.env;
    const direct = env.no_proxy || env.NO_PROXY || '';
    if (direct !== '*') env.no_proxy = [direct, ...THIS_COMPUTER].filter(Boolean).join(',');
    http.setGlobalProxyFromEnv(env);
  } catch (error) {
    log('unable to use the proxy', messageOf(error));
  }
}
