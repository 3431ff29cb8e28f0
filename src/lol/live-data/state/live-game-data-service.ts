import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { throttle, type Throttled } from '@corvantile/framework/time/throttle';
import type { Timers } from '@corvantile/framework/time/waits';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { riotIdOfUser } from '@corvantile/game-lol/client/live-players';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import type {
  LiveGameNormalizedData,
  LiveGameState,
  LiveGameTimeline,
} from '@corvantile/game-lol/live-data/live-game-state';
import {
  getGameTime,
  isDataUpToDate,
  type ItemsById,
  type LiveItemsSettings,
  normalizeData,
} from '@corvantile/game-lol/live-data/normalize-data';
import {
  attachEvents,
  compareAndGetNewEvents,
  EventFilters,
  type LiveOverlayEvent,
  normalizeNewEvents,
  shouldSendEvents,
} from '@corvantile/game-lol/live-data/overlay-events';
import type { JungleCamps, LiveDamageStats } from '@corvantile/game-lol/live-data/provider-data';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveGameDataService } from '../live-game-data-service.types';
import { KillTally } from './kill-tally';
import type { LolStaticDataStorageImpl } from './static-data-storage';
import { TimelineRecorder } from './timeline-recorder';

const logger = getLogger(LolLoggingCategory.LolLiveGameDataService);

const STATE_LOG_PAUSE_MS = 60_000;

/** All that is forgotten when the next match loads. */
class Game {
  raw: LolLiveData | undefined;
  /** What was made of `raw` with these items. Dropped when the record or the client state changes. */
  normalized: { gameItems: ItemsById; data: LiveGameNormalizedData } | undefined;
  /** The newest record that was not behind the one before it. */
  accepted: LiveGameNormalizedData | undefined;
  /** The match before the player came back into it. The game then lists only what has happened since. */
  earlier: LiveGameNormalizedData | undefined;
  settings: GameClientSettings | null = null;
  jungleCamps: JungleCamps = {};
  creepScore = 0;
  overlayEvents: LiveOverlayEvent[] = [];
  /** The items by which the overlay's events were last found. */
  eventItems: ItemsById | undefined;
  lastLoggedMinute = 0;
  readonly damageTotals: LiveDamageStats = {};
  readonly tally = new KillTally();
}

