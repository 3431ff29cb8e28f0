/** Key names in the game's spelling, modifiers first: `['Ctrl', 'q']`. Empty when the action has no key. */
export type GameHotkey = string[];

/** The player's own settings inside the game. A field is null when the game's files don't hold it. */
export interface GameClientSettings {
  /** The size of the game's HUD; 0 is the smallest, not a gap. */
  globalScale: number | null;
  /** From 0 to 1. */
  minimapScale: number | null;
  /** The minimap lies on the left. */
  flipMinimap: boolean | null;
  summonerSpell1Hotkey: GameHotkey | null;
  summonerSpell2Hotkey: GameHotkey | null;
  /** The alternative keys that level up the abilities Q, W, E and R. */
  evtLevelSpell1: GameHotkey[] | null;
  evtLevelSpell2: GameHotkey[] | null;
  evtLevelSpell3: GameHotkey[] | null;
  evtLevelSpell4: GameHotkey[] | null;
  windowMode: number | null;
}
