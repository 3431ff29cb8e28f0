import type { App } from '@corvantile/platform/runtime/app.types';
import type { NativeCalls } from '@corvantile/platform/system/native/native-calls.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

const logger = getLogger(LoggingCategory.DesktopBridgeService);
export const ELEVATED_RESTART_ARG = '--elevated-restart';

/** Quits once an elevated instance has been started; otherwise the app goes on as it was. */
export async function restartAsAdmin(app: App, native: NativeCalls): Promise<boolean> {
  const ownArgs = app.argv.slice(1).filter((arg) => arg !== ELEVATED_RESTART_ARG);
  // The new instance would take itself for a second start and end.
  await app.releaseSingleInstanceLock();
  const started = await native
    .runAsAdmin(app.paths.executable, [...app.launchArgs, ...ownArgs, ELEVATED_RESTART_ARG])
    .catch((error: unknown) => {
      logger.error('unable to start elevated', error);
      return false;
    });
  if (started) app.quit();
  else
    logger.warn('restart-as-admin cancelled or failed', { hasLock: await app.requestSingleInstanceLock() });
  return started;
}
