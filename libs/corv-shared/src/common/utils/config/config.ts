import { DEFAULT_CONFIG, type SharedConfig } from './defaults';

let config: Readonly<SharedConfig> = { ...DEFAULT_CONFIG };

/** The record of this process or page. Each holds its own. */
export function getConfig(): Readonly<SharedConfig> {
  return config;
}

// @unused
export function setConfig(record: SharedConfig): void {
  config = record;
}

export function setConfigPartially(fields: Partial<SharedConfig>): void {
  config = { ...config, ...fields };
}
