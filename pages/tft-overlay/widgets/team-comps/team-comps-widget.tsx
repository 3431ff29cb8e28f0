/*
 * Draws the widget for choosing a composition, or nothing while its data is incomplete. It gathers
 * settings, set data, queue and display count from the overlay's state, orders the compositions
 * for the queue and hands everything to the content. A notification reaches `filter.clearChoices`
 * through `useOpenView`, so the filter has to be created first.
 */
import { useEffect, useMemo } from 'react';
import { PlacedWidget } from '../../frame/widget-box';
import { useTftDisplaysData } from '../../state/layout';
import { useTftRoundReached } from '../../state/match';
import { useTftPreGameData } from '../../state/players';
import { useTftDynamicData, useTftGameSet } from '../../state/set-data';
import { useIsShown } from '../../state/settings';
import { useTeamCompsWidgetState } from './filters/filter-state';
import { orderMetaCompositions } from './meta-list';
import { TeamCompsWidgetContent } from './team-comps-content';
import { useOpenView } from './use-open-view';
import styles from './team-comps.module.css';

/** Where the player chooses the composition that the other widgets follow. */
export function TeamCompsWidget() {
  const isShown = useIsShown('isTeamCompPanelShown');
  const gameSet = useTftGameSet();
  const delivered = useTftDynamicData()?.metaCompositions;
  const queue = useTftPreGameData().currentQueue;
  const displaysCount = useTftDisplaysData()?.displaysCount;
  // These must outlast the content, which ends whenever the widget is hidden.
  const round = useTftRoundReached();
  const filter = useTeamCompsWidgetState();
  const view = useOpenView(isShown, filter.clearChoices);
  // The fallback to an empty list sits inside the memo, so missing data doesn't yield a new array
  // on each render.
  const metaCompositions = useMemo(() => orderMetaCompositions(delivered ?? [], queue), [delivered, queue]);

  useEffect(() => {
    console.info('Team Comps Widget isTeamCompPanelShown', isShown);
    console.info('Team Comps Widget gameSet', gameSet);
    console.info('Team Comps Widget isDefAndNotEmpty(metaCompositions)', !!delivered?.length);
    console.info('Team Comps Widget queue', queue);
  }, [isShown, gameSet, delivered, queue]);

  // This return must stay below all the hooks, which have to run in the same order on every
  // render, hidden or not.
  if (!isShown || !gameSet || metaCompositions.length === 0 || displaysCount === undefined) return null;
  return (
    <PlacedWidget widget="TEAM_COMPS" className={styles.widget}>
      <TeamCompsWidgetContent {...{ gameSet, metaCompositions, filter, view, round, displaysCount }} />
    </PlacedWidget>
  );
}
