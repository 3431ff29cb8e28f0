/*
 * Wraps plain words in the standard body of a tooltip, with an optional title.
 */
import type { ComponentProps, ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './tooltip.module.css';

/** The body of a tooltip that only has words. */
export function TooltipContent({
  title,
  className,
  children,
  ...props
}: Omit<ComponentProps<'div'>, 'title'> & { title?: ReactNode }) {
  return (
    <div className={cx(styles.content, className)} {...props}>
      {title !== undefined && <div className={styles.title}>{title}</div>}
      {children}
    </div>
  );
}

/**
 * Returns a function that fits `tooltipFn`, so the element is created when the box is drawn and
 * not before.
 */
export const tooltipContentFn = (text: ReactNode) => () => <TooltipContent>{text}</TooltipContent>;
