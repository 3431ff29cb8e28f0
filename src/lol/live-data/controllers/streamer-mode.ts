import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { areNamesHidden } from '@corvantile/game-lol/live-data/hidden-names';
import type { LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { readStreamerSettings } from './provider-reports';

export type StreamerSettings = Pick<SettingsAccess, 'get' | 'set'>;

/** Has the overlay hide the names that the game's own streamer mode hides, from one match to the next. */
export class StreamerMode {
  readonly #settings: StreamerSettings;
  #hasProvider = false;

  constructor(settings: StreamerSettings) {
    this.#settings = settings;
  }

  hearProvider(text: unknown): void {
    const streamer = readStreamerSettings(text);
    if (!streamer) return;
    this.#hasProvider = true;
    this.#settings.set(LolSettingsKey.LOL_STREAMER_HIDE_MY_NAME, streamer.hideMyName);
    this.#settings.set(LolSettingsKey.LOL_STREAMER_HIDE_PLAYER_NAMES, streamer.hidePlayerNames);
  }

  /** Names that the player hides anew are no longer the game's to show. What the game hides is noted after this. */
  hearChange(key: string): void {
    const { LOL_STREAMER_HIDE_PLAYER_NAMES: names, LOL_STREAMER_NAMES_HIDDEN_BY_GAME: byGame } =
      LolSettingsKey;
    if (key === names && this.#settings.get(byGame)) this.#settings.set(byGame, false);
  }

  /** Where no provider tells, the game's events do. The names that the player hides himself stay hidden. */
  hearGame(data: LolLiveData): void {
    const areHidden = this.#hasProvider ? undefined : areNamesHidden(data);
    const { LOL_STREAMER_HIDE_PLAYER_NAMES: key, LOL_STREAMER_NAMES_HIDDEN_BY_GAME: byGame } = LolSettingsKey;
    const isNews = areHidden ? !this.#settings.get(key) : this.#settings.get(byGame);
    if (areHidden === undefined || !isNews) return;
    this.#settings.set(key, areHidden);
    this.#settings.set(byGame, areHidden);
  }
}
