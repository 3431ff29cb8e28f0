import { type ChildProcess, spawn, type StdioOptions } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { Connection } from '../devtools/connection';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';
import { PROBE_PERIOD_MS } from './patience';

const CLOSE_LIMIT_MS = 3000;
const KEPT_OUTPUT_LENGTH = 1000;

export interface BrowserEnd {
  /** Null when a signal ended it or it never started. */
  exitCode: number | null;
  signal: NodeJS.Signals | null;
  /** The last of what it wrote to its error output. */
  output: string;
}

export interface ProcessSettings {
  env: NodeJS.ProcessEnv;
  patience: number;
  /** Kills it when aborted. */
  signal?: AbortSignal;
}

/** One run of the browser's executable with its debugging pipe. It ends by itself when this process does. */
export class BrowserProcess {
  readonly root: Session;
  readonly ended: Promise<BrowserEnd>;
  /** After so many unanswered probes the browser is killed, and then replaced. */
  patience: number;
  readonly #child: ChildProcess;

  constructor(executable: string, args: string[], { env, patience, signal }: ProcessSettings) {
    const stdio = ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'] satisfies StdioOptions;
    const child = spawn(executable, args, { env, stdio, signal });
    const connection = new Connection(child.stdio[4] as Readable, child.stdio[3] as Writable);
    let output = '';
    child.stderr?.on('data', (chunk: Buffer) => {
      output = (output + String(chunk)).slice(-KEPT_OUTPUT_LENGTH);
      // Where work or school forbids the pipe, the browser runs on without it.
      if (output.includes('remote debugging is disallowed')) child.kill('SIGKILL');
    });

    this.patience = patience;
    this.#child = child;
    this.root = connection.root;
    this.ended = new Promise<BrowserEnd>((resolve) => {
      child.once('exit', (exitCode, signal) => resolve({ exitCode, signal, output }));
      child.on('error', (error) => resolve({ exitCode: null, signal: null, output: error.message }));
    }).finally(() => connection.close());
    this.root.onClose(() => void this.close());
    this.#killWhenFrozen();
  }

  /** Lets the browser save cookies and storage, and kills it when it takes too long. */
  async close(): Promise<void> {
    this.root.post('Browser.close');
    await withTimeLimit(realTime, CLOSE_LIMIT_MS, this.ended).catch(() => this.#child.kill('SIGKILL'));
  }

  #killWhenFrozen(): void {
    let unanswered: number | undefined;
    const timer = realTime.every(PROBE_PERIOD_MS, () => {
      if (unanswered === undefined) {
        unanswered = 0;
        const heard = () => (unanswered = undefined);
        this.root.send('Browser.getVersion').then(heard, heard);
      } else if (++unanswered >= this.patience) this.#child.kill('SIGKILL');
    });
    this.root.onClose(() => dispose(timer));
  }
}
