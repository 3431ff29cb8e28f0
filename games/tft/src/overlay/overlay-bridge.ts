/*
 * Declares what the overlay pages may ask of the services behind them, and creates the typed
 * bridge that carries the calls. A page fills its first state from getDefaultSerializableState,
 * then follows the events named beside the getters to stay current. Changes go back through the
 * setters, whose events report the new value. The live data is narrowed to a part of what its
 * service can read.
 */
import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import { gameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';
import type { DisplaysData } from '@corvantile/corv-shared/desktop/types/display';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { Point } from '@corvantile/framework/geometry';
import type {
  TftLiveDataAccess,
  TftItemShopItem,
  TftLiveAugments,
  TftLiveAugmentsRaw,
} from '../live-data/records';
import type {
  TftMatchHistoryBridge,
  TftPreGameDataBridge,
  TftRecommendationsBridge,
  TftSummonerMetricsBridge,
} from '../match-help/bridges';
import type {
  TftCompetitorsMatchHistories,
  TftCurrentSummonerSpecificData,
  TftPreGameData,
  TftRecommendedCompositionsData,
} from '../match-help/records';
import type { TftAugment } from '../rules/augments';
import type { TftDynamicData } from '../set-data/dynamic-data';
import type { TftStaticData } from '../set-data/static-data';
import type { GameSet } from '../types/game-set';
import type {
  TftDefaultSettings,
  TftDefaultVisibility,
  TftOverlayCommonSettings,
  TftOverlayHotkeyInfo,
  TftOverlayWindowDimensions,
  TftWidgetPositions,
  TftWidgetsVisibilitySettings,
} from './overlay-state';
import type { PlacedTftWidgetName, TftOverlayWidgetNameElectron } from './widgets';

/** What a new page starts from. Shown panels, the notification, shop and board are not in it. */
export interface TftOverlayBridgeDefaultSerializableState {
  /** Without them, whatever is made of shop, board, players and rounds stays away with its controls. */
  hasMatchReports: boolean;
  /**
   * The same settings are reached through settingsService on the bridge; only the snapshot uses
   * this longer name.
   */
  tftSettingsService: {
    isDragLocked: boolean;
    /** -1 while no scale has been chosen. */
    defaultScale: number;
    /**
     * Its defaultTeamComp may be LAST_PLAYED_COMP instead of a slug, so resolve it before looking
     * up a composition.
     */
    defaultSettings: TftDefaultSettings;
    overlayCommonSettings: TftOverlayCommonSettings;
    overlayToggle: boolean;
    /** By name. `TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON` follows with a list. */
    hotkeys: Record<string, TftOverlayHotkeyInfo>;
  };
  /**
   * The hash names the rank and sets that the figures are filtered by, as in "GOLD-18-null".
   */
  currentSummonerSpecificDataService: {
    metricsData?: TftCurrentSummonerSpecificData | null;
    filtersHash?: string | null;
  };
  /**
   * Loading state and result have separate events, so either can change while the other stays as
   * it was.
   */
  recommendedCompositionsService: {
    isLoading: boolean;
    recommendedCompositions?: TftRecommendedCompositionsData | null;
  };
  dimensionsService: {
    /**
     * overlaySize may be null while overlayBounds is required, so check the size before computing
     * with it.
     */
    overlayWindowDimensions: TftOverlayWindowDimensions;
    /**
     * Raw positions, measured from the corners in tftWidgetsOrigins. They need
     * translateTftWidgetPosToRelativePos before they can serve as CSS offsets.
     */
    widgetPositions: TftWidgetPositions;
  };
  /**
   * Shop and board have to be asked for separately, with getShopChampions and getBoardChampions.
   */
  liveDataService: {
    augments?: TftLiveAugments | null;
    /**
     * Keeps the game's identifiers under keys such as augment_1, where augments has augment1. An
     * augment that the set does not know is empty there but can still be read here.
     */
    augmentsRaw?: TftLiveAugmentsRaw | null;
    augmentsSelectionRoundNumber: number;
    pickedAugments?: TftAugment[] | null;
    itemShopItems?: TftItemShopItem[] | null;
    isShopVisible: boolean;
  };
  dataService: { dynamicData: TftDynamicData; gameSet?: GameSet | null; imagesVersion: string };
  displayService: { displaysData: DisplaysData };
  staticDataService: { staticData: TftStaticData };
  preGameDataService: { preGameData: TftPreGameData };
  accountService: { accountData?: AccountData | null };
  /**
   * The histories are a Map whose order matters, since a competitor's last entry is the newest.
   * Whatever carries this state must keep it a Map: JSON.stringify would turn it into {}.
   */
  competitorsMatchHistoryService: { matchHistoryData: TftCompetitorsMatchHistories; isLoading: boolean };
}

/** Every setter sends its event, also for a value that has not changed. */
export interface TftSettingsBridge {
  /** `TFT_VISIBILITY_SETTINGS_CHANGED`; not stored. */
  getWidgetsVisibilitySettings(): TftWidgetsVisibilitySettings;
  /**
   * These setters change only what is shown now, not what the next match begins with. The
   * highlights have none here, because setDefaultVisibility switches them.
   */
  setIsTeamCompPanelShown(value: boolean): void;
  setIsItemsCheatSheetPanelShown(value: boolean): void;
  setIsRecommendedItemsPanelShown(value: boolean): void;
  setIsSettingsShown(value: boolean): void;
  setIsLiveCompanionShown(value: boolean): void;

  /** `TFT_DEFAULT_SETTINGS_CHANGED` */
  getDefaultSettings(): TftDefaultSettings;
  /** The highlights' switch also shows or hides them at once. */
  setDefaultVisibility(name: TftDefaultVisibility, value: boolean): void;
  setDefaultTeamComp(value: string): void;

  /** `TFT_COMMON_SETTINGS_CHANGED` */
  getTftOverlayCommonSettings(): TftOverlayCommonSettings;
  setSelectedTeamCompositionSlug(value: string | null): void;
  /**
   * Takes a whole item, but the common settings hold only its slug, as lastSelectedItemSlug. Both
   * the item and its slug may be missing.
   */
  setLastSelectedItem(item: Nullable<{ slug?: string | null }>): void;

  /** `TFT_OVERLAY_SCALE_CHANGED` */
  getDefaultScale(): number;
  setDefaultScale(value: number): void;
  /** `TFT_OVERLAY_DRAG_LOCKED_CHANGED` */
  getIsDragLocked(): boolean;
  /**
   * While this is true, moveWidget has no effect.
   */
  setIsDragLocked(value: boolean): void;
  /** `TFT_OVERLAY_TOGGLE_CHANGED` */
  getOverlayToggle(): boolean;
}

/**
 * Dragging works in increments: steps of 3 and then 2 pixels move a widget by 5. A step sent twice
 * or lost therefore shifts the result, and passing the pointer's absolute position would be wrong.
 */
export interface TftDimensionsBridge {
  /** `TFT_OVERLAY_SIZE_CHANGED` */
  getOverlayWindowDimensions(): TftOverlayWindowDimensions;
  /**
   * No event is named for this one, so ask again instead of keeping the answer. Null has to be
   * handled.
   */
  getGameScreenInfo(): GameResolution | null;
  /** `TFT_WIDGET_POSITIONS_CHANGED` */
  getWidgetPositions(): TftWidgetPositions;
  /** Takes one step of a drag, in pixels. Does nothing while dragging is locked. */
  moveWidget(name: PlacedTftWidgetName, step: Point): void;
  startDrag(): void;
  stopDrag(): void;
}

export interface TftOverlayWindowsBridge {
  /** `TFT_WIDGET_MAX_SCALE_CHANGED` */
  getWidgetMaxScale(widgetName: TftOverlayWidgetNameElectron): Nullable<number>;
  /**
   * Accepts any string, unlike getWidgetMaxScale, so the compiler does not catch a misspelt name.
   */
  closeWidgetWindow(widgetName: string): Promise<void>;
}

/**
 * Pick takes the signatures from TftLiveDataAccess, so a method renamed there fails to compile
 * here. The raw board and bench, the unique champions and the current round are not offered to the
 * pages. The values returned must not be changed.
 */
export type TftLiveDataBridge = Pick<
  TftLiveDataAccess,
  // `TFT_AUGMENTS_LIVE_DATA_CHANGED`
  | 'getAugments'
  | 'getAugmentsRaw'
  | 'getAugmentsSelectionRoundNumber'
  | 'getPickedAugments'
  // Each of these has an event of its name.
  | 'getItemShopItems'
  | 'getIsShopVisible'
  | 'getShopChampions'
  | 'getBoardChampions'
  | 'getOwnedChampionSlugs'
>;

export interface TftDataBridge {
  /** `TFT_DYNAMIC_DATA_CHANGED` */
  getDynamicData(): TftDynamicData;
  /** `TFT_GAME_SET_CHANGED` */
  getGameSet(): Nullable<GameSet>;
  /**
   * Neither this nor the two getters below name an event.
   */
  getTftImagesVersion(): string;
  getAppVersion(): string;
  getOwAdsDebugMode(): boolean;
}

/** What the three overlay pages call. A getter's comment names the event that keeps it current. */
export interface TftOverlayBridge {
  /**
   * Leaves out setCurrentLang, so by this type a page can read the language but not change it.
   */
  readonly i18nService: Omit<I18nAccess, 'setCurrentLang'>;
  readonly displayService: Pick<DisplaysAccess, 'getData'>;
  /** `ACCOUNT_DATA_CHANGED` */
  readonly accountService: { getData(): Nullable<AccountData> };
  readonly dataService: TftDataBridge;
  /** `TFT_STATIC_DATA_CHANGED` */
  readonly staticDataService: { getStaticData(): TftStaticData };
  readonly settingsService: TftSettingsBridge;
  readonly dimensionsService: TftDimensionsBridge;
  readonly overlayService: TftOverlayWindowsBridge;
  readonly notificationsService: { muteNotifications(): void };
  readonly liveDataService: TftLiveDataBridge;
  readonly preGameDataService: TftPreGameDataBridge;
  readonly currentSummonerSpecificDataService: TftSummonerMetricsBridge;
  readonly recommendedCompositionsService: TftRecommendationsBridge;
  readonly competitorsMatchHistoryService: TftMatchHistoryBridge;

  /**
   * Comes as a promise, while the services' getters are typed to return directly, so a page has to
   * await it before it can use its first state.
   */
  getDefaultSerializableState(): Promise<TftOverlayBridgeDefaultSerializableState>;
  corvSharedConfig(): { APP_ORIGIN: string };
  /** As it is stored: null where the app's own default applies. */
  getTftCurrentDefaultSet(): GameSet | null;
  /**
   * Keyed by name like the hotkeys of the snapshot, not a list like the one that the change event
   * brings.
   */
  computeHotkeys(): Record<string, TftOverlayHotkeyInfo>;
}

/**
 * Bound to this game and to overlay windows. The type argument exists only at compile time, so a
 * change to the interface needs the same change in the services that answer the calls.
 */
export const TFT_OVERLAY_BRIDGE = gameBridge<TftOverlayBridge>(Game.TFT, [DesktopWindowTypeElectron.OVERLAY]);
