/*
 * Serves stored clip videos and thumbnails over the app's own scheme. The address gives the kind,
 * match and id; the record from the store and the storage folder then give the path of the file. A
 * step that finds nothing ends in undefined, which the outer handler turns into a 404, and a
 * failure is logged on the way.
 */
import { fileResponse } from '@corvantile/common/core/files/file-response';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { getLogger, LolLoggingCategory } from '../../logging';
import { getHighlighThumbnailPath, getHighlighVideoPath } from '../store/clip-paths';
import type { LoLPostGameHighlightsSettingsImpl } from '../store/highlight-settings';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';

const logger = getLogger(LolLoggingCategory.LolProtocolHandler);

const FILE_KINDS = new Map([
  ['video', { pathOf: getHighlighVideoPath, type: 'video/mp4' }],
  ['thumbnail', { pathOf: getHighlighThumbnailPath, type: 'image/jpeg' }],
]);

type Db = Pick<LolGameHighlightsDbServiceImpl, 'getHighlightById'>;
type Folders = Pick<LoLPostGameHighlightsSettingsImpl, 'findStoragePath'>;

/**
 * Answers `app://lol/video/<match id>/<id>` and `app://lol/thumbnail/…`, and all else with 404. The address only
 * names a record: no part of it enters the file's path.
 */
export function clipSchemeHandler(db: Db, folders: Folders): (request: Request) => Promise<Response> {
  async function serve(request: Request): Promise<Response | undefined> {
    // The host is no part of pathname: /video/12/abc gives video, 12 and abc once the filter has
    // dropped the empty piece before the first slash.
    const [kindName = '', matchId = '', id, ...rest] = new URL(request.url).pathname
      .split('/')
      .filter(Boolean);
    const kind = FILE_KINDS.get(kindName);
    if (!kind || !id || rest.length > 0) return undefined;
    const record = await db.getHighlightById(id, parseInt(matchId, 10));
    const folder = await folders.findStoragePath();
    return record && folder
      ? fileResponse(kind.pathOf(folder, record), request, { 'content-type': kind.type })
      : undefined;
  }

  return async (request) => {
    // Since serve is async, an address that cannot be parsed rejects and is caught here too.
    const response = await serve(request).catch((error: unknown) =>
      logger.error('unable handle request', request.url, getErrorMessage(error)),
    );
    return response ?? new Response('Not found', { status: 404 });
  };
}
