/*
 * Draws what drops down under the bar and decides which content it has: the filter panel, the
 * recommendations, or the action row with the tabs and lists. Whether the filter is open is local
 * state, while the active tab, the filter choices and the opening of the recommendations belong to
 * the parent and change through its callbacks. The lists are gathered in one place and serve the
 * filter, the tab bar and the tab content alike. A picked card is written to the settings service,
 * and the highlight is read back from the settings.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { CompositionsTabType } from '@corvantile/game-tft/types/compositions';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { Button } from '@corvantile/kit/controls/button';
import { Tab, Tabs } from '@corvantile/kit/controls/tabs';
import { useMemo, useRef, useState } from 'react';
import { formatCompositionsMetrics } from '../../../compositions/stats';
import { bridge } from '../../../state/bridge';
import { hasMatchReports, useTftRoundReached } from '../../../state/match';
import { useTftCurrentSummonerSpecificData } from '../../../state/players';
import { useTftDynamicData } from '../../../state/set-data';
import { useTftOverlayCommonSettings } from '../../../state/settings';
import type { GetChampionTooltips } from '../cards/comp-tooltips';
import type { PickedComp } from '../cards/selectable-comp-row';
import { getRecommendationEntry } from '../choices';
import { CompositionsFilterPanel } from '../filters/compositions-filter-panel';
import type { TeamCompsFilter } from '../filters/filter-state';
import {
  CompRecommendationsView,
  type RecommendationsControl,
} from '../recommendations/comp-recommendations-view';
import type { ScrollMemory } from './meta-comps-view';
import { TeamCompsTabContent } from './tab-content';
import styles from './list.module.css';

export interface TeamCompsListPanelProps {
  gameSet: GameSet;
  metaCompositions: readonly TeamComposition[];
  filter: TeamCompsFilter;
  recommendations: RecommendationsControl;
  getChampionTooltips: GetChampionTooltips;
  onClose: () => void;
}

/** What drops down under the bar: the lists, the filter, or the recommendations. */
export function TeamCompsListPanel(props: TeamCompsListPanelProps) {
  const { gameSet, metaCompositions, filter, recommendations, getChampionTooltips, onClose } = props;
  const [isFilterOpen, setIsFilterOpen] = useState(false);
  // This lives here and not in the tab content, because that unmounts while the filter or the
  // recommendations are open. As a ref it can be written without causing a render.
  const scrollMemoryRef: ScrollMemory = useRef(null);
  const lists = useLists(gameSet, metaCompositions);
  const selectedSlug = useTftOverlayCommonSettings('selectedTeamCompositionSlug');
  const cards = { gameSet, selectedSlug, getChampionTooltips, onSelect: selectComposition };

  const { activeTab } = filter;
  const isOnCommunity = activeTab === CompositionsTabType.CommunityComps;
  // The community tab can be filtered once its list has arrived with at least one entry, the meta
  // tab at any time, and other tabs not at all. When this is false, the action row gets no handler
  // and draws no filter button.
  const canFilter = isOnCommunity ? !!lists.community?.length : activeTab === CompositionsTabType.MetaComps;

  function recommend(): void {
    filter.clearChoices();
    recommendations.onOpen(getRecommendationEntry(activeTab));
  }

  // The button begins with cleared choices. The tab content's onUpdateFilter opens the same panel
  // without clearing, so that existing choices can be changed.
  function beginFilter(): void {
    filter.clearChoices();
    setIsFilterOpen(true);
  }

  return (
    <div className={styles.slot}>
      <section className={styles.panel}>
        {isFilterOpen && (
          <CompositionsFilterPanel
            gameSet={gameSet}
            compositions={isOnCommunity ? lists.community : lists.meta}
            filter={filter}
            onClose={() => setIsFilterOpen(false)}
          />
        )}
        {recommendations.isOpen && <CompRecommendationsView control={recommendations} cards={cards} />}
        {!isFilterOpen && !recommendations.isOpen && (
          <>
            <TeamCompsActionRow
              activeTab={activeTab}
              onRecommendation={recommend}
              onFilter={canFilter ? beginFilter : undefined}
            />
            <TeamCompsTabBar
              activeTab={activeTab}
              hasStats={!!lists.stats?.length}
              onChange={(tab) => filter.change({ activeTab: tab })}
            />
            <TeamCompsTabContent
              {...{ lists, cards, filter, scrollMemoryRef, onClose }}
              onUpdateFilter={() => setIsFilterOpen(true)}
            />
          </>
        )}
      </section>
    </div>
  );
}

