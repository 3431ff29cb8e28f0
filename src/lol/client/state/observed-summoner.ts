/*
 * Fills in the signed-in user's name, id and region on the state, asking the game client only for
 * the part that is missing. `connect` starts the lookups it needs side by side, then the two
 * connect functions write the answers into `observableSummoner`, changing the given state itself.
 * The name lookup repeats its request until a named user comes back or the client is no longer
 * connected, and a failed one ends as null.
 */
import { DEFAULT_RETRY_CONFIG, requestWithRetryWrapper } from '@corvantile/common/utils/request';
import { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { Clock } from '@corvantile/framework/time/clock';
import type { LcuObservableSummoner, LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { LcuCurrentSummoner, LcuRegionLocale } from '@corvantile/game-lol/client/payloads';
import { RiotRegion } from '@corvantile/game-lol/client/riot-region';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LcuApiService } from '../rest/lcu-api-service.types';
import { TimelyLookups } from './timely-lookups';

const logger = getLogger(LolLoggingCategory.LcuStateService);

export type SummonerApi = Pick<LcuApiService, 'getCurrentSummoner' | 'getRegionLocale' | 'isConnected'>;

/**
 * Read or spread into a new object, never written to, so one shared constant can stand in for
 * every state without a user.
 */
const NOBODY: LcuObservableSummoner = { riotId: null, summonerId: null, region: null, riotRegion: null };
const PATIENCE_MS = 2000;
const SUMMONER_RETRIES = { retries: 7, delay: 500 };

export function connectSummonerInfo(state: LcuState, riotId: string, summonerId: number): void {
  state.observableSummoner = { ...(state.observableSummoner ?? NOBODY), riotId, summonerId };
}

/** The client of the test realm names an ordinary web region, so there its own region decides. */
export function connectSummonerRegion(state: LcuState, region: Region, riotRegion: string | null): void {
  // The name and id set earlier survive the spread. With a `riotRegion` of PBE the stored region
  // is PBE whatever `region` was passed; with another value, or null, the passed one stays.
  state.observableSummoner = {
    ...(state.observableSummoner ?? NOBODY),
    region: riotRegion === RiotRegion.PBE ? Region.PBE : region,
    riotRegion,
  };
}

/** What the client tells of the signed-in user. */
export class ObservedSummoner {
  readonly #summoner: TimelyLookups<LcuCurrentSummoner>;
  readonly #locale: TimelyLookups<LcuRegionLocale>;

  constructor(api: SummonerApi, clock: Clock, onLate: () => void) {
    // Both lookups get the same `onLate`, which takes no argument, so its owner can't tell from
    // the call which of them was late.
    const timely = { patienceMs: PATIENCE_MS, onLate };
    this.#summoner = new TimelyLookups(clock, { ...timely, ask: () => fetchCurrentSummoner(api, clock) });
    this.#locale = new TimelyLookups(clock, { ...timely, ask: () => api.getRegionLocale() });
  }

  /** Fills in what the state lacks, as far as it is known by now. */
  async connect(state: LcuState): Promise<void> {
    const { riotId, region } = state.observableSummoner ?? NOBODY;
    // A null in place of a lookup keeps the two results in position, and the checks below then
    // leave the known part alone.
    const [summoner, locale] = await Promise.all([
      riotId ? null : this.#summoner.find(),
      region ? null : this.#locale.find(),
    ]);
    if (summoner)
      connectSummonerInfo(state, formatUserRiotId(summoner.gameName, summoner.tagLine), summoner.summonerId);
    if (locale?.region) connectSummonerRegion(state, locale.webRegion, locale.region);
  }
}

/** A client that has only just started answers without a name until its user is signed in. */
async function fetchCurrentSummoner(api: SummonerApi, clock: Clock): Promise<LcuCurrentSummoner | null> {
  const hasName = (summoner: LcuCurrentSummoner | null) => Boolean(summoner?.gameName && summoner.tagLine);
  // A request outlasts the try that gave up on it, and then serves the next one.
  const requests = new InFlight<LcuCurrentSummoner | null>();
  try {
    const summoner = await requestWithRetryWrapper(
      clock,
      () => requests.share(undefined, () => api.getCurrentSummoner()),
      {
        ...DEFAULT_RETRY_CONFIG,
        ...SUMMONER_RETRIES,
        logger: (message) => logger.info('Current summoner request', message),
        until(answer) {
          logger.info('Current summoner request response', answer);
          return hasName(answer) || !api.isConnected();
        },
      },
    );
    // The name is checked again because a lost connection also ends the tries, and then the last
    // answer may lack one. A summoner id of 0 counts as missing too.
    return hasName(summoner) && summoner?.summonerId ? summoner : null;
  } catch (error) {
    logger.warn('Error occurred while current summoner lcu request', { error: getErrorMessage(error) });
    return null;
  }
}
