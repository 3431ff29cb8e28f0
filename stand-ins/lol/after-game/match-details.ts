/*
 * Tells a finished match in the form of the client's match history. Identities, participants and
 * teams are built separately and are tied together by participant id and team id. A participant's
 * stats are the end screen's figures under other names, while a team's totals are counted from the
 * incidents. The caller gives the time of the end, from which the start is reckoned.
 */
import { convertToRiotRegion } from '@corvantile/game-lol/client/riot-region';
import { END_OF_GAME_STAT_KEYS } from '@corvantile/game-lol/post-game/match-details';
import { PATCH } from '../backends/figures';
import type { Participant } from '../match/line-up';
import type { Chronicle } from '../running-game/chronicle';
import type { Hunt, Incident } from '../running-game/plots/plot';
import {
  allIncidentsOf,
  finalFiguresOf,
  finalItemsOf,
  finalTeamsOf,
  isInhibitor,
  isKill,
  isTurret,
  participantIdOf,
  teamIdOf,
} from './final-figures';

type Kind = (incident: Incident) => boolean;

/**
 * Fits names such as `firstBloodKill` and `gameEndedInSurrender`, whose 0 or 1 must become a
 * boolean here, but not `goldSpent`.
 */
const isFlag = (name: string) => /^(first|game)/.test(name);
const isHuntOf =
  (monster: Hunt['monster']): Kind =>
  (one) =>
    one.kind === 'monster' && one.monster === monster;

/** The match as the client's match history tells it. */
export function matchDetailsOf(chronicle: Chronicle, endedAt: number) {
  const { gameId, mode, participants, player } = chronicle.match;
  // Everybody is given the platform of the player at this computer.
  const platformId = convertToRiotRegion(player.account.region);
  // `endedAt` is in milliseconds and the length in seconds: a match of 1800 seconds began
  // 1,800,000 before its end.
  const gameCreation = endedAt - mode.length * 1000;
  return {
    endOfGameResult: 'GameComplete',
    gameCreation,
    gameCreationDate: new Date(gameCreation).toISOString(),
    gameDuration: mode.length,
    gameId,
    gameMode: mode.queue.gameMode,
    gameType: 'MATCHED_GAME',
    gameVersion: `${PATCH}.1`,
    mapId: mode.queue.mapId,
    participantIdentities: participants.map((participant) => identityOf(participant, platformId)),
    participants: participants.map((participant) => participantOf(chronicle, participant)),
    platformId,
    queueId: mode.queue.id,
    seasonId: 0,
    teams: finalTeamsOf(chronicle).map((team) => teamOf(chronicle, team)),
  };
}

function identityOf(participant: Participant, platformId: string | null) {
  const { gameName, tagLine, puuid, summonerId, profileIconId } = participant.account;
  return {
    participantId: participantIdOf(participant),
    player: {
      accountId: 0,
      currentAccountId: 0,
      currentPlatformId: platformId,
      gameName,
      matchHistoryUri: '',
      platformId,
      profileIcon: profileIconId,
      puuid,
      summonerId,
      summonerName: '',
      tagLine,
    },
  };
}

function participantOf(chronicle: Chronicle, participant: Participant) {
  const { championId, spell1Id, spell2Id, position } = participant;
  const participantId = participantIdOf(participant);
  const figures = finalFiguresOf(chronicle, participant);
  // Later entries win over earlier ones of the same name. Figures in capitals come in through the
  // key table, with 0 for one that is absent, or by slot as `perk0` to `perk5`; the items become
  // `item0` to `item6`. Only names that begin in lower case are copied unchanged, which is why
  // `win` is set separately below.
  const stats = Object.fromEntries<number | boolean>([
    ...Object.entries(END_OF_GAME_STAT_KEYS).map(([name, key]) => [name, figures[key] ?? 0] as const),
    ...[0, 1, 2, 3, 4, 5].map((slot) => [`perk${slot}`, figures[`PERK${slot}`]!] as const),
    ...finalItemsOf(chronicle, participant).map((item, slot) => [`item${slot}`, item] as const),
    ...Object.entries(figures)
      .filter(([name]) => /^[a-z]/.test(name))
      .map(([name, value]) => [name, isFlag(name) ? value === 1 : value] as const),
  ]);
  return {
    championId,
    highestAchievedSeasonTier: '',
    participantId,
    spell1Id,
    spell2Id,
    stats: {
      ...stats,
      gameEndedInEarlySurrender: false,
      participantId,
      teamEarlySurrendered: false,
      win: figures.WIN === 1,
    },
    teamId: teamIdOf(participant),
    timeline: { participantId, ...PLACES[position ?? 'NONE'] },
  };
}

/**
 * Keyed by position. A participant without one is looked up under `NONE`, so it still has a lane
 * and a role.
 */
const PLACES: Record<string, { lane: string; role: string }> = {
  TOP: { lane: 'TOP', role: 'SOLO' },
  JUNGLE: { lane: 'JUNGLE', role: 'NONE' },
  MIDDLE: { lane: 'MIDDLE', role: 'SOLO' },
  BOTTOM: { lane: 'BOTTOM', role: 'CARRY' },
  UTILITY: { lane: 'BOTTOM', role: 'SUPPORT' },
  NONE: { lane: 'NONE', role: 'SUPPORT' },
};

function teamOf(chronicle: Chronicle, { teamId, members, hasWon }: ReturnType<typeof finalTeamsOf>[number]) {
  const incidents = allIncidentsOf(chronicle);
  // Credit goes by the killer alone; assisters don't matter. Undefined stands for something that
  // never happened, which is nobody's.
  const isOurs = (one?: Incident) => one !== undefined && members.includes(one.killer);
  const count = (kind: Kind) => incidents.filter(kind).filter(isOurs).length;
  // Looks at the match's first incident of the kind, not the team's. If the others took the first
  // dragon, this is false however many this team took later.
  const wasFirst = (kind: Kind) => isOurs(incidents.find(kind));
  const { selection } = chronicle.match.mode;
  // These two ways of selection have no bans, so the list is empty rather than full of -1.
  const banning = selection === 'dealt' || selection === 'skipped' ? [] : members;
  // A `banId` of 0 is reported as -1, and turns count from 1: cell 4 has turn 5.
  return {
    bans: banning.map(({ banId, cellId }) => ({ championId: banId || -1, pickTurn: cellId + 1 })),
    baronKills: count(isHuntOf('Baron')),
    dragonKills: count(isHuntOf('Dragon')),
    firstBaron: wasFirst(isHuntOf('Baron')),
    firstBlood: wasFirst(isKill),
    firstDargon: wasFirst(isHuntOf('Dragon')),
    firstInhibitor: wasFirst(isInhibitor),
    firstTower: wasFirst(isTurret),
    hordeKills: count(isHuntOf('Horde')),
    inhibitorKills: count(isInhibitor),
    riftHeraldKills: count(isHuntOf('Herald')),
    teamId,
    towerKills: count(isTurret),
    win: hasWon ? 'Win' : 'Fail',
  };
}
