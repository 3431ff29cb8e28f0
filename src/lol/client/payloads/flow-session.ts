import { isStrEnumValue, validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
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
  const type = typeOfQueue(queue, logger);
  const asReceived = { id, type: queue.type, gameMode };
  if (!isStrEnumValue(QueueGameMode, gameMode)) {
    logger.warn('Unknown LCU gameMode - using CLASSIC NORMAL_DRAFT as fallback', asReceived);
    return { ...FALLBACK_QUEUES.LOL_NORMAL_DRAFT, gameMode: QueueGameMode.CLASSIC };
  }
  if (type) return { id, type, gameMode, unknownQueueSetToDefault: false };
  const fallback = gameMode === QueueGameMode.TFT ? 'TFT_NORMAL' : 'LOL_NORMAL_DRAFT';
  logger.warn(`Unknown LCU queue type - using ${fallback} as fallback`, asReceived);
  return { ...FALLBACK_QUEUES[fallback], gameMode };
}

/** Queues whose type has been seen to be another one, or is not known. */
const TYPES_BY_ID = new Map<number, QueueType>([
  [QueueId.LOL_CLASH, QueueType.CLASH],
  [QueueId.LOL_ARAM_CLASH, QueueType.ARAM_CLASH],
  [QueueId.LOL_PRACTICE_TOOL, QueueType.PRACTICE_GAME],
  [QueueId.LOL_ARAM_MAYHEM_CUSTOM, QueueType.KIWI],
  [QueueId.LOL_ARENA_2, QueueType.ARENA],
]);

function typeOfQueue(queue: RawQueue, logger: Logger): QueueType | null {
  if (queue.id === QueueId.LOL_CLASH) logger.info('CLASH game detected', queue);
  const ofId = TYPES_BY_ID.get(queue.id);
  if (ofId) return ofId;
  // Never served as an ordinary match.
  if (UNSUPPORTED_GAME_MODES.includes(queue.gameMode)) return QueueType.LEAGUE_CLASSIC;
  if (!queue.type || queue.type === 'NONE') return QueueType.PRACTICE_GAME;
  return validateStrEnumValue(QueueType, queue.type.toUpperCase());
}
