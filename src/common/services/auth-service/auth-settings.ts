import { DAY, HOUR, MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';

/** The authorisation server accepts redirects to these ports only. */
export const LOCAL_OAUTH_PORTS = [8089, 17781, 17782, 17783, 17784, 17785, 17786, 17787, 17788, 17789];
export const OAUTH_PING_TIMEOUT_MS = 2 * SECOND;

export const AUTH_FLOW_TTL = 5 * MINUTE;
/** An answer that comes too late is still received, or the browser would show an error and the app nothing. */
export const LATE_ANSWER_LIMIT = HOUR;
export const AUTH_FLOW_REPORTED_LIFE = 15 * MINUTE;

export const AUTH_CREDENTIALS_NAME = 'AUTH';
export const AUTH_CREDENTIALS_REPORTED_LIFE = 365 * DAY;

export const DESKTOP_AUTH_REFRESH_CHECK_INTERVAL = 30 * MINUTE;
export const DESKTOP_AUTH_REFRESH_PERIOD = DAY;
/** An access token with less to live counts as expired already. */
export const DESKTOP_AUTH_REFRESH_TOKEN_MIN_LIVE_TIME = 2 * DESKTOP_AUTH_REFRESH_PERIOD;

/** When a server refuses a younger one, the fault is not the token's, and another would fare no better. */
export const REFUSED_TOKEN_MIN_AGE = 10 * MINUTE;

/** The limit of a single try; a request has several. */
export const AuthAccessTokenRequestTimeout = 60 * SECOND;
/**
 * How long a window or a match waits for a refresh, which a silent server can draw out to three minutes.
 * Long enough for three tries that fail at once.
 */
export const REFRESH_PATIENCE = 8 * SECOND;
