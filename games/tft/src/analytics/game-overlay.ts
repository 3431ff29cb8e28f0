/*
 * Defines the analytics events of the TFT overlay, one operation per user action, gathered in the
 * gameOverlay object. Small factories and property builders at the top keep the payloads of
 * related events alike, and the operations below mostly pass their arguments on to Mixpanel.
 * Nearly all of them are independent of each other. The exception is loading and unloading: the
 * first registers the game set as a super property and the second removes it, so they belong in
 * pairs.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { trackElementClick } from '@corvantile/corv-shared/common/analytics/event';
import { formatAnalyticsBool } from '@corvantile/corv-shared/common/format/analytics';
import {
  ActionType,
  ElementTypes,
  EventProp,
  PeopleProp,
  SuperProps,
} from '@corvantile/corv-shared/common/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';

/**
 * Exported because the overlay's recommender events mark themselves with the same value.
 */
export const IS_OVERLAY_VALUE = 'Overlay';

// Each of these makes the operation for one event of a family.

const switchEvent = (event: string) => (isOn: boolean) =>
  Mixpanel.trackEvent(event, { [EventProp.On]: formatAnalyticsBool(isOn) });

/**
 * Returns a function that takes only the widget, so the event name is fixed once, where
 * gameOverlay is defined.
 */
const widgetEvent = (event: string) => (widget: string) =>
  Mixpanel.trackEvent(event, { [EventProp.Widget]: widget });

/**
 * The section is the only property sent, so opening and closing a filter can be told apart by the
 * event name alone.
 */
const sectionEvent = (event: string) => (section: string) =>
  Mixpanel.trackEvent(event, { [EventProp.TeamCompSection]: section });

/**
 * Seen and clicked events share this payload, which lets them be compared by stage and round. The
 * round may be null and is passed on as it is.
 */
const notificationEvent = (event: string) => (stage: string, round: Nullable<string>) =>
  Mixpanel.trackEvent(event, {
    [EventProp.NotificationStage]: stage,
    [EventProp.IsOverlay]: IS_OVERLAY_VALUE,
    [EventProp.GameRound]: round,
  });

/**
 * Takes the slug before the name. Both are strings, so the compiler won't notice them swapped.
 */
const composition = (slug: string, name: string) => ({
  [EventProp.TeamCompSlug]: slug,
  [EventProp.TeamCompName]: name,
});
/**
 * Shared by the events that report turning pages, so from, to and total have the same property
 * names in each.
 */
const pageTurn = (from: number, to: number, total: number) => ({
  [EventProp.From]: from,
  [EventProp.To]: to,
  [EventProp.Total]: total,
});
/**
 * The widget and section that every filter event below carries.
 */
const filterIn = (widget: string, section: string) => ({
  [EventProp.Widget]: widget,
  [EventProp.TeamCompSection]: section,
});

// The two filters send the same events, and `widget` tells them apart.

function filterModeChanged(widget: string, mode: string, section: string): void {
  Mixpanel.trackEvent('Filter mode chanded', { ...filterIn(widget, section), [EventProp.FilterMode]: mode });
}

/**
 * Carries no mode or value, only where the reset happened.
 */
function filterReset(widget: string, section: string): void {
  Mixpanel.trackEvent('Filter reset', filterIn(widget, section));
}

function filterApplied(
  widget: string,
  value: readonly string[],
  result: Nullable<readonly string[]>,
  section: string,
): void {
  // Lists are sent as one string: ['a', 'b'] becomes "a, b". A null result and an empty one both
  // give an empty string, so the event doesn't tell them apart.
  Mixpanel.trackEvent('Get recommendation clicked', {
    ...filterIn(widget, section),
    [EventProp.FilterValue]: value.join(', '),
    [EventProp.FilterResult]: result?.join(', ') ?? '',
  });
}

/**
 * Names of operations and of events don't always match, so search for the event string when
 * tracing a report back to the code. Operations written as factory calls, such as the switches,
 * take their parameters from the factory above.
 */
