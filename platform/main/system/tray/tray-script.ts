// The process that owns the tray icon; `WindowsTray` starts it. It sleeps in Windows' message wait and
// never returns to Node's event loop, so it talks to the app with blocking reads and writes.
import { readSync, writeSync } from 'node:fs';
import type { MenuEntry, TrayNotice } from './tray-protocol';
import { TrayWindow } from './tray-window';

const [STDIN, STDOUT] = [0, 1];
const LINE_FEED = 0x0a;

function tell(notice: TrayNotice): void {
  try {
    writeSync(STDOUT, `${JSON.stringify(notice)}\n`);
  } catch {
    // The app has gone, which the window learns by itself.
  }
}

/** Empty when the app has gone. */
function askForMenu(): MenuEntry[] {
  tell({ kind: 'menu-wanted' });
  let answer = Buffer.alloc(0);
  while (answer.at(-1) !== LINE_FEED) {
    const piece = Buffer.alloc(4096);
    const length = readSync(STDIN, piece);
    if (length === 0) return [];
    answer = Buffer.concat([answer, piece.subarray(0, length)]);
  }
  return JSON.parse(answer.toString()) as MenuEntry[];
}

try {
  const [appPid, icon = '', tooltip = ''] = process.argv.slice(2);
  new TrayWindow({ pid: Number(appPid), tell, askForMenu }, { icon, tooltip }).run();
} catch (error) {
  tell({ kind: 'failed', reason: String(error) });
  process.exitCode = 1;
}
