/*
 * Counts how many units a board has toward each synergy. One pass over the slots collects the
 * counts in a map of groups that is made anew for each call and changed in place by the helpers.
 * The extra units of the headliner and of the chosen synergies come after that pass, because they
 * only raise groups that already exist. Sorting is last, when the counts are final.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { firstRecordOf } from '@corvantile/game-lol/rules/content';
import type { TftConnectedChampion } from '../champions';
import { sortSynergiesByLevel, type SynergyGroup, type TftSynergy } from '../synergies';
import type { CompBuilderState } from './board';

export interface SynergyInfo extends SynergyGroup {
  isHeadlinerSynergy: boolean;
  isChosen?: boolean | null;
}

/**
 * Keyed by the synergy's slug. The key may be null or undefined so that a missing headliner can be
 * looked up without a check; it simply finds no group.
 */
type Groups = Map<Nullable<string>, SynergyInfo>;

/** This pair has only one of its two synergies at a time, by whether it stands in the front rows. */
const TWO_FORMS = {
  slug: 'xayah-and-rakan',
  lastFrontSlot: 14,
  lacksInFront: 'trickshot',
  lacksBehind: 'altruist',
};

/** What a board counts toward each synergy. Copies of a champion count once, but the items of all of them do. */
export function getSynergiesFromMapState(
  { mapState, meta }: Pick<CompBuilderState, 'mapState' | 'meta'>,
  sortDirection?: SortDirection,
): SynergyInfo[] {
  const groups: Groups = new Map();
  const counted = new Set<string>();
  let headliner: Nullable<TftSynergy>;
  for (const [slot, { champion, items }] of Object.entries(mapState)) {
    if (champion) {
      if (!counted.has(champion.slug)) groupSynergyByChampion(groups, champion);
      counted.add(champion.slug);
      // Must follow the grouping above, which has just added both of the pair's synergies; this
      // takes one of them away again.
      if (champion.slug === TWO_FORMS.slug) takeBackOtherForm(groups, Number(slot));
      // `??=` keeps the first headliner in slot order and ignores later ones.
      headliner ??= champion.headlinerSynergy;
    }
    // Outside the check for a champion, so items on a slot without one count as well. Each synergy
    // that an item gives adds one unit.
    for (const synergy of items?.flatMap((item) => item.synergyBonus ?? []) ?? [])
      groupSynergy(groups, synergy, 1);
  }
  // A synergy that nobody on the board has finds no group here and gains nothing: with knight 1
  // alone, a headliner or choice of mage leaves knight 1.
  addExtraUnit(groups.get(headliner?.slug), 'isHeadlinerSynergy');
  // A link's author can put anything here.
  for (const slug of Array.isArray(meta?.cs) ? meta.cs : []) addExtraUnit(groups.get(slug), 'isChosen');
  return sortSynergiesByLevel([...groups.values()], sortDirection);
}

// @unused
export function getSynergiesDictBySlug(
  synergiesInfoList: readonly SynergyInfo[],
): Record<string, SynergyInfo> {
  return createDict(Object.fromEntries(synergiesInfoList.map((info) => [info.synergies.slug, info])));
}

/** A few champions count as more than one unit of a synergy. */
export function genSynergyBonusByChampion(
  { synergiesBoost }: TftConnectedChampion,
  { slug }: TftSynergy,
): number {
  // No boost for this synergy means one unit, and so does a boost whose count is missing or 0. A
  // boost of 2 makes a single champion count as two.
  return synergiesBoost?.find((boost) => firstRecordOf(boost?.synergy)?.slug === slug)?.count || 1;
}

function groupSynergyByChampion(groups: Groups, champion: TftConnectedChampion): void {
  for (const synergy of champion.synergies ?? [])
    groupSynergy(groups, synergy, genSynergyBonusByChampion(champion, synergy));
}

function groupSynergy(groups: Groups, synergy: TftSynergy, count: number): void {
  const group = groups.get(synergy.slug);
  // Adds to a group that this call made itself, so the shared synergy record stays as it is.
  if (group) group.count += count;
  else groups.set(synergy.slug, { synergies: synergy, count, isHeadlinerSynergy: false, isChosen: null });
}

function takeBackOtherForm(groups: Groups, slot: number): void {
  // Slot 14 is still in front and loses trickshot; slot 15 is behind and loses altruist.
  const slug = slot <= TWO_FORMS.lastFrontSlot ? TWO_FORMS.lacksInFront : TWO_FORMS.lacksBehind;
  const group = groups.get(slug);
  // A group at 1 is deleted, not left at 0, so it is missing from the result and cannot gain an
  // extra unit later.
  if (group && group.count > 1) group.count--;
  else groups.delete(slug);
}

function addExtraUnit(group: SynergyInfo | undefined, reason: 'isHeadlinerSynergy' | 'isChosen'): void {
  if (!group) return;
  group.count++;
  group[reason] = true;
}
