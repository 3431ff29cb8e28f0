import { setImmediate } from 'node:timers/promises';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import { captureSentry } from '../../core/error-reports/error-reports';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { isNewer, newestByGame } from './manifest-rules';

/** A list may be of any length. Other work, the heartbeat among it, gets its turn after so many games. */
const GAMES_PER_TURN = 100;

const logger = getLogger(LoggingCategory.Ngf);

export interface Launcher extends Disposable {
  readonly manifest: GameManifest;
  start(): void;
  waitForStop(): Promise<void>;
}

/** Keeps one launcher for each game of the newest manifest list, without ever taking one from a running match. */
export class ActiveLaunchers implements Disposable {
  readonly #createLauncher: (manifest: GameManifest) => Launcher;
  readonly #launchers = new Map<string, Launcher>();
  readonly #updating = new Set<string>();
  readonly #synchronisation = new Generation();
  #latest = new Map<string, GameManifest>();
  #fallbacks = new Map<string, GameManifest>();
  #isDisposed = false;

  constructor(createLauncher: (manifest: GameManifest) => Launcher) {
    this.#createLauncher = createLauncher;
  }

  manifestOf(game: string): GameManifest | null {
    return this.#launchers.get(game)?.manifest ?? null;
  }

  /** What a game runs on when its latest manifest cannot be started. */
  setFallbacks(manifestsByGame: Map<string, GameManifest>): void {
    this.#fallbacks = manifestsByGame;
  }

  /** The list is the complete set of games from now on. One that is being played changes at its end, and holds back no other. */
  async syncAllManifests(manifests: Iterable<GameManifest>): Promise<void> {
    if (this.#isDisposed) return;
    const isNewestList = this.#synchronisation.next();
    // All at once, so that a replacement that is still waiting for its game's end cannot pick from an older list.
    this.#latest = newestByGame(manifests);
    const removed = [...this.#launchers.keys()].filter((game) => !this.#latest.has(game));
    const changes: Promise<void>[] = [];
    for (const [index, game] of [...removed, ...this.#latest.keys()].entries()) {
      if (index % GAMES_PER_TURN === GAMES_PER_TURN - 1) await setImmediate();
      if (!isNewestList()) break;
      if (!this.#latest.has(game)) logger.info(`Game ${game} removed from cloud manifest.`);
      changes.push(this.#reconcileGame(game));
    }
    await Promise.all(changes);
  }

  [Symbol.dispose](): void {
    this.#isDisposed = true;
    this.#synchronisation.next();
    this.#latest.clear();
    // From the newest on: the event bus looks for a listener in that order, and with many games it would search long.
    [...this.#launchers.values()].toReversed().forEach((launcher) => dispose(launcher));
  }

  async #reconcileGame(game: string): Promise<void> {
    if (this.#updating.has(game) || !this.#isUpdateRequired(game)) return;
    this.#updating.add(game);
    try {
      await this.#stopLauncher(game);
      this.#startLatest(game);
    } finally {
      this.#updating.delete(game);
    }
  }

  #isUpdateRequired(game: string): boolean {
    const latest = this.#latest.get(game);
    const active = this.manifestOf(game);
    return latest && active ? isNewer(latest, active) : Boolean(latest ?? active);
  }

  async #stopLauncher(game: string): Promise<void> {
    const launcher = this.#launchers.get(game);
    if (!launcher) return;
    logger.info(`Stopping launcher for ${game}`);
    try {
      await launcher.waitForStop();
    } catch (error) {
      reportFailure(`Game ${game} bootstrap failed:`, error);
    }
    this.#launchers.delete(game);
  }

  #startLatest(game: string): void {
    const latest = this.#latest.get(game);
    if (!latest || this.#tryStart(latest, `Game ${game} bootstrap failed:`)) return;
    const fallback = this.#fallbacks.get(game);
    if (!fallback || fallback === latest) return;
    if (this.#tryStart(fallback, `Fallback manifest also failed for ${game}.`)) {
      logger.info(`Successfully recovered ${game} with fallback manifest.`);
    }
  }

  #tryStart(manifest: GameManifest, failureText: string): boolean {
    let launcher: Launcher | undefined;
    try {
      launcher = this.#createLauncher(manifest);
      this.#launchers.set(manifest.game, launcher);
      launcher.start();
      return true;
    } catch (error) {
      this.#launchers.delete(manifest.game);
      dispose(launcher);
      reportFailure(failureText, error);
      return false;
    }
  }
}

function reportFailure(text: string, error: unknown): void {
  logger.error(text, error);
  captureSentry(text, error);
}
