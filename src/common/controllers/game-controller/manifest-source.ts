import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { Timers } from '@corvantile/framework/time/waits';
import type { AppPaths } from '@corvantile/platform/runtime/app.types';
import { writeFileAtomic } from '../../core/files/atomic-write';
import { fileExists } from '../../core/files/files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { EnvService } from '../../services/env-service/env-service.types';
import { jsonParseSafe } from '../../utils/encoding';
import { fetchText } from '../../utils/http';
import { isValidManifest } from './manifest-rules';

export const DOWNLOAD_LIMIT_MS = 30_000;

const logger = getLogger(LoggingCategory.Ngf);

/** The three places that manifests come from. Only valid ones leave here, and nothing here fails. */
export class ManifestSource {
  readonly #defaultFile: string;
  readonly #cacheFile: string;
  readonly #env: EnvService;
  readonly #clock: Timers;
  #lastAcceptedResponse: string | undefined;

  constructor(paths: AppPaths, env: EnvService, clock: Timers) {
    this.#defaultFile = join(paths.resources, 'data', 'game-manifest', 'manifest.json');
    this.#cacheFile = join(paths.userData, 'manifest.json');
    this.#env = env;
    this.#clock = clock;
  }

  /** What ships with the app. */
  readDefaults(): Promise<GameManifest[]> {
    return this.#loadManifest(this.#defaultFile);
  }

  /** The last accepted download. */
  readCached(): Promise<GameManifest[]> {
    return this.#loadManifest(this.#cacheFile);
  }

  /**
   * Answers the list, and caches it, only when it is usable and has changed; null when it could not be had. Calls must
   * not overlap.
   */
  async download(): Promise<GameManifest[] | null | undefined> {
    const address = this.#env.getConfig().gameManifestUrl;
    if (!address) return undefined;
    try {
      const { ok, status, text } = await fetchText(this.#clock, DOWNLOAD_LIMIT_MS, address, {
        redirect: 'follow',
      });
      if (!ok) throw new Error(`HTTP ${status}`);
      return text === this.#lastAcceptedResponse ? undefined : await this.#accept(text);
    } catch (error) {
      logger.error(`Failed to sync manifests from cloud: ${error}`);
      return null;
    }
  }

  async #accept(text: string): Promise<GameManifest[] | undefined> {
    const list = jsonParseSafe(text);
    if (!Array.isArray(list)) {
      logger.error('Received manifest is not an array. Ignoring.');
      return undefined;
    }
    const manifests = this.#validOnes(list);
    if (manifests.length === 0) {
      logger.error('No valid manifests found in cloud response. Disk cache protected.');
      return undefined;
    }
    try {
      await writeFileAtomic(this.#clock, this.#cacheFile, JSON.stringify(manifests));
      this.#lastAcceptedResponse = text;
    } catch (error) {
      // The disk may be full. The manifests serve this run all the same, and the next download is cached.
      logger.error(`Failed to cache manifests: ${error}`);
    }
    return manifests;
  }

  async #loadManifest(path: string): Promise<GameManifest[]> {
    try {
      const list = (await fileExists(path)) && jsonParseSafe(await readFile(path, 'utf8'));
      return Array.isArray(list) ? this.#validOnes(list) : [];
    } catch (error) {
      logger.error(`Error loading manifest from ${path}:`, error);
      return [];
    }
  }

  #validOnes(list: unknown[]): GameManifest[] {
    return list.filter((entry) => isValidManifest(entry, this.#env.getVersion()));
  }
}
