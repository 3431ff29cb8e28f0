// In some sets a player gives single champions a power up. A champion lists those that suit it, in groups of three.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftConnectedChampion, TftPowerUp } from '@corvantile/game-tft/rules/champions';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';

const GROUP_SIZE = 3;

/** By a composition's id: the champion that plays another role there, and so takes its second group. */
const POWER_UP_OVERRIDE_CHAMPIONS = new Map([
  ['302hHrJ1qUenOFOoynqyq22kmGe', 'kennen'],
  ['302dVEhHVBCa7ssR1x97FmUD7oO', 'vi'],
  ['302g5YhXmdtxEYCBOaCcntQakWH', 'dr-mundo'],
  ['302a8MTmjhpiGeaTotJmurl6NuI', 'neeko'],
  ['302Z1lzuB4fz4Pp76n7Kf4VjBiM', 'udyr'],
  ['302WeuXoIBHBMFr8eh99RAV0WTk', 'malphite'],
  ['300L6x84qgXwwH61JF5pceySmrV', 'shen'],
  ['302ebfFnsAMhA0Tu28DNSnOk9II', 'garen'],
  ['302Uz0Owbpju2eaiVBEmLcZPumE', 'zac'],
]);

export function getPowerUpOverrideChampion(compositionId: Nullable<string>): string | undefined {
  return POWER_UP_OVERRIDE_CHAMPIONS.get(compositionId ?? '');
}

export function getChampionsWithPowerUps(
  comp: Nullable<Pick<TeamComposition, 'compChampions'>>,
): CompChampion[] {
  return comp?.compChampions.filter(({ hasPowerUp }) => hasPowerUp) ?? [];
}

export function getShownPowerUps(
  { slug, powerUps }: Pick<TftConnectedChampion, 'slug' | 'powerUps'>,
  overrideSlug: Nullable<string>,
): TftPowerUp[] {
  const first = slug === overrideSlug ? GROUP_SIZE : 0;
  return powerUps?.slice(first, first + GROUP_SIZE) ?? [];
}
