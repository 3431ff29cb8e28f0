import { globSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { Story } from '../e2e/harness/story';

/** The main process's share of one core during the wait. */
export async function costOf<Result>(story: Story, wait: () => Promise<Result>) {
  const cpuMs = () => story.desk.call<number>('app.cpuMs');
  const [cpuBefore, startedAt] = [await cpuMs(), performance.now()];
  const result = await wait();
  const seconds = (performance.now() - startedAt) / 1000;
  return { result, seconds, load: ((await cpuMs()) - cpuBefore) / 10 / seconds };
}

/** During the work: the main process's longest block of its event loop, and its longest stretch of processor time. */
export async function blocksOf(story: Story, work: () => Promise<unknown>) {
  await story.desk.call('app.watchEventLoop');
  const startedAt = performance.now();
  await work();
  return {
    elapsedMs: performance.now() - startedAt,
    longestBlock: await story.desk.call<number>('app.longestBlockMs'),
    longestWork: await story.desk.call<number>('app.longestWorkMs'),
  };
}

export function logBytesOf(story: Story): number {
  return globSync(join(story.userData, 'logs', '*.log')).reduce((sum, file) => sum + statSync(file).size, 0);
}
