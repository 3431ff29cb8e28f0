/*
 * Draws a small label whose type picks the background, the CSS class and, except for custom and
 * basic, a translated word.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './badge.module.css';

export type BadgeType = 'new' | 'live' | 'soon' | 'beta' | 'spoiler' | 'custom' | 'basic';
export type BadgeSize = 's' | 'm' | 'l';

export interface BadgeProps {
  type: BadgeType;
  size?: BadgeSize;
  /** In place of the type's own word. */
  value?: ReactNode;
  /** The background of a custom badge. */
  bg?: string;
  /** The background of a basic badge. */
  variant?: 'dark' | 'light';
  className?: string;
  textClassName?: string;
}

const GREEN = '#3ea93a';

export function Badge({ type, size = 's', value, bg, variant, className, textClassName }: BadgeProps) {
  // bg and variant are each read for one type and ignored for the others. A custom badge without
  // bg is green, and a basic one without variant is dark.
  const background = {
    new: GREEN,
    live: 'var(--red-500)',
    spoiler: 'var(--red-500)',
    soon: 'var(--gray-400)',
    beta: 'var(--gray-300)',
    custom: bg ?? GREEN,
    basic: variant === 'light' ? 'var(--gray-600)' : 'var(--gray-950)',
  }[type];
  // An empty bg gets past ?? and ends here, as does a type outside the union at run time.
  if (!background) return null;
  // These two have no word, so without a value their badge is drawn empty.
  const hasOwnWord = type !== 'custom' && type !== 'basic';
  return (
    <span className={cx(styles.badge, styles[size], styles[type], className)} style={{ background }}>
      <span className={textClassName}>{value ?? (hasOwnWord && t(type))}</span>
    </span>
  );
}
