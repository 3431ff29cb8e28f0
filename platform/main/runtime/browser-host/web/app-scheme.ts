import { APP_ALIAS_DOMAIN, APP_ALIAS_PATH } from '@corvantile/platform-page/host-protocol';
import type { Protocol } from 'devtools-protocol';
import type { SchemeHandler } from '../../web.types';

/** The browser takes a body only whole, so a long range is answered with its beginning; players ask for the rest. */
export const MAX_PART_BYTES = 1024 * 1024;

export const APP_SCHEME_PATTERNS = ['app://*', `https://*${APP_ALIAS_DOMAIN}/*`, `*${APP_ALIAS_PATH}*`];

export interface Reply {
  status: number;
  headers: Record<string, string>;
  body?: Uint8Array;
}

export function redirectTo(location: string): Reply {
  return { status: 307, headers: { location, 'access-control-allow-origin': '*' } };
}

/** The `app:` address that a request stands for, if any. */
export function appAddressOf(url: string): string | undefined {
  const { protocol, hostname = '', pathname, search } = URL.parse(url) ?? {};
  if (protocol === 'app:') return url;
  if (pathname?.startsWith(APP_ALIAS_PATH)) return `app://${pathname.slice(APP_ALIAS_PATH.length)}${search}`;
  if (protocol !== 'https:' || !hostname.endsWith(APP_ALIAS_DOMAIN)) return undefined;
  return `app://${hostname.slice(0, -APP_ALIAS_DOMAIN.length)}${pathname}${search}`;
}

export async function answerAppRequest(
  handler: SchemeHandler,
  address: string,
  { request, resourceType }: Protocol.Fetch.RequestPausedEvent,
): Promise<Reply> {
  // The browser's player asks for further ranges only over HTTP.
  if (resourceType === 'Media' && request.url === address) {
    const { hostname, pathname, search } = new URL(address);
    return redirectTo(`https://${hostname}${APP_ALIAS_DOMAIN}${pathname}${search}`);
  }
  const { method, headers } = request;
  const response = await handler(new Request(address, { method, headers, body: bodyOf(request) }));
  const { origin, pathname } = new URL(request.url);
  const reader = response.headers.get('access-control-allow-origin');
  // The browser checks this only for an address on another origin.
  if (response.ok && pathname.startsWith(APP_ALIAS_PATH) && reader !== '*' && reader !== origin) {
    await response.body?.cancel();
    return { status: 403, headers: {} };
  }
  return toReply(response, resourceType === 'Media' ? MAX_PART_BYTES : Infinity);
}

export function bodyOf({ postDataEntries }: Protocol.Network.Request): Buffer<ArrayBuffer> | undefined {
  return (
    postDataEntries && Buffer.concat(postDataEntries.map(({ bytes = '' }) => Buffer.from(bytes, 'base64')))
  );
}

async function toReply(response: Response, maxPartBytes: number): Promise<Reply> {
  const { status } = response;
  const headers = Object.fromEntries(response.headers);
  const [, first, total] = /^bytes (\d+)-\d+\/(\d+|\*)$/.exec(headers['content-range'] ?? '') ?? [];
  if (status !== 206 || first === undefined || !response.body)
    return { status, headers, body: await response.bytes() };

  const body = await readAtMost(response.body, maxPartBytes);
  headers['content-range'] = `bytes ${first}-${Number(first) + body.length - 1}/${total}`;
  headers['content-length'] = String(body.length);
  return { status, headers, body };
}

/** Leaving the loop cancels the stream, which closes its file. */
async function readAtMost(stream: AsyncIterable<Uint8Array>, limit: number): Promise<Buffer> {
  const chunks: Uint8Array[] = [];
  let length = 0;
  for await (const chunk of stream) {
    chunks.push(chunk);
    length += chunk.length;
    if (length >= limit) break;
  }
  return Buffer.concat(chunks, Math.min(length, limit));
}
