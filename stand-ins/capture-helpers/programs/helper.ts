import { appendFileSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import {
  type HelperFaults,
  type HelperRole,
  type HelperScript,
  JOURNAL_FILE,
  SCRIPT_FILE,
} from '../helper-script';
import type { HelperDesktop } from './helper-desktop.types';
import { stageDesktop } from './stage-desktop';
import { windowsDesktop } from './windows-desktop';

const LONGEST_PIECE = 24;

/** What all helper processes have in common: their script, their journal and their way of printing. */
export class Helper {
  readonly #output = new SerialQueue();

  private constructor(
    readonly stage: string,
    private readonly role: HelperRole,
  ) {}

  static async start(stage: string, role: HelperRole): Promise<Helper> {
    const helper = new Helper(stage, role);
    // A native helper does not notice that the app has crashed.
    process.stdout.on('error', () => {});
    helper.note('started');
    while (helper.faults.slow) await delay(20);
    if (helper.faults.exitCode !== undefined) process.exit(helper.faults.exitCode);
    return helper;
  }

  get faults(): HelperFaults {
    return this.read<HelperScript>(SCRIPT_FILE).faults[this.role] ?? {};
  }

  get desktop(): HelperDesktop {
    return this.read<HelperScript>(SCRIPT_FILE).usesWindows ? windowsDesktop() : stageDesktop(this.stage);
  }

  /** Throws once the stage is gone, which ends the process. */
  read<Value>(file: string): Value {
    return JSON.parse(readFileSync(join(this.stage, file), 'utf8')) as Value;
  }

  note(what: string): void {
    appendFileSync(
      join(this.stage, JOURNAL_FILE),
      `${JSON.stringify({ role: this.role, pid: process.pid, what })}\n`,
    );
  }

  /** One line of JSON; settles when it is out. */
  print(value: object): Promise<void> {
    const { silent, twice, split } = this.faults;
    let rest = Buffer.from(silent ? '' : `${JSON.stringify(value)}\r\n`.repeat(twice ? 2 : 1));
    return this.#output.add(async () => {
      while (rest.length > 0) {
        const piece = split ? rest.subarray(0, 1 + Math.random() * LONGEST_PIECE) : rest;
        rest = rest.subarray(piece.length);
        await new Promise((resolve) => process.stdout.write(piece, resolve));
        if (split) await delay(1);
      }
    });
  }
}
