/*
 * Condenses the live companion's state into the one record of general match data that the
 * overlay's widgets read. The champion dictionary is first cut down to slugs and names, which the
 * match info of both teams is then built with. Damage and power spikes come straight from the team
 * lists, and the advice from the matchups listed for the player. Nothing is stored between calls,
 * so a changed state needs a new call.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { resultOrNull } from '@corvantile/corv-shared/common/utils/list';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { Rolename } from '../api/dynamic/enums.generated';
import type { LcState } from '../live-companion/lc-state';
import type { LcTeamMember } from '../live-companion/lc-team';
import type { LcStaticDataRecord } from '../live-companion/static-data';
import {
  mapSpecificMatchupAdvices,
  mapWinLaneAdvicesByRoleAndChampion,
} from '../rules/champions/matchup-advice';
import { type Dict, hasSlugAndName, type MaybeSlugAndName, type SlugAndName } from '../rules/content';
import { isRolename } from '../rules/match/roles';
import { mapTeamData } from '../rules/match/summoner-match-info';
import { calculateTeamAdDamage, calculateTeamPowerSpikes } from '../rules/match/team-strength';
import type { GeneralMatchData } from './widget-data';

export function makeGeneralMatchData(
  { queueType, player, alliesTeam, enemiesTeam }: Readonly<LcState>,
  { championsBySlugDict, championTiers }: Pick<LcStaticDataRecord, 'championsBySlugDict' | 'championTiers'>,
): GeneralMatchData {
  // A missing dictionary counts as empty, because `Object.entries` would throw on null.
  const champions = mapChampionsBySlugDictToChampionIdentityDict(championsBySlugDict ?? {});
  // Without a region no team is mapped, and the empty region value itself becomes the result for
  // both teams.
  const matchInfoOf = (team: readonly LcTeamMember[]) =>
    player.summonerRegion &&
    mapTeamData(team, player.summonerRegion, champions, championTiers, queueType, player.riotId);
  const advice = player.playingAgainst ?? [];
  // The opponent is sought only when the player has a role; otherwise an undefined role would
  // match the first enemy whose role is undefined too. If two enemies share the role, the first
  // one counts.
  return {
    queueType,
    currentPlayerRole: player.role,
    currentPlayerChampionSlug: player.championSlug,
    currentRiotId: player.riotId,
    currentPlayerRoleOpponent:
      enemiesTeam.find(({ summoner }) => player.role && summoner?.role === player.role) ?? null,
    alliesSummonersMatchInfo: matchInfoOf(alliesTeam),
    enemiesSummonersMatchInfo: matchInfoOf(enemiesTeam),
    alliesTeamAdDamage: calculateTeamAdDamage(alliesTeam),
    enemiesTeamAdDamage: calculateTeamAdDamage(enemiesTeam),
    alliesTeamPowerSpikes: calculateTeamPowerSpikes(alliesTeam),
    enemiesTeamPowerSpikes: calculateTeamPowerSpikes(enemiesTeam),
    matchupTipsByEnemyChampionAndRole: resultOrNull(
      advice.flatMap(({ matchups }) => mapSpecificMatchupAdvices(matchups)),
    ),
    winLaneAdvicesByEnemyChampionAndRole: resultOrNull(
      advice.flatMap(({ championWinLaneAdvices }) =>
        mapWinLaneAdvicesByRoleAndChampion(championWinLaneAdvices),
      ),
    ),
    enemyTeamRoleByChampionSlugMap: makeEnemyTeamRoleByChampionSlugMap(enemiesTeam),
  };
}

/**
 * Entries without both a slug and a name are dropped; the others keep their original key.
 */
function mapChampionsBySlugDictToChampionIdentityDict(
  champions: Dict<Nullable<MaybeSlugAndName>>,
): Dict<SlugAndName> {
  const identities = createDict<SlugAndName>();
  for (const [key, champion] of Object.entries(champions)) {
    if (hasSlugAndName(champion)) identities[key] = { slug: champion.slug, name: champion.name };
  }
  return identities;
}

function makeEnemyTeamRoleByChampionSlugMap(enemies: readonly LcTeamMember[]): Dict<Rolename> {
  const roles = createDict<Rolename>();
  for (const { summoner, champion } of enemies) {
    // Enemies lacking a champion slug or a valid role are left out. Of two enemies with the same
    // champion, the later one overwrites the role of the earlier.
    if (champion?.slug && isRolename(summoner?.role)) roles[champion.slug] = summoner.role;
  }
  return roles;
}
