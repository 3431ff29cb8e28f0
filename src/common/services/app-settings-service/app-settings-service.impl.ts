import { join } from 'node:path';
import {
  CommonSettingsDefaultValues,
  CommonSettingsKey,
  defaultsByStoredKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { isPlainRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { SettingsTable, ValueOfSetting } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { checkCallsOfPages, withholdFromPages } from '@corvantile/framework/bridge/markers';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { captureSentry } from '../../core/error-reports/error-reports';
import { isLocalPath } from '../../core/files/files';
import { StoredRecord } from '../../core/files/stored-record';
import { APP_SETTINGS_FILE } from '../../core/files/user-data-files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { EnvService } from '../env-service/env-service.types';
import type { AppSettingsService, GameSettings } from './app-settings-service.types';
import { DefaultSettings } from './default-settings';

const logger = getLogger(LoggingCategory.AppSettingsServiceImpl);
const INIT_FAILED = "Couldn't init AppSettingsService:";

export class AppSettingsServiceImpl implements AppSettingsService, AsyncDisposable {
  readonly #bus: BaseEventBus;
  readonly #env: EnvService;
  readonly #folder: string;
  /** Its keys are the common keys: they live at the top level whatever game comes with them. */
  readonly #builtIn: SettingsTable;
  /** What the user chose: top-level keys, and one object of keys under each game's slug. */
  readonly #overrides: StoredRecord;
  readonly #gameDefaults = new Map<string, DefaultSettings>();
  #commonDefaults: DefaultSettings;
  #isStarted = false;
  #isInitialized = false;

  constructor(
    bus: BaseEventBus,
    env: EnvService,
    { app }: Pick<Runtime, 'app'>,
    clock: Clock,
    games: readonly GameSettings[],
  ) {
    this.#bus = bus;
    this.#env = env;
    this.#folder = app.paths.userData;
    this.#builtIn = createDict(
      defaultsByStoredKey(CommonSettingsKey, CommonSettingsDefaultValues),
      ...games.map(({ settings }) => settings),
    );
    this.#commonDefaults = new DefaultSettings(this.#builtIn);
    this.#overrides = new StoredRecord({
      path: join(this.#folder, APP_SETTINGS_FILE),
      clock,
      onWriteFailed: (error) => logger.error("Can't flush settings - ", error),
    });
    withholdFromPages<AppSettingsService>(this, 'assume', 'getChosen');
    const closed = new Set(games.flatMap(({ settingsClosedToPages = [] }) => settingsClosedToPages));
    const localFolders = new Set(games.flatMap(({ localFolderSettings = [] }) => localFolderSettings));
    const check = (key: unknown, value: unknown) => {
      // The service itself refuses it.
      if (typeof key !== 'string') return;
      if (closed.has(key)) throw new Error(`no page may write the setting "${key}"`);
      if (!localFolders.has(key) || isLocalPath(value ?? '')) return;
      // One that is set already the player has chosen himself, in the folder dialog.
      if (value !== this.get(key)) throw new Error(`no page may lead "${key}" to another computer`);
    };
    checkCallsOfPages<AppSettingsService>(this, {
      set: check,
      connectDefaultSettings: (defaults) =>
        Object.entries(Object(defaults)).forEach(([key, value]) => check(key, value)),
    });
  }

  /** Never fails: without a usable file the defaults answer. */
  async init(): Promise<void> {
    logger.info('start app settings initialization');
    this.#isStarted = true;
    try {
      await this.#overrides.load();
    } catch (error) {
      logger.error(INIT_FAILED, error);
      captureSentry(INIT_FAILED, error);
      // A damaged file is a new beginning. One that could not be read may be sound, so nothing is written unasked.
      if (!(error instanceof SyntaxError)) return void this.#beginAnewOnceRead();
    }
    this.#begin();
  }

  #begin(): void {
    this.#isInitialized = true;
    const devTools = CommonSettingsKey.DEVTOOLS_ENABLED_ELECTRON;
    if (this.#env.getConfig().appLoggingLevel === 'debug' && !this.#overrides.entries.has(devTools)) {
      this.set(devTools, true);
    }
  }

  /**
   * Announces a reset once the file could be read: whoever reads a setting only at the start or after a reset has had a
   * default until now.
   */
  async #beginAnewOnceRead(): Promise<void> {
    await this.#overrides.whenRead();
    logger.info('the app settings could be read after all');
    this.#begin();
    // What the app has assumed, and the file does not have.
    this.#overrides.save();
    this.#bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    this.#bus.dispatchEvent(CommonEventBusKeys.LANGUAGE_CHANGED, this.get(CommonSettingsKey.LANGUAGE));
    this.#bus.dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD);
  }

  get<Key extends string>(key: Key, game?: Nullable<string>): ValueOfSetting<Key> {
    if (!this.#isInitialized) logger.error(`can't get the field ${key} - store hasn't been initialized yet`);
    const value = this.#isGameKey(key, game)
      ? (this.#gameOverride(game, key) ?? this.#gameDefaults.get(game)?.values.get(key))
      : (this.#overrides.entries.get(key) ?? this.#commonDefaults.values.get(key));
    return value as ValueOfSetting<Key>;
  }

  getChosen(key: string): unknown {
    return this.#overrides.entries.get(key);
  }

  set<Key extends string>(key: Key, value: ValueOfSetting<Key>, game?: Nullable<string>): void {
    this.#assertNames(key, game);
    // Fails on what has no JSON form. Kept, it would make every later write of the file fail.
    JSON.stringify(value);
    if (this.#isGameKey(key, game)) this.#overrides.set(game, { ...this.#overridesOf(game), [key]: value });
    else this.#overrides.set(key, value);
    this.#changed(key, value, game);
  }

  assume<Key extends string>(key: Key, value: ValueOfSetting<Key>): void {
    if (this.#isInitialized) return this.set(key, value);
    this.#overrides.assume(key, value);
    this.#announce(key, value);
  }

  delete(key: string, game?: Nullable<string>): void {
    this.#assertNames(key, game);
    if (this.#isGameKey(key, game)) {
      const { [key]: _deleted, ...others } = this.#overridesOf(game);
      this.#overrides.set(game, others);
      this.#gameDefaults.get(game)?.restore(key);
    } else {
      this.#overrides.delete(key);
      this.#commonDefaults.restore(key);
    }
    this.#changed(key, this.get(key, game), game);
  }

  has(key: string, game?: Nullable<string>): boolean {
    if (!game) return this.#overrides.entries.has(key) || this.#commonDefaults.values.has(key);
    return (
      Object.hasOwn(this.#overridesOf(game), key) || (this.#gameDefaults.get(game)?.values.has(key) ?? false)
    );
  }

  getAll(game?: Nullable<string>): SettingsTable {
    const chosen = this.#overrides.entries;
    const common = Object.fromEntries(
      Object.keys(this.#builtIn).map((key) => [
        key,
        (chosen.has(key) ? chosen : this.#commonDefaults.values).get(key),
      ]),
    );
    if (!game) return common;
    return {
      ...common,
      ...Object.fromEntries(this.#gameDefaults.get(game)?.values ?? []),
      ...this.#overridesOf(game),
    };
  }

  resetToDefault(): void {
    this.#overrides.clear();
    for (const defaults of [this.#commonDefaults, ...this.#gameDefaults.values()]) defaults.restoreAll();
    this.#overrides.save();
  }

  connectDefaultSettings(defaults: SettingsTable, game?: string): void {
    if (!game) {
      this.#commonDefaults = new DefaultSettings({ ...this.#builtIn, ...defaults });
      return;
    }
    this.#assertIsGame(game);
    const own = Object.entries(defaults).filter(([key]) => this.#isGameKey(key, game));
    this.#gameDefaults.set(game, new DefaultSettings(Object.fromEntries(own)));
  }

  get lateReading(): Promise<void> | undefined {
    return this.#isInitialized ? undefined : this.#overrides.whenRead();
  }

  getAppStoragePath(): string | null {
    return this.#isStarted ? this.#folder : null;
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.#overrides[Symbol.asyncDispose]();
  }

  #isGameKey(key: string, game: Nullable<string>): game is string {
    return Boolean(game) && !Object.hasOwn(this.#builtIn, key);
  }

  /** Pages call this service, with anything. A name that is no text would make every later write of the file fail. */
  #assertNames(key: unknown, game: unknown): void {
    if (typeof key !== 'string' || typeof (game ?? '') !== 'string')
      throw new TypeError("a setting's key and game must be texts");
    if (this.#isGameKey(key, game as string)) this.#assertIsGame(game as string);
  }

  /** A game's settings lie below its name, where those of a game named like a common setting would replace it. */
  #assertIsGame(game: string): void {
    if (Object.hasOwn(this.#builtIn, game)) throw new Error(`"${game}" names a setting, not a game`);
  }

  #overridesOf(game: string): SettingsTable {
    const stored = this.#overrides.entries.get(game);
    return isPlainRecord(stored) ? stored : {};
  }

  #gameOverride(game: string, key: string): unknown {
    const overrides = this.#overridesOf(game);
    return Object.hasOwn(overrides, key) ? overrides[key] : undefined;
  }

  /** Saves first, so that a listener that throws cannot cost the user the change. */
  #changed(key: string, data: unknown, game: Nullable<string>): void {
    this.#overrides.save();
    this.#announce(key, data, game);
  }

  #announce(key: string, data: unknown, game?: Nullable<string>): void {
    this.#bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key, data, game });
  }
}
