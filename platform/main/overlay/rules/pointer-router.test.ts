/*
 * Feeds pointer reports to a router over one stub overlay and records which inputs its page gets,
 * in order.
 */
import { expect, test } from 'vitest';
import type { PointerReport } from '../presenter.types';
import type { PlacedOverlay } from './placed-overlay';
import { PointerRouter } from './pointer-router';

test('a release that a move has told already reaches the page once', () => {
  const inputs: string[] = [];
  const view = { hover: async () => true, input: async ({ type }: { type: string }) => inputs.push(type) };
  const overlay = {
    id: 1,
    isOnScreen: true,
    overlayOptions: { passthrough: 'noPassThrough' },
    covers: () => true,
    toOwnPoint: ({ x, y }: { x: number; y: number }) => ({ x, y }),
    window: { view },
  } as unknown as PlacedOverlay;
  const router = new PointerRouter(
    () => [overlay],
    () => {},
  );
  const use = (type: 'down' | 'up'): PointerReport => ({ type, x: 5, y: 5, surfaceId: 1, button: 'left' });
  const move = (isButtonHeld: boolean): PointerReport => ({ type: 'move', x: 9, y: 9, isButtonHeld });

  // `move(false)` ends the press, so the router sends the `up` itself and remembers the button.
  // The reported `up` that follows is dropped and clears that memory, which lets the second
  // click's `up` through.
  for (const report of [use('down'), move(true), move(false), use('up'), use('down'), use('up')])
    router.take(report);
  expect(inputs).toEqual(['down', 'drag', 'up', 'down', 'up']);
});
