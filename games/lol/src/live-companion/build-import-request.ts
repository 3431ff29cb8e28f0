import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcDesktopBuild } from '../rules/builds/lc-builds';

/** What a page asks to have written into the game client. An absent part is skipped. */
export interface InGameBuildImportRequest {
  buildId: LcDesktopBuild['id'];
  runes?: Nullable<RunesImportData>;
  spells?: Nullable<SpellsImportData>;
  gameItems?: Nullable<GameItemsImportData>;
}

export interface RunesImportData {
  /** Marks the app's own pages: each import writes over the page whose name begins with it. */
  namePrefix: string;
  name: string;
  primaryStyleId: number;
  subStyleId: number;
  selectedPerkIds: number[];
  /** The page is for that champion's slot in quick play, and doesn't become the current one. */
  quickPlayChampionId?: Nullable<number>;
}

export interface SpellsImportData {
  spellsIds: number[];
}

/** An item set is the list of recommendations that the game's shop shows. */
export interface GameItemsImportData {
  title: string;
  championRiotId: number;
  blocks: ItemSetBlock[];
}

/** One row of the shop. Its other members reach the game unchanged. */
export interface ItemSetBlock {
  /** `alternativeTo` is for the overlay: the item that this one can be bought in place of. */
  items: { id: string; count?: number; alternativeTo?: Nullable<{ riotId: number }> }[];
  [member: string]: unknown;
}
