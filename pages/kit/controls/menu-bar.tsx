import type { ComponentProps } from 'react';
import { Icon } from '../images/icon';
import { cx } from '../theme/cx';
import styles from './menu-bar.module.css';

/** A row of menu buttons; a class can make it a column. */
export function MenuBar({
  isDisabled,
  className,
  ...props
}: ComponentProps<'div'> & { isDisabled?: boolean }) {
  return <div className={cx(styles.bar, isDisabled && styles.disabledBar, className)} {...props} />;
}

export interface MenuButtonProps extends ComponentProps<'button'> {
  icon: string;
  /** The key that does the same. */
  badge?: string;
  isActive?: boolean;
  isDisabled?: boolean;
  /** The screen's edge that the menu lies at. */
  position?: 'left' | 'right';
}

export function MenuButton({
  icon,
  badge,
  isActive = false,
  isDisabled,
  position = 'left',
  className,
  ...props
}: MenuButtonProps) {
  return (
    <button
      type="button"
      className={cx(styles.button, styles[position], className)}
      aria-pressed={isActive}
      disabled={isDisabled}
      {...props}
    >
      <Icon src={icon} size={20} />
      {badge && <span className={styles.badge}>{badge}</span>}
    </button>
  );
}
