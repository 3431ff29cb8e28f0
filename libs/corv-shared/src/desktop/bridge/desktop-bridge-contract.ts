import type { Terms } from '../../common/i18n/translations';
import type {
  AccountData,
  IterableIdentity,
  StartAuthOptions,
} from '../../common/types/desktop/account.types';
import type { ApplyUpdateStatus, UpdateCheckResult } from '../../common/types/desktop/desktop.types';
import type { OverlayHotkeys } from '../../common/types/hotkeys';
import type { GameError } from '../events/game-events';
import type { GameManifest } from '../manifest/manifest.types';
import type { DisplayInfo } from '../types/display';
import type { GameResolution } from '../types/game-window';
import type { SettingsAccess } from './settings-access';

interface WindowInitialization {
  /** The access token; null when nobody is signed in, which reaches a page as no member at all. */
  token: string | null;
}

interface GameHotkeys {
  /** The name of the hotkey that shows the overlay. */
  toggleOverlayHotkey: string | null | undefined;
  /** All of the manifest's hotkeys, the toggle too, as the user has set them. */
  widgetsHotkeys: OverlayHotkeys;
}

/**
 * What every page may ask of the main process, whatever its game. The web app calls these by name and is
 * released on its own, so no name may change.
 */
export interface DesktopBridgeContract {
  /** For `MAIN` and `LC` windows; rejects any other type. */
  windowInitialize(game: string | null, windowType: string): Promise<WindowInitialization>;

  settingsV2(): SettingsAccess;
  getOpenAtLogin(): boolean;
  /** The system's log-in item follows the setting. */
  setOpenAtLogin(openAtLogin: boolean): void;
  /** Also signs the user out. */
  resetAppSettings(): void;
  /** Reloads every window. */
  setCurrentLang(lang: string): void;
  loadTranslationsForGame(lang: string, game: string): Promise<Terms>;

  /** Asks the windows to reload, or to load this path. */
  reloadCurrentWindow(path?: string): void;
  getActiveGame(): string | null;
  changeActiveWindowByGame(game?: string | null): void;
  changeActiveWindowByGameAndNavigate(game: string | null, path: string): void;
  showAbout(): void;
  getCurrentDisplay(windowKey: string): DisplayInfo | null;

  startAuth(options?: StartAuthOptions): Promise<void>;
  signOut(pathToNavigate?: string): Promise<void>;
  setAccountSettings(data: AccountData | null): void;
  getAbTestKey(): string;
  iterableJWTGenerate(identity: IterableIdentity): Promise<string>;
  getHasAcceptedCmp(): Promise<{ hasAccepted: boolean; isCMPRequired: boolean }>;
  openAdPrivacySettingsWindow(options?: { backgroundColor?: string; height?: number }): Promise<void>;

  copyToClipboard(text: string): Promise<void>;
  getFromClipboard(): Promise<string>;
  /** Only `http` and `https`. A page of the sign-in site opens signed in. */
  openURLInDefaultBrowser(url: string): Promise<void>;
  checkForUpdate(): Promise<UpdateCheckResult>;
  applyUpdate(): Promise<ApplyUpdateStatus>;
  /** False when the user declines; otherwise the app quits. */
  restartAsAdmin(): Promise<boolean>;

  getGameErrors(): GameError[];
  /** Null for a game without a manifest. */
  getHotkeysByGame(game: string): GameHotkeys | null;
  getNgfManifest(game: string): GameManifest | null;
  /**
   * An overlay gets the size of its own game's window, any other page that of the active one. Null while there is none.
   */
  getOverlayWindowClientResolution(windowKey?: string | null): GameResolution | null;
}
