/*
 * Turns what the shared `RunningGames` reports into the provider's own events. A game is announced
 * once through `game-detected`, and its info updates and events pass through only after a listener
 * has called `enable` on that detection. An exit takes both marks away again, and is reported only
 * for a game that was announced.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { Emitter, type Listener } from '@corvantile/framework/emitter';
import type {
  GameEventsProvider,
  GameEventsProviderEvents as Events,
  GameInfoSnapshot,
} from '../game-events-provider.types';
import type { RunningGame, RunningGames } from './running-games';

/** What happens inside a game comes only from a script: of a real one it reports start and exit. */
export class LocalGameEventsProvider extends Emitter<Events> implements GameEventsProvider {
  /** What the app has asked for, by game id. */
  readonly requiredFeatures = new Map<number, string[]>();
  /**
   * A game in here is not announced again, and only such a game has its exit reported.
   */
  readonly #detected = new Set<RunningGame>();
  readonly #enabled = new Set<RunningGame>();
  readonly #games: RunningGames;

  constructor(games: RunningGames) {
    super();
    this.#games = games;
    games.on('launched', (game) => this.#detect(game));
    games.on('exited', (game) => this.#reportExit(game));
    games.on('info', (game, update) => {
      if (this.#enabled.has(game)) this.emit('new-info-update', game.classId, update);
    });
    games.on('event', (game, event) => {
      if (this.#enabled.has(game)) this.emit('new-game-event', game.classId, event);
    });
  }

  /** Games that ran before anybody listened are detected as soon as somebody does. */
  override on<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Disposable {
    // The listener is added only below, and `#detect` does nothing while there is none, so the
    // detection waits for a microtask. Games announced earlier are not repeated for a second
    // listener.
    if (name === 'game-detected')
      queueMicrotask(() => this.#games.all().forEach((game) => this.#detect(game)));
    return super.on(name, listener);
  }

  restart(): void {
    // Games that still run are announced again once somebody subscribes to `game-detected` anew.
    this.#detected.clear();
    this.#enabled.clear();
    this.requiredFeatures.clear();
  }

  async getSupportedGames(): Promise<{ id: number; name: string }[]> {
    // A numeric TypeScript enum also maps each id back to its name. Those reverse entries hold
    // strings, so the check drops them.
    return Object.entries(OwGameId).flatMap(([name, id]) => (typeof id === 'number' ? [{ id, name }] : []));
  }

  async getFeatures(gameId: number): Promise<string[]> {
    return [...(this.#games.find(gameId)?.features ?? [])];
  }

  async setRequiredFeatures(gameId: number, features: string[]): Promise<void> {
    this.requiredFeatures.set(gameId, features);
  }

  async getInfo(gameId: number): Promise<GameInfoSnapshot> {
    // A deep copy keeps the caller's snapshot apart from the live record. A game that does not run
    // gives an empty one.
    return structuredClone(this.#games.find(gameId)?.info ?? {});
  }

  #detect(game: RunningGame): void {
    // Without a listener the game stays unmarked, so that a later `on` can still announce it.
    if (game.isUnsupported || this.#detected.has(game) || this.listenerCount('game-detected') === 0) return;
    this.#detected.add(game);
    const { classId, name, isElevated, pid, path: fullPath, commandLine } = game;
    const detection = { enable: () => void this.#enabled.add(game) };
    this.emit('game-detected', detection, classId, name, { isElevated, pid, fullPath, commandLine });
  }

  #reportExit(game: RunningGame): void {
    this.#enabled.delete(game);
    if (this.#detected.delete(game)) this.emit('game-exit', game.classId, game.name, game.pid);
  }
}
