// The cards of the lists. Each is drawn anew only when it turns active or stops being so.

import {
  mapCompToSelectorComp,
  type TeamComposition,
} from '@corvantile/game-tft/rules/compositions/team-composition';
import { memo, type ReactNode } from 'react';
import type { CompositionMetrics } from '../../../compositions/stats';
import { CompCard, CompStatsCardBody } from './comp-card';
import type { GetChampionTooltips } from './comp-tooltips';
import { type PickedComp, SelectableCompRow } from './selectable-comp-row';

/** What all cards of a list have in common. */
export interface CardContext {
  gameSet: string;
  /**
   * Meant for the list, which compares it with each card's slug; the cards themselves get only the
   * outcome.
   */
  selectedSlug: string | null;
  getChampionTooltips: GetChampionTooltips;
  /** `page` counts from 0. */
  onSelect: (comp: PickedComp, page: number) => void;
}

/**
 * Without the slug a card sees only its own `isActive`. Were the slug passed down, each new choice
 * would change the props of all cards and `memo` would spare none. `memo` compares `onSelect` by
 * reference too, so an inline function would have the same effect.
 */
interface CardProps extends Omit<CardContext, 'selectedSlug'> {
  isActive: boolean;
  /**
   * Not drawn, only handed back through `onSelect`.
   */
  page: number;
}

interface CompCardProps extends CardProps {
  comp: TeamComposition;
  type?: 'Meta' | 'Default';
  /** Stands under the team. */
  children?: ReactNode;
}

/**
 * `children` written as JSX are a new object on each render of the parent, which makes `memo` draw
 * the card again.
 */
export const TeamCompListCard = memo(function TeamCompListCard(props: CompCardProps) {
  const { gameSet, comp, type = 'Default', isActive, page, getChampionTooltips, onSelect, children } = props;
  return (
    <SelectableCompRow
      selectorCompData={mapCompToSelectorComp(comp, type)}
      isActive={isActive}
      onSelect={(picked) => onSelect(picked, page)}
    >
      <CompCard gameSet={gameSet} comp={comp} {...getChampionTooltips(comp)} />
      {children}
    </SelectableCompRow>
  );
});

/**
 * The record goes to the row as it is, while a `TeamComposition` is mapped first. For the tooltips
 * only its champions are passed, without alternative items.
 */
export const CompStatsCard = memo(function CompStatsCard(props: CardProps & { record: CompositionMetrics }) {
  const { record, isActive, page, getChampionTooltips, onSelect } = props;
  return (
    <SelectableCompRow
      selectorCompData={record}
      isActive={isActive}
      onSelect={(picked) => onSelect(picked, page)}
    >
      <CompStatsCardBody record={record} {...getChampionTooltips({ compChampions: record.champions })} />
    </SelectableCompRow>
  );
});
