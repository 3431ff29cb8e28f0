import { setImmediate } from 'node:timers/promises';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { isRefused } from '@corvantile/common/services/gql-api-service/partial-answers';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { TryAgain } from '@corvantile/framework/time/try-again';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { LcStaticDataLoadingStatus, LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { Messages } from '@corvantile/platform/runtime/messages.types';
import type { RequestClock } from '../../api/request-kinds';
import { fetchLiveCompanionStaticData } from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';
import { assembleContent, type Part, type StaticContent } from './assemble-content';
import { KnownContent } from './known-content';

const logger = getLogger(LolLoggingCategory.LcStaticDataService);

const FOR_LIVE_COMPANION: Part[] = [
  'withItems',
  'withChampions',
  'withTierList',
  'withAugments',
  'withChampionsAramBalance',
];

/** How old content may be when a match begins. The last match's clips have asked for some after its end. */
const FRESH_MS = 15 * MINUTE;

/** How long the last good content is held back for the sake of today's. */
const NEWER_CONTENT_WAIT_MS = 3000;

/**
 * Loads champions, items, tiers and augments, each part once per match, and announces them at every `ensure…`. None
 * of those rejects: without an answer they give the last good content. What is missing is asked for until the match
 * has ended.
 */
export class LolStaticDataServiceImpl implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  readonly #messages: Pick<Messages, 'prepare'>;
  readonly #known = new KnownContent();
  readonly #loads = new Map<Part, Promise<void>>();
  /** What this match needs, and when each part has been loaded. */
  readonly #wanted = new Set<Part>();
  readonly #loaded = new Map<Part, number>();
  readonly #tryAgain: TryAgain;
  #record = this.#known.record;

  constructor(
    bus: BaseEventBus,
    gql: GqlApiService,
    clock: RequestClock,
    { messages }: { messages: Pick<Messages, 'prepare'> },
  ) {
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
    this.#tryAgain = new TryAgain(clock);
    this.#messages = messages;
  }

  async ensureStaticData(): Promise<LcStaticDataRecord> {
    await this.#ensure(FOR_LIVE_COMPANION);
    return this.#record;
  }

  async ensureGameItems() {
    return (await this.#ensure(['withItems'])).items;
  }

  async ensureGameOverlayCoreItems() {
    return (await this.#ensure(['withItems'])).gameOverlayCoreItems;
  }

  async ensureGameOverlayItemsShowNotifications() {
    return (await this.#ensure(['withItems'])).gameOverlayItemsShowNotifications;
  }

  async ensureChampions() {
    const { champions, championsBySlugDict, championsById } = await this.#ensure(['withChampions']);
    return { championsDict: champions, championsBySlugDict, championsByIdDict: championsById };
  }

  async ensureGameItemsAndChampions() {
    const { items, championsBySlugDict, championsById } = await this.#ensure(['withItems', 'withChampions']);
    return { items, championsBySlugDict, championsByRiotId: championsById };
  }

  async ensureDescriptiveTexts() {
    const { descriptiveTexts, descriptiveTextsPlaceholders } = await this.#ensure(['withDescriptiveTexts']);
    return { descriptiveTexts, descriptiveTextsPlaceholders };
  }

  /** The very same object until the content changes, so it can be compared by identity. */
  getStaticData(): LcStaticDataRecord {
    return this.#record;
  }

  getChampionsByIdDict(): LcStaticDataRecord['championsById'] {
    return this.#record.championsById;
  }

  isLoadingData(): boolean {
    return this.#loads.size > 0;
  }

  /** For the beginning of a match, which may be hours after the last one's end. */
  forgetOldLoads(): void {
    const oldest = this.#clock.monotonic() - FRESH_MS;
    for (const [part, loadedAt] of this.#loaded) if (loadedAt < oldest) this.#loaded.delete(part);
  }

  /** The next match asks for the content of its day, and has this one until then. */
  reset(): void {
    this.#tryAgain.reset();
    this.#wanted.clear();
    this.#loaded.clear();
  }

  [Symbol.dispose](): void {
    this.reset();
  }

  async #ensure(parts: readonly Part[]): Promise<StaticContent> {
    const missing = parts.filter((part) => !this.#loaded.has(part));
    if (missing.length === 0) this.#announce();
    const unasked = missing.filter((part) => !this.#loads.has(part));
    if (unasked.length > 0) this.#start(unasked);
    await Promise.all(missing.map((part) => this.#loads.get(part)).filter(isDef));
    return this.#known.content;
  }

  #start(parts: readonly Part[]): void {
    const load = this.#load(parts)
      .catch((error: unknown) => this.#onError(error))
      .finally(() => {
        for (const part of parts) this.#loads.delete(part);
        this.#repeatForMissing();
      });
    const isKnown = parts.every((part) => this.#known.parts.has(part));
    const wait = isKnown ? withTimeLimit(this.#clock, NEWER_CONTENT_WAIT_MS, load).catch(() => {}) : load;
    for (const part of parts) {
      this.#wanted.add(part);
      this.#loads.set(part, wait);
    }
  }

  async #load(parts: readonly Part[]): Promise<void> {
    const selection = Object.fromEntries(parts.map((part) => [part, true]));
    const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
    const answer = await fetchLiveCompanionStaticData(this.#clock, connection, selection);
    const whole: Part[] = [];
    // Reading, assembling, freezing and sending a megabyte in one go would hold up everything else for too long.
    for (const part of parts) {
      await setImmediate();
      const { sections, isEmpty, isWhole } = assembleContent(answer, part);
      await setImmediate();
      this.#known.learn(part, sections, isWhole);
      if (isWhole || (isRefused(answer) && !isEmpty)) whole.push(part);
      else logger.warn('the static data lack a section', { part });
    }
    await this.#messages.prepare(this.#known.record);
    this.#record = this.#known.record;
    for (const part of whole) this.#loaded.set(part, this.#clock.monotonic());
    // The store is well again, and what it failed to give before need not wait long.
    if (whole.length > 0) this.#tryAgain.reset();
    this.#announce();
  }

  #onError(error: unknown): void {
    logger.error("can't fetch static data", getErrorMessage(error));
    this.#tell(LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS, LcStaticDataLoadingStatus.ERROR);
  }

  #repeatForMissing(): void {
    this.#tryAgain.hold();
    const missing = [...this.#wanted].filter((part) => !this.#loaded.has(part));
    if (missing.length > 0) this.#tryAgain.later(() => this.#ensure(missing));
  }

  #announce(): void {
    this.#tell(LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS, LcStaticDataLoadingStatus.SUCCESS);
    this.#tell(LolEventBusKeys.LOL_STATIC_DATA, this.#record);
  }

  /** A listener's failure is none of the load. */
  #tell<Payload>(type: EventKey<[Payload]>, payload: NoInfer<Payload>): void {
    try {
      this.#bus.dispatchEvent(type, payload);
    } catch (error) {
      logger.error('a listener to the static data failed', error);
    }
  }
}
