import type { IncomingMessage, OutgoingHttpHeaders } from 'node:http';
import { request } from 'node:https';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { dispose } from '@corvantile/framework/disposable';
import { parseJson } from '@corvantile/framework/text/json';
import { debounce } from '@corvantile/framework/time/debounce';
import { limitsOf, TimeoutError, type Timers } from '@corvantile/framework/time/waits';
import { hasErrorCode } from '../files/files';
import type { LocalApiAgent } from './local-api-agent';

export const FetchMethod = {
  GET: 'GET',
  POST: 'POST',
  PUT: 'PUT',
  PATCH: 'PATCH',
  DELETE: 'DELETE',
} as const;
export type FetchMethod = EnumValue<typeof FetchMethod>;

export interface LocalApiRequest {
  host: string;
  port: number;
  path: string;
  method: FetchMethod;
  headers?: OutgoingHttpHeaders;
  /** A JSON text. */
  body?: string;
  /** The longest silence, in ms. */
  timeout?: number;
  signal?: AbortSignal;
}

/**
 * One request to the client or the game. Gives true for status 204, undefined for 404 and for an empty body, and
 * else the parsed body; any status outside 2xx fails it.
 */
export async function requestLocalApi(
  agent: LocalApiAgent,
  clock: Timers,
  options: LocalApiRequest,
): Promise<unknown> {
  const { response, text } = await exchange(agent, clock, options);
  const { statusCode = 0, statusMessage = '' } = response;
  if (statusCode === 204) return true;
  if (statusCode === 404) return undefined;
  if (statusCode < 200 || statusCode > 299) throw new Error(`HTTP ${statusCode} ${statusMessage}: ${text}`);
  try {
    return text ? parseJson(text) : undefined;
  } catch (error) {
    throw new Error(`Bad JSON: ${getErrorMessage(error)}`);
  }
}

async function exchange(
  agent: LocalApiAgent,
  clock: Timers,
  options: LocalApiRequest,
): Promise<{ response: IncomingMessage; text: string }> {
  const { body, headers, timeout = 5000, ...target } = options;
  const bodyHeaders = body && {
    'Content-Type': 'application/json',
    'Content-Length': Buffer.byteLength(body),
  };
  const outgoing = request({
    ...target,
    agent,
    headers: { Accept: 'application/json', ...headers, ...bodyHeaders },
  });
  const { promise, resolve, reject } = Promise.withResolvers<{ response: IncomingMessage; text: string }>();
  const silence = debounce(limitsOf(clock), timeout, () => {
    const error = new TimeoutError(`Timeout ${timeout}ms`);
    reject(error);
    // With its reason, or it would look like a connection that the server has closed, and be sent again.
    outgoing.destroy(error);
  });
  const onError = (error: Error) => {
    // The server closes an idle connection at any moment, also just as it is used again.
    if (outgoing.reusedSocket && hasErrorCode(error, 'ECONNRESET', 'EPIPE'))
      resolve(exchange(agent, clock, options));
    else reject(error);
  };
  outgoing.on('error', onError).on('response', (response) => {
    let text = '';
    silence.schedule();
    response.setEncoding('utf8').on('data', (chunk: string) => {
      text += chunk;
      silence.schedule();
    });
    response.on('error', reject).on('end', () => resolve({ response, text }));
  });
  silence.schedule();
  outgoing.end(body);
  return promise.finally(() => dispose(silence));
}