/** Makes one state of the game's record, the provider's figures and the client state, whenever any of them changes. */
export class LolLiveGameDataServiceImpl implements LolLiveGameDataService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #staticData: LolStaticDataStorageImpl;
  readonly #recorder = new TimelineRecorder();
  readonly #logEmission: Throttled<[LiveGameState]>;
  #lcuState: LcuState | null = null;
  #game = new Game();

  constructor(bus: BaseEventBus, staticData: LolStaticDataStorageImpl, clock: Timers) {
    this.#bus = bus;
    this.#staticData = staticData;
    this.#logEmission = throttle(clock, STATE_LOG_PAUSE_MS, (state) =>
      logger.debug('emit data', summarize(state)),
    );
  }

  setLiveGameData(data: LolLiveData): void {
    logger.debug('set live game data', getGameTime(data));
    if (!this.#game.raw) {
      logger.info('first live data');
      this.#bus.dispatchEvent(LolEventBusKeys.LOL_FIRST_LIVE_DATA, data);
    }
    this.#game.raw = data;
    this.#game.normalized = undefined;
    this.tryToProcessState();
  }

  /** A fight brings a dozen reports a second. Damage is only in the timeline, so the state is not sent again. */
  setDamageStats(increase: LiveDamageStats): void {
    logger.silly('set damage stats data', increase);
    const totals = this.#game.damageTotals;
    for (const key of objectKeys(increase)) totals[key] = (totals[key] ?? 0) + (increase[key] ?? 0);
    this.#recorder.setDamageStats({ ...totals });
  }

  setCurrentPlayerCsData(creepScore: number): void {
    logger.debug('set cs data');
    this.#game.creepScore = creepScore;
    this.tryToProcessState();
  }

  setJungleTimerData(camps: JungleCamps): void {
    logger.debug('set jungle timer data');
    this.#game.jungleCamps = { ...this.#game.jungleCamps, ...camps };
    this.tryToProcessState();
  }

  setLcuStateData(state: LcuState): void {
    logger.debug('set lcu state data');
    this.#lcuState = state;
    this.#game.normalized = undefined;
    this.tryToProcessState();
  }

  setGameClientSettings(settings: GameClientSettings): void {
    logger.debug('set lol settings data');
    this.#game.settings = settings;
    this.tryToProcessState();
  }

  /** What the game tells needs no content. Without it, only the players' items are missing. */
  tryToProcessState(): void {
    this.#calculateState(this.#staticData.getGameItemsById(), {
      coreItems: this.#staticData.getGameOverlayCoreItems(),
      itemsNotification: this.#staticData.getGameOverlayItemsShowNotifications(),
    });
  }

  getState(): LiveGameState | null {
    return deepCopy(this.viewState());
  }

  viewState(): LiveGameState | null {
    const { accepted } = this.#game;
    return accepted ? this.#createStateData(accepted) : null;
  }

  getGameStateTimeLine(): LiveGameTimeline {
    return this.#recorder.timeline;
  }

  getLiveGameStateTimeline(): LiveGameTimeline {
    return this.getGameStateTimeLine();
  }

  /** The client state stays: it belongs to the match that is loading. */
  reset(): void {
    logger.debug('reset');
    this.#game = new Game();
    this.#recorder.clear();
  }

  /** Right after a reset, when the match that loads is one that has been watched before. */
  continueMatch(timeline: LiveGameTimeline, state: LiveGameNormalizedData): void {
    const last = this.#recorder.continue(timeline);
    this.#game.earlier = state;
    Object.assign(this.#game.damageTotals, last?.damageStats);
  }

  [Symbol.dispose](): void {
    dispose(this.#logEmission);
  }

  #calculateState(gameItems: ItemsById, itemsSettings: LiveItemsSettings): void {
    const game = this.#game;
    // The provider's reports do not change what the record means.
    const isKnown = game.normalized?.gameItems === gameItems;
    if (!isKnown) game.normalized = this.#normalize(gameItems, itemsSettings);
    const data = game.normalized?.data;
    if (!data) return;
    game.tally.calcStatsByEvents(data.gameEvents);
    this.#recorder.record(data, game.creepScore, {
      ...game.tally.getStreaks(),
      damageStats: { ...game.damageTotals },
    });
    if (!isDataUpToDate(game.accepted, data))
      return logger.debug('Lol game overlay internal data state | data in not up to date');
    this.#logData(data);
    try {
      this.#processOverlayEvents(data, gameItems);
    } finally {
      // A listener's failure must not hold the state back.
      game.accepted = data;
      this.#emitState(data);
    }
  }

  #normalize(gameItems: ItemsById, itemsSettings: LiveItemsSettings): Game['normalized'] {
    const { raw, accepted, earlier } = this.#game;
    logger.info('calculateState', raw && getGameTime(raw));
    if (!raw) return undefined;
    const observableRiotId = this.#lcuState?.observableSummoner?.riotId;
    const riotId = riotIdOfUser(observableRiotId, raw.activePlayer.riotId);
    if (!riotId) {
      logger.error('can`t normalize live data', { gameData: raw.gameData, observableRiotId });
      return undefined;
    }
    if (raw.events?.Events?.length) logger.debug('calculateState ');
    const named = (this.#game.raw = { ...raw, activePlayer: { ...raw.activePlayer, riotId } });
    const last = isDataUpToDate(earlier, accepted) ? accepted : earlier;
    const data = normalizeData(this.#lcuState, named, gameItems, itemsSettings, last);
    const earlierEvents = earlier?.gameEvents ?? [];
    const knownUntil = earlierEvents.at(-1)?.eventTime ?? -1;
    const gameEvents = [
      ...earlierEvents,
      ...data.gameEvents.filter(({ eventTime }) => eventTime > knownUntil),
    ];
    return { gameItems, data: { ...data, gameEvents } };
  }

  #logData(data: LiveGameNormalizedData): void {
    const minute = Math.floor(getGameTime(data) / 60);
    if (minute <= this.#game.lastLoggedMinute) return;
    this.#game.lastLoggedMinute = minute;
    logger.debug('live game state', summarize(data));
  }

  #processOverlayEvents(data: LiveGameNormalizedData, gameItems: ItemsById): void {
    const { overlayEvents: known, accepted, eventItems } = this.#game;
    if (data === accepted) return;
    this.#game.eventItems = gameItems;
    const found = compareAndGetNewEvents(known, data, EventFilters);
    if (found.length === 0) return;
    const stamped = normalizeNewEvents(found, getGameTime(data), known.length - 1);
    this.#game.overlayEvents = attachEvents(known, stamped);
    // An item that only the content's arrival has made known was finished long ago.
    if (shouldSendEvents(accepted, data) && eventItems === gameItems)
      this.#bus.dispatchEvent(LolEventBusKeys.LOL_NEW_EVENTS, stamped);
  }

  #emitState(data: LiveGameNormalizedData): void {
    const state = deepCopy(this.#createStateData(data));
    this.#logEmission(state);
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED, state);
  }

  #createStateData(data: LiveGameNormalizedData): LiveGameState {
    const { settings, jungleCamps, creepScore, overlayEvents, tally } = this.#game;
    return {
      ...data,
      gameSettings: settings,
      jungleCamps,
      activePlayerStats: { cs: creepScore },
      overlayEvents,
      stats: tally.getStats(),
    };
  }
}

/** For the log: counts in place of the lists. */
function summarize({ gameData, activePlayer, players, gameEvents }: LiveGameNormalizedData): object {
  return { gameData, activePlayer, players: players.length, gameEvents: gameEvents.length };
}
