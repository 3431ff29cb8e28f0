/*
 * Holds the roles that do one task and then return, with neither timer nor window to keep the
 * process running.
 */
import { appendFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { setTimeout as delay } from 'node:timers/promises';
import { THUMBNAIL } from '../video/thumbnail';
import type { Helper } from './helper';

export function testEnvironment(helper: Helper): Promise<void> {
  return helper.print({ recordingEnabled: !helper.faults.refuses });
}

export async function inject(helper: Helper, [pid, client]: string[]): Promise<void> {
  // The order matters: the event is planted only when no fault refuses and the client file exists.
  const injected =
    !helper.faults.refuses &&
    existsSync(client!) &&
    helper.desktop.plantEvent(`corv-cap-client-ready-${pid}`, Number(pid));
  await helper.print({ injected, pid: Number(pid), client });
  helper.note(injected ? `injected ${pid}` : 'refused');
  process.exitCode = injected ? 0 : 1;
}

/** Our raw clips are MP4 files already. As a real converter does, it writes a video piece by piece. */
export async function convertClip(helper: Helper, [source, destination, thumbnail]: string[]): Promise<void> {
  const video = readFileSync(source!);
  // An odd length gives a fraction, which `subarray` cuts off both times: 7 bytes are written as 3
  // and then 4.
  const half = video.length / 2;
  writeFileSync(thumbnail!, THUMBNAIL);
  writeFileSync(destination!, video.subarray(0, half));
  // `faults` reads the script again on each pass, so lifting the fault lets the second half
  // follow.
  while (helper.faults.halts) await delay(20);
  appendFileSync(destination!, video.subarray(half));
}
