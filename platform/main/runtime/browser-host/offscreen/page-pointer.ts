import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import { throttle } from '@corvantile/framework/time/throttle';
import { pointerHitSource } from '@corvantile/platform-page/pointer-hit';
import type { PointerButton, PointerInput } from '../../offscreen.types';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** A player's pointer never rests, and is mostly over nothing of the page. */
const IDLE_MOVE_MS = 250;
/** Each move of a drag makes a frame. */
const DRAG_MOVE_MS = 55;
const OFF_THE_PAGE: Point = { x: -1, y: -1 };
const BUTTON_BITS = { left: 1, right: 2, middle: 4 };

/** The pointer as one page sees it. Its events go through the debugging protocol, so the page trusts them. */
export class PagePointer implements Disposable {
  readonly #session: Session;
  readonly #moveIdly = throttle(realTime, IDLE_MOVE_MS, (point: Point) => this.#move(point));
  readonly #drag = throttle(realTime, DRAG_MOVE_MS, (point: Point, button: PointerButton) =>
    this.#move(point, button),
  );
  #at = OFF_THE_PAGE;
  #isOnContent = false;
  #buttons = 0;

  constructor(session: Session) {
    this.#session = session;
  }

  /** `onUse` is called when the move may change what the page shows. */
  async hover(point: Point | undefined, zoom: number, onUse: () => void): Promise<boolean> {
    const wasOnContent = this.#isOnContent;
    const hit = point && this.#session.evaluate<boolean>(pointerHitSource(point.x / zoom, point.y / zoom));
    this.#isOnContent = (await hit?.catch(() => false)) === true;
    // A press has overtaken this move.
    if (this.#buttons !== 0) return this.#isOnContent;
    if (point && !this.#isOnContent && !wasOnContent) this.#moveIdly(point);
    else {
      dispose(this.#moveIdly);
      if (this.#move(point ?? OFF_THE_PAGE)) onUse();
    }
    return this.#isOnContent;
  }

  async input(input: PointerInput): Promise<void> {
    const { x, y } = input;
    if (input.type === 'drag') return this.#drag({ x, y }, input.button);
    this[Symbol.dispose]();
    this.#move({ x, y }, input.type === 'up' ? input.button : undefined);
    await this.#session.send('Input.dispatchMouseEvent', { x, y, ...this.#eventOf(input) }).catch(() => {});
  }

  /** Drops the moves that still wait. */
  [Symbol.dispose](): void {
    dispose(this.#moveIdly);
    dispose(this.#drag);
  }

  #eventOf(input: PointerInput) {
    if (input.type === 'wheel') return { type: 'mouseWheel', deltaX: 0, deltaY: input.deltaY } as const;
    const { type, button } = input;
    if (type === 'down') this.#buttons |= BUTTON_BITS[button];
    else this.#buttons &= ~BUTTON_BITS[button];
    const name = type === 'down' ? 'mousePressed' : 'mouseReleased';
    return { type: name, button, buttons: this.#buttons, clickCount: 1 } as const;
  }

  #move({ x, y }: Point, button?: PointerButton): boolean {
    if (x === this.#at.x && y === this.#at.y) return false;
    this.#at = { x, y };
    this.#session.post('Input.dispatchMouseEvent', {
      type: 'mouseMoved',
      x,
      y,
      button,
      buttons: this.#buttons,
    });
    return true;
  }
}
