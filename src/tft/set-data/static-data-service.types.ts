import type { Dict } from '@corvantile/game-lol/rules/content';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftCurrentGamePatches } from '@corvantile/game-tft/rules/patches';
import type { TftFinders, TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';

/** What the main process knows of a set beyond `TftStaticData`. It outlasts a reset. */
export interface TftSetIndexes {
  /** By the names in the game's own reports, in which letter case counts. */
  readonly championsDictByRiotApi: Dict<TftConnectedChampion> | null;
  readonly hextechAugmentsDictByRiotApi: Dict<TftAugment> | null;
  readonly hextechAugmentsDictByName: Dict<TftAugment> | null;
  readonly currentGamePatches: TftCurrentGamePatches | null;
}

/** The content of one set. `TFT_STATIC_DATA_CHANGED` follows each load. */
export interface TftStaticDataService extends TftFinders, TftSetIndexes {
  readonly isLoading: boolean;
  /**
   * Never rejects. Null after a failure, which keeps the earlier data, for an answer with gaps, which counts all the
   * same, and when a reset has overtaken it.
   */
  fetchData(gameSet: GameSet): Promise<TftStaticData | null>;
  /** Frozen, and the same object until the next load or reset. */
  getStaticData(): TftStaticData;
  /** Only the badges and `connectedChampionsWithoutHidden` stay in the record. Sends no event. */
  reset(): void;
}
