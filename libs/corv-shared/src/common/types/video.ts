import type { EnumValue } from '../utils/enums';

/** What a clip records. The settings file holds the numbers. */
export const HighlightsAudioSetting = {
  /** Everything the system plays. */
  AUDIO_OUTPUT: 0,
  GAME_SOUND: 1,
  NO_SOUND: 2,
} as const;
export type HighlightsAudioSetting = EnumValue<typeof HighlightsAudioSetting>;

export type VideoResolution = '720p' | '1080p';
