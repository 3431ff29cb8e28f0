import { readFileSync, statfsSync, writeFileSync } from 'node:fs';
import { ignoringFailure, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';

const PATIENCE_MS = 6 * 60 * 60_000;
/** A file takes more of the disk than its own size. */
const MARGIN = 1024 * 1024;

/** How the last installer fared that came whole. A run that is killed leaves no note, and so is repaired by the next. */
interface LastDownload {
  /** The installer's in the feed. When that tells another, the maker has replaced the installer. */
  sha512: string;
  endedAt: number;
  /** Whether it reached its place. If it is missing there, somebody else has taken it, such as a virus scanner. */
  isStored: boolean;
  /** The size for which the disk had no room. */
  missingRoom?: number;
}

export function noteDownload(file: string, facts: Omit<LastDownload, 'endedAt'>, log: Log): void {
  try {
    const note: LastDownload = { ...facts, endedAt: Date.now() };
    writeFileSync(file, JSON.stringify(note));
  } catch (error) {
    log('unable to note the download', messageOf(error));
  }
}

/** Whether the next download of this installer, which is not in its place, would most likely be in vain too. */
export function wasOfNoUse(file: string, sha512: string, isRecorded: boolean, folder: string): boolean {
  let last: Partial<LastDownload> = {};
  ignoringFailure(() => (last = JSON.parse(readFileSync(file, 'utf8')) as LastDownload));
  const { endedAt = 0, isStored, missingRoom } = last;
  const age = Date.now() - endedAt;
  if (last.sha512 !== sha512 || age < 0 || age >= PATIENCE_MS) return false;
  if (missingRoom !== undefined) return !hasRoom(folder, missingRoom);
  return !isStored || isRecorded;
}

export function hasRoom(folder: string, size: number): boolean {
  let room = Infinity;
  ignoringFailure(() => {
    const { bavail, bsize } = statfsSync(folder);
    room = bavail * bsize;
  });
  return room >= size + MARGIN;
}
