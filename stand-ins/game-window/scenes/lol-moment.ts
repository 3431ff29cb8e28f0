import type { Chronicle } from '../../lol/running-game/chronicle';

/** What LoL shows its player at one second, as the player has set the game up. */
export interface LolMoment {
  game: Chronicle;
  /** In seconds on the game's clock. */
  time: number;
  /** How wide the game's window would be if it were 1080 high. */
  width: number;
  /** From 0 to 1. */
  hudScale: number;
  isMinimapLeft: boolean;
  isScoreboardOpen: boolean;
}
