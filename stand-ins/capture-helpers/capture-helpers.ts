import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { StageEntry, type StageScreen } from '@corvantile/corv-shared/desktop/types/helper-stage';
import type { OcrError } from '@corvantile/corv-shared/desktop/types/ocr';
import type { StandInContext } from '../kit/stand-in-context';
import {
  type HelperFaults,
  type HelperRole,
  type HelperScript,
  JOURNAL_FILE,
  type JournalEntry,
  SCRIPT_FILE,
} from './helper-script';
import { writeWhole } from './write-whole';

export const SCREEN_SIZE = { width: 1280, height: 720 };

const PLUGIN_FILES = ['corv-cap.exe', 'corv-injector.exe', 'corv-cap-client.dll'];

/** Lays out the stage for the native helpers' stand-ins, which the app starts itself, and directs them. */
export class CaptureHelpers implements Disposable {
  readonly stage = mkdtempSync(join(tmpdir(), 'corvantile-stage-'));
  readonly #script: HelperScript;

  /** `programs` is the built `programs/run-helper`. */
  constructor(programs: string, { usesWindows = false } = {}) {
    const plugin = join(StageEntry.Plugins, 'corv-cap', '1.0.0');
    for (const folder of [plugin, StageEntry.Windows, StageEntry.Messages, StageEntry.Events]) {
      mkdirSync(join(this.stage, folder), { recursive: true });
    }
    for (const file of [...PLUGIN_FILES.map((name) => join(plugin, name)), JOURNAL_FILE])
      this.#write(file, '');
    // Without a drive, which Windows programs under Wine add.
    const { pathname } = pathToFileURL(programs);
    this.#write(
      StageEntry.Runner,
      `import { runHelper } from ${JSON.stringify(pathname)};\nawait runHelper(import.meta.dirname);\n`,
    );
    this.#script = { faults: {}, usesWindows };
    this.#write(SCRIPT_FILE, JSON.stringify(this.#script));
    this.#setScreen({});
  }

  /** Takes the place of that role's earlier faults. */
  misbehave(role: HelperRole, faults: HelperFaults): void {
    this.#script.faults[role] = faults;
    this.#write(SCRIPT_FILE, JSON.stringify(this.#script));
  }

  behave(role: HelperRole): void {
    this.misbehave(role, {});
  }

  /** The game's window shows these lines from now on, one below the other. */
  showText(texts: string[], { x = 80 } = {}): void {
    this.#setScreen({
      lines: texts.map((text, row) => ({ text, x, y: 60 + row * 40, w: text.length * 14, h: 28 })),
    });
  }

  /** The game's window cannot be captured until the next `showText`. */
  hideScreen(problem: OcrError): void {
    this.#setScreen({ problem });
  }

  /** What the helpers of a role have done so far, oldest first. Each run begins with "started". */
  journal(role: HelperRole): JournalEntry[] {
    const lines = readFileSync(join(this.stage, JOURNAL_FILE), 'utf8').split('\n').slice(0, -1);
    return lines.map((line) => JSON.parse(line) as JournalEntry).filter((entry) => entry.role === role);
  }

  /** Kills the newest helper of a role. */
  crash(role: HelperRole): void {
    process.kill(this.journal(role).at(-1)!.pid, 'SIGKILL');
  }

  /** Helpers that still run end when they find their stage gone. */
  [Symbol.dispose](): void {
    rmSync(this.stage, { recursive: true, force: true, maxRetries: 10 });
  }

  #setScreen(screen: Partial<StageScreen>): void {
    this.#write(StageEntry.Screen, JSON.stringify({ ...SCREEN_SIZE, ...screen }));
  }

  #write(file: string, text: string): void {
    writeWhole(join(this.stage, file), text);
  }
}

export function stageCaptureHelpers({ env, owned }: StandInContext, programs: string): CaptureHelpers {
  const helpers = owned.use(new CaptureHelpers(programs));
  env.PLATFORM_HELPER_STAGE = helpers.stage;
  return helpers;
}
