import { readFile } from 'node:fs/promises';
import { win32 } from 'node:path';
import { BaseDataLoader } from '@corvantile/common/core/data-loaders/base-data-loader';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { parseJson } from '@corvantile/framework/text/json';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { System } from '@corvantile/platform/system/system.types';
import { getLogger, LolLoggingCategory } from '../../logging';
import { readGameSettings } from './read-game-settings';

/** The player's settings inside the game, read from its folder once and held until `reset`. Never writes there. */
export class LolGameSettingsServiceImpl extends BaseDataLoader<GameClientSettings | null> {
  protected override logger = getLogger(LolLoggingCategory.LolSettingsService);
  readonly #settings: Pick<SettingsAccess, 'get'>;
  readonly #system: Pick<System, 'gameFiles'>;
  #held: GameClientSettings | null = null;

  constructor(settings: Pick<SettingsAccess, 'get'>, system: Pick<System, 'gameFiles'>) {
    super();
    this.#settings = settings;
    this.#system = system;
  }

  ensureSettingsDataLoaded(): Promise<GameClientSettings | null> {
    return this.ensureDataLoaded();
  }

  /** Never starts a load. */
  getSettingsData(): GameClientSettings | null {
    return this.#held;
  }

  override reset(): void {
    this.#held = null;
    super.reset();
  }

  protected override dispatchDataIsLoaded(data: GameClientSettings | null): void {
    this.#held = data;
  }

  protected async loadData(): Promise<GameClientSettings | null> {
    const folder = this.#settings.get(LolSettingsKey.LOL_GAME_FOLDER_PATH);
    if (!folder) return null;
    const read = (name: string) =>
      readFile(this.#system.gameFiles.locate(win32.join(folder, 'Config', name)), 'utf8');
    let text: string;
    try {
      text = await read('PersistedSettings.json');
    } catch (error) {
      this.logger.error('Lol game settings fetcher | fetch data ended with error', {
        error: getErrorMessage(error),
      });
      return null;
    }
    const settings = await this.#processLolSettings(text, (name) => read(name).catch(() => null));
    this.logger.debug('got lol settings', { settings });
    return settings;
  }

  async #processLolSettings(
    text: string,
    readLocalFile: (name: string) => Promise<string | null>,
  ): Promise<GameClientSettings | null> {
    try {
      const gameSettings = await readGameSettings(parseJson(text), readLocalFile);
      this.logger.info('Game settings data', { gameSettings });
      return gameSettings;
    } catch (error) {
      this.logger.error('Something went wrong during getting game settings', {
        error: getErrorMessage(error),
      });
      return null;
    }
  }
}
