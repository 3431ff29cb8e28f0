import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { extractGameFromPath } from '@corvantile/corv-shared/common/utils/url';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { ManifestRegistry } from '../../core/manifests/manifest-registry';
import type { AppSettingsService } from '../app-settings-service/app-settings-service.types';

/** Which game the main window is to show, and under which keys the main and the companion window were last used. */
export class ActiveWindow {
  readonly #settings: AppSettingsService;
  readonly #manifests: ManifestRegistry;
  // The game that was chosen in this run. Until there is one, the last run's counts, which the settings may tell late.
  #game: string | null | undefined;
  #mainKey: string | undefined;
  #companionKey: string | undefined;

  constructor(settings: AppSettingsService, manifests: ManifestRegistry) {
    this.#settings = settings;
    this.#manifests = manifests;
  }

  get game(): string | null {
    if (this.#game !== undefined) return this.#game;
    // A page can store anything under this key, and no window would open for what is not a text.
    const lastGame: unknown = this.#settings.get(CommonSettingsKey.LAST_ACTIVE_GAME);
    return typeof lastGame === 'string' ? lastGame : null;
  }

  get mainKey(): string {
    const key = this.#mainKey ?? this.#settings.get(CommonSettingsKey.LAST_ACTIVE_WINDOW);
    return this.#manifests.isWindowKey(key) ? key : WindowKey.CORV_WEB_ROOT;
  }

  get companionKey(): string | undefined {
    return this.#companionKey;
  }

  /** A game without a main window leaves the last game's key in place. */
  changeGame(game: string | null): void {
    if (game !== null && typeof game !== 'string') throw new TypeError('a game must be a text');
    this.#game = game;
    this.#settings.assume(CommonSettingsKey.LAST_ACTIVE_GAME, game);
    const mainWindow = isStrEnumValue(Game, game) && this.#manifests.manifestsByGame.get(game)?.mainWindow;
    if (this.#manifests.isWindowKey(mainWindow)) this.noteUse(mainWindow);
  }

  noteUse(key: string): void {
    if (this.#manifests.isMainWindow(key)) {
      this.#mainKey = key;
      this.#settings.assume(CommonSettingsKey.LAST_ACTIVE_WINDOW, key);
    }
    if (this.#isCompanion(key)) this.#companionKey = key;
  }

  /** Whether an open window that shows this address can serve the key, whose own page is another, as it is. */
  isServedBy(key: string, pageUrl: string, ownUrl: string | undefined): boolean {
    if (this.#manifests.isMainWindow(key)) {
      const shownGame = extractGameFromPath(pageUrl);
      const isOwnGame = shownGame !== null && shownGame === this.#manifests.getGameOfWindow(key);
      return isOwnGame || (key === this.mainKey && shownGame === this.game);
    }
    if (this.#isCompanion(key)) return key === this.#companionKey;
    return pageUrl === ownUrl;
  }

  /** The user may have gone to another game's pages inside the web app. */
  followPage(key: string, pageUrl: string): void {
    const game = this.#manifests.isMainWindow(key) && extractGameFromPath(pageUrl);
    if (game && game !== this.game && this.#manifests.manifestsByGame.get(game)?.mainWindow)
      this.changeGame(game);
  }

  #isCompanion(key: string): boolean {
    return this.#manifests.getWindowConfigByKey(key)?.type === DesktopWindowTypeElectron.LC;
  }
}