function useLists(gameSet: GameSet, meta: readonly TeamComposition[]) {
  const data = useTftDynamicData();
  const measured = useTftCurrentSummonerSpecificData().tftMetricsData?.compositionsStats;
  // The formatted statistics are reused until the measured data or the set changes. Without
  // metrics data, `measured` is undefined and goes to the formatter as such.
  const stats = useMemo(() => formatCompositionsMetrics(measured, gameSet), [measured, gameSet]);
  // The community list and the player's own are undefined until the dynamic data is there, so
  // readers must allow for that. The meta list comes from the parent instead and is there from the
  // first render.
  return { meta, stats, community: data?.communityCompositions, own: data?.myCompositions };
}

/** The card turns active when the slug has come back. */
function selectComposition({ type, id, slug, name }: PickedComp, page: number): void {
  // The write is not awaited, so the analytics report below goes out before its outcome is known.
  void bridge().settingsService.setSelectedTeamCompositionSlug(slug);
  // Reports rely on both oddities: a meta pick counts as "my" comp, and the other event's slug is an id.
  if (type === 'Meta') TftAnalytics.gameOverlay.myTeamCompSelected(name, id, page);
  else TftAnalytics.gameOverlay.teamCompSelected(name, id, page);
}

interface ActionRowProps {
  activeTab: CompositionsTabType;
  onRecommendation: () => void;
  /**
   * Left undefined when the active tab has nothing to filter.
   */
  onFilter?: () => void;
}

function TeamCompsActionRow({ activeTab, onRecommendation, onFilter }: ActionRowProps) {
  const round = useTftRoundReached();
  // This is the same lookup that `recommend` opens the view with, so the button's analytics and
  // the opened view agree on the tab they came from.
  const { detailsSlug } = getRecommendationEntry(activeTab);
  // The two buttons appear independently: the first needs match reports, the second a handler.
  // With neither, the row is still drawn, but empty.
  return (
    <div className={styles.actions}>
      {hasMatchReports() && (
        <Button
          size="H32"
          analyticsButtonName="Get Recommendation"
          analyticsProps={TftAnalytics.recommendCompOverlay.entryButtonProps(detailsSlug, round)}
          onClick={onRecommendation}
        >
          {t('Recommend me a comp')}
        </Button>
      )}
      {onFilter && (
        <Button size="H32" color="tertiary" analyticsButtonName="Filter" onClick={onFilter}>
          {t('Filter')}
        </Button>
      )}
    </div>
  );
}

interface TabBarProps {
  activeTab: CompositionsTabType;
  /**
   * False while the statistics are missing or empty. The tab bar then leaves the statistics tab
   * out.
   */
  hasStats: boolean;
  onChange: (tab: CompositionsTabType) => void;
}

function TeamCompsTabBar({ activeTab, hasStats, onChange }: TabBarProps) {
  return (
    <Tabs variant="page" value={activeTab} onChange={onChange}>
      <Tab value={CompositionsTabType.MetaComps} label={t('Meta Comps')} />
      {hasStats && <Tab value={CompositionsTabType.CompsStats} label={t('Comps Stats')} />}
      <Tab value={CompositionsTabType.CommunityComps} label={t('Community Comps')} />
      <Tab value={CompositionsTabType.MyComps} label={t('My Comps')} />
    </Tabs>
  );
}
