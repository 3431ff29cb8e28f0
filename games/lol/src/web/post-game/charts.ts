// A player whose champion is unknown is left out of every chart.

import { LolMatchTeamId } from '../../api/dynamic/enums.generated';
import { rolenameListSortFn } from '../../rules/match/roles';
import {
  championFields,
  type ChampionsById,
  membersOf,
  type PostGameMatch,
  type PostGameParticipant,
} from './match-record';

/**
 * These calls run while the module loads, above the functions they use. That works because
 * function declarations are hoisted; a const arrow function in their place would throw here.
 */
export const mapDamageDealtData = damageChartOf('damageToChampions');
export const mapDamageReceivedData = damageChartOf('damageTaken');
export const mapWardsStatsData = pairChartOf('wardsPlaced', 'wardsCleared');
export const mapIncomeStatsData = pairChartOf('cs', 'gold');

type Figure = 'damageToChampions' | 'damageTaken' | 'wardsPlaced' | 'wardsCleared' | 'cs' | 'gold';

/** The web app knows the red team as `readTeam`. */
function damageChartOf(figure: Figure) {
  return (match: PostGameMatch, championsById: ChampionsById) => {
    // A match without a participants list gives null, while an empty list gives two empty teams.
    if (!match?.participants) return null;
    // entriesOf builds a new array, so sorting it in place leaves the match's own order alone.
    const barsOf = (id: LolMatchTeamId) =>
      entriesOf(membersOf(match, id), championsById, (player) => ({
        value: player[figure],
        rolename: player.role,
      })).sort(rolenameListSortFn);
    return { readTeam: barsOf(LolMatchTeamId.RED), blueTeam: barsOf(LolMatchTeamId.BLUE) };
  };
}

/**
 * Both teams share one flat list in the match's order, so each entry carries its team. With cs 10
 * and gold 100 the income values are [10, 100].
 */
function pairChartOf(first: Figure, second: Figure) {
  return (match: PostGameMatch, championsById: ChampionsById) =>
    match?.participants
      ? entriesOf(match.participants, championsById, (player) => ({
          team: player.team,
          values: [player[first], player[second]] as const,
        }))
      : null;
}

function entriesOf<Fields>(
  players: readonly PostGameParticipant[],
  championsById: ChampionsById,
  fieldsOf: (player: PostGameParticipant) => Fields,
) {
  return players.flatMap((player) => {
    const { gameName, tagLine, championId } = player;
    const champion = championsById?.[championId];
    // The empty array makes flatMap add nothing: if only champion 1 is known, a player on champion
    // 99 drops out. A null championsById therefore empties the chart.
    return champion ? [{ ...fieldsOf(player), gameName, tagLine, ...championFields(champion) }] : [];
  });
}
