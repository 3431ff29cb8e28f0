/*
 * Turns the client's end screen into a record in the form of the match history. Each player is
 * first joined with the matching live player into a seat, which supplies the participant id and
 * the objectives. Participants, identities and team totals are then all derived from the same
 * seats, so their ids agree. Nothing is kept between calls.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { isAram } from '@corvantile/game-lol/client/queues';
import { convertToRiotRegion } from '@corvantile/game-lol/client/riot-region';
import { findPlayerByEventName } from '@corvantile/game-lol/live-data/find-player';
import type {
  ByEventName,
  LivePlayer,
  LivePlayerObjectiveStats,
} from '@corvantile/game-lol/live-data/live-game-state';
import {
  type EndOfGamePlayer,
  type EndOfGameStatsBlock,
  type EndOfGameTeam,
  EofPlayerPosition,
} from '@corvantile/game-lol/post-game/end-of-game-stats';
import type {
  MatchDetailsData,
  MatchParticipantData,
  MatchParticipantIdentityData,
  MatchPlayerStats,
  MatchTeamData,
} from '@corvantile/game-lol/post-game/match-details';
import { mapPlayerStats, readFigure } from './player-stats';

/** What the app knows of a match beside its end screen. */
export interface MatchContext {
  /**
   * Their orderIndex, counted from 0, decides the participant ids.
   */
  players: readonly LivePlayer[];
  /**
   * Keyed by the names that the game's events use, which may be a bare name where the end screen
   * has a whole Riot ID.
   */
  playersLiveStats: ByEventName<LivePlayerObjectiveStats>;
  summonerRegion: Nullable<string>;
  queueId: Nullable<number>;
  queueType: Nullable<GameQueueType>;
  /**
   * Passed on unchanged as gameCreation.
   */
  beganAt: number;
}

/** A player of the end screen, with what the running game told of the same player. */
interface Seat {
  player: EndOfGamePlayer;
  /**
   * Only the plain summoner name if the end screen has no Riot ID, as for a bot, and empty if it
   * has neither.
   */
  riotId: string;
  /**
   * Counted from 1; a player who is not found among the live ones gets 1 as well.
   */
  participantId: number;
  objectives: LivePlayerObjectiveStats;
}

/**
 * Carry and support share the bottom lane and are told apart by role alone. The Record type
 * demands an entry for each position, so a new one cannot be forgotten here.
 */
const PLACES: Record<EofPlayerPosition, { lane: string; role: string }> = {
  BOTTOM: { lane: 'BOTTOM', role: 'DUO_CARRY' },
  UTILITY: { lane: 'BOTTOM', role: 'DUO_SUPPORT' },
  JUNGLE: { lane: 'JUNGLE', role: 'NONE' },
  TOP: { lane: 'TOP', role: 'SOLO' },
  MIDDLE: { lane: 'MIDDLE', role: 'SOLO' },
  NONE: { lane: 'NONE', role: 'NONE' },
};

/** The match history's record, made of the end screen. Null without region or queue; throws on a broken block. */
export function mapMatchDetailsData(
  block: EndOfGameStatsBlock,
  context: MatchContext,
): MatchDetailsData | null {
  const { queueId, queueType } = context;
  const platformId = convertToRiotRegion(context.summonerRegion);
  // Checked before the block is touched, so that a missing context gives null even when the block
  // is broken.
  if (!platformId || !queueType || !queueId) return null;
  const teams = block.teams.map((team) => {
    const seats = team.players.map((player) => seatOf(player, context));
    const participants = seats.map((seat) => mapParticipantData(seat, queueType));
    for (const { stats } of participants) {
      // The block's flag only adds to what the player's own figures say; it never clears a flag
      // that is already set.
      stats.gameEndedInEarlySurrender ||= Boolean(block.gameEndedInEarlySurrender);
      // The block speaks for the player's team only. The other team's players therefore get
      // nothing from it.
      stats.teamEarlySurrendered ||= Boolean(team.isPlayerTeam && block.teamEarlySurrendered);
    }
    return { team, seats, participants };
  });
  return {
    gameCreation: context.beganAt,
    gameCreationDate: '',
    gameDuration: block.gameLength,
    gameId: block.gameId,
    gameMode: block.gameMode,
    gameType: block.gameType,
    gameVersion: '',
    mapId: 0,
    participantIdentities: teams.flatMap(({ seats }) => seats.map((seat) => mapIdentity(seat, platformId))),
    participants: teams.flatMap(({ participants }) => participants),
    platformId,
    queueId,
    seasonId: 0,
    teams: teams.map(({ team, seats, participants }) => mapTeamData(team, seats, participants)),
  };
}

/**
 * Looks for the same Riot ID first and falls back to the champion. With an orderIndex of 2 the
 * seat gets id 3.
 */
