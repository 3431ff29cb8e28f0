/*
 * Draws the tabs that are split into pages: community comps, the player's own comps and comp
 * statistics. The first two differ just in their advice for an empty list and share one component;
 * statistics have their own cards. In both cases `usePagination` cuts the list, the cards of the
 * current page go into a scroll area, and the footer receives the same paging object, so its
 * arrows turn the cards above it.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import {
  GAME_OVERLAY_COMPS_STATS_PAGINATION_SIZE,
  GAME_OVERLAY_TEAM_COMPS_PAGINATION_SIZE,
} from '@corvantile/game-tft/types/compositions';
import type { ReactNode } from 'react';
import type { CompositionMetrics } from '../../../compositions/stats';
import { type CardContext, CompStatsCard, TeamCompListCard } from '../cards/list-cards';
import { ListCloseFooter } from './footers';
import { usePagination } from './pagination';
import { ScrollArea } from './scroll-area';
import styles from './list.module.css';

/**
 * `usePagination` calls this with the old page, the new page and the number of pages, and just for
 * turns that happen.
 */
const { teamCompsSelectionPaginationUsed: reportPageChange } = TftAnalytics.gameOverlay;

interface ViewProps extends CardContext {
  onClose: () => void;
}

interface CompsProps extends ViewProps {
  /**
   * Null is treated like an empty list.
   */
  compositions: Nullable<readonly TeamComposition[]>;
  pageSize?: number;
  /** Stands under the list. */
  summary?: ReactNode;
}

export function CommunityCompsView(props: CompsProps) {
  return (
    <PagedComps
      {...props}
      emptyTitle="Did you know you can save community comps here?"
      emptyText="Head to the Community Comps feature whenever you’re done playing to get started."
    />
  );
}

export function MyCompsView(props: CompsProps) {
  return (
    <PagedComps
      {...props}
      emptyTitle="Did you know you can save your own custom comps here?"
      emptyText="Head to the My Team Comps feature whenever you’re done playing to get started."
    />
  );
}

/**
 * `selectedSlug` and `onClose` are taken out before the rest is spread, so the cards get
 * `isActive` in place of the slug.
 */
export function CompsStatsView({
  records,
  selectedSlug,
  onClose,
  ...card
}: ViewProps & { records: Nullable<readonly CompositionMetrics[]> }) {
  // Without records there are no entries and no pages, which leaves an empty scroll area and a
  // footer with the close button alone.
  const paging = usePagination(records, GAME_OVERLAY_COMPS_STATS_PAGINATION_SIZE, reportPageChange);
  return (
    <>
      <ScrollArea>
        {paging.entries.map((record) => (
          <CompStatsCard
            key={record.id}
            {...card}
            record={record}
            isActive={record.slug === selectedSlug}
            page={paging.page}
          />
        ))}
      </ScrollArea>
      <ListCloseFooter paging={paging} onClose={onClose} />
    </>
  );
}

function PagedComps({
  compositions,
  pageSize = GAME_OVERLAY_TEAM_COMPS_PAGINATION_SIZE,
  summary,
  emptyTitle,
  emptyText,
  selectedSlug,
  onClose,
  ...card
}: CompsProps & { emptyTitle: string; emptyText: string }) {
  // The page belongs to this component and starts at 0 when it is mounted. If a shorter list or a
  // larger page size leaves the current page out of range, the hook goes back to 0.
  const paging = usePagination(compositions, pageSize, reportPageChange);
  // The summary stands between the cards and the footer while there are entries. With none, the
  // advice takes its place.
  return (
    <>
      <ScrollArea>
        {paging.entries.map((comp) => (
          <TeamCompListCard
            key={comp.key}
            {...card}
            comp={comp}
            isActive={comp.slug === selectedSlug}
            page={paging.page}
          />
        ))}
      </ScrollArea>
      {paging.entries.length > 0 ? (
        summary
      ) : (
        <div className={styles.empty}>
          <h3 className={styles.emptyTitle}>{t(emptyTitle)}</h3>
          <p>{t(emptyText)}</p>
        </div>
      )}
      <ListCloseFooter paging={paging} onClose={onClose} />
    </>
  );
}
