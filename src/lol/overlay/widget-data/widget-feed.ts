/*
 * Turns what happens on the bus during a match into events for the widgets. A poll is stored in
 * `data` first, and the records made from it are sent after that; chat lines, account, companion
 * and static data each lead to the few records that they touch. The feed remembers the last dragon
 * kills, skills and static data to tell news from repetition. All listeners belong to one scope,
 * which `start` fills and `stop` empties. Everything goes out through `#dispatch`, which drops
 * null.
 */
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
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
import {
  type SkillHighlighterData,
  WidgetDataEvent,
  type WidgetDataName,
  type WidgetDataOf,
} from '@corvantile/game-lol/overlay/widget-data';
import type { OverlayStaticContent } from './static-content';
import { WidgetData, type WidgetDataSources } from './widget-data';

/** These come when they have changed. All others are sent with each poll of the game. */
const SENT_WHEN_CHANGED = new Set<WidgetDataName>(['userData', 'generalMatchData', 'skillHighlighterData']);
/**
 * Derived from the full list of names, so a new widget goes with each poll unless it is put in the
 * set above.
 */
const SENT_WITH_POLL = objectKeys(WidgetDataEvent).filter((name) => !SENT_WHEN_CHANGED.has(name));

/** While a match is live, sends the widgets their data whenever one of the inputs has changed. Each match has a new one. */
export class WidgetFeed implements Disposable {
  readonly #bus: BaseEventBus;
  readonly data: WidgetData;
  readonly #content: OverlayStaticContent;
  readonly #sources: WidgetDataSources;
  readonly #listeners: SubscriptionScope;
  /**
   * Starts at zero for both teams. If the first poll already holds kills, it differs from this and
   * gives one notice.
   */
  #dragonKills: DragonKills = { BLUE: 0, RED: 0 };
  #lastSkills: SkillHighlighterData | null = null;
  #lastStaticData: LcStaticDataRecord | null = null;

  constructor(bus: BaseEventBus, content: OverlayStaticContent, sources: WidgetDataSources) {
    this.#bus = bus;
    this.data = new WidgetData(sources);
    this.#content = content;
    this.#sources = sources;
    this.#listeners = new SubscriptionScope(bus);
  }

