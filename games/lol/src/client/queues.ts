/*
 * Sorts the client's queues: which type a queue counts as, whether the app serves it, and which
 * traits its type has. Two tables carry this, one from queue number to type and one from game mode
 * to a number that stands for it. A number with a type of its own goes first, and the mode is
 * asked only for numbers without one. Being served and having a type are separate answers, so a
 * type from `mapQueueIdToQueueType` does not mean that `getServedQueueId` accepts the queue. The
 * small checks at the end take either the queue's info or the type found before, and answer false
 * for null.
 */
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Logger } from '@corvantile/framework/log-levels';
import {
  isLolQueueSupported,
  isTftQueueSupported,
  QueueGameMode,
  QueueId,
  UNSUPPORTED_GAME_MODES,
} from './queue-ids';

type QueueInfo = Nullable<{ id: number; gameMode?: string }>;

/**
 * Typed as plain numbers so that `includes` accepts whatever number the client sends.
 */
export const PracticeGameQueueIds: readonly number[] = [
  QueueId.PRACTICE_GAME,
  QueueId.LOL_NORMAL_BLIND_PRACTICE,
  QueueId.LOL_NORMAL_DRAFT_PRACTICE,
  QueueId.LOL_ARAM_BLIND_PRACTICE,
  QueueId.LOL_PRACTICE_TOOL,
  QueueId.LOL_ARAM_MAYHEM_CUSTOM,
];

/** Custom games, whose map only the mode tells. */
const CUSTOM_QUEUE_IDS: readonly number[] = [0, QueueId.PRACTICE_GAME, QueueId.LOL_PRACTICE_TOOL];

/**
 * A type that is not listed, such as ARAM, Arena or a TFT one, gets no highlighting.
 */
export const HighlightDescriptiveTextSupportedQueueTypes: readonly GameQueueType[] = [
  GameQueueType.CLASH,
  GameQueueType.SWIFTPLAY,
  GameQueueType.QUICK_PLAY,
  GameQueueType.BRAWL,
  GameQueueType.NORMAL_BLIND,
  GameQueueType.RANKED_FLEX,
  GameQueueType.NORMAL_DRAFT,
  GameQueueType.RANKED_SOLO,
  GameQueueType.CO_OP_VS_BOT,
  GameQueueType.OTHER,
];

/**
 * Each row is a type followed by its queue numbers. A type may have several rows, as
 * `NORMAL_DRAFT` does, but a number belongs in one only: in the map built from this, a later row
 * would silently replace an earlier one.
 */
const IDS_OF_TYPE: readonly (readonly [GameQueueType, ...QueueId[]])[] = [
  [GameQueueType.RANKED_FLEX, QueueId.LOL_RANKED_FLEX_SR],
  [GameQueueType.RANKED_SOLO, QueueId.LOL_RANKED_SOLO_5x5],
  [GameQueueType.NIGHTMARE_BOT, QueueId.LOL_DOOM_BOTS, QueueId.LOL_DOOM_BOTS_VEIGAR_CURSE],
  [GameQueueType.ARAM_MAYHEM, QueueId.LOL_ARAM_MAYHEM, QueueId.LOL_ARAM_MAYHEM_CUSTOM],
  [
    GameQueueType.NORMAL_DRAFT,
    QueueId.LOL_NORMAL_DRAFT,
    QueueId.LOL_NORMAL_DRAFT_PRACTICE,
    QueueId.LOL_CUSTOM_DRAFT,
  ],
  [GameQueueType.NORMAL_DRAFT, QueueId.LOL_URF, QueueId.LOL_SWARM],
  [GameQueueType.NORMAL_BLIND, QueueId.LOL_NORMAL_BLIND, QueueId.LOL_NORMAL_BLIND_PRACTICE],
  [
    GameQueueType.ARAM,
    QueueId.LOL_ARAM_UNRANKED_5x5,
    QueueId.LOL_ARAM_CLASH,
    QueueId.LOL_ARAM_BLIND_PRACTICE,
  ],
  [GameQueueType.QUICK_PLAY, QueueId.LOL_QUICK_PLAY],
  [GameQueueType.SWIFTPLAY, QueueId.LOL_SWIFTPLAY],
  [GameQueueType.BRAWL, QueueId.LOL_BRAWL],
  [GameQueueType.CLASH, QueueId.LOL_CLASH],
  [
    GameQueueType.CO_OP_VS_BOT,
    QueueId.LOL_PRACTICE_VS_BOTS_INTRO,
    QueueId.LOL_PRACTICE_VS_BOTS_BEGINNER,
    QueueId.LOL_PRACTICE_VS_BOTS_INTERMEDIATE,
  ],
  [GameQueueType.ARENA, QueueId.LOL_ARENA, QueueId.LOL_ARENA_2, QueueId.LOL_ARENA_3v3],
  [GameQueueType.NEXUS_BLITZ, QueueId.LOL_NEXUS_BLITZ],
  [GameQueueType.ARURF, QueueId.LOL_ARURF],
  [GameQueueType.NORMAL_TFT, QueueId.TFT_NORMAL, QueueId.TFT_NORMAL_2, QueueId.TFT_TOCKERS_TRIALS],
  [GameQueueType.RANKED_TFT, QueueId.TFT_RANKED],
  [GameQueueType.RANKED_TFT_TURBO, QueueId.TFT_RANKED_TURBO],
  [GameQueueType.RANKED_TFT_PAIRS, QueueId.TFT_RANKED_PAIRS],
  [GameQueueType.RANKED_TFT_DOUBLE_UP, QueueId.TFT_RANKED_DOUBLE_UP],
  [GameQueueType.TFT_SOUL_BRAWL, QueueId.TFT_SOUL_BRAWL],
  [
    GameQueueType.TFT_CHONCC,
    QueueId.TFT_CHONCC,
    QueueId.TFT_CHONCC_OR_TREAT,
    QueueId.TFT_CHONCC_OR_TREAT_PBE,
  ],
  [GameQueueType.TFT_FIVE_YEAR_ANNIVERSARY, QueueId.TFT_FIVE_YEAR_ANNIVERSARY],
  [GameQueueType.TFT_SET_REVIVAL, QueueId.TFT_SET_REVIVAL],
];

