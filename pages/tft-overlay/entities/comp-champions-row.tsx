/*
 * Lays out a composition's champions as a row of cards, adding defaults and its own caption style
 * to what the caller sets. A null list gives an empty row.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { TftChampionCard, type TftChampionCardProps } from '@corvantile/kit/tft/champion-card';
import type { ChampionRecord, ItemSlots } from '@corvantile/kit/tft/records';
import { cx } from '@corvantile/kit/theme/cx';
import styles from './comp-champions-row.module.css';

type Carry = ChampionRecord & { carryItems?: ItemSlots };

/**
 * Generic over the champion, so that the caller's tooltip renderer receives its own champion type.
 */
export interface CompChampionsRowProps<Champion extends Carry> extends Pick<
  TftChampionCardProps<Champion>,
  | 'gameSet'
  | 'showName'
  | 'imageSize'
  | 'itemSize'
  | 'classes'
  | 'renderTooltip'
  | 'renderItemTooltip'
  | 'className'
> {
  champions: Nullable<readonly Champion[]>;
  showItems?: boolean;
}

/** A composition's champions, each with the items that it carries there. */
export function CompChampionsRow<Champion extends Carry>({
  champions,
  showName = true,
  showItems = true,
  imageSize = 40,
  classes,
  className,
  ...card
}: CompChampionsRowProps<Champion>) {
  // Keys are places, because a champion can occur twice in a list. Props written after the spread
  // are fixed for the row. A `caption` class from the caller replaces the row's own instead of
  // joining it, and the tooltip's placement is set only if there is a renderer for one.
  return (
    <div className={cx(styles.row, className)}>
      {champions?.map((champion, place) => (
        <TftChampionCard
          key={place}
          {...{ champion, showName, imageSize, ...card }}
          items={champion.carryItems}
          showItemsOnIcon={showItems}
          showRecommendedItemsOnIcon={false}
          borderSize="normal"
          tooltipPlacement={card.renderTooltip ? 'bottom' : undefined}
          classes={{ caption: styles.name, ...classes }}
        />
      ))}
    </div>
  );
}
