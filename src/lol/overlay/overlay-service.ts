/*
 * Gives the rest of the app one object for the overlay: its settings, its toggles, its static
 * content and the widget data of the present match. Widget data is read and sent through #feed,
 * which reset replaces, while the other three parts last as long as the service. #isLive links the
 * calls of a match: onLiveGameStarted raises it, onGameFinished lowers it, and reset reads it to
 * decide whether the new feed starts at once. Most other methods pass a request on to a
 * neighbouring service or turn it into a bus event.
 */
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import type { WindowsManagerService } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { resolutionOf } from '@corvantile/common/utils/window';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameResolution, GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { SkillKey, SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import type { LolClientBridge } from '@corvantile/game-lol/desktop-bridge';
import type {
  ArenaAugmentsPickRatesEvent,
  MayhemAugmentsTiersEvent,
} from '@corvantile/game-lol/live-companion/augment-offers';
import { LolWindowKey, lolManifest } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import type { WidgetDataName, WidgetDataOf } from '@corvantile/game-lol/overlay/widget-data';
import type { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { LolGameSettingsServiceImpl } from '../client/game-settings/lol-game-settings-service';
import type { LcuStateServiceImpl } from '../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../logging';
import type { LolOverlayMixpanelServiceImpl } from './overlay-analytics';
import { LolOverlaySettings } from './overlay-settings';
import { LolOverlayToggles } from './overlay-toggles';
import { OverlayStaticContent, type StaticContentSources } from './widget-data/static-content';
import type { WidgetDataSources } from './widget-data/widget-data';
import { WidgetFeed } from './widget-data/widget-feed';

const logger = getLogger(LolLoggingCategory.LolOverlayService);

/**
 * The same object is handed on to WidgetFeed and OverlayStaticContent, hence the two extended
 * interfaces. Members used below but not listed here, such as settings and tierMetrics, come from
 * them.
 */
export interface OverlayServices extends WidgetDataSources, StaticContentSources {
  client: Pick<LcuStateServiceImpl, 'getServedQueueId'>;
  gameSettings: Pick<LolGameSettingsServiceImpl, 'ensureDataLoaded'>;
  arenaAugments: { getShownPickRates(): ArenaAugmentsPickRatesEvent | null };
  mayhemAugments: { getShownTiers(): MayhemAugmentsTiersEvent | null };
  overlays: Pick<OverlayManagerService, 'setWindowPassthrough'>;
  windows: Pick<WindowsManagerService, 'bringToFront' | 'close'>;
  desktopBridge: Pick<LolClientBridge, 'isLcAsSeparateWindowEnabled'>;
  analytics: Pick<LolOverlayMixpanelServiceImpl, 'onWidgetLoaded'>;
}

/** The main process's side of the overlay. The overlay controller tells it when a match is live. */
export class LolOverlayServiceImpl implements Disposable {
  readonly settings: LolOverlaySettings;
  readonly toggles: LolOverlayToggles;
  readonly content: OverlayStaticContent;
  /** The feed of the present match. */
  #feed: WidgetFeed;
  /**
   * Belongs to the service and not to the feed, so that it outlasts the feed's replacement in
   * reset.
   */
  #isLive = false;
  readonly #bus: BaseEventBus;
  readonly #services: OverlayServices;
  /**
   * Null until the controller has reported a game window; after that the last one reported stays,
   * also between matches.
   */
  #gameInfo: GameWindowInfo | null = null;

  constructor(bus: BaseEventBus, services: OverlayServices) {
    this.#bus = bus;
    this.#services = services;
    this.settings = new LolOverlaySettings(bus, services.settings, services.client);
    this.toggles = new LolOverlayToggles(bus, services.overlays);
    this.content = new OverlayStaticContent(bus, services);
    // Needs the content built just above. Each later feed is given that same content, so static
    // data is not set up again for every match.
    this.#feed = new WidgetFeed(bus, this.content, services);
  }

  // The match

  onLiveGameStarted(): void {
    this.#isLive = true;
    // The controller comes here again when the overlay's settings change in mid match, so start
    // may be called on a feed that already runs.
    this.#feed.start();
  }

  /**
   * The feed is stopped but stays in place until reset replaces it. END_OF_GAME goes out even if
   * no match was live, for instance when a champion selection is lost.
   */
  onGameFinished(): void {
    this.#isLive = false;
    this.#feed.stop();
    this.#bus.dispatchEvent(OverlayBridgeEventType.END_OF_GAME);
  }

  /** Forgets the last match; a live overlay stays live. */
  reset(): void {
    logger.info('reset');
    // The old feed is disposed of before its successor exists, so the two do not work side by
    // side.
    this.#feed[Symbol.dispose]();
    this.#feed = new WidgetFeed(this.#bus, this.content, this.#services);
    // At GameStart the service is not live yet, so the new feed waits for onLiveGameStarted. At
    // the end of a match onGameFinished has already lowered the flag, and the new feed stays idle
    // until the next one.
    if (this.#isLive) this.#feed.start();
    this.#services.tierMetrics.resetData();
    this.toggles.reset();
  }

  /**
   * The name decides the type of the answer. It is answered by the present feed, so a caller must
   * be ready for null, above all just after a reset.
   */
  getWidgetData<Name extends WidgetDataName>(name: Name): WidgetDataOf<Name> | null {
    return this.#feed.get(name);
  }

  sendWidgetData(name: WidgetDataName): void {
    this.#feed.send(name);
  }

  /** In whole seconds. */
  getGameTime(): number {
    return this.#feed.data.getGameTime();
  }

  /**
   * Goes to the data of the present feed. A reset puts a new feed in its place and empties the
   * tier metrics as well.
   */
  setPerformanceTrackerTier(tier: SummonerTier): void {
    this.#feed.data.setPerformanceTrackerTier(tier);
  }

  ensurePerformanceTrackersTierMetricsLoaded(): void {
    this.#feed.data.ensurePerformanceTrackersTierMetricsLoaded();
  }

  /**
   * Does not check that a match is live; the controller calls it from a listener that exists only
   * during one.
   */
  processAbilityLevelUp(skillKey: SkillKey): void {
    this.#bus.dispatchEvent(OverlayBridgeEventType.SKILL_LEVEL_UP, { skillKey });
  }

  getArenaAugmentsPickRates(): ArenaAugmentsPickRatesEvent | null {
    return this.#services.arenaAugments.getShownPickRates();
  }

  getMayhemAugmentsTiers(): MayhemAugmentsTiersEvent | null {
    return this.#services.mayhemAugments.getShownTiers();
  }

  async getLolSettingsData(): Promise<GameClientSettings | null> {
    // An answer of undefined becomes null, which is what the signature promises to the callers.
    return (await this.#services.gameSettings.ensureDataLoaded()) ?? null;
  }

  // Windows

  setGameInfo(info: GameWindowInfo): void {
    this.#gameInfo = info;
  }

  async getGameClientResolution(): Promise<GameResolution> {
    // There is no default size to fall back on. As the method is async, a caller that asks too
    // early gets a rejected promise, not an exception at the call.
    if (!this.#gameInfo) throw new Error('no game window has been reported');
    return resolutionOf(this.#gameInfo);
  }

  /**
   * Takes the size from its argument and does not store it; setGameInfo does that. The second
   * event also names the game, for listeners that serve several games.
   */
  dispatchGameClientResolutionChange(info: GameWindowInfo): void {
    this.#bus.dispatchEvent(OverlayBridgeEventType.GAME_CLIENT_RESOLUTION_CHANGED, resolutionOf(info));
    this.#bus.dispatchEvent(
      CommonEventBusKeys.OVERLAY_RESOLUTION_CHANGED,
      resolutionOf(info),
      lolManifest.game,
    );
  }

  selectAndShowArenaBuildByPrismatic(prismaticName: string): void {
    const { desktopBridge, windows } = this.#services;
    // Asked at each call, because the build is shown in a window of its own or in the main one
    // depending on this answer. The window is brought to the front before the event tells it what
    // to select.
    const isSeparate = desktopBridge.isLcAsSeparateWindowEnabled();
    windows.bringToFront(isSeparate ? LolWindowKey.CORV_LC_LOL : LolWindowKey.CORV_WEB_LOL, true);
    this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_ARENA_SELECT_BUILD_BY_PRISMATIC, prismaticName);
  }

  async closeWidgetWindow(windowKey: string | null): Promise<void> {
    // Null and an empty key are logged and close nothing; the promise resolves all the same.
    if (windowKey) this.#services.windows.close(windowKey);
    else logger.error(`closeWidgetWindow:unexpected widget name ${windowKey}`);
  }

  onWidgetWindowOpened(widgetName: WidgetName): void {
    this.#services.analytics.onWidgetLoaded(widgetName);
  }

  [Symbol.dispose](): void {
    // One feed is all there is to dispose of, since reset has disposed of each one it replaced.
    this.#feed[Symbol.dispose]();
  }
}
