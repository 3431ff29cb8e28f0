/*
 * Keeps the chosen language in the settings and serves translation tables read from JSON files in
 * the app's folder, one for each language and game. A table once read stays in memory, and the map
 * of translations shows just what has been loaded so far. Language changes and newly loaded tables
 * are announced on the bus after they have been stored, so a listener that asks back gets the new
 * state. A load that fails is answered with an empty table.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import type { TranslationsMap, Terms } from '@corvantile/corv-shared/common/i18n/translations';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { parseJson } from '@corvantile/framework/text/json';
import { toSafeFileName } from '@corvantile/framework/text/safe-file-name';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { hasErrorCode } from '../../core/files/files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AppSettingsService } from '../app-settings-service/app-settings-service.types';
import type { I18nService } from './i18n-service.types';

const logger = getLogger(LoggingCategory.I18nService);
const TRANSLATIONS_FOLDER = 'common/windows/corv-web-root/lang-ng';

export class I18nServiceImpl implements I18nService {
  readonly #bus: BaseEventBus;
  readonly #settings: AppSettingsService;
  readonly #folder: string;
  /**
   * By language, then by game. Failed loads leave no entry, so the next call reads the file again.
   */
  readonly #tables = new Map<string, Map<string, Terms>>();

  constructor(bus: BaseEventBus, settings: AppSettingsService, { app }: Pick<Runtime, 'app'>) {
    this.#bus = bus;
    this.#settings = settings;
    this.#folder = join(app.appFolder, TRANSLATIONS_FOLDER);
  }

  getCurrentLang(): string {
    return this.#settings.get(CommonSettingsKey.LANGUAGE) || DEFAULT_LANGUAGE;
  }

  /**
   * Loads no tables: that takes a call of loadTranslationsForGame with the new language.
   */
  setCurrentLang(lang: string): void {
    this.#settings.set<string>(CommonSettingsKey.LANGUAGE, lang);
    this.#bus.dispatchEvent(CommonEventBusKeys.LANGUAGE_CHANGED, lang);
  }

  /**
   * The outer objects are new on each call, but the tables in them are the cached ones themselves.
   */
  getTranslationsMap(): TranslationsMap {
    return Object.fromEntries([...this.#tables].map(([lang, games]) => [lang, Object.fromEntries(games)]));
  }

  async loadTranslationsForGame(lang: string, game: string): Promise<Terms> {
    const known = this.#tables.get(lang)?.get(game);
    if (known) return known;
    // The handler returns nothing, so after any failure, logged or not, the table is undefined.
    const table = await this.#read(lang, game).catch((error: unknown) => {
      // The texts in the code are the default language's, which therefore needs no file.
      if (lang !== DEFAULT_LANGUAGE || !hasErrorCode(error, 'ENOENT'))
        logger.error('unable to load translations', lang, game, error);
    });
    if (!table) return {};
    // An empty table is reported, yet still stored and announced, and so not read again.
    if (Object.keys(table).length === 0) logger.error('unable to load translations, empty content');
    this.#tables.set(lang, (this.#tables.get(lang) ?? new Map()).set(game, table));
    this.#bus.dispatchEvent(CommonEventBusKeys.TRANSLATIONS_LOADED, lang);
    return table;
  }

  /**
   * Rejects for a bad name, an unreadable file or unusable content, and leaves it to the caller to
   * log that. For 'de_de' and 'lol' it reads de_de/lol.latest.json below the folder.
   */
  async #read(lang: string, game: string): Promise<Terms> {
    // Both names come from a page.
    if ([lang, game].some((name) => toSafeFileName(name) !== name)) throw new Error('not a plain name');
    const file = await readFile(join(this.#folder, lang, `${game}.latest.json`));
    // Unlike a Buffer's own decoding, this drops the byte order mark that some editors write.
    const table = parseJson(new TextDecoder().decode(file));
    // Valid JSON may also be null or a number. The entries of the object are not checked.
    if (!isPlainRecord(table)) throw new Error('not a JSON object');
    return table as Terms;
  }
}
