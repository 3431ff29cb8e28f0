/*
 * Turns the augments on offer into card entries: each gets a composition that uses it, and at most
 * one is marked as recommended. buildLiveAugmentEntries first finds the compositions, because
 * their tiers take part in choosing the best augment. Slots keep their order and empty ones stay
 * null, so an index means the same place throughout.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { TierLevelSortingOrder } from '@corvantile/corv-shared/common/utils/sorting';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { TftTierLevel } from '@corvantile/game-tft/types/set-content';

type WithAugments = Pick<TeamComposition, 'hextechAugments'>;

export interface AugmentComposition extends Pick<TeamComposition, 'slug' | 'name' | 'tier' | 'gameSet'> {
  champions: TeamComposition['compChampions'];
}

export interface LiveAugmentEntry {
  type: 'RECOMMENDED' | 'REGULAR';
  augment: TftAugment;
  composition: AugmentComposition | null;
}

/**
 * Longer champion lists are cut to this many, from the front.
 */
const MAX_CHAMPIONS = 10;

const augmentsOf = (comp: Nullable<WithAugments>) =>
  comp?.hextechAugments?.flatMap(({ items }) => items) ?? [];

/** One entry for each slot of the offer, and null for an empty slot. */
export function buildLiveAugmentEntries(
  offer: readonly Nullable<TftAugment>[],
  selected: Nullable<WithAugments>,
  metaCompositions: Nullable<readonly TeamComposition[]>,
): (LiveAugmentEntry | null)[] {
  const slots = offer.map((augment) =>
    augment ? { augment, composition: findAugmentComposition(augment, metaCompositions) } : null,
  );
  // An augment without a slug adds nothing here, as the empty array flattens away.
  const selectedSlugs = augmentsOf(selected).flatMap(({ slug }) => slug ?? []);
  const best = pickRecommendedAugment(slots, selectedSlugs);
  // With no best place, as in a tie, all entries are regular.
  return slots.map((slot, place) => slot && { ...slot, type: place === best ? 'RECOMMENDED' : 'REGULAR' });
}

/** A composition is built around only the first such augment that it lists. */
export function findAugmentComposition(
  augment: TftAugment,
  metaCompositions: Nullable<readonly TeamComposition[]>,
): AugmentComposition | null {
  // Otherwise an augment without a slug would match any listed augment that has none either.
  if (!augment.slug) return null;
  // The first matching composition wins, so the order of the list matters. An augment that is not
  // built around matches wherever a composition lists it.
  const found = metaCompositions?.find((comp) =>
    augment.isBuildAround
      ? augmentsOf(comp).find(({ isBuildAround }) => isBuildAround)?.slug === augment.slug
      : augmentsOf(comp).some(({ slug }) => slug === augment.slug),
  );
  // If the match has no champions the answer is null, and later compositions are not tried.
  if (!found?.compChampions.length) return null;
  const { slug, name, tier, gameSet, compChampions } = found;
  return { slug, name, tier, gameSet, champions: compChampions.slice(0, MAX_CHAMPIONS) };
}

interface Slot {
  augment: Pick<TftAugment, 'slug' | 'performanceTier'>;
  composition: Nullable<Pick<AugmentComposition, 'tier'>>;
}

interface Candidate {
  place: number;
  rank: number;
  isInSelected: boolean;
  compRank: number;
}

/**
 * Stands for a tier that is missing or not among the known ones.
 */
const NO_RANK = -1;

function rankOf(tier: Nullable<string>): number {
  const level = validateStrEnumValue(TftTierLevel, tier);
  return level ? TierLevelSortingOrder[level] : NO_RANK;
}

/** The place of the best augment. Where two are equally good, neither is recommended. */
export function pickRecommendedAugment(
  slots: readonly (Slot | null)[],
  selectedSlugs: readonly string[],
): number | undefined {
  let best: Candidate | undefined;
  // Concerns the current best alone: a new best clears it, and a weaker augment leaves it as it
  // was.
  let isTied = false;
  for (const [place, slot] of slots.entries()) {
    if (!slot) continue;
    const next: Candidate = {
      place,
      rank: rankOf(slot.augment.performanceTier),
      isInSelected: selectedSlugs.includes(slot.augment.slug ?? ''),
      compRank: rankOf(slot.composition?.tier),
    };
    // For tiers A, A, S the second ties with the first, then S displaces both and ends the tie, so
    // place 2 is returned. For A/B, A/B, B the tie stands, and the result is undefined.
    if (!best || displaces(next, best)) [best, isTied] = [next, false];
    else isTied ||= isEqual(next, best);
  }
  return isTied ? undefined : best?.place;
}

function displaces(next: Candidate, best: Candidate): boolean {
  // An unranked best gives way to whatever follows, even to another unranked one. Three unranked
  // augments therefore end at place 2 and not in a tie.
  if (best.rank === NO_RANK) return true;
  if (next.rank !== best.rank) return next.rank > best.rank;
  return (next.isInSelected && !best.isInSelected) || next.compRank > best.compRank;
}

function isEqual(a: Candidate, b: Candidate): boolean {
  return a.rank === b.rank && a.isInSelected === b.isInSelected && a.compRank === b.compRank;
}
