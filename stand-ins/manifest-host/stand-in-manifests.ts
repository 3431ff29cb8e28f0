/*
 * Builds the manifests of two games from one template, so that they differ only in name, id, token
 * and extra features. Each has a main web window and an overlay window, and the keys that refer to
 * these windows are derived from the game's name.
 */
import { NGFGameFeaturesKey as Feature } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { webWindow } from '@corvantile/corv-shared/desktop/manifest/window-entries';
import { WindowToken } from '@corvantile/corv-shared/desktop/manifest/window-token';

/** The provider's feature that both games' manifests select for upload. */
export const UPLOADED_FEATURE = 'match_info';

export const SCREENSHOT_HOTKEY = 'F9';

/**
 * The same key must name the overlay in `windows` and in the overlay feature, so both take it from
 * here.
 */
export const overlayWindowKey = (game: string) => `CORV_OVERLAY_${game.toUpperCase()}`;

/**
 * `moreFeatures` is spread last, so an entry under a key that the template also sets replaces the
 * template's entry whole.
 */
function manifestFor(
  game: string,
  gameId: OwGameId,
  token: WindowToken,
  moreFeatures: GameManifest['features'] = {},
): GameManifest {
  const mainWindow = `CORV_WEB_${game.toUpperCase()}`;
  const windowKey = overlayWindowKey(game);
  // Serves as both size and minimum size, so the overlay can't be made smaller than it starts.
  const size = { width: 100, height: 100 };
  return {
    game,
    gameIds: [gameId],
    version: '1.0.0',
    minDesktopVersion: '0.0.0',
    mainWindow,
    windows: {
      [mainWindow]: webWindow('MAIN', `/${game}`, token),
      [windowKey]: { type: 'OVERLAY', URL: `/${game}/overlay/stand-in`, size, min_size: size },
    },
    hotkeys: {},
    features: {
      [Feature.GEP_EVENTS_UPLOAD]: { enable: true, features: [UPLOADED_FEATURE] },
      [Feature.IN_GAME_OVERLAY]: { enable: true, windowKey },
      [Feature.GAME_START_SHOW_BUILDS]: { enable: true },
      [Feature.GAME_START_WINDOW_FLOW]: { enable: true },
      ...moreFeatures,
    },
  };
}

export const deadlockManifest = manifestFor(Game.DEADLOCK, OwGameId.Deadlock, WindowToken.WEB_DEADLOCK_TOKEN);
/**
 * Only this manifest turns on the window OCR, with the exported hotkey.
 */
export const diabloManifest = manifestFor(Game.DIABLO_4, OwGameId.Diablo4, WindowToken.WEB_DIABLO_TOKEN, {
  [Feature.GAME_WINDOW_OCR]: { enable: true, 'screenshot-hotkey': SCREENSHOT_HOTKEY },
});

/** Those that the host serves at first. */
export const standInManifests: readonly GameManifest[] = [deadlockManifest, diabloManifest];
