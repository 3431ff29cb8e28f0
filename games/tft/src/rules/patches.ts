import { HOUR, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { processTimestamp } from '@corvantile/corv-shared/common/utils/processing';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TftPatchFragment } from '../api/static/operations.generated';
import { DEFAULT_GAME_SET, GameSet } from '../types/game-set';
import { getStringByGameSet } from './game-sets';

export type TftPatch = Received<TftPatchFragment>;

export interface TftCurrentGamePatches {
  current: TftPatch;
  previous?: TftPatch | null;
}

/** Sets as the dynamic backend names them. */
export interface TftSetsFilter {
  current: string;
  previous: string | null;
}

/** A fresh patch has too few matches for statistics of its own. */
export const HOURS_TO_SHOW_BOTH_PATCHES = 48;

/** How long a patch is played on the test server before its release, at most. */
const TEST_SERVER_LEAD = 3 * WEEK;

/** Those that are released by `now`, the oldest first. */
export function sortPatches(patches: readonly TftPatch[], now: number): TftPatch[] {
  return patches.filter((patch) => releaseOf(patch) <= now).sort((a, b) => releaseOf(a) - releaseOf(b));
}

export function calcCurrentGamePatches(
  patches: readonly TftPatch[],
  now: number,
): TftCurrentGamePatches | null {
  const [current, previous = null] = sortPatches(patches, now).reverse();
  return current ? { current, previous } : null;
}

/** The patch that the test server plays. Null while none is due soon, and where the list names only released ones. */
export function calcUpcomingPatch(patches: readonly TftPatch[], now: number): TftPatch | null {
  return sortPatches(patches, now + TEST_SERVER_LEAD).find((patch) => releaseOf(patch) > now) ?? null;
}

// @unused
export function calcFirstGamePatch(patches: Nullable<readonly TftPatch[]>, now: number): TftPatch | null {
  return sortPatches(patches ?? [], now)[0] ?? null;
}

// @unused
export function genCurrentPatches(
  patches: Nullable<readonly TftPatch[]>,
  gameSet: GameSet,
  now: number,
): TftCurrentGamePatches | null {
  return patches && gameSet === DEFAULT_GAME_SET ? calcCurrentGamePatches(patches, now) : null;
}

/** The names of the patches whose statistics count, the current one first. */
export function genPatchFilter(patches: Nullable<TftCurrentGamePatches>, now: number): string[] {
  if (!patches) return [];
  const { current, previous } = patches;
  if (isFresh(current, now)) return [current.patch, previous?.patch].filter(isDef);
  return current.patch ? [current.patch] : [];
}

/** Names the previous set only while the patch that replaced it is fresh. */
export function genSetsFilter(
  patches: Nullable<TftCurrentGamePatches>,
  currentGameSet: GameSet,
  now: number,
): TftSetsFilter | null {
  if (!patches) return null;
  const previousSet = validateStrEnumValue(GameSet, patches.previous?.set);
  const isNewSet =
    patches.current.set === currentGameSet &&
    previousSet !== null &&
    previousSet !== currentGameSet &&
    isFresh(patches.current, now);
  return {
    current: getStringByGameSet(currentGameSet),
    previous: isNewSet ? getStringByGameSet(previousSet) : null,
  };
}

function isFresh(patch: TftPatch, now: number): boolean {
  return now < releaseOf(patch) + HOURS_TO_SHOW_BOTH_PATCHES * HOUR;
}

/** NaN without a date that can be read, so that every comparison fails. */
function releaseOf({ releaseDate }: TftPatch): number {
  return processTimestamp(releaseDate) ?? NaN;
}
