/*
 * Gives a composition's difficulty a label and a colour, with a fallback colour for values that
 * are not known.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Difficulty } from '../../types/compositions';

export interface DifficultyItem {
  name: string;
  slug?: string | null;
  color: string;
}

/**
 * The type asks for a colour for every difficulty, so a new one without a colour does not compile.
 */
const COLORS: Readonly<Record<Difficulty, string>> = { easy: '#47CC42', medium: '#ffde4d', hard: '#FF2576' };
const UNKNOWN_COLOR = '#6b6889';

export function getDifficultyByString(difficulty: Nullable<string>): Difficulty | null {
  return validateStrEnumValue(Difficulty, difficulty);
}

export function getDifficultyColor(difficulty: Nullable<string>): string {
  const known = getDifficultyByString(difficulty);
  return known ? COLORS[known] : UNKNOWN_COLOR;
}

export function formatDifficultyItem(slug: Nullable<string>): DifficultyItem {
  // The label is made from the slug even when the difficulty is unknown: "HARD" turns into "Hard".
  // A missing slug gives an empty label and the fallback colour.
  const name = slug ? slug.charAt(0).toUpperCase() + slug.slice(1).toLowerCase() : '';
  return { name, slug, color: getDifficultyColor(slug) };
}
