/*
 * Wraps the kit's button so that its size and classes are set after the caller's props, with a
 * further icon class at size H48 only.
 */
import { Button, type ButtonProps } from '@corvantile/kit/controls/button';
import { cx } from '@corvantile/kit/theme/cx';
import styles from './icon-button.module.css';

/** A square button whose child is an icon. */
export function IconButton({ size = 'H40', className, ...props }: Omit<ButtonProps, 'leftIcon'>) {
  return (
    <Button
      {...props}
      size={size}
      className={cx(styles.square, className)}
      buttonContentClassName={cx(styles.icon, size === 'H48' && styles.large)}
    />
  );
}
