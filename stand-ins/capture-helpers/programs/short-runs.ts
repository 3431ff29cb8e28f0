import { copyFileSync, existsSync, writeFileSync } from 'node:fs';
import { THUMBNAIL } from '../video/thumbnail';
import type { Helper } from './helper';

export function testEnvironment(helper: Helper): Promise<void> {
  return helper.print({ recordingEnabled: !helper.faults.refuses });
}

export async function inject(helper: Helper, [pid, client]: string[]): Promise<void> {
  const injected =
    !helper.faults.refuses &&
    existsSync(client!) &&
    helper.desktop.plantEvent(`corv-cap-client-ready-${pid}`, Number(pid));
  await helper.print({ injected, pid: Number(pid), client });
  helper.note(injected ? `injected ${pid}` : 'refused');
  process.exitCode = injected ? 0 : 1;
}

/** Our raw clips are MP4 files already. */
export function convertClip(_helper: Helper, [source, destination, thumbnail]: string[]): void {
  copyFileSync(source!, destination!);
  writeFileSync(thumbnail!, THUMBNAIL);
}
