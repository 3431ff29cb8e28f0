import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { MatchTimeline, type Track } from '../../scripted-games/match-timeline';
import type { GameClient } from '../client/game-client';
import { publishFlow } from './flow-track';
import { lineUpOf } from './line-up';
import { type ModeName, MODES } from './modes';
import type { Quirks } from './quirks';
import { type ClockTime, type Match, type Scene, scenesOf, secondsOfClock } from './script';

/** A scene, a time on the game's clock such as `'14:00'`, or its seconds. */
export type Moment = Scene | ClockTime | number;

/**
 * A match from the lobby to the end screen. Its begin starts the client unless that runs. A dodge and a declined
 * ready check lead to a new match.
 *
 * ```ts
 * await match.begin('aram');
 * await match.advanceTo('champ-select');
 * await match.advanceTo('14:00');
 * ```
 */
export class ScriptedMatch extends MatchTimeline<Match, ModeName, ClockTime> {
  /** What is odd in the matches that begin from now on. */
  quirks: Quirks = {};
  protected readonly tracksOf: (match: Match) => Track[];
  protected readonly secondsOfTime = secondsOfClock;
  readonly #client: GameClient;
  #nextGameId = 7_400_000_001;

  constructor(client: GameClient, tracksOf: (match: Match) => Track[]) {
    super('ranked');
    this.#client = client;
    this.tracksOf = tracksOf;
    publishFlow(client, 'None');
    client.on('readyCheckAnswered', (accepted) => accepted || this.moves.add(() => this.restart()));
    // Before the game, a player whose client goes is out of the match.
    client.on('ended', () => this.moves.add(async () => this.#isInGame() || this.#abandon()));
  }

  /** Somebody leaves champion select, and the others are back in the search. */
  dodge(): Promise<void> {
    return this.moves.add(() => {
      if (!this.#client.resources.get(LcuUri.CHAMP_SELECT_SESSION))
        throw new Error('no champion select to dodge');
      return this.restart(this.modeName, 'search');
    });
  }

  /** The game's program dies in mid-match, and the client offers to reconnect. */
  dropOut(): Promise<void> {
    return this.setConnected(false);
  }

  reconnect(): Promise<void> {
    return this.setConnected(true);
  }

  protected override async beforeBegin(): Promise<void> {
    if (!this.#client.isRunning) await this.#client.start();
  }

  protected createMatch(modeName: ModeName): Match {
    const mode = MODES[modeName];
    const scenes = scenesOf(mode);
    const { quirks } = this;
    return { ...lineUpOf(mode), mode, scenes, quirks, gameId: this.#nextGameId++, time: scenes.lobby };
  }

  #isInGame(): boolean {
    if (!this.modeName) return false;
    const { time, scenes } = this.current;
    return time >= scenes['game-start'] && time < scenes['game-over'];
  }

  async #abandon(): Promise<void> {
    if (!this.modeName) return;
    this.pause();
    await this.endTracks();
    publishFlow(this.#client, 'None');
  }
}
