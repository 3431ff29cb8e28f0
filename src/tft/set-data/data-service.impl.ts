/*
 * Loads the content and the compositions of the set being played, joins them into one result and
 * announces each change on the bus. `init` starts an activation and `clear` ends it; loads,
 * version updates and reloads in between wait for each other in one queue. After their waits,
 * tasks ask whether their activation is still the current one, so that a late answer cannot reach
 * the next match. Whatever fails or comes incomplete is tried again later, and only the missing
 * part is fetched then.
 */
import type { EnvService } from '@corvantile/common/services/env-service/env-service.types';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { TryAgain } from '@corvantile/framework/time/try-again';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import { formatGameVersion } from '@corvantile/game-tft/rules/game-sets';
import { NO_DYNAMIC_DATA, type TftDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import type { Messages } from '@corvantile/platform/runtime/messages.types';
import type { RequestClock } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import type { SetDataSettings, TftDataService } from './data-service.types';
import type { TftDynamicDataServiceImpl } from './dynamic-data-service';
import { enrichInPortions } from './enrich-in-portions';
import type { PlayedSet } from './played-set';
import type { TftStaticDataService } from './static-data-service.types';

const logger = getLogger(TftLoggingCategory.TftDynamicDataService);

/** An overlay that fails to open loads nothing, and must not keep the players' profiles waiting. */
const LONGEST_WAIT_FOR_LOAD_MS = 2 * MINUTE;

/**
 * Tells whether work may go on. It is asked again after waiting, since `init` or `clear` may have
 * come in between.
 */
type Check = () => boolean;

export class TftDataServiceImpl implements TftDataService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #staticData: TftStaticDataService;
  readonly #dynamicData: TftDynamicDataServiceImpl;
  readonly #settings: SetDataSettings;
  readonly #env: EnvService;
  readonly #clock: RequestClock;
  readonly #messages: Pick<Messages, 'prepare'>;
  /**
   * The sign-in and sign-out listeners outlive `clear` and end only with disposal, while
   * `#subscriptions` lasts for one activation.
   */
  readonly #forLife: SubscriptionScope;
  readonly #subscriptions: SubscriptionScope;
  /** Each `init` and `clear` begins one. */
  readonly #activations = new Generation();
  readonly #processings = new SerialQueue();
  readonly #playedSet: PlayedSet;
  readonly #tryAgain: TryAgain;
  /** The initial load, then version updates and reloads. Null while inactive. */
  #loads: SerialQueue | null = null;
  /** The initial load of this match, begun or not. */
  #initialLoad = Promise.withResolvers<void>();
  #gameVersion: string | null = null;
  /** The set that each of the two services holds. */
  readonly #loadedSets = new Map<object, GameSet>();
  /**
   * Compared by identity in `#fetchSet`, where this very object means that nothing has been
   * processed since the last reset.
   */
  #data = NO_DYNAMIC_DATA;

  constructor(
    bus: BaseEventBus,
    staticData: TftStaticDataService,
    playedSet: PlayedSet,
    dynamicData: TftDynamicDataServiceImpl,
    settings: SetDataSettings,
    env: EnvService,
    clock: RequestClock,
    messages: Pick<Messages, 'prepare'>,
  ) {
    this.#bus = bus;
    this.#staticData = staticData;
    this.#dynamicData = dynamicData;
    this.#settings = settings;
    this.#env = env;
    this.#clock = clock;
    this.#tryAgain = new TryAgain(clock);
    this.#playedSet = playedSet;
    this.#messages = messages;
    this.#subscriptions = new SubscriptionScope(bus);
    this.#forLife = new SubscriptionScope(bus);
    this.#forLife.listen(CommonEventBusKeys.SIGN_OUT, () => this.#forgetOwnCompositions());
    this.#forLife.listen(CommonEventBusKeys.SIGN_IN, () => {
      this.#forgetOwnCompositions();
      void this.fetchMyCompositions();
    });
  }

  /**
   * The promise ends with the first attempt, even if that failed or was incomplete; the retries go
   * on after it.
   */
  init(gameVersion: Nullable<string>, gameQueue: Nullable<number>): Promise<void> {
    const isCurrent = this.#activations.next();
    this.#subscriptions.clear();
    this.#subscriptions.listen(
      TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_MY_TEAM_COMPS,
      () => void this.fetchMyCompositions(),
    );
    this.#subscriptions.listen(
      TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_COMMUNITY_COMPS,
      () => void this.fetchCommunityCompositions(),
    );
    // A version that is already stored, such as one applied while inactive, wins over the
    // argument.
    const version = this.#gameVersion ?? gameVersion ?? null;
    this.#setVersion(formatGameVersion(version));
    logger.debug('fetching tft overlay initial data');
    this.#playedSet.reconsider({ gameVersion: version, queueId: gameQueue ?? null });
    this.#loads = new SerialQueue();
    // Taken now, because `clear` puts a new promise in place. A load that ends late then releases
    // those who waited for its own match, not for the next.
    const { resolve } = this.#initialLoad;
    return this.#loads.add(() => this.#loadMissing(isCurrent)).finally(resolve);
  }

  isActive(): boolean {
    return this.#loads !== null;
  }

  /**
   * May be called before `init` and then waits for it too. With the overlay disabled it returns at
   * once, and running out of time is no error for the caller.
   */
  async loaded(): Promise<void> {
    if (!this.#settings.isOverlayEnabled()) return;
    await withTimeLimit(this.#clock, LONGEST_WAIT_FOR_LOAD_MS, this.#initialLoad.promise).catch(() => {});
  }

  clear(): void {
    this.#activations.next();
    // Those who wait are released before the promise is replaced. While inactive it is left alone,
    // since someone may already be waiting on it for the next match.
    if (this.#loads) {
      this.#initialLoad.resolve();
      this.#initialLoad = Promise.withResolvers();
    }
    this.#loads = null;
    this.#tryAgain.reset();
    this.#gameVersion = null;
    this.#forgetSet();
    this.#subscriptions.clear();
    logger.debug('tft overlay data service reset');
  }

  /**
   * Gives the present set if the version is unknown or unchanged, and null while inactive. Even
   * then the version is stored, for `init` to use.
   */
  async applyGameVersion(
    gameVersion: Nullable<string>,
    gameQueue: Nullable<number>,
  ): Promise<GameSet | null> {
    const shortVersion = formatGameVersion(gameVersion);
    if (!shortVersion || shortVersion === this.#gameVersion) return this.#playedSet.gameSet;
    this.#setVersion(shortVersion);
    const isCurrent = this.#activations.current();
    // If two versions arrive during a long load, the task of the first finds the second stored,
    // skips its update and leaves the work to the later task.
    const isOvertaken = () => !isCurrent() || this.#gameVersion !== shortVersion;
    return (
      this.#loads?.add(async () => {
        if (!isOvertaken()) await this.#update(gameVersion, gameQueue, isCurrent);
        return this.#playedSet.gameSet;
      }) ?? null
    );
  }

  /**
   * Only chooses the set; its content is not loaded here.
   */
  async defineGameSet(
    gameVersion: Nullable<string>,
    queueId: Nullable<number>,
    getIsCurrent: Check = () => true,
  ): Promise<GameSet | null> {
    this.#playedSet.reconsider({ gameVersion: gameVersion ?? null, queueId: queueId ?? null });
    await this.#playedSet.choose(getIsCurrent);
    return this.#playedSet.gameSet;
  }

  fetchMyCompositions(): Promise<void> {
    return this.#reload('my', () => this.#dynamicData.fetchMyCompositions());
  }

  fetchCommunityCompositions(): Promise<void> {
    return this.#reload('community', () => this.#dynamicData.fetchCommunityCompositions());
  }

  getGameSet(): GameSet | null {
    return this.#playedSet.gameSet;
  }

  getGameVersion(): string | null {
    return this.#gameVersion;
  }

  /**
   * The joined result of the last finished processing, not the raw lists, which may be newer.
   */
  getDynamicData(): TftDynamicData {
    return this.#data;
  }

  getTftImagesVersion(): string {
    return this.#env.getConfig().tftImagesVersion;
  }

  getAppVersion(): string {
    return this.#env.getVersion();
  }

  getOwAdsDebugMode(): boolean {
    return this.#env.getConfig().owAdsDebugMode;
  }

  [Symbol.dispose](): void {
    this.#forLife.clear();
    this.clear();
  }

  /** Forgets the user's compositions, which belong to the account that was signed in, and may be on the screen. */
  #forgetOwnCompositions(): void {
    // Read before they are forgotten, as it decides whether anything has to be joined and
    // announced anew.
    const { myCompositions } = this.#dynamicData.getDynamicData();
    this.#dynamicData.forgetOwnCompositions();
    if (myCompositions?.length) void this.#process(this.#activations.current());
  }

  #setVersion(shortVersion: string | null): void {
    this.#gameVersion = shortVersion;
    this.#bus.dispatchEvent(TftEventBusKeys.TFT_GAME_VERSION_CHANGED, shortVersion);
  }

  /** Chooses and loads the set as far as that has not succeeded yet, and again after a pause until all is there. */
  async #loadMissing(isCurrent: Check): Promise<void> {
    if (!isCurrent()) return;
    try {
      await this.#playedSet.choose(isCurrent);
      if (!isCurrent()) return;
      if (await this.#fetchSet(isCurrent)) return this.#tryAgain.reset();
    } catch (error) {
      logger.error("can't fetch tft overlay initial data", { error: getErrorMessage(error) });
    }
    // Reached after an error as well as after an incomplete fetch.
    if (isCurrent()) this.#loadMissingLater(isCurrent);
  }

  async #update(gameVersion: Nullable<string>, gameQueue: Nullable<number>, isCurrent: Check): Promise<void> {
    let isWhole = false;
    try {
      await this.defineGameSet(gameVersion, gameQueue, isCurrent);
      // An activation that has ended counts as whole, so it asks for no retry. An error still
      // reaches the caller, but the retry is arranged first.
      isWhole = !isCurrent() || (await this.#fetchSet(isCurrent));
    } finally {
      if (!isWhole && isCurrent()) this.#loadMissingLater(isCurrent);
    }
  }

  #loadMissingLater(isCurrent: Check): void {
    // The retry takes its turn in the queue like any other load, and does nothing once `clear` has
    // removed the queue.
    this.#tryAgain.later(() => this.#loads?.add(() => this.#loadMissing(isCurrent)));
  }

  #forgetSet(): void {
    this.#loadedSets.clear();
    this.#data = NO_DYNAMIC_DATA;
    this.#staticData.reset();
    this.#dynamicData.clear();
  }

  /** True once the set's content and compositions are there. */
  async #fetchSet(isCurrent: Check): Promise<boolean> {
    const gameSet = this.#playedSet.gameSet;
    // Looks the part up at each call, so the same check serves before and after the fetch.
    const isMissing = (part: object) => this.#loadedSets.get(part) !== gameSet;
    // Only parts with a recorded set are asked, so a first load, with nothing recorded, does not
    // count as a change of set.
    const hasOtherSet = this.#loadedSets.keys().some(isMissing);
    if (hasOtherSet) this.#forgetSet();
    const missing = gameSet ? [this.#staticData, this.#dynamicData].filter(isMissing) : [];
    // Kept to see by identity, after the fetch, whether either service has put something new in
    // place.
    const content = this.#staticData.getStaticData();
    const lists = this.#dynamicData.getDynamicData();
    await Promise.all(
      missing.map(async (part) => {
        // An incomplete part is not recorded and therefore counts as missing next time, while a
        // complete one is not fetched again.
        if ((await part.fetchData(gameSet!)) && isCurrent()) this.#loadedSets.set(part, gameSet!);
      }),
    );
    const isNew =
      content !== this.#staticData.getStaticData() || lists !== this.#dynamicData.getDynamicData();
    // Runs for a partial result too, so that what did arrive can be shown before the retry.
    if (isNew) await this.#process(isCurrent);
    // Nothing has taken the other set's place, and the pages still show it.
    if (hasOtherSet && isCurrent() && this.#data === NO_DYNAMIC_DATA)
      this.#bus.dispatchEvent(TftEventBusKeys.TFT_DYNAMIC_DATA_CHANGED);
    return !missing.some(isMissing);
  }

  /**
   * Reloads a list after what is loading already, whose answer may be older than the composition that was just saved.
   */
  async #reload(whose: 'my' | 'community', request: () => Promise<boolean>): Promise<void> {
    const isCurrent = this.#activations.current();
    await this.#loads?.add(async () => {
      if (!isCurrent()) return;
      try {
        const isWhole = await request();
        logger.debug(`tft overlay ${whose} compositions fetched`);
        // Publishes what has arrived before an incomplete answer is treated as a failure.
        await this.#process(isCurrent);
        if (!isWhole) throw new Error('some are missing');
      } catch (error) {
        logger.error(`can't fetch tft overlay ${whose} compositions`, { error: getErrorMessage(error) });
        if (!isCurrent()) return;
        // Without its record the service counts as missing and is fetched again, but not as
        // holding another set, so the data on show stays.
        this.#loadedSets.delete(this.#dynamicData);
        this.#loadMissingLater(isCurrent);
      }
    });
  }

  /** One at a time, so that an earlier one cannot end after a later one. */
  #process(isCurrent: Check): Promise<void> {
    return this.#processings.add(async () => {
      // Joined with no content, they would be compositions without champions.
      if (!isCurrent() || !this.#staticData.getStaticData().connectedChampions) return;
      // The lists are read when the turn comes, not when the call was made, so a run that had to
      // wait works with the newest ones.
      const data = await enrichInPortions(
        this.#dynamicData.getDynamicData(),
        this.#staticData.getStaticData(),
      );
      await this.#messages.prepare(data);
      // Joining and preparing take time in which the match may have ended. The data is stored
      // before the event, so that listeners who ask for it get the new result.
      if (!isCurrent()) return;
      this.#data = data;
      this.#bus.dispatchEvent(TftEventBusKeys.TFT_DYNAMIC_DATA_CHANGED);
    });
  }
}
