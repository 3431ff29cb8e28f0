/*
 * Lets the user pick champions and see how many compositions fit them. The choice and the mode
 * live in the shared filter state, and everything else is derived from them on render: the
 * champions on offer, the chosen slugs and the ranked matches. The frame shows those matches and
 * hands them back when the user applies them, at which point they are stored in the filter and the
 * panel closes. Each step is also reported to analytics.
 */
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { useEffect, useMemo } from 'react';
import { FilterByChampsMode, getTeamCompSectionTitle } from '../choices';
import { ChampionIcon, ChoiceGrid } from './choice-grid';
import { FilterFrame, type FilterProps } from './filter-frame';
import {
  countMatchedChampions,
  getOfferedChampions,
  rankFilteredCompositions,
  slugsOf,
  toggled,
} from './matching';
import styles from './filters.module.css';

const WIDGET = 'TFT Team comps Filter By Champion';
const { gameOverlay: report } = TftAnalytics;

/**
 * Keyed by mode, so each mode needs an entry. The words in double braces are filled in by
 * FilterFrame and must keep their names.
 */
const TEXTS = {
  [FilterByChampsMode.CARRY]: {
    hint: 'Use {{leftClick}} to add or remove a carry champion.',
    found: 'Based on your carry champion, we found {{compCount}} for you.',
  },
  [FilterByChampsMode.REGULAR]: {
    hint: 'Use {{leftClick}} to add or remove a champion.',
    found: 'Based on your champion, we found {{compCount}} for you.',
  },
};

export function FilterByChampionsPanel(props: FilterProps & { champions: readonly TftConnectedChampion[] }) {
  const { gameSet, champions, compositions, filter, onClose } = props;
  const { activeTab, filterByChampsValue: chosen, filterByChampsMode: mode } = filter;
  const section = getTeamCompSectionTitle(activeTab);
  // Recomputed when the mode or a list changes, but not when a champion is clicked.
  const offered = useMemo(
    () => getOfferedChampions(champions, compositions, mode),
    [champions, compositions, mode],
  );
  const slugs = slugsOf(chosen);
  // Handed to the ranking as its measure of fit, and bound to the current choice and mode.
  const countOf = (comp: TeamComposition) => countMatchedChampions(comp, slugs, mode);

  // The cleanup runs on unmount and also when the section changes, so the old section is reported
  // closed before the new one is reported opened.
  useEffect(() => {
    report.filterByChampionsOpened(section);
    return () => report.filterByChampionsClosed(section);
  }, [section]);

  function choose(champion: TftConnectedChampion): void {
    filter.change({ filterByChampsValue: toggled(chosen, champion) });
    report.filterByChampionsChampionSelected(WIDGET, champion.slug, section);
  }

  // The mode and an empty choice go in one change. The champions on offer depend on the mode, so a
  // kept choice could hold one that no longer has a button.
  function switchMode(isOn: boolean): void {
    const filterByChampsMode = isOn ? FilterByChampsMode.CARRY : FilterByChampsMode.REGULAR;
    filter.change({ filterByChampsMode, filterByChampsValue: [] });
    report.filterByChampionsModeChanged(WIDGET, filterByChampsMode, section);
  }

  // Takes the matches the frame has just counted, so what is stored is what the user saw.
  function apply(matches: readonly TeamComposition[]): void {
    filter.setCompsFilteredByChamps(matches);
    const keys = matches.map(({ key }) => key);
    report.filterByChampionsGetRecommendationClicked(WIDGET, [...slugs], keys, section);
    onClose();
  }

  // Clears the stored result as well as the choice, and leaves the panel open.
  function reset(): void {
    filter.setCompsFilteredByChamps([]);
    filter.clearChoices();
    report.filterByChampionsReset(WIDGET, section);
  }

  function close(): void {
    // Leaving with nothing chosen marks the filter as not complete; with a choice made the flag
    // stays as it was.
    if (chosen.length === 0) filter.change({ isCompsFilterByChampsComplete: false });
    onClose();
  }

  // Null and an empty list mean different things to the frame: no champion chosen gives null and
  // the hint, while a choice that fits nothing gives a count of 0.
  return (
    <FilterFrame
      title="Indicate Your Champions"
      mode={{
        offLabel: 'All Champions',
        onLabel: 'Carries',
        isOn: mode === FilterByChampsMode.CARRY,
        onChange: switchMode,
      }}
      matches={chosen.length > 0 ? rankFilteredCompositions(compositions, activeTab, countOf) : null}
      texts={{ ...TEXTS[mode], deselect: 'Deselect a champ' }}
      onApply={apply}
      onReset={reset}
      onClose={close}
    >
      <ChoiceGrid
        records={offered}
        chosen={slugs}
        iconOf={(champion) => <ChampionIcon gameSet={gameSet} champion={champion} size={40} />}
        onClick={choose}
        className={styles.champions}
      />
    </FilterFrame>
  );
}
