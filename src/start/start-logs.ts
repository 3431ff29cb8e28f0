import { mkdirSync } from 'node:fs';
import { captureSentry } from '@corvantile/common/core/error-reports/error-reports';
import { LogFolder } from '@corvantile/common/core/logger/log-folder';
import { MiB, startCategoryLogs } from '@corvantile/common/core/logger/logger';
import type { EnvTable } from '@corvantile/common/utils/env';
import type { Logger } from '@corvantile/framework/log-levels';

/** The bootstrap log has a fixed level, so that it can tell why a start with a wrong one failed. */
export function openBootstrapLog(folder: string): { logs: LogFolder; log: Logger } {
  try {
    mkdirSync(folder, { recursive: true });
  } catch (error) {
    console.error(`Error creating log dir ${folder}`, error);
    captureSentry(`Error creating log dir ${folder}`, error);
  }
  const logs = new LogFolder(folder);
  const log = logs.createFileLogger({
    baseName: 'bootstrap',
    level: 'info',
    maxSizeBytes: 5 * MiB,
    maxTotalFiles: 10,
  });
  return { logs, log };
}

/** Fails on a level that is none. */
export function openCategoryLogs(logs: LogFolder, envTable: EnvTable): void {
  startCategoryLogs(envTable.APP_LOGGING_LEVEL ?? 'debug', (baseName, config) =>
    logs.open({ baseName, maxSizeBytes: config.archiveAboveSize, maxTotalFiles: config.maxArchiveFiles }),
  );
}
