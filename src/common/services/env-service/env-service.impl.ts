import type { EnvTable } from '../../utils/env';
import { type EnvConfig, readEnvConfig } from './env-config';
import type { EnvService } from './env-service.types';

export class EnvServiceImpl implements EnvService {
  readonly #config: EnvConfig;
  readonly #version: string;

  constructor(table: EnvTable, appVersion: string) {
    this.#config = readEnvConfig(table);
    this.#version = appVersion;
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
