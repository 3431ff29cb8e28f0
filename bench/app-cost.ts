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

export function logBytesOf(story: Story): number {
  return globSync(join(story.userData, 'logs', '*.log')).reduce((sum, file) => sum + statSync(file).size, 0);
}
