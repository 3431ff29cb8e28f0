import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { gameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { Size } from '@corvantile/framework/geometry';
import type { SkillKey, SummonerTier } from '../api/dynamic/enums.generated';
import type { GameClientSettings } from '../client/game-settings';
import type { ArenaAugmentsPickRatesEvent, MayhemAugmentsTiersEvent } from '../live-companion/augment-offers';
import type {
  PerformanceTrackerSlug,
  TrackerDisplaySetting,
  TrackerLayoutSetting,
} from '../types/desktop/settings.types';
import type { LolOverlayHotkeys } from './hotkeys';
import type {
  AllWidgetData,
  RichTextLoaders,
  StaticMatchDataWithLoaders,
  WidgetDataName,
  WidgetDataOf,
} from './widget-data';
import type {
  GoldWidgetSettings,
  JungleTimersSettings,
  OverlaySettings,
  PerformanceTrackerSettings,
} from './widget-settings';
import type { WidgetFlags, WidgetName } from './widgets';

/** What a new page starts from: the widgets' data, and what is here, with the `OverlayBridgeEventType` that keeps it current. */
export interface LolOverlaySnapshot extends Partial<AllWidgetData> {
  /** `OVERLAY_SETTINGS_CHANGED_ELECTRON` */
  overlaySettings: OverlaySettings;
  /** `GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED` */
  goldToNextItemSettings: GoldWidgetSettings;
  /** `GOLD_DIFFERENCE_SETTINGS_CHANGED` */
  goldDifferenceSettings: GoldWidgetSettings;
  /** `JUNGLE_TIMERS_SETTINGS_CHANGED` */
  jungleTimersSettings: JungleTimersSettings;
  /** `PERFORMANCE_TRACKER_SETTINGS_CHANGED` */
  performanceTrackerSettings: PerformanceTrackerSettings;
  /** `WIDGETS_HOTKEYS_CHANGED_ELECTRON` */
  hotkeys: LolOverlayHotkeys;
  /** `OVERLAY_TOGGLE_CHANGED` */
  overlayToggle: boolean;
  /** `WIDGET_TOGGLE_CHANGED`, its `state` */
  widgetToggleState: Partial<WidgetFlags>;
  /** `WIDGET_ENABLED_CHANGED`, its `state` */
  widgetEnabledState: WidgetFlags;
  /** `WIDGET_ENABLED_CHANGED`, its `queueAvailability` */
  widgetAvailabilityForQueue: WidgetFlags;
  /** `WELCOME_POPUP_WIDGET_ENABLED_CHANGED` */
  welcomePopupEnabled: boolean;
  /** `LIVE_GAME_TIME_CHANGED`; 0 before the game runs. */
  gameTime: number;
  /** What the queue allows of player overview, game overview, matchup info and settings, in this order. */
  mainMenuAvailableWidgets: WidgetName[];
  version: string;
}

export interface LolOverlayBridgeDefaultSerializableState {
  overlayService: LolOverlaySnapshot;
}

/** A setter only stores its value. The page learns of the change by its event, which comes before the answer. */
export interface OverlaySettingsBridge {
  getOverlaySettings(): OverlaySettings;
  /** False closes the overlay's window. */
  setOverlayEnabled(value: boolean): void;
  setOverlayScale(value: number): void;
  setOverlayOpacity(value: number): void;

  isWidgetAvailableForCurrentQueue(widgetName: WidgetName): boolean;
  /** True for a widget that cannot be switched off. */
  isWidgetEnabled(widgetName: WidgetName): boolean;
  setWidgetEnabled(widgetName: WidgetName, value: boolean): void;
  toggleWidgetEnabled(widgetName: WidgetName): void;
  getWidgetEnabledState(): WidgetFlags;

  isWelcomePopupEnabled(): boolean;
  setIsWelcomePopupEnabled(value: boolean): void;

  getPerformanceTrackerSettings(): PerformanceTrackerSettings;
  setPerformanceTrackerOpacity(value: number): void;
  setPerformanceTrackerLayout(value: TrackerLayoutSetting): void;
  setPerformanceTrackerDisplaySetting(value: TrackerDisplaySetting): void;
  /** The result comes with the tracker's data, not with its settings. */
  togglePerformanceTrackerVisibility(tracker: PerformanceTrackerSlug): void;

  getJungleTimerSettings(): JungleTimersSettings;
  setJungleTimersScale(value: number): void;
  getGoldDifferenceSettings(): GoldWidgetSettings;
  setGoldDifferenceOpacity(value: number): void;
  getGoldToNextItemSettings(): GoldWidgetSettings;
  setGoldToNextItemOpacity(value: number): void;
}

/** What is open right now. Each press and release of the overlay key (Tab) closes every widget. */
export interface OverlayTogglesBridge {
  /** The overlay key is held. */
  getOverlayToggle(): boolean;
  /** True lets the mouse through to the game. Leaves the overlay toggle alone. */
  setOverlayPassthrough(passthrough: boolean): void;
  getWidgetToggle(widgetName: WidgetName): boolean;
  /** Opening the game overview closes the matchup info, and the other way round. */
  setWidgetToggle(widgetName: WidgetName, value: boolean): void;
  toggleWidgetToggle(widgetName: WidgetName): void;
  /** A widget that was never opened in this match is absent. */
  getWidgetToggleState(): Partial<WidgetFlags>;
  unsetAllWidgetToggle(): void;
}

export interface WidgetDataBridge {
  /** Null while something is missing that the record is made of. */
  getWidgetData<Name extends WidgetDataName>(name: Name): WidgetDataOf<Name> | null;
  /** Followed by `STATIC_DATA_CHANGED_ELECTRON`. */
  getStaticMatchData(): StaticMatchDataWithLoaders | null;
  /** Stores the tier, and loads its averages. */
  setPerformanceTrackerTier(value: SummonerTier): void;
  /** The offer that is open now. */
  getArenaAugmentsPickRates(): ArenaAugmentsPickRatesEvent | null;
  /** The offer that is open now. */
  getMayhemAugmentsTiers(): MayhemAugmentsTiersEvent | null;
  getLolSettingsData(): Promise<GameClientSettings | null>;
  /** Sends `SKILL_LEVEL_UP`. The main process does so itself for the game's level-up keys. */
  processAbilityLevelUp(skillKey: SkillKey): void;
}

/** Each rejects when the content store's connection cannot be had. */
export interface StaticContentBridge extends Omit<RichTextLoaders, 'fetchChampionPerks'> {
  fetchPerks: RichTextLoaders['fetchChampionPerks'];
}

/** What the overlay page calls. It hears the events of `OverlayBridgeEventType`. */
export interface LolOverlayBridge
  extends OverlaySettingsBridge, OverlayTogglesBridge, WidgetDataBridge, StaticContentBridge {
  readonly i18nService: Omit<I18nAccess, 'setCurrentLang'>;

  getDefaultSerializableState(): Promise<LolOverlayBridgeDefaultSerializableState>;
  getCorvSharedConfig(): { APP_ORIGIN: string };
  getVersion(): string;

  /** With the user's own keys in place of the defaults. */
  getHotkeys(): LolOverlayHotkeys;
  /** Another name for the same. */
  computeHotkeys(): LolOverlayHotkeys;
  /** The `binding` of each widget that has a hotkey. */
  getWidgetHotkeysSettings(): Partial<Record<WidgetName, string>>;

  /** Rejects until the game's window has been reported. Followed by `GAME_CLIENT_RESOLUTION_CHANGED`. */
  getGameClientResolution(): Promise<GameResolution>;
  /** Always null, and the size always 0: all widgets share one window. */
  getWidgetName(): Promise<null>;
  getWindowSize(): Promise<Size>;
  closeOverlayWindow(windowKey: string | null): Promise<void>;
  /** Every widget reports itself when it mounts; the last one completes "LoL overlay loaded". */
  onWidgetOpened(widgetName: WidgetName): void;
  /** Brings the live companion to the front, and asks it for the Arena build around that item. */
  selectAndShowArenaBuildByPrismatic(prismaticName: string): void;
}

export const LOL_OVERLAY_BRIDGE = gameBridge<LolOverlayBridge>(Game.LOL, [DesktopWindowTypeElectron.OVERLAY]);
