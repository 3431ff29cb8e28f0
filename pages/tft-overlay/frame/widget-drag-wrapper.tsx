import type { Point, Rect } from '@corvantile/framework/geometry';
import { useWidgetDrag } from '@corvantile/kit/drag/use-widget-drag';
import { cx } from '@corvantile/kit/theme/cx';
import { type ComponentProps, type MouseEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import styles from './frame.module.css';

export interface WidgetDragWrapperProps extends Omit<
  ComponentProps<'div'>,
  'onDrag' | 'onDragStart' | 'ref'
> {
  /** One step, in the screen's direction and pixels. The box moves only when its `style` does. */
  onDrag?: (step: Point) => unknown;
  onDragStart?: () => unknown;
  /** If it gives a promise, that must settle when `style` has every step of the drag. */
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
    () => {
      onDragStart?.();
      const { x, y } = box.current ? shiftOf(box.current) : { x: 0, y: 0 };
      if (x || y) onDrag?.({ x, y });
    },
    () => void Promise.resolve(onDragStop?.()).then(() => setEndedDrags((count) => count + 1)),
  );

  const refit = useEffectEvent(() =>
    atStoredPlace(box.current!, () => {
      const { dx, dy } = drag.restrictMoveByBounds(0, 0);
      if (!dx && !limitLift(dy)) return;
      report(dx, dy);
      onDragStop?.();
    }),
  );
  // A fast drag is limited by a place that lags behind its steps, and can end outside.
  useEffect(() => {
    if (endedDrags > 0) refit();
  }, [endedDrags]);
  // Only for another size of the game, not for another scale: the player tries one, and may take it back.
  const lastBounds = useRef(bounds);
  useEffect(() => {
    if (lastBounds.current && bounds !== lastBounds.current) refit();
    lastBounds.current = bounds;
  }, [bounds]);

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

/** Looks at the box without the transform that keeps its drawing in sight. */
function atStoredPlace<Seen>(box: HTMLElement, look: () => Seen): Seen {
  const { transform } = box.style;
  box.style.transform = 'none';
  const seen = look();
  box.style.transform = transform;
  return seen;
}

/** How far it is drawn from its stored place. A drag begins where the player sees the box. */
function shiftOf(box: HTMLElement): Point {
  const drawn = box.getBoundingClientRect();
  const stored = atStoredPlace(box, () => box.getBoundingClientRect());
  return { x: drawn.x - stored.x, y: drawn.y - stored.y };
}

function isOnScrollbar({ target, nativeEvent }: MouseEvent): boolean {
  const { scrollHeight, clientHeight, clientWidth } = target as Element;
  return scrollHeight > clientHeight && nativeEvent.offsetX >= clientWidth;
}