function seatOf(player: EndOfGamePlayer, { players, playersLiveStats }: MatchContext): Seat {
  const riotId = riotIdOf(player);
  // An empty name must not be compared: it would equal that of any live player whose Riot ID is
  // empty too.
  const live = players.find((one) => riotId && one.riotId === riotId) ?? findByChampion(players, player);
  // A key fits if it is the Riot ID itself or leads to the same live player. Without the check of
  // live, a player found nowhere would match a key whose look-up gives undefined as well. Only the
  // first fitting entry is used.
  const [, objectives = {}] =
    Object.entries(playersLiveStats).find(
      ([name]) => name === riotId || (live && findPlayerByEventName(players, name) === live),
    ) ?? [];
  return { player, riotId, participantId: (live?.orderIndex ?? 0) + 1, objectives };
}

function riotIdOf({
  riotId,
  riotIdGameName,
  riotIdTagLine = '',
  summonerName = '',
}: EndOfGamePlayer): string {
  // Empty strings are skipped like missing ones, hence no "??". The name is not trimmed: "Ann "
  // with the tag EUW gives "Ann #EUW".
  return riotId || (riotIdGameName ? formatUserRiotId(riotIdGameName, riotIdTagLine) : summonerName);
}

/** A bot, and a player whose name the game hid, go by another name on the end screen. */
function findByChampion(players: readonly LivePlayer[], { championName, teamId }: EndOfGamePlayer) {
  // Any team other than 100 counts as CHAOS.
  const side = teamId === 100 ? 'ORDER' : 'CHAOS';
  // Only the end screen's name is lowered, so the live players must have theirs in lower case
  // already.
  const named = players.filter((one) => one.championName === championName?.toLowerCase());
  // In Arena the game's sides are not those of the end screen.
  const found = named.length > 1 ? named.filter(({ teamSide }) => teamSide === side) : named;
  // If two of a champion are left even on one side, neither is taken, as the id and the objectives
  // could be another player's.
  return found.length === 1 ? found[0] : undefined;
}

function mapIdentity(
  { player, riotId, participantId }: Seat,
  platformId: string,
): MatchParticipantIdentityData {
  return {
    participantId,
    player: {
      accountId: 0,
      currentAccountId: 0,
      currentPlatformId: platformId,
      matchHistoryUri: '',
      platformId,
      profileIcon: player.profileIconId,
      summonerId: player.summonerId,
      riotId,
    },
  };
}

function mapParticipantData(
  { player, participantId, objectives }: Seat,
  queueType: GameQueueType,
): MatchParticipantData {
  const { selectedPosition, detectedTeamPosition } = player;
  const hasSelected = selectedPosition && selectedPosition !== EofPlayerPosition.NONE;
  const position = hasSelected ? selectedPosition : detectedTeamPosition;
  // Neither position need be a known one. Lane and role are then undefined, which differs from the
  // 'NONE' of the table.
  const place = isStrEnumValue(EofPlayerPosition, position) ? PLACES[position] : undefined;
  return {
    championId: player.championId,
    highestAchievedSeasonTier: '',
    participantId,
    spell1Id: player.spell1Id,
    spell2Id: player.spell2Id,
    stats: mapPlayerStats(player.stats, player.items, participantId, objectives),
    teamId: player.teamId,
    timeline: {
      creepsPerMinDeltas: {},
      csDiffPerMinDeltas: {},
      damageTakenDiffPerMinDeltas: {},
      damageTakenPerMinDeltas: {},
      goldPerMinDeltas: {},
      // ARAM's map has a single lane.
      lane: isAram(queueType) ? 'NONE' : place?.lane,
      participantId,
      role: place?.role,
      xpDiffPerMinDeltas: {},
      xpPerMinDeltas: {},
    },
  };
}

function mapTeamData(
  team: EndOfGameTeam,
  seats: Seat[],
  participants: MatchParticipantData[],
): MatchTeamData {
  // Reads what the live events told, while wasFirst reads the finished stats of the participants,
  // where figures of the end screen count too.
  const anyHas = (flag: keyof LivePlayerObjectiveStats) => seats.some(({ objectives }) => objectives[flag]);
  const wasFirst = (flag: keyof MatchPlayerStats) => participants.some(({ stats }) => stats[flag]);
  // A player without a count adds 0, so a team of which no event told has 0 and not undefined.
  const sumOf = (count: 'baronKills' | 'dragonKills' | 'riftHeraldKills') =>
    seats.reduce((sum, { objectives }) => sum + (objectives[count] ?? 0), 0);
  return {
    bans: team.championBans?.map((championId) => ({ championId })) ?? [],
    baronKills: sumOf('baronKills'),
    dominionVictoryScore: 0,
    dragonKills: sumOf('dragonKills'),
    firstBaron: anyHas('firstBaronKill'),
    firstBlood: wasFirst('firstBloodKill'),
    firstDargon: anyHas('firstDargonKill'),
    firstInhibitor: wasFirst('firstInhibitorKill'),
    firstTower: wasFirst('firstTowerKill'),
    inhibitorKills: readFigure(team.stats, 'inhibitorKills'),
    riftHeraldKills: sumOf('riftHeraldKills'),
    teamId: team.teamId,
    towerKills: readFigure(team.stats, 'turretKills'),
    vilemawKills: 0,
    win: team.isWinningTeam ? 'Win' : 'Fail',
  };
}
