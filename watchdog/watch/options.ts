import { join } from 'node:path';
import { UPDATED_ARG } from '@corvantile/installers/install-request';
import { APP_NAME, roamingFolder } from '../common/folders';

export interface WatchdogOptions {
  exe: string;
  logDir: string;
  crashDumpDir: string;
  singleInstanceLock: string;
  restartAttempt: number;
  /** Whether an installer has begun the row of starts that this one is in. */
  isByInstaller: boolean;
  runsUpdater: boolean;
  updaterIntervalMs: number;
  updaterTimeoutMs: number;
}

export function readOptions(args: readonly string[], env: NodeJS.ProcessEnv): WatchdogOptions {
  const text = (name: string) => {
    const prefix = `--${name}=`;
    const argument = args.find((candidate) => candidate.startsWith(prefix));
    return argument?.slice(prefix.length).replace(/^"|"$/g, '');
  };
  const positive = (name: string, fallback: number) => {
    const value = Number.parseInt(text(name) ?? '', 10);
    return value > 0 ? value : fallback;
  };
  const roaming = roamingFolder(env);
  const appFolder = join(roaming, text('app') ?? APP_NAME);
  return {
    exe: text('exe') ?? process.execPath,
    logDir: text('log-dir') ?? join(roaming, APP_NAME, 'logs'),
    crashDumpDir: join(appFolder, 'Crashpad'),
    singleInstanceLock: join(text('user-data') ?? appFolder, 'lockfile'),
    restartAttempt: positive('restart-attempt', 0),
    isByInstaller: args.includes(UPDATED_ARG),
    runsUpdater: env.PACKAGED?.toLowerCase() === 'true',
    updaterIntervalMs: positive('interval', 1800) * 1000,
    updaterTimeoutMs: positive('timeout', 600) * 1000,
  };
}
