/*
 * Joins a game name and tag line with `#` for people or `-` for addresses, and splits such text
 * again through one shared helper.
 */
import type { Nullable } from '../types/lang';
import { decodeUriComponentSafe } from './encoding';

/**
 * Both parts are text or both are null, so checking one settles the other.
 */
export type RiotId = { gameName: string; tagLine: string } | { gameName: null; tagLine: null };

export function formatUserRiotId(gameName: string, tagLine: string): string {
  return `${gameName}#${tagLine}`;
}

export function parseUserRiotId(riotId: Nullable<string>): RiotId {
  return splitRiotId(riotId, '#');
}

/** Not percent-encoded. */
export function formatUrlRiotId(gameName: string, tagLine: string): string {
  return `${gameName}-${tagLine}`;
}

/** A game name that holds a hyphen is cut there. */
// @unused
export function parseUrlRiotId(riotId: Nullable<string>): RiotId {
  return splitRiotId(riotId, '-');
}

function splitRiotId(riotId: Nullable<string>, separator: string): RiotId {
  // Decoding comes first, so that 'Name%23EUW' splits too. Pieces after the second are dropped.
  const [gameName, tagLine] = decodeUriComponentSafe(riotId ?? '').split(separator);
  return gameName && tagLine ? { gameName, tagLine } : { gameName: null, tagLine: null };
}
