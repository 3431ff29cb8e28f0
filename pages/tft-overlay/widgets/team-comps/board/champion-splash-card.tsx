/*
 * Draws a champion as a picture card: the splash image, a foot with labelled synergies and the
 * held items, and the name. It keeps no state and takes its content from props, so a caller can
 * fill it by hand for a unit without a champion record, as the board does for Kayle.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { Picture } from '@corvantile/kit/images/picture';
import { tftChampionThumbnailImage } from '@corvantile/kit/tft/addresses';
import { TftItemIcon } from '@corvantile/kit/tft/item-icon';
import type { ItemSlots, SynergyRef } from '@corvantile/kit/tft/records';
import { TftSynergyIcon } from '@corvantile/kit/tft/synergy-icon';
import styles from './champion-splash-card.module.css';

interface Props {
  gameSet: string;
  slug: string;
  name: string;
  synergies: readonly SynergyRef[];
  /**
   * May hold empty places. They are dropped before the icons are drawn, so items in the first and
   * third place stand side by side under the keys 0 and 1.
   */
  items: ItemSlots;
}

export function ChampionSplashCard({ gameSet, slug, name, synergies, items }: Props) {
  return (
    <div className={styles.card}>
      <Picture src={tftChampionThumbnailImage(gameSet, slug)} className={styles.splash} />
      <div className={styles.foot}>
        <div className={styles.synergies}>
          {synergies.map((synergy) => (
            <div key={synergy.slug} className={styles.synergy}>
              <TftSynergyIcon gameSet={gameSet} {...synergy} isActive className={styles.synergyIcon} />
              {synergy.name}
            </div>
          ))}
        </div>
        {items?.filter(isDef).map((item, place) => (
          <TftItemIcon key={place} gameSet={gameSet} slug={item.slug} name={item.name} size={21} />
        ))}
      </div>
      <div className={styles.name}>{name}</div>
    </div>
  );
}
