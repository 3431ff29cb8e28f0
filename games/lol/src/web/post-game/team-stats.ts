/*
 * Sums up each side of a match as totals of gold, damage, kills, objectives and bans. Figures come
 * from two sources: the members' own numbers are added up, while towers, barons and dragons are
 * read from the team record. The two sides are worked out separately, and a side without a team
 * record still gets an object.
 */
import { LolMatchTeamId, MatchResult } from '../../api/dynamic/enums.generated';
import { getTeamMetrics } from '../match-history/teams';
import { bansOf, type ChampionsById, countOf, membersOf, type PostGameMatch, teamOf } from './match-record';

/** The web app knows the red team as `readTeam`. */
export function mapMatchTeamGeneralStats<Champion>(
  match: PostGameMatch,
  championsById: ChampionsById<Champion>,
) {
  // Only a missing match gives null; a match without teams or participants does not.
  if (!match) return null;
  return {
    readTeam: generalStatsOf(match, LolMatchTeamId.RED, championsById),
    blueTeam: generalStatsOf(match, LolMatchTeamId.BLUE, championsById),
  };
}

function generalStatsOf<Champion>(
  match: PostGameMatch,
  id: LolMatchTeamId,
  championsById: ChampionsById<Champion>,
) {
  // If the team isn't found, win is false, the objective counts are 0 and bans is empty, but gold
  // and damage still come from the members.
  const [team, members] = [teamOf(match, id), membersOf(match, id)];
  const { kda, gold } = getTeamMetrics(members);
  // Two separate lists: dragonKills splits dragons by kind, and objectivesTaken holds the Drake
  // total. Neither is computed from the other.
  const [dragons, objectives] = [team?.dragonKills, team?.objectivesTaken];
  return {
    win: team?.result === MatchResult.WON,
    damage: members.reduce((sum, { damageToChampions }) => sum + (damageToChampions ?? 0), 0),
    kda: { kills: kda.k, deaths: kda.d, assists: kda.a },
    gold,
    towers: countOf(objectives, 'Tower'),
    elderDragons: countOf(dragons, 'Elder'),
    barons: countOf(objectives, 'Baron'),
    drakes: {
      cloud: countOf(dragons, 'Air'),
      infernal: countOf(dragons, 'Fire'),
      mountain: countOf(dragons, 'Earth'),
      ocean: countOf(dragons, 'Water'),
      chemtech: countOf(dragons, 'Chemtech'),
      hextech: countOf(dragons, 'Hextech'),
    },
    drakesKills: countOf(objectives, 'Drake'),
    bans: bansOf(team, championsById),
    // They are counted by kind above.
    dragons: 0,
  };
}
