/*
 * Defines the analytics events for the team comp recommender, once for the web pages and once for
 * the overlay. Each surface has its own context type, and a small builder turns that context into
 * the properties its events share, so the steps of one use can be lined up. The overlay's payloads
 * also carry the game round and an overlay mark. The entryButtonProps functions only return
 * properties for a click event that the caller sends.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import {
  ButtonDetailsSlug,
  ButtonTypes,
  EventProp,
} from '@corvantile/corv-shared/common/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { IS_OVERLAY_VALUE } from './game-overlay';

/**
 * Callers should pass the same values through submitting, showing and clicking, or the steps won't
 * match up in the data.
 */
export interface PageRecommenderContext {
  widgetName: string;
  inputMethod: string;
}

/**
 * Picks the two shared fields by name, so extra fields of a wider context don't reach the event
 * unless an operation adds them.
 */
const pageProps = ({ widgetName, inputMethod }: PageRecommenderContext) => ({
  [EventProp.InputMethod]: inputMethod,
  [EventProp.WidgetName]: widgetName,
});

/** The recommender of the web pages. */
export const recommendComp = {
  /** For the click event of the button that opens it. Sends nothing. */
  entryButtonProps: (surface: { widgetName: string; detailsSlug: string }) => ({
    [EventProp.WidgetName]: surface.widgetName,
    [EventProp.DetailsSlug]: surface.detailsSlug,
  }),
  submitted(context: PageRecommenderContext): void {
    Mixpanel.trackEvent('TFT recommend comp submitted', pageProps(context));
  },
  resultsShown(
    context: PageRecommenderContext & { resultCount: number; error?: Nullable<string>; durationMs: number },
  ): void {
    // The error travels with the results event, so a failed request is reported here too, beside
    // its result count and duration.
    Mixpanel.trackEvent('TFT recommend comp results shown', {
      ...pageProps(context),
      [EventProp.ResultCount]: context.resultCount,
      [EventProp.Error]: context.error,
      [EventProp.DurationMs]: context.durationMs,
    });
  },
  // The result count goes with the click, so the choice can be weighed against how many were
  // offered.
  resultClicked(context: PageRecommenderContext & { teamCompSlug: string; resultCount: number }): void {
    Mixpanel.trackEvent('TFT recommend comp result clicked', {
      ...pageProps(context),
      [EventProp.TeamCompSlug]: context.teamCompSlug,
      [EventProp.ResultCount]: context.resultCount,
    });
  },
  // Goes through the shared button tracking and takes only the widget name, as no input method is
  // involved in signing in.
  signInClicked(widgetName: string): void {
    Analytics.buttons.clicked(ButtonTypes.Primary, 'Log in', {
      [EventProp.DetailsSlug]: ButtonDetailsSlug.TftRecommendCompSignInBtn,
      [EventProp.WidgetName]: widgetName,
    });
  },
};

/**
 * gameRound may be left out or null; the property is then passed on without a value.
 */
export interface OverlayRecommenderContext {
  entryPoint: string;
  gameRound?: Nullable<string>;
}

/**
 * Kept apart from baseProps because the entry button needs the round and the overlay mark but has
 * no entry point to report.
 */
const inRound = (gameRound: Nullable<string>) => ({
  [EventProp.GameRound]: gameRound,
  [EventProp.IsOverlay]: IS_OVERLAY_VALUE,
});

const baseProps = ({ entryPoint, gameRound }: OverlayRecommenderContext) => ({
  [EventProp.EntryPoint]: entryPoint,
  ...inRound(gameRound),
});

/** The recommender of the overlay. */
export const recommendCompOverlay = {
  /** For the click event of the button that opens it. Sends nothing. */
  entryButtonProps: (detailsSlug: string, gameRound: Nullable<string>) => ({
    [EventProp.DetailsSlug]: detailsSlug,
    ...inRound(gameRound),
  }),
  // The selected comp is optional, so the recommender can be opened before any comp is chosen.
  opened(
    context: OverlayRecommenderContext & {
      selectedTeamCompId?: Nullable<string>;
      selectedTeamCompSlug?: Nullable<string>;
    },
  ): void {
    Mixpanel.trackEvent('TFT overlay recommend comp opened', {
      ...baseProps(context),
      [EventProp.SelectedTeamCompId]: context.selectedTeamCompId,
      [EventProp.SelectedTeamCompSlug]: context.selectedTeamCompSlug,
    });
  },
  // isRefresh separates a repeated request from a first one, as both send the same event.
  requested(context: OverlayRecommenderContext & { isRefresh: boolean }): void {
    Mixpanel.trackEvent('TFT overlay recommend comp requested', {
      ...baseProps(context),
      [EventProp.IsRefresh]: context.isRefresh,
    });
  },
  // Counts comps and augments separately, so an empty list of one kind still shows beside the
  // other.
  resultsShown(
    context: OverlayRecommenderContext & { resultCount: number; augmentsResultCount: number },
  ): void {
    Mixpanel.trackEvent('TFT overlay recommend comp results shown', {
      ...baseProps(context),
      [EventProp.ResultCount]: context.resultCount,
      [EventProp.AugmentsResultCount]: context.augmentsResultCount,
    });
  },
  // Sends the comp's id as well as its slug, and the tab it was picked from; the web version sends
  // only the slug.
  resultClicked(
    context: OverlayRecommenderContext & {
      teamCompId: string;
      teamCompSlug: string;
      tab: string;
      resultCount: number;
    },
  ): void {
    Mixpanel.trackEvent('TFT overlay recommend comp result clicked', {
      ...baseProps(context),
      [EventProp.TeamCompId]: context.teamCompId,
      [EventProp.TeamCompSlug]: context.teamCompSlug,
      [EventProp.RecommendationTab]: context.tab,
      [EventProp.ResultCount]: context.resultCount,
    });
  },
};
