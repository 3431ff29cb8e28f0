import { LiveCompanionGamePhase as GamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import { isDef, isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { Logger } from '@corvantile/framework/log-levels';
import type { LcuObservableSummoner, LcuState } from '@corvantile/game-lol/client/lcu-state';
import {
  isTftQueueSupported,
  QueueGameMode,
  QueueId,
  QueueType,
} from '@corvantile/game-lol/client/queue-ids';
import { mapQueueIdToQueueType } from '@corvantile/game-lol/client/queues';
import { readRiotRegion, RiotRegion } from '@corvantile/game-lol/client/riot-region';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { NO_KNOWN_QUEUE } from './own-source/session-source';
import { extractTftGepSourceSnapshotItems, parseProviderValue, type TftGepSourceItem } from './provider';

/** The session as the provider tells it. */
export interface Session {
  state: LcuState;
  gameVersion: string | null;
  /** The match from which the player has gone back to the menus, and to which he may return. */
  leftMatchId: number | null;
}

/** The client has no name for the type of Soul Brawl. */
export const TFT_QUEUE_TYPES: ReadonlyMap<number, QueueType> = new Map([
  [QueueId.TFT_NORMAL, QueueType.NORMAL_TFT],
  [QueueId.TFT_NORMAL_2, QueueType.NORMAL_TFT],
  [QueueId.TFT_RANKED, QueueType.RANKED_TFT],
  [QueueId.TFT_RANKED_TURBO, QueueType.RANKED_TFT_TURBO],
  [QueueId.TFT_RANKED_PAIRS, QueueType.RANKED_TFT_PAIRS],
  [QueueId.TFT_RANKED_DOUBLE_UP, QueueType.RANKED_TFT_DOUBLE_UP],
  [QueueId.TFT_CHONCC, QueueType.CHONCC_TREASURE_TFT],
  [QueueId.TFT_CHONCC_OR_TREAT, QueueType.CHONCC_TREASURE_TFT],
  [QueueId.TFT_CHONCC_OR_TREAT_PBE, QueueType.CHONCC_TREASURE_TFT],
  [QueueId.TFT_TOCKERS_TRIALS, QueueType.TOCKERS_TRIALS_TFT],
  [QueueId.TFT_FIVE_YEAR_ANNIVERSARY, QueueType.FIVE_YEAR_ANNIVERSARY_TFT],
  [QueueId.TFT_SET_REVIVAL, QueueType.TFT_SET_REVIVAL],
]);

/** The provider's words for a phase, where they are not the client's. */
const PROVIDER_PHASES = new Map<unknown, Phase>([
  ['Loading', Phase.InProgress],
  ['Ingame', Phase.InProgress],
  ['End_of_game', Phase.EndOfGame],
]);

const PHASE_OF_QUEUE_STATUS = new Map<unknown, Phase>([
  ['finding_match', Phase.Matchmaking],
  ['match_found', Phase.ReadyCheck],
  ['match_accepted', Phase.ReadyCheck],
  ['none', Phase.Lobby],
]);

/** The queue's status falls back to "none" once a match has begun, which is no return to the lobby. */
const QUEUE_PHASES: readonly unknown[] = [Phase.Lobby, Phase.Matchmaking, Phase.ReadyCheck];

/** A list of items on its way into the session. */
interface Batch extends Session {
  readonly before: LcuState;
  readonly logger: Pick<Logger, 'warn'>;
}

type Rule = (batch: Batch, parsed: unknown, item: TftGepSourceItem) => void;

const RULES = new Map<string, Rule>([
  ['game_flow/phase', applyFlowPhase],
  ['game_info/queue_status', applyQueueStatus],
  ['lobby_info/queueId', applyQueue],
  ['game_log/queueId', applyLoggedQueue],
  ['game_info/selected_gamemode', applyGameMode],
  ['game_info/game_version', applyVersion],
  ['summoner_info/player_info', applyRiotId],
  ['lobby_info/player_info', applyRiotId],
  ['summoner_info/region', applyRegion],
  ['summoner_info/platform_id', applyRegion],
  ['summoner_info/web_region', applyRegion],
]);

const nameOf = ({ feature, key }: TftGepSourceItem) => `${feature}/${key}`;
const isPhaseItem = (item: TftGepSourceItem) => nameOf(item) === 'game_flow/phase';
const isMatchIdItem = (item: TftGepSourceItem) => nameOf(item) === 'match_info/match_id';
export const isMatchStateItem = (item: TftGepSourceItem) => nameOf(item) === 'match_info/match_state';
export const isTftSessionItem = (item: TftGepSourceItem) => RULES.has(nameOf(item)) || isMatchIdItem(item);

/** The phase comes first, since the queue's status counts by it, and between matches the id is the last match's. */
export function sessionItemsOfSnapshot(snapshot: unknown): TftGepSourceItem[] {
  const items = extractTftGepSourceSnapshotItems(snapshot);
  const phaseItem = items.find(isPhaseItem);
  if (!phaseItem) return items;
  const phase = parseProviderValue(phaseItem.value);
  const isInMenus = phase === Phase.None || QUEUE_PHASES.includes(phase);
  return [phaseItem, ...items.filter((item) => !isPhaseItem(item) && !(isInMenus && isMatchIdItem(item)))];
}

/** The session after these items. Each sees what the ones before it did. */
export function applySessionItems(
  { state: before, ...rest }: Session,
  items: readonly TftGepSourceItem[],
  logger: Pick<Logger, 'warn'>,
): Session {
  const state = { ...before };
  const batch: Batch = { state, ...rest, before, logger };
  for (const item of items) RULES.get(nameOf(item))?.(batch, parseProviderValue(item.value), item);

  const matchId = toNumber(parseProviderValue(items.find(isMatchIdItem)?.value));
  if (Number.isSafeInteger(matchId) && matchId > 0) state.matchId = matchId;
  return {
    state: withMatchState(state, items.find(isMatchStateItem)?.value),
    gameVersion: batch.gameVersion,
    leftMatchId: batch.leftMatchId,
  };
}

/** A match that is in progress has finished loading. No other match state takes that back. */
export function withMatchState(state: LcuState, matchState: unknown): LcuState {
  const parsed = parseProviderValue(matchState);
  const isInProgress = parsed === true || (isPlainRecord(parsed) && parsed.in_progress === true);
  return isInProgress && state.flowPhase === Phase.InProgress ? { ...state, phase: GamePhase.LIVE } : state;
}

export function withCommandLine(state: LcuState, commandLine: string | undefined): LcuState {
  const matchId = Number(/-GameId=(\d+)/i.exec(commandLine ?? '')?.[1]);
  return Number.isSafeInteger(matchId) ? { ...state, matchId } : state;
}

/** In a queue that the app does not know at all, the session shows as idle until a known one is chosen. */
export function toPublishedState(state: LcuState): LcuState {
  const isQueueUnknown = state.queueInfo === null && state.isGameSupported === false;
  return isQueueUnknown ? { ...state, flowPhase: Phase.None, phase: null } : state;
}

function applyFlowPhase(batch: Batch, value: unknown): void {
  const flowPhase = isStrEnumValue(Phase, value) ? value : PROVIDER_PHASES.get(value);
  if (!flowPhase) return;
  const { state } = batch;
  const hasEnteredLobby = flowPhase === Phase.Lobby && flowPhase !== state.flowPhase;
  const isMatchOver = state.flowPhase === Phase.EndOfGame;
  state.flowPhase = flowPhase;
  state.phase = gamePhaseOf(value, batch.before);
  if (flowPhase === Phase.Matchmaking) batch.leftMatchId = state.matchId = null;
  if (hasEnteredLobby || flowPhase === Phase.None) {
    batch.leftMatchId = isMatchOver ? null : (state.matchId ?? batch.leftMatchId);
    state.matchId = null;
  }
  // The provider names an id only once, and a new match begins with its loading.
  if (value === 'Ingame') state.matchId ??= batch.leftMatchId;
}

function gamePhaseOf(value: unknown, before: LcuState): GamePhase | null {
  switch (value) {
    case 'Ingame':
      return GamePhase.LIVE;
    case 'Loading':
      return GamePhase.LOADING_SCREEN;
    case Phase.InProgress:
      return before.flowPhase === Phase.InProgress ? before.phase : GamePhase.LOADING_SCREEN;
    case Phase.GameStart:
    case Phase.Reconnect:
      return before.phase;
    default:
      return null;
  }
}

function applyQueueStatus(batch: Batch, value: unknown): void {
  if (isPlainRecord(value) && QUEUE_PHASES.includes(batch.state.flowPhase))
    applyFlowPhase(batch, PHASE_OF_QUEUE_STATUS.get(value.status));
}

function applyGameMode(batch: Batch, value: unknown, item: TftGepSourceItem): void {
  applyQueue(batch, isPlainRecord(value) ? value.queue_id : value, item);
}

function applyQueue({ state, logger }: Batch, value: unknown, item: TftGepSourceItem): void {
  // Emptied, as happens in mid-match, it says nothing of the queue.
  if (!isDef(value) || value === '') return;
  const id = toNumber(value);
  if (isKnownQueue(id)) return setQueue(state, id, isTftQueueSupported(id), logger);
  logger.warn('Unknown TFT queueId, session is not supported', item);
  Object.assign(state, { queueInfo: null, queueType: null, isGameSupported: false });
}

/** Nearly each set brings a mode of its own. In TFT's log it can be no other game's, and counts as a normal match. */
function applyLoggedQueue({ state, logger }: Batch, value: unknown): void {
  if (value === NO_KNOWN_QUEUE)
    return void Object.assign(state, { queueInfo: null, queueType: null, isGameSupported: null });
  const id = toNumber(value);
  setQueue(state, id, isTftQueueSupported(id) || !isKnownQueue(id), logger);
}

function isKnownQueue(id: number): boolean {
  return Object.values<number>(QueueId).includes(id);
}

function setQueue(state: LcuState, id: number, isSupported: boolean, logger: Pick<Logger, 'warn'>): void {
  const unknownQueueSetToDefault = !isKnownQueue(id);
  const type = unknownQueueSetToDefault ? QueueType.NORMAL_TFT : (TFT_QUEUE_TYPES.get(id) ?? null);
  state.queueInfo = { id, type, gameMode: QueueGameMode.TFT, unknownQueueSetToDefault };
  state.queueType = mapQueueIdToQueueType(id, QueueGameMode.TFT, logger);
  state.isGameSupported = isSupported;
}

function applyVersion(batch: Batch, value: unknown): void {
  if (typeof value === 'string') batch.gameVersion = value;
}

function applyRiotId({ state }: Batch, value: unknown): void {
  // It may come as JSON text inside JSON text.
  const player = parseProviderValue(value);
  if (!isPlainRecord(player)) return;
  const [gameName, tagLine] = [player.gameName ?? player.game_name, player.tagLine ?? player.tag_line];
  if (typeof gameName === 'string' && typeof tagLine === 'string')
    updateSummoner(state, { riotId: `${gameName}#${tagLine}` });
}

function applyRegion({ state }: Batch, value: unknown): void {
  if (typeof value !== 'string') return;
  const region = readRiotRegion(value);
  // An account of the test server also reports the region that hosts it.
  if (region && state.observableSummoner?.region !== 'PBE')
    updateSummoner(state, { region, riotRegion: RiotRegion[region] });
}

function updateSummoner(state: LcuState, change: Partial<LcuObservableSummoner>): void {
  const unknown = { summonerId: null, riotId: null, region: null, riotRegion: null };
  state.observableSummoner = { ...(state.observableSummoner ?? unknown), ...change };
}

/** Unlike `Number`, makes nothing of null, a boolean or the empty text. */
function toNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  return typeof value === 'string' && value.trim() ? Number(value) : NaN;
}
