/*
 * Draws a controlled checkbox as a sliding switch with an optional label on either side. It keeps
 * no state: a click calls `onChange` with the opposite of `checked`, and the switch moves once the
 * caller passes the new value. The surrounding label element makes a click on either text count as
 * a click on the box.
 */
import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './switch-toggle.module.css';

export interface SwitchToggleProps {
  checked: boolean;
  /** `SELECTION` chooses between two equals, and has no colour for "on". */
  variant?: 'ON_OFF' | 'SELECTION';
  leftLabel?: ReactNode;
  rightLabel?: ReactNode;
  /**
   * Gets the wanted state, not the event: while `checked` is false a click passes true.
   */
  onChange: (checked: boolean) => void;
  /** Names a switch whose labels don't. */
  'aria-label'?: string;
  className?: string;
}

export function SwitchToggle({
  checked,
  variant = 'ON_OFF',
  leftLabel,
  rightLabel,
  onChange,
  className,
  ...props
}: SwitchToggleProps) {
  return (
    <label className={cx(styles.toggle, variant === 'ON_OFF' ? styles.onOff : styles.selection, className)}>
      {leftLabel && <span className={cx(!checked && styles.highlighted)}>{leftLabel}</span>}
      <span className={styles.track}>
        <input type="checkbox" checked={checked} onChange={() => onChange(!checked)} {...props} />
        <span className={styles.thumb} />
      </span>
      {rightLabel && <span className={cx(checked && styles.highlighted)}>{rightLabel}</span>}
    </label>
  );
}
