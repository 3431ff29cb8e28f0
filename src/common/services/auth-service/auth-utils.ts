/*
 * Builds the addresses, forms and state of an OAuth sign-in with PKCE, and reads what comes back:
 * the callback's query, the token answer and errors. Nothing is remembered between calls. The
 * caller has to keep the verifier and state that generateAuthUrl returns, compare the state when
 * the browser's answer arrives, and pass code and verifier to generateReceiveTokenParams with the
 * same port as before.
 */
import { randomUUID } from 'node:crypto';
import type { StartAuthOptions } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { isRecord, toText } from '@corvantile/corv-shared/common/types/lang';
import { stringifyQuery } from '@corvantile/corv-shared/common/utils/query-string';
import { CORV_PROTOCOL_NAME } from '@corvantile/corv-shared/desktop/launch';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { fromBase64Url, getRandomStr64, jsonParseSafe, toBase64Url, toSha256 } from '../../utils/encoding';
import type { EnvConfig } from '../env-service/env-config';
import type { TokenResponse } from './auth-service.types';
import { DESKTOP_AUTH_REFRESH_TOKEN_MIN_LIVE_TIME } from './auth-settings';
import {
  type AuthAnswer,
  AuthApiPath,
  type AuthCredentials,
  AuthFeatures,
  AuthResponseType,
  AuthWebPath,
  type Form,
} from './auth-types';

const logger = getLogger(LoggingCategory.AuthService);

