import { readFileSync, statfsSync, writeFileSync } from 'node:fs';
import { ignoringFailure, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';

const PATIENCE_MS = 6 * 60 * 60_000;
/** An app that fails at every start needs another version soon. This doubles with each download. */
const FIRST_PATIENCE_OF_FAILING_MS = 2 * 60_000;
/** A file takes more of the disk than its own size. */
const MARGIN = 1024 * 1024;

/** How the last installer fared that came whole. A run that is killed leaves no note, and so is repaired by the next. */
interface LastDownload {
  /** The installer's in the feed. When that tells another, the maker has replaced the installer. */
  sha512: string;
  endedAt: number;
  /** How many downloads of this installer there were in a row. */
  count: number;
  /** Whether it reached its place. If it is missing there, somebody else has taken it, such as a virus scanner. */
  isStored: boolean;
  /** The size for which the disk had no room. */
  missingRoom?: number;
}

export function noteDownload(file: string, facts: Omit<LastDownload, 'endedAt' | 'count'>, log: Log): void {
  const { sha512, count = 0 } = readNote(file);
  try {
    const note: LastDownload = {
      ...facts,
      endedAt: Date.now(),
      count: sha512 === facts.sha512 ? count + 1 : 1,
    };
    writeFileSync(file, JSON.stringify(note));
  } catch (error) {
    log('unable to note the download', messageOf(error));
  }
}

interface NextDownload {
  sha512: string;
  isRecorded: boolean;
  folder: string;
  isAppFailing: boolean;
}

/** Whether the next download of this installer, which is not in its place, would most likely be in vain too. */
export function wasOfNoUse(file: string, next: NextDownload): boolean {
  const { sha512, endedAt = 0, count = 1, isStored, missingRoom } = readNote(file);
  const age = Date.now() - endedAt;
  const patience = next.isAppFailing ? FIRST_PATIENCE_OF_FAILING_MS * 2 ** (count - 1) : Infinity;
  if (sha512 !== next.sha512 || age < 0 || age >= Math.min(patience, PATIENCE_MS)) return false;
  if (missingRoom !== undefined) return !hasRoom(next.folder, missingRoom);
  return !isStored || next.isRecorded;
}

function readNote(file: string): Partial<LastDownload> {
  let note: Partial<LastDownload> = {};
  ignoringFailure(() => (note = JSON.parse(readFileSync(file, 'utf8')) as LastDownload));
  return note;
}

export function hasRoom(folder: string, size: number): boolean {
  let room = Infinity;
  ignoringFailure(() => {
    const { bavail, bsize } = statfsSync(folder);
    room = bavail * bsize;
  });
  return room >= size + MARGIN;
}
