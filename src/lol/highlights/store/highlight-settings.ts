import { isSameFolder } from '@corvantile/common/core/files/files';
import { HIGHLIGHTS_FOLDER } from '@corvantile/common/core/files/user-data-files';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';

const MEGABYTE = 1_000_000;

type Settings = Pick<AppSettingsService, 'get' | 'getAppStoragePath' | 'lateReading'>;

/** A number from 0 up, or a text that holds one; else null. `Number` alone would take null and '' for 0. */
export function readStorageLimit(value: unknown): number | null {
  const megabytes = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof megabytes === 'number' && Number.isFinite(megabytes) && megabytes >= 0 ? megabytes : null;
}

/** Where the clips lie, and how much room they may take. */
export class LoLPostGameHighlightsSettingsImpl {
  /** For the raw clips of matches that have no result yet. */
  readonly POST_GAME_HIGHLIGHTS_TEMP_PATH: string | undefined;
  /** For the final clips, until the user chooses a folder. */
  readonly defaultStoragePath: string | undefined;
  readonly #settings: Settings;

  constructor(settings: Settings) {
    const userData = settings.getAppStoragePath();
    this.POST_GAME_HIGHLIGHTS_TEMP_PATH = userData ? `${userData}/tmpHighlights` : undefined;
    this.defaultStoragePath = userData ? `${userData}/${HIGHLIGHTS_FOLDER}` : undefined;
    this.#settings = settings;
  }

  /** Only while folder and limit are not the user's, since his could not be read: settles when they have been. */
  get lateReading(): Promise<void> | undefined {
    return this.#settings.lateReading;
  }

  getPostGameHighlightsStoragePath(): string | undefined {
    return this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH) || this.defaultStoragePath;
  }

  /** None while the clips go to the default folder, which the user may have chosen too. */
  async getChosenStoragePath(): Promise<string | undefined> {
    const folder = this.getPostGameHighlightsStoragePath();
    const isDefault = !folder || (await isSameFolder(folder, this.defaultStoragePath ?? ''));
    return isDefault ? undefined : folder;
  }

  /** A setting that is damaged, or could not be read yet, must not cost a clip, and so sets no limit. */
  getStorageLimitInBytes(): number {
    if (this.lateReading) return Infinity;
    const megabytes = readStorageLimit(this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_LIMIT));
    return (megabytes ?? Infinity) * MEGABYTE;
  }
}
