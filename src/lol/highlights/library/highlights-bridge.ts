/*
 * Joins the bridge's calls to the parts behind them: paged lists come from the manager, a match's
 * past highlights and the storage path go to the service, single records to the store. Marking an
 * upload and resetting the reports write to the store first and touch the manager's cache
 * afterwards, so that its lists do not fall behind.
 */
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { LolHighlightsBridge } from '@corvantile/game-lol/highlights/highlights-bridge';
import { getHLThumbnailURL, getHLVideoURL } from '@corvantile/game-lol/highlights/video-item';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LolGameHighlightsServiceImpl } from '../recording/highlights-service';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import type { LolGameHighlightsManagerServiceImpl } from './highlights-manager';

export function createHighlightsBridge(
  manager: LolGameHighlightsManagerServiceImpl,
  db: LolGameHighlightsDbServiceImpl,
  service: LolGameHighlightsServiceImpl,
  settings: Pick<SettingsAccess, 'set'>,
): LolHighlightsBridge {
  return {
    getAllHighlightsData: (index, count, type, champion, tag, sort) =>
      manager.getHighlights(index, count, { type, champion, tag, sort }),
    getPostGameHistoricalHighlights: (matchId) => service.getPostGameHistoricalHighlights(matchId),
    changeHighlightsStoragePath: (path) => service.highlightsStoragePathChanged(path),
    getAllWeeklyHighlightsReportsData: (index, count) => manager.getWeeklyHighlightsReports(index, count),
    checkAllWeeklyHighlightsReportsExistence: () => manager.checkIfReportsExist(),

    async getHighlightVideoData(id, matchId) {
      // The record is looked up just to answer null for an unknown clip; the addresses are built
      // from the ids, with the match first.
      if (!(await db.getHighlightById(id, matchId))) return null;
      return { videoURL: getHLVideoURL(matchId, id), thumbnailURL: getHLThumbnailURL(matchId, id) };
    },

    async updateHighlightUploadedToCDN(id, matchId, cdnId, reportId) {
      // The clip and its copy in a report are written side by side. The result tells of the clip
      // alone, and if either write fails the call rejects with the cache unpatched.
      const [isUpdated] = await Promise.all([
        db.updateHighlightById(id, matchId, { cdnId }),
        reportId ? db.updateReportHighlight(reportId, id, { cdnId }) : undefined,
      ]);
      if (isUpdated) manager.patchHighlightsCacheAfterUploadingToCdn(id, cdnId);
      return isUpdated;
    },

    async resetHighlightsWeeklyReports() {
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_LAUNCH_TIME, null);
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT, 0);
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAST_REPORT_TIME, null);
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_IS_FIRST_REPORT_CREATED, false);
      await db.removeAllWeeklyHighlightsReportsData();
      // Must follow the removal: a list read before it could be cached with the old reports.
      manager.clearCache();
      return 'done';
    },
  };
}
