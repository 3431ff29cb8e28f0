/*
 * Builds the data behind the client's end screen from a chronicle. Teams come from `finalTeamsOf`,
 * and every member passes through `playerOf`, which takes its items, figures and team id from the
 * helpers that the match history uses too, so the two agree. The player at this computer appears
 * twice: alone as `localPlayer`, and again within a team.
 */
import type { Participant } from '../match/line-up';
import type { Chronicle } from '../running-game/chronicle';
import { finalFiguresOf, finalItemsOf, finalTeamsOf, teamIdOf } from './final-figures';

/** What the client's end screen shows. */
export function endOfGameBlockOf(chronicle: Chronicle, multiUserChatPassword: string) {
  const { gameId, mode, player } = chronicle.match;
  return {
    gameEndedInEarlySurrender: false,
    gameId,
    gameLength: mode.length,
    gameMode: mode.queue.gameMode,
    gameType: 'MATCHED_GAME',
    localPlayer: playerOf(chronicle, player),
    multiUserChatPassword,
    queueType: mode.queue.type,
    ranked: mode.queue.isRanked,
    // Tells of the player's own team only.
    teamEarlySurrendered: false,
    teams: finalTeamsOf(chronicle).map(({ teamId, members, hasWon }) => {
      const players = members.map((member) => playerOf(chronicle, member));
      const sumOf = (name: string) => players.reduce((sum, { stats }) => sum + stats[name]!, 0);
      // The first member's names serve for the whole team, as all members' figures are made by the
      // same function; grouping never yields an empty team. Everything is added up, levels and
      // flags included: members at levels 11 and 12 give a `LEVEL` of 23.
      const stats = Object.fromEntries(Object.keys(players[0]!.stats).map((name) => [name, sumOf(name)]));
      return { isPlayerTeam: members.includes(player), isWinningTeam: hasWon, players, stats, teamId };
    }),
  };
}

function playerOf(chronicle: Chronicle, participant: Participant) {
  const { account, championId, position, spell1Id, spell2Id } = participant;
  return {
    botPlayer: false,
    championId,
    championName: account.champion.name,
    detectedTeamPosition: position ?? '',
    isLocalPlayer: participant === chronicle.match.player,
    items: finalItemsOf(chronicle, participant),
    profileIconId: account.profileIconId,
    puuid: account.puuid,
    riotIdGameName: account.gameName,
    riotIdTagLine: account.tagLine,
    selectedPosition: position ?? '',
    spell1Id,
    spell2Id,
    stats: finalFiguresOf(chronicle, participant),
    summonerId: account.summonerId,
    summonerName: '',
    teamId: teamIdOf(participant),
  };
}
