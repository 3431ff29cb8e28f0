import { isOverlayWindow } from '@corvantile/corv-shared/common/utils/overlay';
import type { Rect } from '@corvantile/framework/geometry';
import { type MouseEvent, type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { type DragPointer, type DragStepHandler, WidgetDragController } from './drag-controller';

/** Over a game the pointer may leave the window on one side and come back on another. */
const OVERLAY_JUMP_RATIO = 0.4;

/**
 * Binds a drag controller to a box. Bounds and callbacks may change during a drag, which goes on: live data draws
 * a widget anew every second. The functions that it answers never change.
 */
export function useWidgetDrag(
  dragTarget: RefObject<Element | null>,
  bounds: Partial<Rect> | null | undefined,
  dragHandler: DragStepHandler,
  startDragHandler?: DragStepHandler,
  endDragHandler?: DragStepHandler,
) {
  const [{ controller, binding }] = useState(createBinding);
  useLayoutEffect(() => {
    controller.configure({
      dragTarget,
      limitedBounds: isWholeRect(bounds) ? bounds : undefined,
      limitTxRatio: isOverlayWindow() ? OVERLAY_JUMP_RATIO : undefined,
      dragHandler,
      startDragHandler,
      endDragHandler,
    });
  });
  useEffect(() => () => controller.cancelDrag(), [controller]);
  return binding;
}

function createBinding() {
  const controller = new WidgetDragController({});
  let isClickPending = false;
  const binding = {
    startDragHandler: (press: DragPointer) => {
      isClickPending = true;
      controller.startDrag(press);
    },
    getWasDrag: () => controller.wasDrag,
    restrictMoveByBounds: (dx: number, dy: number) => controller.restrictMoveByBounds(dx, dy),
    /** For the box's `onClickCapture`: the release that ends a drag presses no control. */
    swallowDragClick: (click: MouseEvent) => {
      if (isClickPending && controller.wasDrag) {
        click.stopPropagation();
        click.preventDefault();
      }
      isClickPending = false;
    },
  };
  return { controller, binding };
}

function isWholeRect(bounds: Partial<Rect> | null | undefined): bounds is Rect {
  return [bounds?.x, bounds?.y, bounds?.width, bounds?.height].every((side) => typeof side === 'number');
}
