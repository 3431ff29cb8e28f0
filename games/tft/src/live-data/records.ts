import type { TftAugment } from '../rules/augments';
import type { TftConnectedChampion } from '../rules/champions';

/** A slot of the shop that offers a champion of the set. */
export interface TftShopChampion {
  slug: string;
  /** 1 to 5, from the left. */
  slotNumber: number;
  /** The most stars that the player has it at; 0 for none, null while neither board nor bench is known. */
  ownedHighestLvl?: number | null;
}

export interface TftItemShopItem {
  slotNumber: number;
  /** The game's own identifier of the item. */
  name: string;
}

/** Board or bench as the provider gives it, by the key of each piece's place. `name` is the game's identifier. */
export type TftPiecesRaw = Record<string, { name?: string; level?: number | string } | null>;

/** The game's identifier, which may end in "_combo"; the empty text for an empty choice. */
export type TftAugmentChoiceRaw = { name?: string } | null;
export type TftLiveAugmentsRaw = Partial<Record<`augment_${1 | 2 | 3}`, TftAugmentChoiceRaw>>;
export type TftPickedAugmentsRaw = Partial<Record<`slot_${1 | 2 | 3 | 4}`, TftAugmentChoiceRaw>>;

/** The three augments on offer. A choice that is empty, or that the set does not know, has none. */
export type TftLiveAugments = Partial<Record<`augment${1 | 2 | 3}`, TftAugment | null>>;

/** The player's own figures; each is null until the game has reported it. */
export interface TftMeInfo {
  rank?: number | null;
  health?: number | null;
  gold?: number | null;
  summonerName?: string | null;
  xp?: { level: number; current_xp: number; xp_max: number } | null;
}

export interface TftPlayerTagline {
  playerName: string;
  tagline: string;
}

/** What can be read of the running match. The values are the service's own: change none. */
export interface TftLiveDataAccess {
  getShopChampions(): TftShopChampion[] | null;
  /** One for each piece. */
  getBoardChampions(): TftConnectedChampion[] | null;
  getBoardChampionsRaw(): TftPiecesRaw | null;
  getBenchChampionsRaw(): TftPiecesRaw | null;
  /** Those on board and bench, each once, the dearest first; null for none. */
  getUniqueLiveGameChampions(): TftConnectedChampion[] | null;
  getOwnedChampionSlugs(): string[];
  getAugments(): TftLiveAugments | null;
  getAugmentsRaw(): TftLiveAugmentsRaw | null;
  /** How many offers of augments have opened in this match. */
  getAugmentsSelectionRoundNumber(): number;
  getPickedAugments(): TftAugment[] | null;
  getItemShopItems(): TftItemShopItem[] | null;
  getIsShopVisible(): boolean;
  /** Stage and round, such as "2-2". */
  getCurrentRound(): string | null;
}
