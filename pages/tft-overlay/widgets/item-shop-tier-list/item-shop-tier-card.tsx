/*
 * Draws one card with an item's title, average place, tier and recommended champions, from values
 * that are already prepared. It holds no state and looks nothing up.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TierIcon } from '@corvantile/kit/marks/tier-icon';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { cx } from '@corvantile/kit/theme/cx';
import type { ItemShopCard } from './item-shop-cards';
import styles from './item-shop.module.css';

/**
 * `scale` multiplies the card's design size. A CSS scale does not alter the space that an element
 * takes in the layout, so the slot around the card has to set its own width.
 */
interface Props {
  card: ItemShopCard;
  gameSet: string;
  scale: number;
}

/**
 * Champions are keyed by their place, so a champion listed twice causes no clash of keys. Those
 * not on the board are drawn with an extra class and are not left out.
 */
export function ItemShopTierCard({ card: { title, avgPlacement, tier, champions }, gameSet, scale }: Props) {
  return (
    <article className={styles.card} style={{ scale }}>
      <div>
        <div className={styles.title}>{title}</div>
        <div className={styles.place}>
          <span className={styles.figure}>{avgPlacement.toFixed(2)}</span> {t('avg. place')}
        </div>
      </div>
      <TierIcon level={tier} size={32} className={styles.tier} />
      <div className={styles.champions}>
        {champions.map((champion, place) => (
          <TftChampionCard
            key={place}
            {...{ champion, gameSet }}
            imageSize={40}
            withTooltip={false}
            showItemsOnIcon={false}
            className={cx(!champion.isOnBoard && styles.absent)}
          />
        ))}
      </div>
    </article>
  );
}
