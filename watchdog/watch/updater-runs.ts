import { spawn } from 'node:child_process';
import { dirname } from 'node:path';
import { messageOf, stackOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { updaterEnvironment } from './environments';

export interface UpdaterSchedule {
  script: string;
  intervalMs: number;
  timeoutMs: number;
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

async function runUpdater({ script, timeoutMs }: UpdaterSchedule, log: Log): Promise<void> {
  log(`spawning updater script=${script}`);
  const updater = spawn(process.execPath, [script], {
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
  await new Promise<void>((finish) => {
    limit = setTimeout(() => {
      log(`updater timeout: updater pid:${updater.pid} `);
      updater.kill();
      finish();
    }, timeoutMs);
    updater.on('close', () => finish());
    updater.on('error', (error) => {
      log('updater error', error.message);
      finish();
    });
  });
  clearTimeout(limit);
}
