// Between a board, which holds records, and its code, which holds their ids.

import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import type { TftConnectedChampion, TftSummonedUnit } from '../rules/champions';
import {
  type CompBuilderMapState,
  type CompBuilderSlot,
  genEmptyCompBuilderSlot,
} from '../rules/compositions/board';
import type { MaybeList } from '../rules/content';
import { isHeadlinersAvailableInSet } from '../rules/game-sets';
import type { TftGameItem } from '../rules/items/items';
import type { GameSet } from '../types/game-set';
import { NullValue, type UnpackedCompSlot } from './slot-chunks';

/**
 * Keeps the slots that hold a champion or a summoned unit. The position comes from the slot's own
 * `id`, not from its key in the map.
 */
export function unpackSlots(mapState: CompBuilderMapState, gameSet: GameSet): UnpackedCompSlot[] {
  return Object.values(mapState)
    .filter(({ champion, summonedUnit }) => champion ?? summonedUnit)
    .map((slot) => ({
      position: Number.parseInt(slot.id, 10),
      level: slot.championLevel ?? null,
      champion: slot.champion?.id ?? null,
      items: slot.items?.map(({ id }) => id).filter(isDef) ?? null,
      summonedUnit: slot.summonedUnit?.id ?? null,
      summonedUnitBindToSlot: slot.summonedUnitBindToSlot ?? null,
      hasPowerUp: slot.hasPowerUp,
      ...encodeAnomalyOrHeadlinerSynergy(slot, gameSet),
    }));
}

/**
 * Gives only one of the two fields, because the older chunk form has a single octet for both. Its
 * writer takes an undefined `headlinerSynergyIndex` to mean that the octet is the anomaly flag, so
 * a set with headliners must answer null, not leave the field out.
 */
function encodeAnomalyOrHeadlinerSynergy({ champion, hasAnomaly }: CompBuilderSlot, gameSet: GameSet) {
  if (!isHeadlinersAvailableInSet(gameSet)) return { hasAnomaly };
  // The code stores the headliner as a place in the champion's own `synergies`: the second of
  // three gives 1. Reordering that list would change what codes already shared stand for.
  const index = champion?.synergies?.findIndex(({ slug }) => slug === champion.headlinerSynergy?.slug) ?? -1;
  return { headlinerSynergyIndex: index < 0 ? null : index };
}

/**
 * Tries each slot as a champion, then as a summoned unit. One with neither is logged and left out,
 * so an unknown id costs one slot and not the whole board.
 */
export function connectUnpackedSlotsToData(
  slots: readonly UnpackedCompSlot[],
  champions: MaybeList<TftConnectedChampion>,
  gameItems: MaybeList<TftGameItem>,
  championsSummonedUnits: MaybeList<TftSummonedUnit>,
): CompBuilderMapState {
  const mapState: CompBuilderMapState = {};
  for (const slot of slots) {
    const connected =
      connectUnpackedChampionSlotToData(slot, champions, gameItems) ??
      connectUnpackedSummonedUnitSlotToData(slot, championsSummonedUnits, gameItems);
    // If two slots have the same position, the later one replaces the earlier.
    if (connected) mapState[slot.position] = connected;
    else
      Logger.error(`Unable to find champion or summon from map state ${slot.champion}, ${slot.summonedUnit}`);
  }
  return mapState;
}

/**
 * Null tells the caller that the slot holds no known champion, so that it can try the summoned
 * units.
 */
export function connectUnpackedChampionSlotToData(
  slot: UnpackedCompSlot,
  champions: MaybeList<TftConnectedChampion>,
  gameItems: MaybeList<TftGameItem>,
): CompBuilderSlot | null {
  const champion = findById(slot.champion, champions);
  if (!champion) return null;
  // The champion is copied, so the headliner is set for this slot and not on the shared record. A
  // null index is written as `ff` and read back as 255. No synergy has that place, so the lookup
  // gives undefined and then null, as it does for -1.
  return {
    ...genEmptyCompBuilderSlot(String(slot.position)),
    champion: {
      ...champion,
      headlinerSynergy: champion.synergies?.[slot.headlinerSynergyIndex ?? -1] ?? null,
    },
    items: itemsOf(slot, gameItems),
    championLevel: slot.level,
    hasAnomaly: Boolean(slot.hasAnomaly),
    hasPowerUp: Boolean(slot.hasPowerUp),
  };
}

export function connectUnpackedSummonedUnitSlotToData(
  slot: UnpackedCompSlot,
  summonedUnits: MaybeList<TftSummonedUnit>,
  gameItems: MaybeList<TftGameItem>,
): CompBuilderSlot | null {
  const summonedUnit = findById(slot.summonedUnit, summonedUnits);
  if (!summonedUnit) return null;
  // Sets no level, anomaly or power-up: those keep the values of the empty slot.
  return {
    ...genEmptyCompBuilderSlot(String(slot.position)),
    items: itemsOf(slot, gameItems),
    summonedUnit,
    summonedUnitBindToSlot: slot.summonedUnitBindToSlot,
  };
}

function itemsOf({ items }: UnpackedCompSlot, gameItems: MaybeList<TftGameItem>): TftGameItem[] | null {
  // Ids without a record are dropped and the rest move up: if 9 is unknown, 5, 9, 7 gives the
  // items 5 and 7. A null list stays null, which differs from an empty one.
  return items?.map((id) => (id === NullValue ? null : findById(id, gameItems))).filter(isDef) ?? null;
}

function findById<T extends { id: number }>(id: number | null, records: MaybeList<T>): T | null {
  // The list may itself hold empty entries, hence the `?.` on the record. A null or NaN id finds
  // nothing, since a missing record gives undefined and NaN equals nothing.
  return records?.find((record) => record?.id === id) ?? null;
}
