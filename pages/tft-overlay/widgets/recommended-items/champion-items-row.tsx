/*
 * Draws one champion's avatar next to the recipes of its items. The caller chooses the list of
 * items, so the same row serves both the carries and the side panel.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { championColorByCost } from '@corvantile/game-tft/format/colors';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { TftChampionAvatar } from '@corvantile/kit/tft/champion-avatar';
import type { ChampionRecord } from '@corvantile/kit/tft/records';
import { memo } from 'react';
import { ItemRecipeRow } from '../../entities/item-recipe-row';
import styles from './recommended-items.module.css';

interface Props {
  gameSet: string;
  champion: ChampionRecord;
  /**
   * Both the list and its single entries may be missing. No list leaves the avatar alone.
   */
  items: Nullable<readonly Nullable<TftGameItem>[]>;
}

/**
 * `memo` compares the props by reference, so a row is skipped as long as it gets the same champion
 * and items objects; a list built anew by the caller would undo that.
 */
export const ChampionItemsRow = memo(function ChampionItemsRow({
  gameSet,
  champion: { slug, name, cost },
  items,
}: Props) {
  // Empty entries are dropped before the items are numbered. The key is the position because one
  // item may occur twice. A champion without a cost gets the border colour for 0.
  return (
    <div className={styles.row}>
      <TftChampionAvatar
        {...{ gameSet, slug, name }}
        imageSize={40}
        showName
        borderSize="thin"
        borderColor={championColorByCost(cost ?? 0)}
        classes={{ caption: styles.name }}
      />
      <div>
        {items?.filter(isDef).map((item, place) => (
          <ItemRecipeRow
            key={place}
            {...{ gameSet, item }}
            showTooltip
            partSize={28}
            itemSize={32}
            className={styles.recipe}
          />
        ))}
      </div>
    </div>
  );
});
