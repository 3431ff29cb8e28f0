/*
 * Reports two things about highlights: a click on one, and a player's feedback that one is
 * missing. Clicks go through trackElementClick, which composes the event name, while feedback goes
 * straight to Mixpanel because it passes a callback along.
 */
import { trackElementClick } from '@corvantile/corv-shared/common/analytics/event';
import type { AnalyticsCallback } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { PositivityType, VirtualQueue } from '../api/dynamic/enums.generated';
import { getHighlightTagsTitles } from '../highlights/tags';

/**
 * Only the nullable fields may be absent; the tags list is required, though it may be empty.
 */
export interface MissingHighlightFeedback {
  matchId: string | number;
  rolename?: Nullable<string>;
  summonerName?: Nullable<string>;
  type: string;
  gameStage: string;
  tags: readonly string[];
  additionalInfo?: Nullable<string>;
}

export const highlights = {
  highlightsElementClicked(
    championSlug: Nullable<string>,
    tags: Nullable<readonly string[]>,
    gameQueueType: Nullable<string>,
    score: Nullable<number>,
    positivityType: Nullable<string>,
    originSlug?: Nullable<string>,
  ): void {
    // Upper-casing lets 'negative' match the enum. Whatever else comes, null included, is sent as
    // 'Positive'. Tags become titles, and one without a title drops out: 'duel' and 'constructor'
    // give just 'Duel'.
    trackElementClick('Highlight', {
      [EventProp.Type]: positivityType?.toUpperCase() === PositivityType.NEGATIVE ? 'Negative' : 'Positive',
      [EventProp.GameType]: gameQueueType || VirtualQueue.UNKNOWN,
      [EventProp.ChampionSlug]: championSlug,
      [EventProp.Tag]: getHighlightTagsTitles(tags ?? []),
      [EventProp.Score]: score,
      [EventProp.Slug]: originSlug,
    });
  },
};

export const postGame = {
  /** The form in which a player tells of a moment that should have become a highlight. */
  missingPostgameHighlight(data: MissingHighlightFeedback, callback?: AnalyticsCallback): void {
    // An empty role or name turns into undefined, as null does. Tags are joined into one text,
    // such as 'duel,skirmish'.
    const properties = {
      [EventProp.MatchID]: data.matchId,
      [EventProp.Role]: data.rolename || undefined,
      [EventProp.SummonerName]: data.summonerName || undefined,
      [EventProp.Type]: data.type,
      [EventProp.GameStage]: data.gameStage,
      [EventProp.Tag]: data.tags.join(','),
      [EventProp.AdditionalInfo]: data.additionalInfo,
    };
    Mixpanel.trackEvent('Highlight feedback form clicked', properties, callback);
  },
};
