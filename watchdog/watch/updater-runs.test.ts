import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, onTestFinished, test, vi } from 'vitest';
import { isPidAlive } from '../common/is-pid-alive';
import { scheduleUpdaterRuns } from './updater-runs';

test('one updater runs at a time, and one that overruns its limit makes way for the next', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const script = join(tempFolder(), 'updater.cjs');
  writeFileSync(script, 'console.log(process.pid); setInterval(() => {}, 1000)');
  const lines: string[] = [];
  let said = Promise.withResolvers<number>();
  const schedule = { script, intervalMs: 1000, timeoutMs: 2500 };
  scheduleUpdaterRuns(schedule, (line, text) => {
    lines.push(String(line));
    if (line === 'updater stdout:') said.resolve(Number(text));
  });
  const starts = () => lines.filter((line) => line === 'checkUpdate start').length;

  const first = await said.promise;
  said = Promise.withResolvers();
  await vi.advanceTimersByTimeAsync(2999);
  expect(starts()).toBe(1);
  expect(lines).toContain(`updater timeout: updater pid:${first} `);

  await vi.advanceTimersByTimeAsync(1);
  expect(starts()).toBe(2);
  process.kill(await said.promise);
  vi.useRealTimers();
  await expect.poll(() => isPidAlive(first)).toBe(false);
});
