import { ERR_ABORTED, ERR_TIMED_OUT, ERR_UNSAFE_REDIRECT, type LoadFailure } from '../../page.types';

const ERR_FAILED = -2;

/** The browser names its errors; logs and rules know them by number. */
const CODES: Record<string, number> = {
  ERR_ABORTED,
  ERR_FILE_NOT_FOUND: -6,
  ERR_TIMED_OUT,
  ERR_ACCESS_DENIED: -10,
  ERR_BLOCKED_BY_CLIENT: -20,
  ERR_NETWORK_CHANGED: -21,
  ERR_CONNECTION_CLOSED: -100,
  ERR_CONNECTION_RESET: -101,
  ERR_CONNECTION_REFUSED: -102,
  ERR_CONNECTION_ABORTED: -103,
  ERR_CONNECTION_FAILED: -104,
  ERR_NAME_NOT_RESOLVED: -105,
  ERR_INTERNET_DISCONNECTED: -106,
  ERR_SSL_PROTOCOL_ERROR: -107,
  ERR_ADDRESS_UNREACHABLE: -109,
  ERR_CONNECTION_TIMED_OUT: -118,
  ERR_PROXY_CONNECTION_FAILED: -130,
  ERR_CERT_COMMON_NAME_INVALID: -200,
  ERR_CERT_DATE_INVALID: -201,
  ERR_CERT_AUTHORITY_INVALID: -202,
  ERR_TOO_MANY_REDIRECTS: -310,
  ERR_UNSAFE_REDIRECT,
  ERR_UNSAFE_PORT: -312,
  ERR_EMPTY_RESPONSE: -324,
  ERR_CONTENT_LENGTH_MISMATCH: -354,
  ERR_INCOMPLETE_CHUNKED_ENCODING: -355,
};

/** Takes both spellings of the protocol: `net::ERR_CONNECTION_REFUSED` and `ConnectionRefused`. */
export function mainFrameFailure(error: string, url: string): LoadFailure {
  const desc = error.startsWith('net::')
    ? error.slice('net::'.length)
    : `ERR${error.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
  return { code: CODES[desc] ?? ERR_FAILED, desc, url, isMainFrame: true };
}

export function loadError({ code, desc, url }: LoadFailure): Error {
  // The query may hold a token, and this text reaches logs.
  return Object.assign(new Error(`${desc} (${code}) loading '${url.split(/[?#]/)[0]}'`), { code });
}
