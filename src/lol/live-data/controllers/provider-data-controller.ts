/*
 * Takes the reports of the game events provider apart by feature and sends them on as bus events,
 * to the augment router, or to the streamer mode. Other controllers pick the events up from the
 * bus, so this one does not know the live game state. The two creep counts are the only match data
 * it holds, and they start over at each change of phase. Most listeners start with the game, but
 * the one for setting changes exists from construction until disposal.
 */
import {
  BaseLiveDataControllerImpl,
  type LiveGameEvent as ProviderInfo,
} from '@corvantile/common/game-controllers/base-live-data-controller';
import type { GameEventService } from '@corvantile/common/services/game-event-service/game-event-service.types';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import { LolEventBusKeys, type LolPhaseChangedEvent } from '@corvantile/game-lol/events';
import { OwLiveGameFeatures as Feature } from '@corvantile/game-lol/live-data/provider-data';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { AugmentRouter } from './augment-router';
import { readDamageStats, readJungleCamps, readNumber } from './provider-reports';
import { StreamerMode, type StreamerSettings } from './streamer-mode';

const logger = getLogger(LolLoggingCategory.LolInMemoryDataController);

type Provider = Pick<GameEventService, 'getInfoForActiveGame'>;

/** Turns what the game events provider reports into LoL's own events and settings. */
export class LolProviderDataControllerImpl extends BaseLiveDataControllerImpl {
  readonly #bus: BaseEventBus;
  readonly #augments: AugmentRouter;
  readonly #streamerMode: StreamerMode;
  readonly #provider: Provider;
  /** The player changes his settings between the matches too. */
  readonly #always: SubscriptionScope;
  /**
   * The last known count of each kind, kept because a report may bring only one of the two.
   */
  #minionKills = 0;
  #neutralMinionKills = 0;

  constructor(bus: BaseEventBus, augments: AugmentRouter, settings: StreamerSettings, provider: Provider) {
    super(lolManifest, bus);
    this.#bus = bus;
    this.#augments = augments;
    this.#streamerMode = new StreamerMode(settings);
    this.#provider = provider;
    this.#always = new SubscriptionScope(bus);
    this.#always.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key }) => this.#streamerMode.hearChange(key));
  }

  override [Symbol.dispose](): void {
    super[Symbol.dispose]();
    // This scope is the controller's own and not the base class's, so it has to be cleared here.
    this.#always.clear();
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStarted(gameInfo);
    this.subscriptions.listen(LolEventBusKeys.LOL_PHASE_CHANGED, (event) => this.#onPhaseChanged(event));
    this.subscriptions.listen(LolEventBusKeys.LOL_LC_STATE_CHANGED, ({ queueType }) =>
      this.#augments.onQueueType(queueType),
    );
    this.subscriptions.listen(LolEventBusKeys.LOL_LIVE_DATA, (data) => this.#streamerMode.hearGame(data));
    // Not awaited, so that a slow provider does not hold up the start. The method catches its own
    // errors, so nothing is left unhandled.
    if (gameInfo.classId === OwGameId.LCU_Launcher) void this.#seedStreamerSettingsFromGepSnapshot();
  }

  protected override async onGameEvent(feature: string, info: ProviderInfo): Promise<void> {
    // Features without a case here are ignored.
    switch (feature) {
      case Feature.DAMAGE:
      case Feature.HEAL:
        // The report's data lie under the feature's own name, so one line serves both damage and
        // healing.
        return this.#onDamage(info[feature]);
      case Feature.MINIONS:
        return this.#onMinions(info.game_info);
      case Feature.JUNGLE_CAMPS:
        return this.#bus.dispatchEvent(
          LolEventBusKeys.LOL_JUNGLE_CAMPS_INFO,
          readJungleCamps(info.jungle_camps ?? {}),
        );
      case Feature.MATCH_INFO:
        return logger.info('Match info update', info);
      case Feature.AUGMENTS:
        logger.debug('AUGMENTS feature ', info);
        return info.me && this.#augments.onAugmentsInfo(info.me);
      case Feature.GAME_INFO:
        // A report on other game info has no such field. The streamer mode ignores undefined and
        // keeps what it knew.
        return this.#streamerMode.hearProvider(info.game_info?.streamer_settings);
      case Feature.CHAT:
        return this.#onChat(info.chat);
    }
  }

  #onPhaseChanged({ from, to }: LolPhaseChangedEvent): void {
    if (!isPhaseChanged(from, to)) return;
    // No event is sent for the zeros. The state of the match just ended therefore keeps its score,
    // while the next match counts from 0.
    this.#minionKills = this.#neutralMinionKills = 0;
    this.#augments.reset();
    // Comes after the reset, which would otherwise undo the preparation.
    if (to === LcuFlowSessionPhase.InProgress) this.#augments.prepareForMatch();
  }

  #onDamage(report?: Record<string, unknown>): void {
    // Without the feature's data there is nothing to add, so no event is sent.
    if (!report) return;
    const increase = readDamageStats(report);
    logger.silly('damage stats info update', increase, report);
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_NEW_DAMAGE_STATS_DATA, increase);
  }

  /** The creep score is the sum of the lanes' minions and the jungle's monsters, which are reported apart. */
  #onMinions({ minionKills, neutralMinionKills }: Record<string, unknown> = {}): void {
    // Only a missing or unreadable number keeps the old count; a real 0 is taken. With 50 and 12
    // known, an empty text for the minions leaves the sum at 62.
    this.#minionKills = readNumber(minionKills) ?? this.#minionKills;
    this.#neutralMinionKills = readNumber(neutralMinionKills) ?? this.#neutralMinionKills;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_CS_INFO, this.#minionKills + this.#neutralMinionKills);
  }

  #onChat(report: Record<string, unknown> = {}): void {
    // The keys do not matter: each text in the report becomes a message of its own, and other
    // values such as null are skipped.
    for (const line of Object.values(report)) {
      if (typeof line === 'string') this.#bus.dispatchEvent(LolEventBusKeys.LOL_CHAT_MESSAGE, line);
    }
  }

  /** The provider reports the streamer mode only when it changes. */
  async #seedStreamerSettingsFromGepSnapshot(): Promise<void> {
    // Gives undefined for anything that is not a record, so a snapshot without game info needs no
    // check of its own.
    const settingsIn = (gameInfo: unknown) => (isRecord(gameInfo) ? gameInfo.streamer_settings : undefined);
    try {
      const snapshot = await this.#provider.getInfoForActiveGame();
      // The info under `res` goes first, and the one at the top level is used if that has no
      // streamer settings. If neither has them, the streamer mode goes on relying on the game's
      // kills.
      this.#streamerMode.hearProvider(
        settingsIn(snapshot?.res?.game_info) ?? settingsIn(snapshot?.game_info),
      );
    } catch (error) {
      // A failure costs only the initial value. Later reports still set the streamer mode.
      logger.warn('failed to seed streamer_settings from GEP snapshot', error);
    }
  }
}
