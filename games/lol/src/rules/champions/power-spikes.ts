// How strong a champion is early, in the middle and late in a game. Editors grade it from 1 (good) to 3 (poor).

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { PowerSpikeValue } from '../../api/dynamic/enums.generated';
import type { LolGameStage } from '../../types/champions';

export type RawPowerSpikes = Partial<Record<LolGameStage, Nullable<number>>>;
export type PowerSpikes = Record<LolGameStage, PowerSpikeValue>;

export function normalizePowerSpike(grade: Nullable<number>): PowerSpikeValue {
  if (grade === 1) return PowerSpikeValue.GOOD;
  return grade === 2 ? PowerSpikeValue.OK : PowerSpikeValue.POOR;
}

export function normalizePowerSpikes({ early, mid, late }: RawPowerSpikes): PowerSpikes {
  return {
    early: normalizePowerSpike(early),
    mid: normalizePowerSpike(mid),
    late: normalizePowerSpike(late),
  };
}

/** Null unless all three stages are graded. */
export function validateChampionPowerSpike(grades: Nullable<RawPowerSpikes>): PowerSpikes | null {
  return grades?.early && grades.mid && grades.late ? normalizePowerSpikes(grades) : null;
}
