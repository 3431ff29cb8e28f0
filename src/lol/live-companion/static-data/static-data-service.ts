import { setImmediate } from 'node:timers/promises';
import { BaseRequestDataLoader } from '@corvantile/common/core/data-loaders/base-request-data-loader';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcStaticDataVariables as Selection } from '@corvantile/game-lol/api/static/operations.generated';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { LcStaticDataLoadingStatus, LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { Messages } from '@corvantile/platform/runtime/messages.types';
import type { RequestClock } from '../../api/request-kinds';
import { fetchLiveCompanionStaticData } from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';
import { assembleContent, NO_CONTENT, type StaticContent } from './assemble-content';
import { holds, KnownContent, type Sections } from './known-content';

const FOR_LIVE_COMPANION: Selection = {
  withItems: true,
  withChampions: true,
  withTierList: true,
  withAugments: true,
  withChampionsAramBalance: true,
  withDescriptiveTexts: false,
};
const ITEMS: Selection = { withItems: true };
const ITEMS_AND_CHAMPIONS: Selection = { withItems: true, withChampions: true };
const DESCRIPTIVE_TEXTS: Selection = { withDescriptiveTexts: true };

/**
 * Loads champions, items, tiers and augments, once per match and selection, and announces them at every `ensure…`.
 * None of those rejects: after a failure they give what there is, and the next call asks again.
 */
export class LolStaticDataServiceImpl extends BaseRequestDataLoader<Sections, Selection> {
  protected override logger = getLogger(LolLoggingCategory.LcStaticDataService);
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  readonly #messages: Pick<Messages, 'prepare'>;
  readonly #resets = new Generation();
  readonly #known = new KnownContent();
  #content = NO_CONTENT;
  #record: LcStaticDataRecord | undefined;
  #itemsBeforeReset = NO_CONTENT.items;
  #isLoading = false;

  constructor(
    bus: BaseEventBus,
    gql: GqlApiService,
    clock: RequestClock,
    { messages }: { messages: Pick<Messages, 'prepare'> },
  ) {
    super();
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
    this.#messages = messages;
  }

  async ensureStaticData(): Promise<LcStaticDataRecord> {
    await this.#ensure(FOR_LIVE_COMPANION);
    return this.getStaticData();
  }

  async ensureGameItems() {
    return (await this.#ensure(ITEMS)).items;
  }

  async ensureGameOverlayCoreItems() {
    return (await this.#ensure(ITEMS)).gameOverlayCoreItems;
  }

  async ensureGameOverlayItemsShowNotifications() {
    return (await this.#ensure(ITEMS)).gameOverlayItemsShowNotifications;
  }

  async ensureChampions() {
    const { champions, championsBySlugDict, championsById } = await this.#ensure(ITEMS_AND_CHAMPIONS);
    return { championsDict: champions, championsBySlugDict, championsByIdDict: championsById };
  }

  /** For a match that is over. If the backend is down by then, the items that it was played with will do. */
  async ensureGameItemsAndChampions() {
    const { items, championsBySlugDict, championsById } = await this.#ensure(ITEMS_AND_CHAMPIONS);
    return { items: items ?? this.#itemsBeforeReset, championsBySlugDict, championsByRiotId: championsById };
  }

  async ensureDescriptiveTexts() {
    const { descriptiveTexts, descriptiveTextsPlaceholders } = await this.#ensure(DESCRIPTIVE_TEXTS);
    return { descriptiveTexts, descriptiveTextsPlaceholders };
  }

  /** The very same object until the content changes, so it can be compared by identity. */
  getStaticData(): LcStaticDataRecord {
    return (this.#record ??= this.#known.publish(this.#content));
  }

  getChampionsByIdDict(): LcStaticDataRecord['championsById'] {
    return this.#content.championsById;
  }

  isLoadingData(): boolean {
    return this.#isLoading;
  }

  /** The dictionaries that the post-game screen still reads stay until newer ones come. */
  override reset(): void {
    super.reset();
    this.#resets.next();
    this.#itemsBeforeReset = this.#content.items ?? this.#itemsBeforeReset;
    this.#take({
      items: null,
      gameOverlayCoreItems: null,
      gameOverlayItemsShowNotifications: null,
      championTiers: null,
      champions: null,
      championsById: null,
    });
  }

  protected getKey(flags: Selection): string {
    const { withItems, withTierList, withChampionsAramBalance, withChampions, withDescriptiveTexts } = flags;
    return [withItems, withTierList, withChampionsAramBalance, withChampions, withDescriptiveTexts]
      .map(String)
      .join('-');
  }

  protected async loadData(selection: Selection): Promise<Sections> {
    this.#isLoading = true;
    const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
    const answer = await fetchLiveCompanionStaticData(this.#clock, connection, selection);
    // Reading, assembling, freezing and sending a megabyte in one go would hold up everything else for too long.
    await setImmediate();
    const assembled = assembleContent(answer);
    await setImmediate();
    const sections = this.#known.learn(assembled);
    await this.#messages.prepare(this.#known.record);
    return sections;
  }

  protected override dispatchDataIsLoaded(sections: Sections): void {
    this.#isLoading = false;
    this.#take(sections);
    this.#bus.dispatchEvent(
      LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS,
      LcStaticDataLoadingStatus.SUCCESS,
    );
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_STATIC_DATA, this.getStaticData());
  }

  protected override onError(error: unknown): void {
    this.#isLoading = false;
    this.logger.error("can't fetch static data", getErrorMessage(error));
    this.#bus.dispatchEvent(
      LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS,
      LcStaticDataLoadingStatus.ERROR,
    );
  }

  /** The content is the same in every match, so an answer that a reset has overtaken is as good as any. */
  async #ensure(selection: Selection): Promise<StaticContent> {
    const isCurrent = this.#resets.current();
    const sections = await this.ensureDataLoaded(selection);
    try {
      if (sections && !isCurrent()) this.dispatchDataIsLoaded(sections);
    } catch (error) {
      this.logger.error('exec fetch data error', error);
    }
    return this.#content;
  }

  #take(sections: Sections): void {
    if (holds(this.#content, sections)) return;
    this.#content = { ...this.#content, ...sections };
    this.#record = undefined;
  }
}
