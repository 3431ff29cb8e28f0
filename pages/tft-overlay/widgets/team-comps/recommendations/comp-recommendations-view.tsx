/*
 * Shows recommended compositions by champions or by augments, a page at a time, or a view for
 * loading, failure or an empty result in their place. The search starts when this view mounts,
 * inside `useRecommendations`, which also supplies the lists and the refresh. The chosen tab
 * belongs to the control, while the page of each tab is kept here. A picked card is reported first
 * and then handed to the `onSelect` that came with the cards.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { Button } from '@corvantile/kit/controls/button';
import { Tab, Tabs } from '@corvantile/kit/controls/tabs';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { useTftRoundReached } from '../../../state/match';
import type { CardContext } from '../cards/list-cards';
import type { PickedComp } from '../cards/selectable-comp-row';
import { type RecommendationEntry, RECOMMENDATIONS_TAB_LABELS, RecommendationsTab } from '../choices';
import { Footer, PageSwitcher } from '../list/footers';
import { type Paging, usePagination } from '../list/pagination';
import { ScrollArea } from '../list/scroll-area';
import { FailedSearchView, NoRecommendationsView, RecommendationsLoadingView } from './placeholders';
import { RecommendedCompCard } from './recommended-comp-card';
import { useRecommendations } from './use-recommendations';
import styles from './recommendations.module.css';

const PAGE_SIZE = 4;

/** The widget's hold on the view, which a notification can open while the list is closed. */
export interface RecommendationsControl {
  isOpen: boolean;
  /**
   * Goes into the analytics reports for the requests, the results and the clicks.
   */
  entryPoint: string;
  tab: RecommendationsTab;
  onTabChange: (tab: RecommendationsTab) => void;
  onOpen: (entry: RecommendationEntry) => void;
  /** Called once for each opening. */
  onShown: () => void;
  onBack: () => void;
}

interface Props {
  control: RecommendationsControl;
  cards: CardContext;
}

export function CompRecommendationsView({
  control: { entryPoint, tab, onTabChange, onShown, onBack },
  cards,
}: Props) {
  // The round is more than a label for the reports: `useRecommendations` also computes the lists
  // from it, so a new round can change the cards.
  const context = { entryPoint, gameRound: useTftRoundReached() };
  const found = useRecommendations(context, onShown);
  // Both paginations run whichever tab is shown, and before the early return for loading, because
  // React needs the same hooks in the same order at each render. The lists may still be undefined
  // here.
  const byChampions = usePagination(found.recommendationsByChampions, PAGE_SIZE);
  const byAugments = usePagination(found.recommendationsByAugments, PAGE_SIZE);
  if (found.isLoading) return <RecommendationsLoadingView onBack={onBack} />;

  const [list, paging] =
    tab === RecommendationsTab.ByChampions
      ? [found.recommendationsByChampions, byChampions]
      : [found.recommendationsByAugments, byAugments];
  // This looks at the shown tab only, so one tab can have cards while the other shows an empty
  // view. With cards, a failure adds a notice; without them, it decides between the retry view and
  // the advice.
  const hasEntries = paging.entries.length > 0;

  // Serves both the footer's refresh and the retry after a failure. Pages count from 0, and the
  // hidden tab is reset as well, so that neither stays on a page of the former results.
  function refresh(): void {
    found.refresh();
    byChampions.setPage(0);
    byAugments.setPage(0);
  }

  // The reported count is that of the whole list and not of the page: with six results at four to
  // a page it is 6, also for a pick on the second page.
  function select(comp: PickedComp, page: number): void {
    TftAnalytics.recommendCompOverlay.resultClicked({
      ...context,
      teamCompId: comp.id,
      teamCompSlug: comp.slug,
      tab: RECOMMENDATIONS_TAB_LABELS[tab],
      resultCount: list?.length ?? 0,
    });
    cards.onSelect(comp, page);
  }

  // The key of each card joins slug and place because one composition can stand twice on a page.
  // At places 0 and 3 the same slug still gives two different keys.
  return (
    <>
      <Tabs variant="page" value={tab} onChange={onTabChange}>
        <Tab value={RecommendationsTab.ByChampions} label={t('By Champions')} className={styles.tab} />
        <Tab
          value={RecommendationsTab.ByAugments}
          label={t('By Augments')}
          tag="new"
          className={styles.tab}
        />
      </Tabs>
      {found.hasFailed && hasEntries && (
        <p role="status" className={styles.outdated}>
          {t("We couldn't refresh these comps. They suit what you had before")}
        </p>
      )}
      <ScrollArea>
        {paging.entries.map((recommendation, place) => (
          <RecommendedCompCard
            key={`${recommendation.comp.slug} ${place}`}
            {...cards}
            recommendation={recommendation}
            page={paging.page}
            onSelect={select}
          />
        ))}
      </ScrollArea>
      {hasEntries && <RecommendationsFooter paging={paging} onRefresh={refresh} onBack={onBack} />}
      {!hasEntries && found.hasFailed && <FailedSearchView onRetry={refresh} onBack={onBack} />}
      {!hasEntries && !found.hasFailed && <NoRecommendationsView tab={tab} onBack={onBack} />}
    </>
  );
}

interface FooterProps {
  paging: Paging;
  onRefresh: () => void;
  onBack: () => void;
}

/**
 * Drawn only when there are cards. The loading and empty views bring their own way back.
 */
function RecommendationsFooter({ paging, onRefresh, onBack }: FooterProps) {
  return (
    <Footer exit={{ label: 'Back', analyticsName: 'Close', onClick: onBack }}>
      <PageSwitcher paging={paging} />
      <Button
        size="H32"
        color="secondary"
        analyticsButtonName="Refresh"
        leftIcon={<Icon src={systemIcon('update-reload-data')} alt={t('Refresh')} />}
        onClick={onRefresh}
      >
        {t('Refresh')}
      </Button>
    </Footer>
  );
}
