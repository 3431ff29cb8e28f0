export interface ProgramOptions {
  cwd?: string;
  /** For a program that the user is meant to see; without it its windows start hidden. */
  visible?: boolean;
  /** Laid over our own environment; `undefined` takes a variable away. */
  env?: Readonly<Record<string, string | undefined>>;
}

export interface RunOptions extends ProgramOptions {
  /** After this time the program is killed and the run fails. */
  timeoutMs: number;
  /** Kills the program before that. */
  signal?: AbortSignal;
  /** `console` for Windows' own tools (REG, tasklist …), which write the console's code page. */
  encoding?: 'utf8' | 'console';
}

export interface StartOptions extends ProgramOptions {
  /** The program outlives the app and does not keep it from ending. */
  detached?: boolean;
  /** Opens a pipe to the program's input, for `write`. */
  input?: boolean;
  /** Gets each whole line of the standard output without its line end, however it was split. */
  onLine?: (line: string) => void;
}

export interface ProgramOutput {
  stdout: string;
  stderr: string;
}

export interface ProgramEnd {
  /** Null when a signal ended the program or it never started. */
  exitCode: number | null;
  /** Why it never started. */
  error?: NodeJS.ErrnoException;
}

/** Disposing kills the program. */
export interface RunningProgram extends Disposable {
  /** Absent when the program could not be started. */
  readonly pid: number | undefined;
  /** Whether it started; `ended` has the reason when it did not. Never rejects. */
  readonly started: Promise<boolean>;
  /** Settles after its last line. Never rejects. */
  readonly ended: Promise<ProgramEnd>;
  /** Needs the option `input`. What is written to a program that has gone is dropped. */
  write(data: string | Uint8Array): void;
  kill(): void;
}

/** Other programs: always with an argument list, never through a command interpreter. */
export interface Programs {
  /** Gives the output after exit code 0; fails with a `ProgramError` in every other case. */
  run(file: string, args: readonly string[], options: RunOptions): Promise<ProgramOutput>;
  /** For long-lived helpers, and for programs that nobody waits for. Never throws. */
  start(file: string, args: readonly string[], options?: StartOptions): RunningProgram;
  /** Starts one of our scripts in the app's own executable, in plain script mode. */
  startScript(script: string, args: readonly string[], options?: StartOptions): RunningProgram;
  /**
   * Also for a program that an earlier run of the app has started. Its id may be another's by now: only `file`, the
   * one that was started, tells.
   */
  isRunning(pid: number, file?: string): boolean;
  /** Ends a detached program with its descendants, without waiting; works in an exit handler. */
  killTree(pid: number): void;
}
