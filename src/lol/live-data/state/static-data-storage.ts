/*
 * Keeps the newest static content in memory, between whoever calls `setStaticData` and the live
 * game service that reads it on each recalculation. One call replaces all the fields together, and
 * the getters hand out the stored references without copying.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import type { ItemsById, ItemTypes, LiveStaticItem } from '@corvantile/game-lol/live-data/normalize-data';

/**
 * One shared map, because the live game service compares item maps by identity. A fresh empty map
 * per call would make it normalize the same record again at each provider report.
 */
const NO_ITEMS: ItemsById = new Map();

type ChampionsById = LcStaticDataRecord['championsById'];

/** The static content that the live state needs. It holds through the match, whatever becomes of its loader. */
export class LolStaticDataStorageImpl {
  #isSet = false;
  #gameItems: Nullable<readonly LiveStaticItem[]>;
  #gameItemsById: Nullable<ItemsById>;
  #coreItemTypes: Nullable<ItemTypes>;
  #notifyingItemTypes: Nullable<ItemTypes>;
  #championById: Nullable<ChampionsById>;

  setStaticData(
    gameItems: Nullable<readonly LiveStaticItem[]>,
    gameOverlayCoreItems: Nullable<ItemTypes>,
    gameOverlayItemsShowNotifications: Nullable<ItemTypes>,
    championById: Nullable<ChampionsById>,
  ): void {
    // Becomes true even if every argument is null: it tells that a call was made, not that content
    // arrived.
    this.#isSet = true;
    this.#gameItems = gameItems;
    // Null items leave null here, so the getter falls back to `NO_ITEMS`. If two items share a
    // `riotId`, the later one wins.
    this.#gameItemsById = gameItems && new Map(gameItems.map((item) => [item.riotId, item]));
    this.#coreItemTypes = gameOverlayCoreItems;
    this.#notifyingItemTypes = gameOverlayItemsShowNotifications;
    this.#championById = championById;
  }

  getStaticDataSet(): boolean {
    return this.#isSet;
  }

  getGameItems(): Nullable<readonly LiveStaticItem[]> {
    return this.#gameItems;
  }

  /** A new object after every `setStaticData` that has items, and the same empty one until then. */
  getGameItemsById(): ItemsById {
    return this.#gameItemsById ?? NO_ITEMS;
  }

  getGameOverlayCoreItems(): Nullable<ItemTypes> {
    return this.#coreItemTypes;
  }

  getGameOverlayItemsShowNotifications(): Nullable<ItemTypes> {
    return this.#notifyingItemTypes;
  }

  getChampionById(): Nullable<ChampionsById> {
    return this.#championById;
  }
}
