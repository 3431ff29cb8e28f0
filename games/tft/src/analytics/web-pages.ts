/*
 * Turns user actions on the TFT pages into analytics calls, grouped by feature into plain objects
 * of functions. Most of them send one named event straight to Mixpanel, while clicks on page
 * elements go through trackElementClick, which builds the event name from a short label. The one
 * piece of lasting state is the game set, which expertVideo stores as a super property or removes
 * again. Event names and property values are what reports group by, so changing a text starts a
 * new series.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { trackElementClick } from '@corvantile/corv-shared/common/analytics/event';
import { formatAnalyticsBool } from '@corvantile/corv-shared/common/format/analytics';
import {
  ActionType,
  ElementTypes,
  EventProp,
  SuperProps,
} from '@corvantile/corv-shared/common/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { TftCompositionVote } from '../api/dynamic/enums.generated';
import { CompositionsType } from '../types/compositions';

export const profile = {
  setFilterClicked(set: string): void {
    Mixpanel.trackEvent('Set filter clicked', { [EventProp.Set]: set });
  },
  gameTypeElementClicked(gameType: string): void {
    Mixpanel.trackEvent('Game type element clicked', { [EventProp.GameType]: gameType });
  },
  progressTrackingElementClicked: () => Mixpanel.trackEvent('Progress tracking element clicked'),
  top3TeamCompsElementClicked: () => Mixpanel.trackEvent('Top 3 team comps element clicked'),
  top3CombinedItemsElementClicked: () => Mixpanel.trackEvent('Top 3 combined items button clicked'),
  synergiesElementClicked: () => Mixpanel.trackEvent('Synergy element clicked'),
  championsElementClicked: () => Mixpanel.trackEvent('Champion element clicked'),
  matchDataElementOpened: () => Mixpanel.trackEvent('Match data element opened'),
  // This and the next two methods share one event name and differ only in the property they carry,
  // so a report has to tell them apart by which property is present.
  placementDistributionLoaded(data: unknown): void {
    Mixpanel.trackEvent('Profile data loaded', { [EventProp.PlacementDistribution]: data });
  },
  averagePlaceLoaded(averagePlace: number): void {
    Mixpanel.trackEvent('Profile data loaded', { [EventProp.AveragePlace]: averagePlace });
  },
  mostFavoriteSynergyLoaded(slug: string): void {
    Mixpanel.trackEvent('Profile data loaded', { [EventProp.MostFavoriteSynergy]: slug });
  },
  noGamesPageLoaded: () => Mixpanel.trackEvent('Profile no games pages loaded'),
  // Only the label is passed here, and trackElementClick adds the ending: the event arrives as
  // "Check your comp manager element clicked".
  checkYourCompositionsButtonClicked: () => trackElementClick('Check your comp manager'),
};

/**
 * One object shared by the live companion events, either spread into a larger one or passed as it
 * is, so it must not be changed in place.
 */
const ON_DESKTOP = { [EventProp.IsOverlay]: 'Desktop' };

export const liveCompanion = {
  cheatSheetScrolled(depth: unknown): void {
    Mixpanel.trackEvent('Cheat sheet scrolled', { [EventProp.ScrollDepth]: depth });
  },
  // The quick combination flag is a constant false here, not something the caller reports.
  liveCompanionLoaded(): void {
    Mixpanel.trackEvent('TFT Live companion loaded', {
      ...ON_DESKTOP,
      [EventProp.QuickCombinationUsed]: false,
    });
  },
  liveCompanionErrorLoading(error: string): void {
    Mixpanel.trackEvent('TFT live companion error loading', { ...ON_DESKTOP, [EventProp.Error]: error });
  },
  liveCompanionUnloaded: () => Mixpanel.trackEvent('TFT live companion unloaded', ON_DESKTOP),
  liveCompanionBadgeDisplayed(badge: string): void {
    Mixpanel.trackEvent('TFT live companion badge element displayed', {
      ...ON_DESKTOP,
      [EventProp.Badge]: badge,
    });
  },
  liveCompanionArchetypesDisplayed(): void {
    Mixpanel.trackEvent('TFT live companion archetypes element displayed', ON_DESKTOP);
  },
  liveCompanionCompetitorElementClicked(): void {
    Mixpanel.trackEvent('TFT live companion competitor element clicked', ON_DESKTOP);
  },
};

export const ExpertVideoWidgetType = {
  TEAM_COMP_LIST_ITEM_FOOTER: 'Team comp list item footer',
  TEAM_COMP_PAGE_WIDGET: 'Team comp page widget',
} as const;
export type ExpertVideoWidgetType = EnumValue<typeof ExpertVideoWidgetType>;

export const expertVideo = {
  // Undefined, null and an empty string all take the unset branch. Mixpanel adds a super property
  // to later events, so this has to run before the events that should carry the set.
  setGameSet(gameSet?: Nullable<string>): void {
    if (gameSet) Mixpanel.superPropsSet({ [SuperProps.GameSet]: gameSet });
    else Mixpanel.superPropsUnset(SuperProps.GameSet);
  },
  expertVideoClicked(widget: ExpertVideoWidgetType, teamCompSlug: string): void {
    Mixpanel.trackEvent('Expert video clicked', {
      [EventProp.Widget]: widget,
      [EventProp.Slug]: teamCompSlug,
    });
  },
};

export const compositionBuilder = {
  saveTeamComposition(isPublic: boolean): void {
    Analytics.event.trackEvent('Create new comp', ElementTypes.BUTTON, ActionType.CLICKED, {
      [EventProp.IsPublic]: formatAnalyticsBool(isPublic),
    });
  },
};

/**
 * Gives text, not a boolean, so these properties hold "True" or "False" and a filter on a real
 * boolean would not match them.
 */
const trueOrFalse = (flag: boolean) => (flag ? 'True' : 'False');

export const elements = {
  compositionClicked(compType: CompositionsType, isOpened: boolean): void {
    const name = compType === CompositionsType.CommunityCompositions ? 'Community comp' : 'Team comp';
    trackElementClick(name, { 'Is opened': trueOrFalse(isOpened) });
  },
  // Only an up vote is told apart. DOWN and NONE both give "Downvote comp element clicked", so
  // withdrawing a vote is counted together with voting down.
  voteClicked(vote: TftCompositionVote): void {
    trackElementClick(vote === TftCompositionVote.TFT_COMPOSITION_VOTE_UP ? 'Upvote comp' : 'Downvote comp');
  },
  compOwnerNameClicked(hasLink: boolean): void {
    trackElementClick('Comp creator', { 'Has link': trueOrFalse(hasLink) });
  },
};
