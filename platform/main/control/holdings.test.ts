/*
 * Creates a thousand of each kind of holding, measures the process before, during and after, and
 * compares the growth per item.
 */
import { EventEmitter } from 'node:events';
import { Emitter } from '@corvantile/framework/emitter';
import { expect, test } from 'vitest';
import { SystemClock } from '../clock/system-clock';
import { measureHoldings } from './holdings';

// So many that whatever else comes and goes in this process does not show.
const COUNT = 1000;

test('what is kept is counted by its kind, and what is let go is not', async () => {
  const before = await measureHoldings();
  const kept = Array.from({ length: COUNT }, () => {
    const [ours, nodes, clock] = [new Emitter<{ rung: [] }>(), new EventEmitter(), new SystemClock()];
    ours.on('rung', () => {});
    nodes.on('rung', () => {});
    const timer = clock.every(3_600_000, () => 1);
    // 12,500 numbers of 8 bytes each make 100,000 bytes, the unit by which heap growth is divided
    // below, so each item should add 1.
    return { ours, nodes, clock, timer, ballast: Array<number>(12_500).fill(0.5) };
  });
  const grownByEach = async () => {
    const now = await measureHoldings();
    // Rounding hides stray changes of fewer than 500. `Math.abs` turns a rounded -0 into 0,
    // because `toEqual` tells the two apart.
    const perItem = (more: number) => Math.abs(Math.round(more / COUNT));
    const grown = (name: 'listeners' | 'timers') =>
      Object.entries(now[name]).filter(([kind, count]) => perItem(count - (before[name][kind] ?? 0)) === 1);
    return [
      ...[...grown('listeners'), ...grown('timers')].map(([kind]) => kind),
      perItem((now.heapBytes - before.heapBytes) / 100_000),
    ];
  };
  expect(await grownByEach()).toEqual([
    'Emitter',
    'EventEmitter',
    '3600000 ms: () => 1',
    // The clock's own.
    "Node's: () => this.fireDue()",
    1,
  ]);

  // `splice` empties `kept`, so nothing here holds the items any longer. Disposing only removes a
  // timer from its clock's list; `jump(0)` makes the clock look again and clear its Node timeout.
  kept.splice(0).forEach(({ timer, clock }) => {
    timer[Symbol.dispose]();
    clock.jump(0);
  });
  expect(await grownByEach()).toEqual([0]);
});
