import type { GameManagerService } from '@corvantile/common/services/game-manager-service/game-manager-service.types';
import { LEAGUE_CLIENT_HOSTED_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';

export type RunningGames = Pick<GameManagerService, 'getGameRunningInfo'>;

/**
 * Whether the game's own program runs, whatever the client says and whether there is one. Ask before a window
 * comes up unasked: it would take the keyboard from the game, or minimise it.
 */
export function isMatchRunning(games: RunningGames): boolean {
  return LEAGUE_CLIENT_HOSTED_GAME_IDS.some((id) => games.getGameRunningInfo(id));
}
