import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { HighlightSortType, HighlightType } from '../types/highlights';
import type { WeeklyHighlightsReport } from './highlight-record';
import type { VideoHighlightItem } from './video-item';

export interface ListPage<Item> {
  list: Item[];
  /** The position of the page's last item. Passed back as `index`, it asks for the next page. */
  pointer: number;
  hasMore: boolean;
}

/** What the filtered clips hold, and so what the list can be narrowed to. */
export interface HighlightFilters {
  champions: string[];
  tags: string[];
}

export type HighlightsPage = ListPage<VideoHighlightItem> & { filters: HighlightFilters };
export type WeeklyReportMessage = WeeklyHighlightsReport<VideoHighlightItem>;

/** The stored clips and weekly reports. */
export interface LolHighlightsBridge {
  /** With another filter or order than in the call before, the list starts anew whatever `index` says. */
  getAllHighlightsData(
    index: Nullable<number>,
    count: number,
    type?: Nullable<HighlightType>,
    champion?: Nullable<string>,
    tag?: Nullable<string>,
    sort?: Nullable<HighlightSortType>,
  ): Promise<HighlightsPage>;
  getPostGameHistoricalHighlights(matchId: number): Promise<VideoHighlightItem[]>;
  getHighlightVideoData(
    id: string,
    matchId: number,
  ): Promise<{ videoURL: string; thumbnailURL: string } | null>;
  /** False when no such clip is stored. */
  updateHighlightUploadedToCDN(
    id: string,
    matchId: number,
    cdnId: string,
    reportId?: Nullable<string>,
  ): Promise<boolean>;
  /** Moves no file, and forgets no clip: lists show those that the new folder has. Null when it was not taken. */
  changeHighlightsStoragePath(path: Nullable<string>): Promise<string | null>;

  getAllWeeklyHighlightsReportsData(
    index: Nullable<number>,
    count: number,
  ): Promise<ListPage<WeeklyReportMessage>>;
  checkAllWeeklyHighlightsReportsExistence(): Promise<boolean>;
  /** Deletes the reports, and lets the next start count as the first. */
  resetHighlightsWeeklyReports(): Promise<'done'>;
}
