import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { SettingKey } from '@corvantile/framework/keys';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { useSyncExternalStore } from 'react';
import { keepIdentity } from './keep-identity';

/**
 * The page's copy of some settings of the app, so that a view can read them while it draws. It holds no defaults.
 * No game has them for itself: a change counts whichever game's page it comes from.
 */
export class AppSettingsProxyStore {
  readonly #keys: ReadonlySet<string>;
  readonly #values = new Map<string, unknown>();
  readonly #listeners = new Set<() => void>();
  /** The keys that were set since the last load began. */
  #newer = new Set<string>();
  #initPromise: Promise<void> | null = null;

  constructor(keys: readonly string[]) {
    this.#keys = new Set(keys);
  }

  /** Loads once; after a failure the next call tries again. */
  init(): Promise<void> {
    return (this.#initPromise ??= this.#start().catch((error: unknown) => {
      this.#initPromise = null;
      throw error;
    }));
  }

  get<Value>(key: SettingKey<Value>): Value | undefined {
    return this.#values.get(key) as Value | undefined;
  }

  /** Readers have the value at once, and keep it if the write fails. */
  async set<Value>(key: SettingKey<Value>, value: NoInfer<Value>): Promise<void> {
    if (!this.#keys.has(key)) return console.error(`[AppSettingsProxyStore] unknown key "${key}"`);
    this.#change(key, value);
    return getDesktopBridgeElectron().settingsV2().set(key, value);
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  async #start(): Promise<void> {
    const { eventBus } = getDesktopBridgeElectron();
    eventBus.addRemoteEventListener(CommonEventBusKeys.APP_SETTINGS_SET, ({ key, data }) => {
      if (this.#keys.has(key)) this.#change(key, data);
    });
    eventBus.addRemoteEventListener(CommonEventBusKeys.RESET_APP_SETTINGS, () => void this.#load());
    await this.#load();
  }

  async #load(): Promise<void> {
    const newer = (this.#newer = new Set());
    const all = await getDesktopBridgeElectron().settingsV2().getAll();
    this.#take([...this.#keys].filter((key) => !newer.has(key)).map((key) => [key, all[key]]));
  }

  #change(key: string, value: unknown): void {
    this.#newer.add(key);
    this.#take([[key, value]]);
  }

  #take(entries: [key: string, value: unknown][]): void {
    for (const [key, value] of entries) this.#values.set(key, keepIdentity(this.#values.get(key), value));
    for (const listener of this.#listeners) listener();
  }
}

export const settingsStore = new AppSettingsProxyStore(
  [CommonSettingsKey, LolSettingsKey, TftSettingsKey].flatMap((table) => Object.values(table)),
);

/** A setting of the whole app, of LoL or of TFT. All are loaded before the first drawing. */
export function useSetting<Value>(key: SettingKey<Value>): Value {
  // The bridge leaves a null out.
  return useSyncExternalStore(settingsStore.subscribe, () => settingsStore.get(key) ?? null) as Value;
}
