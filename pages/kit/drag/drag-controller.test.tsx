/*
 * Plays mouse gestures on the document against a drag controller and compares the log of its
 * callbacks with the expected one. `press` builds the controller and starts the gesture, `move`
 * and `release` continue it, and the table lists the calls that must result. Steps are old place
 * less new, so a move to the right logs a negative number.
 */
import { fireEvent } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WidgetDragController } from './drag-controller';

/** A box of 100 × 100, 5 px from the left edge of bounds of 1000 × 500, pressed at 50, 50. */
function press() {
  const calls: string[] = [];
  const box = new DOMRect(5, 200, 100, 100);
  const controller = new WidgetDragController({
    dragTarget: { current: { getBoundingClientRect: () => box } },
    limitedBounds: { x: 0, y: 0, width: 1000, height: 500 },
    limitTxRatio: 0.4,
    startDragHandler: () => calls.push('start'),
    endDragHandler: (dx, dy) => calls.push(`end ${dx} ${dy}`),
    dragHandler(dx, dy) {
      calls.push(`${dx} ${dy}`);
      // Moves the box as a real handler would, because the controller measures it anew for the
      // next step's limits.
      Object.assign(box, { x: box.x - dx, y: box.y - dy });
    },
  });
  // The controller listens on the document, so a gesture left open would hear the events of the
  // next test.
  onTestFinished(() => controller.dispose());
  controller.startDrag({ clientX: 50, clientY: 50, buttons: 1 });
  return { controller, calls };
}

const move = (clientX: number, clientY = 50, buttons = 1) =>
  fireEvent.mouseMove(document, { clientX, clientY, buttons });
const release = (clientX: number, clientY = 50) => fireEvent.mouseUp(document, { clientX, clientY });

// At a ratio of 0.4 a jump starts at 400 px across or 200 px down. From 70 to 470 is exactly 400
// and is skipped, so 80 counts from 70 and gives -10; the release at 900 is a jump again and
// leaves 80 - 900 = -820 for the end. At the edge, a box at y 390 may sink only to 500 - 100 =
// 400, so a pointer step of -60 becomes -10.
test.each<[string, () => unknown, string[]]>([
  ['10 px are a click', () => [move(60), release(60)], []],
  [
    '11 px are a drag, of the whole way',
    () => [move(55), move(61), release(61)],
    ['start', '-11 0', 'end 0 0'],
  ],
  [
    'the box stops at an edge',
    () => [move(30, 240), move(30, 300), release(30, 300)],
    ['start', '5 -190', '0 -10', 'end 0 0'],
  ],
  [
    'a jump is ignored',
    () => [move(70), move(470), move(80), release(900)],
    ['start', '-20 0', '-10 0', 'end -820 0'],
  ],
  [
    'a quick hand takes the box along',
    () => [move(500), move(510), release(510)],
    ['start', '-460 0', 'end 0 0'],
  ],
  [
    'a release outside the window ends it',
    () => [move(70), move(90, 50, 0), move(99)],
    ['start', '-20 0', 'end 0 0'],
  ],
  [
    'a lost focus ends it',
    () => [move(70), fireEvent.blur(window), release(99)],
    ['start', '-20 0', 'end 0 0'],
  ],
])('%s', (_name, gesture, expected) => {
  const { controller, calls } = press();
  gesture();
  expect(calls).toEqual(expected);
  // Must hold after the release as well, since the click that follows a drag is told apart by it.
  expect(controller.wasDrag).toBe(expected.length > 0);
});

test('a held button shows the grab cursor until it is released', () => {
  // Comes before `press`, which sets the cursor timer; a real timer wouldn't move with
  // `advanceTimersByTime`.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  press();
  vi.advanceTimersByTime(100);
  expect(document.body.style.cursor).toBe('grab');
  release(50);
  expect(document.body.style.cursor).toBe('default');
});
