import type { Point, Rect } from '@corvantile/framework/geometry';
import { useWidgetDrag } from '@corvantile/kit/drag/use-widget-drag';
import { cx } from '@corvantile/kit/theme/cx';
import { type ComponentProps, type MouseEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTftOverlayToggleElectron } from '../state/settings';
import { useOverlayScale } from './overlay-scale';
import styles from './frame.module.css';

export interface WidgetDragWrapperProps extends Omit<
  ComponentProps<'div'>,
  'onDrag' | 'onDragStart' | 'ref'
> {
  /** One step, in the screen's direction and pixels. The box moves only when its `style` does. */
  onDrag?: (step: Point) => unknown;
  onDragStart?: () => unknown;
  /** Where it answers with a promise, that ends when every step has come back. */
  onDragStop?: () => unknown;
  limitedBounds?: Rect | null;
}

/** A box that reports drags, and that asks to be moved back when it finds itself outside its bounds. */
export function WidgetDragWrapper({
  onDrag,
  onDragStart,
  onDragStop,
  limitedBounds,
  className,
  ...props
}: WidgetDragWrapperProps) {
  const box = useRef<HTMLDivElement>(null);
  const bounds = limitedBounds?.width && limitedBounds.height ? limitedBounds : null;
  const [endedDrags, setEndedDrags] = useState(0);
  /**
   * A box that is taller than its bounds would keep its bottom edge in them. One that hangs from the top has its
   * controls up there, and would be left out of sight when its content closes.
   */
  function limitLift(dy: number): number {
    if (!bounds || !box.current || props.style?.top === undefined) return dy;
    return Math.min(dy, Math.round(box.current.getBoundingClientRect().y - bounds.y));
  }
  // `0 - dx`, since `-dx` makes a negative zero.
  const report = (dx: number, dy: number) => onDrag?.({ x: 0 - dx, y: 0 - limitLift(dy) });
  const drag = useWidgetDrag(
    box,
    bounds,
    report,
    () => onDragStart?.(),
    () => void Promise.resolve(onDragStop?.()).then(() => setEndedDrags((count) => count + 1)),
  );

  const refit = useEffectEvent(() => {
    const { dx, dy } = drag.restrictMoveByBounds(0, 0);
    if (!dx && !limitLift(dy)) return;
    report(dx, dy);
    onDragStop?.();
  });
  // A fast drag is limited by a place that lags behind its steps, and can end outside.
  const scale = useOverlayScale();
  const isShown = useTftOverlayToggleElectron();
  useEffect(() => refit(), [bounds, scale, isShown, endedDrags]);

  return (
    <div
      ref={box}
      className={cx(styles.box, className)}
      onMouseDown={(press) => isOnScrollbar(press) || drag.startDragHandler(press)}
      onClickCapture={drag.swallowDragClick}
      onDragStart={(event) => event.preventDefault()}
      {...props}
    />
  );
}

function isOnScrollbar({ target, nativeEvent }: MouseEvent): boolean {
  const { scrollHeight, clientHeight, clientWidth } = target as Element;
  return scrollHeight > clientHeight && nativeEvent.offsetX >= clientWidth;
}
