// The first part of a board's code: a chunk of hexadecimal octets for each champion, a dot, and one for each
// summoned unit. Links with these codes are shared, so the form never changes.
//
//   champion, before set 15   slot × 4 + stars, id, anomaly (in a set with headliners: synergy), three items
//   champion, from set 15     slot × 4 + stars, id, anomaly, power-up, three items
//   summoned unit             slot, id, its champion's slot, three items

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isHeadlinersAvailableInSet } from '../rules/game-sets';
import { type GameSet, GameSetNumMap } from '../types/game-set';

/** An occupied slot, with ids in place of records. */
export interface UnpackedCompSlot {
  position: number;
  level: number | null;
  champion: number | null;
  items: number[] | null;
  summonedUnit: number | null;
  summonedUnitBindToSlot: number | null;
  hasAnomaly?: boolean;
  hasPowerUp?: boolean;
  /** Its place in the champion's `synergies`. */
  headlinerSynergyIndex?: number | null;
}

export const NullValue = 0xff;
const SlotsSeparator = '.';
const SummonedUnitChunkLength = 12;
const ITEMS_PER_SLOT = 3;
const FIRST_SET_OF_V2 = 15;

const versionedUtils = {
  v1: {
    championChunkLength: 12,
    encodeChampionSlot: encodeChampionSlotV1,
    decodeChampionSlot: decodeChampionSlotV1,
  },
  v2: {
    championChunkLength: 14,
    encodeChampionSlot: encodeChampionSlotV2,
    decodeChampionSlot: decodeChampionSlotV2,
  },
};

/** The code does not tell its version: writer and reader must be given the same set. */
function versionOf(gameSet: GameSet) {
  return GameSetNumMap[gameSet] >= FIRST_SET_OF_V2 ? versionedUtils.v2 : versionedUtils.v1;
}

export function writeChunks(slots: readonly UnpackedCompSlot[], gameSet: GameSet): string {
  const champions = slots.filter(({ champion, level }) => isDef(champion) && isDef(level));
  const summonedUnits = slots.filter(({ summonedUnit }) => isDef(summonedUnit));
  return [champions.flatMap(versionOf(gameSet).encodeChampionSlot), summonedUnits.flatMap(encodeSummonedUnit)]
    .map((octets) => octets.map(packOctet).join(''))
    .join(SlotsSeparator);
}

export function readChunks(text: string, gameSet: GameSet): UnpackedCompSlot[] {
  const [champions = '', summonedUnits = ''] = text.split(SlotsSeparator);
  const { championChunkLength, decodeChampionSlot } = versionOf(gameSet);
  return [
    ...cut(champions, championChunkLength).map((chunk) => decodeChampionSlot(octetsOf(chunk), gameSet)),
    ...cut(summonedUnits, SummonedUnitChunkLength).map((chunk) => decodeSummonedUnit(octetsOf(chunk))),
  ];
}

/** A missing one is written as `NullValue`. */
type Octets = Nullable<number>[];

function encodeChampionSlotV1(slot: UnpackedCompSlot): Octets {
  const third = slot.headlinerSynergyIndex === undefined ? flag(slot.hasAnomaly) : slot.headlinerSynergyIndex;
  return [encodePositionAndLevel(slot), slot.champion, third, ...encodeItems(slot)];
}

function encodeChampionSlotV2(slot: UnpackedCompSlot): Octets {
  return [
    encodePositionAndLevel(slot),
    slot.champion,
    flag(slot.hasAnomaly),
    flag(slot.hasPowerUp),
    ...encodeItems(slot),
  ];
}

function encodeSummonedUnit(slot: UnpackedCompSlot): Octets {
  return [slot.position, slot.summonedUnit, slot.summonedUnitBindToSlot, ...encodeItems(slot)];
}

function encodePositionAndLevel({ position, level }: UnpackedCompSlot): number {
  return position * 4 + ((level ?? 0) % 4);
}

function encodeItems({ items }: UnpackedCompSlot): Octets {
  return Array.from({ length: ITEMS_PER_SLOT }, (_, index) => items?.[index]);
}

const flag = (isSet: Nullable<boolean>) => (isSet ? 1 : 0);

function packOctet(value: Nullable<number>): string {
  return ((value ?? NullValue) & 0xff).toString(16).padStart(2, '0');
}

function decodeChampionSlotV1([place, id, third, ...items]: number[], gameSet: GameSet): UnpackedCompSlot {
  const headlinerOrAnomaly = isHeadlinersAvailableInSet(gameSet)
    ? { headlinerSynergyIndex: third ?? null }
    : { hasAnomaly: Boolean(third) };
  return { ...championSlot(place, id, items), ...headlinerOrAnomaly };
}

function decodeChampionSlotV2([place, id, anomaly, powerUp, ...items]: number[]): UnpackedCompSlot {
  const flags = { hasAnomaly: Boolean(anomaly), hasPowerUp: Boolean(powerUp), headlinerSynergyIndex: null };
  return { ...championSlot(place, id, items), ...flags };
}

function championSlot(place = 0, id: number | undefined, items: number[]): UnpackedCompSlot {
  return {
    position: place >> 2,
    level: place & 3,
    champion: id ?? null,
    items: items.filter((item) => item !== NullValue),
    summonedUnit: null,
    summonedUnitBindToSlot: null,
  };
}

function decodeSummonedUnit([position, id, owner = NullValue, ...items]: number[]): UnpackedCompSlot {
  return {
    position: position || 0,
    level: null,
    champion: null,
    items: items.filter((item) => item !== NullValue),
    summonedUnit: id ?? null,
    summonedUnitBindToSlot: owner === NullValue || Number.isNaN(owner) ? null : owner,
    headlinerSynergyIndex: null,
  };
}

/** A pair that is not hexadecimal gives NaN, which matches no id and sets no flag. */
function octetsOf(chunk: string): number[] {
  return cut(chunk, 2).map((pair) => (/^[\da-f]+$/i.test(pair) ? Number.parseInt(pair, 16) : NaN));
}

function cut(text: string, width: number): string[] {
  return Array.from({ length: Math.ceil(text.length / width) }, (_, index) =>
    text.slice(index * width, (index + 1) * width),
  );
}
