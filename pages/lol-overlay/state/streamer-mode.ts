import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { useSetting } from '@corvantile/kit/store/settings';

/** Either setting hides every name: one player's name is enough to look the whole match up. */
export function useStreamerMode(): boolean {
  const hideMyName = useSetting(LolSettingsKey.LOL_STREAMER_HIDE_MY_NAME);
  const hidePlayerNames = useSetting(LolSettingsKey.LOL_STREAMER_HIDE_PLAYER_NAMES);
  return hideMyName || hidePlayerNames;
}
