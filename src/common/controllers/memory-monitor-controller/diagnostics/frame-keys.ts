import type { Frame } from '@corvantile/platform/runtime/page.types';
import { withoutNumbers } from './counts';

const MAX_FRAME_NAME_LENGTH = 40;

export const isWebUrl = (url: string): boolean => url.startsWith('http');

/** Names a frame so that the many which one advertising script makes, each with its own id, count as one kind. */
export function frameKey(url: string, name = ''): string {
  return `${frameOriginKey(url)} ${withoutNumbers(name, MAX_FRAME_NAME_LENGTH)}`.trim();
}

function frameOriginKey(url: string): string {
  if (!url) return '(initial)';
  if (url.startsWith('about:')) return url.replace(/[?#].*/s, '');
  return URL.parse(url)?.origin.replace(/[0-9a-f]{16,}/gi, '*') ?? 'invalid';
}

/** A blank frame belongs to the site of the nearest web frame around it. */
export function siteOf(frame: Frame, framesById: ReadonlyMap<string | null, Frame>): string {
  const own = frameKey(frame.url);
  let owner: Frame | undefined = frame;
  while (owner && !isWebUrl(owner.url)) owner = framesById.get(owner.parentId);
  return owner && owner !== frame ? `${frameKey(owner.url)} > ${own}` : own;
}
