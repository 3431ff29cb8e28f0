import { LEAGUE_CLIENT_HOSTED_GAME_IDS, TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import type {
  GameManagerService,
  RunningGame,
} from '../services/game-manager-service/game-manager-service.types';

export type RunningGames = Pick<GameManagerService, 'getGameRunningInfo'>;

/** Whether the program runs that the League client starts for each match, whatever that client says. */
export function isMatchRunning(games: RunningGames): boolean {
  return LEAGUE_CLIENT_HOSTED_GAME_IDS.some((id) => games.getGameRunningInfo(id));
}

/**
 * Ask before a window comes up unasked: it would take the keyboard from the game, or minimise it. TFT's program
 * holds its menus too, and counts as a match until TFT's own module has said that it shows them.
 */
export function mayBeInMatch(games: RunningGames): boolean {
  const mayPlay = (game: RunningGame | undefined) => game !== undefined && !game.isInMenus;
  return isMatchRunning(games) || TFT_GAME_IDS.some((id) => mayPlay(games.getGameRunningInfo(id)));
}
