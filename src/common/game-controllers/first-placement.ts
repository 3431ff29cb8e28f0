import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import type { Rect } from '@corvantile/framework/geometry';
import type { Logger } from '@corvantile/framework/log-levels';
import type { StoreService } from '../services/store-service/store-service.types';
import type { WindowsManagerService } from '../services/windows-manager-service/windows-manager-service.types';
import { fitWindowToDisplay } from '../services/windows-manager-service/windows-manager-service.utils';

export type Displays = Pick<DisplaysAccess, 'getDisplays' | 'getDisplaysCount' | 'updateData'>;
export type Store = Pick<StoreService, 'get' | 'set'>;

interface PlacedWindow {
  key: string;
  /** Holds, as a text, the number of displays that there were when the window was last brought up. */
  storeKey: string;
}

export interface GameWindows {
  main: PlacedWindow;
  companion: PlacedWindow;
  logger: Logger;
}

/** Gives each of a game's two windows a place out of the client's way once; after that its place is the user's. */
export class FirstPlacement {
  readonly #game: GameWindows;
  readonly #windows: WindowsManagerService;
  readonly #displays: Displays;
  readonly #store: Store;

  constructor(game: GameWindows, windows: WindowsManagerService, displays: Displays, store: Store) {
    this.#game = game;
    this.#windows = windows;
    this.#displays = displays;
    this.#store = store;
  }

  /** Into the bottom right corner of the area, by default of the window's own display. */
  placeMainWindow(area: Rect | null = null): void {
    const { main, logger } = this.#game;
    const isPlaced = this.#windows.isMainWindowPlacedByUser() || this.#windows.getIsMaximized(main.key);
    if (!this.#store.get(main.storeKey) && !isPlaced) {
      logger.info('Open web window first time');
      this.#windows.changePositionByAnchor(main.key, area, 'rightBot');
    }
    this.#storeCount(main);
  }

  /** Anew whenever the number of displays has changed, since the one that it was on may have gone. */
  placeCompanion(): void {
    const { companion, logger } = this.#game;
    if (this.#isStored(companion)) return;
    const displays = this.#displays.getDisplays();
    logger.info('Open LC window first time', displays);
    const secondary = displays.find(({ isPrimary }) => !isPrimary);
    if (secondary) this.#windows.moveToDisplay(companion.key, secondary.handle);
    if (fitWindowToDisplay(companion.key, this.#windows)) this.#storeCount(companion);
  }

  /** Notes that there is one display, so that a second one that comes back counts as a change. */
  noteSingleDisplay(): void {
    if (this.#displays.getDisplaysCount() === 1) this.#storeCount(this.#game.companion);
  }

  #isStored({ storeKey }: PlacedWindow): boolean {
    return this.#store.get(storeKey) === String(this.#displays.getDisplaysCount());
  }

  #storeCount(window: PlacedWindow): void {
    if (!this.#isStored(window)) this.#store.set(window.storeKey, String(this.#displays.getDisplaysCount()));
  }
}
