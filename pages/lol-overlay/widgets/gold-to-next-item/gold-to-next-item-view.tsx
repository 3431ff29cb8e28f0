/*
 * Draws the purchase advice as one strip: items ready to buy, then queued items with an outline of
 * their progress, then the gold still needed. The strip's size is a function of the item count
 * alone, which lets the widget size its frame without measuring. Three items give 140 + 56 * 3 =
 * 308 wide and 74 high.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import type { Size } from '@corvantile/framework/geometry';
import type { Recommendation } from '@corvantile/game-lol/rules/next-item/plan-purchase';
import { itemImageUrl, logoIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { Panel } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import styles from './gold-to-next-item.module.css';

/** Everything in the strip has a fixed box, so its frame has the right size in the first drawing. */
export const stripSize = (itemCount: number): Size => ({ width: 140 + 56 * itemCount, height: 74 });

/**
 * The index serves as key in both lists, so an item that is advised twice doesn't clash with
 * itself. The gold figure is printed even at zero; the style for a shortage needs more than zero.
 */
export function GoldToNextItemView({ readyToBuyItems, queuedItems, extraGoldNeeded }: Recommendation) {
  return (
    <Panel className={styles.strip}>
      <Picture src={logoIcon()} alt="Corvantile" size={24} isCutOut />
      <ul className={styles.items}>
        {readyToBuyItems.map((itemId, index) => (
          <li key={index} className={cx(styles.slot, styles.ready)}>
            <Picture src={itemImageUrl(itemId)} alt={itemId} size={40} />
          </li>
        ))}
        {queuedItems.map(({ itemId, progress }, index) => (
          <li key={index} className={styles.slot}>
            <Picture src={itemImageUrl(itemId)} alt={itemId} size={40} />
            <ProgressOutline progress={progress} />
          </li>
        ))}
      </ul>
      <div className={styles.gold}>
        <Icon src={figmaIcon('lol-game-objectives', 'gold')} alt="Gold" size={24} />
        <span className={cx(styles.missing, extraGoldNeeded > 0 && styles.short)}>{extraGoldNeeded}</span>
      </div>
    </Panel>
  );
}

/** Clockwise round a slot, from the middle of its top edge. */
const OUTLINE = 'M24 1H44a3 3 0 0 1 3 3V44a3 3 0 0 1-3 3H4a3 3 0 0 1-3-3V4a3 3 0 0 1 3-3Z';

function ProgressOutline({ progress }: { progress: number }) {
  // Rounded down, so the outline closes only at full progress: 0.456 gives 45, and 1.2 is held at
  // 100. The path's length is declared as 100, so this number is directly the length of the dash,
  // and the gap of 100 keeps a second dash from appearing.
  const percent = Math.min(100, Math.floor(progress * 100));
  return (
    <svg className={styles.outline} viewBox="0 0 48 48" role="progressbar" aria-valuenow={percent}>
      <path d={OUTLINE} />
      <path d={OUTLINE} className={styles.progress} pathLength={100} strokeDasharray={`${percent} 100`} />
    </svg>
  );
}
