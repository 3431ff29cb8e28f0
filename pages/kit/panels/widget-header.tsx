/*
 * Draws the title row of a widget and, after the title, the hotkey that goes with it. The badge is
 * exported too, so a hotkey can also be shown without a title row.
 */
import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './widget-header.module.css';

interface HotkeyBadgeProps {
  hotkey: ReactNode;
  description?: ReactNode;
  /** The description may take several lines. */
  isWrapping?: boolean;
  className?: string;
}

export function HotkeyBadge({ hotkey, description, isWrapping, className }: HotkeyBadgeProps) {
  return (
    <span className={cx(styles.hotkey, isWrapping && styles.wrapping, className)}>
      <kbd className={styles.chip}>{hotkey}</kbd>
      {description && <span className={styles.description}>{description}</span>}
    </span>
  );
}

interface WidgetHeaderProps {
  title: ReactNode;
  hotkey?: ReactNode;
  /**
   * Needs a hotkey beside it: without one no badge is drawn and this text is dropped.
   */
  hotkeyDesc?: ReactNode;
  className?: string;
}

export function WidgetHeader({ title, hotkey, hotkeyDesc, className }: WidgetHeaderProps) {
  return (
    <div className={cx(styles.header, className)}>
      <h2 className={styles.title}>{title}</h2>
      {hotkey && <HotkeyBadge hotkey={hotkey} description={hotkeyDesc} className={styles.quiet} />}
    </div>
  );
}
