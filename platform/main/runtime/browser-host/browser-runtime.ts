/*
 * Builds the parts of the runtime, connects them and returns them as one object. Two supervisors
 * with different idle times look after the browsers: the windows and the app get both, while
 * cookies, the utility page and the played user work with the first alone. The other parts exist
 * once and are shared, so that windows, private requests and the returned runtime refer to the
 * same state. The order of construction follows what each part needs from the ones before it.
 */
import type { Control } from '../../control/control.types';
import type { System } from '../../system/system.types';
import type { BuildFacts } from '../app.types';
import type { Runtime } from '../runtime.types';
import { appPathsOf } from './app/app-paths';
import { BrowserApp, type OwnProcess } from './app/browser-app';
import { BrowserDisplays } from './browser-displays';
import { BrowserMessages } from './browser-messages';
import { BrowserSupervisor } from './browser/browser-supervisor';
import { headlessScreensOf } from './browser/launch-arguments';
import { BrowserDesktop } from './desktop/browser-desktop';
import { UtilityPage } from './desktop/utility-page';
import { LastWords } from './pages/last-words';
import { SyncAnswers } from './pages/sync-answers';
import { PlayedDesktop } from './played/played-desktop';
import { playUser } from './played/played-user';
import { createEncryption } from './protected-encryption';
import { BrowserCookies } from './web/browser-cookies';
import { BrowserWeb } from './web/browser-web';
import { answerPrivateRequests } from './web/private-requests';
import { BrowserWindows } from './windows/browser-windows';

/** In the tray the app is to cost little, but a player often opens the next window soon. */
const UNUSED_MS = 60_000;
/** The browser that draws overlays is kept for a moment, since a game may start itself anew. */
const OFFSCREEN_UNUSED_MS = 1000;

export interface BrowserRuntimeOptions {
  build: BuildFacts;
  system: System;
  /**
   * When given, the desktop is a `PlayedDesktop` instead of a `BrowserDesktop`, and `playUser`
   * gets the main supervisor, the windows and the displays.
   */
  control?: Control;
  /**
   * Its environment decides the paths and the headless screens. The platform is still read from
   * the real process.
   */
  ownProcess?: OwnProcess;
}

/**
 * The runtime as it really runs: this process, and every window a page in an installed Chromium-family
 * browser, driven over its debugging pipe. Nothing is started before `app.start`.
 */
export function createBrowserRuntime({
  build,
  system,
  control,
  ownProcess = process,
}: BrowserRuntimeOptions): Runtime {
  const paths = appPathsOf(build, ownProcess.env);
  const headlessScreens = headlessScreensOf(process.platform, ownProcess.env);
  // Only undefined stands for a real screen; whatever else the function returns counts as
  // headless.
  const hasScreen = headlessScreens === undefined;

  const supervisor = new BrowserSupervisor(UNUSED_MS);
  const offscreenSupervisor = new BrowserSupervisor(OFFSCREEN_UNUSED_MS);
  const displays = new BrowserDisplays(system.native, hasScreen);
  const messages = new BrowserMessages();
  const syncAnswers = new SyncAnswers();
  const lastWords = new LastWords();
  const cookies = new BrowserCookies(supervisor);
  // The arrow function keeps `cookies` as the receiver when the windows call this later.
  const onCookiesChanged = () => cookies.checkSoon();
  const web = new BrowserWeb(cookies);
  // `messages` serves here as the inbox and is also returned below, so what pages send reaches the
  // handlers that the app registers there.
  const windows = new BrowserWindows({
    supervisor,
    offscreenSupervisor,
    displays,
    hasScreen,
    system,
    inbox: messages,
    syncAnswers,
    lastWords,
    web,
    onCookiesChanged,
  });
  // Both supervisors get the same objects, so a private request meets the same windows and pending
  // answers whichever browser it comes from.
  for (const each of [supervisor, offscreenSupervisor])
    answerPrivateRequests(each, { windows, web, syncAnswers, lastWords });
  // Either kind of desktop is made from these same parts, so a played one differs only by its
  // `control`.
  const desktopParts = {
    appName: build.name,
    appFolder: build.appFolder,
    system,
    utilityPage: new UtilityPage(supervisor),
    hasScreen,
  };
  if (control) playUser(control, supervisor, windows, displays);

  return {
    app: new BrowserApp({
      build,
      paths,
      system,
      ownProcess,
      headlessScreens,
      supervisor,
      offscreenSupervisor,
      windows,
      displays,
    }),
    windows,
    messages,
    web,
    displays,
    desktop: control ? new PlayedDesktop(desktopParts, control) : new BrowserDesktop(desktopParts),
    encryption: createEncryption(system, paths.userData),
  };
}
