import { MatchTimeline } from '../../scripted-games/match-timeline';
import { LOBBIES } from '../data-set/players';
import type { GameProgram } from './game-program';
import { roundsTrack } from './rounds-track';
import { type Match, type ModeName, QUEUES, type Round, type Scene, SCENES, startOfRound } from './script';
import { sessionTrack } from './session-track';

const FIRST_MATCH_ID = 7_500_000_001;

/** A scene, the start of a round such as `'3-2'`, or seconds on the game's clock. */
export type Moment = Scene | Round | number;

/**
 * A match from the menu to the last round. Its begin starts the game unless that runs. It needs no app: one that
 * starts in the middle finds the provider's snapshot, which keeps a match's values until the next one replaces them.
 *
 * ```ts
 * await match.begin('revival');
 * await match.advanceTo('loading');
 * await match.advanceTo('3-2');
 * ```
 */
export class ScriptedTftMatch extends MatchTimeline<Match, ModeName, Round> {
  protected readonly secondsOfTime = startOfRound;
  readonly #program: GameProgram;
  #begunMatches = 0;

  constructor(program: GameProgram) {
    super('ranked');
    this.#program = program;
  }

  /** The player closes the game, wherever the match stands. */
  quit(): Promise<void> {
    this.pause();
    return this.moves.add(async () => {
      await this.#program.quit();
      await this.endTracks();
    });
  }

  /** The player loses the connection in mid-match, and the game offers to reconnect. */
  dropOut(): Promise<void> {
    return this.setConnected(false);
  }

  reconnect(): Promise<void> {
    return this.setConnected(true);
  }

  /** The game goes down in mid-match, and the player starts it anew and is back in the match. */
  restartGame(): Promise<void> {
    return this.moves.add(async () => {
      await this.#program.quit();
      await this.#program.start();
      for (const phase of ['Reconnect', 'Ingame']) await this.#program.report({ 'game_flow/phase': phase });
    });
  }

  protected override async beforeBegin(): Promise<void> {
    await this.endTracks();
    await this.#program.start();
  }

  protected createMatch(modeName: ModeName): Match {
    const number = this.#begunMatches++;
    return {
      queueId: QUEUES[modeName],
      matchId: FIRST_MATCH_ID + number,
      players: LOBBIES[number % LOBBIES.length]!,
      scenes: SCENES,
      time: SCENES.menu,
    };
  }

  protected readonly tracksOf = (match: Match) => [
    sessionTrack(match, this.#program),
    roundsTrack(match, this.#program),
  ];
}
