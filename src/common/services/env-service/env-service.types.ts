import type { EnvConfig } from './env-config';

/** The deployment's settings, as the build fixed them. */
export interface EnvService {
  /** The same record for every caller. */
  getConfig(): EnvConfig;
  /** The version of the installed app, or "N/A". */
  getVersion(): string;
  getAppName(): string;
}
