import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { ERROR } from '@corvantile/corv-shared/common/types/error';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Generation } from '@corvantile/framework/async/generation';
import { TftQueue } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type {
  TftOverlayPregameDataQuery,
  TftOverlayPregameDataQueryVariables,
  TftPreGameProfileFragment,
} from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftPreGameDataBridge } from '@corvantile/game-tft/match-help/bridges';
import type { TftPreGameData, TftSummonerRef } from '@corvantile/game-tft/match-help/records';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { fetchTftOverlayPreGameData } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import { formatPatchesFilter, formatProfileFilter, mapGameTftQueueToBackendQueue } from './profile-filters';
import { askBackend, type MatchHelpSources, repeatWhileOpen } from './sources';

const logger = getLogger(TftLoggingCategory.TftPreGameDataService);

interface Lobby {
  summoners: readonly TftSummonerRef[];
  gameSet: GameSet;
  queue: GameQueueType;
  gameVersion: Nullable<string>;
}

/** The profiles of the lobby's eight players, asked for once a match. */
export class TftPreGameDataServiceImpl implements TftPreGameDataBridge {
  readonly #sources: MatchHelpSources;
  readonly #generation = new Generation();
  #competitorsData: TftPreGameProfileFragment[] | null = null;
  #currentSummoner: TftSummonerRef | null = null;
  /** The player's own profile. */
  currentSummonerData: TftPreGameProfileFragment | null = null;
  /** Outlasts `reset`, so that match histories can still be asked for after the match. */
  currentQueue: GameQueueType | null = null;
  isLoading = false;

  constructor(sources: MatchHelpSources) {
    this.#sources = sources;
  }

  getPreGameData(): TftPreGameData {
    return {
      competitors: this.#competitorsData,
      currentSummoner: this.#currentSummoner,
      currentQueue: this.currentQueue,
    };
  }

  setCurrentSummoner(summoner: TftSummonerRef | null): void {
    this.#currentSummoner = summoner;
    this.#sources.bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, this.#competitorsData);
  }

  /**
   * Never rejects, and asks again after a failure while the overlay is open. An answer that a reset or a later call
   * has overtaken is dropped.
   */
  async fetchData(
    summoners: readonly TftSummonerRef[],
    gameSet: GameSet,
    queue: GameQueueType,
    gameVersion: Nullable<string>,
  ): Promise<void> {
    const lobby = { summoners, gameSet, queue, gameVersion };
    logger.info('fetching tft overlay pre game data', lobby);
    const isCurrent = this.#generation.next();
    this.isLoading = true;
    this.currentQueue = queue;
    // The set's content names the patches by whose matches players are judged.
    if (!this.#sources.staticData.currentGamePatches) await this.#sources.data.loaded();
    await repeatWhileOpen(
      this.#sources,
      async (tries) => !isCurrent() || this.#request(lobby, isCurrent, tries),
    );
  }

  reset(): void {
    this.#generation.next();
    this.#competitorsData = this.currentSummonerData = this.#currentSummoner = null;
    this.isLoading = false;
  }

  /** False when it fails. */
  async #request(lobby: Lobby, isCurrent: () => boolean, tries: number): Promise<boolean> {
    let isAnswered = false;
    try {
      const variables = this.#variablesFor(lobby);
      if (!variables) logger.error('tft overlay pre game data variables are invalid');
      const answer = variables && (await askBackend(this.#sources, fetchTftOverlayPreGameData, variables));
      if (answer && !answer.tft?.profile) throw new Error('the answer has no list of profiles');
      isAnswered = true;
      if (isCurrent()) this.#take(answer);
    } catch (error) {
      logger.error("can't fetch tft overlay pre game data", { error: getErrorMessage(error), ...lobby });
      if (isCurrent() && tries === 1)
        this.#sources.bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_ERROR, ERROR.API_ERROR);
    }
    if (isCurrent()) this.isLoading = false;
    return isAnswered;
  }

  #variablesFor(lobby: Lobby): TftOverlayPregameDataQueryVariables | null {
    const queue = mapGameTftQueueToBackendQueue(lobby.queue);
    if (!queue) return null;
    const { staticData, clock } = this.#sources;
    return {
      queue,
      patches: formatPatchesFilter(lobby.gameVersion, staticData.currentGamePatches, clock.now()),
      skipBadges: queue === TftQueue.DOUBLE_UP,
      filter: lobby.summoners.map((summoner) => formatProfileFilter(summoner, lobby.gameSet)).filter(isDef),
    };
  }

  #take(answer: TftOverlayPregameDataQuery | null): void {
    logger.debug('tft overlay pre game data fetched');
    const entries = answer?.tft?.profile;
    const competitors = entries?.map((entry) => entry?.profile).filter(isDef) ?? null;
    const ownRiotId = this.#currentSummoner?.riotId;
    logger.info('competitorsData', competitors?.map(riotIdOf));
    logger.info('currentSummoner name', this.#currentSummoner);
    this.#competitorsData = competitors;
    this.currentSummonerData =
      competitors?.find((profile) => ownRiotId && riotIdOf(profile) === ownRiotId) ?? null;

    const { bus } = this.#sources;
    const error = entries?.map((entry) => entry?.error?.message).find(isDef);
    if (isDef(error)) bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_ERROR, error);
    bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, competitors);
  }
}

function riotIdOf({ info }: TftPreGameProfileFragment): string | null {
  return info?.gameName && info.tagLine ? formatUserRiotId(info.gameName, info.tagLine) : null;
}
