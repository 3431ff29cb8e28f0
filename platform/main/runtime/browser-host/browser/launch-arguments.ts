import { existsSync } from 'node:fs';
import type { StartOptions } from '../../app.types';

/** Set to 1 to run without windows on a machine that has a screen. */
const HEADLESS_VARIABLE = 'CORVANTILE_HEADLESS';
/** The displays of a headless run, in the browser's notation: `{0,0 1600x900}{1600,0 1920x1080 devicePixelRatio=1.5}`. */
const SCREENS_VARIABLE = 'CORVANTILE_SCREENS';

export const DEFAULT_SCREENS = '{0,0 1920x1080}';

/** The page that a window shows until it loads its own, already as dark as the app. */
export const BLANK_PAGE = 'data:text/html,<title>%E2%80%8B</title><style>:root{background:%2312121f}</style>';

export interface LaunchSettings extends Pick<StartOptions, 'hardwareAcceleration' | 'switches'> {
  profileFolder: string;
  /** The displays of a headless run; absent where there is a screen. */
  headlessScreens: string | undefined;
  /** A headless browser whose windows nobody ever sees, so that it needs no page to open them from. */
  isOffscreen?: boolean;
}

const FAR_AWAY = '--window-position=-32000,-32000';

const SWITCHES = [
  '--remote-debugging-pipe',
  // A browser that is only a runtime: no greetings, bars, bubbles, updates or traffic of its own.
  '--no-first-run',
  '--no-default-browser-check',

  '--hide-crash-restore-bubble',
  '--noerrdialogs',
  '--disable-auto-reload',
  '--disable-background-networking',
  '--disable-breakpad',
  '--disable-component-update',
  '--disable-component-extensions-with-background-pages',
  '--disable-default-apps',
  '--disable-extensions',
  '--disable-hang-monitor',
  '--disable-sync',
  '--no-pings',
  '--password-store=basic',
  // A hidden window is a minimised one here, and must still answer and keep time.
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
  '--disable-backgrounding-occluded-windows',
  '--disable-ipc-flooding-protection',
  // Local pages load modules from the files beside them.
  '--allow-file-access-from-files',
  '--autoplay-policy=no-user-gesture-required',
];

const ENABLED_FEATURES = [
  // A process for each origin, not each site: only its process tells a stranger's frame from the page's own.
  'StrictOriginIsolation',
  // Neither the network nor the tracing that finds a page's process gets a process of its own.
  'NetworkServiceInProcess2',
  'TracingServiceInProcess',
];

const DISABLED_FEATURES = [
  // A document that came back from the cache would not run its bridge script again.
  'BackForwardCache',
  // One window's crash or hang must not take the others along.
  'ProcessPerSiteUpToMainFrameThreshold',
  'SpareRendererForSitePerProcess',
  'AutofillServerCommunication',
  'CalculateNativeWinOcclusion',
  'HttpsUpgrades',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  // Windows answers a click on one of its own notifications by starting the player's browser. Ours draws them itself.
  'SystemNotifications',
  // Edge's buttons on pictures and videos, and its menu beside selected text.
  'msHoverOverImage',
  'msShowPictureInPictureOverlay',
  'msWebOOUI',
  // Edge lists each page in Alt+Tab, also the unseen ones of the overlays.
  'msWindowTabManagerPublic',
  // Edge signs a new profile in with the player's account, or asks for one where work or school manages the PC.
  'msImplicitSignin',
  'msForceBrowserSignIn',
  // For a new profile they try to log on to Windows and fail, and after ten failures the account is locked.
  'AutofillAiWalletPrivatePasses',
  'AutofillAmbientAutofill',
  // The address bar's popups are pages that are loaded ahead of use, and cost as much memory as all the rest.
  'PreloadTopChromeWebUI',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  'WebUIOmniboxPopup',
];

export function headlessScreensOf(platform: NodeJS.Platform, env: NodeJS.ProcessEnv): string | undefined {
  const hasScreen = platform !== 'linux' || Boolean(env['DISPLAY'] || env['WAYLAND_DISPLAY']);
  return hasScreen && env[HEADLESS_VARIABLE] !== '1' ? undefined : env[SCREENS_VARIABLE] || DEFAULT_SCREENS;
}

/** Linux keeps it in memory. */
const MEMORY_FOLDER = '/dev/shm';

/**
 * Chromium (156) puts its socket on Linux among the temporary files, and does not start when the disk has no room for
 * one more folder.
 */
export function launchEnvironment(env: NodeJS.ProcessEnv): NodeJS.ProcessEnv {
  return existsSync(MEMORY_FOLDER) ? { ...env, TMPDIR: MEMORY_FOLDER } : env;
}

/** What every process of one browser is started with, so that a later one finds the first. */
export function profileArguments(profileFolder: string): string[] {
  // The browser refuses to run as root with its sandbox; `test-type` keeps warning bars out of the windows.
  return [
    `--user-data-dir=${profileFolder}`,
    '--test-type',
    // On Windows a browser may start itself anew, and would leave the pipe behind.
    '--do-not-de-elevate',
    '--edge-skip-compat-layer-relaunch',
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ];
}

/**
 * It must stay longer than 1024 characters: after an update Windows restarts no program with such a command line. A
 * browser that it did restart would hold the profile, with nobody at its pipe.
 */
export function launchArguments(settings: LaunchSettings): string[] {
  const face = settings.headlessScreens
    ? [
        '--headless',
        `--screen-info=${settings.headlessScreens}`,
        // On Windows a headless browser has windows too, and some versions show them.
        ...(settings.isOffscreen ? ['--no-startup-window', FAR_AWAY] : [`--app=${BLANK_PAGE}`]),
      ]
    : // New windows begin as small as can be, until the host has placed or hidden them.
      [
        '--no-startup-window',
        '--window-size=1,1',
        FAR_AWAY,
        // Until a page first paints, the browser shows its theme's ground. The page hears that the player prefers dark.
        '--force-dark-mode',
      ];
  // The browser reads only the last of two such switches, so the caller's features join ours.
  const { 'enable-features': features = [], ...switches } = settings.switches;
  return [
    ...profileArguments(settings.profileFolder),
    ...SWITCHES,
    `--enable-features=${[...ENABLED_FEATURES, features].flat().join(',')}`,
    `--disable-features=${DISABLED_FEATURES.join(',')}`,
    ...(settings.hardwareAcceleration ? [] : ['--disable-gpu']),
    ...Object.entries(switches).map(([name, value]) => (value === true ? `--${name}` : `--${name}=${value}`)),
    ...face,
  ];
}
