/*
 * Plays the native window calls with files in the stage folder, so that capture can run where
 * those calls do not exist. A window is a file named by its process id that holds the window's
 * name, and a named event is a file that exists. A message is written as a file, and its answer is
 * awaited as another beside it.
 */
import { randomUUID } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import {
  StageEntry,
  type StageMessage,
  stageWindowName,
} from '@corvantile/corv-shared/desktop/types/helper-stage';
import type { WindowHandle } from '../../system/native/native-calls.types';
import { MESSAGE_TIMEOUT_MS } from '../../system/native/native-constants';
import type { CapturePlatform } from '../capture-platform.types';

type CaptureCalls = CapturePlatform['native'];

/**
 * The pause between two looks for an answer.
 */
const ANSWER_POLL_MS = 5;

/** Windows, messages and named events as files. A window's handle is its process id. */
export class StagedNativeCalls implements CaptureCalls {
  readonly #stage: string;

  constructor(stage: string) {
    this.#stage = stage;
  }

  /**
   * File names become numbers, the handles. A window whose process has ended has no name and
   * cannot match; 0 means that none was found.
   */
  findWindowA(className: string, title: string): WindowHandle {
    const windows = readdirSync(join(this.#stage, StageEntry.Windows)).map(Number);
    return windows.find((window) => this.#nameOf(window) === stageWindowName(className, title)) ?? 0;
  }

  sendMessageA(window: WindowHandle, message: number): Promise<number> {
    return this.#send(window, message, MESSAGE_TIMEOUT_MS);
  }

  sendDataMessage(window: WindowHandle, text: string, timeoutMs = MESSAGE_TIMEOUT_MS): Promise<number> {
    return this.#send(window, text, timeoutMs);
  }

  /**
   * The check comes first because `process.kill` throws for a process that is gone. The file is
   * removed here, since a killed process cannot do it.
   */
  killWindowProcess(window: WindowHandle): void {
    if (this.#nameOf(window) === undefined) return;
    process.kill(window, 'SIGKILL');
    rmSync(this.#fileOf(window), { force: true });
  }

  openEventExists(name: string): boolean {
    return existsSync(join(this.#stage, StageEntry.Events, name));
  }

  async #send(window: WindowHandle, message: StageMessage, timeoutMs: number): Promise<number> {
    // The random part keeps messages to the same window apart when several are under way.
    const file = join(this.#stage, StageEntry.Messages, `${window}.${randomUUID()}`);
    writeFileSync(file, JSON.stringify(message));
    // Renamed only once it is written whole, so that a reader looking for `.message` never meets
    // half a text.
    renameSync(file, `${file}.message`);
    const deadline = performance.now() + timeoutMs;
    try {
      for (;;) {
        // Asked first, because a window may answer and be gone in the same moment.
        const mayStillAnswer = this.#nameOf(window) !== undefined && performance.now() < deadline;
        if (existsSync(`${file}.answer`)) return Number(readFileSync(`${file}.answer`, 'utf8'));
        // Reached when the window is gone or the time is up, after one last look for the answer.
        if (!mayStillAnswer) throw new Error(`window ${window} did not answer`);
        await delay(ANSWER_POLL_MS);
      }
    } finally {
      // Runs after a failure too, so that neither an untaken message nor an answer stays behind.
      // `force` allows for files that are not there.
      for (const ending of ['message', 'answer']) rmSync(`${file}.${ending}`, { force: true });
    }
  }

  /** Nothing when the window is gone; a process that was killed leaves its file behind. */
  #nameOf(window: WindowHandle): string | undefined {
    // Signal 0 sends nothing and throws if there is no such process. Reading comes first, so a
    // handle without a file ends in `undefined` before any process is asked.
    try {
      const name = readFileSync(this.#fileOf(window), 'utf8');
      process.kill(window, 0);
      return name;
    } catch {
      return undefined;
    }
  }

  #fileOf(window: WindowHandle): string {
    return join(this.#stage, StageEntry.Windows, String(window));
  }
}
