import { dirExists, isSameFolder } from '@corvantile/common/core/files/files';
import { HIGHLIGHTS_FOLDER } from '@corvantile/common/core/files/user-data-files';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { CLIPS_LIMIT } from '@corvantile/common/services/store-service/store-keys';
import type { StoreService } from '@corvantile/common/services/store-service/store-service.types';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { DEFAULT_VIDEO_HIGHLIGHTS_STORAGE_LIMIT as DEFAULT_LIMIT } from '@corvantile/game-lol/types/desktop/desktop-default-settings';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';

const { LOL_HIGHLIGHTS_STORAGE_LIMIT: LIMIT, LOL_HIGHLIGHTS_STORAGE_PATH: FOLDER } = LolSettingsKey;
const MEGABYTE = 1_000_000;

type Settings = Pick<
  AppSettingsService,
  'get' | 'set' | 'delete' | 'getChosen' | 'getAppStoragePath' | 'lateReading'
>;
type Store = Pick<StoreService, 'get' | 'set' | 'has' | 'lateReading'>;

/** A number above 0, or a text that holds one; else null. Pages make 0 of a field that was only emptied. */
export function readStorageLimit(value: unknown): number | null {
  const megabytes = typeof value === 'string' ? Number(value) : value;
  return typeof megabytes === 'number' && Number.isFinite(megabytes) && megabytes > 0 ? megabytes : null;
}

/** Where the clips lie, and how much room they may take. */
export class LoLPostGameHighlightsSettingsImpl {
  /** For the raw clips of matches that have no result yet. */
  readonly POST_GAME_HIGHLIGHTS_TEMP_PATH: string | undefined;
  /** For the final clips, until the user chooses a folder. */
  readonly defaultStoragePath: string | undefined;
  readonly #settings: Settings;
  /** Has the storage limit too, where no reset and no loss of the settings reaches it. */
  readonly #store: Store;
  readonly #search = new InFlight<boolean, string>();

  constructor(settings: Settings, store: Store) {
    const userData = settings.getAppStoragePath();
    this.POST_GAME_HIGHLIGHTS_TEMP_PATH = userData ? `${userData}/tmpHighlights` : undefined;
    this.defaultStoragePath = userData ? `${userData}/${HIGHLIGHTS_FOLDER}` : undefined;
    this.#settings = settings;
    this.#store = store;
    this.restoreStorageLimit();
  }

  /** Only while folder and limit are not the user's, since his could not be read: settles when they have been. */
  get lateReading(): Promise<void> | undefined {
    return this.#settings.lateReading ?? this.#store.lateReading;
  }

  getPostGameHighlightsStoragePath(): string | undefined {
    return this.#settings.get(FOLDER) || this.defaultStoragePath;
  }

  /**
   * The folder above, if it is there. Ask this before anything about its clips: a call that goes to a network drive which
   * is away keeps one of Node's four threads for all files waiting, for as long as Windows looks for it.
   */
  async findStoragePath(): Promise<string | undefined> {
    const folder = this.getPostGameHighlightsStoragePath();
    if (!folder) return undefined;
    const isThere = await this.#search.share(folder, () => dirExists(folder).catch(() => false));
    return isThere ? folder : undefined;
  }

  /** None while the clips go to the default folder, which the user may have chosen too. */
  async getChosenStoragePath(): Promise<string | undefined> {
    const folder = this.getPostGameHighlightsStoragePath();
    const isDefault = !folder || (await isSameFolder(folder, this.defaultStoragePath ?? ''));
    return isDefault ? undefined : folder;
  }

  /** One that the user has just set counts only once it has stood. */
  getStorageLimitInBytes(): number {
    return this.lateReading ? Infinity : (this.#acceptedLimit ?? DEFAULT_LIMIT) * MEGABYTE;
  }

  /** What is in the settings has stood long enough to be no number that is still being typed. */
  acceptStorageLimit(): void {
    const chosen = this.#chosenLimit;
    // A page may have written there what is no limit.
    if (chosen === null) this.restoreStorageLimit();
    else if (!this.lateReading) this.#store.set(CLIPS_LIMIT, chosen);
  }

  /**
   * At a start and after a reset: what the settings have lost comes back. Of two limits the larger one counts, since a
   * quit may have come in the middle of typing the other. For whoever had set none before, the default is one of them.
   */
  restoreStorageLimit(): void {
    // The end of a late reading of the settings comes as a reset.
    if (this.#settings.lateReading) return;
    if (this.#store.lateReading) return void this.#store.lateReading.then(() => this.restoreStorageLimit());
    const [chosen, accepted] = [this.#chosenLimit, this.#acceptedLimit];
    // The store has none yet of a user who chose before it kept them.
    const isNew = !this.#store.has(CLIPS_LIMIT) || (chosen ?? 0) > (accepted ?? DEFAULT_LIMIT);
    const limit = isNew ? chosen : accepted;
    if (isNew) this.#store.set(CLIPS_LIMIT, limit);
    if (limit !== null && limit !== chosen) this.#settings.set(LIMIT, limit);
    if (limit === null && this.#settings.getChosen(LIMIT) !== undefined) this.#settings.delete(LIMIT);
  }

  get #chosenLimit(): number | null {
    return readStorageLimit(this.#settings.getChosen(LIMIT));
  }

  /** Null while the user has set none himself. */
  get #acceptedLimit(): number | null {
    return readStorageLimit(this.#store.get(CLIPS_LIMIT));
  }
}
