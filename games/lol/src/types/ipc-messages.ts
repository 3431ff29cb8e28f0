/*
 * Gives each message between the main process and the LoL pages a channel text and a typed
 * argument list. The tuple passed to `event` is that list: `[]` means no arguments, `[ms: number]`
 * a single number, while the two `unknown[]` aliases leave the arguments unchecked. The property
 * name is not always the text sent: `LOL_LC_HIGHLIGHTS_ENABLED` travels as
 * 'lol-highlights-enabled'. Some texts, such as 'lol-highlights-video-fps', are also the stored
 * texts of settings, so a search for one finds both uses. Only `event` is imported as a value; the
 * other imports vanish on compilation and load none of the modules they name.
 */
import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import type { HighlightsAudioSetting, VideoResolution } from '@corvantile/corv-shared/common/types/video';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { event } from '@corvantile/framework/keys';
import type { Rolename } from '../api/dynamic/enums.generated';
import type { WeeklyReportMessage } from '../highlights/highlights-bridge';
import type { LcState } from '../live-companion/lc-state';
import type { LcStaticDataRecord } from '../live-companion/static-data';
import type { PostGameResult } from './post-game';

/**
 * Reports how a load of the static data ended. There is no value for a load still under way, so a
 * page that has received neither text has to treat that as its own waiting state. The status also
 * carries no data and no reason: the records travel separately in `LOL_LC_STATIC_DATA`, and
 * `ERROR` says only that loading failed. Both texts cross between processes, so sender and
 * receiver must agree on them.
 */
export const LcStaticDataLoadingStatus = {
  SUCCESS: 'SUCCESS',
  ERROR: 'ERROR',
} as const;
/**
 * Used as the single argument of `LOL_LC_STATIC_DATA_LOADING_STATUS`, so a value added to the
 * constant becomes sendable at once, and listeners that handle just these two need to be extended
 * with it.
 */
export type LcStaticDataLoadingStatus = EnumValue<typeof LcStaticDataLoadingStatus>;

/** The main process neither sends nor hears the message; pages call the bridge for the same purpose. */
type PagesOnly = unknown[];
/** Only the message's arrival counts. */
type Unread = unknown[];

