import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps } from 'react';
import styles from './scroll-area.module.css';

/** Scrolls up and down, with a scrollbar that is wide enough to hit in a hurry. */
export function ScrollArea({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cx(styles.area, className)} {...props} />;
}
