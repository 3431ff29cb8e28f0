/*
 * Opens a window as a file named after the process id, and an event as an empty file. Messages
 * arrive as files in a shared folder; each is removed, handled and answered by a file beside it.
 */
import { readdirSync, readFileSync, rmSync, watch, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import {
  StageEntry,
  type StageMessage,
  stageWindowName,
} from '@corvantile/corv-shared/desktop/types/helper-stage';
import { writeWhole } from '../write-whole';
import type { HelperDesktop, HelperWindow } from './helper-desktop.types';

/** Windows and events as files of the stage, where the platform's double looks for them. */
export function stageDesktop(stage: string): HelperDesktop {
  return {
    openWindow(window) {
      const messages = join(stage, StageEntry.Messages);
      // Messages that come during a hang stay in the folder. The next change there after it reads
      // them all, not just the newest.
      watch(messages, () => window.isHung() || answerMessages(messages, window));
      const file = join(stage, StageEntry.Windows, String(process.pid));
      writeWhole(file, stageWindowName(window.className, window.title));
      process.on('exit', () => rmSync(file, { force: true }));
    },
    plantEvent(name) {
      writeFileSync(join(stage, StageEntry.Events, name), '');
      return true;
    },
  };
}

function answerMessages(folder: string, window: HelperWindow): void {
  // The dot after the process id keeps process 12 from taking the messages of process 123.
  const isWaiting = (name: string) => name.startsWith(`${process.pid}.`) && name.endsWith('.message');
  for (const name of readdirSync(folder).filter(isWaiting)) {
    const file = join(folder, name);
    const message = JSON.parse(readFileSync(file, 'utf8')) as StageMessage;
    // Removed before it is handled, so that a later change in the folder does not deliver it
    // twice.
    rmSync(file, { force: true });
    writeWhole(file.replace(/message$/, 'answer'), String(window.onMessage(message)));
  }
}
