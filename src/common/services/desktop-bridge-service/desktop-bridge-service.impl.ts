/*
 * Answers the calls that pages make to the desktop app, from settings and windows to sign-in, the
 * clipboard, updates and game data. Most operations pass the call straight to one service and
 * return what it gives. Some act on a service first and then dispatch an event on the common bus,
 * so that listeners find the change already requested. Apart from a few values read at
 * construction, the state lives in those services.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import type { DesktopBridgeContract as Contract } from '@corvantile/corv-shared/desktop/bridge/desktop-bridge-contract';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { ServiceKey } from '@corvantile/framework/keys';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { Registry } from '../../core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import { toGameWindowInfo } from '../../utils/window';
import { openUrlInDefaultBrowser } from '../platform-service/misc.utils';
import { CMP_SETTINGS_ACCEPTED_STORE_KEY } from '../store-service/store-keys';
import type { DesktopBridgeService } from './desktop-bridge-service.types';
import { restartAsAdmin } from './restart-as-admin';
import { isSignInPage, openSignedIn } from './signed-in-links';

const logger = getLogger(LoggingCategory.DesktopBridgeService);

/**
 * Hands each call of a page to the service that owns the matter. That is nearly every service, and the game
 * controller comes only later, so it takes the registry and looks its collaborators up when called.
 *
 * The operations are arrow functions because game bridges derive from this class, and theirs are called without
 * a receiver. Any member that is not `#private` reaches the pages.
 */
export class DesktopBridgeServiceImpl implements DesktopBridgeService {
  /**
   * A constant, not a value read from the running process.
   */
  readonly platform = 'win32';
  readonly version: string;
  readonly logsPath: string;
  readonly #registry: Registry;

  constructor(registry: Registry) {
    this.#registry = registry;
    // The environment and platform services must be resolvable before this object is made, because
    // their values are read once here. The others are needed only when an operation asks for them.
    this.version = this.#get(Key.EnvService).getVersion();
    this.logsPath = this.#get(Key.PlatformService).paths.logs;
  }

