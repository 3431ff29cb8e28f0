import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { SkillKey } from '../../api/dynamic/enums.generated';
import { isUltimateSkill } from '../champions/skill-keys';
import { getChampionAbilitiesRules, getFreeAbilitiesPoints, type PlayerAbilities } from './ability-points';

/** Told why the highlighter has no answer. */
export type HighlighterLog = (message: string, details: Record<string, unknown>) => void;

export interface SkillToLearnParams {
  championSlug: string;
  level: number;
  abilities: PlayerAbilities;
  /** The ability that the build raises at each champion level, from level 1. */
  skillOrder: readonly Nullable<SkillKey>[];
}

/** His points raise stats, not abilities. */
const NotSupportedChampions = ['aphelios'];
/** He takes over a fallen enemy's abilities for a while. */
const specialChampions = ['viego'];

/** The ability that the build wants the next point in; null without a point to spend. */
export function getSkillToLearn(params: SkillToLearnParams, log?: HighlighterLog): SkillKey | null {
  const { championSlug, level, abilities, skillOrder } = params;
  const freeAbilitiesPoints = getFreeAbilitiesPoints(championSlug, level, abilities);
  if (freeAbilitiesPoints <= 0) return null;

  const skill = suggestSkillToLearn(params);
  if (!skill) {
    log?.("Game info store | can't find the skill to learn at this level", {
      level,
      freeAbilitiesPoints,
      abilities: mapAbilities(abilities),
      skillOrder: [...skillOrder],
    });
  }
  return skill;
}

/**
 * The first rank of the order that the player has fallen behind on. An ultimate that is due comes before it:
 * it is worth more than any other rank.
 */
function suggestSkillToLearn({
  championSlug,
  level,
  abilities,
  skillOrder,
}: SkillToLearnParams): SkillKey | null {
  const expectedRanks = { ...getChampionAbilitiesRules(championSlug).initialSkillStates };
  let firstBehind: SkillKey | null = null;
  for (const key of skillOrder.slice(0, level)) {
    const rank = key && abilities[key]?.abilityLevel;
    if (!key || !isDef(rank)) continue;
    expectedRanks[key] += 1;
    if (expectedRanks[key] <= rank) continue;
    if (isUltimateSkill(key)) return key;
    firstBehind ??= key;
  }
  return firstBehind;
}

// @unused
export function isHighlighterAllowed(
  abilities: PlayerAbilities,
  championSlug: string,
  log?: HighlighterLog,
): boolean {
  if (NotSupportedChampions.includes(championSlug)) return false;
  if (!skillsIsNotBelongToChampion(championSlug, abilities)) return true;
  log?.("Game info store | skills don't belong to champion", {
    championSlug,
    abilities: mapAbilities(abilities),
  });
  return false;
}

/** The ids of a champion's own abilities hold the champion's name. An ability without an id counts as an own one. */
export function skillsIsNotBelongToChampion(championSlug: string, abilities: PlayerAbilities): boolean {
  const slug = championSlug.toLowerCase();
  return (
    specialChampions.includes(slug) &&
    Object.values(abilities).some((ability) => ability?.id && !ability.id.toLowerCase().includes(slug))
  );
}

/** The short form, for logs. */
export function mapAbilities(abilities: PlayerAbilities) {
  return Object.entries(abilities).map(([key, ability]) => ({
    key,
    level: ability?.abilityLevel,
    id: ability?.id,
  }));
}
