import type { LineUp } from './line-up';
import type { Mode } from './modes';

/**
 * The moments of a match that have a name, in seconds on the game's clock, which is at 0 when loading ends.
 * A mode without bans or picks passes those moments with nothing happening.
 */
export function scenesOf({ length }: Mode) {
  return {
    lobby: -300,
    search: -290,
    'ready-check': -280,
    'champ-select': -270,
    bans: -255,
    picks: -230,
    'locked-in': -170,
    finalization: -100,
    'game-start': -65,
    loading: -60,
    live: 2,
    'game-over': length,
    'end-of-game': length + 8,
    'back-in-lobby': length + 30,
  };
}

export type Scene = keyof ReturnType<typeof scenesOf>;

/** What the tracks of one match share. */
export interface Match extends LineUp {
  readonly mode: Mode;
  readonly gameId: number;
  readonly scenes: Record<Scene, number>;
  /** Seconds on the game's clock; during a cue, that cue's own time. */
  time: number;
}

export type Cue = [at: number, run: () => unknown];

/** One strand of a match, such as champion select or the game's process. Cues of one moment run in the tracks' order. */
export interface Track {
  cues: Cue[];
  /** Clears away what the track has set up and stops its listeners, wherever the match stands. */
  end?(): unknown;
}

/** A cue for each whole second from `from` until before `until`; `run` gets the seconds that have passed. */
export function everySecond(from: number, until: number, run: (passed: number) => unknown): Cue[] {
  return Array.from({ length: until - from }, (_, passed) => [from + passed, () => run(passed)]);
}
