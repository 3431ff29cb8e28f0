import {
  LEAGUE_CLIENT_HOSTED_GAME_IDS,
  PLAYED_GAME_IDS,
} from '@corvantile/corv-shared/common/types/ow-games';
import type { GameManagerService } from '../services/game-manager-service/game-manager-service.types';

export type RunningGames = Pick<GameManagerService, 'getGameRunningInfo'>;

/** Whether the program runs that the League client starts for each match, whatever that client says. */
export function isMatchRunning(games: RunningGames): boolean {
  return LEAGUE_CLIENT_HOSTED_GAME_IDS.some((id) => games.getGameRunningInfo(id));
}

/**
 * Ask before a window comes up unasked: it would take the keyboard from the game, or minimise it. A program that holds
 * its menus too counts as a match until the game's own module has said that it shows them.
 */
export function mayBeInMatch(games: RunningGames): boolean {
  return PLAYED_GAME_IDS.some((id) => {
    const game = games.getGameRunningInfo(id);
    return game !== undefined && !game.isInMenus;
  });
}
