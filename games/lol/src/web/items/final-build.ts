// The row of items that a player ends a game with: prismatic items first, the ward last, null for an empty slot.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Rolename } from '../../api/dynamic/enums.generated';

interface Slot {
  isPrismatic?: Nullable<boolean>;
}

export interface FinalBuildEntry extends Slot {
  /** The item's Riot id. */
  slug: string;
  name?: Nullable<string>;
}

export interface MatchFinalBuildEntry extends Slot {
  itemRiotId?: Nullable<string>;
  itemName?: Nullable<string>;
  count?: Nullable<number>;
}

/** The trinkets, which have a slot of their own. */
export const WARDS_IDS: readonly string[] = ['2052', '3340', '3364', '3363', '3330'];

const ITEM_SLOTS = 7;

/** The bot lane's quest earns one more slot. */
export function getLengthByRole(role: Nullable<Rolename>): number {
  return role === Rolename.ADC ? ITEM_SLOTS + 1 : ITEM_SLOTS;
}

/** Cut, or filled up with null. */
export function formatBuildInto<T>(list: Nullable<readonly T[]>, length: number): (T | null)[] {
  return Array.from({ length }, (_, index) => list?.[index] ?? null);
}

export function sortFinalBuild(
  entries: readonly FinalBuildEntry[],
  role?: Nullable<Rolename>,
): (FinalBuildEntry | null)[] {
  const isWard = ({ slug }: FinalBuildEntry) => WARDS_IDS.includes(slug);
  const wards = entries.filter(isWard).map(({ slug, name }): FinalBuildEntry => ({ slug, name }));
  return layOut(
    entries.filter((entry) => !isWard(entry)),
    wards,
    role,
  );
}

export function sortMatchFinalBuild<Entry extends MatchFinalBuildEntry>(
  entries: readonly Entry[],
  role?: Nullable<Rolename>,
): (Entry | null)[] {
  const isWard = ({ itemRiotId }: Entry) => WARDS_IDS.includes(itemRiotId ?? '');
  return layOut(
    entries.filter((entry) => entry.itemRiotId && !isWard(entry)),
    entries.filter(isWard),
    role,
  );
}

function layOut<Entry extends Slot>(
  items: Entry[],
  wards: Entry[],
  role: Nullable<Rolename>,
): (Entry | null)[] {
  const length = getLengthByRole(role);
  const itemSlots = formatBuildInto(items, Math.max(0, length - wards.length));
  return [...itemSlots.sort(prismaticFirst), ...wards.slice(0, length)];
}

/** Named items before empty slots. An eighth slot is the trinket and stays last; a shorter list is sorted in place. */
export function sortBuildItems<Entry extends Slot & { itemName?: Nullable<string> }>(
  slots: Entry[],
): Entry[] {
  const compare = (a: Entry, b: Entry) => prismaticFirst(a, b) || Number(!a.itemName) - Number(!b.itemName);
  const trinket = slots[ITEM_SLOTS];
  return trinket ? [...slots.slice(0, ITEM_SLOTS).sort(compare), trinket] : slots.sort(compare);
}

function prismaticFirst(a: Slot | null, b: Slot | null): number {
  return Number(!a?.isPrismatic) - Number(!b?.isPrismatic);
}
