/*
 * Answers the calls that web pages make to the desktop side about League of Legends: settings,
 * folder dialogs, commands to the game client and the start of a page. Nearly all of it forwards
 * to the objects given to the constructor and keeps no state of its own, so each answer is as
 * fresh as its source. The exception is `windowInitialize`, which hands a starting page its
 * credentials and decides whether the active window may come forward.
 */
import { mayBeInMatch, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import type { AuthService } from '@corvantile/common/services/auth-service/auth-service.types';
import type {
  WindowControl,
  WindowsManagerService,
} from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import {
  DesktopWindowTypeElectron,
  GameFolderStatus,
} from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { WindowToken } from '@corvantile/corv-shared/desktop/manifest/window-token';
import type { LolClientBridge } from '@corvantile/game-lol/desktop-bridge';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import type { System } from '@corvantile/platform/system/system.types';
import {
  openSelectFolderDialogInCurrentWindow,
  openSelectGameDialogInCurrentWindow,
} from '../client/game-folder/folder-dialogs';
import type { LolGamePathServiceImpl } from '../client/game-folder/lol-game-path-service';
import type { LcuApiService } from '../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolDesktopBridge);

/**
 * Companion pages of both games are told apart by token, not by window type. Typed as plain
 * strings, so `includes` accepts whatever token a page sends.
 */
const COMPANION_TOKENS: readonly string[] = [WindowToken.LC_LOL_TOKEN, WindowToken.LC_TFT_TOKEN];

type Settings = Pick<SettingsAccess, 'get' | 'set'>;
type Displays = Pick<DisplaysAccess, 'getDisplaysCount'>;
type Auth = Pick<AuthService, 'getCurrentAuthCredentials'>;
type Windows = Pick<WindowControl, 'getActiveWindow' | 'reveal' | 'changeActiveWindowByGame'> &
  Pick<WindowsManagerService, 'getWindow'>;
type GamePath = Pick<LolGamePathServiceImpl, 'hasValidPath' | 'onLaunchClient'>;
/**
 * Holds the runtime rather than its `desktop`, which is thus read anew for each dialog.
 */
type Dialogs = { desktop: Pick<Desktop, 'chooseFolder'> };

export class LolDesktopBridgeServiceImpl implements LolClientBridge {
  readonly #settings: Settings;
  readonly #displays: Displays;
  readonly #auth: Auth;
  readonly #windows: Windows;
  readonly #client: LcuApiService;
  readonly #gamePath: GamePath;
  readonly #runtime: Dialogs;
  readonly #system: Pick<System, 'gameFiles'>;
  readonly #games: RunningGames;

  constructor(
    settings: Settings,
    displays: Displays,
    auth: Auth,
    windows: Windows,
    client: LcuApiService,
    gamePath: GamePath,
    runtime: Dialogs,
    system: Pick<System, 'gameFiles'>,
    games: RunningGames,
  ) {
    this.#settings = settings;
    this.#displays = displays;
    this.#auth = auth;
    this.#windows = windows;
    this.#client = client;
    this.#gamePath = gamePath;
    this.#runtime = runtime;
    this.#system = system;
    this.#games = games;
  }

  /**
   * Arrow fields keep `this` when a method is passed on its own. They read the private fields only
   * when called, so it does no harm that they are set up before the constructor's body runs.
   */
  readonly getDefaultSerializableState = () => ({
    lcAsSeparateWindowEnabled: this.isLcAsSeparateWindowEnabled(),
    highlightsIsEnabled: this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED),
  });

  /**
   * Needs a second display and a setting that is not switched on; an unset one counts as allowed.
   * With two displays and no setting this is true, with one display it is false whatever the
   * setting says. `LolWindowControllerImpl` closes the companion when it gets false.
   */
  readonly isLcAsSeparateWindowEnabled = () =>
    this.#displays.getDisplaysCount() > 1 &&
    !this.#settings.get(LolSettingsKey.LOL_LC_DISABLE_MULTIPLE_SCREENS);

  // Folders

  readonly openSelectGameDialogInCurrentWindow = () =>
    openSelectGameDialogInCurrentWindow(this.#settings, this.#runtime.desktop, this.#system.gameFiles);

  readonly openSelectFolderDialogInCurrentWindow = () =>
    openSelectFolderDialogInCurrentWindow(this.#settings, this.#runtime.desktop);

  /**
   * A check that fails with an error rejects here too, and is not reported as `NOT_FOUND`.
   */
  readonly getGameFolderPathStatus = async () =>
    (await this.#gamePath.hasValidPath()) ? GameFolderStatus.FOUND : GameFolderStatus.NOT_FOUND;

  // The game client

  readonly getCurrentSummoner = () => this.#client.getSummonerWithIcon();
  readonly showClient = () => this.#client.showLeagueClient();
  readonly acceptMatch = () => this.#client.acceptMatch();
  readonly declineMatch = () => this.#client.declineMatch();
  /**
   * Running means connected here: the answer comes from the API service, not from a look at
   * processes.
   */
  readonly isGameClientRunning = () => this.#client.isConnected();
  readonly launchClient = () => this.#gamePath.onLaunchClient();

  /**
   * The order matters: the credentials are awaited first, so that the match and the windows are
   * judged as they are after the wait, not before it.
   */
  readonly windowInitialize: LolClientBridge['windowInitialize'] = async (windowToken, windowType) => {
    if (windowType !== DesktopWindowTypeElectron.MAIN && windowType !== DesktopWindowTypeElectron.LC) {
      throw new Error('OW support only MAIN or LC window through the IPC');
    }
    logger.info('corv-web initialize - start initialization', { windowToken, windowType });
    const token = await this.#auth.getCurrentAuthCredentials();
    // Leaves before any window is touched, signed in or not, so a companion page that starts never
    // moves the main window.
    if (COMPANION_TOKENS.includes(windowToken)) {
      logger.info('corv-web initialize - no need to bring to front', { windowToken });
      return token;
    }
    // Null stands for no game, as in `ClientGreeter` when nobody is signed in.
    if (!token) {
      logger.info('corv-web initialize - no credentials found, restoring root window');
      this.#windows.changeActiveWindowByGame(null);
      return null;
    }
    // A page also starts unasked, after a crash or when the network is back.
    if (mayBeInMatch(this.#games)) return { token };
    const activeWindow = this.#windows.getActiveWindow();
    // A minimised window stays down. If no window is found, the test gives undefined and the code
    // goes on to `reveal`.
    if (this.#windows.getWindow(activeWindow)?.isMinimized()) return { token };
    logger.info('corv-web initialize - restoring active window', { activeWindow });
    this.#windows.reveal(activeWindow);
    return { token };
  };
}
