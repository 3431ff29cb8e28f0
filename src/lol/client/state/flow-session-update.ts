import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isInMenus } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, type LcuTeamMember, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import type { LcuFlowPlayer, LcuFlowSession, LcuQueueInfo } from '@corvantile/game-lol/client/payloads';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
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
import { nameUser } from './player-names';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** A match keeps its queue: in these phases, a session of another queue is refused. */
const PHASES_OF_A_MATCH = new Set<Phase | null>([
  Phase.ChampSelect,
  Phase.GameStart,
  Phase.InProgress,
  Phase.WaitingForStats,
]);

/** The queue that the client tells before it names one, and in some custom games for good. */
const NO_QUEUE_ID = QueueId.PRACTICE_GAME;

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
 * Whether the client must have been in the lobby between this state and this session, though nothing was heard of it.
 */
export function hasMissedLobby(
  { flowPhase, matchId, queueInfo }: LcuState,
  { phase, gameData: { gameId, queue } }: LcuFlowSession,
): boolean {
  if (!flowPhase || flowPhase === Phase.None || flowPhase === Phase.Lobby) return false;
  if (isSupportedLOLQueue(queueInfo) && !isSupportedLOLQueue(queue)) return !(gameId && gameId === matchId);
  if (!PHASES_FROM_A_GAME_ON.has(flowPhase) || phase === Phase.None || phase === Phase.Lobby) return false;
  // Matches have no id before the end of champion select.
  return gameId && matchId ? gameId !== matchId : PHASES_BEFORE_A_GAME.includes(phase);
}

/** Whether the client, when asked, has told of the game before its socket could tell of the loading screen. */
export function isOvertaken({ flowPhase, matchId }: LcuState, { phase, gameData }: LcuFlowSession): boolean {
  return flowPhase === Phase.InProgress && phase === Phase.GameStart && gameData.gameId === matchId;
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
  /** The last session's phase, if it was heard. The state may already know of a champion select that came after it. */
  toldPhase: Phase | null,
): Promise<LcuState> {
  const isInMatch = PHASES_OF_A_MATCH.has(toldPhase) && !isInMenus(session.phase);
  const isNamed = session.gameData.queue.id !== NO_QUEUE_ID;
  const queue = isInMatch && !isNamed && state.queueInfo ? state.queueInfo : session.gameData.queue;
  if (isInMatch && isStray(state, session.phase, queue)) {
    logger.warn('invalid data for the current state', summarizeState(state), { phase: session.phase, queue });
    return state;
  }
  const next = deepCopy(state);
  await user.connect(next);
  next.flowPhase = session.phase;
  next.queueInfo = { ...queue };
  next.queueType = mapQueueIdToQueueType(queue.id, queue.gameMode, logger);
  next.isGameSupported = isSupportedLOLQueue(queue) || isSupportedTFTQueue(queue);
  if (next.isGameSupported) return nameUser({ ...next, ...changesOfPhase(next, session) });
  logger.warn('unsupported queue ', queue);
  return next;
}

/** A champion select in another queue is not refused: a new match has begun, of whose lobby nothing was heard. */
function isStray({ queueInfo }: LcuState, phase: Phase, queue: LcuQueueInfo): boolean {
  if (!queueInfo || queueInfo.id === NO_QUEUE_ID || phase === Phase.ChampSelect) return false;
  return queueInfo.id !== queue.id && !queue.unknownQueueSetToDefault;
}

function changesOfPhase(state: LcuState, { phase, gameData }: LcuFlowSession): Partial<LcuState> {
  switch (phase) {
    case Phase.None:
    case Phase.Lobby:
    case Phase.Matchmaking:
    // When it follows a champion select, somebody has left that.
    case Phase.ReadyCheck:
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
      // A client that crashed, and is back only now, has not told the match's id before.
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
  // The client repeats the session during a match. By then the state has more of the players, from the game itself.
  const isCompleted = state.allies.some(({ selectedChampionSlug }) => selectedChampionSlug);
  if (isCompleted && state.matchId === gameId) return {};
  // Nobody tells who plays as a pair in Arena, so all are one team.
  const { allies, enemies } = isArena(state.queueType)
    ? { allies: [...teamOne, ...teamTwo], enemies: null }
    : getPlayerTeam(teamOne, teamTwo, state.observableSummoner, state.allies);
  const map = (team: LcuFlowPlayer[], known: LcuTeamMember[]) =>
    team.length > 0 ? mapTeamOnLivePhase(team, known, playerChampionSelections, state.queueType) : known;
  return { allies: map(allies, state.allies), enemies: enemies ? map(enemies, state.enemies) : [] };
}
