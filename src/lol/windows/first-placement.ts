import type { StoreService } from '@corvantile/common/services/store-service/store-service.types';
import type { WindowsManagerService } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { fitWindowToDisplay } from '@corvantile/common/services/windows-manager-service/windows-manager-service.utils';
import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolWindowController);

/** Each holds, as a text, the number of displays that there were when its window was last brought up. */
export const LolStoreKeys = {
  LOL_LC_WINDOW_DEFAULT_MONITORS_TOTAL: 'lol-lc-window-default-monitors-total',
  LOL_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL: 'lol-main-window-default-monitors-total',
} as const;

const { LOL_LC_WINDOW_DEFAULT_MONITORS_TOTAL: LC_TOTAL, LOL_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL: MAIN_TOTAL } =
  LolStoreKeys;

export type Displays = Pick<DisplaysAccess, 'getDisplays' | 'getDisplaysCount' | 'updateData'>;
export type Store = Pick<StoreService, 'get' | 'set'>;

/** Gives each window a place out of the client's way once; after that its place is the user's. */
export class FirstPlacement {
  readonly #windows: WindowsManagerService;
  readonly #displays: Displays;
  readonly #store: Store;

  constructor(windows: WindowsManagerService, displays: Displays, store: Store) {
    this.#windows = windows;
    this.#displays = displays;
    this.#store = store;
  }

  placeMainWindow(): void {
    if (!this.#store.get(MAIN_TOTAL) && !this.#windows.isMainWindowPlacedByUser()) {
      logger.info('Open web window first time');
      this.#windows.changePositionByAnchor(LolWindowKey.CORV_WEB_LOL, null, 'rightBot');
    }
    this.#storeCount(MAIN_TOTAL);
  }

  /** Anew whenever the number of displays has changed, since the one that it was on may have gone. */
  placeCompanion(): void {
    if (this.#isStored(LC_TOTAL)) return;
    const displays = this.#displays.getDisplays();
    logger.info('Open LC window first time', displays);
    const secondary = displays.find(({ isPrimary }) => !isPrimary);
    if (secondary) this.#windows.moveToDisplay(LolWindowKey.CORV_LC_LOL, secondary.handle);
    if (fitWindowToDisplay(LolWindowKey.CORV_LC_LOL, this.#windows)) this.#storeCount(LC_TOTAL);
  }

  /** So that a second display that comes back counts as a change. */
  noteSingleDisplay(): void {
    if (this.#displays.getDisplaysCount() === 1) this.#storeCount(LC_TOTAL);
  }

  #isStored(key: string): boolean {
    return this.#store.get(key) === String(this.#displays.getDisplaysCount());
  }

  #storeCount(key: string): void {
    if (!this.#isStored(key)) this.#store.set(key, String(this.#displays.getDisplaysCount()));
  }
}
