import { OW_GAME_LAUNCH_ARG, RESTART_ATTEMPT_ARG } from '@corvantile/corv-shared/desktop/launch';
import { UPDATED_ARG } from '@corvantile/installers/install-request';
import { ELEVATED_RESTART_ARG } from '../../services/desktop-bridge-service/restart-as-admin';
import { isDeepLinkLaunch } from './deep-links';

export const AUTOSTART_ARG = '--autostart';
const SHORTCUT_ARG_PREFIX = '--source-shortcut=';
const HELPER_PROCESS_ARGS = ['--service', '--watchdog'];
/**
 * With forward slashes on purpose. Every command line holds the executable's path, with backslashes; if that
 * counted, starting the app again would never bring its window to the front.
 */
const INSTALL_PATH_SUFFIX = '/programs/corvantile-desktop/corvantile.exe';

/** Whether the overlay platform started the executable, not the user. */
export function isOwNativeLaunch(argv: readonly string[]): boolean {
  if (argv.some((arg) => arg.startsWith(SHORTCUT_ARG_PREFIX))) return false;
  return argv.some((arg) => arg === OW_GAME_LAUNCH_ARG || arg.toLowerCase().endsWith(INSTALL_PATH_SUFFIX));
}

/** Started for a game, the app stays in the tray: no window may come before the game unasked. */
export function describeLaunch(argv: readonly string[]) {
  const isNativeLaunch = isOwNativeLaunch(argv);
  const hasGameLaunchArg = argv.includes(OW_GAME_LAUNCH_ARG);
  const isDeepLink = isDeepLinkLaunch(argv);
  const shouldSkipRestore = isNativeLaunch && hasGameLaunchArg && !isDeepLink;
  return { isNativeLaunch, hasGameLaunchArg, isDeepLink, shouldSkipRestore };
}

/** Whether the watchdog, an installer or the user's log-in has started the app. A game may already be running. */
export function isStartedUnasked(argv: readonly string[]): boolean {
  // The player has asked for this one, which has the earlier start's arguments too.
  if (argv.includes(ELEVATED_RESTART_ARG)) return false;
  return argv.some(
    (arg) => arg === AUTOSTART_ARG || arg === UPDATED_ARG || arg.startsWith(RESTART_ATTEMPT_ARG),
  );
}

/** One that the player hasn't asked for brings no window up: he may have been quicker, and be in a match by now. */
export function isSecondStartIgnored(argv: readonly string[]): boolean {
  if (argv.some((arg) => HELPER_PROCESS_ARGS.includes(arg)) || isStartedUnasked(argv)) return true;
  return isOwNativeLaunch(argv) && !isDeepLinkLaunch(argv);
}
