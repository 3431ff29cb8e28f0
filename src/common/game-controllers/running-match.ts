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
 * Ask before something comes up unasked: it would take the keyboard from the game, or minimise it. A program that holds
 * its menus too counts as a match until the game's own module has said that it shows them.
 */
export function mayBeInMatch(games: RunningGames): boolean {
  return possibleMatches(games).length > 0;
}

/** Like `mayBeInMatch`, for a window alone: a match that the player has left open behind has no focus to lose. */
export function mayBeAtMatch(games: RunningGames & Pick<GameManagerService, 'getGameWindowInfo'>): boolean {
  return possibleMatches(games).some((id) => games.getGameWindowInfo(id)?.focused !== false);
}

function possibleMatches(games: RunningGames): number[] {
  return PLAYED_GAME_IDS.filter((id) => {
    const game = games.getGameRunningInfo(id);
    return game !== undefined && !game.isInMenus;
  });
}
