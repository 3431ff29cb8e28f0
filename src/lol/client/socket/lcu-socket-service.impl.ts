/*
 * Follows the client's socket and puts each change of a known resource on the event bus, under the
 * resource's path. When a socket opens, it subscribes and also reads the present state from the
 * REST API, since the socket reports changes only. Frames and REST answers meet in one queue,
 * which keeps events in order and lets a REST answer give way to what the socket has already told.
 * A payload that fails its check is replaced by a REST read where there is one for that resource.
 */
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import { hidingSecrets } from '../payloads/hide-secrets';
import { type LcuEvent, validateAndNormalizeEvent } from '../payloads/lcu-event';
import type { LcuApiService } from '../rest/lcu-api-service.types';
import { ALL_CHANGES, readLcuEvent } from './frames';
import type { LcuSocketService } from './lcu-socket-service.types';
import { WebsocketConnectorEvent, WebsocketConnectorImpl } from './websocket-connector.impl';

const logger = hidingSecrets(getLogger(LolLoggingCategory.LcuRdtService));

/**
 * In characters. A frame can run to megabytes, and a broken one is quoted in the log.
 */
const LONGEST_QUOTED_FRAME = 2000;

/**
 * Just the reads that take no arguments, so that a fallback can be called by its name alone.
 */
type Fallbacks = Pick<
  LcuApiService,
  'getRegionLocale' | 'getCurrentSummoner' | 'getGameFlowSession' | 'getChampionSession'
>;

/**
 * Resources without an entry have no second source, and a bad payload of theirs is dropped. Both
 * champion select paths share one read, but its result is announced under the path of the event
 * that failed.
 */
const REST_FALLBACKS = new Map<LcuUri, keyof Fallbacks>([
  [LcuUri.REGION_LOCALE, 'getRegionLocale'],
  [LcuUri.CURRENT_SUMMONER, 'getCurrentSummoner'],
  [LcuUri.FLOW_SESSION, 'getGameFlowSession'],
  [LcuUri.CHAMP_SELECT_SESSION, 'getChampionSession'],
  [LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION, 'getChampionSession'],
]);

export class LcuSocketServiceImpl implements LcuSocketService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #api: Fallbacks;
  readonly #connector: WebsocketConnectorImpl;
  readonly #queue = new SerialQueue();
  /** Told by the present socket. The client often repeats itself. */
  readonly #lastData = new Map<LcuUri, unknown>();
  /**
   * Each call of next makes the earlier checks false, which marks REST answers asked for on behalf
   * of an older socket as stale.
   */
  readonly #sockets = new Generation();

  constructor(bus: BaseEventBus, api: Fallbacks, agent: LocalApiAgent, clock: Clock) {
    this.#bus = bus;
    this.#api = api;
    const connector = (this.#connector = new WebsocketConnectorImpl(agent, clock));
    connector.onWsOpen(() => {
      // Subscribing comes before reading, so that a change made between the two is not missed.
      connector.subscribe(ALL_CHANGES);
      void this.#catchUp();
    });
    connector.onWsMessage((text) => this.#onMessage(text));
    const { CONNECTED, DISCONNECTED } = WebsocketConnectorEvent;
    connector.addEventListener(CONNECTED, () => bus.dispatchEvent(LolEventBusKeys.LOL_WS_CONNECTED));
    connector.addEventListener(DISCONNECTED, () => bus.dispatchEvent(LolEventBusKeys.LOL_WS_DISCONNECTED));
  }

  start(credentials: LocalApiCredentials): void {
    this.#connector.connect(credentials);
  }

  stop(): void {
    // Makes the catch-up reads still under way stale, so that their late answers are not announced
    // after the stop.
    this.#sockets.next();
    this.#connector.disconnect();
    this.#connector.reset();
  }

  isConnecting(): boolean {
    return this.#connector.isConnecting();
  }

  isConnected(): boolean {
    return this.#connector.isConnected();
  }

  wasConnected(): boolean {
    return this.#connector.wasConnected();
  }

  shouldBeConnected(): boolean {
    return this.#connector.shouldBeConnected();
  }

  [Symbol.dispose](): void {
    this.stop();
  }

  /** The socket tells only of changes. What changed before it was open, or while it was lost, the API tells. */
  async #catchUp(): Promise<void> {
    // A client that has come back may well say what the crashed one said last, and then it is news.
    this.#lastData.clear();
    const isSameSocket = this.#sockets.next();
    const read = async <Data>(uri: LcuUri, request: () => Promise<Data | null>): Promise<Data | null> => {
      const data = await request();
      // The test runs in the queue, behind the events that came in earlier, so #lastData already
      // knows of them.
      await this.#queue.add(() => {
        // Whatever the socket has told meanwhile is no older, or soon followed by what is.
        if (data && isSameSocket() && !this.#lastData.has(uri)) this.#announce(uri, data);
      });
      // Null for a stale answer also keeps an old flow phase from setting off the champion select
      // read below.
      return isSameSocket() ? data : null;
    };
    void read(LcuUri.REGION_LOCALE, () => this.#api.getRegionLocale());
    void read(LcuUri.CURRENT_SUMMONER, () => this.#api.getCurrentSummoner());
    // Awaited, unlike the two before it, because its phase decides whether there is a champion
    // select session to read.
    const flow = await read(LcuUri.FLOW_SESSION, () => this.#api.getGameFlowSession());
    if (flow?.phase === LcuFlowSessionPhase.ChampSelect)
      void read(LcuUri.CHAMP_SELECT_SESSION, () => this.#api.getChampionSession());
  }

  #onMessage(text: string): void {
    try {
      const event = readLcuEvent(text);
      if (event) void this.#enqueue(event);
    } catch (error) {
      logger.error('An error occurred while WS message parsing', {
        error: getErrorMessage(error),
        data: text.slice(0, LONGEST_QUOTED_FRAME),
      });
    }
  }

  async #enqueue(event: LcuEvent): Promise<void> {
    try {
      // One event at a time: #process may wait for a REST answer, and a newer event would
      // otherwise overtake the older one and then be overwritten by it.
      await this.#queue.add(() => this.#process(event));
    } catch (error) {
      logger.error('LCU message: failed', { uri: event.uri }, error);
    }
  }

  async #process(event: LcuEvent): Promise<void> {
    const { uri, data } = event;
    // An event without data, such as null for a resource that is gone, is not passed on. Equal
    // data is dropped even when its objects are new, as the comparison is deep.
    if (!data || isDeepEqual(this.#lastData.get(uri), data)) return;
    // Keeps the raw data, since the next event is compared before it is normalized. It is set
    // before the check, so a bad payload that is repeated unchanged does not cause a second REST
    // read.
    this.#lastData.set(uri, data);
    const normalized =
      (await validateAndNormalizeEvent(event, logger))?.data ?? (await this.#readInstead(event));
    // With neither a valid payload nor a REST answer, nothing is announced and listeners keep what
    // they had.
    if (normalized) this.#announce(uri, normalized);
  }

  #announce(uri: LcuUri, data: unknown): void {
    this.#bus.dispatchEvent(uri as EventKey, data);
    logger.debug('LCU message: executed', { uri });
  }

  async #readInstead(event: LcuEvent): Promise<unknown> {
    logger.error('LCU data processing failed', event);
    const fallback = REST_FALLBACKS.get(event.uri);
    // The queue stands still during this read, so later events wait, up to 95 s if every try times
    // out.
    const data = fallback && (await this.#api[fallback]());
    if (data) return data;
    logger.error(`Api request for ${event.uri} ended with fail`);
    logger.error('Api data processing failed', event);
    return null;
  }
}
