/*
 * Supplies the clickable grid shared by the champion and item filters, along with the icons they
 * put in it. The grid knows nothing of what it shows: the caller passes records, a function that
 * draws one and a handler for clicks. The choice is held by the caller as well, and comes back in
 * as a set of slugs.
 */
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { TftItemIcon } from '@corvantile/kit/tft/item-icon';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import { memo, type ReactNode } from 'react';
import { ItemGeneralInfo } from '../../../entities/item-card';
import styles from './filters.module.css';

/**
 * Record is a type parameter here and hides TypeScript's built-in Record.
 */
interface Props<Record> {
  records: readonly Record[];
  /** Their slugs. While there is one, all others are dimmed. */
  chosen?: ReadonlySet<string>;
  iconOf: (record: Record) => ReactNode;
  /**
   * The place is the index in records, which tells apart two entries with the same slug.
   */
  onClick: (record: Record, place: number) => void;
  className?: string;
}

export function ChoiceGrid<Record extends { slug: string; name: string }>({
  records,
  chosen,
  iconOf,
  onClick,
  className,
}: Props<Record>) {
  // The place is part of the key, so repeated slugs do not clash. With nothing chosen aria-pressed
  // is left off; once one slug is chosen its button gets true and the others false.
  return (
    <div className={cx(styles.grid, className)}>
      {records.map((record, place) => (
        <button
          key={`${record.slug} ${place}`}
          type="button"
          aria-label={record.name}
          aria-pressed={chosen?.size ? chosen.has(record.slug) : undefined}
          onClick={() => onClick(record, place)}
        >
          {iconOf(record)}
        </button>
      ))}
    </div>
  );
}

// A grid holds up to hundreds of icons, and a click changes none of them.

interface IconProps {
  gameSet: string;
  size: number;
}

/**
 * The memo compares props one by one, so it helps only while the caller passes the same champion
 * object and size.
 */
export const ChampionIcon = memo(function ChampionIcon({
  size,
  ...card
}: IconProps & { champion: TftConnectedChampion }) {
  return <TftChampionCard {...card} imageSize={size} showItemsOnIcon={false} />;
});

export const ItemIcon = memo(function ItemIcon({ gameSet, item, size }: IconProps & { item: TftGameItem }) {
  // The tooltip's content is given as a function, so its element is not built along with the icon.
  return (
    <Tooltip
      className={tooltipBoxTransparent}
      tooltipFn={() => <ItemGeneralInfo gameSet={gameSet} item={item} />}
    >
      <span className={styles.item}>
        <TftItemIcon gameSet={gameSet} slug={item.slug} name={item.name} size={size} />
      </span>
    </Tooltip>
  );
});
