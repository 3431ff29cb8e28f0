import { originOf } from '@corvantile/framework/text/origins';
import { PrivatePath, RESERVED_ORIGIN } from '@corvantile/platform-page/host-protocol';
import type { SchemeHandler } from '../../web.types';
import { type PausedRequest, redirectTo, type Reply } from './paused-requests';
import { PRIVATE_PATH } from './private-requests';

/** The browser takes a body only whole, so a long range is answered with its beginning; players ask for the rest. */
export const MAX_PART_BYTES = 1024 * 1024;

const APP_PATH = PRIVATE_PATH + PrivatePath.App;

/** The `app:` address that a request stands for, if any. */
function appAddressOf(url: string): string | undefined {
  const { protocol, pathname, search } = new URL(url);
  if (protocol === 'app:') return url;
  return pathname.startsWith(APP_PATH) ? `app://${pathname.slice(APP_PATH.length)}${search}` : undefined;
}

export async function answerAppRequest(
  handler: SchemeHandler,
  { request: { url, method, headers }, resourceType }: PausedRequest,
): Promise<Reply> {
  const address = appAddressOf(url);
  if (!address) return { status: 404, headers: {} };
  // The browser's player asks for further ranges only over HTTP.
  if (resourceType === 'Media' && url === address)
    return redirectTo(RESERVED_ORIGIN + APP_PATH + address.slice('app://'.length));
  const response = await handler(new Request(address, { method, headers }));
  const origin = originOf(url);
  const reader = response.headers.get('access-control-allow-origin');
  // The browser checks this only for an address on another origin.
  if (response.ok && origin && ![RESERVED_ORIGIN, reader].includes(origin) && reader !== '*') {
    await response.body?.cancel();
    return { status: 403, headers: {} };
  }
  return toReply(response, resourceType === 'Media' ? MAX_PART_BYTES : Infinity);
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