  readonly windowInitialize: Contract['windowInitialize'] = async (game, windowType) => {
    // Any other window type is turned away before the credentials are asked for. As the function
    // is async, the page sees a rejected promise and not a throw.
    if (windowType !== DesktopWindowTypeElectron.MAIN && windowType !== DesktopWindowTypeElectron.LC) {
      throw new Error('OW support only MAIN or LC window through the IPC');
    }
    logger.info('corv-web initialize - start initialization', { game, windowType });
    return { token: await this.#get(Key.AuthService).getCurrentAuthCredentials() };
  };

  // Settings and language

  readonly settingsV2: Contract['settingsV2'] = () => this.#get(Key.AppSettingsService);

  readonly getOpenAtLogin = () => this.#get(Key.AppSettingsService).get(CommonSettingsKey.OPEN_AT_LOGIN);

  readonly setOpenAtLogin = (openAtLogin: boolean) => {
    // At once for the page that asks again; the log-in item itself follows the event.
    this.#get(Key.AppSettingsService).set(CommonSettingsKey.OPEN_AT_LOGIN, openAtLogin);
    this.#get(Key.CommonEventBus).dispatchEvent(CommonEventBusKeys.SET_OPEN_AT_LOGIN, openAtLogin);
  };

  /**
   * The settings are reset before the event goes out, so a listener that reads them finds the
   * defaults. The window size follows after that.
   */
  readonly resetAppSettings = () => {
    logger.info('reset app settings');
    this.#get(Key.AppSettingsService).resetToDefault();
    this.#get(Key.CommonEventBus).dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    this.#get(Key.WindowsManagerService).adjustWindowSizeToDefaultSize();
    // The call returns without waiting for the sign-out, so a page cannot take its return as a
    // sign that the user is signed out. The path leads to the start of onboarding.
    void this.signOut(AppPath.ONBOARDING_ROOT);
  };

  /**
   * The language has to be changed before the reload is announced, or the pages could come up in
   * the old one.
   */
  readonly setCurrentLang = (lang: string) => {
    this.#get(Key.I18n).setCurrentLang(lang);
    this.#get(Key.CommonEventBus).dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD);
  };

  readonly loadTranslationsForGame = (lang: string, game: string) =>
    this.#get(Key.I18n).loadTranslationsForGame(lang, game);

  // Windows

  readonly reloadCurrentWindow = (path?: string) =>
    this.#get(Key.CommonEventBus).dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD, path);

  readonly getActiveGame = () => this.#get(Key.WindowsManagerService).getActiveGame();

  /**
   * Leaving the game out means the same as null, and the windows manager is given null in both
   * cases.
   */
  readonly changeActiveWindowByGame = (game?: string | null) =>
    this.#get(Key.WindowsManagerService).changeActiveWindowByGame(game ?? null);

  /**
   * The switch is asked for first, so that the path is meant for the new game's window and not for
   * the one being left. Nothing is returned to the page.
   */
  readonly changeActiveWindowByGameAndNavigate = (game: string | null, path: string) => {
    this.changeActiveWindowByGame(game);
    this.#get(Key.CommonEventBus).dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, path);
  };

  readonly showAbout = () => this.#get(Key.WindowsManagerService).restore(WindowKey.ABOUT_WINDOW, true);

  readonly getCurrentDisplay = (windowKey: string) =>
    this.#get(Key.WindowsManagerService).getWindowDisplayId(windowKey);

  // Account and consent

  readonly startAuth: Contract['startAuth'] = (options) => this.#get(Key.AuthService).startAuth(options);

  /**
   * Also the last step of resetAppSettings. Without a path, undefined is passed on and the auth
   * service decides what follows.
   */
  readonly signOut = (pathToNavigate?: string) => this.#get(Key.AuthService).signOut(pathToNavigate);

  readonly setAccountSettings: Contract['setAccountSettings'] = (data) =>
    this.#get(Key.AccountService).setData(data);

  readonly getAbTestKey = () => this.#get(Key.AccountService).getAbTestKey();

  readonly iterableJWTGenerate: Contract['iterableJWTGenerate'] = (identity) =>
    this.#get(Key.IterableService).generateJWT(identity);

  /**
   * A choice that was never stored reads as false. The stored flag is read before the wait for the
   * platform's answer, so a change during that wait does not show in the result.
   */
  readonly getHasAcceptedCmp = async () => ({
    hasAccepted: this.#get(Key.LocalStoreService).get<boolean>(CMP_SETTINGS_ACCEPTED_STORE_KEY, false),
    isCMPRequired: await this.#get(Key.PlatformService).getIsCmpRequired(),
  });

  readonly openAdPrivacySettingsWindow: Contract['openAdPrivacySettingsWindow'] = (options) =>
    this.#get(Key.PlatformService).openAdPrivacySettingsWindow(options);

  // The user's desktop, and the app itself

  readonly copyToClipboard = (text: string) => this.#get(CoreKey.Runtime).desktop.writeClipboard(text);

  readonly getFromClipboard = () => this.#get(CoreKey.Runtime).desktop.readClipboard();

  readonly openURLInDefaultBrowser = async (url: string) => {
    const { desktop } = this.#get(CoreKey.Runtime);
    const { authWebUrl } = this.#get(Key.EnvService).getConfig();
    logger.info('openURLInDefaultBrowser', { url, authWebUrl });
    // A sign-in page needs the account service to open, and the call does not wait for it. Any
    // other address is awaited, so a failure to open it reaches the page.
    if (isSignInPage(url, authWebUrl)) void openSignedIn(desktop, this.#get(Key.AccountService), url);
    else await openUrlInDefaultBrowser(desktop, url);
  };

  readonly checkForUpdate: Contract['checkForUpdate'] = () => this.#get(Key.UpdateService).checkForUpdate();

  readonly applyUpdate = () => this.#get(Key.UpdateService).applyUpdate();

  /**
   * The inner name is the imported function, since a class field can be reached only through its
   * object. This therefore does not call itself.
   */
  readonly restartAsAdmin = () =>
    restartAsAdmin(this.#get(CoreKey.Runtime).app, this.#get(CoreKey.System).native);

  // Games

  readonly getGameErrors = () => this.#get(Key.GameEventService).getGameErrors();

  /**
   * Gives null for an unknown game and for one whose manifest lists no hotkeys. Overrides are
   * looked up by hotkey name alone, without the game, and the overlay's toggle key is taken from
   * the manifest without them.
   */
  readonly getHotkeysByGame: Contract['getHotkeysByGame'] = (game) => {
    const manifest = this.#get(CoreKey.Manifests).manifestsByGame.get(game);
    if (!manifest?.hotkeys) return null;
    const overrides = this.#get(Key.AppSettingsService).get(CommonSettingsKey.HOTKEY_OVERRIDES);
    // With hotkeys a: X and b: Y and an override b: Z, the result is a: X and b: Z. An override
    // for a name that the manifest lacks is ignored, and an empty one still replaces the
    // manifest's, as only null and undefined fall through.
    const hotkeys = Object.entries(manifest.hotkeys).map(
      ([name, hotkey]) => [name, overrides[name] ?? hotkey] as const,
    );
    return { toggleOverlayHotkey: manifest.overlayToggleHotkey, widgetsHotkeys: Object.fromEntries(hotkeys) };
  };

  readonly getNgfManifest = (game: string) => this.#get(Key.GameController).getNgfManifest(game);

  readonly getOverlayWindowClientResolution: Contract['getOverlayWindowClientResolution'] = (
    windowKey = null,
  ) => {
    const overlays = this.#get(Key.OverlayManagerService);
    // Without a window key, null is passed and the overlay service settles which game window is
    // meant.
    const info = toGameWindowInfo(overlays.getGameWindowFor(windowKey));
    // No game window means no size, which the page must be ready for.
    if (!info) return null;
    const { width, height } = info.size;
    return { width, height, logicalWidth: info.logicWidth, logicalHeight: info.logicHeight };
  };

  /**
   * Resolves anew at each call and keeps nothing, so a service registered after construction is
   * found. Being private, it does not hand the registry to pages.
   */
  #get<Service>(key: ServiceKey<Service>): Service {
    return this.#registry.resolve(key);
  }
}
