/*
 * Draws items together with how they are made, in two forms: a full tooltip with description and
 * recipe, and a compact icon with its components beside it. Both look the slug up in the shared
 * `ItemsIndex` and take the parts from `componentsOf`. An item that the index lacks still gets its
 * icon and a name, but no recipe.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { Picture } from '@corvantile/kit/images/picture';
import { tftGameItemImage } from '@corvantile/kit/tft/addresses';
import type { ItemRef } from '@corvantile/kit/tft/records';
import { TftRichText } from '@corvantile/kit/tft/rich-text';
import { cx } from '@corvantile/kit/theme/cx';
import { componentsOf, type ComponentUse, getItemRecipeKind, type ItemsIndex } from './items-index';
import styles from './tooltips.module.css';

interface ItemProps extends ItemRef {
  gameSet: string;
  itemsIndex: ItemsIndex;
}

export function ItemTooltipContent({ gameSet, itemsIndex, slug, name }: ItemProps) {
  const item = itemsIndex.bySlug.get(slug ?? '');
  // The index's name wins over the caller's, and the slug is the last resort, so an unknown item
  // is still labelled.
  const shownName = item?.name ?? name ?? slug;
  return (
    <div className={cx(styles.frame, styles.itemFrame)}>
      <div className={styles.header}>
        <ItemIconFrame gameSet={gameSet} slug={slug} name={shownName} size={32} />
        {shownName}
      </div>
      {item?.description && <TftRichText markdownText={item.description} className={styles.description} />}
      {item && (
        <ItemRecipeView gameSet={gameSet} item={item} buildsInto={itemsIndex.buildsInto.get(item.slug)} />
      )}
    </div>
  );
}

interface RecipeProps {
  gameSet: string;
  item: TftGameItem;
  buildsInto?: readonly ComponentUse[];
}

/**
 * Shows one of three things: two components joined by a plus, a note that the item can't be
 * crafted, or the items that a component builds into.
 */
export function ItemRecipeView({ gameSet, item, buildsInto }: RecipeProps) {
  const icon = ({ slug, name }: ItemRef, size: IconSize) => (
    <ItemIconFrame {...{ gameSet, slug, name, size }} />
  );
  const [first, second] = componentsOf(item);
  if (first && second) {
    return (
      <div className={styles.recipe}>
        {icon(first, 48)}+{icon(second, 48)}
      </div>
    );
  }
  // An item with three components also ends here, because `componentsOf` returns parts just for
  // exactly two.
  if (getItemRecipeKind(item) === 'notCraftable')
    return <p className={styles.noRecipe}>{t('From augments and special rewards')}</p>;
  // Each use pairs the finished item, drawn large, with the other component it needs, drawn small.
  // A component without uses leaves the box empty.
  return (
    <div className={styles.uses}>
      {buildsInto?.map((use, place) => (
        <div key={place} className={styles.use}>
          {icon(use.item, 32)}
          {icon(use.otherComponent, 16)}
        </div>
      ))}
    </div>
  );
}

/**
 * An unknown slug leaves `item` undefined, for which `componentsOf` gives an empty list.
 */
export function ItemWithRecipe({ gameSet, itemsIndex, slug, name }: ItemProps) {
  const item = itemsIndex.bySlug.get(slug ?? '');
  return (
    <div className={styles.withRecipe}>
      <ItemIconFrame gameSet={gameSet} slug={slug} name={item?.name ?? name} size={48} />
      <div className={styles.components}>
        {componentsOf(item).map((part, place) => (
          <ItemIconFrame key={place} gameSet={gameSet} slug={part.slug} name={part.name} size={24} />
        ))}
      </div>
    </div>
  );
}

type IconSize = 16 | 24 | 32 | 48;

export function ItemIconFrame({ gameSet, slug, name, size }: ItemRef & { gameSet: string; size: IconSize }) {
  return (
    <Picture
      src={slug && tftGameItemImage(gameSet, slug)}
      alt={name ?? ''}
      size={size}
      className={cx(styles.item, size <= 24 && styles.small)}
    />
  );
}
