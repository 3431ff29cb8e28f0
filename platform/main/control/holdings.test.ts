import { EventEmitter } from 'node:events';
import { Emitter } from '@corvantile/framework/emitter';
import { expect, test } from 'vitest';
import { SystemClock } from '../clock/system-clock';
import { measureHoldings } from './holdings';

test('what is kept is counted, and what is let go is not', { timeout: 120_000 }, async () => {
  const before = await measureHoldings();
  const kept = Array.from({ length: 100 }, () => {
    const [ours, nodes, clock] = [new Emitter<{ rung: [] }>(), new EventEmitter(), new SystemClock()];
    ours.on('rung', () => {});
    nodes.on('rung', () => {});
    // With the system timer behind it, that makes two.
    const timer = clock.every(3_600_000, () => {});
    return { ours, nodes, clock, timer, ballast: Array<number>(25_000).fill(0.5) };
  });
  const grownByEach = async () => {
    const now = await measureHoldings();
    const each = (key: keyof typeof now, unit = 1) =>
      Math.abs(Math.round((now[key] - before[key]) / unit / 100));
    return [each('listeners'), each('timers'), each('heapBytes', 200_000)];
  };
  expect(await grownByEach()).toEqual([2, 2, 1]);

  kept.splice(0).forEach(({ timer, clock }) => {
    timer[Symbol.dispose]();
    clock.jump(0);
  });
  expect(await grownByEach()).toEqual([0, 0, 0]);
});