/** What passes between the main process and the LoL pages. */
export const LOL_IPC_MESSAGE = {
  LOL_SUMMONER_NAME_DETECTED: event<PagesOnly>('LOL_SUMMONER_NAME_DETECTED'),
  LOL_IS_GAME_CLIENT_RUNNING: event<PagesOnly>('LOL_IS_GAME_CLIENT_RUNNING'),
  LOL_LAUNCH_CLIENT: event<PagesOnly>('LOL_LAUNCH_CLIENT'),
  LOL_IMPORT_BUILD: event<PagesOnly>('LOL_IMPORT_BUILD'),
  LOL_IMPORT_RUNES: event<PagesOnly>('LOL_IMPORT_RUNES'),
  LOL_CHANGE_LC_SUMMONER_ROLE: event<[{ riotId: string; oldRole: Rolename; newRole: Rolename }]>(
    'LOL_CHANGE_LC_SUMMONER_ROLE',
  ),
  LOL_LC_OVERALL_STATUS: event<[status: LiveCompanionOverallStatus]>('LOL_LC_OVERALL_STATUS'),
  LOL_LC_GAME_SEARCH_TIME_PAST: event<[ms: number]>('LOL_LC_GAME_SEARCH_TIME_PAST'),
  LOL_LC_READY_CHECK_TIME_PAST: event<[ms: number]>('LOL_LC_READY_CHECK_TIME_PAST'),
  LOL_LC_STATE: event<[state: LcState]>('LOL_LC_STATE'),
  LOL_LC_STATIC_DATA: event<[data: LcStaticDataRecord]>('LOL_LC_STATIC_DATA'),
  LOL_LC_STATIC_DATA_LOADING_STATUS: event<[status: LcStaticDataLoadingStatus]>(
    'LOL_LC_STATIC_DATA_LOADING_STATUS',
  ),
  LOL_LC_POST_GAME_DATA: event<[result: PostGameResult]>('LOL_LC_POST_GAME_DATA'),
  LOL_LC_CHALLENGE_PAUSE: event<[challengeId: string]>('LOL_LC_CHALLENGE_PAUSE'),
  LOL_LC_CHALLENGE_CANCEL: event<[challengeId: string]>('LOL_LC_CHALLENGE_CANCEL'),
  LOL_LC_CHALLENGE_ACTIVATE: event<[challengeId: string]>('LOL_LC_CHALLENGE_ACTIVATE'),
  LOL_LC_CHALLENGE_RESUME: event<[challengeId: string]>('LOL_LC_CHALLENGE_RESUME'),
  LOL_LC_CHALLENGE_RESTART: event<[challengeId: string]>('LOL_LC_CHALLENGE_RESTART'),
  LOL_LC_CHALLENGE_ACKNOWLEDGE: event<[challengeId: string]>('LOL_LC_CHALLENGE_ACKNOWLEDGE'),
  LOL_LC_ARENA_SELECT_BUILD_BY_PRISMATIC: event<[name: string]>('LOL_LC_ARENA_SELECT_BUILD_BY_PRISMATIC'),
  LOL_CURRENT_SUMMONER: event<PagesOnly>('LOL_CURRENT_SUMMONER'),
  LOL_SWIFTPLAY_ON_UPDATE: event<[]>('LOL_SWIFTPLAY_ON_UPDATE'),
  LOL_LC_HIGHLIGHTS_ENABLED: event<[isEnabled: boolean]>('lol-highlights-enabled'),
  LOL_LC_HIGHLIGHTS_VIDEO_RESOLUTION: event<[resolution: VideoResolution]>('lol-highlights-video-resolution'),
  LOL_LC_HIGHLIGHTS_VIDEO_FPS: event<[fps: number]>('lol-highlights-video-fps'),
  LOL_LC_HIGHLIGHTS_AUDIO_SETTINGS: event<[audio: HighlightsAudioSetting]>('lol-highlights-audio-settings'),
  LOL_LC_HIGHLIGHTS_STORAGE_PATH: event<PagesOnly>('lol-highlights-storage-path'),
  LOL_LC_HIGHLIGHTS_STORAGE_LIMIT: event<[megabytes: number]>('lol-highlights-storage-limit'),
  LOL_LC_HIGHLIGHTS_HISTORICAL_POST_GAME_DATA: event<PagesOnly>('lol-highlights-historical-post-game-data'),
  LOL_LC_ALL_HIGHLIGHTS_DATA: event<PagesOnly>('lol-all-highlights-data'),
  LOL_LC_ALL_WEEKLY_HIGHLIGHTS_REPORTS_DATA: event<PagesOnly>('lol-all-weekly-highlights-reports-data'),
  LOL_LC_ALL_WEEKLY_HIGHLIGHTS_REPORTS_CHECK_EXISTENCE: event<PagesOnly>(
    'lol-all-weekly-highlights-reports-check-existence',
  ),
  LOL_LC_HIGHLIGHT_VIDEO_DATA: event<PagesOnly>('lol-highlight-video-data'),
  LOL_LC_HIGHLIGHT_UPLOADED_TO_CDN: event<PagesOnly>('lol-highlight-uploaded-to-cdn'),
  LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_READY: event<[report: WeeklyReportMessage]>(
    'lol-highlights-new-weekly-report-ready',
  ),
  LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_SHOWN: event<[{ isShown: boolean; path?: string }]>(
    'lol-highlights-new-weekly-report-shown',
  ),
  LOL_HIGHLIGHTS_RESET_WEEKLY_REPORTS: event<PagesOnly>('lol-highlights-reset-weekly-reports'),
  LOL_MULTIPLE_SCREEN_TOGGLE: event<Unread>('lol-multiple-screen-toggle'),
  SHOW_CORV_LC_LOL: event<Unread>('SHOW_CORV_LC_LOL'),
  LOL_SHOW_CLIENT: event<PagesOnly>('LOL_SHOW_CLIENT'),
  LOL_ACCEPT_MATCH: event<PagesOnly>('LOL_ACCEPT_MATCH'),
  LOL_DECLINE_MATCH: event<PagesOnly>('LOL_DECLINE_MATCH'),
  LOL_OVERLAY_ENABLED: event<[isEnabled: boolean]>('LOL_OVERLAY_ENABLED'),
} as const;
