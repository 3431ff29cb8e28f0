// A combo is a sequence of keys that works well for a champion. The keys of one step are pressed together.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import type {
  ChampionComboDifficultyFragment,
  ChampionComboFragment,
} from '../../api/static/operations.generated';
import { ChampionComboSequence } from '../../types/champions';
import { firstRecordOf, type References, type Replace, type SlugAndName, type With } from '../content';
import { isConnectedChampionDifficulty } from './champions';

export interface ComboDifficulty extends SlugAndName {
  color: string;
  /** Higher is harder. */
  index: number | null;
}

/**
 * The outer list of `sequence` holds the steps in order, the inner ones the keys of a step.
 */
export type ConnectedChampionCombo = Replace<
  With<ChampionComboFragment, 'slug' | 'championSlug'>,
  { difficulty: ComboDifficulty | null; sequence: ChampionComboSequence[][]; tag: string | null }
>;

/**
 * Sorting looks for this text anywhere in the tag, while the filter for featured combos compares
 * the whole tag.
 */
const FEATURED = 'featured';

export function connectChampionDifficulty(
  references: References<ChampionComboDifficultyFragment>,
): ComboDifficulty | null {
  const difficulty = firstRecordOf(references);
  // A record without a slug, name or colour counts as no difficulty. The index is not checked, so
  // it can still be null.
  if (!isConnectedChampionDifficulty(difficulty)) return null;
  const { slug, name, color, index } = difficulty;
  // Copies four fields by name, so anything else on the record stays out of the result.
  return { slug, name, color, index };
}

export function connectChampionCombo(combo: ChampionComboFragment): ConnectedChampionCombo | null {
  const { slug, championSlug, difficulty, sequence } = combo;
  // `difficulty` is the raw list of references here. An empty list is truthy and passes, and the
  // combo then ends up with a null difficulty. The test on `length` covers both an absent and an
  // empty sequence.
  if (!slug || !championSlug || !difficulty || !sequence?.length) return null;
  return {
    ...combo,
    slug,
    championSlug,
    difficulty: connectChampionDifficulty(difficulty),
    sequence: sequence
      .map(({ items }) => items?.filter((key) => isStrEnumValue(ChampionComboSequence, key)))
      .filter(isDef),
    tag: firstItem(combo.tags),
  };
}

export function connectChampionCombos(
  combos: Nullable<readonly ChampionComboFragment[]>,
): ConnectedChampionCombo[] {
  // Absent combos give an empty list, so callers need no check of their own.
  return combos?.map(connectChampionCombo).filter(isDef) ?? [];
}

/** The featured ones first; then from easy to hard, and last those without a difficulty. */
// @unused
export function sortCombosList<Combo extends Pick<ConnectedChampionCombo, 'difficulty' | 'tag'>>(
  combos: readonly Combo[],
  difficultySlug?: Nullable<string>,
  isFeaturedOnly?: Nullable<boolean>,
): Combo[] {
  const group = ({ tag }: Combo) => (tag?.includes(FEATURED) ? 0 : 1);
  const hardness = ({ difficulty }: Combo) => difficulty?.index ?? Number.MAX_SAFE_INTEGER;
  // Filtering makes a new list, so the sort leaves the caller's alone. Hardness decides only
  // within a group: a featured combo of index 2 still precedes a plain one of index 1. Equal
  // combos keep their given order.
  return combos
    .filter(({ difficulty }) => !difficultySlug || difficulty?.slug === difficultySlug)
    .filter(({ tag }) => !isFeaturedOnly || tag === FEATURED)
    .sort((a, b) => group(a) - group(b) || hardness(a) - hardness(b));
}
