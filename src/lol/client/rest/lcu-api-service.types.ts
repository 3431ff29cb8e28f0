import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import type {
  LcuChampSelectSession,
  LcuCurrentSummoner,
  LcuFlowSession,
  LcuPlayerSlot,
  LcuQuickPlaySettings,
  LcuRegionLocale,
  LolApiPerksPageData,
  SummonerWithIcon,
} from '@corvantile/game-lol/client/payloads';
import type { LcuSummoner } from '../payloads/region-and-summoner';

/**
 * The client's REST API. No operation fails: without a client, or after six tries (up to 95 s), it gives null or
 * false. An `unknown` result is the client's answer unchecked: true for status 204, undefined for 404.
 */
export interface LcuApiService {
  setConnectionInfo(credentials: LocalApiCredentials): void;
  resetConnectionInfo(): void;
  /** Whether credentials are set; the client is not asked. */
  isConnected(): boolean;

  getCurrentSummoner(): Promise<LcuCurrentSummoner | null>;
  getSummonerWithIcon(): Promise<SummonerWithIcon | null>;
  getSummoner(summonerId: number): Promise<LcuSummoner | null>;
  getRegionLocale(): Promise<LcuRegionLocale | null>;
  getGameFlowSession(): Promise<LcuFlowSession | null>;
  getChampionSession(): Promise<LcuChampSelectSession | null>;
  getQuickPlaySettings(): Promise<LcuQuickPlaySettings | null>;
  patchChampSelectSession(selection: { spell1Id?: number; spell2Id?: number }): Promise<unknown>;

  getPerksAllPages(): Promise<LolApiPerksPageData[] | null>;
  getPerksInventory(): Promise<{ canAddCustomPage?: boolean } | null>;
  /** Gives the page as the client stored it, with its new id. */
  setPerksNewPages(page: LolApiPerksPageData): Promise<LolApiPerksPageData | null>;
  /** Writes over the page with its id. As with a new one, the client also makes it the current page. */
  replacePerksPage(page: LolApiPerksPageData): Promise<unknown>;
  changeCurrentPage(id: number): Promise<unknown>;
  deletePerksPage(id: number): Promise<unknown>;

  /** The champions that the user has chosen in a quick-play lobby. Null outside one. */
  getPlayerSlots(): Promise<LcuPlayerSlot[] | null>;
  /** Takes the whole list, and refuses one that has not changed. */
  setPlayerSlots(slots: LcuPlayerSlot[]): Promise<unknown>;

  showLeagueClient(): Promise<boolean>;
  acceptMatch(): Promise<boolean>;
  declineMatch(): Promise<boolean>;

  getGameSettings(): Promise<unknown>;
  getGameVersion(): Promise<unknown>;
  getMatchDetails(matchId: number | string): Promise<unknown>;
  getMatchTimeline(matchId: number | string): Promise<unknown>;
  /** May take two minutes for each try. */
  getEndOfGameStats(): Promise<unknown>;
}
