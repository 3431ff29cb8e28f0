import { WidgetPanel, type WidgetPanelProps } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import { useEffect, useEffectEvent } from 'react';
import styles from './hint-panel.module.css';

/** The panel of a hint that comes and goes with the match. `onShown` is called each time it comes. */
export function HintPanel({ onShown, className, ...panel }: WidgetPanelProps & { onShown: () => void }) {
  const reportShown = useEffectEvent(onShown);
  useEffect(() => reportShown(), []);
  return <WidgetPanel className={cx(styles.panel, className)} {...panel} />;
}
