import { adoptImageAddresses } from '@corvantile/corv-shared/common/consts/deployment';
import { createPlatform } from '@corvantile/platform/create-platform';
import { readBuildInfo } from './build-info';
import { reportErrorsTo } from './start/error-client';
import { mainApp } from './start/main-app';
import { connectAsBrowser } from './start/network';
import { openBootstrapLog } from './start/start-logs';

/** Joins the real process and the real platform to the main start. */
export async function startMainApp(appFolder: string): Promise<void> {
  const { build, envTable } = readBuildInfo(appFolder);
  adoptImageAddresses(envTable);
  const platform = createPlatform(
    build,
    envTable.PLATFORM_CONTROL_URL,
    envTable.PLATFORM_HELPER_STAGE,
    envTable.PLATFORM_STAGED_DRIVES,
  );
  const errorClient = build.isPackaged ? reportErrorsTo(envTable, build.version) : undefined;
  const { logs, log } = openBootstrapLog(platform.runtime.app.paths.logs);

  for (const kind of ['uncaughtException', 'unhandledRejection']) {
    process.on(kind, (error: unknown) => {
      log.error(kind, error);
      errorClient?.reportException(error);
    });
  }
  // A console that has gone must not turn every line written to it into an uncaught exception.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
  process.env.FORCE_COLOR = '1';

  await mainApp({
    platform,
    envTable,
    logs,
    log,
    flushReports: async () => errorClient?.flush(),
    async loadServices() {
      const services = await import('./start/services');
      // The browser is still starting, so that this costs no time.
      connectAsBrowser(log, platform);
      return services;
    },
  });
}
