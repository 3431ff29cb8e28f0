/*
 * Turns a game flow session that has passed its schema into the app's form. Phase and game id are
 * copied, champion selections go through the champion select reader, and players keep just the
 * known fields they came with. The queue takes the most care: its game mode is settled first, then
 * whether the app serves it, and only then its type. A queue that fails one of the first two
 * checks is swapped for a fallback, logged as a warning and marked by unknownQueueSetToDefault.
 */
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { Logger } from '@corvantile/framework/log-levels';
import { TeamMatePosition } from '@corvantile/game-lol/client/champ-select';
import type {
  LcuChampionSelection,
  LcuFlowPlayer,
  LcuFlowSession,
  LcuQueueInfo,
} from '@corvantile/game-lol/client/payloads';
import {
  QueueGameMode,
  QueueId,
  QueueType,
  UNSUPPORTED_GAME_MODES,
} from '@corvantile/game-lol/client/queue-ids';
import { isSupportedLOLQueue, isSupportedTFTQueue } from '@corvantile/game-lol/client/queues';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { normalizePlayerChampionSelection } from './champ-select-session';

interface RawQueue {
  id: number;
  type?: string;
  gameMode?: string;
}

interface RawPlayer extends Pick<LcuFlowPlayer, 'summonerId' | 'summonerInternalName' | 'gameCustomization'> {
  championId?: unknown;
  summonerName?: string;
  selectedPosition?: string | null;
}

/** What `GameFlowSessionSchema` lets through. */
export interface RawFlowSession {
  phase: LcuFlowSessionPhase;
  gameData: {
    gameId: number;
    playerChampionSelections: LcuChampionSelection[];
    queue: RawQueue;
    teamOne: RawPlayer[];
    teamTwo: RawPlayer[];
  };
}

const FALLBACK_QUEUES = {
  TFT_NORMAL: { id: QueueId.TFT_NORMAL, type: QueueType.NORMAL_TFT, unknownQueueSetToDefault: true },
  LOL_NORMAL_DRAFT: { id: QueueId.LOL_NORMAL_DRAFT, type: QueueType.NORMAL, unknownQueueSetToDefault: true },
};

export function normalizeFlowSession({ phase, gameData }: RawFlowSession, logger: Logger): LcuFlowSession {
  return {
    phase,
    gameData: {
      gameId: gameData.gameId,
      playerChampionSelections: gameData.playerChampionSelections.map(normalizePlayerChampionSelection),
      teamOne: gameData.teamOne.map(normalizePlayer),
      teamTwo: gameData.teamTwo.map(normalizePlayer),
      queue: normalizeQueue(gameData.queue, logger),
    },
  };
}

/** Leaves out what is missing: a member that is there but undefined would make equal states differ. */
function normalizePlayer(player: RawPlayer): LcuFlowPlayer {
  // The schema does not describe championId, so it is turned into a number here: the text "7"
  // becomes 7.
  const { summonerId, championId, summonerInternalName, gameCustomization, selectedPosition, summonerName } =
    player;
  return {
    ...(summonerId !== undefined && { summonerId }),
    ...(championId !== undefined && { championId: Number(championId) }),
    ...(summonerInternalName !== undefined && { summonerInternalName }),
    ...(gameCustomization && { gameCustomization }),
    ...(isStrEnumValue(TeamMatePosition, selectedPosition) && { selectedPosition }),
    ...(summonerName !== undefined && { gameName: summonerName }),
  };
}

/** The game gets new modes every few patches. One that the app does not know is served as an ordinary match. */
function normalizeQueue(queue: RawQueue, logger: Logger): LcuQueueInfo {
  const { id, gameMode } = queue;
  const asReceived = { id, type: queue.type, gameMode };
  // A missing mode does not end here, because the schema has already set it to CLASSIC. For an
  // unknown one the id and type are given up too: 700 with mode NEW comes out as 400, NORMAL,
  // CLASSIC.
  if (!isStrEnumValue(QueueGameMode, gameMode)) {
    logger.warn('Unknown LCU gameMode - using CLASSIC NORMAL_DRAFT as fallback', asReceived);
    return { ...FALLBACK_QUEUES.LOL_NORMAL_DRAFT, gameMode: QueueGameMode.CLASSIC };
  }
  // Any one of the three is enough for the queue to keep its own id. The first lets through modes
  // that have no supported queue, which would otherwise be reported as unknown.
  if (UNNAMED_OR_UNSERVED.includes(gameMode) || isSupportedLOLQueue(queue) || isSupportedTFTQueue(queue))
    return { id, type: typeOfQueue(queue, logger), gameMode, unknownQueueSetToDefault: false };
  const fallback = gameMode === QueueGameMode.TFT ? 'TFT_NORMAL' : 'LOL_NORMAL_DRAFT';
  logger.warn(`Unknown LCU queue type - using ${fallback} as fallback`, asReceived);
  // The mode is a known one at this point and is kept; only id and type are replaced. Queue 77 in
  // TFT becomes 1090 with NORMAL_TFT, still in TFT.
  return { ...FALLBACK_QUEUES[fallback], gameMode };
}

/**
 * Typed as unknown so that includes accepts whatever mode the caller holds.
 */
const UNNAMED_OR_UNSERVED: readonly unknown[] = [QueueGameMode.NONE, ...UNSUPPORTED_GAME_MODES];

/** Queues whose type has been seen to be another one. */
const TYPES_BY_ID = new Map<number, QueueType>([
  [QueueId.LOL_CLASH, QueueType.CLASH],
  [QueueId.LOL_ARAM_CLASH, QueueType.ARAM_CLASH],
  [QueueId.LOL_PRACTICE_TOOL, QueueType.PRACTICE_GAME],
]);

/**
 * The order is the precedence: the id beats the type sent, and the type sent beats the game mode.
 * So 700 with type NEW is CLASH, while 3270 with type NEW in KIWI falls to its mode and is KIWI.
 */
function typeOfQueue({ id, type, gameMode }: RawQueue, logger: Logger): QueueType {
  if (id === QueueId.LOL_CLASH) logger.info('CLASH game detected', { id, type, gameMode });
  const ofId = TYPES_BY_ID.get(id);
  if (ofId) return ofId;
  // Compared before upper-casing, so a lower-case "none" goes on to the candidates and ends as
  // NORMAL for queue 77 in ARAM.
  if (!type || type === 'NONE') return QueueType.PRACTICE_GAME;
  // Most modes of their own go by the same name as their type.
  const candidates = [type.toUpperCase(), gameMode];
  return candidates.find((text) => isStrEnumValue(QueueType, text)) ?? QueueType.NORMAL;
}
