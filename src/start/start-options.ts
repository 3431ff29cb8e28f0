import { CLIENT_USER_AGENT } from '@corvantile/common/core/client-name';
import { RESTART_ATTEMPT_ARG } from '@corvantile/corv-shared/desktop/launch';
import type { App, StartOptions } from '@corvantile/platform/runtime/app.types';

const APP_USER_MODEL_ID = 'com.electron.corvantile-desktop';
/** Where a developer serves the web app, with a certificate of their own making. */
const DEVELOPMENT_WEB_APP = 'https://corvantile.localhost:3000';

export function startOptions({ isPackaged, argv }: Pick<App, 'isPackaged' | 'argv'>): StartOptions {
  return {
    appUserModelId: isPackaged ? APP_USER_MODEL_ID : `${APP_USER_MODEL_ID}.dev`,
    hardwareAcceleration: !argv.includes('--disable-gpu'),
    switches: {
      'enable-features': 'DocumentPolicyIncludeJSCallStacksInCrashReports',
      'enable-precise-memory-info': true,
    },
    userAgentSuffix: ` ${CLIENT_USER_AGENT}`,
    trustedCertificateOrigins: isPackaged ? [] : [DEVELOPMENT_WEB_APP],
  };
}

/** How often the watchdog has restarted the app in a row. */
export function readRestartAttempt(argv: readonly string[]): number {
  const argument = argv.find((candidate) => candidate.startsWith(RESTART_ATTEMPT_ARG));
  const count = Number.parseInt(argument?.slice(RESTART_ATTEMPT_ARG.length) ?? '', 10);
  return count > 0 ? count : 0;
}
