// A board as text for links: its slots, its core champions and its meta record, each compressed, joined by "~".

import { isPlainRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import { omitNullable } from '@corvantile/corv-shared/common/utils/object';
import LZString from 'lz-string';
import type { TftConnectedChampion, TftSummonedUnit } from '../rules/champions';
import {
  type CompBuilderMapState,
  type CompBuilderMeta,
  type CompBuilderState,
  mergeCompBuilderWithEmptyState,
} from '../rules/compositions/board';
import type { MaybeList } from '../rules/content';
import type { TftGameItem } from '../rules/items/items';
import { DEFAULT_GAME_SET, type GameSet, GameSetSizeMap } from '../types/game-set';
import { readChunks, type UnpackedCompSlot, writeChunks } from './slot-chunks';
import { connectUnpackedSlotsToData, unpackSlots } from './unpacked-slots';

/**
 * A plain alias that checks nothing: any string passes for a code, so the decoder has to cope with
 * whatever it is given.
 */
export type CompBuilderStateCode = string;

/**
 * This character is not in the base64 alphabet, so it cannot occur inside a part, and
 * `encodeURIComponent` leaves it as it is.
 */
const Separator = '~';
/**
 * May equal `Separator`, because the core list is compressed before the parts are joined. Changing
 * either one makes existing links unreadable.
 */
const CompSeparator = '~';

export function encodeCompBuilderState(
  { mapState, coreChampions, meta }: CompBuilderState,
  gameSet: GameSet,
): CompBuilderStateCode {
  // There are always three parts in this order, and an empty one keeps its place: a board with
  // meta but no core champions is "slots~~meta".
  return [
    encodeSlots(unpackSlots(mapState, gameSet), gameSet),
    coreChampions.length > 0 ? encodeCoreChampions(coreChampions) : '',
    meta ? encodeMeta(meta) : '',
  ].join(Separator);
}

/**
 * Takes the code as it is or percent-encoded. A part that cannot be read is empty.
 *
 * @throws URIError for a malformed percent escape.
 */
export function decodeCompBuilderState(
  state: Nullable<CompBuilderStateCode>,
  gameSet: Nullable<GameSet>,
  champions: MaybeList<TftConnectedChampion>,
  gameItems: MaybeList<TftGameItem>,
  championsSummonedUnits: MaybeList<TftSummonedUnit>,
): CompBuilderState {
  // Worked out before the guard, since the empty board needs a size too. Without a set it is that
  // of the default set at the time of the call.
  const size = GameSetSizeMap[gameSet ?? DEFAULT_GAME_SET];
  // A missing list of summoned units does not empty the board; only champions and items are
  // required.
  if (!state || !gameSet || !champions || !gameItems)
    return { mapState: mergeCompBuilderWithEmptyState(null, size), coreChampions: [], meta: null };
  // A raw code passes through `decodeURIComponent` unchanged, as neither base64 nor the separator
  // contains a percent sign. Parts that are absent count as empty, and those after the third are
  // ignored.
  const [slots = '', core = '', meta = ''] = decodeURIComponent(state).split(Separator);
  return {
    mapState: mergeCompBuilderWithEmptyState(
      decodeCompSlots(slots, champions, gameItems, championsSummonedUnits, gameSet),
      size,
    ),
    coreChampions: decodeCoreChampions(core, size) ?? [],
    meta: decodeMeta(meta),
  };
}

export function encodeSlots(slots: readonly UnpackedCompSlot[], gameSet: GameSet): string {
  return LZString.compressToBase64(writeChunks(slots, gameSet));
}

/**
 * Needs the set the slots were written for, because the length of a chunk depends on it. Gives
 * null when the part holds no readable text.
 */
export function decodeSlots(str: string, gameSet: GameSet): UnpackedCompSlot[] | null {
  const text = decompress(str);
  return text ? readChunks(text, gameSet) : null;
}

export function decodeCompSlots(
  slotsHash: string,
  champions: MaybeList<TftConnectedChampion>,
  gameItems: MaybeList<TftGameItem>,
  championsSummonedUnits: MaybeList<TftSummonedUnit>,
  gameSet: GameSet,
): CompBuilderMapState | null {
  const slots = decodeSlots(slotsHash, gameSet);
  return slots && connectUnpackedSlotsToData(slots, champions, gameItems, championsSummonedUnits);
}

/**
 * Expects at least one champion; `encodeCompBuilderState` writes an empty part itself for an empty
 * list.
 */
export function encodeCoreChampions(champions: readonly string[]): string {
  return LZString.compressToBase64(champions.join(CompSeparator));
}

export function decodeCoreChampions(coreStr: string, mapSize: number): string[] | null {
  const slots = decompress(coreStr)?.split(CompSeparator);
  // Text that is no number parses to NaN, which fails the comparison and drops out. With a
  // `mapSize` of 21, "0~3~29" gives "0" and "3". The slots stay strings, and one equal to
  // `mapSize` is kept.
  return slots?.filter((slot) => Number.parseInt(slot, 10) <= mapSize) ?? null;
}

export function encodeMeta(meta: CompBuilderMeta): string {
  // Nulls are left out first, so `{ cs: null }` counts as no meta at all and gives an empty part.
  const present = omitNullable(meta);
  return Object.keys(present).length > 0 ? LZString.compressToBase64(JSON.stringify(present)) : '';
}

/** A link can hold any JSON: what is no record gives null, and a `cs` that is no list chooses nothing. */
export function decodeMeta(metaStr: string): CompBuilderMeta | null {
  const meta = jsonParseSafe(decompress(metaStr));
  if (!isPlainRecord(meta)) return null;
  const { cs, ...others } = meta;
  // Only `cs` is checked. The other fields pass as the link has them, so `{"cs":5}` becomes an
  // empty record rather than null.
  return Array.isArray(cs) ? meta : others;
}

/**
 * Empty text and failure both become null, so the callers have a single case of nothing to handle.
 */
function decompress(part: string): string | null {
  try {
    return LZString.decompressFromBase64(part) || null;
  } catch {
    // lz-string 1.5 throws on a text that breaks off, such as "z".
    return null;
  }
}
