/*
 * Loads the content of one game set through a GraphQL connection, turns it into a connected record
 * with lookup tables, and announces it on the bus. A load asks for the answer, marks empty lists
 * as gaps, builds the record and its tables, and stores them unless a reset came in between. The
 * finders and getters read what was stored last and start no load themselves. A failed request
 * leaves that in place, while an answer with gaps is stored and announced but still reported to
 * the caller as null.
 */
import { setImmediate } from 'node:timers/promises';
import { LastAnswer } from '@corvantile/common/core/data-loaders/last-answer';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { isRefused } from '@corvantile/common/services/gql-api-service/partial-answers';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { Generation } from '@corvantile/framework/async/generation';
import { published } from '@corvantile/framework/bridge/published';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import { recordsOf } from '@corvantile/game-lol/rules/content';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { isValidGameSet } from '@corvantile/game-tft/rules/game-sets';
import { calcCurrentGamePatches, type TftPatch } from '@corvantile/game-tft/rules/patches';
import {
  buildStaticData,
  findersOf,
  NO_STATIC_DATA,
  type TftStaticData,
} from '@corvantile/game-tft/set-data/static-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { fetchTftOverlayStaticData } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftSetIndexes, TftStaticDataService } from './static-data-service.types';

const logger = getLogger(TftLoggingCategory.TftStaticDataService);

type Answer = Awaited<ReturnType<typeof fetchTftOverlayStaticData>>;

/** There is no set without them. */
const NEVER_EMPTY = ['champions', 'synergies', 'gameItems1'] as const;

export class TftStaticDataServiceImpl implements TftStaticDataService {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #clock: Clock;
  /**
   * A load takes its check from here when it starts, and a reset moves on to the next generation,
   * so loads begun before the reset no longer store anything.
   */
  readonly #resets = new Generation();
  readonly #answers: LastAnswer<Answer>;
  /**
   * The stored answer if it lacked a needed section, otherwise null. The next answer with gaps is
   * compared with it.
   */
  #answerWithGaps: Answer | null = null;
  #data = NO_STATIC_DATA;
  #finders = findersOf(NO_STATIC_DATA);
  /**
   * Undefined until the first load is stored. A reset leaves it alone.
   */
  #indexes: TftSetIndexes | undefined;
  /**
   * A count and not a flag, because loads can overlap: when the first of two ends, one is left and
   * `isLoading` stays true.
   */
  #runningLoads = 0;

  constructor(bus: BaseEventBus, gql: GqlApiService, clock: Clock) {
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
    this.#answers = new LastAnswer(clock);
  }

  /**
   * The finders are looked up at each call, so a function handed out once also sees data loaded
   * later, and as an arrow function it can be passed on without its object.
   */
  readonly findChampionBySlug = (slug: Nullable<string>) => this.#finders.findChampionBySlug(slug);
  readonly findSynergyBySlug = (slug: Nullable<string>) => this.#finders.findSynergyBySlug(slug);
  readonly findGameItemBySlug = (slug: Nullable<string>) => this.#finders.findGameItemBySlug(slug);
  readonly findBasicGameItemBySlug = (slug: Nullable<string>) => this.#finders.findBasicGameItemBySlug(slug);

  get championsDictByRiotApi() {
    return this.#indexes?.championsDictByRiotApi ?? null;
  }

  get hextechAugmentsDictByRiotApi() {
    return this.#indexes?.hextechAugmentsDictByRiotApi ?? null;
  }

  get hextechAugmentsDictByName() {
    return this.#indexes?.hextechAugmentsDictByName ?? null;
  }

  get currentGamePatches() {
    return this.#indexes?.currentGamePatches ?? null;
  }

  get isLoading(): boolean {
    return this.#runningLoads > 0;
  }

  getStaticData(): TftStaticData {
    return this.#data;
  }

