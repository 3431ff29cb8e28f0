/*
 * Gives the game client's local REST API as methods with typed results. A read passes through
 * #read, #fetch and #ask to the connector that is set at that moment, and its answer comes back
 * through a schema check and, for some resources, a normalizer. Most writes go straight to #ask,
 * while the calls that give a boolean look for the connector themselves. Nothing reaches the
 * client before setConnectionInfo, and until then calls resolve to null or false. All connectors
 * made here share one abort signal, so disposal ends the calls of replaced ones too.
 */
import { setMaxListeners } from 'node:events';
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import type { Schema } from '@corvantile/common/utils/schema-validation';
import type { Timers } from '@corvantile/framework/time/waits';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type {
  LcuPlayerSlot,
  LcuQuickPlaySettings,
  LolApiPerksPageData,
  SummonerWithIcon,
} from '@corvantile/game-lol/client/payloads';
import { getLogger, LolLoggingCategory } from '../../logging';
import { normalizeChampSelectSession } from '../payloads/champ-select-session';
import { checkPayload } from '../payloads/check-payload';
import { normalizeFlowSession } from '../payloads/flow-session';
import { hidingSecrets } from '../payloads/hide-secrets';
import type { Normalizer } from '../payloads/lcu-event';
import { normalizeQuickPlaySettingsUpdate } from '../payloads/matchmaking';
import {
  type LcuSummoner,
  normalizeCurrentSummoner,
  normalizeRegionLocale,
} from '../payloads/region-and-summoner';
import {
  ChampionSelectSessionSchema,
  GameFlowSessionSchema,
  PerksInventorySchema,
  PerksPageDataSchema,
  PerksPagesDataSchema,
  PlayerSlotsSchema,
  QuickPlaySettingsUpdateSchema,
  RegionLocaleSchema,
  SummonerSchema,
} from '../payloads/schemas';
import type { LcuApiService } from './lcu-api-service.types';
import { LcuHttpsConnector } from './lcu-https-connector';

const logger = hidingSecrets(getLogger(LolLoggingCategory.LcuApiService));

const PAGES = '/lol-perks/v1/pages';
const PLAYER_SLOTS = '/lol-lobby/v1/lobby/members/localMember/player-slots';

/** After a match a slow PC is busy, and this record is written only then. */
const END_OF_GAME_TIMEOUT_MS = 120_000;

export class LcuApiServiceImpl implements LcuApiService, Disposable {
  readonly #agent: LocalApiAgent;
  readonly #clock: Timers;
  /**
   * Lives as long as the service and goes to each connector. An aborted signal stays aborted, so
   * the service cannot be used again after disposal.
   */
  readonly #ending = new AbortController();
  #lcuApiTransport: LcuHttpsConnector | undefined;

