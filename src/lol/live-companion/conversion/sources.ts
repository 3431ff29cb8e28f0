/*
 * Declares the services that the conversion depends on, as types only. Users can narrow it to what
 * they need, as `PlayerBuilds` does with `builds` and `staticData`.
 */
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { CurrentBuild } from '../build-import/current-build';
import type { LolLcChampionBuildsServiceImpl } from '../builds/champion-builds-service';
import type { LolDataLoaderServiceImpl } from '../loading/data-loader-service';
import type { TierData } from '../merging/observed-player';
import type { ChampionsById } from './team-members';

/** Where the live companion gets what the client does not tell. None of these rejects when a backend fails. */
export interface LcSources {
  staticData: {
    /**
     * The getters answer at once with what is there, so await the matching `ensure` method first.
     * Even then the champions may be missing, and callers have to allow for that.
     */
    getStaticData(): TierData;
    getChampionsByIdDict(): ChampionsById;
    ensureStaticData(): Promise<unknown>;
    ensureChampions(): Promise<unknown>;
    forgetOldLoads(): void;
    reset(): void;
  };
  spells: {
    /**
     * Spells follow the same pattern: the promise brings no typed result, and the dictionary is
     * read separately.
     */
    fetchSummonerSpells(): Promise<unknown>;
    getSummonerSpellsBySlug(): Dict<{ riotId: Nullable<number | string> }>;
  };
  builds: Pick<LolLcChampionBuildsServiceImpl, 'getBuildsBySlug' | 'endMatch'>;
  loader: LolDataLoaderServiceImpl;
  profiles: { subscribeOnceForRefreshProfile(riotId: string, region: Region): Promise<void> };
  /**
   * Null has to be handled as the settings being unavailable.
   */
  gameSettings: { ensureDataLoaded(): Promise<GameClientSettings | null> };
  currentBuild: Pick<CurrentBuild, 'statusFor'>;
}
