// What a team's champions add up to. Both figures can be shown while champions are still being picked.

import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import { Rolename } from '../../api/dynamic/enums.generated';
import type { LcTeamMember } from '../../live-companion/lc-team';
import { normalizePowerSpikes, type PowerSpikes } from '../champions/power-spikes';

export type TeamPowerSpikeLevels = PowerSpikes;

/** A slot may be empty. */
export type LcTeam = readonly (LcTeamMember | null)[];

const FULL_TEAM_SIZE = 5;

/** After the early game, the roles that get most of the gold weigh most. */
const powerSpikeMultiplierByRole: Record<Rolename, number> = {
  TOP: 0.2,
  JUNGLE: 0.15,
  MID: 0.25,
  ADC: 0.25,
  SUPPORT: 0.15,
  UNKNOWN: 0,
};

/** Null until somebody has a champion. */
export function calculateTeamPowerSpikes(team: LcTeam): TeamPowerSpikeLevels | null {
  const sums = { early: 0, mid: 0, late: 0 };
  let pickedCount = 0;
  // ARAM has none.
  const hasRoles = team.some((member) => (member?.summoner?.role ?? Rolename.UNKNOWN) !== Rolename.UNKNOWN);
  for (const member of team) {
    if (!member?.summoner || !member.champion) continue;
    pickedCount += 1;
    const grades = firstItem(member.champion.staticData.powerSpikes);
    const weight =
      team.length === FULL_TEAM_SIZE && hasRoles
        ? powerSpikeMultiplierByRole[member.summoner.role ?? Rolename.UNKNOWN]
        : 1 / team.length;
    sums.early += (grades?.early ?? 0) / team.length;
    sums.mid += (grades?.mid ?? 0) * weight;
    sums.late += (grades?.late ?? 0) * weight;
  }
  if (pickedCount === 0) return null;

  const gradeOf = (sum: number) => normalizeTeamPowerRange(sum, pickedCount, team.length);
  return normalizePowerSpikes({
    early: gradeOf(sums.early),
    mid: gradeOf(sums.mid),
    late: gradeOf(sums.late),
  });
}

/** The grade of the team if those who haven't picked yet were like those who have. */
function normalizeTeamPowerRange(sum: number, pickedCount: number, teamSize: number): number {
  const average = (sum * teamSize) / pickedCount;
  if (average < 1.33) return 1;
  return average < 2.16 ? 2 : 3;
}

/**
 * The physical share of the team's damage, in percent; null when no damage is known.
 * A champion's `playStyle` is its magic share, and `damage` how much it deals.
 */
export function calculateTeamAdDamage(team: LcTeam): number | null {
  let physical = 0;
  let total = 0;
  for (const member of team) {
    const { damage, playStyle } = member?.champion?.staticData ?? {};
    if (!isDef(damage) || !isDef(playStyle)) continue;
    physical += (100 - playStyle) * damage;
    total += damage;
  }
  return total ? physical / total : null;
}

// @unused
export function processTeamMatchupOverviewData(team: LcTeam): {
  powerSpikes: TeamPowerSpikeLevels | null;
  adDamage: number | null;
} {
  return { powerSpikes: calculateTeamPowerSpikes(team), adDamage: calculateTeamAdDamage(team) };
}
