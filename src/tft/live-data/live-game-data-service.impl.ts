/*
 * Holds what the game events provider tells about the current TFT match and announces changes on
 * the bus. Updates arrive through processEvent, a snapshot fills in what was missed, and both run
 * through the same handlers, which store the data before they dispatch. Raw records are kept
 * beside the formatted ones so that they can be read again when the set's static data change. A
 * reset swaps the whole match record at once, while the lists of players live outside it because
 * the next match's players may be named early.
 */
import type { LiveGameEvent } from '@corvantile/common/game-controllers/base-live-data-controller';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GepGameEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Clock } from '@corvantile/framework/time/clock';
import { OwLiveGameFeatures as Feature } from '@corvantile/game-lol/live-data/provider-data';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type {
  TftItemShopItem,
  TftLiveAugments,
  TftLiveAugmentsRaw,
  TftMeInfo,
  TftPickedAugmentsRaw,
  TftPiecesRaw,
  TftPlayerTagline,
  TftShopChampion,
} from '@corvantile/game-tft/live-data/records';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';
import { activeTftGameIds, type Provider, readSnapshot } from '../client/provider';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftSetIndexes } from '../set-data/static-data-service.types';
import type { TftLiveGameDataService } from './live-game-data-service.types';
import {
  areAllAmong,
  formatAugmentsLiveData,
  formatItemShopItems,
  formatLiveDataChampions,
  formatMatchInfo,
  formatMeInfo,
  formatPickedAugmentsLiveData,
  formatShopChampions,
  formatTaglines,
  isNewAugmentsSelectionRound,
  parsePieces,
  parseRecord,
  type Values,
} from './provider-records';

const logger = getLogger(TftLoggingCategory.TftLiveGameDataService);

/** The game does not always report that the player has chosen. */
export const ITEM_OFFER_LIFE_MS = 30_000;

type SetDictionaries = Pick<TftSetIndexes, 'championsDictByRiotApi' | 'hextechAugmentsDictByRiotApi'>;

/**
 * Pieces as the provider gave them, and the champions that the set's dictionary made of them.
 */
interface Pieces {
  raw: TftPiecesRaw | null;
  champions: TftConnectedChampion[] | null;
}

/** All that a reset forgets. */
class MatchData {
  shopRaw: TftPiecesRaw | null = null;
  shop: TftShopChampion[] | null = null;
  /**
   * Taken as visible until a shop_visible event says otherwise.
   */
  isShopVisible = true;
  board: Pieces = { raw: null, champions: null };
  bench: Pieces = { raw: null, champions: null };
  augmentsRaw: TftLiveAugmentsRaw | null = null;
  augments: TftLiveAugments | null = null;
  /**
   * How many augment offers this match has had, given out as the selection round number.
   */
  augmentOffers = 0;
  pickedAugmentsRaw: TftPickedAugmentsRaw | null = null;
  pickedAugments: TftAugment[] | null = null;
  itemOffer: TftItemShopItem[] | null = null;
  round: string | null = null;
  me: TftMeInfo | null = null;
}

export class TftLiveGameDataServiceImpl implements TftLiveGameDataService, Disposable {
  readonly #bus: BaseEventBus;
  /**
   * The dictionaries are looked up on this object at each use, not copied, so a handler that runs
   * after a set change reads the current ones.
   */
  readonly #set: SetDictionaries;
  readonly #provider: Provider;
  readonly #clock: Clock;
  /**
   * Listeners that live from start to stop, unlike #setChanges, which lasts until the service is
   * disposed of.
   */
  readonly #whileStarted: SubscriptionScope;
  readonly #setChanges: Disposable;
  /**
   * Moves on with each reset, so that an answer requested before it can be told apart and dropped.
   */
  readonly #matches = new Generation();
  #data = new MatchData();
  #players: TftPlayerTagline[] = [];
  /** Those of the last match, as long as the provider may still name them. */
  #lastPlayers = this.#players;
  /**
   * Key of the owned champions sent last. Null equals no key, so the first announcement goes out
   * even when the player owns nothing.
   */
  #announcedChampions: string | null = null;
  #itemOfferTimer: Disposable | undefined;