  start(): void {
    const scope = this.#listeners;
    // A second start would otherwise add each listener again, and everything would be sent twice.
    scope.clear();
    scope.listen(Heard.LOL_JUNGLE_CAMPS_INFO, (camps) =>
      this.#dispatch(Sent.JUNGLE_CAMPS_INFO_CHANGED, camps),
    );
    scope.listen(Heard.LOL_LIVE_DATA_STATE_CHANGED, (state) => this.#onLiveGameDataChanged(state));
    scope.listen(Heard.LOL_NEW_EVENTS, (events) => this.#onNewGameEvent(events));
    scope.listen(Heard.LOL_CHAT_MESSAGE, (line) => this.#onChatMessage(line));
    scope.listen(Heard.LOL_LC_STATE_CHANGED, () => this.#onLolLiveCompanionStateChanged());
    // These three fill the dictionaries one after another. Each time the whole record is sent
    // again with what is there by then.
    for (const loaded of [
      Heard.LOL_CHAMPION_COMBOS_LOADED,
      Heard.LOL_SUMMONER_SPELLS_LOADED,
      Heard.LOL_PERKS_LOADED,
    ])
      scope.listen(loaded, () => this.#content.dispatchStaticDataChange());
    scope.listen(CommonEventBusKeys.ACCOUNT_DATA_CHANGED, () => this.send('userData'));
    // The load of tier metrics ends with this event, so the tracker goes from loading to its
    // figures without waiting for a poll.
    scope.listen(Heard.LOL_SUMMONER_STATE_CHANGED, () => this.send('performanceTrackerData'));
    scope.listen(Heard.LOL_STATIC_DATA, () => this.#onStaticDataChange());
  }

  /**
   * Only the listeners go. The last state stays in `data`, and `get` still answers from it.
   */
  stop(): void {
    this.#listeners.clear();
  }

  /** Null while something is missing that the record is made of. */
  get<Name extends WidgetDataName>(name: Name): WidgetDataOf<Name> | null {
    // Works because each widget name is also the name of a method of `WidgetData`. The cast is
    // needed since the compiler does not tie the result of a call by name to that name.
    return this.data[name]() as WidgetDataOf<Name> | null;
  }

  send(name: WidgetDataName): void {
    this.#dispatch<WidgetDataOf<WidgetDataName>>(WidgetDataEvent[name], this.get(name));
  }

  [Symbol.dispose](): void {
    this.stop();
  }

  #onLiveGameDataChanged(state: LiveGameState): void {
    // Must come first: the skills and the records sent below are made from the stored state, and
    // would otherwise show the poll before.
    this.data.setLiveGameData(state);
    this.#dispatchDragonKillEventIfNeeded(state);
    this.#dispatchSkillHighlighterData();
    // The game's clock stands just above 0 while the players load.
    const { gameTime } = state.gameData;
    // At 0.9 nothing is sent, and 61.9 is sent as 61.
    if (gameTime > 1) this.#dispatch(Sent.LIVE_GAME_TIME_CHANGED, { gameTime: Math.floor(gameTime) });
    for (const name of SENT_WITH_POLL) this.send(name);
  }

  #dispatchDragonKillEventIfNeeded(state: LiveGameState): void {
    const kills = countDragonKills(state);
    // The counts are compared by value. A poll without a new kill ends here, and two kills that
    // come in one poll give a single notice.
    if (isDeepEqual(kills, this.#dragonKills)) return;
    this.#dragonKills = kills;
    const { queueType } = this.#sources.companion.viewState();
    this.#dispatch(Sent.DRAGON_KILLED, { isNextDrakeElder: isNextDrakeElder(kills, queueType) });
  }

  /** Repeated while a point is free: the page hides its hint at a key press, which the game may have ignored. */
  #dispatchSkillHighlighterData(): void {
    const [last, skills] = [this.#lastSkills, this.data.skillHighlighterData()];
    // Copied because the record shares its parts with the state; a later change there would
    // otherwise alter the remembered one too, and the difference would be missed. Null is
    // remembered as well, so skills that come back after a gap count as new.
    this.#lastSkills = deepCopy(skills);
    const isSame =
      isSameBuild(last?.build, skills?.build) &&
      last?.level === skills?.level &&
      isDeepEqual(last?.abilities, skills?.abilities);
    // With level 1, then 2, then 2 again and the new point not spent, the skills are sent three
    // times. Once it is spent, the changed abilities are sent and the repetition stops.
    if (!isSame || isThereFreeAbilitiesPoints(skills))
      this.#dispatch(WidgetDataEvent.skillHighlighterData, skills);
  }

  #onNewGameEvent(events: readonly LiveOverlayEvent[]): void {
    const { championsBySlugDict } = this.#sources.staticData.getStaticData();
    for (const event of events) {
      // The dictionary is keyed by slugs in lower case, while an event may write them otherwise.
      // Events of unknown champions are skipped, and the rest of the batch goes on.
      const champion = championsBySlugDict?.[event.championSlug.toLowerCase()];
      if (!champion) continue;
      this.#dispatch(Sent.NEW_GAME_EVENT_HAPPENED, {
        ...event,
        championSlug: champion.slug || event.championSlug,
        championName: champion.name || event.championName,
      });
    }
  }

  #onChatMessage(line: string): void {
    // True comes only for the line that completes the quest, so ordinary chat sends nothing.
    if (this.data.readChatLine(line)) this.send('goldToNextItemData');
  }

  #onLolLiveCompanionStateChanged(): void {
    this.send('generalMatchData');
    // The champion, role or queue may have changed, and with them the players to compare with.
    this.data.ensurePerformanceTrackersTierMetricsLoaded();
  }

  /** The static data are announced to everybody who asks for them, changed or not. */
  #onStaticDataChange(): void {
    const staticData = this.#sources.staticData.getStaticData();
    // Compared by identity, not by content: a record that was changed in place and announced again
    // would not be sent.
    if (staticData === this.#lastStaticData) return;
    this.#lastStaticData = staticData;
    this.#content.dispatchStaticDataChange();
    // Names and prices come from the static data, so the two records that show them are sent at
    // once. The second is null, and thus not sent, until there has been a poll.
    this.send('generalMatchData');
    this.send('inGameMatchData');
    this.data.ensurePerformanceTrackersTierMetricsLoaded();
  }

  /**
   * A record that turns to null is not announced. Listeners keep what they heard last, and only
   * `get` tells that it is gone.
   */
  #dispatch<Payload>(type: EventKey<[Payload]>, payload: NoInfer<Payload> | null): void {
    if (payload) this.#bus.dispatchEvent(type, payload);
  }
}
