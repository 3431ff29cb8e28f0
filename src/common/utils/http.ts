import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import { CLIENT_USER_AGENT } from '../core/client-name';

export interface HttpRequest extends Omit<RequestInit, 'headers'> {
  headers?: Record<string, string>;
}

export interface HttpAnswer extends Pick<Response, 'ok' | 'status' | 'statusText' | 'headers'> {
  text: string;
}

/** One request in the app's name. The limit covers the whole answer, since a body can stall as well. */
export function fetchText(
  clock: Timers,
  limitMs: number,
  url: string,
  request: HttpRequest = {},
): Promise<HttpAnswer> {
  return withTimeLimit(clock, limitMs, async (limit) => {
    const headers = new Headers(request.headers);
    headers.set('User-Agent', CLIENT_USER_AGENT);
    const signal = request.signal ? AbortSignal.any([limit, request.signal]) : limit;
    const response = await fetch(url, { ...request, headers, signal }).catch(throwWithCause);
    const { ok, status, statusText } = response;
    return { ok, status, statusText, headers: response.headers, text: await response.text() };
  });
}

/** Node says only "fetch failed", and keeps to itself whether the name, the line or the certificate is at fault. */
function throwWithCause(error: unknown): never {
  const cause = error instanceof TypeError ? (error.cause as NodeJS.ErrnoException | undefined) : undefined;
  const reason = cause?.message || cause?.code;
  throw reason ? new TypeError(`${getErrorMessage(error)}: ${reason}`, { cause }) : error;
}

/** For any other answer, throws an error that holds the beginning of the body. */
export function assertSuccess({ ok, status, statusText, text }: HttpAnswer): void {
  if (!ok) throw new Error(`server responded ${status} ${statusText}${text && `: ${text.slice(0, 500)}`}`);
}
