/*
 * Joins a champion's portrait, its tooltip and a click or link into one card. The record is spread
 * over two views: `TftChampionAvatar` gets what is seen at once, and `TftChampionInfoCard`, or the
 * caller's `renderTooltip`, gets what the tooltip explains. Items are chosen once for both, while
 * separate flags decide where they appear. The result sits in a `div`, or in an `AppLink` if a
 * path function is given.
 */
import { championColorByCost } from '@corvantile/game-tft/format/colors';
import type { MouseEvent, ReactNode } from 'react';
import { AppLink } from '../controls/app-link';
import { cx } from '../theme/cx';
import type { TooltipPlacement } from '../tooltip/place-box';
import { Tooltip, tooltipBoxTransparent } from '../tooltip/tooltip';
import { type AvatarLook, TftChampionAvatar } from './champion-avatar';
import { TftChampionInfoCard } from './champion-info-card';
import type { ChampionRecord, ItemSlots } from './records';
import styles from './champion-card.module.css';

/**
 * Generic so that `onClick` and `renderTooltip` get the caller's own champion type back, with any
 * further fields it has.
 */
export interface TftChampionCardProps<Champion extends ChampionRecord = ChampionRecord> extends AvatarLook {
  champion: Champion;
  gameSet: string;
  /** In place of the recommended items, unless there are none. */
  items?: ItemSlots;
  showItemsOnIcon?: boolean;
  showRecommendedItemsOnIcon?: boolean;
  showItemsOnTooltip?: boolean;
  /** Shows the synergies on the portrait. */
  showClasses?: boolean;
  withTooltip?: boolean;
  renderTooltip?: (champion: Champion) => ReactNode;
  tooltipPlacement?: TooltipPlacement;
  onClick?: (champion: Champion) => void;
  /** Makes the card a link into the web app. */
  genChampionPath?: (gameSet: string, slug: string) => string;
}

/** A unit, wherever one is shown. */
export function TftChampionCard<Champion extends ChampionRecord>({
  champion,
  gameSet,
  items,
  showItemsOnIcon = true,
  showRecommendedItemsOnIcon = true,
  showItemsOnTooltip = true,
  showClasses,
  withTooltip = true,
  renderTooltip,
  tooltipPlacement,
  onClick,
  genChampionPath,
  borderColor = championColorByCost(champion.cost ?? 0),
  borderSize = 'thin',
  className,
  ...look
}: TftChampionCardProps<Champion>) {
  const { slug, name, synergies, headlinerSynergy, level, hasAnomaly, hasPowerUp, isUnlockable } = champion;
  // An empty list counts as no items, so the recommended ones step in.
  const tooltipItems = items?.length ? items : champion.recommendedItems;
  // With no items and `showRecommendedItemsOnIcon` off, the portrait stays bare, yet the tooltip
  // can still list the recommended ones. With items given, that flag makes no difference.
  const hasItemsOnIcon = showItemsOnIcon && (!!items?.length || showRecommendedItemsOnIcon);
  const infoCard = () => (
    <TftChampionInfoCard
      {...{ gameSet, slug, name, synergies }}
      cost={champion.cost}
      tier={champion.tier?.overall}
      headlinerSynergySlug={headlinerSynergy?.slug}
      abilities={champion.abilities}
      mana={champion.mana}
      items={tooltipItems}
      showItems={showItemsOnTooltip}
    />
  );
  const portrait = (
    <Tooltip
      isDisabled={!withTooltip}
      placement={tooltipPlacement}
      className={tooltipBoxTransparent}
      tooltipFn={renderTooltip ? () => renderTooltip(champion) : infoCard}
    >
      <TftChampionAvatar
        {...{ gameSet, slug, name, headlinerSynergy, level, hasAnomaly, hasPowerUp, isUnlockable }}
        {...{ borderColor, borderSize, ...look }}
        synergies={showClasses ? synergies : null}
        items={hasItemsOnIcon ? tooltipItems : null}
      />
    </Tooltip>
  );
  // The same props serve the `div` and the link, so both have the same class and call `onClick`
  // alike.
  const box = {
    className: cx(styles.card, className),
    onClick(event: MouseEvent) {
      // Keeps a click on the link from also reaching React handlers of elements around the card. A
      // plain card lets its clicks through.
      if (genChampionPath) event.stopPropagation();
      onClick?.(champion);
    },
  };
  // A missing slug still makes a link, with an empty slug passed to the path function.
  if (!genChampionPath) return <div {...box}>{portrait}</div>;
  return (
    <AppLink to={genChampionPath(gameSet, slug ?? '')} {...box}>
      {portrait}
    </AppLink>
  );
}
