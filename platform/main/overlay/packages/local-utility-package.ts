/*
 * Reports launches and exits by game id, telling the launcher from games by its type. Nothing is
 * reported until `trackGames` has set a filter, which also makes up for games that run already;
 * `restart` takes the filter away again.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { Emitter } from '@corvantile/framework/emitter';
import type { UtilityEvents, UtilityPackage } from '../overlay-platform.types';
import type { RunningGame, RunningGames } from './running-games';

const LAUNCHER_ID: number = OwGameId.LCU_Launcher;

export class LocalUtilityPackage extends Emitter<UtilityEvents> implements UtilityPackage {
  readonly #reported = new Set<RunningGame>();
  readonly #games: RunningGames;
  #filter: { includeUnsupported: boolean } | undefined;

  constructor(games: RunningGames) {
    super();
    this.#games = games;
    games.on('launched', (game) => this.#report(game));
    games.on('exited', (game) => {
      // An exit is reported only for a game whose launch was, so listeners get them in pairs.
      if (this.#reported.delete(game)) this.emit('game-exit', { id: game.classId });
    });
  }

  restart(): void {
    this.#filter = undefined;
    this.#reported.clear();
  }

  async trackGames(filter: { all: boolean; includeUnsupported: boolean }): Promise<void> {
    this.#filter = filter;
    for (const game of this.#games.all()) this.#report(game);
  }

  #report(game: RunningGame): void {
    // Without a filter nothing is tracked. With one, an unsupported game passes only if the filter
    // includes such games.
    const isTracked = this.#filter && (this.#filter.includeUnsupported || !game.isUnsupported);
    if (!isTracked || this.#reported.has(game)) return;
    this.#reported.add(game);
    this.emit('game-launched', {
      id: game.classId,
      type: game.classId === LAUNCHER_ID ? 'Launcher' : 'Game',
    });
  }
}
