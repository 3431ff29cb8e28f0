import type { LogFolder } from '@corvantile/common/core/logger/log-folder';
import type { Registry } from '@corvantile/common/core/registry/registry';
import type { Logger } from '@corvantile/framework/log-levels';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Platform } from '@corvantile/platform/platform.types';

/** For each step alone: one that stalls must not cost the later ones, the settings among them, their last write. */
const STEP_LIMIT_MS = 3000;

export interface Ending {
  platform: Platform;
  registry: Registry;
  logs: LogFolder;
  log: Logger;
  endWatchdog(): void;
  flushReports(): Promise<unknown>;
}

/** Holds the exit back until the services have ended and everything is on disk. */
export function finishBeforeExit(ending: Ending): void {
  const { platform, registry, logs, log, endWatchdog, flushReports } = ending;
  const { app } = platform.runtime;
  const guarded = async (step: () => Promise<unknown>) => {
    await withTimeLimit(platform.clock, STEP_LIMIT_MS, step).catch((error: unknown) =>
      log.error('quit step failed', error),
    );
  };
  const finish = async (exitCode: number) => {
    await registry.end(guarded);
    // After the services, one of which may hang; before the reports and logs, which tell how it went.
    // An app that has broken down needs its watchdog to come back.
    if (exitCode === 0) endWatchdog();
    await guarded(flushReports);
    await guarded(() => logs.closeAllLoggers());
    app.exit(exitCode);
  };
  let finishing: Promise<void> | undefined;
  app.on('will-quit', (event, exitCode) => {
    event.preventDefault();
    finishing ??= finish(exitCode);
  });
}
