/** The parts that the helper programs play. The first three are the command lines of `corv-cap.exe`. */
export type HelperRole = 'server' | 'test' | 'converter' | 'injector' | 'frame-source';

export interface HelperFaults {
  /** It does nothing until this fault is lifted. */
  slow?: boolean;
  /** It works, but prints nothing. */
  silent?: boolean;
  /** It prints everything twice. */
  twice?: boolean;
  /** Its output comes in pieces that end anywhere, also within a character. */
  split?: boolean;
  /** It ends with this code as soon as it has started. */
  exitCode?: number;
  /** The converter stands still with half of the video written. */
  halts?: boolean;
  /** The server stands still for so long to write a clip, and answers the command only then. */
  clipTakesMs?: number;
  /** The server's window answers no message. */
  hung?: boolean;
  /** The test finds that this PC cannot record; the injector cannot get into the game. */
  refuses?: boolean;
}

/** What the helpers are to do. They look anew at every step, so a change reaches those that run. */
export interface HelperScript {
  faults: Partial<Record<HelperRole, HelperFaults>>;
  /** Real windows and named events in place of the stage's files. Only on Windows. */
  usesWindows: boolean;
}

/** Something that a helper did, or was told. */
export interface JournalEntry {
  role: HelperRole;
  pid: number;
  what: string;
}

export const SCRIPT_FILE = 'script.json';
export const JOURNAL_FILE = 'journal.jsonl';
