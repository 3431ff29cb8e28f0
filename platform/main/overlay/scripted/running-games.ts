/*
 * Holds the state of the scripted games by class id and announces each change as an event. State
 * is changed before the event goes out, so listeners that look a game up see the new situation. A
 * game must be launched before it can get a window, info or events; after its exit these throw.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { GepGameEvent, GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import type { ScriptedGame, ScriptedGameWindow } from '@corvantile/corv-shared/desktop/types/game-script';
import { Emitter } from '@corvantile/framework/emitter';
import type { GameInfoSnapshot } from '../game-events-provider.types';

export interface RunningGame extends Required<Omit<ScriptedGame, 'window'>> {
  window: Required<ScriptedGameWindow> | undefined;
  readonly info: GameInfoSnapshot;
}

interface RunningGamesEvents {
  launched: [game: RunningGame];
  window: [game: RunningGame, before: RunningGame['window']];
  info: [game: RunningGame, update: GepInfoUpdate];
  event: [game: RunningGame, event: GepGameEvent];
  exited: [game: RunningGame];
}

/** Above every real process id, so that nobody who looks for the game's process finds a stranger's. */
const FIRST_PID = 5_000_000;

/** What is true on the scripted computer. Each package reports its own view of it. */
export class RunningGames extends Emitter<RunningGamesEvents> {
  readonly #games = new Map<number, RunningGame>();
  #nextPid = FIRST_PID;

  all(): RunningGame[] {
    return [...this.#games.values()];
  }

  find(classId: number): RunningGame | undefined {
    return this.#games.get(classId);
  }

  launch({ window, ...facts }: ScriptedGame): void {
    if (this.#games.has(facts.classId)) throw new Error(`game ${facts.classId} runs already`);
    const path = facts.path ?? `C:\\Games\\${facts.name}\\${facts.name}.exe`;
    // Given facts override the defaults above them, so a scripted pid wins over the generated one.
    // Without a window the game runs windowless until `setWindow`.
    const game: RunningGame = {
      pid: this.#nextPid++,
      commandLine: `"${path}"`,
      isElevated: false,
      isUnsupported: false,
      features: [],
      ...facts,
      path,
      window: window && { focused: true, ...window },
      info: {},
    };
    this.#games.set(game.classId, game);
    this.emit('launched', game);
  }

  /**
   * Replaces the window whole: `focused` is true again unless the call says otherwise, whatever it
   * was before.
   */
  setWindow(classId: number, window: ScriptedGameWindow): void {
    const game = this.#require(classId);
    const before = game.window;
    game.window = { focused: true, ...window };
    this.emit('window', game, before);
  }

  sendInfo(update: GepInfoUpdate): void {
    const game = this.#require(update.gameId);
    // Merges into the category, so its other keys stay; a category's first update starts from
    // nothing.
    game.info[update.category] = { ...game.info[update.category], [update.key]: update.value };
    this.emit('info', game, update);
  }

  sendEvent(event: GepGameEvent): void {
    this.emit('event', this.#require(event.gameId), event);
  }

  async sendEvents(events: GepGameEvent[], perSecond: number): Promise<void> {
    const startedAt = performance.now();
    for (const [index, event] of events.entries()) {
      // Each event is due at a time counted from the start, so delays do not add up: at 50 per
      // second, event 10 is due at 200 ms. Late ones go out without a wait.
      const wait = startedAt + (index * 1000) / perSecond - performance.now();
      if (wait > 0) await delay(Math.ceil(wait));
      this.sendEvent(event);
    }
  }

  exit(classId: number): void {
    const game = this.#require(classId);
    this.#games.delete(classId);
    this.emit('exited', game);
  }

  #require(classId: number): RunningGame {
    const game = this.#games.get(classId);
    if (!game) throw new Error(`game ${classId} does not run`);
    return game;
  }
}
