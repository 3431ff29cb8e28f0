/*
 * Checks a team's power spike levels and its physical damage share, above all for teams with empty
 * slots or incomplete data.
 */
import { expect, test } from 'vitest';
import type { Rolename } from '../../api/dynamic/enums.generated';
import type { LcTeamMember } from '../../live-companion/lc-team';
import { lcChampion, lcSummoner } from '../../live-companion/lc-team.fixture';
import { calculateTeamAdDamage, calculateTeamPowerSpikes, type LcTeam } from './team-strength';

/**
 * The same grade in all phases, so that any difference between the phases comes from the role
 * weights.
 */
function graded(role: Rolename, grade: number): LcTeamMember {
  return {
    summoner: lcSummoner({ role }),
    champion: lcChampion({ powerSpikes: [{ early: grade, mid: grade, late: grade }] }),
  };
}

// In the first case the early average is (1 + 3) / 2 = 2, hence OK. Later the weights give 0.2 * 1
// + 0.25 * 3 = 0.95, scaled by 5 / 2 to 2.375, which is above 2.16 and hence POOR.
test.each<[string, LcTeam, string | null]>([
  [
    'roles weigh in after the early game',
    [graded('TOP', 1), graded('MID', 3), null, null, {}],
    'OK POOR POOR',
  ],
  ['but only in a team of five', [graded('TOP', 1), graded('MID', 3), null, null], 'OK OK OK'],
  ['nor where nobody has a role', Array<LcTeamMember>(5).fill(graded('UNKNOWN', 2)), 'OK OK OK'],
  [
    'a champion without grades still counts as picked',
    [graded('TOP', 2), { summoner: lcSummoner(), champion: lcChampion() }],
    'GOOD GOOD GOOD',
  ],
  ['nothing before the first pick', [{ summoner: lcSummoner() }], null],
])('power spikes: %s', (_name, team, levels) => {
  const spikes = calculateTeamPowerSpikes(team);
  expect(spikes && `${spikes.early} ${spikes.mid} ${spikes.late}`).toBe(levels);
});

test('the physical share weighs each champion by its damage', () => {
  const dealing = (damage: number | null, playStyle: number) => ({
    champion: lcChampion({ damage, playStyle }),
  });
  // (70 * 2 + 20 * 1) / 3 = 53.33; the champion without a damage figure is left out.
  expect(calculateTeamAdDamage([dealing(2, 30), null, dealing(1, 80), dealing(null, 0)])).toBeCloseTo(53.33);
  expect(calculateTeamAdDamage([dealing(1, 0)])).toBe(100);
  expect(calculateTeamAdDamage([dealing(0, 50)])).toBeNull();
});
