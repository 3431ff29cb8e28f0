import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { dirname, join } from 'node:path';
import { isSea } from 'node:sea';
import { ignoringFailure } from '../common/failures';
import { isPidAlive } from '../common/is-pid-alive';
import type { Log } from '../common/line-log';
import { pollUntil } from '../common/poll-until';
import { system32 } from '../common/system32';
import { appEnvironment } from './environments';
import { holdExitStatus, isCrash } from './exit-status';
import { waitForSingleInstanceLock } from './single-instance-lock';
import type { SupervisedApp } from './supervisor';

const KILL_TOOL_TIMEOUT = 10_000;

/** A killed process takes a moment to go; without this wait the restart would lose a whole check. */
const PROCESS_END = { intervalMs: 25, timeoutMs: 2000 };

export interface MainProcessFacts {
  pid: number;
  singleInstanceLock: string;
  /** The folder of the watchdog's own script. */
  scriptFolder: string;
  /** What every start in a row has in common. */
  args?: readonly string[];
}

export function mainProcess(facts: MainProcessFacts, log: Log): Omit<SupervisedApp, 'replace'> {
  const isAlive = () => isPidAlive(facts.pid);
  const exitStatus = tryToHoldExitStatus(facts.pid, log);
  return {
    isAlive,
    async hasCrashed() {
      await pollUntil(() => exitStatus() !== undefined, PROCESS_END);
      const status = exitStatus();
      log(
        `main process ended with ${status === undefined ? 'an unknown status' : `0x${status.toString(16)}`}`,
      );
      return status !== undefined && isCrash(status);
    },
    async kill() {
      await killAlone(facts.pid);
      await pollUntil(() => !isAlive(), PROCESS_END);
    },
    async restart(attempt) {
      await waitForSingleInstanceLock(facts.singleInstanceLock, log);
      log(`spawn main process ${process.execPath} restart attempt:${attempt}`);
      await startApp(facts.scriptFolder, [`--restart-attempt=${attempt}`, ...(facts.args ?? [])]);
    },
  };
}

/** Without the exit status, a crash that leaves no dump passes for a kill. */
function tryToHoldExitStatus(pid: number, log: Log): ReturnType<typeof holdExitStatus> {
  try {
    return holdExitStatus(pid);
  } catch (error) {
    log('the exit status will stay unknown', error);
    return () => undefined;
  }
}

/** Not its tree: the watchdog is one of its children. */
async function killAlone(pid: number): Promise<void> {
  if (process.platform !== 'win32') {
    ignoringFailure(() => process.kill(pid, 'SIGKILL'));
    return;
  }
  const tool = spawn(system32('taskkill.exe'), ['/PID', String(pid), '/F'], {
    detached: true,
    windowsHide: true,
    stdio: 'ignore',
    timeout: KILL_TOOL_TIMEOUT,
  });
  await new Promise((resolve) => tool.on('exit', resolve).on('error', resolve));
}

async function startApp(scriptFolder: string, args: readonly string[]): Promise<void> {
  // In a development run the executable is a plain Node, which has to be told what to run.
  const entry = isSea() ? [] : [join(scriptFolder, '..', 'bootstrap.js')];
  const app = spawn(process.execPath, [...entry, ...args], {
    cwd: dirname(process.execPath),
    env: appEnvironment(),
    detached: true,
    windowsHide: true,
    stdio: 'ignore',
  });
  await once(app, 'spawn');
  app.unref();
}
