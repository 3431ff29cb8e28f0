/*
 * Publishes the phase of the client's flow and the session that goes with it at each scene of a
 * match. Up to the start of champion select the session carries only the queue; from a second
 * before the game starts it carries the teams as well. A lost or regained connection publishes
 * through the same path as the scenes in the game.
 */
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import type { Track } from '../../scripted-games/match-timeline';
import type { GameClient } from '../client/game-client';
import type { Participant } from './line-up';
import { isHidden } from './quirks';
import type { Match } from './script';

/**
 * Stands in the session until a queue is known, and again once the flow is back at `None`.
 */
const NO_QUEUE = { id: -1, type: '', gameMode: '', mapId: 0, name: '', isRanked: false };

/** The client's flow session, from the lobby through the game and back. */
export function flowTrack(match: Match, client: GameClient): Track {
  const { scenes, quirks } = match;
  const inQueue = (phase: LcuFlowSessionPhase) => () =>
    publishFlow(client, phase, { queue: match.mode.queue });
  // Only phases published through here can be skipped by a quirk, `Reconnect` among them. The game
  // data is built when the cue runs, so it has the spells chosen by then.
  const inGame = (phase: LcuFlowSessionPhase) => () => {
    if (!quirks.skippedPhases?.includes(phase)) publishFlow(client, phase, gameDataOf(match));
  };
  const openLobby = () => {
    // A lobby opens before its queue is known.
    publishFlow(client, 'Lobby');
    // Between the two publications, so the slots are open by the time the lobby names its queue.
    if (match.mode.selection === 'skipped') client.playerSlots.open();
    inQueue('Lobby')();
  };
  // `ChampSelect` is published twice: first with the queue alone, then at -66 with the teams. On
  // the way back, `None` is listed before the lobby that opens at the same moment, since the
  // reverse order would leave the flow at `None`.
  return {
    cues: [
      [scenes.lobby, openLobby],
      [scenes.search, inQueue('Matchmaking')],
      [scenes['ready-check'], inQueue('ReadyCheck')],
      [scenes['champ-select'], inQueue('ChampSelect')],
      [scenes['game-start'] - 1, inGame('ChampSelect')],
      [scenes['game-start'], inGame('GameStart')],
      [scenes.loading, inGame('InProgress')],
      [scenes['game-over'], inGame('WaitingForStats')],
      [scenes['end-of-game'] - 3, inGame('PreEndOfGame')],
      [scenes['end-of-game'], inGame('EndOfGame')],
      [scenes['back-in-lobby'], () => publishFlow(client, 'None')],
      [scenes['back-in-lobby'], openLobby],
    ],
    connectionChanged: (isConnected) => inGame(isConnected ? 'InProgress' : 'Reconnect')(),
  };
}

/**
 * Replaces the whole session each time, so whatever `gameData` leaves out falls back to the empty
 * values here and nothing stays from the phase before.
 */
export function publishFlow(
  { resources }: GameClient,
  phase: LcuFlowSessionPhase,
  gameData: object = {},
): void {
  resources.set('/lol-gameflow/v1/gameflow-phase', phase);
  resources.set(LcuUri.FLOW_SESSION, {
    gameClient: { running: phase === 'InProgress', visible: false },
    gameData: {
      gameId: 0,
      gameName: '',
      isCustomGame: false,
      password: '',
      playerChampionSelections: [],
      queue: NO_QUEUE,
      spectatorsAllowed: false,
      teamOne: [],
      teamTwo: [],
      ...gameData,
    },
    gameDodge: { dodgeIds: [], phase: 'None', state: 'Invalid' },
    phase,
  });
}

/**
 * Hidden players are missing from both teams, yet their champions and puuids remain in
 * `playerChampionSelections`.
 */
function gameDataOf(match: Match) {
  const { gameId, mode, participants } = match;
  const named = participants.filter((participant) => !isHidden(match, participant));
  // Where more than two teams play, the client lists everybody in the first.
  const teamOne = named.filter(({ team }) => team === 0 || mode.playerCount > 2 * mode.teamSize);
  // Arena has 16 players in teams of 2, and 16 > 4, so all go into the first team. In a ranked
  // match 10 > 10 is false and the teams stay apart.
  return {
    gameId,
    queue: mode.queue,
    playerChampionSelections: participants.map(({ account, championId, spell1Id, spell2Id }) => ({
      championId,
      puuid: account.puuid,
      selectedSkinIndex: 0,
      spell1Id,
      spell2Id,
    })),
    teamOne: teamOne.map(toFlowPlayer),
    teamTwo: named.filter((participant) => !teamOne.includes(participant)).map(toFlowPlayer),
  };
}

/**
 * Participant ids count from 1 and cells from 0, so cell 9 becomes 10.
 */
function toFlowPlayer({ account, championId, position, cellId }: Participant) {
  return {
    championId,
    profileIconId: account.profileIconId,
    puuid: account.puuid,
    selectedPosition: position ?? 'NONE',
    summonerId: account.summonerId,
    summonerInternalName: '',
    summonerName: '',
    teamParticipantId: cellId + 1,
  };
}
