import { getLogger } from '../../core/logger/logger';
import type { EnvTable } from '../../utils/env';
import { type EnvConfig, readEnvConfig } from './env-config';
import type { EnvService } from './env-service.types';

/** What a deployment can leave out, by the key of its address. */
const OPTIONAL_FEATURES = {
  CDN_URL: "the overlays' pictures",
  GAME_DATA_MIRROR_URL: "players' icons",
  SUPPORT_URL: 'feedback from the tray',
  NOTIFICATION_GQL_HTTP_URL: 'notifications',
  GAME_MANIFEST_URL: 'new manifests of further games',
  GAME_EVENTS_UPLOAD_API: 'the upload of game events',
  GAME_SAMPLES_UPLOAD_API: 'the upload of screen samples',
  UPDATE_URL: 'updates',
};

export class EnvServiceImpl implements EnvService {
  readonly #config: EnvConfig;
  readonly #version: string;

  constructor(table: EnvTable, appVersion: string) {
    this.#config = readEnvConfig(table);
    this.#version = appVersion;
    for (const [key, feature] of Object.entries(OPTIONAL_FEATURES))
      if (!table[key]) getLogger().info(`off, since the deployment has no ${key}: ${feature}`);
  }

  getConfig(): EnvConfig {
    return this.#config;
  }

  getVersion(): string {
    return this.#version || 'N/A';
  }

  getAppName(): string {
    return 'Corvantile Desktop';
  }
}
