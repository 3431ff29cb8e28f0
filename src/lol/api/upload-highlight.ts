import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { CorvClientPlatform } from '@corvantile/corv-shared/common/types/environment.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import {
  type LolHighlightInput,
  LolHighlightUploadMutationQuery,
} from '@corvantile/game-lol/api/highlights/operations.generated';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

/** Enough for a long clip on a slow line. */
const UPLOAD_LIMIT_MS = 10 * MINUTE;

/** Gives the answer's body whatever its status, or the failure in its place. Never fails. */
// @unused
export async function uploadHighlightMutation(
  data: LolHighlightInput,
  token: string,
  apiUrl: string,
  videoBin: Blob,
  imageBin: Blob,
): Promise<unknown> {
  const body = new FormData();
  body.append('operations', JSON.stringify({ query: LolHighlightUploadMutationQuery, variables: { data } }));
  body.append('map', '{ "0": ["variables.data.video"], "1": ["variables.data.preview"] }');
  body.append('0', videoBin);
  body.append('1', imageBin);
  const headers = {
    accept: 'application/json, text/plain, */*',
    Authorization: token,
    'User-Agent': CorvClientPlatform.OVERWOLF,
    'x-corv-client': CorvClientPlatform.OVERWOLF,
    'x-corv-user-agent': 'ow-corvantile-desktop',
    'x-corv-proxy-gql-ops-name': 'LolHighlightUploadMutation',
  };
  try {
    const response = await fetch(apiUrl, {
      method: 'POST',
      headers,
      body,
      signal: AbortSignal.timeout(UPLOAD_LIMIT_MS),
    });
    return await response.json();
  } catch (error) {
    // The complaint about a malformed header quotes it.
    const reason = getErrorMessage(error);
    logger.error('Failed to upload highlight', data, token ? reason.replaceAll(token.trim(), '***') : reason);
    return error;
  }
}
