import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps, MouseEvent } from 'react';
import styles from './scroll-area.module.css';

/** Scrolls up and down. A drag of its scrollbar does not take the widget along. */
export function ScrollArea({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cx(styles.area, className)} onMouseDown={keepScrollbarPress} {...props} />;
}

function keepScrollbarPress(event: MouseEvent): void {
  const { target, currentTarget, nativeEvent } = event;
  if (target === currentTarget && nativeEvent.offsetX >= currentTarget.clientWidth) event.stopPropagation();
}
