import { type ChildProcess, spawn, type SpawnOptions } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { Socket } from 'node:net';
import { win32 } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { decodeConsoleText } from '../native/console-text';
import { killProcessTree } from '../native/kill-process-tree';
import { describeProcess } from '../native/process-list';
import { ProgramError } from './program-error';
import type {
  ProgramEnd,
  ProgramOptions,
  ProgramOutput,
  Programs,
  RunningProgram,
  RunOptions,
  StartOptions,
} from './programs.types';
import { SCRIPT_MODE_ENV } from './script-mode';

/** How long to wait for what a program has written just before its end. */
const LAST_OUTPUT_MS = 500;

export const childPrograms: Programs = {
  run,
  start,
  startScript: (script, args, options) =>
    start(process.execPath, [script, ...args], {
      ...options,
      env: { ...options?.env, ...SCRIPT_MODE_ENV },
    }),
  isRunning,
  killTree,
};

async function run(file: string, args: readonly string[], options: RunOptions): Promise<ProgramOutput> {
  const { child, ended } = launch(file, args, options, {
    stdio: ['ignore', 'pipe', 'pipe'],
    signal: options.signal,
    killSignal: 'SIGKILL',
  });
  const stdout = collect(child?.stdout, options);
  const stderr = collect(child?.stderr, options);
  let timedOut = false;
  const limit = setTimeout(() => {
    timedOut = true;
    child?.kill('SIGKILL');
  }, options.timeoutMs);
  const end = await ended;
  clearTimeout(limit);
  const output = { stdout: stdout(), stderr: stderr() };
  if (end.exitCode !== 0) throw new ProgramError(file, { ...end, ...output, timedOut });
  return output;
}

function start(file: string, args: readonly string[], options: StartOptions = {}): RunningProgram {
  const { detached = false, input, onLine } = options;
  const { child, ended } = launch(file, args, options, {
    detached,
    stdio: [input ? 'pipe' : 'ignore', onLine ? 'pipe' : 'ignore', 'ignore'],
  });
  // A broken pipe only says that the program has gone, which `ended` tells as well.
  child?.stdin?.on('error', () => {});
  if (onLine && child?.stdout) {
    createInterface({ input: child.stdout, crlfDelay: Infinity }).on('line', onLine);
  }
  if (detached && child) release(child);

  const kill = () => void child?.kill();
  return {
    pid: child?.pid,
    started: Promise.resolve(child?.pid !== undefined),
    ended,
    write: (data) => void child?.stdin?.write(data),
    kill,
    [Symbol.dispose]: kill,
  };
}

function isRunning(pid: number, file = ''): boolean {
  // The id 0 would mean ourselves.
  if (!(pid > 0)) return false;
  try {
    process.kill(pid, 0);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EPERM') return false;
  }
  if (process.platform === 'win32') return isProgramOf(pid, file);
  if (process.platform !== 'linux') return true;
  try {
    const commandLine = readFileSync(`/proc/${pid}/cmdline`, 'utf8');
    // Where nobody clears up after a program, as in a container, its id outlives it.
    return commandLine !== '' && commandLine.includes(file);
  } catch {
    return false;
  }
}

/** By name alone, since Windows has several ways to write a folder. */
function isProgramOf(pid: number, file: string): boolean {
  const nameOf = (path: string) => win32.basename(path).toLowerCase();
  return file === '' || nameOf(describeProcess(pid).fullPath) === nameOf(file);
}

function killTree(pid: number): void {
  if (process.platform === 'win32') {
    killProcessTree(pid);
    return;
  }
  try {
    process.kill(-pid, 'SIGKILL');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ESRCH') throw error;
  }
}

/** Node throws some start failures and emits others; here both come out of `ended`. */
function launch(
  file: string,
  args: readonly string[],
  { cwd, env, visible }: ProgramOptions,
  manner: SpawnOptions,
): { child?: ChildProcess; ended: Promise<ProgramEnd> } {
  try {
    const settings = { ...manner, cwd, env: { ...process.env, ...env }, windowsHide: !visible };
    const child = startOrRetry(() => spawn(locate(file), args, settings));
    const ended = new Promise<ProgramEnd>((resolve) => {
      child.on('error', (error) => resolve({ exitCode: null, error }));
      child.on('exit', () => closeOutputSoon(child));
      child.on('close', (exitCode) => resolve({ exitCode }));
    });
    return { child, ended };
  } catch (error) {
    return { ended: Promise.resolve({ exitCode: null, error: error as Error }) };
  }
}

/** Some PCs have lost Windows' own folders from their search path. */
function locate(file: string): string {
  if (process.platform !== 'win32' || win32.dirname(file) !== '.') return file;
  const windows = process.env.SystemRoot ?? 'C:\\Windows';
  const name = win32.extname(file) ? file : `${file}.exe`;
  const folders = ['System32', '.', 'System32\\WindowsPowerShell\\v1.0'];
  return (
    folders.map((folder) => win32.join(windows, folder, name)).find((place) => existsSync(place)) ?? file
  );
}

/** A descendant may have inherited the pipes, and would hold them open. */
function closeOutputSoon(child: ChildProcess): void {
  const close = () => {
    child.stdout?.destroy();
    child.stderr?.destroy();
  };
  // After a block of the event loop, what has arrived meanwhile is read between the two.
  const wait = setTimeout(() => setImmediate(close), LAST_OUTPUT_MS);
  child.on('close', () => clearTimeout(wait));
}

/** Now and then Windows refuses a start for no lasting reason; Node throws only such rare failures. */
function startOrRetry(start: () => ChildProcess): ChildProcess {
  try {
    return start();
  } catch {
    return start();
  }
}

function collect(stream: Readable | null | undefined, { encoding }: RunOptions): () => string {
  const pieces: Buffer[] = [];
  stream?.on('data', (piece: Buffer) => pieces.push(piece));
  const isConsoleText = encoding === 'console' && process.platform === 'win32';
  return () => {
    const bytes = Buffer.concat(pieces);
    return isConsoleText ? decodeConsoleText(bytes) : bytes.toString();
  };
}

function release(child: ChildProcess): void {
  child.unref();
  for (const pipe of [child.stdin, child.stdout]) {
    if (pipe instanceof Socket) pipe.unref();
  }
}
