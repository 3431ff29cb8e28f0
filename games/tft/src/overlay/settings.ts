/** Which panels are shown now. */
export interface TftWidgetsVisibilitySettings {
  isTeamCompPanelShown: boolean;
  areNotificationsShown: boolean;
  isItemsCheatSheetPanelShown: boolean;
  isRecommendedItemsPanelShown: boolean;
  isSettingsShown: boolean;
  isLiveCompanionShown: boolean;
  isHighlightsShown: boolean;
}

/** What the user wants at the start of a match. */
export interface TftDefaultSettings {
  defaultTeamCompPanelVisibility: boolean;
  defaultNotificationsVisibility: boolean;
  defaultPowerUpsVisibility: boolean;
  defaultItemsCheatSheetPanelVisibility: boolean;
  defaultRecommendedItemsPanelVisibility: boolean;
  defaultHighlightsVisibility: boolean;
  defaultLevellingVisibility: boolean;
  /** A composition's slug, or `LAST_PLAYED_COMP`. */
  defaultTeamComp: string;
}

export interface TftOverlayCommonSettings {
  /** The user's selection, else the default composition. */
  selectedTeamCompositionSlug?: string | null;
  lastSelectedItemSlug?: string | null;
}
