import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './section-title.module.css';

interface Props {
  title: ReactNode;
  color?: string;
  fontSize?: number;
  className?: string;
}

/** A title with a line that fills the rest of its row. */
export function SectionTitle({ title, color, fontSize, className }: Props) {
  return (
    <div className={cx(styles.title, className)} style={{ color, fontSize }}>
      {title}
    </div>
  );
}