export const gameOverlay = {
  /** The user's profile keeps how the overlay is set up. */
  tftOverlayLoaded(
    gameSet: string,
    teamCompsOn: boolean,
    notificationsOn: boolean,
    highlightsOn: boolean,
    levelingGuideOn: boolean,
    itemsCheatSheetOn: boolean,
    itemsRecommendationOn: boolean,
    defaultTeamComp: string,
    scale: number,
  ): void {
    // Set before the loaded event is sent, because Mixpanel adds super properties only to events
    // tracked after they are registered.
    Mixpanel.superPropsSet({ [SuperProps.GameSet]: gameSet });
    // Profile properties describe the user and not one event, so each load overwrites the previous
    // setup. The six switches are adjacent booleans, and callers must keep their order, as a swap
    // would still compile.
    Mixpanel.peoplePropSet({
      [PeopleProp.TEAM_COMPS_ON]: formatAnalyticsBool(teamCompsOn),
      [PeopleProp.NOTIFICATIONS_ON]: formatAnalyticsBool(notificationsOn),
      [PeopleProp.HIGHLIGHTS_ON]: formatAnalyticsBool(highlightsOn),
      [PeopleProp.LEVELING_GUIDE_ON]: formatAnalyticsBool(levelingGuideOn),
      [PeopleProp.ITEMS_CHEAT_SHEET_ON]: formatAnalyticsBool(itemsCheatSheetOn),
      [PeopleProp.ITEMS_RECOMMENDATION_ON]: formatAnalyticsBool(itemsRecommendationOn),
      [PeopleProp.DEFAULT_TEAM_COMP]: defaultTeamComp,
      [PeopleProp.SCALE]: scale,
    });
    Mixpanel.trackEvent('TFT overlay loaded');
  },
  tftOverlayUnloaded(): void {
    // Ends what tftOverlayLoaded began, so that later events no longer carry this game set. The
    // profile properties are left in place.
    Mixpanel.superPropsUnset(SuperProps.GameSet);
    Mixpanel.trackEvent('TFT overlay unloaded');
  },
  // Shown and hidden are separate events from loaded and unloaded, and they touch neither the
  // super property nor the profile.
  tftOverlayShown: () => Mixpanel.trackEvent('TFT overlay shown'),
  tftOverlayHidden: () => Mixpanel.trackEvent('TFT overlay hidden'),
  tftOverlayEnabled: () => Mixpanel.trackEvent('TFT Overlay enabled'),
  tftOverlayDisabled: () => Mixpanel.trackEvent('TFT Overlay disabled'),
  // Sends both the widget and its state, which is why neither widgetEvent nor switchEvent fits
  // here.
  menuButtonClicked(widget: string, isOn: boolean): void {
    Mixpanel.trackEvent('Menu button clicked', {
      [EventProp.Widget]: widget,
      [EventProp.On]: formatAnalyticsBool(isOn),
    });
  },

  // Notifications
  tftNotificationSeen: notificationEvent('Notification seen'),
  tftNotificationClicked: notificationEvent('Notification clicked'),
  // Has no stage or round, unlike the two notification events above.
  tftNotificationsMuted: () => Mixpanel.trackEvent('Notifications muted'),

  // Settings
  teamCompsSwitched: switchEvent('Team comps switched'),
  notificationsSwitched: switchEvent('Notifications switched'),
  itemsCheatSheetSwitched: switchEvent('Items cheat sheet switched'),
  itemsRecommendationSwitched: switchEvent('Items recommendation switched'),
  highlightsSwitched: switchEvent('Shop highlights switched'),
  levelingWidgetSwitched: switchEvent('Leveling widget switched'),
  powerUpsSwitched: switchEvent('Power Ups switched'),
  // Takes the name before the slug, the reverse of showMoreClicked and the other operations built
  // on composition. It also uses the general Name and Slug properties, not the team comp ones.
  defaultTeamCompsChanged(name: string, slug: string): void {
    Mixpanel.trackEvent('Default team comps changed', { [EventProp.Name]: name, [EventProp.Slug]: slug });
  },
  // Reuses the From and To properties of page turns; here they hold the old and new scale.
  scaleChanged(from: number, to: number): void {
    Mixpanel.trackEvent('Scale changed', { [EventProp.From]: from, [EventProp.To]: to });
  },
  helpTooltipShown(category: string): void {
    Mixpanel.trackEvent('Help tooltip shown', { [EventProp.Category]: category });
  },

  // Compositions
  teamCompsSelectionOpened: () => Mixpanel.trackEvent('Team comps selection opened'),
  teamCompsSelectionClosed: () => Mixpanel.trackEvent('Team comps selection closed'),
  // Reports paging through the selection list, so unlike paginationUsed it names no widget or
  // composition.
  teamCompsSelectionPaginationUsed(from: number, to: number, total: number): void {
    Mixpanel.trackEvent('Team comps selection pagination used', pageTurn(from, to, total));
  },
  // The index is sent unchanged, so whether it counts from 0 or 1 is up to the caller.
  teamCompSelected(name: string, slug: string, index: number): void {
    Mixpanel.trackEvent('Team comp selected', {
      [EventProp.TeamCompName]: name,
      [EventProp.TeamCompSlug]: slug,
      [EventProp.PaginationIndex]: index,
    });
  },
  // The user's own compositions are identified by id where teamCompSelected sends a slug.
  myTeamCompSelected(name: string, id: string, index: number): void {
    Mixpanel.trackEvent('My team comp selected', {
      [EventProp.TeamCompName]: name,
      [EventProp.TeamCompId]: id,
      [EventProp.PaginationIndex]: index,
    });
  },
  teamCompsInfoOpened: () => Mixpanel.trackEvent('Team comps info opened'),
  teamCompsInfoClosed: () => Mixpanel.trackEvent('Team comps info closed'),
  teamCompsFilterSelected(filter: string): void {
    Mixpanel.trackEvent('Team composition all filter selected', { [EventProp.TeamCompFilter]: filter });
  },
  // Arguments run widget, slug, name. The expand and collapse events have the same payload, so
  // they can be counted against each other.
  showMoreClicked(widget: string, slug: string, name: string): void {
    Mixpanel.trackEvent('Show more clicked', { [EventProp.Widget]: widget, ...composition(slug, name) });
  },
  showLessClicked(widget: string, slug: string, name: string): void {
    Mixpanel.trackEvent('Show less clicked', { [EventProp.Widget]: widget, ...composition(slug, name) });
  },
  // Combines the composition on show with the page turn, so paging can be compared between
  // compositions.
  paginationUsed(widget: string, slug: string, name: string, from: number, to: number, total: number): void {
    Mixpanel.trackEvent('Pagination used', {
      [EventProp.Widget]: widget,
      ...composition(slug, name),
      ...pageTurn(from, to, total),
    });
  },
  // Only opening names the composition; the closing event has no properties.
  levelingGuideOpened(slug: string, name: string): void {
    Mixpanel.trackEvent('Leveling guide opened', composition(slug, name));
  },
  levelingGuideClosed: () => Mixpanel.trackEvent('Leveling guide closed'),

  // Items and power-ups
  itemsRecommendationOpened(slug: string, name: string): void {
    Mixpanel.trackEvent('Items recommendation opened', composition(slug, name));
  },
  itemsRecommendationClosed: () => Mixpanel.trackEvent('Items recommendation closed'),
  itemsCheatSheetOpened: () => Mixpanel.trackEvent('Items cheat sheet opened'),
  itemsCheatSheetClosed: () => Mixpanel.trackEvent('Items cheat sheet closed'),
  // Sends the item's slug and name with the widget, but no section.
  itemSelected(widget: string, itemSlug: string, itemName: string): void {
    Mixpanel.trackEvent('Item selected', {
      [EventProp.Widget]: widget,
      [EventProp.ItemSlug]: itemSlug,
      [EventProp.ItemName]: itemName,
    });
  },
  powerUpsExpanded: () => Mixpanel.trackEvent('Power ups info expanded'),
  powerUpsCollapsed: () => Mixpanel.trackEvent('Power ups info collapsed'),

  // Filters
  filterByItemsOpened: sectionEvent('Filter by items opened'),
  filterByItemsClosed: sectionEvent('Filter by items closed'),
  // Uses the same event name as itemSelected. This one adds the section and has no item name,
  // which is how the two can be told apart in the data.
  filterByItemsItemSelected(widget: string, slug: string, section: string): void {
    Mixpanel.trackEvent('Item selected', { ...filterIn(widget, section), [EventProp.ItemSlug]: slug });
  },
  filterByItemsModeChanged: filterModeChanged,
  filterByItemsReset: filterReset,
  filterByItemsGetRecommendationClicked: filterApplied,
  filterByChampionsOpened: sectionEvent('Filter by champions opened'),
  filterByChampionsClosed: sectionEvent('Filter by champions closed'),
  // Unlike the item filter, this event has a name of its own, so champion picks need no further
  // property to separate them.
  filterByChampionsChampionSelected(widget: string, slug: string, section: string): void {
    Mixpanel.trackEvent('Champion selected', {
      ...filterIn(widget, section),
      [EventProp.ChampionSlug]: slug,
    });
  },
  filterByChampionsModeChanged: filterModeChanged,
  filterByChampionsReset: filterReset,
  filterByChampionsGetRecommendationClicked: filterApplied,

  // The user's own compositions, and pop-ups
  createNewCompButtonClicked: () =>
    Analytics.event.trackEvent('Create new comp', ElementTypes.BUTTON, ActionType.CLICKED),
  // Goes straight to Mixpanel, while the create and import buttons beside it use the shared click
  // helpers.
  editCompButtonClicked: () => Mixpanel.trackEvent('Edit comp button clicked'),
  importCompToTheOverlayButtonClicked: () => trackElementClick('Import comp to overlay'),
  removeTheCompFromTheOverlayButtonClicked: () =>
    Mixpanel.trackEvent('Remove the comp from the overlay button clicked'),
  // The pop-up events here have no properties, while the promo ones below also name the widget.
  myCompsRemoveConfirmPopupOpen: () => Mixpanel.trackEvent('TFT my comps remove confirm popup opened'),
  myCompsRemoveConfirmPopupClose: () => Mixpanel.trackEvent('TFT my comps remove confirm popup closed'),
  authPopupOpen: () => Mixpanel.trackEvent('TFT auth popup opened'),
  authPopupClose: () => Mixpanel.trackEvent('TFT auth popup closed'),
  promoPopupShown: widgetEvent('Promo popup shown'),
  promoPopupHidden: widgetEvent('Promo popup hidden'),
  goToSettingClicked: widgetEvent('Go to settings clicked'),
  downloadAppButtonClicked: widgetEvent('Download app button clicked'),
};
