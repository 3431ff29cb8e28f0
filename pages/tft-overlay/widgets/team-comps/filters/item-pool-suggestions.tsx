/*
 * Shows the components in the player's pool as a clickable grid and, under it, the recipes they
 * lead to. It keeps no state: the suggestions and the lit parts are worked out again from `pool`
 * and `carryItems` at each render, so a click has an effect once the parent passes a changed pool.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import type { ReactNode } from 'react';
import { ItemRecipeRow } from '../../../entities/item-recipe-row';
import { ChoiceGrid, ItemIcon } from './choice-grid';
import { getPoolComponentFlags, getSuggestedItems } from './matching';
import styles from './filters.module.css';

interface Props {
  gameSet: string;
  pool: readonly TftGameItem[];
  /** The items that are worth building. */
  carryItems: readonly TftGameItem[];
  /**
   * The place tells two copies of one component apart, which the slug can't do.
   */
  onItemPoolClick: (item: TftGameItem, place: number) => void;
}

/** The components that the player holds, and what they lead to. */
export function ItemPoolSuggestions({ gameSet, pool, carryItems, onItemPoolClick }: Props) {
  return (
    <>
      <Section
        title="Your item pool"
        help="These are the items that you have indicated to be in your Item Pool."
      >
        <ChoiceGrid
          records={pool}
          iconOf={(item) => <ItemIcon gameSet={gameSet} item={item} size={30} />}
          onClick={onItemPoolClick}
          className={styles.items}
        />
      </Section>
      <Section
        title="Suggested items to build"
        help="Based on your Item Pool, we suggest that you build the following items. "
      >
        <div className={styles.recipes}>
          {getSuggestedItems(carryItems, pool).map((item) => {
            // Each flag lights one part, and the item itself lights when both are there. With a
            // single bow in the pool, a recipe of two bows gets [true, false]: the first part is
            // lit, the second and the item are not.
            const [hasFirst, hasSecond] = getPoolComponentFlags(item, pool);
            return (
              <ItemRecipeRow
                key={item.slug}
                {...{ gameSet, item }}
                isFirstItemPartActive={hasFirst}
                isSecondItemPartActive={hasSecond}
                isItemActive={hasFirst && hasSecond}
                itemSize={30}
                partSize={26}
                showTooltip
                className={styles.recipe}
              />
            );
          })}
        </div>
      </Section>
    </>
  );
}

/**
 * Takes `title` and `help` untranslated and passes both through `t` itself. The translated title
 * is also the section's accessible name.
 */
function Section({ title, help, children }: { title: string; help: string; children: ReactNode }) {
  return (
    <section aria-label={t(title)}>
      <h4 className={styles.sectionTitle}>
        {t(title)}
        <Tooltip tooltipFn={tooltipContentFn(t(help))}>
          <Icon src={systemIcon('question')} alt={t('Info')} className={styles.help} />
        </Tooltip>
      </h4>
      {children}
    </section>
  );
}
