/*
 * Shows how an item is made: two components, an equals sign and the result. The row puts the
 * selected component first, hands the pair to the formula, and wraps everything in a tooltip with
 * the item's general information. Pointer events are reported to the caller with the item and its
 * champion, so that something outside the row can react.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { type ItemBorderColor, TftItemIcon } from '@corvantile/kit/tft/item-icon';
import type { ItemRef } from '@corvantile/kit/tft/records';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import { ItemGeneralInfo } from './item-card';
import styles from './item-recipe-row.module.css';

interface FormulaProps {
  gameSet: string;
  first: ItemRef;
  second: ItemRef;
  borderColor?: ItemBorderColor;
  isFirstItemActive?: boolean;
  isSecondItemActive?: boolean;
  size?: number;
}

/** Two components, up to and with the equals sign. */
export function ItemRecipeFormula({
  gameSet,
  first,
  second,
  borderColor,
  isFirstItemActive = true,
  isSecondItemActive = true,
  size = 24,
}: FormulaProps) {
  // Both components share set, border and size, and differ only in whether they are dimmed.
  const icon = ({ slug, name }: ItemRef, isActive: boolean) => (
    <TftItemIcon
      {...{ gameSet, slug, name, borderColor, size }}
      className={cx(!isActive && styles.inactive)}
    />
  );
  return (
    <div className={styles.formula}>
      {icon(first, isFirstItemActive)}
      <span>+</span>
      {icon(second, isSecondItemActive)}
      <span>=</span>
    </div>
  );
}

/**
 * The champion's type is left open, since the row never reads it and only hands it back to
 * `onShow` and `onHide`.
 */
export interface ItemRecipeRowProps<Champion> {
  item: TftGameItem;
  gameSet: string;
  /** A component, which then stands first. */
  selectedItem?: Nullable<ItemRef>;
  /**
   * The tooltip is off unless this is set.
   */
  showTooltip?: boolean;
  champion?: Champion;
  /**
   * First and second mean the places as shown, after the selected component has moved to the
   * front, not the order in the recipe. When left out, both count as active.
   */
  isFirstItemPartActive?: boolean;
  isSecondItemPartActive?: boolean;
  isItemActive?: boolean;
  onShow?: (item: TftGameItem, champion?: Champion) => void;
  onHide?: (item: TftGameItem, champion?: Champion) => void;
  /** In pixels: the item, and each of its components. */
  itemSize?: number;
  partSize?: number;
  className?: string;
}

export function ItemRecipeRow<Champion>({
  item,
  gameSet,
  selectedItem,
  showTooltip,
  champion,
  isFirstItemPartActive,
  isSecondItemPartActive,
  isItemActive = true,
  onShow,
  onHide,
  itemSize = 32,
  partSize,
  className,
}: ItemRecipeRowProps<Champion>) {
  // Gives 1 for the selected component and 0 for others, or 0 throughout when nothing is selected.
  const isSelected = (part: ItemRef) => Number(!!selectedItem && part.slug === selectedItem.slug);
  // Sorts a copy, so the shared item keeps its recipe order. For components A and B with B
  // selected, B scores 1 and comes first; with equal scores the order stays. An item without a
  // recipe leaves both undefined, and the formula is then not drawn.
  const [first, second] = item.buildsFrom?.toSorted((a, b) => isSelected(b) - isSelected(a)) ?? [];
  // The pointer handlers sit on the inner element, so they work even while the tooltip is
  // disabled.
  return (
    <Tooltip
      isDisabled={!showTooltip}
      placement="right-start"
      offset={[-10, 10]}
      className={tooltipBoxTransparent}
      tooltipFn={() => <ItemGeneralInfo gameSet={gameSet} item={item} />}
    >
      <div
        className={cx(styles.row, className)}
        onMouseEnter={() => onShow?.(item, champion)}
        onMouseLeave={() => onHide?.(item, champion)}
      >
        {first && second && (
          <ItemRecipeFormula
            {...{ gameSet, first, second }}
            isFirstItemActive={isFirstItemPartActive}
            isSecondItemActive={isSecondItemPartActive}
            size={partSize}
          />
        )}
        <TftItemIcon
          gameSet={gameSet}
          slug={item.slug}
          name={item.name}
          size={itemSize}
          className={cx(!isItemActive && styles.inactive)}
        />
      </div>
    </Tooltip>
  );
}
