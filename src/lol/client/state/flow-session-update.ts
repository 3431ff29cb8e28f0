import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isInMenus } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, type LcuTeamMember, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import type { LcuFlowPlayer, LcuFlowSession } from '@corvantile/game-lol/client/payloads';
import {
  isArena,
  isSupportedLOLQueue,
  isSupportedTFTQueue,
  mapQueueIdToQueueType,
} from '@corvantile/game-lol/client/queues';
import { getPlayerTeam, mapTeamOnLivePhase } from '@corvantile/game-lol/client/teams';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { ObservedSummoner } from './observed-summoner';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** A match cannot change its queue, so in these phases a session of another queue is a stray one. */
const PHASES_OF_A_MATCH = new Set<Phase | null>([
  Phase.ChampSelect,
  Phase.GameStart,
  Phase.InProgress,
  Phase.WaitingForStats,
]);

const PHASES_BEFORE_A_GAME: readonly Phase[] = [Phase.Matchmaking, Phase.ReadyCheck, Phase.ChampSelect];
const PHASES_FROM_A_GAME_ON = new Set<Phase | null>([
  Phase.GameStart,
  Phase.InProgress,
  Phase.Reconnect,
  Phase.TerminatedInError,
  Phase.WaitingForStats,
  Phase.PreEndOfGame,
  Phase.EndOfGame,
]);

/**
 * Whether the session is of a later match than the state. Between the two the client has been in the lobby, and could
 * not be heard. Matches have no id before the end of champion select.
 */
export function isOfNextMatch(
  { flowPhase, matchId }: LcuState,
  { phase, gameData: { gameId } }: LcuFlowSession,
): boolean {
  if (!PHASES_FROM_A_GAME_ON.has(flowPhase) || phase === Phase.None || phase === Phase.Lobby) return false;
  return gameId && matchId ? gameId !== matchId : PHASES_BEFORE_A_GAME.includes(phase);
}

/** The state in the lobby after a match. */
export function backInLobby(state: LcuState): LcuState {
  return { ...state, ...noMatch(), flowPhase: Phase.Lobby };
}

/** The state after a gameflow session: the given one itself when the session is refused. */
export async function processFlowSession(
  state: LcuState,
  session: LcuFlowSession,
  user: Pick<ObservedSummoner, 'connect'>,
): Promise<LcuState> {
  const { queue } = session.gameData;
  if (!isValidData(state, session)) {
    logger.warn('invalid data for the current state', summarizeState(state), { phase: session.phase, queue });
    return state;
  }
  const next = deepCopy(state);
  await user.connect(next);
  next.flowPhase = session.phase;
  next.queueInfo = { ...queue };
  next.queueType = mapQueueIdToQueueType(queue.id, queue.gameMode, logger);
  next.isGameSupported = isSupportedLOLQueue(queue) || isSupportedTFTQueue(queue);
  if (next.isGameSupported) return { ...next, ...changesOfPhase(next, session) };
  logger.warn('unsupported queue ', queue);
  return next;
}

function isValidData({ queueInfo, flowPhase }: LcuState, { phase, gameData }: LcuFlowSession): boolean {
  const { queue } = gameData;
  return (
    // The client has left the match without its end, or champion select. Refused, these would leave the state in it.
    isInMenus(phase) ||
    !queueInfo ||
    queueInfo.id === queue.id ||
    queue.unknownQueueSetToDefault ||
    !PHASES_OF_A_MATCH.has(flowPhase)
  );
}

function changesOfPhase(state: LcuState, { phase, gameData }: LcuFlowSession): Partial<LcuState> {
  switch (phase) {
    case Phase.None:
    case Phase.Lobby:
    case Phase.Matchmaking:
      return noMatch();
    case Phase.GameStart:
      return { matchId: gameData.gameId };
    case Phase.InProgress:
      return {
        ...teamsInGame(state, gameData),
        matchId: gameData.gameId,
        phase: LiveCompanionGamePhase.LIVE,
      };
    case Phase.WaitingForStats:
    case Phase.PreEndOfGame:
    case Phase.EndOfGame:
      // A client that crashed and comes back only now has not named the match before.
      return { matchId: state.matchId ?? gameData.gameId, phase: LiveCompanionGamePhase.END_OF_GAME };
    default:
      return {};
  }
}

function noMatch() {
  return {
    bans: { allies: [], enemies: [] },
    allies: [],
    enemies: [],
    benchChampions: undefined,
    matchId: null,
    phase: LiveCompanionGamePhase.INITIAL,
  };
}

function teamsInGame(
  state: LcuState,
  { gameId, teamOne, teamTwo, playerChampionSelections }: LcuFlowSession['gameData'],
): Partial<LcuState> {
  // The client repeats itself during a match. By then the game has told more of the players.
  const isCompleted = state.allies.some(({ selectedChampionSlug }) => selectedChampionSlug);
  if (isCompleted && state.matchId === gameId) return {};
  // Arena's pairs are told by nobody, so all are one team.
  const { allies, enemies } = isArena(state.queueType)
    ? { allies: [...teamOne, ...teamTwo], enemies: null }
    : getPlayerTeam(teamOne, teamTwo, state.observableSummoner, state.allies);
  const map = (team: LcuFlowPlayer[], known: LcuTeamMember[]) =>
    team.length > 0 ? mapTeamOnLivePhase(team, known, playerChampionSelections, state.queueType) : known;
  return { allies: map(allies, state.allies), enemies: enemies ? map(enemies, state.enemies) : [] };
}
