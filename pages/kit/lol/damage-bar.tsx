/*
 * Shows how damage is split by kind: DamageBar draws all slices in one bar, and DamageLabel writes
 * a single slice as text in the same colour.
 */
import { formatPercent } from '@corvantile/corv-shared/common/format/number';
import type { DamageSlice } from '@corvantile/game-lol/rules/champions/champions';
import { cx } from '../theme/cx';
import styles from './damage-bar.module.css';

/** Magic and physical damage side by side. A kind without a share leaves no gap. */
export function DamageBar({ slices, className }: { slices: readonly DamageSlice[]; className?: string }) {
  // The value itself is the flex weight: with 60 and 40, the first slice gets 60 of 100 parts of
  // the free width.
  return (
    <div className={cx(styles.bar, className)}>
      {slices.map(
        ({ name, color, value }) =>
          value > 0 && <span key={name} style={{ background: color, flexGrow: value }} />,
      )}
    </div>
  );
}

/**
 * Rounded to whole percents. The non-breaking space keeps number and name on one line.
 */
export function DamageLabel({ color, name, value }: DamageSlice) {
  return (
    <span className={styles.label} style={{ color }}>
      {formatPercent(value, 0)}&nbsp;{name}
    </span>
  );
}
