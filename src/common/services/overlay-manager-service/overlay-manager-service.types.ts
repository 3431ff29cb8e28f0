import type { GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import type { Point } from '@corvantile/framework/geometry';
import type {
  GameRecord,
  HotkeyService,
  OverlayWindow,
} from '@corvantile/platform/overlay/overlay-package.types';
import type { Page } from '@corvantile/platform/runtime/page.types';

/**
 * The app's only user of the overlay package: opens overlay windows by window key, and reports launches, exits
 * and game windows as `GAME_LAUNCHED`, `GAME_EXIT` and `GAME_WINDOW_UPDATED`.
 */
export interface OverlayManagerService {
  /** The windows that this service opened and that have not closed, by window key. */
  readonly windowMap: ReadonlyMap<string, OverlayWindow>;

  /** The game reported last; after an exit, the game that has ended. */
  getActiveGameInfo(): GameRecord | null;
  /** As the platform reported it: convert it with `toGameWindowInfo`. */
  getActiveGameWindowInfo(): GameWindowReport | null;
  /** The window of the running one among these games, also while another has the focus. Of several, the last in front. */
  getWindowOfGame(gameIds: readonly number[]): GameWindowReport | null;
  /** For an overlay the window of its own game, for any other key the active game's. */
  getGameWindowFor(windowKey: string | null): GameWindowReport | null;

  /** Like the next two, absent while the overlay package is not ready. */
  getAllOverlayWindows(): OverlayWindow[] | undefined;
  getWindowByName(name: string): OverlayWindow | undefined;
  getHotkeys(): HotkeyService | undefined;
  /** Whether the page is an overlay of another game than this. */
  isOverAnotherGame(page: Page, game: string): boolean;

  /**
   * Answers a new, loaded and still hidden window, which the caller places and shows. Answers nothing when none
   * could be made, and when the key's window exists already: a hidden one is then shown again.
   */
  openWindow(windowKey: string): Promise<OverlayWindow | undefined>;
  /** Nobody wants the window any more. When it is wanted again, its next failure counts as the first. */
  forgetFailures(windowKey: string): void;
  /** With passthrough the game keeps the input and the page only watches it; without, the window takes it. */
  setWindowPassthrough(windowKey: string, passthrough: boolean): void;
  /** In logical pixels from the game window's top-left corner; null without a game window or that overlay. */
  getWindowCursorPosition(windowKey: string): Point | null;
}
