import type { Cue } from '../../scripted-games/match-timeline';
import type { LineUp } from './line-up';
import type { Mode } from './modes';
import type { Quirks } from './quirks';

const SELECTION = {
  search: -290,
  'ready-check': -280,
  'champ-select': -270,
  bans: -255,
  picks: -230,
  'locked-in': -170,
  finalization: -100,
};
/** For a mode without a champion select. The client still shows one, for two seconds. */
const SKIPPED_SELECTION: typeof SELECTION = {
  search: -87,
  'ready-check': -77,
  'champ-select': -67,
  bans: -67,
  picks: -67,
  'locked-in': -67,
  finalization: -67,
};

/**
 * The moments of a match that have a name, in seconds on the game's clock, which is at 0 when loading ends.
 * A mode without bans, picks or augments passes those moments with nothing happening.
 */
export function scenesOf({ length, selection }: Mode) {
  return {
    lobby: -300,
    ...(selection === 'skipped' ? SKIPPED_SELECTION : SELECTION),
    'game-start': -65,
    loading: -60,
    live: 2,
    /** In Arena and Mayhem, three are on offer; Arena's second is a prismatic item, and is the one picked. */
    'augment-offer': 300,
    'augment-picked': 310,
    /** On Summoner's Rift, the player has just reached level 11 and not yet spent its point. */
    lane: secondsOfClock('14:32'),
    /** A second after the last kill of the player's triple kill, which is a double kill in Arena. */
    multikill: secondsOfClock('16:30'),
    /** The game still answers, with the final scores. A jump beyond it leaves the app without them. */
    victory: length - 2,
    'game-over': length,
    'end-of-game': length + 8,
    'back-in-lobby': length + 30,
  };
}

export type ClockTime = `${number}:${number}`;

export function secondsOfClock(time: ClockTime): number {
  const [, minutes, seconds] = /^(\d+):(\d\d)$/.exec(time) ?? [];
  if (!minutes) throw new Error(`${time} is neither a scene nor a time`);
  return Number(minutes) * 60 + Number(seconds);
}

export function clockOf(seconds: number): ClockTime {
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}` as ClockTime;
}

export type Scene = keyof ReturnType<typeof scenesOf>;

/** What the tracks of one match share. */
export interface Match extends LineUp {
  readonly mode: Mode;
  readonly gameId: number;
  readonly quirks: Quirks;
  readonly scenes: Record<Scene, number>;
  /** Seconds on the game's clock; during a cue, that cue's own time. */
  time: number;
}

/** A cue for each whole second from `from` until before `until`; `run` gets the seconds that have passed. */
export function everySecond(from: number, until: number, run: (passed: number) => unknown): Cue[] {
  return Array.from({ length: until - from }, (_, passed) => [from + passed, () => run(passed)]);
}
