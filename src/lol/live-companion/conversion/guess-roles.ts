import { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { TierLevelSortingOrder } from '@corvantile/corv-shared/common/utils/sorting';
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { roleOfSlot } from '@corvantile/game-lol/client/roles';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { isRolename } from '@corvantile/game-lol/rules/match/roles';
import type { TierData } from '../merging/observed-player';

// Each outweighs a whole team of what comes after it, the tiers being the least.
const CHOSEN = 100_000;
const OPPOSED = 10_000;
const PLAYED = 1000;
const MOST_PLAYED = 100;

const { TOP, JUNGLE, MID, ADC, SUPPORT } = Rolename;
const LANE_ROLES = [TOP, JUNGLE, MID, ADC, SUPPORT];

type Fit = ReadonlyMap<Rolename, number>;

interface Seat {
  /** That of the place in the list. */
  role: Rolename;
  fit: Fit;
  /** The user's own role counts twice, since it decides on his build. */
  weight: 1 | 2;
}

/**
 * The client tells no enemy's position in champion select, and lists them as they pick. In blind, custom and bot games
 * and in the seasonal modes nobody's is ever told. So each gets a role in which his champion is played, and only where
 * that says nothing, the one of his place in the list. A role that is told, or that the user has put right (`chosen`),
 * is nobody else's, and neither is that of the user's quick-play slot. In small custom games the enemies go first where
 * the allies are, or nobody would have an opponent.
 */
export function guessRoles(
  { allies, enemies, observableSummoner, quickPlayChampionsSlots: slots }: LcuState,
  tiers: TierData,
  { tierListStats }: Pick<LcPlayer, 'tierListStats'>,
  chosen: ReadonlyMap<string | undefined, Rolename>,
): void {
  for (const team of [allies, enemies]) {
    if (!team.some(({ isRoleOfPlace }) => isRoleOfPlace)) continue;
    if (team.length > LANE_ROLES.length || team.some(({ role }) => role === Rolename.UNKNOWN)) continue;
    const opposed = new Set(team === enemies ? allies.map(({ role }) => role) : []);
    const seats = team.map(({ role, isRoleOfPlace, riotId, selectedChampion, pickingChampion }): Seat => {
      const id = selectedChampion || pickingChampion;
      const mostPlayed = tierListStats?.find(({ championId }) => championId === id)?.role;
      const isUser = !!riotId && riotId === observableSummoner?.riotId;
      const slot = isUser && slots?.find(({ championId }) => championId === id);
      const preferred = slot ? roleOfSlot(slot) : Rolename.UNKNOWN;
      const settled = chosen.get(riotId) ?? (isRoleOfPlace ? preferred : role);
      const isSettled = settled !== Rolename.UNKNOWN;
      const fit = isSettled ? new Map([[settled, CHOSEN]]) : fitOf(id, tiers, mostPlayed, opposed);
      return { role, fit, weight: isUser ? 2 : 1 };
    });
    const { roles } = distribute(LANE_ROLES, seats);
    for (const [index, member] of team.entries()) member.role = roles[index]!;
  }
}

function fitOf(
  championId: number,
  { championsById, championTiers }: TierData,
  mostPlayed: Rolename | null | undefined,
  opposed: ReadonlySet<Rolename>,
): Fit {
  const fit = new Map<Rolename, number>();
  const rated = findBySlug(championsById?.[championId]?.slug, championTiers);
  for (const { role, tier } of rated?.riftTiers ?? []) {
    const level = validateStrEnumValue(TierLevel, tier);
    if (isRolename(role)) fit.set(role, PLAYED + (level ? TierLevelSortingOrder[level] : 0));
  }
  if (mostPlayed) fit.set(mostPlayed, (fit.get(mostPlayed) ?? PLAYED) + MOST_PLAYED);
  for (const role of opposed) fit.set(role, (fit.get(role) ?? 0) + OPPOSED);
  return fit;
}

/** Each role once. Between equals, whoever is listed first keeps his place's. */
function distribute(
  free: readonly Rolename[],
  [first, ...others]: readonly Seat[],
): { roles: Rolename[]; fit: number } {
  if (!first) return { roles: [], fit: 0 };
  const options = free
    .toSorted((a, b) => Number(b === first.role) - Number(a === first.role))
    .map((role) => {
      const left = free.filter((one) => one !== role);
      const rest = distribute(left, others);
      return { roles: [role, ...rest.roles], fit: rest.fit + first.weight * (first.fit.get(role) ?? 0) };
    });
  return options.reduce((best, next) => (next.fit > best.fit ? next : best));
}
