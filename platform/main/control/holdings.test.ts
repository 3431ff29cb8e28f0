import { EventEmitter } from 'node:events';
import { Emitter } from '@corvantile/framework/emitter';
import { expect, test } from 'vitest';
import { SystemClock } from '../clock/system-clock';
import { measureHoldings } from './holdings';

// So many that whatever else comes and goes in this process does not show.
const COUNT = 1000;

test('what is kept is counted, and what is let go is not', async () => {
  const before = await measureHoldings();
  const kept = Array.from({ length: COUNT }, () => {
    const [ours, nodes, clock] = [new Emitter<{ rung: [] }>(), new EventEmitter(), new SystemClock()];
    ours.on('rung', () => {});
    nodes.on('rung', () => {});
    // With the system timer behind it, that makes two.
    const timer = clock.every(3_600_000, () => {});
    return { ours, nodes, clock, timer, ballast: Array<number>(12_500).fill(0.5) };
  });
  const grownByEach = async () => {
    const now = await measureHoldings();
    const each = (key: keyof typeof now, unit = 1) =>
      Math.abs(Math.round((now[key] - before[key]) / unit / COUNT));
    return [each('listeners'), each('timers'), each('heapBytes', 100_000)];
  };
  expect(await grownByEach()).toEqual([2, 2, 1]);

  kept.splice(0).forEach(({ timer, clock }) => {
    timer[Symbol.dispose]();
    clock.jump(0);
  });
  expect(await grownByEach()).toEqual([0, 0, 0]);
});