/**
 * Turns the rows around, so that a row of one type and three numbers becomes three entries. The
 * key type admits null and undefined, which lets a failed mode lookup be passed straight in and
 * find nothing.
 */
const TYPE_OF_ID = new Map<Nullable<number>, GameQueueType>(
  IDS_OF_TYPE.flatMap(([type, ...ids]) => ids.map((id) => [id, type] as const)),
);

/** Queues come back under new numbers, while their modes stay. */
const ID_OF_MODE = new Map<Nullable<string>, QueueId>([
  [QueueGameMode.ARAM, QueueId.LOL_ARAM_UNRANKED_5x5],
  [QueueGameMode.KIWI, QueueId.LOL_ARAM_MAYHEM],
  [QueueGameMode.ARENA, QueueId.LOL_ARENA],
  [QueueGameMode.URF, QueueId.LOL_URF],
  [QueueGameMode.SWIFTPLAY, QueueId.LOL_SWIFTPLAY],
  [QueueGameMode.BRAWL, QueueId.LOL_BRAWL],
  [QueueGameMode.NEXUS_BLITZ, QueueId.LOL_NEXUS_BLITZ],
]);

/** The number under which the app knows such a match, whatever the client's is. Null for one that is not served. */
export function getServedQueueId(queueInfo: QueueInfo): number | null {
  // TFT is ruled out by its mode, before its number is looked at.
  if (!queueInfo || queueInfo.gameMode === QueueGameMode.TFT) return null;
  const { id, gameMode } = queueInfo;
  // Stands before the lookups, so a mode that is not supported is refused even under a served
  // number.
  if (UNSUPPORTED_GAME_MODES.includes(gameMode)) return null;
  // The mode counts only for a number without a type. `PRACTICE_GAME` has no row, so a custom game
  // in ARAM mode goes on as `LOL_ARAM_UNRANKED_5x5`.
  const idOfMode = TYPE_OF_ID.has(id) ? undefined : ID_OF_MODE.get(gameMode);
  // A number found through the mode is returned without the support check; the client's own number
  // has to pass it.
  return idOfMode ?? (isLolQueueSupported(id) ? id : null);
}

/** The game gets new queues often, so where the mode doesn't tell either, it counts as its game's ordinary one. */
export function mapQueueIdToQueueType(
  queueId: number,
  gameMode: Nullable<string>,
  logger: Pick<Logger, 'warn'>,
): GameQueueType {
  // Each number in `ID_OF_MODE` has a row above, so a mode listed there leads to a type. Keep that
  // true when adding a mode.
  const known = TYPE_OF_ID.get(queueId) ?? TYPE_OF_ID.get(ID_OF_MODE.get(gameMode));
  if (known) return known;
  // Comes after the mode lookup, so a custom ARAM game is ARAM and not `OTHER`, and before the
  // warning, because these numbers are expected.
  if (CUSTOM_QUEUE_IDS.includes(queueId)) return GameQueueType.OTHER;
  const fallback = gameMode === QueueGameMode.TFT ? GameQueueType.NORMAL_TFT : GameQueueType.NORMAL_DRAFT;
  logger.warn(`Unknown LCU queueId, using ${fallback} as fallback `, { queueId });
  return fallback;
}

/**
 * Compared with null and not by truthiness, because 0 is a number too.
 */
export function isSupportedLOLQueue(queueInfo: QueueInfo): boolean {
  return getServedQueueId(queueInfo) !== null;
}

/**
 * Goes by the number alone, with no help from the mode.
 */
export function isSupportedTFTQueue(queueInfo: QueueInfo): boolean {
  return !!queueInfo && isTftQueueSupported(queueInfo.id);
}

export function isPracticeGame(queueInfo: QueueInfo): boolean {
  return !!queueInfo && PracticeGameQueueIds.includes(queueInfo.id);
}

/** The modes in which the client assigns no positions. */
export function isBlindOrCustomMode(queueType: Nullable<GameQueueType>): boolean {
  // `OTHER` is what custom games get when their mode has no entry.
  const { OTHER, NORMAL_BLIND, CO_OP_VS_BOT } = GameQueueType;
  return queueType === OTHER || queueType === NORMAL_BLIND || queueType === CO_OP_VS_BOT;
}

/**
 * Mayhem counts as ARAM here, so `defineRole` gives no roles in either.
 */
export function isAram(queueType: Nullable<GameQueueType>): boolean {
  return queueType === GameQueueType.ARAM || queueType === GameQueueType.ARAM_MAYHEM;
}

export function isArena(queueType: Nullable<GameQueueType>): boolean {
  return queueType === GameQueueType.ARENA;
}

export function isNexusBlitz(queueType: Nullable<GameQueueType>): boolean {
  return queueType === GameQueueType.NEXUS_BLITZ;
}

export function shouldProcessHighlightDescriptiveText(queueType: Nullable<GameQueueType>): boolean {
  return !!queueType && HighlightDescriptiveTextSupportedQueueTypes.includes(queueType);
}
