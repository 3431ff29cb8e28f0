// What the main process has found for the player's champions and augments, completed and explained.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type EnumValue, isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { TftRecommendedCompositionsData } from '@corvantile/game-tft/match-help/records';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { checkIsEarlyGameRound } from '@corvantile/game-tft/rules/rounds';
import { GameSet } from '@corvantile/game-tft/types/game-set';

type List<Item> = Nullable<readonly Item[]>;

export const CompRecommendationTag = { TOP: 'top', EARLY_GAME: 'early_game' } as const;
export type CompRecommendationTag = EnumValue<typeof CompRecommendationTag>;

/**
 * From this many matched champions on, a composition is tagged as top, unless the round is an
 * early one.
 */
const TOP_MATCHES = 4;

export interface ChampionRecommendation {
  comp: TeamComposition;
  /** Those of the player's that it uses. */
  champions: TftConnectedChampion[];
  tag: CompRecommendationTag | null;
}

export interface AugmentSummary extends Pick<
  TftAugment,
  'name' | 'description' | 'tier' | 'performanceTier' | 'imageSlug' | 'isBuildAround'
> {
  /**
   * Narrowed to a known set: summaryOf drops an augment whose set is not in the enum.
   */
  gameSet: GameSet;
}

export interface AugmentRecommendation {
  comp: TeamComposition;
  /** Those of the player's that it uses. */
  augments: AugmentSummary[];
  tag: null;
}

export interface CompRecommendations {
  recommendationsByChampions?: ChampionRecommendation[];
  recommendationsByAugments?: AugmentRecommendation[];
}

/** Each call draws its last entries anew. A composition can stand both first and last. */
export function getCompRecommendations(
  found: Nullable<TftRecommendedCompositionsData>,
  metaCompositions: List<TeamComposition>,
  round: Nullable<string>,
  pickedAugments: List<TftAugment>,
): CompRecommendations | null {
  // Without any data the whole result is null, while a single absent list only leaves its own key
  // undefined.
  if (!found) return null;
  const isEarly = checkIsEarlyGameRound(round);
  // Worked out once, so both lists open with the same composition, whereas the random one is drawn
  // for each list separately.
  const buildAround = getBuildAroundAugmentComp(metaCompositions, pickedAugments);
  // An absent list stays undefined. An empty one can still get the build-around composition, but
  // no random one, since there is nothing found to complete. The filter then removes the places
  // for which no composition turned up.
  const completed = (list: List<TeamComposition>) =>
    list
      ? [buildAround, ...list, list.length > 0 ? getRandomSTierComp(list, metaCompositions) : null].filter(
          (comp) => comp !== null,
        )
      : undefined;
  return {
    recommendationsByChampions: completed(found.compositionsByChampions)?.map((comp) =>
      matchChampions(comp, found.champions ?? [], isEarly),
    ),
    recommendationsByAugments: completed(found.compositionsByAugments)?.map((comp) => ({
      comp,
      augments: found.augments?.filter((augment) => usesAugment(comp, augment)).flatMap(summaryOf) ?? [],
      tag: null,
    })),
  };
}

/** A build-around augment is only worth its place in a team that is made for it. */
export function getBuildAroundAugmentComp(
  metaCompositions: List<TeamComposition>,
  pickedAugments: List<TftAugment>,
): TeamComposition | null {
  // Only the first build-around augment counts. If no composition uses it, the result is null,
  // even if a second picked one would have matched.
  const augment = pickedAugments?.find(({ isBuildAround }) => isBuildAround);
  return (augment && metaCompositions?.find((comp) => usesAugment(comp, augment))) ?? null;
}

/**
 * Draws evenly from the S tier compositions whose slug is not among the avoided ones, and gives
 * null when none is left.
 */
export function getRandomSTierComp(
  avoided: readonly TeamComposition[],
  metaCompositions: List<TeamComposition>,
): TeamComposition | null {
  const taken = new Set(avoided.map(({ slug }) => slug));
  const candidates =
    metaCompositions?.filter(({ tier, slug }) => tier?.toUpperCase() === 'S' && !taken.has(slug)) ?? [];
  // With no candidates the index is 0 and the lookup gives undefined, which becomes null. With
  // three, a random value of 0.5 gives index 1.
  return candidates[Math.floor(Math.random() * candidates.length)] ?? null;
}

/** Early on, a champion also counts when it only holds a place until the final team is found. */
function matchChampions(
  comp: TeamComposition,
  owned: readonly TftConnectedChampion[],
  isEarly: boolean,
): ChampionRecommendation {
  const plans = isEarly ? [comp.earlyGamePlan, comp.midGamePlan] : [];
  // A slot can be without a champion, hence the optional access to the slug below.
  const placeholders = plans.flatMap(({ mapState }) => Object.values(mapState)).map((slot) => slot.champion);
  const wanted = new Set([...placeholders, ...comp.compChampions].map((champion) => champion?.slug));
  // Filtering the player's champions, not the composition's, keeps their order and any duplicates,
  // and both count towards the top tag: a champion owned twice adds two.
  const champions = owned.filter(({ slug }) => wanted.has(slug));
  // Used outside the early rounds only, because there the early tag wins even over four matches.
  const lateTag = champions.length >= TOP_MATCHES ? CompRecommendationTag.TOP : null;
  return { comp, champions, tag: isEarly ? CompRecommendationTag.EARLY_GAME : lateTag };
}

function usesAugment({ hextechAugments }: TeamComposition, { slug }: TftAugment): boolean {
  // The check of the slug comes first, as an augment without one would otherwise equal an item
  // that lacks one too.
  return !!slug && !!hextechAugments?.some(({ items }) => items.some((item) => item.slug === slug));
}

/**
 * Returns an empty array for an unknown set, which flatMap in the caller turns into no entry at
 * all.
 */
function summaryOf(augment: TftAugment): AugmentSummary | [] {
  const { name, description, tier, performanceTier, gameSet, imageSlug, isBuildAround } = augment;
  if (!isStrEnumValue(GameSet, gameSet)) return [];
  return { name, description, tier, performanceTier, gameSet, imageSlug, isBuildAround };
}
