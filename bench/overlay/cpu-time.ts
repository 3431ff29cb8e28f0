import { readdirSync, readFileSync } from 'node:fs';

/** Nanoseconds that each thread of these processes has run. Linux only. */
function threadTimes(pids: number[]): Map<string, number> {
  const times = new Map<string, number>();
  for (const pid of pids) {
    try {
      for (const thread of readdirSync(`/proc/${pid}/task`))
        times.set(thread, parseInt(readFileSync(`/proc/${pid}/task/${thread}/schedstat`, 'utf8')));
    } catch {
      // It has ended meanwhile.
    }
  }
  return times;
}

export interface Cost {
  cpuMs: number;
  elapsedMs: number;
  cores: number;
}

/** What these processes spend while the work lasts. */
export async function costOf(pids: () => number[], work: () => Promise<unknown>): Promise<Cost> {
  const before = threadTimes(pids());
  const startedAt = performance.now();
  await work();
  const elapsedMs = performance.now() - startedAt;
  let cpuMs = 0;
  for (const [thread, time] of threadTimes(pids())) cpuMs += (time - (before.get(thread) ?? 0)) / 1e6;
  return { cpuMs, elapsedMs, cores: cpuMs / elapsedMs };
}
