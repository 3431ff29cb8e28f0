import type { ReactNode } from 'react';
import styles from './empty-state-message.module.css';

export function EmptyStateMessage({ icon, text }: { icon: ReactNode; text: ReactNode }) {
  return (
    <div className={styles.message}>
      {icon}
      <p className={styles.text}>{text}</p>
    </div>
  );
}
