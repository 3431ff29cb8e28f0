/*
 * Holds starting values for the LoL settings that `settings.types.ts` copies into its table of
 * defaults; changing one here changes what a setting holds before anything has been saved for it.
 */
import { hPosition } from '@corvantile/corv-shared/common/types/position';
import { HighlightsAudioSetting } from '@corvantile/corv-shared/common/types/video';

export const DEFAULT_SWAP_SPELLS = false;
export const DEFAULT_AUTO_IMPORT = true;
export const DEFAULT_AUTO_IMPORT_RUNES = true;
export const DEFAULT_AUTO_IMPORT_ITEMS = true;
export const DEFAULT_AUTO_IMPORT_SPELLS = true;
export const DEFAULT_FLASH_SPELL_POSITION = hPosition.RIGHT;
export const DEFAULT_LOL_LC_DISABLE_MULTIPLE_SCREENS = false;
export const DEFAULT_GOLD_DIFFERENCE_OPACITY = 0.7;
export const DEFAULT_GOLD_TO_NEXT_ITEM_OPACITY = 1;
export const DEFAULT_POSTGAME_HIGHLIGHTS = true;
export const DEFAULT_POSTGAME_HIGHLIGHTS_CONFIRMED = false;
/**
 * Declared without an annotation, so it keeps the literal type '1080p' and is checked against
 * `VideoResolution` only where the settings table uses it.
 */
export const DEFAULT_VIDEO_HIGHLIGHTS_RESOLUTION = '1080p';
export const DEFAULT_VIDEO_HIGHLIGHTS_FPS = 24;
export const DEFAULT_HIGHLIGHTS_AUDIO = true;
export const DEFAULT_HIGHLIGHTS_AUDIO_SETTINGS = HighlightsAudioSetting.GAME_SOUND;
/** Replaced by a folder in the user data when the LoL module starts. */
export const DEFAULT_VIDEO_HIGHLIGHTS_FILE_PATH = '';
/** In megabytes of 1,000,000 bytes. */
export const DEFAULT_VIDEO_HIGHLIGHTS_STORAGE_LIMIT = 2000;
