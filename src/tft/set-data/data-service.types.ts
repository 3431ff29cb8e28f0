import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';

/** Chooses the set and holds its compositions. It is active from `init` to `clear`, while the overlay is open. */
export interface TftDataService {
  /** Settles when the first load has ended, and never rejects. What has failed is asked for again until `clear`. */
  init(gameVersion: Nullable<string>, gameQueue: Nullable<number>): Promise<void>;
  isActive(): boolean;
  /** Settles when the overlay's load of this match has ended, well or not; at once while the overlay is off. */
  loaded(): Promise<void>;
  /** Whatever is still loading then stores and announces nothing. The set stays. */
  clear(): void;
  /**
   * Follows a new version of the game, and loads its set if that is another. While inactive it only announces
   * the version and gives null. Rejects when the mapping of versions to sets cannot be had.
   */
  applyGameVersion(gameVersion: Nullable<string>, gameQueue: Nullable<number>): Promise<GameSet | null>;
  /**
   * Chooses, stores and announces the set, also while inactive, and loads nothing. Of several requests the latest
   * decides. Null for a set that is newer than the app. Rejects likewise.
   */
  defineGameSet(
    gameVersion: Nullable<string>,
    queueId: Nullable<number>,
    getIsCurrent?: () => boolean,
  ): Promise<GameSet | null>;
  /** The two reloads never reject. */
  fetchMyCompositions(): Promise<void>;
  fetchCommunityCompositions(): Promise<void>;

  getGameSet(): GameSet | null;
  /** Only the version's first two parts, such as "16.24". */
  getGameVersion(): string | null;
  /** Frozen, and the same object until `TFT_DYNAMIC_DATA_CHANGED` or `clear`. */
  getDynamicData(): TftDynamicData;
  getTftImagesVersion(): string;
  getAppVersion(): string;
  getOwAdsDebugMode(): boolean;
}

/** What the set's data needs of the TFT settings. */
export interface SetDataSettings {
  isOverlayEnabled(): boolean;
  getCurrentDefaultSet(): GameSet;
  setCurrentDefaultSet(gameSet: GameSet): void;
}
