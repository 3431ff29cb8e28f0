// The cards that explain a champion, an item, a synergy or an augment. They wear the game's colours, not ours.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { ComponentProps, ReactNode } from 'react';
import { cx } from '../theme/cx';
import { TftRichText } from './rich-text';
import styles from './card.module.css';

/**
 * `className` is taken out before the spread, so a caller's class joins the frame's own instead of
 * replacing it.
 */
export function CardFrame({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cx(styles.frame, className)} {...props} />;
}

export interface CardHeaderProps {
  title: ReactNode;
  icon?: ReactNode;
  /**
   * Sizes the cell alone. The icon must be given its own size to match.
   */
  iconSize?: number;
  subtitle?: ReactNode;
  variant?: 'plain' | 'strip' | 'accent';
  titleWeight?: 'bold' | 'regular';
  aside?: ReactNode;
  /** Drawn under the subtitle. */
  children?: ReactNode;
}

export function CardHeader({
  title,
  icon,
  iconSize = 48,
  subtitle,
  variant = 'plain',
  titleWeight = 'bold',
  aside,
  children,
}: CardHeaderProps) {
  // An absent icon, subtitle or aside leaves out its box as well, so callers can pass expressions
  // like `tier && ...`. A bare 0 is the exception, since React draws it as text; a number should
  // be turned into a boolean first, as the champion card does with `!!cost`.
  return (
    <div className={cx(styles.header, styles[variant])}>
      {icon && (
        <div className={styles.iconCell} style={{ width: iconSize, height: iconSize }}>
          {icon}
        </div>
      )}
      <div className={styles.heading}>
        <div className={cx(styles.title, titleWeight === 'bold' && styles.bold)}>{title}</div>
        {subtitle && <div className={styles.subtitle}>{subtitle}</div>}
        {children}
      </div>
      {aside && <div className={styles.aside}>{aside}</div>}
    </div>
  );
}

export function CardBody({ children }: { children: ReactNode }) {
  return <div className={styles.body}>{children}</div>;
}

/**
 * For texts that still hold markup. `CardBody` gives the padding-side box around it, and a
 * finished view can go straight into that.
 */
export function CardRichText({ markdownText }: { markdownText: Nullable<string> }) {
  return <TftRichText markdownText={markdownText} className={styles.richText} />;
}

export function CardDivider() {
  return <div className={styles.divider} />;
}
