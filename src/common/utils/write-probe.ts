import { writeFile } from 'node:fs/promises';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { Logger } from '@corvantile/framework/log-levels';
import type { GameFiles } from '@corvantile/platform/system/game-files';

/** Windows tells whether a folder can be written only by trying. The probe file stays there. */
export async function hasAccessToWriteFiles(
  gameFiles: GameFiles,
  gamePath: string,
  logger: Logger,
): Promise<boolean> {
  try {
    await writeFile(gameFiles.locate(`${gamePath}/corv_test.txt`), '1');
    return true;
  } catch (error) {
    logger.debug('no access to write files', getErrorMessage(error));
    return false;
  }
}