  /**
   * The errors thrown in here also serve as exits: they end in the `catch`, which logs them and
   * gives null.
   */
  async fetchData(gameSet: GameSet): Promise<TftStaticData | null> {
    logger.debug('fetching tft overlay static data', { gameSet });
    // Must be taken before the first wait, or a reset during that wait would go unnoticed.
    const isCurrent = this.#resets.current();
    const variables = { filterBySet: fieldEquals('gameSet', gameSet) };
    this.#runningLoads++;
    try {
      // The set can come from the settings file or a page.
      if (!isValidGameSet(gameSet)) throw new Error('Invalid game set');
      const connection = await this.#gql.getConnection(GqlConnectionType.TFT_GQL_STATIC_DATA_CONNECTION);
      // Empty lists are replaced inside the callback, so what it passes to `ask` already has its
      // gaps marked.
      const answer = await this.#answers.ask(gameSet, async () =>
        withoutEmptyLists(await fetchTftOverlayStaticData(this.#clock, connection, variables)),
      );
      logger.debug('tft overlay static data fetched', { isDataExist: true });
      // A refused answer needs just the three sections without which there is no set. In other
      // answers a missing `patchesList`, for example, is a gap as well.
      const needed = isRefused(answer)
        ? NEVER_EMPTY.map((section) => answer[section])
        : Object.values(answer);
      const isWhole = needed.every(isDef);
      // It is asked for again and again, and each new record is a megabyte that has to cross to the pages.
      if (!isWhole && isDeepEqual(answer, this.#answerWithGaps))
        throw new Error('the answer has the same gaps');
      // Reading the answer, connecting it and freezing it each take a turn of their own.
      await setImmediate();
      // The record and its indexes are both finished before either is stored, so an error here
      // leaves the earlier pair matching.
      const data = buildStaticData(answer);
      const indexes = indexesOf(data, recordsOf(answer.patchesList), this.#clock.now());
      await setImmediate();
      // Checked after the last wait. Nothing below waits, so no reset can slip in between this
      // check and the storing.
      if (!isCurrent()) return null;
      this.#store(data);
      this.#indexes = indexes;
      this.#answerWithGaps = isWhole ? null : answer;
      // Sent once data, finders and indexes are all replaced, so a listener that reads them at
      // once gets the new set.
      this.#bus.dispatchEvent(TftEventBusKeys.TFT_STATIC_DATA_CHANGED);
      // By now the incomplete data is stored and announced. The error just makes the result null
      // and leaves a line in the log.
      if (this.#answerWithGaps) throw new Error('the answer lacks a section');
      return this.#data;
    } catch (error) {
      logger.error("can't fetch tft overlay static data", { error: getErrorMessage(error), variables });
      return null;
    } finally {
      this.#runningLoads--;
    }
  }

  /**
   * Forgetting the answer with gaps matters: if the same one arrived after a reset, it would
   * otherwise be turned down as a repeat and the record would stay empty.
   */
  reset(): void {
    this.#resets.next();
    this.#answerWithGaps = null;
    const { connectedChampionsWithoutHidden, badges, badgesDict } = this.#data;
    this.#store({ ...NO_STATIC_DATA, connectedChampionsWithoutHidden, badges, badgesDict });
    logger.debug('tft overlay static data service reset');
  }

  /**
   * Replaces the record and its finders together, so a lookup doesn't search a record that is no
   * longer current.
   */
  #store(data: TftStaticData): void {
    this.#data = published(data);
    this.#finders = findersOf(data);
  }
}

/** Such a list is a gap, like a section that the store could not make. */
function withoutEmptyLists(answer: Answer): Answer {
  // Changes the answer in place: `champions: []` becomes null, while a section that is already
  // null or undefined is left as it is.
  for (const section of NEVER_EMPTY) if (answer[section]?.length === 0) answer[section] = null;
  return answer;
}

function indexesOf(data: TftStaticData, patches: readonly TftPatch[], now: number): TftSetIndexes {
  // Entries without a value under the key are dropped first, so they can't end up together under a
  // meaningless entry of the dictionary.
  const by = <T>(key: keyof T, list: Nullable<readonly T[]>) =>
    dictByKey(
      list?.filter((entry) => entry[key]),
      key,
    );
  return {
    championsDictByRiotApi: by('riotapi', data.connectedChampions),
    hextechAugmentsDictByRiotApi: by('riotapi', data.hextechAugments),
    hextechAugmentsDictByName: by('name', data.hextechAugments),
    currentGamePatches: calcCurrentGamePatches(patches, now),
  };
}
