import { setTimeout as delay } from 'node:timers/promises';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { GameClient } from '../client/game-client';
import { publishFlow } from './flow-track';
import { lineUpOf } from './line-up';
import { type ModeName, MODES } from './modes';
import {
  type ClockTime,
  type Cue,
  type Match,
  type Scene,
  scenesOf,
  secondsOfClock,
  type Track,
} from './script';

/** A scene, a time on the game's clock such as `'14:00'`, or its seconds. */
export type Moment = Scene | ClockTime | number;

interface Run {
  modeName: ModeName;
  match: Match;
  tracks: Track[];
  /** Those that are still to come. */
  cues: Cue[];
}

/**
 * A match from the lobby to the end screen. It has its own time, which stands still until it is moved:
 *
 * ```ts
 * await match.begin('aram');
 * await match.advanceTo('champ-select');
 * await match.advanceTo('14:00');
 * ```
 */
export class ScriptedMatch implements Disposable {
  readonly #client: GameClient;
  readonly #tracksOf: (match: Match) => Track[];
  readonly #moves = new SerialQueue();
  #run: Run | undefined;
  #playing: AbortController | undefined;
  #nextGameId = 7_400_000_001;

  constructor(client: GameClient, tracksOf: (match: Match) => Track[]) {
    this.#client = client;
    this.#tracksOf = tracksOf;
    publishFlow(client, 'None');
    client.on(
      'readyCheckAnswered',
      (accepted) => accepted || this.#moves.add(() => this.#restartAt('lobby')),
    );
    // Before the game, a player whose client goes is out of the match.
    client.on('ended', () => this.#moves.add(async () => this.#isInGame() || this.#abandon()));
  }

  /** Who plays what, and the time. A dodge and a declined ready check lead to a new match. */
  get current(): Readonly<Match> {
    return this.#required.match;
  }

  /** The last scene that was reached; none before `begin`. */
  get scene(): Scene | undefined {
    if (!this.#run) return undefined;
    const { scenes, time } = this.#run.match;
    return (Object.keys(scenes) as Scene[]).findLast((scene) => scenes[scene] <= time);
  }

  get modeName(): ModeName | undefined {
    return this.#run?.modeName;
  }

  get isPlaying(): boolean {
    return this.#playing !== undefined;
  }

  /** Opens the lobby of a new match, in place of any other. Starts the client unless it runs. */
  begin(modeName: ModeName = 'ranked'): Promise<void> {
    return this.#moves.add(async () => {
      if (!this.#client.isRunning) await this.#client.start();
      await this.#restartAt('lobby', modeName);
    });
  }

  /** Everything until then happens at once, in order. Time never runs backwards. */
  advanceTo(moment: Moment): Promise<void> {
    return this.#moves.add(() => this.#runUntil(secondsOf(moment, this.current)));
  }

  advance(seconds: number): Promise<void> {
    return this.#moves.add(() => this.#runUntil(this.current.time + seconds));
  }

  /** Goes to the moment, in a new match if this one is past it or of another mode. */
  async open(moment: Moment, modeName: ModeName = this.modeName ?? 'ranked'): Promise<void> {
    await this.#moves.idle();
    const isAhead = this.modeName === modeName && this.current.time <= secondsOf(moment, this.current);
    if (!isAhead) await this.begin(modeName);
    await this.advanceTo(moment);
  }

  /** Somebody leaves champion select, and the others are back in the search. */
  dodge(): Promise<void> {
    return this.#moves.add(() => {
      if (!this.#client.resources.get(LcuUri.CHAMP_SELECT_SESSION))
        throw new Error('no champion select to dodge');
      return this.#restartAt('search');
    });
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

  get #required(): Run {
    if (!this.#run) throw new Error('no match has begun');
    return this.#run;
  }

  #isInGame(): boolean {
    const match = this.#run?.match;
    return (
      match !== undefined &&
      match.time >= match.scenes['game-start'] &&
      match.time < match.scenes['game-over']
    );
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

  async #restartAt(scene: Scene, modeName = this.#required.modeName): Promise<void> {
    await this.#endTracks();
    const mode = MODES[modeName];
    const scenes = scenesOf(mode);
    const match = { ...lineUpOf(mode), mode, scenes, gameId: this.#nextGameId++, time: scenes[scene] };
    const tracks = this.#tracksOf(match);
    const cues = tracks.flatMap((track) => track.cues).filter(([at]) => at >= match.time);
    this.#run = { modeName, match, tracks, cues: cues.sort(([a], [b]) => a - b) };
    await this.#runUntil(match.time);
  }

  async #abandon(): Promise<void> {
    if (!this.#run) return;
    this.pause();
    await this.#endTracks();
    publishFlow(this.#client, 'None');
  }

  async #endTracks(): Promise<void> {
    const tracks = this.#run?.tracks ?? [];
    this.#run = undefined;
    for (const track of tracks) await track.end?.();
  }
}

function secondsOf(moment: Moment, { scenes }: Match): number {
  if (typeof moment === 'number') return moment;
  return Object.hasOwn(scenes, moment) ? scenes[moment as Scene] : secondsOfClock(moment as ClockTime);
}
