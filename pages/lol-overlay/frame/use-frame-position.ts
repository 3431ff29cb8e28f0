/*
 * Works out where a widget's box stands at each drawing: the dragged place if there is one, else
 * the layout's, kept inside the bounds. A drag starts from the drawn place, adds up its steps, and
 * hands the last place to the caller when it stops.
 */
import type { Point, Size } from '@corvantile/framework/geometry';
import { useWidgetDrag } from '@corvantile/kit/drag/use-widget-drag';
import { type RefObject, useRef, useState } from 'react';
import { clampToBounds, type WidgetLayout } from './layout';

interface Options {
  box: RefObject<HTMLElement | null>;
  layout: WidgetLayout;
  bounds: Size;
  savedPosition?: Point;
  onDragStop?(position: Point): void;
}

/** A frame follows its layout until the player drags it. That place holds until another is saved. */
export function useFramePosition({ box, layout, bounds, savedPosition, onDragStop }: Options) {
  const [dragged, setDragged] = useState<Point>();
  const [isDragging, setIsDragging] = useState(false);
  const [lastSaved, setLastSaved] = useState(savedPosition);
  // Compared by value, since a caller may make a new point at each drawing.
  if (savedPosition?.x !== lastSaved?.x || savedPosition?.y !== lastSaved?.y) {
    setLastSaved(savedPosition);
    // A drag under way outranks a newly saved place.
    if (savedPosition && !isDragging) setDragged(undefined);
  }

  const keepInside = (point: Point) => clampToBounds(point, layout.finalDimensions, bounds);
  const position = keepInside(dragged ?? layout.position);
  // Several steps may come before the next drawing.
  const latest = useRef(position);
  const drag = useWidgetDrag(
    box,
    { x: 0, y: 0, ...bounds },
    (dx, dy) => {
      // Steps count backwards: a dx of -10 moves the box 10 to the right.
      latest.current = keepInside({ x: latest.current.x - dx, y: latest.current.y - dy });
      setDragged(latest.current);
    },
    () => {
      latest.current = position;
      setIsDragging(true);
    },
    () => {
      setIsDragging(false);
      onDragStop?.(latest.current);
    },
  );
  return { position, ...drag };
}