/** Only the unreserved characters of RFC 3986 stay as they are; the scope's asterisks do not. */
export function encodeForm(form: Form): string {
  // The hex character code gives the escape: an asterisk is 42, hence %2A. All five marks have
  // codes above 15, so two digits come out without padding.
  return stringifyQuery(form).replace(
    /[!'()*]/g,
    (mark) => `%${mark.charCodeAt(0).toString(16).toUpperCase()}`,
  );
}

/** Port 0 stands for "no loopback server": the answer then comes through the app's URL scheme. */
export function generateRedirectAuthUrl(port: number): string {
  return port ? `http://localhost:${port}${AuthApiPath.CALLBACK}` : `${CORV_PROTOCOL_NAME}://auth`;
}

/**
 * An empty game or language falls back to the configuration just as a missing one does. The state
 * and the address both take their look from here, so they agree.
 */
function lookOf({ game, lang }: StartAuthOptions, config: EnvConfig) {
  return { theme: game || config.authTheme, lang: lang || config.authLang };
}

export function generateState(options: StartAuthOptions, config: EnvConfig): string {
  // The noise makes each state differ, even when the options are the same. An undefined return
  // path is skipped by JSON.stringify, so the key is absent.
  const state = {
    noise: randomUUID(),
    ...lookOf(options, config),
    features: [AuthFeatures.CONFIRMATION],
    returnPath: options.returnPath || undefined,
  };
  return toBase64Url(JSON.stringify(state));
}

/**
 * Reads back what generateState packed. A missing or unreadable state gives undefined instead of
 * throwing; whether it is the state that was sent is not examined here.
 */
export function getReturnPathFromState(state: string | undefined): string | undefined {
  return jsonParseSafe<{ returnPath?: string }>(fromBase64Url(state ?? ''))?.returnPath;
}

export function generateAuthUrl(
  port: number,
  options: StartAuthOptions,
  config: EnvConfig,
): [url: string, verifier: string, state: string] {
  const state = generateState(options, config);
  // The verifier comes to 86 characters, within the 43 to 128 that PKCE allows.
  const verifier = toBase64Url(getRandomStr64());
  // The order of these entries is free, as the query is sorted by name. Undefined entries vanish,
  // while a null one stays as a name without a value.
  const query = encodeForm({
    ...lookOf(options, config),
    audience: config.authAudience,
    client_id: config.authClientId,
    code_challenge: toBase64Url(toSha256(verifier)),
    code_challenge_method: config.authScopeChallengeMethod,
    kind: options.kind,
    platform: config.platform,
    // OpenID Connect gives no refresh token without it.
    prompt: config.authScope.split(' ').includes('offline_access') ? 'consent' : undefined,
    redirect_uri: generateRedirectAuthUrl(port),
    response_type: AuthResponseType.CODE,
    scope: config.authScope,
    state,
    version: config.version,
  });
  return [`${config.authApiUrl}${AuthApiPath.AUTH}?${query}`, verifier, state];
}

export function generateReceiveTokenParams(
  port: number,
  code: string,
  verifier: string,
  config: EnvConfig,
): Form {
  // OAuth wants the redirect address of the authorisation request repeated here, so a different
  // port would make the server refuse the code.
  return {
    client_id: config.authClientId,
    code,
    code_verifier: verifier,
    grant_type: AuthResponseType.AUTH_CODE,
    redirect_uri: generateRedirectAuthUrl(port),
  };
}

/**
 * No scope is sent, which asks for the one granted before. The answer may then omit it, and
 * validateTokenResponse needs it as a known value.
 */
export function generateRefreshTokenParams(refreshToken: string, config: EnvConfig): Form {
  return {
    client_id: config.authClientId,
    grant_type: AuthResponseType.REFRESH_TOKEN,
    refresh_token: refreshToken,
  };
}

export function generateFinalRedirectAuthUrl(authWebUrl: string): string {
  return authWebUrl + AuthWebPath.SIGN_IN_COMPLETE;
}

export function generateSignOutUrl(config: EnvConfig): string {
  return `${config.authWebUrl}${AuthWebPath.SIGN_OUT}?${encodeForm(lookOf({}, config))}`;
}

/**
 * A refusal by the server carries an error and no code, so it gives null like any other incomplete
 * answer.
 */
export function processFinishAuthUrl({ searchParams }: URL): AuthAnswer | null {
  const [code, state, scope] = ['code', 'state', 'scope'].map((name) => searchParams.get(name));
  return code && state ? { code, state, ...(scope && { scope }) } : null;
}

/** An answer's address as logs and error texts may show it. */
export function withoutCode(url: URL): string {
  // The copy keeps the caller's address intact, since the code in it is still needed.
  const shown = new URL(url);
  shown.searchParams.delete('code');
  return shown.protocol === 'http:' ? shown.pathname + shown.search : shown.href;
}

/** A server may leave out what is as before, or as it was asked for: `known` holds it. */
export function validateTokenResponse(
  answer: unknown,
  known: Partial<Pick<TokenResponse, 'refresh_token' | 'scope'>>,
): TokenResponse | null {
  // A null answer reads as an empty record: it ends in null below, but without the log line.
  const given = (answer ?? {}) as Partial<TokenResponse>;
  const { access_token, expires_in, token_type } = given;
  const refresh_token = given.refresh_token || known.refresh_token;
  const scope = given.scope || known.scope;
  // Any falsy value counts as missing, so an expires_in of 0 refuses the answer. The new object
  // leaves out extra fields such as id_token.
  if (access_token && refresh_token && expires_in && scope && token_type)
    return { access_token, refresh_token, expires_in, scope, token_type };
  if (answer) {
    const needed = { access_token, refresh_token, expires_in, scope, token_type };
    const missing = Object.entries(needed).flatMap(([name, value]) => (value ? [] : name));
    logger.error(`the sign-in server's answer lacks ${missing.join(', ')}`);
  }
  return null;
}

export function isAuthCredentialsExpired(credentials: AuthCredentials | null, now: number): boolean {
  // The margin is two days: a token that runs out at the end of day 10 counts as expired once day
  // 8 is over. With exactly two days left it still counts as good.
  return !credentials || now + DESKTOP_AUTH_REFRESH_TOKEN_MIN_LIVE_TIME > credentials.expiresAt;
}

/** Unlike its namesake in the shared library, this also makes sense of a server's error record. */
export function getErrorMessage(error: unknown): string {
  if (!isRecord(error)) return toText(error);
  if (typeof error.message === 'string') return error.message;
  if (typeof error.error === 'string') return error.error;
  try {
    return JSON.stringify(error);
  } catch {
    // JSON.stringify throws on a cycle or a BigInt.
    return toText(error);
  }
}
