// A player's half of the field: rows of seven slots, numbered from 1 at the front left.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { GameMapSize } from '../../types/game-set';
import type { TftConnectedChampion, TftSummonedUnit } from '../champions';
import type { TftGameItem } from '../items/items';

export interface CompBuilderSlot {
  /** The slot's number. */
  readonly id: string;
  readonly champion?: TftConnectedChampion | null;
  readonly items?: TftGameItem[] | null;
  /** Its stars, 1 to 3. */
  readonly championLevel?: number | null;
  readonly summonedUnit?: TftSummonedUnit | null;
  /** The slot of the champion that summons the unit. */
  readonly summonedUnitBindToSlot?: number | null;
  readonly hasAnomaly: boolean;
  readonly hasPowerUp: boolean;
}

/** By the slot's number, and so in ascending order. */
export type CompBuilderMapState = Record<string, CompBuilderSlot>;

export interface CompBuilderMeta {
  /** The slugs of the chosen synergies, each of which counts one unit more. */
  cs?: string[] | null;
}

export interface CompBuilderState {
  mapState: CompBuilderMapState;
  /** Slot numbers. */
  coreChampions: string[];
  meta?: CompBuilderMeta | null;
}

export function genEmptyCompBuilderSlot(id: string): CompBuilderSlot {
  return {
    id,
    champion: null,
    items: null,
    championLevel: null,
    summonedUnit: null,
    summonedUnitBindToSlot: null,
    hasAnomaly: false,
    hasPowerUp: false,
  };
}

// Most slots of a set's 800 boards are empty. As the same objects they cross to a page only once.
const EMPTY_SLOTS = Array.from({ length: GameMapSize.SIZE_28 }, (_, index) =>
  Object.freeze(genEmptyCompBuilderSlot(String(index + 1))),
);

export function genEmptyCompBuilderMapState(size: Nullable<number>): CompBuilderMapState {
  const mapState: CompBuilderMapState = {};
  for (let slot = 1; slot <= (size ?? 0); slot++)
    mapState[slot] = EMPTY_SLOTS[slot - 1] ?? genEmptyCompBuilderSlot(String(slot));
  return mapState;
}

export function getEmptyCompBuilderState(): CompBuilderState {
  return { mapState: genEmptyCompBuilderMapState(GameMapSize.SIZE_28), coreChampions: [], meta: null };
}

export function mergeCompBuilderWithEmptyState(
  builderMapState: Nullable<CompBuilderMapState>,
  size: Nullable<number>,
): CompBuilderMapState {
  return { ...genEmptyCompBuilderMapState(size), ...builderMapState };
}
