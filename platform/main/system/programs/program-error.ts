import type { ProgramEnd, ProgramOutput } from './programs.types';

export interface FailedRun extends ProgramEnd, ProgramOutput {
  timedOut: boolean;
}

/** A program did not start, ran out of time or ended with another code than 0. */
export class ProgramError extends Error {
  override readonly name = 'ProgramError';
  readonly exitCode: number | null;
  readonly timedOut: boolean;
  readonly stdout: string;
  readonly stderr: string;

  constructor(file: string, run: FailedRun) {
    super(`${file} ${whatHappened(run)}`, { cause: run.error });
    this.exitCode = run.exitCode;
    this.timedOut = run.timedOut;
    this.stdout = run.stdout;
    this.stderr = run.stderr;
  }
}

function whatHappened({ error, timedOut, exitCode, stderr }: FailedRun): string {
  if (error) return `could not be started: ${error.message}`;
  if (timedOut) return 'did not end in time';
  return `exited with code ${exitCode} ${stderr.slice(0, 500)}`.trim();
}
