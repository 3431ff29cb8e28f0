import { spawn } from 'node:child_process';
import { dirname } from 'node:path';
import { messageOf, stackOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { updaterEnvironment } from './environments';

interface UpdaterStart {
  script: string;
  args?: readonly string[];
  timeoutMs: number;
}

export interface UpdaterSchedule extends UpdaterStart {
  intervalMs: number;
}

/** Runs the updater now and then at every interval, one run at a time. */
export function scheduleUpdaterRuns(schedule: UpdaterSchedule, log: Log): void {
  let inFlight = false;
  async function checkUpdate(): Promise<void> {
    if (inFlight) return;
    inFlight = true;
    log('checkUpdate start');
    try {
      await runUpdater(schedule, log);
    } catch (error) {
      log('spawn threw:', messageOf(error), stackOf(error));
      log('updater not spawned, abort');
    } finally {
      inFlight = false;
    }
  }
  log('updating is enabled');
  void checkUpdate();
  setInterval(() => void checkUpdate(), schedule.intervalMs);
}

/** Gives the exit code; null when the run has failed or was cut short. */
export async function runUpdater(
  { script, args = [], timeoutMs }: UpdaterStart,
  log: Log,
): Promise<number | null> {
  log(`spawning updater script=${[script, ...args].join(' ')}`);
  const updater = spawn(process.execPath, [script, ...args], {
    cwd: dirname(process.execPath),
    env: updaterEnvironment(),
    detached: true,
    windowsHide: true,
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  updater.stdout.on('data', (text) => log('updater stdout:', String(text).trim()));
  updater.stderr.on('data', (text) => log('updater stderr:', String(text).trim()));
  log(`spawn returned, has pid:${updater.pid !== undefined} pid:${updater.pid}`);

  let limit: NodeJS.Timeout | undefined;
  const exitCode = await new Promise<number | null>((finish) => {
    limit = setTimeout(() => {
      log(`updater timeout: updater pid:${updater.pid} `);
      updater.kill();
      finish(null);
    }, timeoutMs);
    updater.on('close', finish);
    updater.on('error', (error) => {
      log('updater error', error.message);
      finish(null);
    });
  });
  clearTimeout(limit);
  return exitCode;
}
