/*
 * Sends the events of two search flows to Mixpanel. The plain search events each build their own
 * small set of properties, while the global search events go through one helper that gives them a
 * common shape with a type and a timestamp. Nothing is stored between calls, so a caller that
 * wants events linked must pass the same request id each time.
 */
import { EventProp } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export interface SearchResult {
  type?: string;
  section?: string;
  /**
   * Reported under the summoner name key.
   */
  riotId?: string;
  name?: string;
  region?: string;
  championName?: string;
  widgetName?: string;
}

export interface GlobalSearch {
  query: string;
  requestId?: string;
}

/**
 * Inherits the required query, so a click can be tied to the text that led to it.
 */
export interface GlobalSearchResult extends GlobalSearch {
  resultId?: string;
  rank?: number;
}

/**
 * Each call names the same six keys; what the record lacks is passed as undefined. Fields are
 * picked one by one, so extra fields on a result object do not reach the event. The timestamp is
 * taken at the call, from the local clock, in UTC.
 */
function trackGlobalSearch(name: string, type: string, record: Partial<GlobalSearchResult> = {}): void {
  Mixpanel.trackEvent(name, {
    [EventProp.Type]: type,
    [EventProp.ClientTimestamp]: new Date().toISOString(),
    [EventProp.Query]: record.query,
    [EventProp.RequestID]: record.requestId,
    [EventProp.ResultID]: record.resultId,
    [EventProp.Rank]: record.rank,
  });
}

export const search = {
  onSearchPerformed(query: string): void {
    Mixpanel.trackEvent('Search query', { [EventProp.Query]: query });
  },
  onSearchFocused(): void {
    Mixpanel.trackEvent('Search focused');
  },
  onSearchResultClicked(result: SearchResult): void {
    Mixpanel.trackEvent('Search result clicked', {
      [EventProp.Type]: result.type,
      [EventProp.SummonerName]: result.riotId,
      [EventProp.SummonerRegion]: result.region,
      [EventProp.ChampionName]: result.championName,
      [EventProp.Section]: result.section,
      [EventProp.Widget]: result.widgetName,
      [EventProp.Name]: result.name,
    });
  },
  onLiveGameCardClicked(riotId: string, region: string): void {
    Mixpanel.trackEvent('Live game card clicked', {
      [EventProp.SummonerName]: riotId,
      [EventProp.SummonerRegion]: region,
    });
  },
  onFilterUsed(filterType: string): void {
    Mixpanel.trackEvent('Filter mode changed', { [EventProp.FilterType]: filterType });
  },
  onGlobalSearchFocused(): void {
    trackGlobalSearch('Global search focused', 'search_input_focused');
  },
  onGlobalSearchTyped(query: string): void {
    trackGlobalSearch('Global search typed', 'search_query_typed', { query });
  },
  onGlobalSearchSubmitted(query: string): void {
    trackGlobalSearch('Global search submitted', 'search_query_submitted', { query });
  },
  // The id of the request made before the search goes out under the ordinary request id key.
  onGlobalSearchPopularQuerySelected(record: { query: string; preSearchRequestId?: string }): void {
    trackGlobalSearch('Global search popular query selected', 'search_popular_query_selected', {
      query: record.query,
      requestId: record.preSearchRequestId,
    });
  },
  onGlobalSearchResultShown({ query, requestId }: GlobalSearch): void {
    trackGlobalSearch('Global search results shown', 'search_results_shown', { query, requestId });
  },
  onGlobalSearchResultClicked(result: GlobalSearchResult): void {
    trackGlobalSearch('Global search result clicked', 'search_result_clicked', result);
  },
  onGlobalSearchResultOpenedInNewTab(result: GlobalSearchResult): void {
    trackGlobalSearch('Global search result opened in new tab', 'search_result_opened_in_new_tab', result);
  },
};
