import { WidgetHeader } from '@corvantile/kit/panels/widget-header';
import type { ComponentProps, ReactNode } from 'react';
import type { WidgetLayoutConfig } from './layout';
import styles from './side-panel.module.css';

/** The game overview and the matchup info take turns in this place. */
export const SIDE_PANEL_LAYOUT: WidgetLayoutConfig = {
  dimensions: { width: 512, height: 'full' },
  offsets: { right: 0, top: 0 },
  zIndex: 20,
};

interface Props extends Omit<ComponentProps<typeof WidgetHeader>, 'className'> {
  /** Stays under the header while the children scroll. */
  pinned?: ReactNode;
  children: ReactNode;
}

export function SidePanel({ pinned, children, ...header }: Props) {
  return (
    <div className={styles.panel}>
      <div className={styles.top}>
        <WidgetHeader {...header} className={styles.header} />
        {pinned}
      </div>
      <div className={styles.body}>{children}</div>
    </div>
  );
}
