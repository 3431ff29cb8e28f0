import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { Logger } from '@corvantile/framework/log-levels';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type { GameBound } from './base-game-controller';

/** How long one slow step may hold up the rest of a launch or an exit. The step itself goes on. */
export const STEP_LIMIT_MS = 30_000;

/** The part of a manifest that tells whose reports are meant. */
export interface GameIdentity {
  readonly game: string;
  readonly gameIds: readonly number[];
}

export type NamedController = readonly [name: string, controller: GameBound];

type Step = () => Promise<unknown>;

export function isReportOf({ gameIds }: GameIdentity, { classId }: GameLaunchedEvent): boolean {
  return classId !== 0 && gameIds.includes(classId);
}

/** What every launcher needs to turn the platform's doubled reports into one launch and one exit, in that order. */
export class GameRun {
  readonly #game: string;
  readonly #clock: Timers;
  readonly #logger: Logger;
  #phase: 'idle' | 'running' | 'exiting' = 'idle';
  /** Whether the game was launched again while its exit sequence is still under way. */
  #isBack = false;
  #launching: Promise<unknown> | undefined;
  /** The current launch. An exit that arrives meanwhile sets `isOver`. */
  #launch = { isOver: false };
  #end = Promise.withResolvers<void>();

  constructor(game: string, clock: Timers, logger: Logger) {
    this.#game = game;
    this.#clock = clock;
    this.#logger = logger;
  }

  /** From the acceptance of a launch until its exit sequence has finished. */
  get isGameRunning(): boolean {
    return this.#phase !== 'idle';
  }

  /** Settles when the game no longer counts as running. */
  async ended(): Promise<void> {
    if (this.isGameRunning) await this.#end.promise;
  }

  /** A step that fails, or the game's exit, drops the steps after it. */
  async launch(...steps: Step[]): Promise<void> {
    if (this.#phase === 'exiting') {
      // A game that crashed is often back before all of it has been cleared away.
      this.#isBack = true;
      await this.ended();
      if (!this.#isBack) return;
    }
    if (this.isGameRunning) return;
    this.#isBack = false;
    this.#phase = 'running';
    const launch = (this.#launch = { isOver: false });
    this.#logger.info('onGameLaunch');
    const { promise, resolve } = Promise.withResolvers<void>();
    this.#launching = promise;
    try {
      for (const step of steps) if (!launch.isOver) await step();
    } finally {
      if (this.#launching === promise) this.#launching = undefined;
      resolve();
    }
  }

  /** Every step runs, so that the next launch finds nothing left over; the first failure then reaches the caller. */
  async exit(...steps: Step[]): Promise<void> {
    this.#isBack = false;
    if (this.#phase !== 'running') return;
    this.#phase = 'exiting';
    this.#launch.isOver = true;
    this.#logger.info('onGameExit');
    if (this.#launching) await withTimeLimit(this.#clock, STEP_LIMIT_MS, this.#launching).catch(() => {});
    const failures: unknown[] = [];
    for (const step of steps) {
      try {
        await step();
      } catch (error) {
        failures.push(error);
      }
    }
    this.#phase = 'idle';
    this.#end.resolve();
    this.#end = Promise.withResolvers();
    if (failures.length > 0) throw failures[0];
  }

  async startControllers(controllers: Iterable<NamedController>, gameInfo: GameLaunchedEvent): Promise<void> {
    const launch = this.#launch;
    for (const [name, controller] of controllers) {
      this.#logger.debug(`Starting ${name} controller`);
      await this.#attempt(`start controller ${name}`, () => controller.onGameStarted(gameInfo));
      if (launch.isOver) return;
    }
  }

  async stopControllers(controllers: Iterable<NamedController>, gameInfo: GameLaunchedEvent): Promise<void> {
    for (const [name, controller] of controllers) {
      this.#logger.debug(`Stopping ${name} controller`);
      await this.#attempt(`stop controller ${name}`, () => controller.onGameStopped(gameInfo));
    }
  }

  async #attempt(what: string, step: Step): Promise<void> {
    try {
      await withTimeLimit(this.#clock, STEP_LIMIT_MS, step);
    } catch (error) {
      this.#logger.error(`unable to ${what} for ${this.#game}`, error);
    }
  }
}
