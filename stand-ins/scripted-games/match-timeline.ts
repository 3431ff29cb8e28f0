import { setTimeout as delay } from 'node:timers/promises';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';

export type Cue = [at: number, run: () => unknown];

/** One strand of a match, such as champion select or the game's process. Cues of one moment run in the tracks' order. */
export interface Track {
  cues: Cue[];
  /** After each move of the time, when its cues have run. */
  moved?(): unknown;
  /** The player has dropped out of the running game, or is back in it. */
  connectionChanged?(isConnected: boolean): unknown;
  /** Clears away what the track has set up and stops its listeners, wherever the match stands. */
  end?(): unknown;
}

export interface TimedMatch {
  /** The moments that have a name, in their order, in seconds on the game's clock. */
  readonly scenes: Record<string, number>;
  /** Seconds on the game's clock; during a cue, that cue's own time. */
  time: number;
}

type SceneOf<Match extends TimedMatch> = keyof Match['scenes'] & string;

interface Run<Match, Mode> {
  modeName: Mode;
  match: Match;
  tracks: Track[];
  /** Those that are still to come. */
  cues: Cue[];
}

/** Plays a game's matches, one at a time. Each has its own time, which stands still until it is moved. */
export abstract class MatchTimeline<
  Match extends TimedMatch,
  Mode,
  Time extends string,
> implements Disposable {
  protected readonly moves = new SerialQueue();
  readonly #usualMode: Mode;
  #run: Run<Match, Mode> | undefined;
  #playing: AbortController | undefined;

  constructor(usualMode: Mode) {
    this.#usualMode = usualMode;
  }

  /** Who plays what, and the time. */
  get current(): Readonly<Match> {
    return this.#required.match;
  }

  /** The last scene that was reached; none before `begin`. */
  get scene(): SceneOf<Match> | undefined {
    if (!this.#run) return undefined;
    const { scenes, time } = this.#run.match;
    return Object.entries(scenes).findLast(([, at]) => at <= time)?.[0];
  }

  get modeName(): Mode | undefined {
    return this.#run?.modeName;
  }

  get isPlaying(): boolean {
    return this.#playing !== undefined;
  }

  /** Opens the lobby of a new match, in place of any other. */
  begin(modeName: Mode = this.#usualMode): Promise<void> {
    return this.moves.add(async () => {
      await this.beforeBegin();
      await this.restart(modeName);
    });
  }

  /** Everything until then happens at once, in order. Time never runs backwards. */
  advanceTo(moment: SceneOf<Match> | Time | number): Promise<void> {
    return this.moves.add(() => this.#runUntil(this.#secondsOf(moment)));
  }

  advance(seconds: number): Promise<void> {
    return this.moves.add(() => this.#runUntil(this.current.time + seconds));
  }

  /** Goes to the moment, in a new match if this one is past it or of another mode. */
  async open(
    moment: SceneOf<Match> | Time | number,
    modeName: Mode = this.modeName ?? this.#usualMode,
  ): Promise<void> {
    await this.moves.idle();
    if (!this.isAhead(moment, modeName)) await this.begin(modeName);
    await this.advanceTo(moment);
  }

  /** Whether the running match can still get there. */
  isAhead(moment: SceneOf<Match> | Time | number, modeName: Mode): boolean {
    return this.modeName === modeName && this.current.time <= this.#secondsOf(moment);
  }

  /** Lets the time run by itself, until `pause` or the end of the script. */
  async play(speed = 1): Promise<void> {
    this.pause();
    const playing = (this.#playing = new AbortController());
    try {
      while (this.#run?.cues.length) {
        await delay(1000 / speed, undefined, { signal: playing.signal });
        await this.advance(1);
      }
    } catch (error) {
      if (!playing.signal.aborted) throw error;
    } finally {
      if (this.#playing === playing) this.pause();
    }
  }

  pause(): void {
    this.#playing?.abort();
    this.#playing = undefined;
  }

  [Symbol.dispose](): void {
    this.pause();
  }

  /** A new match, with its time at its first scene. */
  protected abstract createMatch(modeName: Mode): Match;
  protected abstract readonly tracksOf: (match: Match) => Track[];
  /** Reads a time as the game writes it. */
  protected abstract readonly secondsOfTime: (time: Time) => number;

  protected async beforeBegin(): Promise<void> {}

  /** Call it only within one of the `moves`, like `endTracks`. */
  protected async restart(modeName: Mode = this.#required.modeName, scene?: SceneOf<Match>): Promise<void> {
    await this.endTracks();
    const match = this.createMatch(modeName);
    if (scene) match.time = match.scenes[scene]!;
    const tracks = this.tracksOf(match);
    const cues = tracks.flatMap((track) => track.cues).filter(([at]) => at >= match.time);
    this.#run = { modeName, match, tracks, cues: cues.sort(([a], [b]) => a - b) };
    await this.#runUntil(match.time);
  }

  protected setConnected(isConnected: boolean): Promise<void> {
    return this.moves.add(async () => {
      for (const track of this.#required.tracks) await track.connectionChanged?.(isConnected);
    });
  }

  protected async endTracks(): Promise<void> {
    const tracks = this.#run?.tracks ?? [];
    this.#run = undefined;
    for (const track of tracks) await track.end?.();
  }

  get #required(): Run<Match, Mode> {
    if (!this.#run) throw new Error('no match has begun');
    return this.#run;
  }

  #secondsOf(moment: string | number): number {
    if (typeof moment === 'number') return moment;
    const { scenes } = this.current;
    return Object.hasOwn(scenes, moment) ? scenes[moment]! : this.secondsOfTime(moment as Time);
  }

  async #runUntil(time: number): Promise<void> {
    const { match, cues, tracks } = this.#required;
    if (time < match.time) throw new Error(`the match is at ${match.time} s, past ${time} s`);
    while (cues[0] && cues[0][0] <= time) {
      const [at, run] = cues.shift()!;
      match.time = at;
      await run();
    }
    match.time = time;
    for (const track of tracks) await track.moved?.();
  }
}
