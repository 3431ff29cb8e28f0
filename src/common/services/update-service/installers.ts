import { chmod, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Logger } from '@corvantile/framework/log-levels';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import type { App } from '@corvantile/platform/runtime/app.types';
import type { RunningProgram } from '@corvantile/platform/system/programs/programs.types';
import type { System } from '@corvantile/platform/system/system.types';
import { writeFileAtomic } from '../../core/files/atomic-write';

/** An installer that takes longer hangs, and must not keep the player from the app for ever. */
const WORK_LIMIT_MS = 5 * 60_000;

export interface InstallerContext {
  readonly app: Pick<App, 'paths'>;
  readonly system: System;
  readonly clock: Clock;
  readonly log: Logger;
}

/** The installer that was started last, silently or by the player. */
interface StartedInstaller {
  path: string;
  startedAt: number;
  pid: number;
}

const noteFile = ({ app }: InstallerContext) => join(app.paths.userData, 'started-installer.json');

/** Starts an installer that outlives the app. The app's next start learns of it. */
export async function startInstaller(
  path: string,
  args: readonly string[],
  context: InstallerContext,
  visible = false,
): Promise<RunningProgram> {
  const { system, clock, log } = context;
  // Only Windows runs a downloaded file as it is.
  if (system.platform !== 'win32') await chmod(path, 0o755).catch(log.error);
  const startedAt = clock.now();
  const installer = system.programs.start(path, args, { detached: true, visible });
  const { pid } = installer;
  if (pid !== undefined) {
    const note: StartedInstaller = { path, startedAt, pid };
    await writeFileAtomic(clock, noteFile(context), JSON.stringify(note)).catch((error) =>
      log.error(`unable to note installer ${pid}`, error),
    );
  }
  return installer;
}

export async function isInstallerAtWork(context: InstallerContext): Promise<boolean> {
  const text = readFile(noteFile(context), 'utf8');
  const note = (await text.then(parseJson).catch(() => null)) as StartedInstaller | null;
  if (!note) return false;
  const { path, startedAt, pid } = note;
  const age = context.clock.now() - startedAt;
  // After the clock was set back, the time would not run out.
  const isInTime = age >= 0 && age < WORK_LIMIT_MS;
  return isInTime && context.system.programs.isRunning(pid, path);
}
