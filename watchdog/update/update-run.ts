import type { Log } from '../common/line-log';
import type { UpdaterFiles } from './files';

/** What a run of the updater asks of the computer. */
export interface Computer {
  isGameRunning(): boolean;
  /** Whether the app holds its lock, and not only because its last process is on its way out. */
  isAppRunning(): Promise<boolean>;
  /** Whether a process is still the one that was started from this file. */
  isRunning(pid: number, path: string): boolean;
  /** Gives the id of its process, which outlives this one. */
  startInstaller(path: string): Promise<number>;
}

export interface UpdateRun {
  files: UpdaterFiles;
  env: NodeJS.ProcessEnv;
  log: Log;
  computer: Computer;
  requestTimeoutMs?: number;
  /**
   * Which releases it prepares: besides newer ones, for an app that fails at every start also an older one or another
   * installer of its own version, since its maker may have taken it back or replaced it. An app that can't load takes
   * any.
   */
  wanted?: 'newer' | 'other' | 'any';
  /** Leaves alone what was of no use a while ago. A player who asks wants it tried again. */
  isPatient?: boolean;
}
