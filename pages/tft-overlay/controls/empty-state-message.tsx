/*
 * Shows an icon above a line of text where there is nothing else to show, and offers a ready-made
 * hand icon to pass in as that icon.
 */
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { cx } from '@corvantile/kit/theme/cx';
import type { ReactNode } from 'react';
import styles from './empty-state-message.module.css';

export function EmptyStateMessage({
  icon,
  text,
  className,
}: {
  icon: ReactNode;
  text: ReactNode;
  className?: string;
}) {
  return (
    <div className={cx(styles.message, className)}>
      {icon}
      <p className={styles.text}>{text}</p>
    </div>
  );
}

/** For a message that asks the player to choose something. */
export const HandIcon = () => <Icon src={systemIcon('hand-pointing')} size={40} />;
