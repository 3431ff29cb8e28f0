/*
 * Gathers CPU time and memory for this process and for those that the running browsers report. The
 * browsers are asked first, and then memory is read for each process id, from the native calls or
 * else from `/proc`.
 */
import { readFile } from 'node:fs/promises';
import type { ProcessMemory } from '../../../system/native/native-calls.types';
import type { System } from '../../../system/system.types';
import type { ProcessMetric } from '../../app.types';
import type { Browser } from '../browser/browser';

export async function collectProcessMetrics(
  system: System,
  browsers: (Browser | undefined)[],
): Promise<ProcessMetric[]> {
  // These are microseconds: 1,500,000 of user and 500,000 of kernel time make 2 seconds.
  const { user, system: kernel } = process.cpuUsage();
  // A browser that is absent or fails to answer adds no rows, and the others are still reported.
  const answers = await Promise.all(
    browsers.map(async (browser) => browser?.root.send('SystemInfo.getProcessInfo').catch(() => undefined)),
  );
  const processInfo = answers.flatMap((answer) => answer?.processInfo ?? []);
  const processes = [{ id: process.pid, cpuTime: (user + kernel) / 1e6 }, ...processInfo];
  return Promise.all(
    processes.map(async ({ id: pid, cpuTime }) => ({
      pid,
      cpuSeconds: cpuTime,
      ...(system.native.processMemory(pid) ?? (await readLinuxMemory(pid))),
    })),
  );
}

/** Zeros for a process that has ended, and on a system without `/proc`. */
async function readLinuxMemory(pid: number): Promise<ProcessMemory> {
  const status = await readFile(`/proc/${pid}/status`, 'utf8').catch(() => '');
  // The `m` flag lets `^` match at any line, so `VmRSS:   5120 kB` gives 5120.
  const kilobytes = (name: string) => Number(new RegExp(`^${name}:\\s*(\\d+)`, 'm').exec(status)?.[1] ?? 0);
  return { workingSetKB: kilobytes('VmRSS'), privateKB: kilobytes('RssAnon') + kilobytes('VmSwap') };
}
