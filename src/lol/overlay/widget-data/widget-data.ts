/*
 * Makes the record of each widget on demand from the last poll of the game, the companion's view
 * state, the static data and the settings. A poll is stored by `setLiveGameData`, and the record
 * methods then read it together with whatever the other sources say at that moment, so two calls
 * between polls may differ. Two things are remembered beyond the last poll: whether the boots
 * quest is complete, and the last published parts of each player. The method names are the widget
 * names, which lets a caller pick a maker by name.
 */
import type { AccountService } from '@corvantile/common/services/account-service/account-service.types';
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { published } from '@corvantile/framework/bridge/published';
import { Rolename, type SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { InGameBuildImportRequest } from '@corvantile/game-lol/live-companion/build-import-request';
import { getObservablePlayerBuild } from '@corvantile/game-lol/live-companion/player-build';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import { QUEST_BOOTS_SLOT } from '@corvantile/game-lol/live-data/normalize-data';
import { makeGeneralMatchData } from '@corvantile/game-lol/overlay/general-match-data';
import { isAdcQuestCompleteChatLine } from '@corvantile/game-lol/overlay/role-quest';
import {
  findActivePlayer,
  makePlayersInfo,
  makeSummonerMatchData,
  makeTeamsNetWorth,
} from '@corvantile/game-lol/overlay/scoreboard';
import {
  definePerformanceTrackersSummonerRole,
  definePerformanceTrackersSummonerTier,
  makePerformanceTrackersData,
} from '@corvantile/game-lol/overlay/tracker-figures';
import type {
  GeneralMatchData,
  GoldDifferenceData,
  GoldToNextItemData,
  InGameMatchData,
  OverlayUserData,
  PerformanceTrackerData,
  PlayersInfo,
  SkillHighlighterData,
  WidgetDataName,
  WidgetDataOf,
} from '@corvantile/game-lol/overlay/widget-data';
import { LolSettingsKey, PerformanceTrackerSlug } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LolLcImportsServiceImpl } from '../../live-companion/build-import/imports-service';
import type { LolLiveCompanionService } from '../../live-companion/live-companion-service.types';
import type { LolStaticDataServiceImpl } from '../../live-companion/static-data/static-data-service';
import type { LolLcSummonerTierMetricsServiceImpl } from '../../live-companion/tier-metrics/tier-metrics-service';

export interface WidgetDataSources {
  settings: Pick<SettingsAccess, 'get' | 'set'>;
  account: Pick<AccountService, 'getData'>;
  companion: Pick<LolLiveCompanionService, 'viewState'>;
  staticData: Pick<LolStaticDataServiceImpl, 'getStaticData'>;
  imports: Pick<LolLcImportsServiceImpl, 'getCurrentImportedBuild'>;
  tierMetrics: Pick<
    LolLcSummonerTierMetricsServiceImpl,
    'fetchTierMetrics' | 'getTierMetrics' | 'isLoading' | 'resetData'
  >;
}

/** How each record is made. */
type Makers = { [Name in WidgetDataName]: () => WidgetDataOf<Name> | null };

/**
 * What each widget shows now, or null while an input is missing. The answers share their parts with the states
 * that they are made of: they are for sending, not for keeping or changing. Each match has a new one, so what is
 * remembered here ends with its match.
 */
export class WidgetData implements Makers {
  readonly #sources: WidgetDataSources;
  /**
   * Null until the first poll. Records that need live data answer null until then.
   */
  #liveGameData: LiveGameState | null = null;
  /**
   * Goes from false to true and never back. Only a new instance starts again with false.
   */
  #adcBootsQuestComplete = false;
  /**
   * The players as they were last handed out, kept so that unchanged parts can be given again as
   * the very same objects.
   */
  #lastPlayersInfo: PlayersInfo = {};

  constructor(sources: WidgetDataSources) {
    this.#sources = sources;
  }

  setLiveGameData(state: LiveGameState): void {
    this.#liveGameData = state;
  }

