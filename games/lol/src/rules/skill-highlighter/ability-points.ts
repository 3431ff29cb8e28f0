// A champion earns one ability point with each level, and spends it on one rank of one ability.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getStrEnumValues } from '@corvantile/corv-shared/common/utils/enums';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { SkillKey } from '../../api/dynamic/enums.generated';
import { isUltimateSkill } from '../champions/skill-keys';

/** The active player's abilities, as the game reports them. */
export type PlayerAbilities = Readonly<
  Partial<Record<SkillKey, Nullable<{ abilityLevel?: Nullable<number>; id?: Nullable<string> }>>>
>;

export interface ChampionAbilitiesRules {
  /** The ranks before any point is spent. */
  initialSkillStates: Readonly<Record<SkillKey, number>>;
  ultiNoPointRequired?: boolean;
}

const UNLEARNED = { PASSIVE: 0, Q: 0, W: 0, E: 0, R: 0 };

const DefaultAbilitiesRules: ChampionAbilitiesRules = { initialSkillStates: UNLEARNED };
/** For champions who have their ultimate from the start. */
const UltiOnFirstLevelAbilitiesRules: ChampionAbilitiesRules = { initialSkillStates: { ...UNLEARNED, R: 1 } };
/** His ultimate grows by itself. */
const ApheliosAbilitiesRules: ChampionAbilitiesRules = {
  initialSkillStates: UNLEARNED,
  ultiNoPointRequired: true,
};

const ChampionsWithUncommonSkillsSystem = createDict({
  karma: UltiOnFirstLevelAbilitiesRules,
  nidalee: UltiOnFirstLevelAbilitiesRules,
  jayce: UltiOnFirstLevelAbilitiesRules,
  elise: UltiOnFirstLevelAbilitiesRules,
  aphelios: ApheliosAbilitiesRules,
});

export function getChampionAbilitiesRules(championSlug: string): ChampionAbilitiesRules {
  return ChampionsWithUncommonSkillsSystem[championSlug.toLowerCase()] ?? DefaultAbilitiesRules;
}

/** The points not spent yet; negative for a champion who was given ranks that the rules don't know of. */
export function getFreeAbilitiesPointsCount(
  championLevel: number,
  abilities: PlayerAbilities,
  rules: ChampionAbilitiesRules,
): number {
  let spent = 0;
  for (const key of getStrEnumValues(SkillKey)) {
    const rank = abilities[key]?.abilityLevel;
    const isFree = rules.ultiNoPointRequired && isUltimateSkill(key);
    if (rank && !isFree) spent += rank - rules.initialSkillStates[key];
  }
  return championLevel - spent;
}

export function getFreeAbilitiesPoints(
  championSlug: string,
  level: number,
  abilities: PlayerAbilities,
): number {
  return getFreeAbilitiesPointsCount(level, abilities, getChampionAbilitiesRules(championSlug));
}
