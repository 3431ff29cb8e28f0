import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import { sleep } from '@corvantile/framework/time/waits';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { validateAndNormalizeEvent } from './client/payloads/lcu-event';
import type { LcuApiService } from './client/rest/lcu-api-service.types';
import type { LcuSocketService } from './client/socket/lcu-socket-service.types';
import { getLogger, LolLoggingCategory } from './logging';

export interface Queue {
  id: number;
  type: string;
  gameMode: string;
}

export const NO_QUEUE: Queue = { id: -1, type: '', gameMode: '' };

/** The user's in every match, so that a build which outlasts its match would still be shown. */
export const CHAMPION_ID = 7;

const logger = getLogger(LolLoggingCategory.LcuRdtService);

/** The game client with its API and socket, in memory. What it says is checked and normalized like the real one's. */
export class EveningClient {
  phase: LcuFlowSessionPhase = 'None';
  queue = NO_QUEUE;
  /** As in the flow session, which has none before the end of champion select. */
  gameId = 0;
  selection = 0;
  userId = 1;
  isSocketOpen = false;
  /** The last phase that the app has heard. */
  toldPhase: LcuFlowSessionPhase = 'None';
  readonly api: LcuApiService;
  readonly socket: LcuSocketService = {
    start: () => void this.openSocket(),
    stop: () => void (this.isSocketOpen = false),
    isConnecting: () => false,
    isConnected: () => this.isSocketOpen,
    wasConnected: () => true,
    shouldBeConnected: () => true,
  };
  readonly #bus: BaseEventBus;
  #credentials: LocalApiCredentials | undefined;

  constructor(bus: BaseEventBus, clock: Clock) {
    this.#bus = bus;
    const answers: Partial<LcuApiService> = {
      setConnectionInfo: (credentials) => void (this.#credentials = credentials),
      resetConnectionInfo: () => void (this.#credentials = undefined),
      isConnected: () => this.#credentials !== undefined,
      getCurrentSummoner: async () => this.summoner,
      getRegionLocale: async () => ({ webRegion: 'EUW', region: 'EUW' }),
      getGameFlowSession: () => this.#answer(LcuUri.FLOW_SESSION, this.flowSession),
      getChampionSession: () => this.#answer(LcuUri.CHAMP_SELECT_SESSION, this.championSession),
      // Slow enough for somebody to leave meanwhile.
      patchChampSelectSession: () => sleep(clock, 500),
    };
    const silence = async () => null;
    this.api = new Proxy(answers, {
      get: (known, name) => Reflect.get(known, name) ?? silence,
    }) as LcuApiService;
  }

  /** The match's id, which only the champion select itself tells from its begin. */
  get selectionId(): number {
    return 7000 + this.selection;
  }

  get summoner() {
    return { displayName: '', gameName: `User ${this.userId}`, tagLine: 'EUW', summonerId: this.userId };
  }

  get flowSession(): object {
    const { phase, gameId, queue } = this;
    return { phase, gameData: { gameId, queue, playerChampionSelections: [], teamOne: [], teamTwo: [] } };
  }

  get championSession(): object | null {
    if (this.phase !== 'ChampSelect') return null;
    const { userId: summonerId, selectionId: gameId } = this;
    const user = {
      cellId: 0,
      championId: CHAMPION_ID,
      championPickIntent: 0,
      spell1Id: 4,
      spell2Id: 7,
      summonerId,
    };
    return { gameId, actions: [], myTeam: [user], theirTeam: [], timer: { phase: 'BAN_PICK' } };
  }

  /** As after each opening of the real one, the app is told what it has missed. */
  async openSocket(first: 'flow' | 'selection' = 'flow'): Promise<void> {
    this.isSocketOpen = true;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_WS_CONNECTED);
    if (first === 'selection') await this.tellSelection();
    await this.tellFlow();
    if (first === 'flow') await this.tellSelection();
    await this.#tell(LcuUri.CURRENT_SUMMONER, this.summoner);
  }

  loseSocket(): void {
    this.isSocketOpen = false;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_WS_DISCONNECTED);
  }

  tellFlow(): Promise<void> {
    if (this.isSocketOpen) this.toldPhase = this.phase;
    return this.#tell(LcuUri.FLOW_SESSION, this.flowSession);
  }

  /** Without one, the one that is on. */
  tellSelection(session = this.championSession): Promise<void> {
    return this.#tell(LcuUri.CHAMP_SELECT_SESSION, session);
  }

  async #tell(uri: LcuUri, data: object | null): Promise<void> {
    const message = this.isSocketOpen && (await this.#read(uri, data));
    if (message) this.#bus.dispatchEvent(uri as EventKey, message);
  }

  async #answer<Data>(uri: LcuUri, data: object | null): Promise<Data | null> {
    return this.#credentials ? ((await this.#read(uri, data)) as Data) : null;
  }

  async #read(uri: LcuUri, data: object | null): Promise<unknown> {
    return data && (await validateAndNormalizeEvent({ uri, data }, logger))?.data;
  }
}