  constructor(bus: BaseEventBus, set: SetDictionaries, provider: Provider, clock: Clock) {
    this.#bus = bus;
    this.#set = set;
    this.#provider = provider;
    this.#clock = clock;
    this.#whileStarted = new SubscriptionScope(bus);
    this.#setChanges = bus.addEventListener(Event.TFT_STATIC_DATA_CHANGED, () => this.#onStaticDataChanged());
    const xp = { level: 1, current_xp: 0, xp_max: 0 };
    this.#data.me = { rank: null, health: 100, gold: 0, summonerName: null, xp };
  }

  /**
   * Compares the two player lists by identity. After a stop they are the same array unless a newer
   * list was announced since; the old one is emptied here, the newer one kept for the match that
   * begins.
   */
  start(): void {
    logger.info('tft live game service started');
    this.reset();
    // The next match's players may have been named before it began.
    if (this.#players === this.#lastPlayers) this.#players = [];
    const scope = this.#whileStarted;
    // A second start without a stop would otherwise handle each event twice.
    scope.clear();
    scope.listen(DesktopEventBusKeys.GAME_EVENT, (event) => this.#onGameEvent(event));
    scope.listen(DesktopEventBusKeys.GAME_DATA_AVAILABLE, () => this.checkInGameData());
    scope.listen(DesktopEventBusKeys.ERROR, (info) => logger.error('live data error', { info }));
    // The match may be running already, in which case no GAME_DATA_AVAILABLE need follow.
    if (activeTftGameIds(this.#provider).length > 0) this.checkInGameData();
    else logger.warn('No active game detected, cannot register event features');
  }

  /**
   * Match data stay readable until the next reset. When the game has exited, both lists become the
   * same empty array, so nobody counts as a player of the last match any more.
   */
  stop(hasGameExited = false): void {
    logger.info('tft live game service stopped');
    if (hasGameExited) this.#players = [];
    // A match that came to nothing may have named none.
    if (hasGameExited || this.#players.length > 0) this.#lastPlayers = this.#players;
    this.#whileStarted.clear();
  }

  /**
   * The generation moves on first, which makes snapshots still being read worthless. The timer has
   * to go too, or it would clear an item offer of the next match. Of all that is emptied, only the
   * owned champions are announced; listeners for the rest get no event from here.
   */
  reset(): void {
    logger.info('reset');
    this.#matches.next();
    this.#data = new MatchData();
    dispose(this.#itemOfferTimer);
    this.#announceOwnedChampions();
  }

  processEvent(feature: string, update: LiveGameEvent | null | undefined): void {
    if (!update) return;
    logger.debug('processEvent', update);
    switch (feature) {
      case Feature.STORE:
        return this.#onStore(update.store);
      case Feature.BOARD:
        return this.#onBoard(update.board);
      case Feature.BENCH:
        return this.#onBench(update.bench);
      case Feature.ME:
        return this.#onMe(update.me);
      case Feature.ROSTER:
        return this.#onRoster(update.roster);
      case Feature.MATCH_INFO:
        return this.#onMatchInfo(update.match_info);
      // Augment updates also come under `me`, and inside it the offer sits under a second `me`.
      case Feature.AUGMENTS:
        return this.#onAugments(update.me);
    }
  }

  checkInGameData(): void {
    logger.debug('check in game data');
    // Taken before the read begins. If a reset happens while the snapshot is on its way,
    // isSameMatch turns false and the old match's data are not written into the new record.
    const isSameMatch = this.#matches.current();
    this.getGameInfo()
      .then((snapshot) => {
        logger.info('in game data successfully checked', Object.keys(snapshot));
        if (isSameMatch()) this.#takeSnapshot(snapshot);
      })
      .catch((error: unknown) =>
        logger.error('check in game data catch error', { error: getErrorMessage(error) }),
      );
  }

  /**
   * Uses the first active game. With none, the promise rejects, which checkInGameData logs and a
   * direct caller has to handle.
   */
  async getGameInfo(): Promise<GameInfoSnapshot> {
    const [gameId] = activeTftGameIds(this.#provider);
    if (!gameId) throw new Error('No TFT game process');
    return readSnapshot(this.#clock, this.#provider, gameId);
  }

  /**
   * These getters look up #data at each call because a reset replaces the object. As arrow
   * functions they can be passed on without losing `this`.
   */
  readonly getShopChampions = () => this.#data.shop;
  readonly getBoardChampions = () => this.#data.board.champions;
  readonly getBoardChampionsRaw = () => this.#data.board.raw;
  readonly getBenchChampionsRaw = () => this.#data.bench.raw;
  readonly getAugments = () => this.#data.augments;
  readonly getAugmentsRaw = () => this.#data.augmentsRaw;
  readonly getAugmentsSelectionRoundNumber = () => this.#data.augmentOffers;
  readonly getPickedAugments = () => this.#data.pickedAugments;
  readonly getItemShopItems = () => this.#data.itemOffer;
  readonly getIsShopVisible = () => this.#data.isShopVisible;
  readonly getCurrentRound = () => this.#data.round;
  readonly getPlayers = () => this.#players;

  /**
   * The set drops repeats by object identity, so a champion on both board and bench counts once if
   * both lists hold the same object. The result is a new array with the dearest first (costs 1, 4,
   * 2 come out as 4, 2, 1), or null when there is none.
   */
  getUniqueLiveGameChampions(): TftConnectedChampion[] | null {
    const { board, bench } = this.#data;
    const owned = new Set([...(board.champions ?? []), ...(bench.champions ?? [])]);
    return owned.size > 0 ? [...owned].sort((a, b) => b.cost - a.cost) : null;
  }

  getOwnedChampionSlugs(): string[] {
    return this.getUniqueLiveGameChampions()?.map(({ slug }) => slug) ?? [];
  }

  [Symbol.dispose](): void {
    this.#whileStarted.clear();
    dispose(this.#setChanges);
    dispose(this.#itemOfferTimer);
  }

  // Pieces

  #readPieces(value: unknown, place: 'BOARD' | 'BENCH'): Pieces {
    const raw = parsePieces(value, place);
    return { raw, champions: formatLiveDataChampions(raw, this.#set.championsDictByRiotApi) };
  }

  #onBoard(board: Values): void {
    // An update without board_pieces says nothing about the board, so the last known one stays.
    if (!isDef(board?.board_pieces)) return;
    this.#data.board = this.#readPieces(board?.board_pieces, 'BOARD');
    this.#bus.dispatchEvent(Event.TFT_BOARD_CHAMPIONS_CHANGED, this.#data.board.champions);
    this.#announceOwnedChampions();
  }

  #onBench(bench: Values): void {
    if (!isDef(bench?.bench_pieces)) return;
    this.#data.bench = this.#readPieces(bench?.bench_pieces, 'BENCH');
    this.#announceOwnedChampions();
  }

  #announceOwnedChampions(): void {
    const slugs = this.getOwnedChampionSlugs();
    // Sorted only for the comparison, on a copy, so the event still carries the slugs by cost. A
    // champion moved from bench to board gives the same key and sends nothing.
    const key = slugs.toSorted().join(',');
    if (key === this.#announcedChampions) return;
    this.#announcedChampions = key;
    this.#bus.dispatchEvent(Event.TFT_OWNED_CHAMPIONS_CHANGED, slugs);
  }

  #onStore(store: Values): void {
    const data = this.#data;
    const slots = parsePieces(store?.shop_pieces, 'STORE');
    const owned = [data.board.raw, data.bench.raw];
    // Pieces that cannot be read leave the earlier shop in place, and the event below goes out all
    // the same. Board and bench are passed as they stand at this moment; a later change to them
    // does not format the shop anew.
    if (slots) {
      data.shopRaw = slots;
      data.shop = formatShopChampions(slots, owned, this.#set.championsDictByRiotApi);
    }
    this.#bus.dispatchEvent(Event.TFT_SHOP_CHAMPIONS_CHANGED, data.shop);
  }

  #onGameEvent(event: GepGameEvent): void {
    logger.debug('onGameUpdatesHandler', event);
    if (event.key !== 'shop_visible') return;
    // The value may be a boolean or its text; anything other than true or 'true' means hidden.
    this.#data.isShopVisible = event.value === true || event.value === 'true';
    this.#bus.dispatchEvent(Event.TFT_SHOP_VISIBLE_CHANGED, this.#data.isShopVisible);
  }

  // Players and rounds

  #onMe(me: Values): void {
    const playerInfo = (this.#data.me = formatMeInfo(me, this.#data.me));
    logger.info('Player info changed', { playerInfo });
    this.#bus.dispatchEvent(Event.TFT_PLAYER_INFO, playerInfo);
  }

  #onRoster(roster: Values): void {
    this.#announcePlayers(formatTaglines(parseRecord(roster?.player_status)));
  }

  /** The list grows while the match loads, and may shrink when players are out. Only somebody new is news. */
  #announcePlayers(playersTagline: TftPlayerTagline[]): void {
    if (areAllAmong(playersTagline, this.#players)) return;
    // The new list replaces the old one rather than joining it: with A and B known, A and C leaves
    // A and C. It is stored before the dispatch so that getPlayers agrees with the event.
    this.#players = playersTagline;
    logger.info('Players tagline defined', { playersTagline });
    this.#bus.dispatchEvent(Event.TFT_PLAYERS_TAGLINE, playersTagline);
  }

  #onMatchInfo(values: Values): void {
    // An update that holds both match_start and a progress value sends TFT_MATCH_STATE_CHANGED
    // twice, so listeners must bear a repeat.
    if (isDef(values?.match_start)) {
      logger.info('Match started');
      this.#bus.dispatchEvent(Event.TFT_MATCH_STATE_CHANGED, true);
    }
    if (isDef(values?.item_select)) this.#setItemOffer(formatItemShopItems(values?.item_select));
    const { round, roundOutcome, inProgress } = formatMatchInfo(values);
    // The provider may repeat a round; a second '2-1' in a row sends nothing.
    if (round && round !== this.#data.round) {
      this.#data.round = round;
      logger.debug(`Round reached: ${round}`);
      this.#bus.dispatchEvent(Event.TFT_ROUND_REACHED, round);
    }
    this.#announcePlayers(formatTaglines(roundOutcome));
    this.#announceMatchState(inProgress);
  }

  #announceMatchState(inProgress: boolean | null): void {
    // Null means that the update does not tell, which is different from a match that is over.
    if (inProgress === null) return;
    logger.info('Match state changed', { inProgress });
    this.#bus.dispatchEvent(Event.TFT_MATCH_STATE_CHANGED, inProgress);
  }

  // Offers

  #setItemOffer(items: TftItemShopItem[] | null): void {
    // Without this, an offer at 0 s followed by another at 20 s would lose the second at 30 s,
    // after only 10 s. Now the second lasts until 50 s. A null offer clears at once and sets no
    // timer.
    dispose(this.#itemOfferTimer);
    if (items) this.#itemOfferTimer = this.#clock.after(ITEM_OFFER_LIFE_MS, () => this.#setItemOffer(null));
    this.#data.itemOffer = items;
    this.#bus.dispatchEvent(Event.TFT_ITEM_SHOP_ITEMS_CHANGED, items);
  }

  #onAugments(values: Values): void {
    const data = this.#data;
    const dictionary = this.#set.hextechAugmentsDictByRiotApi;
    if (isDef(values?.me)) {
      const offer = parseRecord<TftLiveAugmentsRaw>(values?.me);
      // Has to run before augmentsRaw is overwritten, since it compares the previous offer with
      // the new one.
      if (isNewAugmentsSelectionRound(data.augmentsRaw, offer)) data.augmentOffers++;
      data.augmentsRaw = offer;
      data.augments = formatAugmentsLiveData(offer, dictionary);
      this.#bus.dispatchEvent(Event.TFT_AUGMENTS_LIVE_DATA_CHANGED, data.augments);
    }
    if (isDef(values?.picked_augment)) {
      data.pickedAugmentsRaw = parseRecord(values?.picked_augment);
      data.pickedAugments = formatPickedAugmentsLiveData(data.pickedAugmentsRaw, dictionary);
      // Carries the offer, not the picks; a listener that wants those reads getPickedAugments,
      // which is already up to date.
      this.#bus.dispatchEvent(Event.TFT_AUGMENTS_LIVE_DATA_CHANGED, data.augments);
      // Sends the shop as it was, so this event alone does not prove that the shop has changed.
      this.#bus.dispatchEvent(Event.TFT_SHOP_CHAMPIONS_CHANGED, data.shop);
    }
  }

  /** Catches up on a match that was running before the app, or before the provider was back. */
  #takeSnapshot({ game_flow, board, bench, me, roster, match_info }: GameInfoSnapshot): void {
    const { inProgress, round, roundOutcome } = formatMatchInfo(match_info);
    // The round outcome names the players only when the roster gives no readable record.
    const players = formatTaglines(parseRecord(roster?.player_status) ?? roundOutcome);
    // Until a match has loaded, the provider keeps what it knows of the one before.
    if (game_flow?.phase !== 'Ingame') {
      // Names that all belong to the last match are taken for leftovers. With A and B in that
      // match, a snapshot of A and B is ignored, while A and C is announced.
      if (!areAllAmong(players, this.#lastPlayers)) this.#announcePlayers(players);
      return;
    }
    this.#announceMatchState(inProgress);
    if (inProgress === false) return;
    // A round that a live event has already set is kept over the snapshot's. No TFT_ROUND_REACHED
    // goes out for a round learned here.
    this.#data.round ??= round;
    this.#onBoard(board);
    this.#onBench(bench);
    // Nor does it forget the last match's augments before the first are chosen, in stage 2.
    if (!round?.startsWith('1-')) this.#catchUpOnAugments(me);
    this.#announcePlayers(players);
  }

  /** Each pick had its offer, and one may be open. */
  #catchUpOnAugments(values: Values): void {
    const picks = Object.values(parseRecord<TftPickedAugmentsRaw>(values?.picked_augment) ?? {});
    // Two named picks mean two offers so far. If onAugments then finds a new one open, the count
    // becomes 3, so the maximum has to be set before that call. A higher count already reached by
    // live updates is not lowered.
    const offersBefore = picks.filter((pick) => pick?.name).length;
    this.#data.augmentOffers = Math.max(this.#data.augmentOffers, offersBefore);
    this.#onAugments(values);
  }

  /** Reads again what came before the set had names for it. */
  #onStaticDataChanged(): void {
    // Taken out first because the handlers below replace the board and bench while they run.
    const { board, bench, shopRaw, augmentsRaw, pickedAugmentsRaw } = this.#data;
    this.#onBoard({ board_pieces: board.raw });
    this.#onBench({ bench_pieces: bench.raw });
    // The check matters: #onStore dispatches even without pieces, and would announce a shop that
    // nobody has seen yet.
    if (shopRaw) this.#onStore({ shop_pieces: shopRaw });
    this.#onAugments({ me: augmentsRaw, picked_augment: pickedAugmentsRaw });
  }
}
