import { HighlightsAudioSetting } from '@corvantile/corv-shared/common/types/video';
import { AudioRecordingMode } from '@corvantile/corv-shared/desktop/types/video-capture';

export const VideoSizeByResolutionMap = {
  '1080p': { width: 1920, height: 1080 },
  '720p': { width: 1280, height: 720 },
} as const;

const AUDIO_MODES = new Map<unknown, AudioRecordingMode>([
  [HighlightsAudioSetting.AUDIO_OUTPUT, AudioRecordingMode.System],
  [HighlightsAudioSetting.GAME_SOUND, AudioRecordingMode.Game],
  [HighlightsAudioSetting.NO_SOUND, AudioRecordingMode.None],
]);

/** An unknown setting records no sound: better none than a voice chat that the user wanted kept out. */
export function mapAudioSettings(setting: HighlightsAudioSetting): AudioRecordingMode {
  return AUDIO_MODES.get(setting) ?? AudioRecordingMode.None;
}
