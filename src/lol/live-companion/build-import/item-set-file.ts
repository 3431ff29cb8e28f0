import { open, rm } from 'node:fs/promises';
import { makeDir } from '@corvantile/common/core/files/files';
import type { RunningGames } from '@corvantile/common/game-controllers/running-match';
import type { StoreService } from '@corvantile/common/services/store-service/store-service.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { GameItemsImportData } from '@corvantile/game-lol/live-companion/build-import-request';
import { LcuGameItemsImportStatus as Status } from '@corvantile/game-lol/types/build-import';
import type { GameFiles } from '@corvantile/platform/system/game-files';
import { extractLolPath } from '../../client/credentials/game-folders';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

/** For folder and name together; with a slash and the extension it stays below Windows' 260. */
const MAX_PATH_LENGTH = 250;

/** In the local store: the paths of the item sets that are still to be deleted, so that a kill leaves none for good. */
const WRITTEN_FILES = 'lol-item-set-files';

export type Store = Pick<StoreService, 'get' | 'setSync'>;

/** The app's one item set, a file that the game reads when a match begins. */
export class ItemSetFile {
  readonly #games: RunningGames;
  readonly #gameFiles: GameFiles;
  readonly #store: Store;
  /** Whether this run has written one that is still there. */
  #isInUse = false;

  constructor(games: RunningGames, gameFiles: GameFiles, store: Store) {
    this.#games = games;
    this.#gameFiles = gameFiles;
    this.#store = store;
  }

  /** Into the folder of the client that runs, which need not be the stored game folder. */
  async write(data: GameItemsImportData): Promise<Status> {
    try {
      if (data.blocks.length === 0) return Status.EMPTY_BLOCKS_LIST;
      const gameFolder = extractLolPath(this.#games.getGameRunningInfo(OwGameId.LCU_Launcher)?.path);
      if (!gameFolder) return Status.GAME_PATH_NOT_FOUND;
      if (await this.#writeInto(`${gameFolder}/Config/Global/Recommended`, JSON.stringify(itemSetOf(data))))
        return Status.SUCCESS;
      logger.error('Unable to import game items');
    } catch (error) {
      logger.error('Unable to import game items, error:', error);
    }
    return Status.INTERNAL_ERROR;
  }

  /** After a failure, the next call tries again. */
  async delete(): Promise<void> {
    this.#isInUse = false;
    for (const path of this.#written) {
      try {
        await rm(this.#gameFiles.locate(path), { force: true });
        this.#written = this.#written.filter((other) => other !== path);
      } catch (error) {
        logger.error('Unable to delete last build:', error);
      }
    }
  }

  /** Deletes only what an earlier run has left. */
  async deleteLeftOver(): Promise<void> {
    if (!this.#isInUse) await this.delete();
  }

  get #written(): readonly string[] {
    return this.#store.get<string[]>(WRITTEN_FILES, []);
  }

  set #written(paths: readonly string[]) {
    this.#store.setSync(WRITTEN_FILES, paths);
  }

  async #writeInto(folder: string, text: string): Promise<boolean> {
    await makeDir(this.#gameFiles.locate(folder)).catch((error: unknown) =>
      logger.info('Unable to create the item sets folder', getErrorMessage(error)),
    );
    for (const name of fileNames(MAX_PATH_LENGTH - folder.length)) {
      const path = `${folder}/${name}`;
      const file = await open(this.#gameFiles.locate(path), 'w').catch((error: unknown) =>
        logger.info('Unable to write the item set', getErrorMessage(error)),
      );
      if (!file) continue;
      this.#isInUse = true;
      if (!this.#written.includes(path)) this.#written = [...this.#written, path];
      try {
        await file.writeFile(text).finally(() => file.close());
      } catch (error) {
        // A full disk takes every name, but no content.
        await this.delete();
        throw error;
      }
      logger.debug('Item set written', { path });
      return true;
    }
    return false;
  }
}

/** The names that sort before those of all other item sets, best first. */
function* fileNames(longest: number): Iterable<string> {
  for (const lead of [' ', '!']) {
    for (let length = longest; length > 0; length--) yield `${lead.padEnd(length)}.json`;
  }
}

function itemSetOf({ title, championRiotId, blocks }: GameItemsImportData) {
  return {
    title,
    associatedChampions: [championRiotId],
    blocks: blocks.map((block) => ({
      ...block,
      recMath: false,
      minSummonerLevel: -1,
      maxSummonerLevel: -1,
      showIfSummonerSpell: '',
      hideIfSummonerSpell: '',
    })),
    type: 'custom',
    map: 'any',
    mode: 'any',
    priority: true,
    sortrank: 1,
  };
}
