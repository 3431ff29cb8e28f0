import type { Point } from '@corvantile/framework/geometry';
import { highWord, pointOf } from '../../../system/native/own-windows';
import type { PointerButton, PointerReport, Surface } from '../../presenter.types';
import type { LayeredWindow } from './layered-windows';
import { presenterCalls } from './presenter-calls';

const WM_MOUSEWHEEL = 0x20a;
/** For each button, Windows numbers its press, its release and the second press of a double click. */
const [FIRST_BUTTON_MESSAGE, MESSAGES_PER_BUTTON] = [0x201, 3];
const BUTTONS: readonly PointerButton[] = ['left', 'right', 'middle'];
const BUTTON_KEY_CODES = [1, 2, 4];
const PIXELS_PER_WHEEL_UNIT = 100 / 120;

/** Buttons and wheel come as messages. Moves are polled, since a window hears nothing of those that fall through it. */
export class Pointer {
  readonly #calls = presenterCalls();
  readonly #report: (report: PointerReport) => void;
  /** The buttons whose press a surface has taken, with its id. */
  readonly #pressed = new Map<PointerButton, number>();
  #last: (Point & { isButtonHeld: boolean }) | undefined;
  #pollsWithoutButton = 0;

  constructor(report: (report: PointerReport) => void) {
    this.#report = report;
  }

  static hears(message: number): boolean {
    return message >= FIRST_BUTTON_MESSAGE && message <= WM_MOUSEWHEEL;
  }

  onMessage({ window, surface }: LayeredWindow, message: number, wParam: number, lParam: number): void {
    const { x, y } = pointOf(lParam);
    if (message === WM_MOUSEWHEEL) {
      const deltaY = -highWord(wParam) * PIXELS_PER_WHEEL_UNIT;
      return this.#report({ type: 'wheel', surfaceId: surface.id, deltaY, x, y });
    }
    const onScreen = { x: surface.bounds.x + x, y: surface.bounds.y + y };
    const number = message - FIRST_BUTTON_MESSAGE;
    const button = BUTTONS[Math.floor(number / MESSAGES_PER_BUTTON)]!;
    this.#release(button, onScreen);
    if (number % MESSAGES_PER_BUTTON === 1) return;
    this.#pressed.set(button, surface.id);
    this.#pollsWithoutButton = 0;
    this.#calls.SetCapture(window);
    this.#report({ type: 'down', surfaceId: surface.id, button, ...onScreen });
  }

  poll(): void {
    const place = this.#place();
    const last = this.#last;
    const hasMoved = place.x !== last?.x || place.y !== last.y;
    if (!hasMoved && !last.isButtonHeld && this.#pressed.size === 0) return;
    const isButtonHeld = BUTTON_KEY_CODES.some((code) => this.#calls.GetAsyncKeyState(code) < 0);
    // Windows need not send the release to a window that is not in front. It has one more poll's time to do so.
    if (!isButtonHeld && ++this.#pollsWithoutButton > 1) this.letGoUnlessOn([]);
    if (!hasMoved && isButtonHeld === last.isButtonHeld) return;
    this.#last = { ...place, isButtonHeld };
    this.#report({ type: 'move', ...this.#last });
  }

  /** The next poll reports the pointer, moved or not. */
  forgetPlace(): void {
    this.#last = undefined;
  }

  /** Ends every drag that did not begin on one of these surfaces. */
  letGoUnlessOn(surfaces: Surface[]): void {
    for (const [button, surfaceId] of this.#pressed) {
      if (!surfaces.some(({ id }) => id === surfaceId)) this.#release(button, this.#place());
    }
  }

  #release(button: PointerButton, place: Point): void {
    const surfaceId = this.#pressed.get(button);
    if (surfaceId === undefined) return;
    this.#pressed.delete(button);
    if (this.#pressed.size === 0) this.#calls.ReleaseCapture();
    this.#report({ type: 'up', surfaceId, button, ...place });
  }

  #place(): Point {
    const point = new Int32Array(2);
    this.#calls.GetCursorPos(point);
    return { x: point[0]!, y: point[1]! };
  }
}