  constructor(agent: LocalApiAgent, clock: Timers) {
    this.#agent = agent;
    this.#clock = clock;
    // Every call under way listens, and a champion select asks for ten names at once.
    setMaxListeners(0, this.#ending.signal);
  }

  setConnectionInfo(credentials: LocalApiCredentials): void {
    // Replaces the connector without touching calls under way: they hold the one they began with
    // and finish with its credentials.
    this.#lcuApiTransport = new LcuHttpsConnector(credentials, this.#agent, this.#clock, this.#ending.signal);
  }

  resetConnectionInfo(): void {
    // Only forgets the connector. Later calls get null or false, but requests already begun run
    // on; ending them is left to disposal.
    this.#lcuApiTransport = undefined;
  }

  isConnected(): boolean {
    return this.#lcuApiTransport !== undefined;
  }

  getCurrentSummoner() {
    return this.#read(LcuUri.CURRENT_SUMMONER, SummonerSchema, normalizeCurrentSummoner);
  }

  async getSummonerWithIcon(): Promise<SummonerWithIcon | null> {
    // The two reads run one after the other, and the second is made even when the first gave null.
    // If either is missing the whole result is null, never a half-filled record.
    const summoner = await this.getCurrentSummoner();
    const locale = await this.getRegionLocale();
    if (!summoner || !locale) return null;
    const { gameName, tagLine, profileIconId, accountId, summonerLevel } = summoner;
    // An icon id of 0 counts as no icon: 29 becomes '29', 0 becomes null.
    const icon = profileIconId ? String(profileIconId) : null;
    return { gameName, tagLine, icon, region: locale.webRegion, accountId, summonerLevel };
  }

  getSummoner(summonerId: number) {
    return this.#read<LcuSummoner>(`/lol-summoner/v1/summoners/${summonerId}`, SummonerSchema);
  }

  getRegionLocale() {
    return this.#read(LcuUri.REGION_LOCALE, RegionLocaleSchema, normalizeRegionLocale);
  }

  getGameFlowSession() {
    return this.#read(LcuUri.FLOW_SESSION, GameFlowSessionSchema, normalizeFlowSession);
  }

  getChampionSession() {
    return this.#read(LcuUri.CHAMP_SELECT_SESSION, ChampionSelectSessionSchema, normalizeChampSelectSession);
  }

  async getQuickPlaySettings() {
    const read = (path: string) =>
      this.#read<LcuQuickPlaySettings>(path, QuickPlaySettingsUpdateSchema, normalizeQuickPlaySettingsUpdate);
    // The second path is asked only when the first gave null, be it for want of a client, failed
    // tries or an answer that did not fit the schema.
    return (await read(LcuUri.SWIFTPLAY_PREFERENCES)) ?? read(LcuUri.SWIFTPLAY_SETTINGS_UPDATE);
  }

  patchChampSelectSession(selection: object) {
    return this.#ask((client) => client.patch('/lol-champ-select/v1/session/my-selection', selection));
  }

  getPerksAllPages() {
    return this.#read<LolApiPerksPageData[]>(PAGES, PerksPagesDataSchema);
  }

  getPerksInventory() {
    return this.#read<{ canAddCustomPage?: boolean }>('/lol-perks/v1/inventory', PerksInventorySchema);
  }

  async setPerksNewPages(page: LolApiPerksPageData) {
    const stored = await this.#ask((client) => client.post(PAGES, page));
    // Unlike the other writes, this one checks its answer, because callers go on to use the id in
    // it.
    return checkPayload<LolApiPerksPageData>(stored, PerksPageDataSchema, logger);
  }

  replacePerksPage(page: LolApiPerksPageData) {
    return this.#ask((client) => client.put(`${PAGES}/${page.id}`, page));
  }

  changeCurrentPage(id: number) {
    // The body is the bare number, not an object: for page 7 the JSON sent is 7.
    return this.#ask((client) => client.put(LcuUri.CURRENT_PERKS_PAGE, id));
  }

  deletePerksPage(id: number) {
    return this.#ask((client) => client.delete(`${PAGES}/${id}`));
  }

  getPlayerSlots() {
    return this.#read<LcuPlayerSlot[]>(PLAYER_SLOTS, PlayerSlotsSchema);
  }

  setPlayerSlots(slots: LcuPlayerSlot[]) {
    return this.#ask((client) => client.put(PLAYER_SLOTS, slots));
  }

  async showLeagueClient(): Promise<boolean> {
    // Leaves before the log line below, so that a missing client is not logged as a failed
    // attempt.
    if (!this.#lcuApiTransport) return false;
    // A 204 answer comes as true and gives true. Null after the last failed try, or undefined for
    // a 404, gives false.
    const isOk = Boolean(await this.#lcuApiTransport.post('/riotclient/ux-show'));
    logger.info('Whether were able to show the league client window', { isOk });
    return isOk;
  }

  acceptMatch() {
    return this.#answerReadyCheck('accept');
  }

  declineMatch() {
    return this.#answerReadyCheck('decline');
  }

  getGameSettings() {
    return this.#fetch('/lol-game-settings/v1/game-settings');
  }

  getGameVersion() {
    return this.#fetch('/lol-patch/v1/game-version');
  }

  getMatchDetails(matchId: number | string) {
    // Encoding keeps the id within one path segment, so '12/3' becomes '12%2F3'. It also turns a
    // dollar sign into %24, which replace would otherwise read as a pattern of its own. A plain
    // 4711 stays as it is.
    return this.#fetch(LcuUri.MATCH_DETAILS.replace('{gameId}', encodeURIComponent(matchId)));
  }

  getMatchTimeline(matchId: number | string) {
    return this.#fetch(LcuUri.MATCH_TIMELINE.replace('{gameId}', encodeURIComponent(matchId)));
  }

  getEndOfGameStats() {
    // The longer limit holds for each try, not for all of them together.
    return this.#fetch('/lol-end-of-game/v1/eog-stats-block', END_OF_GAME_TIMEOUT_MS);
  }

  [Symbol.dispose](): void {
    // The connector goes first, so that code woken by the abort finds none and cannot begin a new
    // request. The abort then makes the calls under way resolve to null.
    this.resetConnectionInfo();
    this.#ending.abort();
  }

  async #answerReadyCheck(answer: 'accept' | 'decline'): Promise<boolean> {
    if (!this.#lcuApiTransport) return false;
    const data = await this.#lcuApiTransport.post(`/lol-matchmaking/v1/ready-check/${answer}`);
    const isOk = Boolean(data);
    logger.info(`Whether were able to ${answer} match`, { isOk, data });
    return isOk;
  }

  async #read<Result>(path: string, schema: Schema, normalize?: Normalizer<Result>): Promise<Result | null> {
    const valid = await checkPayload<Result>(await this.#fetch(path), schema, logger);
    // The normalizer runs only on a payload that passed the check. The cast to never fits any
    // parameter type, so the compiler does not notice a schema paired with the wrong normalizer;
    // the calling method must match them.
    return valid && normalize ? normalize(valid as never, logger) : valid;
  }

  #fetch(path: string, timeout?: number): Promise<unknown> {
    return this.#ask((client) => client.fetch(path, timeout));
  }

  async #ask(request: (client: LcuHttpsConnector) => Promise<unknown>): Promise<unknown> {
    // The connector is picked once, as the call begins, and a later reset does not take it away.
    // Methods that make several calls pick it anew for each, so a reset between two of them makes
    // the second give null.
    return this.#lcuApiTransport ? request(this.#lcuApiTransport) : null;
  }
}
