import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { LolEventBusKeys as Heard } from '@corvantile/game-lol/events';
import { isSameBuild, isThereFreeAbilitiesPoints } from '@corvantile/game-lol/live-companion/player-build';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import type { LiveOverlayEvent } from '@corvantile/game-lol/live-data/overlay-events';
import { OverlayBridgeEventType as Sent } from '@corvantile/game-lol/overlay/events';
import {
  countDragonKills,
  type DragonKills,
  isNextDrakeElder,
} from '@corvantile/game-lol/overlay/scoreboard';
import type { SkillHighlighterData } from '@corvantile/game-lol/overlay/widget-data';
import type { OverlayStaticContent } from './static-content';
import type { WidgetData, WidgetDataSources } from './widget-data';

type Sources = Pick<WidgetDataSources, 'companion' | 'staticData'>;

/** While a match is live, sends the widgets their data whenever one of the inputs has changed. */
export class WidgetFeed implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #data: WidgetData;
  readonly #content: OverlayStaticContent;
  readonly #sources: Sources;
  readonly #listeners: SubscriptionScope;
  #dragonKills: DragonKills = { BLUE: 0, RED: 0 };
  #lastSkills: SkillHighlighterData | null = null;
  #lastStaticData: LcStaticDataRecord | null = null;

  constructor(bus: BaseEventBus, data: WidgetData, content: OverlayStaticContent, sources: Sources) {
    this.#bus = bus;
    this.#data = data;
    this.#content = content;
    this.#sources = sources;
    this.#listeners = new SubscriptionScope(bus);
  }

  start(): void {
    const scope = this.#listeners;
    scope.clear();
    scope.listen(Heard.LOL_JUNGLE_CAMPS_INFO, (camps) => this.#send(Sent.JUNGLE_CAMPS_INFO_CHANGED, camps));
    scope.listen(Heard.LOL_LIVE_DATA_STATE_CHANGED, (state) => this.#onLiveGameDataChanged(state));
    scope.listen(Heard.LOL_NEW_EVENTS, (events) => this.#onNewGameEvent(events));
    scope.listen(Heard.LOL_CHAT_MESSAGE, (line) => this.#onChatMessage(line));
    scope.listen(Heard.LOL_LC_STATE_CHANGED, () => this.#onLolLiveCompanionStateChanged());
    for (const loaded of [
      Heard.LOL_CHAMPION_COMBOS_LOADED,
      Heard.LOL_SUMMONER_SPELLS_LOADED,
      Heard.LOL_PERKS_LOADED,
    ])
      scope.listen(loaded, () => this.#content.dispatchStaticDataChange());
    scope.listen(CommonEventBusKeys.ACCOUNT_DATA_CHANGED, () =>
      this.#send(Sent.USER_DATA_CHANGED, this.#data.getUserData()),
    );
    scope.listen(Heard.LOL_SUMMONER_STATE_CHANGED, () => this.dispatchPerformanceTrackerDataChanged());
    scope.listen(Heard.LOL_STATIC_DATA, () => this.#onStaticDataChange());
  }

  stop(): void {
    this.#listeners.clear();
  }

  reset(): void {
    this.#lastSkills = null;
    this.#lastStaticData = null;
  }

  dispatchPerformanceTrackerDataChanged(): void {
    this.#send(Sent.PERFORMANCE_TRACKER_DATA_CHANGED, this.#data.getPerformanceTrackerData());
  }

  [Symbol.dispose](): void {
    this.stop();
  }

  #onLiveGameDataChanged(state: LiveGameState): void {
    this.#data.setLiveGameData(state);
    this.#dispatchDragonKillEventIfNeeded(state);
    this.#dispatchSkillHighlighterData();
    this.#send(Sent.IN_GAME_MATCH_DATA_CHANGED, this.#data.getInGameMatchData());
    this.dispatchPerformanceTrackerDataChanged();
    // The game's clock stands just above 0 while the players load.
    const { gameTime } = state.gameData;
    if (gameTime > 1) this.#send(Sent.LIVE_GAME_TIME_CHANGED, { gameTime: Math.floor(gameTime) });
    this.#send(Sent.GOLD_DIFFERENCE_DATA_CHANGED, this.#data.getGoldDifferenceData());
    this.#send(Sent.GOLD_TO_NEXT_ITEM_WIDGET_DATA, this.#data.getGoldToNextItemData());
  }

  #dispatchDragonKillEventIfNeeded(state: LiveGameState): void {
    const kills = countDragonKills(state);
    if (isDeepEqual(kills, this.#dragonKills)) return;
    this.#dragonKills = kills;
    const { queueType } = this.#sources.companion.viewState();
    this.#send(Sent.DRAGON_KILLED, { isNextDrakeElder: isNextDrakeElder(kills, queueType) });
  }

  /** Repeated while a point is free: the page hides its hint at a key press, which the game may have ignored. */
  #dispatchSkillHighlighterData(): void {
    const [last, skills] = [this.#lastSkills, this.#data.getSkillHighlighterData()];
    this.#lastSkills = deepCopy(skills);
    const isSame =
      isSameBuild(last?.build, skills?.build) &&
      last?.level === skills?.level &&
      isDeepEqual(last?.abilities, skills?.abilities);
    if (!isSame || isThereFreeAbilitiesPoints(skills)) this.#send(Sent.SKILL_HIGHLIGHTER_WIDGET_DATA, skills);
  }

  #onNewGameEvent(events: readonly LiveOverlayEvent[]): void {
    const { championsBySlugDict } = this.#sources.staticData.getStaticData();
    for (const event of events) {
      const champion = championsBySlugDict?.[event.championSlug.toLowerCase()];
      if (!champion) continue;
      this.#send(Sent.NEW_GAME_EVENT_HAPPENED, {
        ...event,
        championSlug: champion.slug || event.championSlug,
        championName: champion.name || event.championName,
      });
    }
  }

  #onChatMessage(line: string): void {
    if (this.#data.readChatLine(line))
      this.#send(Sent.GOLD_TO_NEXT_ITEM_WIDGET_DATA, this.#data.getGoldToNextItemData());
  }

  #onLolLiveCompanionStateChanged(): void {
    this.#send(Sent.GENERAL_DATA_CHANGED, this.#data.getGeneralMatchData());
    this.#data.ensurePerformanceTrackersTierMetricsLoaded();
  }

  /** The static data are announced to everybody who asks for them, changed or not. */
  #onStaticDataChange(): void {
    const staticData = this.#sources.staticData.getStaticData();
    if (staticData === this.#lastStaticData) return;
    this.#lastStaticData = staticData;
    this.#content.dispatchStaticDataChange();
    this.#send(Sent.GENERAL_DATA_CHANGED, this.#data.getGeneralMatchData());
    this.#send(Sent.IN_GAME_MATCH_DATA_CHANGED, this.#data.getInGameMatchData());
    this.#data.ensurePerformanceTrackersTierMetricsLoaded();
  }

  #send<Payload>(type: EventKey<[Payload]>, payload: NoInfer<Payload> | null): void {
    if (payload) this.#bus.dispatchEvent(type, payload);
  }
}
