import { ERROR } from '@corvantile/corv-shared/common/types/error';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import { parseJson } from '@corvantile/framework/text/json';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { fetchText } from '../../utils/http';
import type { Form } from './auth-types';
import { encodeForm } from './auth-utils';

const logger = getLogger(LoggingCategory.HttpConnector);

interface OAuthError {
  error?: string;
  /** Written for whoever set the server up. */
  error_description?: string;
}

/** Frees the socket of a request that its caller has long given up. */
const REQUEST_LIMIT_MS = 90_000;
const SECRET_FIELDS = ['code', 'code_verifier', 'refresh_token'];
const LOG_PREFIX = 'File: http-connector, method: handleErrors.';

/** Gives the parsed JSON of an answer; a failed answer rejects with a code of `ERROR`. */
export class HttpConnector {
  readonly #clock: Timers;
  readonly #baseUrl: string;

  constructor(clock: Timers, baseUrl: string) {
    this.#clock = clock;
    this.#baseUrl = baseUrl;
  }

  sendUrlFormRequest(method: string, path = '', data: Form = {}): Promise<unknown> {
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
    return this.sendRequest(method, path, headers, encodeForm(data));
  }

  async sendRequest(
    method: string,
    path: string,
    headers?: Record<string, string>,
    body?: string,
  ): Promise<unknown> {
    const url = this.#baseUrl + path;
    const { ok, status, text } = await fetchText(this.#clock, REQUEST_LIMIT_MS, url, {
      method,
      headers,
      body,
    });
    if (ok) return parseJson(text);
    logger.error(`${LOG_PREFIX} Start error handling for request ${url}`, { status });
    const reason = reasonIn(text);
    if (reason) logger.error(`${LOG_PREFIX} Reason:${withoutSecrets(reason, body)} for url ${url}`);
    if (isRefusedGrant(text)) throw ERROR.BAD_REQUEST;
    throw status === 404 ? ERROR.NO_RESOURCE_FOUND : ERROR.INTERNAL_ERROR;
  }
}

/** OAuth's word for a code or refresh token that is spent, revoked or too old. */
function isRefusedGrant(body: string): boolean {
  return jsonParseSafe<OAuthError>(body)?.error === 'invalid_grant';
}

function reasonIn(body: string): string | null {
  const answer = jsonParseSafe<OAuthError & { code?: number }[]>(body);
  if (!answer) return null;
  if (answer[0]) return answer[0].code === 404 ? 'Resource not found' : 'Internal error';
  const { error = 'Unknown error', error_description } = answer;
  return error_description ? `${error} (${error_description})` : error;
}

/** A server may quote what it was sent, as it came or as it reads it. */
function withoutSecrets(reason: string, form = ''): string {
  const secrets = form.split('&').flatMap((field) => {
    const [name = '', sent = ''] = field.split('=');
    return SECRET_FIELDS.includes(name) && sent ? [sent, decodeURIComponent(sent)] : [];
  });
  return secrets.reduce((text, secret) => text.replaceAll(secret, '***'), reason);
}
