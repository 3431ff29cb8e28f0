import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { useState } from 'react';

export interface Paging {
  /** Counts from 0. */
  page: number;
  pages: number;
  onPrev: () => void;
  onNext: () => void;
}

export interface Pagination<Entry> extends Paging {
  /** Those of the current page. */
  entries: Entry[];
  setPage: (page: number) => void;
}

/** A list that shrinks from under its page returns to the first one. `onPageChange` hears only the arrows. */
export function usePagination<Entry>(
  list: Nullable<readonly Entry[]>,
  size: number,
  onPageChange?: (from: number, to: number, pages: number) => void,
): Pagination<Entry> {
  const [page, setPage] = useState(0);
  const pages = Math.ceil((list?.length ?? 0) / size);
  if (page > 0 && page >= pages) setPage(0);

  function turnTo(next: number): void {
    if (next < 0 || next >= pages) return;
    onPageChange?.(page, next, pages);
    setPage(next);
  }

  return {
    page,
    pages,
    setPage,
    entries: list?.slice(page * size, (page + 1) * size) ?? [],
    onPrev: () => turnTo(page - 1),
    onNext: () => turnTo(page + 1),
  };
}
