import { setDocumentCursor } from '@corvantile/corv-shared/common/utils/dom';
import type { Point, Rect } from '@corvantile/framework/geometry';

/** A step is the old place less the new one: a box at `x` moves to `x - dx`. */
export type DragStepHandler = (dx: number, dy: number) => void;

export type DragPointer = Pick<MouseEvent, 'clientX' | 'clientY' | 'buttons'>;

export interface DragOptions {
  dragHandler?: DragStepHandler;
  startDragHandler?: DragStepHandler;
  endDragHandler?: DragStepHandler;
  dragTarget?: { readonly current: Pick<Element, 'getBoundingClientRect'> | null };
  limitedBounds?: Rect;
  /** A step of this share of the bounds is a jump of the pointer, and is ignored unless the pointer stays there. */
  limitTxRatio?: number;
  /** How far the pointer may travel in a click. */
  startDragTxLimit?: number;
}

interface Gesture {
  startPoint: Point;
  /** Where the last step that was taken ended. */
  movingPoint: Point;
  /** Where the pointer was last, after a jump too. */
  seenPoint: Point;
  isPrimaryButtonTracked: boolean;
  listeners: AbortController;
  cursorTimer: ReturnType<typeof setTimeout>;
}

const PRIMARY_BUTTON = 1;
const GRAB_CURSOR_DELAY_MS = 100;

/** Turns a press, moves and a release into one start, steps that keep the box in its bounds, and one end. */
export class WidgetDragController {
  #options: DragOptions;
  #gesture: Gesture | undefined;
  #wasDrag = false;

  constructor(options: DragOptions) {
    this.#options = options;
  }

  /** Whether the current or last gesture was a drag. Still true for the click with which a drag ends. */
  get wasDrag(): boolean {
    return this.#wasDrag;
  }

  /** A gesture in progress goes on under the new options. */
  configure(options: DragOptions): void {
    this.#options = options;
  }

  startDrag({ clientX: x, clientY: y, buttons }: DragPointer): void {
    this.cancelDrag();
    this.#wasDrag = false;
    this.#gesture = {
      startPoint: { x, y },
      movingPoint: { x, y },
      seenPoint: { x, y },
      isPrimaryButtonTracked: buttons === PRIMARY_BUTTON,
      listeners: new AbortController(),
      cursorTimer: setTimeout(() => setDocumentCursor('grab'), GRAB_CURSOR_DELAY_MS),
    };
    const { signal } = this.#gesture.listeners;
    const cancel = () => this.cancelDrag();
    document.addEventListener('mousemove', (event) => this.#onDrag(event), { signal });
    document.addEventListener('mouseup', (event) => this.#endDrag(event), { signal });
    document.addEventListener('visibilitychange', cancel, { signal });
    window.addEventListener('blur', cancel, { signal });
    window.addEventListener('pointercancel', cancel, { signal });
  }

  cancelDrag(): void {
    this.#finish(0, 0);
  }

  /** The step, shortened to keep the box inside. A box larger than the bounds keeps its right and bottom edge. */
  restrictMoveByBounds(dx: number, dy: number): { dx: number; dy: number } {
    const { limitedBounds: bounds, dragTarget } = this.#options;
    const box = bounds && dragTarget?.current?.getBoundingClientRect();
    if (!bounds || !box) return { dx, dy };
    const limit = (step: number, offset: number, overhang: number) =>
      Math.round(Math.max(Math.min(step, offset), offset + overhang));
    return {
      dx: limit(dx, box.x - bounds.x, box.width - bounds.width),
      dy: limit(dy, box.y - bounds.y, box.height - bounds.height),
    };
  }

  dispose(): void {
    this.cancelDrag();
    this.#options = {};
  }

  #onDrag(event: MouseEvent): void {
    // The button was released outside the window.
    if (this.#gesture?.isPrimaryButtonTracked && event.buttons !== PRIMARY_BUTTON) this.cancelDrag();
    else this.#stepTo(event);
  }

  #endDrag(event: MouseEvent): void {
    this.#stepTo(event);
    const last = this.#gesture?.movingPoint;
    if (last) this.#finish(last.x - event.clientX, last.y - event.clientY);
  }

  #stepTo({ clientX: x, clientY: y }: DragPointer): void {
    const gesture = this.#gesture;
    const { dragHandler, startDragHandler, startDragTxLimit = 10 } = this.#options;
    if (!gesture || !dragHandler) return;
    const [dx, dy] = [gesture.movingPoint.x - x, gesture.movingPoint.y - y];
    const isJump = this.#isFar(gesture.movingPoint, { x, y }) && this.#isFar(gesture.seenPoint, { x, y });
    gesture.seenPoint = { x, y };
    const travel = Math.max(Math.abs(gesture.startPoint.x - x), Math.abs(gesture.startPoint.y - y));
    if ((!this.#wasDrag && travel <= startDragTxLimit) || (!dx && !dy) || isJump) return;
    if (!this.#wasDrag) startDragHandler?.(0, 0);
    const step = this.restrictMoveByBounds(dx, dy);
    dragHandler(step.dx, step.dy);
    this.#wasDrag = true;
    gesture.movingPoint = { x, y };
  }

  #isFar(a: Point, b: Point): boolean {
    const { limitedBounds: bounds, limitTxRatio: ratio } = this.#options;
    if (!bounds || !ratio) return false;
    return Math.abs(a.x - b.x) >= bounds.width * ratio || Math.abs(a.y - b.y) >= bounds.height * ratio;
  }

  #finish(restX: number, restY: number): void {
    const gesture = this.#gesture;
    if (!gesture) return;
    this.#gesture = undefined;
    gesture.listeners.abort();
    clearTimeout(gesture.cursorTimer);
    setDocumentCursor('default');
    if (this.#wasDrag) this.#options.endDragHandler?.(restX, restY);
  }
}
