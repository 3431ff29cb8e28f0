import { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { TierLevelSortingOrder } from '@corvantile/corv-shared/common/utils/sorting';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { isRolename } from '@corvantile/game-lol/rules/match/roles';
import type { TierData } from '../merging/observed-player';

// Each outweighs a whole team of what comes after it, the tiers being the least.
const PLAYED = 1000;
const MOST_PLAYED = 100;

type Fit = ReadonlyMap<Rolename, number>;

/**
 * Until the game runs, nobody tells the enemies' positions, and they are listed in the order of their picks. So each
 * gets a role in which his champion is played, and only where that says nothing, the one of his place in the list.
 */
export function guessEnemyRoles(
  enemies: readonly LcuTeamMember[],
  tiers: TierData,
  { tierListStats }: Pick<LcPlayer, 'tierListStats'>,
): void {
  const roles = enemies.map(({ role }) => role);
  const isToldByGame = enemies.some(({ selectedChampionSlug }) => selectedChampionSlug);
  if (isToldByGame || new Set(roles).size < roles.length) return;
  const fits = enemies.map(({ selectedChampion }) => {
    const mostPlayed = tierListStats?.find(({ championId }) => championId === selectedChampion)?.role;
    return fitOf(selectedChampion, tiers, mostPlayed);
  });
  const guess = distribute(roles, fits);
  for (const [index, enemy] of enemies.entries()) enemy.role = guess.roles[index]!;
}

function fitOf(
  championId: number,
  { championsById, championTiers }: TierData,
  mostPlayed: Rolename | null | undefined,
): Fit {
  const fit = new Map<Rolename, number>();
  for (const { role, tier } of findBySlug(championsById?.[championId]?.slug, championTiers)?.riftTiers ??
    []) {
    const level = validateStrEnumValue(TierLevel, tier);
    if (isRolename(role)) fit.set(role, PLAYED + (level ? TierLevelSortingOrder[level] : 0));
  }
  if (mostPlayed) fit.set(mostPlayed, (fit.get(mostPlayed) ?? PLAYED) + MOST_PLAYED);
  return fit;
}

/** Each role once. Between equals, whoever is listed first keeps his place's. */
function distribute(
  roles: readonly Rolename[],
  [first, ...others]: readonly Fit[],
): { roles: Rolename[]; fit: number } {
  if (!first) return { roles: [], fit: 0 };
  const options = roles.map((role) => {
    const left = roles.filter((one) => one !== role);
    const rest = distribute(left, others);
    return { roles: [role, ...rest.roles], fit: rest.fit + (first.get(role) ?? 0) };
  });
  return options.reduce((best, next) => (next.fit > best.fit ? next : best));
}
