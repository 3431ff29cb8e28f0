import { win32 as path } from 'node:path';
import { ProgramError } from '../programs/program-error';
import type {
  ProgramEnd,
  ProgramOutput,
  Programs,
  RunningProgram,
  RunOptions,
  StartOptions,
} from '../programs/programs.types';

/** How a program behaves; by default it ends with 0 and prints nothing. */
export interface ProgramScript extends Partial<ProgramOutput> {
  exitCode?: number;
  /** It cannot be started. */
  error?: Error;
  /** It runs into its time limit. */
  timedOut?: boolean;
  /** It runs until the test ends it. */
  keepsRunning?: boolean;
}

type Answer = ProgramScript | ((program: ScriptedProgram) => ProgramScript | void);

/** One recorded start, which the test can make print and end. */
export class ScriptedProgram implements RunningProgram {
  /** The program, or the script of `startScript`. */
  readonly file: string;
  readonly args: readonly string[];
  readonly options: StartOptions & Partial<RunOptions>;
  /** What the app wrote to its input. */
  readonly written: string[] = [];
  readonly ended: Promise<ProgramEnd>;
  pid: number | undefined;
  running = true;
  killed = false;
  #settle!: (end: ProgramEnd) => void;

  constructor(pid: number, file: string, args: readonly string[], options: ScriptedProgram['options']) {
    this.pid = pid;
    this.file = file;
    this.args = args;
    this.options = options;
    this.ended = new Promise((resolve) => (this.#settle = resolve));
  }

  get started(): Promise<boolean> {
    return Promise.resolve(this.pid !== undefined);
  }

  print(line: string): void {
    if (this.running) this.options.onLine?.(line);
  }

  exit(exitCode: number | null = 0): void {
    this.running = false;
    this.#settle({ exitCode });
  }

  failToStart(error: Error): void {
    this.pid = undefined;
    this.running = false;
    this.#settle({ exitCode: null, error });
  }

  write(data: string | Uint8Array): void {
    if (this.running) this.written.push(Buffer.from(data).toString());
  }

  kill(): void {
    if (!this.running) return;
    this.killed = true;
    this.exit(null);
  }

  [Symbol.dispose](): void {
    this.kill();
  }
}

/** Without a script, a program that is run succeeds silently, and one that is started runs on. */
export class ScriptedPrograms implements Programs {
  /** Every program and script, in the order of their starts. */
  readonly history: ScriptedProgram[] = [];
  readonly killedTrees: number[] = [];
  readonly #answers = new Map<string, Answer>();

  /** Scripts every later start of a program, named by its file with or without folder and ending. */
  answer(name: string, answer: Answer): void {
    this.#answers.set(bareName(name), answer);
  }

  /** The starts of one program, named as for `answer`. */
  startsOf(name: string): ScriptedProgram[] {
    return this.history.filter(({ file }) => bareName(file) === bareName(name));
  }

  async run(file: string, args: readonly string[], options: RunOptions): Promise<ProgramOutput> {
    const { program, script = {} } = this.#launch(file, args, options);
    const { stdout = '', stderr = '', timedOut = false } = script;
    options.signal?.addEventListener('abort', () => program.kill());
    if (timedOut) program.kill();
    else if (!script.keepsRunning) program.exit(script.exitCode);
    const end = await program.ended;
    if (end.exitCode !== 0) throw new ProgramError(file, { ...end, stdout, stderr, timedOut });
    return { stdout, stderr };
  }

  start(file: string, args: readonly string[], options: StartOptions = {}): ScriptedProgram {
    const { program, script } = this.#launch(file, args, options);
    if (script) queueMicrotask(() => play(program, script));
    return program;
  }

  startScript(script: string, args: readonly string[], options?: StartOptions): ScriptedProgram {
    return this.start(script, args, options);
  }

  isRunning(pid: number, file?: string): boolean {
    const isIt = (program: ScriptedProgram) => program.pid === pid && (file ?? program.file) === program.file;
    return this.history.some((program) => isIt(program) && program.running);
  }

  killTree(pid: number): void {
    this.killedTrees.push(pid);
    this.history.find((program) => program.pid === pid)?.kill();
  }

  #launch(file: string, args: readonly string[], options: ScriptedProgram['options']) {
    const program = new ScriptedProgram(1000 + this.history.length, file, args, options);
    this.history.push(program);
    const answer = this.#answers.get(bareName(file));
    const script = (typeof answer === 'function' ? answer(program) : answer) ?? undefined;
    if (script?.error) program.failToStart(script.error);
    return { program, script };
  }
}

function play(program: ScriptedProgram, { stdout = '', exitCode, keepsRunning }: ProgramScript): void {
  for (const line of stdout.split(/\r?\n/).filter(Boolean)) program.print(line);
  if (!keepsRunning) program.exit(exitCode);
}

function bareName(file: string): string {
  return path
    .basename(file)
    .toLowerCase()
    .replace(/\.(exe|js)$/, '');
}
