import { readFileSync, writeFileSync } from 'node:fs';

/** In the user-data folder: the installer that was started last, silently or by the player. */
export const STARTED_INSTALLER_FILE_NAME = 'started-installer.json';

/** An installer that takes longer hangs, and must not keep the player from the app for ever. */
const WORK_LIMIT_MS = 5 * 60_000;

interface StartedInstaller {
  path: string;
  startedAt: number;
  pid: number;
}

export function noteStartedInstaller(file: string, note: StartedInstaller): void {
  writeFileSync(file, JSON.stringify(note));
}

/** `isRunning` tells whether a process is still the one that was started from this file. */
export function isInstallerAtWork(
  file: string,
  now: number,
  isRunning: (pid: number, path: string) => boolean,
): boolean {
  try {
    const { path, startedAt, pid } = JSON.parse(readFileSync(file, 'utf8')) as StartedInstaller;
    const age = now - startedAt;
    // After the clock was set back, the time would not run out.
    return age >= 0 && age < WORK_LIMIT_MS && isRunning(pid, path);
  } catch {
    return false;
  }
}
