import { originOf } from '@corvantile/framework/text/origins';
import { PART_BYTES, PrivatePath, RESERVED_ORIGIN } from '@corvantile/platform-page/host-protocol';
import type { SchemeHandler } from '../../web.types';
import { type PausedRequest, redirectTo, type Reply } from './paused-requests';
import { PRIVATE_PATH } from './private-requests';

/** The browser's pipe ends at a message above 100 MiB, and a body goes there as base64. */
const MAX_BODY_BYTES = 78_000_000;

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
  return toReply(response, resourceType === 'Media');
}

async function toReply({ status, headers: given, body }: Response, isForPlayer: boolean): Promise<Reply> {
  const headers = Object.fromEntries(given);
  if (!body) return { status, headers };
  const [, first, total] = /^bytes (\d+)-\d+\/(\d+|\*)$/.exec(headers['content-range'] ?? '') ?? [];
  if (isForPlayer && status === 206 && first !== undefined) {
    // The browser takes a body only whole, so a player gets the beginning of its range, and asks for the rest.
    const part = await readAtMost(body, PART_BYTES);
    headers['content-range'] = `bytes ${first}-${Number(first) + part.length - 1}/${total}`;
    headers['content-length'] = String(part.length);
    return { status, headers, body: part };
  }
  const readWhole = async () => {
    const whole = await readAtMost(body, MAX_BODY_BYTES + 1);
    if (whole.length > MAX_BODY_BYTES) throw new Error('too long for one answer');
    return whole;
  };
  const isShort = Number(headers['content-length']) <= PART_BYTES;
  return { status, headers, body: isShort ? await readWhole() : readWhole };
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
