/*
 * Builds players and whole game states for tests, with defaults for members that a test leaves
 * out.
 */
import type { PlayerScores } from '../overlay/players-info';
import { sparse } from '../rules/content.fixture';
import type { LiveGameState, LivePlayer } from './live-game-state';

export function livePlayer(
  gameName: string,
  more: Partial<LivePlayer> = {},
  scores: Partial<PlayerScores> = {},
): LivePlayer {
  // `more` comes last, so `scores` given in it replace the merged ones, zeros included.
  return sparse({
    gameName,
    riotId: `${gameName}#EUW`,
    championSlug: 'ahri',
    team: 'BLUE',
    items: [],
    scores: { kills: 0, deaths: 0, assists: 0, creepScore: 0, wardScore: 0, ...scores },
    ...more,
  });
}

/** The user is Night Owl, at level 1 and with that level's point spent. */
export function liveState(gameTime: number, more: Partial<LiveGameState> = {}): LiveGameState {
  const abilities = { Q: { abilityLevel: 1 } };
  // The merge is shallow: an `activePlayer` in `more` replaces the default one whole, abilities
  // and runes with it.
  return sparse({
    activePlayer: sparse({
      riotId: 'Night Owl#EUW',
      currentGold: 100,
      level: 1,
      abilities,
      generalRunesIds: [8112],
    }),
    activePlayerStats: { cs: 0 },
    gameData: { gameTime },
    players: [livePlayer('Night Owl')],
    gameEvents: [],
    ...more,
  });
}
