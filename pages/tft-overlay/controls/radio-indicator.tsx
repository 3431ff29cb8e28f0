import { cx } from '@corvantile/kit/theme/cx';
import styles from './radio-indicator.module.css';

interface Props {
  isActive?: boolean;
  disabled?: boolean;
  className?: string;
}

/** The mark of a row that can be chosen. The row takes the click. */
export function RadioIndicator({ isActive, disabled, className }: Props) {
  return (
    <span
      role="radio"
      aria-checked={!!isActive}
      className={cx(styles.radio, isActive && styles.active, disabled && styles.disabled, className)}
    />
  );
}
