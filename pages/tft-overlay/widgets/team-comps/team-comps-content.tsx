/*
 * Puts the widget together: the bar, and under it the list panel or the details of the selected
 * composition. The selection is read from shared state, so a pick in the list comes back here
 * through the settings. Which part is open, and the functions that change it, come from `view`.
 * The tooltip renderers are made once here and shared by the bar, the guide and the cards in the
 * list.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { useMemo, useState } from 'react';
import { formatCompStats } from '../../compositions/stats';
import { bridge } from '../../state/bridge';
import { useSelectedCompositionStats } from '../../state/players';
import { useSelectedComposition } from '../../state/set-data';
import { useTftOverlayCommonSettings } from '../../state/settings';
import { TeamCompsBar } from './bar/team-comps-bar';
import { GamePlanTab } from './choices';
import { CompDetailPanel } from './detail/comp-detail-panel';
import { CompStatsBoardTab, CompStatsDetail } from './detail/comp-stats-detail';
import type { TeamCompsFilter } from './filters/filter-state';
import { TeamCompsListPanel } from './list/team-comps-list-panel';
import { useCompTooltipRenderers } from './tooltips/tooltip-renderers';
import type { OpenView } from './use-open-view';

interface Props {
  gameSet: GameSet;
  metaCompositions: readonly TeamComposition[];
  filter: TeamCompsFilter;
  view: OpenView;
  /**
   * Used only for the report of an opened recommendations view.
   */
  round: Nullable<string>;
  displaysCount: number;
}

export function TeamCompsWidgetContent({
  gameSet,
  metaCompositions,
  filter,
  view,
  round,
  displaysCount,
}: Props) {
  const { slug, composition, stats, champions } = useSelection(gameSet);
  const { isListOpen, isDetailOpen, toggleList, toggleDetail, recommendations } = view;
  // Held here and not in the detail panel, so the chosen tab survives closing and reopening the
  // guide.
  const [stage, setStage] = useState<GamePlanTab>(GamePlanTab.LateGame);
  const { selected: tooltips, getChampionTooltips } = useCompTooltipRenderers(gameSet, {
    compChampions: champions,
    championsWithAlternativeItems: composition?.championsWithAlternativeItems,
  });
  // An open detail counts even without a composition or statistics. The selector can then still
  // close it when the selection has gone.
  const hasDetail = isDetailOpen || composition || stats;

  // The id is looked up in the meta list first and then taken from the selected composition, which
  // need not be a meta one. A slug that is found in neither is reported with a null id.
  const onShown = () =>
    TftAnalytics.recommendCompOverlay.opened({
      entryPoint: recommendations.entryPoint,
      gameRound: round,
      selectedTeamCompId: (metaCompositions.find((comp) => comp.slug === slug) ?? composition)?.id ?? null,
      selectedTeamCompSlug: slug,
    });

  // With the list open, a click on the selector closes it; otherwise it toggles the detail if
  // there is one, or opens the list. The empty hint can only open the list. The panel's key is the
  // request, so a new value mounts it afresh and drops its open filter and scroll memory. The
  // guide and the statistics have separate conditions and can both show.
  return (
    <>
      <TeamCompsBar
        {...{ gameSet, champions, tooltips, isListOpen, isDetailOpen }}
        compositionCount={metaCompositions.length}
        onClickTeamComps={toggleList}
        onClickSelector={hasDetail && !isListOpen ? toggleDetail : toggleList}
        onClickEmptyHint={() => isListOpen || toggleList()}
      />
      {isListOpen && (
        <TeamCompsListPanel
          key={view.request}
          {...{ gameSet, metaCompositions, filter, getChampionTooltips }}
          recommendations={{ ...recommendations, onShown }}
          onClose={toggleList}
        />
      )}
      {isDetailOpen && composition && (
        <CompDetailPanel
          {...{ gameSet, composition, tooltips, displaysCount, openFullCompInfoSecondScreen }}
          activeTab={stage}
          setActiveTab={setStage}
        />
      )}
      {isDetailOpen && stats && (
        <CompStatsDetail {...{ gameSet, stats }} defaultTab={levelThatFields(champions?.length ?? 0)} />
      )}
    </>
  );
}

/** The chosen slug names a composition with a guide, one of the statistics, or both. */
function useSelection(gameSet: GameSet) {
  const slug = useTftOverlayCommonSettings('selectedTeamCompositionSlug');
  const composition = useSelectedComposition();
  const entry = useSelectedCompositionStats();
  // A missing entry passes through unformatted, so `stats` is then falsy and its panel stays away.
  const stats = useMemo(() => entry && formatCompStats(entry.champions, entry, gameSet), [entry, gameSet]);
  // If the slug has both a guide and statistics, the guide's champions win. With neither,
  // `champions` is undefined.
  return { slug, composition, stats, champions: composition?.compChampions ?? stats?.champions };
}

/** A player can field as many champions as their level. */
function levelThatFields(champions: number): CompStatsBoardTab {
  // Nine champions or more open the level 9 board, and eight or fewer the level 8 one. The caller
  // passes 0 when the champions are unknown, which also gives level 8.
  return champions > 8 ? CompStatsBoardTab.Level9 : CompStatsBoardTab.Level8;
}

/** The main process knows which composition is chosen, and in which window the guide belongs. */
function openFullCompInfoSecondScreen(): void {
  bridge().eventBus.dispatchEvent(Event.TFT_GUIDE_SELECTED);
}
