/*
 * Keeps one record for each running game, by class id, and tells the packages of every change. A
 * game has to be launched before its window, info, events or exit can be given; otherwise the call
 * throws. The record changes before the event goes out, so listeners see the new state. The same
 * object is passed from launch to exit, which lets packages keep games in sets.
 */
import type { GepGameEvent, GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import { Emitter } from '@corvantile/framework/emitter';
import type { GameInfoSnapshot } from '../game-events-provider.types';
import type { FoundGame, GameRegister, GameWindow } from '../game-source.types';

export interface RunningGame extends FoundGame {
  /** Only the utility package notices such a game. */
  isUnsupported?: boolean;
  /** What the game events provider offers for it. */
  features?: string[];
  window?: GameWindow;
  readonly info: GameInfoSnapshot;
}

interface RunningGamesEvents {
  launched: [game: RunningGame];
  window: [game: RunningGame, before: GameWindow | undefined];
  info: [game: RunningGame, update: GepInfoUpdate];
  event: [game: RunningGame, event: GepGameEvent];
  exited: [game: RunningGame];
}

/** What is true on this computer. Each package reports its own view of it. */
export class RunningGames extends Emitter<RunningGamesEvents> implements GameRegister {
  readonly #games = new Map<number, RunningGame>();

  all(): RunningGame[] {
    // A copy, so games may come and go while a caller loops over it.
    return [...this.#games.values()];
  }

  find(classId: number): RunningGame | undefined {
    return this.#games.get(classId);
  }

  launch(facts: Omit<RunningGame, 'info'> & { info?: GameInfoSnapshot }): void {
    if (this.#games.has(facts.classId)) throw new Error(`game ${facts.classId} runs already`);
    // The copy of `info` keeps categories that `sendInfo` adds out of the caller's object.
    const game: RunningGame = { ...facts, info: { ...facts.info } };
    this.#games.set(game.classId, game);
    this.emit('launched', game);
  }

  setWindow(classId: number, window: GameWindow): void {
    const game = this.#require(classId);
    // Read before it is overwritten, because listeners compare the two to notice a change of
    // focus.
    const before = game.window;
    game.window = window;
    this.emit('window', game, before);
  }

  sendInfo(update: GepInfoUpdate): void {
    const game = this.#require(update.gameId);
    // Other keys of the category stay: `{ a: 1 }` with an update of `b` to 2 becomes `{ a: 1, b: 2
    // }`. A category not seen before starts out empty.
    game.info[update.category] = { ...game.info[update.category], [update.key]: update.value };
    this.emit('info', game, update);
  }

  sendEvent(event: GepGameEvent): void {
    this.emit('event', this.#require(event.gameId), event);
  }

  exit(classId: number): void {
    const game = this.#require(classId);
    // During `exited` the game can no longer be found, so listeners must use the record they are
    // given.
    this.#games.delete(classId);
    this.emit('exited', game);
  }

  #require(classId: number): RunningGame {
    const game = this.#games.get(classId);
    if (!game) throw new Error(`game ${classId} does not run`);
    return game;
  }
}
