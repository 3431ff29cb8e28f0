/*
 * Feeds the sieve a list of reports on a manual clock, and compares the x values that pass at once
 * with those that pass later. Here x alone decides the place: something is drawn from 100 on, and
 * below that lies the bare game.
 */
import { expect, test } from 'vitest';
import { ManualClock } from '../../../clock/manual-clock';
import type { PointerReport } from '../../presenter.types';
import { pointerSieve } from './pointer-sieve';

const move = (x: number): PointerReport => ({ type: 'move', x, y: 0, isButtonHeld: false });
const button = (type: 'down' | 'up', x: number): PointerReport => ({
  type,
  x,
  y: 0,
  surfaceId: 1,
  button: 'left',
});

test.each([
  ['over the bare game: the first at once and the last later', [1, 2, 3].map(move), [1], [3]],
  [
    'onto a widget and off it: at once, and no older one after',
    [1, 2, 100, 101, 3].map(move),
    [1, 100, 101, 3],
    [],
  ],
  [
    'in a drag: all, until its release',
    [button('down', 100), move(1), move(2), button('up', 3), move(4), move(5)],
    [100, 1, 2, 3, 4],
    [5],
  ],
])('moves pass %s', async (_case, reports, atOnce, later) => {
  const clock = new ManualClock();
  const passed: number[] = [];
  const sieve = pointerSieve(
    clock,
    ({ x }) => x >= 100,
    ({ x }) => passed.push(x),
  );
  reports.forEach(sieve);
  // Taking the values out leaves the list empty, so the last check sees only what the clock lets
  // through.
  expect(passed.splice(0)).toEqual(atOnce);
  await clock.advance(1000);
  expect(passed).toEqual(later);
});
