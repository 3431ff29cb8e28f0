import { isMatchRunning, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { isInMenus, isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import {
  isGameStared,
  type LcuState,
  resetState,
  summarizeState,
} from '@corvantile/game-lol/client/lcu-state';
import { type LiveTeamsData, riotIdOfUser } from '@corvantile/game-lol/client/live-players';
import type {
  LcuChampSelectSession,
  LcuCurrentSummoner,
  LcuFlowSession,
  LcuQuickPlaySettings,
  LcuRegionLocale,
} from '@corvantile/game-lol/client/payloads';
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { getServedQueueId } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LcuApiService } from '../rest/lcu-api-service.types';
import { processChampionSelectSession } from './champ-select-update';
import { backInLobby, hasMissedLobby, isOvertaken, processFlowSession } from './flow-session-update';
import { type ChampionsById, ensureSummonersInfo } from './live-data-update';
import {
  connectSummonerInfo,
  connectSummonerRegion,
  ObservedSummoner,
  type SummonerApi,
} from './observed-summoner';
import {
  createPlayerNames,
  nameMembers,
  nameUser,
  type NamesApi,
  type PlayerNames,
  renameUser,
} from './player-names';
import type { RiotSummonerServiceImpl } from './riot-summoner-service';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** The game answers on the loading screen already, with its clock standing just above zero. */
const LIVE_AFTER_SECONDS = 1;
/** The game names the players without our backend too. Less than a second, after which a newer record takes over. */
const CHAMPIONS_WAIT_MS = 700;

export type StateApi = NamesApi &
  SummonerApi &
  Pick<LcuApiService, 'getGameFlowSession' | 'getChampionSession' | 'getQuickPlaySettings'>;
type Summoners = Pick<RiotSummonerServiceImpl, 'processState'>;

export interface ChampionList {
  getChampionsByIdDict(): ChampionsById;
  ensureChampions(): Promise<{ championsByIdDict: ChampionsById }>;
}

export interface RunningGame {
  fetchAllDataWithRetry(forceRetry: boolean): Promise<Nullable<LiveTeamsData>>;
}

/** Owns the client state and announces each change with a copy. Updates apply one at a time, in order of arrival. */
export class LcuStateServiceImpl {
  readonly #bus: BaseEventBus;
  readonly #api: StateApi;
  readonly #summoners: Summoners;
  readonly #clock: Clock;
  readonly #championList: ChampionList;
  readonly #runningGame: RunningGame;
  readonly #games: RunningGames;
  readonly #resets = new Generation();
  readonly #liveRecords = new Generation();
  readonly #flowSessions = new Generation();
  #updates = new SerialQueue();
  /** Names and user are those of one run of the client. */
  #names: PlayerNames;
  #user: ObservedSummoner;
  #quickPlaySlots: LcuQuickPlaySettings['data']['slotsByQueueId'] = new Map();
  #state = resetState();
  #liveDataReady = false;
  /** The phase of the last flow session that this socket has brought. */
  #toldPhase: Phase | null = null;
  /** The match of the selection that was heard last, and of the last one that the client has left. */
  #selectionId: number | undefined;
  #leftSelectionId: number | undefined;
  /** The user's new names, which only the game knows yet, by the ones that the client tells until it is opened anew. */
  readonly #namesInGame = new Map<string, string>();
  /** The match is somebody else's, and for the app its spectator stays in the lobby. */
  #isSpectating = false;

  constructor(
    bus: BaseEventBus,
    api: StateApi,
    summoners: Summoners,
    clock: Clock,
    championList: ChampionList,
    runningGame: RunningGame,
    games: RunningGames,
  ) {
    this.#bus = bus;
    this.#api = api;
    this.#summoners = summoners;
    this.#clock = clock;
    this.#championList = championList;
    this.#runningGame = runningGame;
    this.#games = games;
    this.#names = this.#newNames();
    this.#user = this.#newUser();
  }

  /** Builds the state anew from what the client says now; it may be in the middle of a match. */
  init(): Promise<void> {
    logger.info('initialization');
    this.reset();
    return this.#update(async (empty) => {
      let state = await this.#withSummoner(empty);
      this.#summoners.processState(state);
      const flow = await this.#api.getGameFlowSession();
      if (flow) state = await processFlowSession(state, this.#asPlayed(flow), this.#user, null);
      else logger.warn('Init game state: game flow session is empty');
      const selection = await this.#api.getChampionSession();
      if (selection) state = await this.#withSelection(state, selection, flow?.phase);
      else logger.warn('Init game state: champion session is empty');
      return this.#ensureStateDataByLiveData(state);
    });
  }

  /** Also drops the updates that are waiting or under way: they belong to the client that has gone. */
  reset(): void {
    logger.info('reset');
    this.#resets.next();
    this.#updates = new SerialQueue();
    this.#names = this.#newNames();
    this.#user = this.#newUser();
    this.#namesInGame.clear();
    this.#quickPlaySlots = new Map();
    this.#isSpectating = false;
    this.#toldPhase = null;
    this.#setState(resetState());
  }

  getState(): LcuState {
    return deepCopy(this.#state);
  }

  getServedQueueId(): number | null {
    return getServedQueueId(this.#state.queueInfo);
  }

  getFlowPhase(): Phase | null {
    return this.#state.flowPhase;
  }

  getRiotRegion(): string | undefined {
    return this.#state.observableSummoner?.riotRegion ?? undefined;
  }

  processCurrentSummoner({ gameName, tagLine, summonerId }: LcuCurrentSummoner): Promise<void> {
    return this.#update((state) =>
      this.#withSummoner(state, (copy) => {
        // While its user signs in, the client sends a summoner without a name, who would pass for "#".
        if (!gameName || !tagLine) return;
        const riotId = formatUserRiotId(gameName, tagLine);
        connectSummonerInfo(copy, this.#namesInGame.get(riotId) ?? riotId, summonerId);
      }),
    );
  }

  processRegionLocale({ webRegion, region }: LcuRegionLocale): Promise<void> {
    return this.#update((state) =>
      this.#withSummoner(state, (copy) => connectSummonerRegion(copy, webRegion, region ?? null)),
    );
  }

  processFlowSession(heard: LcuFlowSession): Promise<void> {
    this.#flowSessions.next();
    return this.#update(async (state) => {
      const session = this.#asPlayed(heard);
      if (isInMenus(session.phase)) {
        this.#isSpectating = false;
        this.#leftSelectionId = this.#selectionId;
      }
      if (this.#isSpectating || isOvertaken(state, session)) return state;
      const isFromLobby = hasMissedLobby(state, session);
      const before = isFromLobby ? this.#announceLobby(state) : state;
      const toldPhase = isFromLobby ? null : this.#toldPhase;
      const next = await processFlowSession(before, session, this.#user, toldPhase);
      if (next !== before) this.#toldPhase = session.phase;
      return next.phase === LiveCompanionGamePhase.INITIAL ? this.#withQuickPlaySlots(next) : next;
    });
  }

  /** Call it when the client may have moved on without a word, since the game has started or ended. */
  async askForFlow(): Promise<void> {
    const isNewest = this.#flowSessions.current();
    const session = await this.#api.getGameFlowSession();
    if (session && isNewest()) await this.processFlowSession(session);
  }

  processChampSelectSession(session: LcuChampSelectSession): Promise<void> {
    return this.#update((state) => this.#withSelection(state, session));
  }

  /** The client may have done anything while it could not be heard, so its next word is believed. */
  onSocketOpened(): void {
    this.#toldPhase = null;
  }

  /** The client tells of the user's choice only when it changes, which may have been weeks ago. */
  async loadQuickPlaySettings(): Promise<void> {
    const settings = await this.#api.getQuickPlaySettings();
    if (settings) await this.processQuickPlaySettingsUpdate(settings);
  }

  processQuickPlaySettingsUpdate({ data }: LcuQuickPlaySettings): Promise<void> {
    return this.#update((state) => {
      this.#quickPlaySlots = data.slotsByQueueId;
      return this.#withQuickPlaySlots(state);
    });
  }

  /** Only the game tells, when a friend's match is watched or the app has started in the middle of one. */
  processSpectatedGame(): Promise<void> {
    return this.#update((state) => (isMatchPhase(state.flowPhase) ? this.#asSpectator(state) : state));
  }

  /** Leaves the slots empty until the next lobby. */
  clearQuickPlayChampionsSlots(): Promise<void> {
    return this.#update((state) => ({ ...state, quickPlayChampionsSlots: [] }));
  }

  /** Ends the loading screen. */
  markGameLive(source: string): void {
    if (!isGameStared(this.#state) || this.#liveDataReady) return;
    logger.info('Lcu state: game is live', { source });
    this.#liveDataReady = true;
    this.#state = { ...this.#state, phase: LiveCompanionGamePhase.LIVE };
    this.#notifySubsStateChanged();
  }

  /** Comes every second. Of the records that have to wait, only the newest is applied. */
  async processLiveData({ gameData, allPlayers, activePlayer }: LiveTeamsData): Promise<void> {
    const gameTime = gameData?.gameTime ?? 0;
    if (gameTime > LIVE_AFTER_SECONDS) this.markGameLive('live-client-data');
    logger.info('Lcu state: start live data processing', { gameTime, players: allPlayers?.length });
    const isSameClient = this.#resets.current();
    const isNewest = this.#liveRecords.next();
    // Outside the queue, so that a slow backend does not hold up the client's news.
    const champions = await this.#champions();
    if (!isSameClient()) return;
    await this.#update((state) =>
      isNewest() ? this.#withPlayers(state, { allPlayers, activePlayer }, champions) : state,
    );
  }

  /** `change` must leave the state that it is given as it is. */
  #update(change: (state: LcuState) => LcuState | Promise<LcuState>): Promise<void> {
    const isSameClient = this.#resets.current();
    return this.#updates.add(async () => {
      if (!isSameClient()) return;
      const before = this.#state;
      const next = await change(before);
      if (isSameClient() && next !== before) this.#setState(next);
    });
  }

  #setState(next: LcuState): void {
    logger.info('setState', summarizeState(next));
    if (isDeepEqual(next, this.#state)) return;
    if (!isGameStared(next)) this.#liveDataReady = false;
    else
      next.phase = this.#liveDataReady ? LiveCompanionGamePhase.LIVE : LiveCompanionGamePhase.LOADING_SCREEN;
    this.#state = next;
    this.#notifySubsStateChanged();
  }

  #notifySubsStateChanged(): void {
    logger.info('state changed');
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_LCU_STATE_CHANGED, this.getState());
  }

  /**
   * The client may have been in the lobby unheard. Everybody else learns only there that a match is over, so that state
   * is published in the middle of the update that has noticed it, before the one that the update brings.
   */
  #announceLobby(state: LcuState): LcuState {
    const lobby = this.#withQuickPlaySlots(backInLobby(state));
    this.#setState(lobby);
    return lobby;
  }

  async #withSelection(
    state: LcuState,
    session: LcuChampSelectSession,
    toldPhase = this.#toldPhase,
  ): Promise<LcuState> {
    if (session.isSpectating) return this.#asSpectator(state);
    // The last sessions of a champion select may come after somebody has left it.
    const isOver = isInMenus(toldPhase) && session.gameId && session.gameId === this.#leftSelectionId;
    if (isOver) return state;
    // Somebody has left the last one, and nobody has told of the way to this one.
    const isOther = this.#selectionId && session.gameId && session.gameId !== this.#selectionId;
    const hasMissedDodge = isOther && state.flowPhase === Phase.ChampSelect && state.allies.length > 0;
    const before = hasMissedDodge ? this.#announceLobby(state) : state;
    this.#selectionId = session.gameId;
    const next = await processChampionSelectSession(before, session, this.#names);
    // The client may repeat the champion select when the game is starting already. That must not take the state back.
    return toldPhase === Phase.GameStart ? { ...next, flowPhase: toldPhase } : next;
  }

  /** A client that is opened again beside the running game offers to reconnect to it. */
  #asPlayed(session: LcuFlowSession): LcuFlowSession {
    const isPlaying = session.phase === Phase.Reconnect && isMatchRunning(this.#games);
    return isPlaying ? { ...session, phase: Phase.InProgress } : session;
  }

  #asSpectator(state: LcuState): LcuState {
    this.#isSpectating = true;
    return backInLobby(state);
  }

  /** Other queues have none. */
  #withQuickPlaySlots(state: LcuState): LcuState {
    const slots = this.#quickPlaySlots.get(state.queueInfo?.id ?? 0);
    return { ...state, quickPlayChampionsSlots: slots ? deepCopy(slots) : null };
  }

  #newNames(): PlayerNames {
    const complete = (state: LcuState) => nameMembers(state, this.#names);
    return createPlayerNames(this.#api, this.#clock, this.#whileSameClient(complete));
  }

  #newUser(): ObservedSummoner {
    const complete = async (state: LcuState) => {
      const next = await this.#withSummoner(state);
      this.#summoners.processState(next);
      // Until now, the first team of a running game counted as the user's.
      const isAgainstUser = next.enemies.some(
        ({ summonerId }) => summonerId && summonerId === next.observableSummoner?.summonerId,
      );
      return nameUser(isAgainstUser ? { ...next, allies: next.enemies, enemies: next.allies } : next);
    };
    return new ObservedSummoner(this.#api, this.#clock, this.#whileSameClient(complete));
  }

  #whileSameClient(change: (state: LcuState) => Promise<LcuState>): () => void {
    const isSameClient = this.#resets.current();
    return () => void (isSameClient() && this.#update(change));
  }

  async #withSummoner(state: LcuState, edit?: (copy: LcuState) => void): Promise<LcuState> {
    const copy = deepCopy(state);
    edit?.(copy);
    await this.#user.connect(copy);
    return copy;
  }

  #withPlayers(
    state: LcuState,
    { allPlayers, activePlayer }: LiveTeamsData,
    champions: ChampionsById,
  ): Promise<LcuState> {
    const user = state.observableSummoner;
    const riotId = riotIdOfUser(user?.riotId, activePlayer?.riotId);
    let named = state;
    if (user?.riotId && riotId && riotId !== user.riotId) {
      this.#namesInGame.set(user.riotId, riotId);
      named = renameUser(state, user, riotId);
    }
    return ensureSummonersInfo(named, allPlayers, activePlayer, champions, this.#names);
  }

  /** Asks only while they are missing: every asking sends all static data to the web windows again. */
  async #champions(): Promise<ChampionsById> {
    const list = this.#championList;
    const load = async () => (await list.ensureChampions()).championsByIdDict;
    return (
      list.getChampionsByIdDict() ?? withTimeLimit(this.#clock, CHAMPIONS_WAIT_MS, load).catch(() => null)
    );
  }

  async #ensureStateDataByLiveData(state: LcuState): Promise<LcuState> {
    if (!isGameStared(state)) return state;
    const { queueType, flowPhase } = state;
    if (state.queueInfo?.gameMode === QueueGameMode.TFT) {
      logger.info('Lcu state: skip live data mapping for TFT', { queueType, flowPhase });
      return state;
    }
    logger.info('Lcu state: ensure enemy champions', { queueType, flowPhase });
    const champions = await this.#champions();
    const data = await this.#runningGame.fetchAllDataWithRetry(false).catch((error: unknown) => {
      logger.error('Lcu state: live data is not available yet', error);
      return null;
    });
    try {
      return await this.#withPlayers(state, data ?? {}, champions);
    } catch (error) {
      logger.error('Lcu state: something went wrong during mapping', error);
      return state;
    }
  }
}