  /** True for the line that completes the player's quest. */
  readChatLine(line: string): boolean {
    // The first check makes the method answer true once at most: when the quest is complete, later
    // lines give false and the caller does not send again. Lines before the first poll are
    // dropped, since the player's name is not known yet.
    if (this.#adcBootsQuestComplete || !this.#liveGameData || this.#companion.player.role !== Rolename.ADC)
      return false;
    this.#adcBootsQuestComplete = isAdcQuestCompleteChatLine(
      line,
      findActivePlayer(this.#liveGameData)?.gameName,
    );
    return this.#adcBootsQuestComplete;
  }

  userData(): OverlayUserData {
    return { isAuth: isDef(this.#sources.account.getData()) };
  }

  /** In whole seconds. */
  getGameTime(): number {
    // Rounded down, so 61.9 gives 61, and 0 before the first poll.
    return Math.floor(this.#liveGameData?.gameData.gameTime ?? 0);
  }

  /**
   * Needs no live data, so this record can be made before the first poll.
   */
  generalMatchData(): GeneralMatchData {
    return makeGeneralMatchData(this.#companion, this.#sources.staticData.getStaticData());
  }

  inGameMatchData(): InGameMatchData | null {
    const live = this.#liveGameData;
    // Without prices every worth would be counted from nothing, so the whole record is withheld
    // instead of showing wrong figures.
    if (!live || !this.#arePricesKnown) return null;
    const playersInfo = this.#makePlayersInfo(live);
    return { playersInfo, teamsNetWorth: makeTeamsNetWorth(live.players, playersInfo) };
  }

  goldDifferenceData(): GoldDifferenceData | null {
    const { alliesTeam, enemiesTeam } = this.#companion;
    if (!this.#liveGameData || !this.#arePricesKnown) return null;
    return {
      alliesTeam: alliesTeam.map(makeSummonerMatchData),
      enemiesTeam: enemiesTeam.map(makeSummonerMatchData),
      playersInfo: this.#makePlayersInfo(this.#liveGameData),
    };
  }

  /**
   * Null without an active player, an imported build or the catalogue of items, and also when the
   * build is known to be for another champion.
   */
  goldToNextItemData(): GoldToNextItemData | null {
    const live = this.#liveGameData;
    const player = live && findActivePlayer(live);
    const build = this.#sources.imports.getCurrentImportedBuild();
    const { items: gameItems } = this.#sources.staticData.getStaticData();
    if (!player || !build || !gameItems) return null;
    // The player may have imported it and then taken another champion, or met a dodge.
    if (this.#isForPlayedChampion(build) === false) return null;
    // The slot for the quest's boots is an extra one. Its item is taken out of the list, and the
    // shorter list is the sign, used below, that the quest is done: with boots in that slot as the
    // only item, 0 is less than 1, so `adcBootsQuestComplete` is true even if no chat line was
    // read.
    const items = player.items.filter(({ slot }) => slot !== QUEST_BOOTS_SLOT);
    return {
      build,
      items,
      playerScores: player.scores,
      playerRole: this.#companion.player.role,
      currentGold: live.activePlayer.currentGold,
      // The whole catalogue goes with every poll, but crosses to the page once.
      gameItems: published(gameItems),
      playerRunesIds:
        this.#companion.queueType === GameQueueType.ARAM_MAYHEM
          ? []
          : (live.activePlayer.generalRunesIds ?? build.runes?.selectedPerkIds ?? []),
      gameTime: live.gameData.gameTime,
      adcBootsQuestComplete: this.#adcBootsQuestComplete || items.length < player.items.length,
    };
  }

  /**
   * The three parts come from two sources, the build from the companion and the rest from the
   * poll, and all must be there. A level of 0 counts as missing.
   */
  skillHighlighterData(): SkillHighlighterData | null {
    const build = getObservablePlayerBuild(this.#companion);
    const { level, abilities } = this.#liveGameData?.activePlayer ?? {};
    return build && level && abilities ? { build, level, abilities } : null;
  }

  performanceTrackerData(): PerformanceTrackerData | null {
    const { tierMetrics, settings } = this.#sources;
    // Asked before anything else, so the loading state is shown even when there is no poll or
    // champion yet.
    if (tierMetrics.isLoading()) return { isLoading: true, trackersList: null, tier: null };
    const peers = this.#definePeers();
    if (!this.#liveGameData || !peers) return null;
    const all = makePerformanceTrackersData(
      this.#companion.queueType,
      this.#liveGameData,
      tierMetrics.getTierMetrics(peers.tier, peers.role, peers.championSlug),
      settings.get(LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY),
    );
    // Gold per minute rests on item prices. While those are unknown only this tracker is left out,
    // and the others are still shown.
    const trackersList = this.#arePricesKnown
      ? all
      : all.filter(({ slug }) => slug !== PerformanceTrackerSlug.GOLD_PER_MINUTE);
    return { isLoading: false, trackersList, tier: peers.tier };
  }

  setPerformanceTrackerTier(tier: SummonerTier): void {
    // The tier must be stored before the load starts, because `#definePeers` reads it back from
    // the settings.
    this.#sources.settings.set(LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER, tier);
    this.ensurePerformanceTrackersTierMetricsLoaded();
  }

  /** The end of the load comes as `LOL_SUMMONER_STATE_CHANGED`. */
  ensurePerformanceTrackersTierMetricsLoaded(): void {
    // Without a champion nobody can be compared, so no load is started. The promise is not
    // awaited; the result is read later through `getTierMetrics`.
    const peers = this.#definePeers();
    if (peers) void this.#sources.tierMetrics.fetchTierMetrics(peers.tier, peers.role, peers.championSlug);
  }

  /** Undefined while nobody can tell. */
  #isForPlayedChampion({ gameItems }: InGameBuildImportRequest): boolean | undefined {
    const [builtFor, { championId }] = [gameItems?.championRiotId, this.#companion.player];
    // A missing or zero id on either side gives undefined, and `goldToNextItemData` refuses only a
    // plain false. A build for champion 103 is thus refused while 7 is played, but kept while the
    // played champion is unknown.
    return builtFor && championId ? builtFor === championId : undefined;
  }

  /** What a player is worth is the price of his items, and only the content knows that. */
  get #arePricesKnown(): boolean {
    return !!this.#sources.staticData.getStaticData().items;
  }

  /**
   * Read afresh at each use, so a change of role, queue or teams counts at once, without a new
   * poll.
   */
  get #companion() {
    return this.#sources.companion.viewState();
  }

  /** Sent twice with every poll. Runes, spells and items are most of it, and cross only when they have changed. */
  #makePlayersInfo(live: LiveGameState): PlayersInfo {
    const playersInfo = makePlayersInfo(this.#companion.alliesTeam, this.#companion.enemiesTeam, live);
    // Only these three parts are exchanged for their published forms. What else a player's record
    // holds stays as this poll made it.
    for (const [key, player] of Object.entries(playersInfo)) {
      const last = this.#lastPlayersInfo[key];
      player.runes = republished(last?.runes, player.runes);
      player.summonerSpells = republished(last?.summonerSpells, player.summonerSpells);
      player.items = republished(last?.items, player.items);
    }
    // The whole record is replaced, so a player who is absent from one call is forgotten and gets
    // new objects when he returns. The second call for the same poll finds equal parts and gives
    // out the objects of the first.
    return (this.#lastPlayersInfo = playersInfo);
  }

  /** The players whom the tracker compares the user with. */
  #definePeers() {
    // The same answer serves the load and the reading of its result. If the two used different
    // keys, the metrics that were loaded would not be those looked up.
    const state = this.#companion;
    const { championSlug } = state.player;
    if (!championSlug) return null;
    const selected = this.#sources.settings.get(LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER);
    return {
      tier: definePerformanceTrackersSummonerTier(selected, state),
      role: definePerformanceTrackersSummonerRole(state),
      championSlug,
    };
  }
}

/**
 * Keeps the identity of a value while its content is equal. With counts 1, 1, 2 in successive
 * polls, the second call returns the first object and the third returns a new one. The copy is
 * made before publishing, so what is handed out is apart from the live state that it came from.
 */
function republished<Data extends object>(last: Data | undefined, next: Data): Data {
  return last && isDeepEqual(last, next) ? last : published(deepCopy(next));
}
