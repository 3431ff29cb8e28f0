/*
 * Filters, sorts and pages highlights that are already in memory. The sorted list is what
 * findPlaceAgain searches by clip id, and the position it returns can serve getListByCursor as its
 * cursor. Positions count from 0, and -1 is the place before the first item.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { WeeklyHighlightsReport } from '@corvantile/game-lol/highlights/highlight-record';
import type { HighlightFilters, ListPage } from '@corvantile/game-lol/highlights/highlights-bridge';
import { HighlightSortType, HighlightType } from '@corvantile/game-lol/types/highlights';
import type { HighlightEntry } from '../store/highlights-db';

export interface HighlightsQuery {
  type?: Nullable<HighlightType>;
  champion?: Nullable<string>;
  tag?: Nullable<string>;
  sort?: Nullable<HighlightSortType>;
}

export interface FilteredHighlights {
  list: HighlightEntry[];
  filters: HighlightFilters;
}

function isOfType({ score }: HighlightEntry, type: HighlightsQuery['type']): boolean {
  if (type === HighlightType.POSITIVE) return isDef(score) && score > 0;
  // A score of 0 belongs here, while a record without a score is of neither type.
  if (type === HighlightType.NEGATIVE) return isDef(score) && score <= 0;
  return true;
}

/** Best or else newest first; a record without that figure comes last. */
export function filterAndSortHighlightsList(
  records: readonly HighlightEntry[],
  { type, champion, tag, sort }: HighlightsQuery,
): FilteredHighlights {
  const field = sort === HighlightSortType.SORT_BY_RATING ? 'score' : 'dateAt';
  const rankOf = (record: HighlightEntry) => record[field] ?? Number.MIN_SAFE_INTEGER;
  // Filtering makes a new array, so the sort leaves the caller's records in their order.
  const list = records
    .filter((record) => isOfType(record, type))
    .filter(
      ({ tags, championSlug }) => (!tag || tags?.includes(tag)) && (!champion || championSlug === champion),
    )
    .sort((a, b) => rankOf(b) - rankOf(a));
  const distinct = (values: Nullable<string>[]) => [...new Set(values.filter(isDef))];
  // Taken from what the filters have left, so a chosen champion also narrows the tags on offer.
  const champions = distinct(list.map(({ championSlug }) => championSlug));
  return { list, filters: { champions, tags: distinct(list.flatMap(({ tags }) => tags)) } };
}

/** Newest first. */
export function sortWeeklyHighlightsReportsList(
  reports: readonly WeeklyHighlightsReport[],
): WeeklyHighlightsReport[] {
  return reports.toSorted((a, b) => b.period.endTime - a.period.endTime);
}

/** Where a list that was read up to `index` is to go on, though clips have come or gone since; -1 for its beginning. */
export function findPlaceAgain(
  list: readonly HighlightEntry[],
  before: readonly HighlightEntry[],
  index: Nullable<number>,
): number {
  const places = new Map(list.map(({ id }, place) => [id, place]));
  const read = before.slice(0, Math.max((index ?? -1) + 1, 0));
  // Goes back from the last clip read to one that still exists: with abc read of abcdef and cdef
  // left, c is found at 0 and the next page starts with d.
  const last = read.findLast(({ id }) => places.has(id));
  return last ? places.get(last.id)! : -1;
}

/** The `count` items after position `cursor`. */
export function getListByCursor<Item>(list: readonly Item[], cursor: number, count: number): ListPage<Item> {
  const start = Math.max(cursor + 1, 0);
  const last = list.length - 1;
  // Of 7 items, cursor 5 and count 3 give start 6 and pointer 6, not 8; an empty list gives -1.
  const pointer = Math.min(start + Math.max(count, 0) - 1, last);
  return { list: list.slice(start, pointer + 1), pointer, hasMore: pointer !== last };
}
