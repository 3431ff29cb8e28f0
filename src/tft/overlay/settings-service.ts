import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { isDefAndNotEmpty, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { LAST_PLAYED_COMP } from '@corvantile/corv-shared/tft/desktop-settings.types';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftSettingsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import {
  TFT_DEFAULT_VISIBILITIES,
  type TftDefaultSettings,
  type TftDefaultVisibility,
  type TftOverlayCommonSettings,
  type TftWidgetsVisibilitySettings,
} from '@corvantile/game-tft/overlay/overlay-state';
import { TftSettingsKey as Key } from '@corvantile/game-tft/types/desktop/settings.types';
import { DEFAULT_GAME_SET, GameSet, GameSetsAvailable } from '@corvantile/game-tft/types/game-set';
import { DEFAULT_TFT_OVERLAY_SCALE } from '@corvantile/game-tft/utils/settings.utils';
import type { TftAnalyticsServiceImpl } from './analytics-service';
import type { SelectableCompositions } from './selectable-compositions';

type AppSettings = Pick<AppSettingsService, 'get' | 'set' | 'assume'>;

/** Far beyond what the slider offers. The scale sizes a window, and a wild one pushes the widgets out of reach. */
const SCALE_LIMITS = { min: 0.1, max: 5 };

function isUsableScale(scale: unknown): scale is number {
  return typeof scale === 'number' && scale >= SCALE_LIMITS.min && scale <= SCALE_LIMITS.max;
}

function readStored(settings: AppSettings) {
  const visibilities = Object.entries(TFT_DEFAULT_VISIBILITIES).map(([name, key]) => [
    name,
    settings.get(key),
  ]);
  const scale = settings.get(Key.TFT_OVERLAY_SCALE);
  return {
    defaults: {
      ...Object.fromEntries(visibilities),
      defaultTeamComp: settings.get(Key.TFT_OVERLAY_DEFAULT_TEAM_COMP),
    } as TftDefaultSettings,
    lastPlayedComp: settings.get(Key.TFT_OVERLAY_LAST_PLAYED_COMP),
    lastSelectedItemSlug: settings.get(Key.TFT_OVERLAY_LAST_SELECTED_ITEM),
    notificationsMutedUntil: settings.get(Key.TFT_OVERLAY_NOTIFICATIONS_MUTED_UNTIL),
    defaultScale: isUsableScale(scale) ? scale : DEFAULT_TFT_OVERLAY_SCALE,
    isDragLocked: settings.get(Key.TFT_OVERLAY_LOCK_DRAG),
  };
}

/**
 * What the overlay shows now, and what the user wants at the start of a match. A setter takes its value, announces
 * it and then stores it: the listeners of its event already read the new value.
 */
export class TftSettingsServiceImpl implements TftSettingsBridge {
  readonly #bus: BaseEventBus;
  readonly #analytics: TftAnalyticsServiceImpl;
  readonly #settings: AppSettings;
  #stored!: ReturnType<typeof readStored>;
  #shown!: TftWidgetsVisibilitySettings;
  #currentDefaultSet = DEFAULT_GAME_SET;
  /** What the player has chosen in this run of the app, and after the last change of the default. */
  #chosenComposition: string | null = null;
  #compositions: SelectableCompositions | null = null;
  #overlayToggle = true;

  constructor(bus: BaseEventBus, analytics: TftAnalyticsServiceImpl, settings: AppSettings) {
    this.#bus = bus;
    this.#analytics = analytics;
    this.#settings = settings;
    this.reset();
  }

  /**
   * For a new match, before its windows open: reads the stored settings again, and shows the panels by them. The two that
   * no setting opens are closed, unless they are to stay as they are.
   */
  reset({ keepsOthers = false } = {}): void {
    const isScouting = this.#shown?.isLiveCompanionShown;
    const earlierDefault = this.#stored?.defaults.defaultTeamComp;
    this.#stored = readStored(this.#settings);
    const { defaults } = this.#stored;
    if (defaults.defaultTeamComp !== earlierDefault) this.#chosenComposition = null;
    this.#shown = {
      isTeamCompPanelShown: defaults.defaultTeamCompPanelVisibility,
      areNotificationsShown: defaults.defaultNotificationsVisibility,
      isItemsCheatSheetPanelShown: defaults.defaultItemsCheatSheetPanelVisibility,
      isRecommendedItemsPanelShown: defaults.defaultRecommendedItemsPanelVisibility,
      isSettingsShown: keepsOthers && this.#shown.isSettingsShown,
      isLiveCompanionShown: keepsOthers && this.#shown.isLiveCompanionShown,
      isHighlightsShown: defaults.defaultHighlightsVisibility,
    };
    const storedSet = this.#settings.get(Key.TFT_CURRENT_DEFAULT_SET);
    const availableSet = GameSetsAvailable.find((set) => set === storedSet);
    if (availableSet) this.#currentDefaultSet = availableSet;
    else this.setCurrentDefaultSet(DEFAULT_GAME_SET, true);
    if (isScouting && !keepsOthers) this.setIsLiveCompanionShown(false);
  }

  /** After a reset of the app's settings, which can come while the overlay is open. */
  forget(): void {
    this.#chosenComposition = null;
    this.reset();
    this.#announceShown();
    this.#announceDefaults();
    this.#announceCommon();
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_DRAG_LOCKED_CHANGED, this.getIsDragLocked());
  }

  getWidgetsVisibilitySettings(): TftWidgetsVisibilitySettings {
    return { ...this.#shown };
  }

  setIsTeamCompPanelShown(value: boolean): void {
    this.#show('isTeamCompPanelShown', value);
  }

  setAreNotificationsShown(value: boolean): void {
    this.#show('areNotificationsShown', value);
  }

  setIsItemsCheatSheetPanelShown(value: boolean): void {
    this.#show('isItemsCheatSheetPanelShown', value);
  }

  setIsRecommendedItemsPanelShown(value: boolean): void {
    this.#show('isRecommendedItemsPanelShown', value);
  }

  setIsSettingsShown(value: boolean): void {
    this.#show('isSettingsShown', value);
  }

  setIsHighlightsShown(value: boolean): void {
    this.#show('isHighlightsShown', value);
  }

  setIsLiveCompanionShown(value: boolean): void {
    this.#showLiveCompanion(value, { withHotkey: false });
  }

  setLiveCompanionToggle(): void {
    this.#showLiveCompanion(!this.#shown.isLiveCompanionShown, { withHotkey: true });
  }

  getDefaultSettings(): TftDefaultSettings {
    return { ...this.#stored.defaults };
  }

  setDefaultVisibility(name: TftDefaultVisibility, value: boolean): void {
    this.#stored.defaults[name] = value;
    this.#announceDefaults();
    // The highlights have no button in the menu, so their default is also their switch.
    if (name === 'defaultHighlightsVisibility') this.setIsHighlightsShown(value);
    this.#settings.set(TFT_DEFAULT_VISIBILITIES[name], value);
  }

  setDefaultTeamComp(value: string): void {
    this.#stored.defaults.defaultTeamComp = value;
    this.#chosenComposition = null;
    this.setLastPlayedComp(value);
    this.#announceDefaults();
    this.#announceCommon();
    this.#settings.set(Key.TFT_OVERLAY_DEFAULT_TEAM_COMP, value);
  }

  getTftOverlayCommonSettings(): TftOverlayCommonSettings {
    return {
      selectedTeamCompositionSlug: this.getSelectedTeamCompositionSlug(),
      lastSelectedItemSlug: this.getLastSelectedItemSlug(),
    };
  }

  /** The player's choice, else the default composition. Where the match has neither, the best that it has. */
  getSelectedTeamCompositionSlug(): string | null {
    const { defaults, lastPlayedComp } = this.#stored;
    const byDefault =
      defaults.defaultTeamComp === LAST_PLAYED_COMP ? lastPlayedComp : defaults.defaultTeamComp;
    const wanted = [this.#chosenComposition, byDefault].filter(isDefAndNotEmpty);
    const { slugs, best } = this.#compositions ?? {};
    return wanted.find((slug) => !slugs || slugs.has(slug)) ?? best ?? wanted[0] ?? null;
  }

  /** Null between matches, when the player may save new ones. */
  setSelectableCompositions(compositions: SelectableCompositions | null): void {
    this.#compositions = compositions;
    this.#announceCommon();
  }

  setSelectedTeamCompositionSlug(value: string | null): void {
    this.#chosenComposition = value;
    this.#announceCommon();
    this.setLastPlayedComp(value);
  }

  setLastPlayedComp(value: string | null): void {
    if (value === LAST_PLAYED_COMP) return;
    this.#stored.lastPlayedComp = value;
    this.#announceDefaults();
    this.#announceCommon();
    this.#settings.set(Key.TFT_OVERLAY_LAST_PLAYED_COMP, value || null);
  }

  getLastSelectedItemSlug(): string | null {
    return this.#stored.lastSelectedItemSlug;
  }

  setLastSelectedItem(item: Nullable<{ slug?: string | null }>): void {
    if (!item?.slug) return;
    this.#stored.lastSelectedItemSlug = item.slug;
    this.#announceCommon();
    this.#settings.set(Key.TFT_OVERLAY_LAST_SELECTED_ITEM, item.slug);
  }

  getDefaultScale(): number {
    return this.#stored.defaultScale;
  }

  /** `isSuggested`: by the app, which gives way to what the user has stored, if that could not be read yet. */
  setDefaultScale(value: number, isSuggested = false): void {
    if (value !== DEFAULT_TFT_OVERLAY_SCALE && !isUsableScale(value)) return;
    this.#stored.defaultScale = value;
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_SCALE_CHANGED, value);
    this.#settings[isSuggested ? 'assume' : 'set'](Key.TFT_OVERLAY_SCALE, value);
  }

  getIsDragLocked(): boolean {
    return this.#stored.isDragLocked;
  }

  setIsDragLocked(value: boolean): void {
    this.#stored.isDragLocked = value;
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_DRAG_LOCKED_CHANGED, value);
    this.#settings.set(Key.TFT_OVERLAY_LOCK_DRAG, value);
  }

  isOverlayEnabled(): boolean {
    return this.#settings.get(Key.TFT_OVERLAY_IS_ENABLED);
  }

  getOverlayToggle(): boolean {
    return this.#overlayToggle;
  }

  /** Shows the overlay when it is hidden, and else hides it. */
  setOverlayToggle(): void {
    this.#overlayToggle = !this.#overlayToggle;
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_TOGGLE_CHANGED, this.#overlayToggle);
  }

  getCurrentDefaultSet(): GameSet {
    return this.#currentDefaultSet;
  }

  /** Pages can call it with any text, and the default set ends up in the content store's filters. */
  setCurrentDefaultSet(set: Nullable<GameSet>, isSuggested = false): void {
    if (!isStrEnumValue(GameSet, set)) return;
    this.#currentDefaultSet = set;
    this.#settings[isSuggested ? 'assume' : 'set'](Key.TFT_CURRENT_DEFAULT_SET, set);
  }

  /** The end of the mute, in milliseconds since 1970. */
  getNotificationsMuted(): number | null {
    return this.#stored.notificationsMutedUntil;
  }

  setNotificationsMuted(until: number | null): void {
    this.#stored.notificationsMutedUntil = until;
    this.#settings.set(Key.TFT_OVERLAY_NOTIFICATIONS_MUTED_UNTIL, until);
  }

  #show(panel: keyof TftWidgetsVisibilitySettings, value: boolean): void {
    this.#shown[panel] = value;
    this.#announceShown();
  }

  #showLiveCompanion(value: boolean, { withHotkey }: { withHotkey: boolean }): void {
    if (value) this.#analytics.liveCompanionLoaded(withHotkey);
    else this.#analytics.liveCompanionUnloaded();
    this.#show('isLiveCompanionShown', value);
  }

  #announceShown(): void {
    this.#bus.dispatchEvent(Event.TFT_VISIBILITY_SETTINGS_CHANGED, this.getWidgetsVisibilitySettings());
  }

  #announceDefaults(): void {
    this.#bus.dispatchEvent(Event.TFT_DEFAULT_SETTINGS_CHANGED, this.getDefaultSettings());
  }

  #announceCommon(): void {
    this.#bus.dispatchEvent(Event.TFT_COMMON_SETTINGS_CHANGED, this.getTftOverlayCommonSettings());
  }
}
