/*
 * Describes the game to the desktop app: its ids, its windows and its hotkeys. Two windows open
 * the game's web address, each with its own type and token, and three overlays load one local page
 * with different flags. TftWindowKey ties the window entries to mainWindow.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { GameUrl } from '@corvantile/corv-shared/common/types/game-url';
import { TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { localOverlayWindow, webWindow } from '@corvantile/corv-shared/desktop/manifest/window-entries';
import { WindowToken } from '@corvantile/corv-shared/desktop/manifest/window-token';
import { TftInGameOverlayHotkeys as Hotkey } from './overlay/hotkeys';

const { MAIN, LC } = DesktopWindowTypeElectron;

/**
 * Each value repeats its key, and "as const" keeps the values as literal types. The overlay page
 * recognises itself by these texts, so a renamed one has to be matched there.
 */
export const TftWindowKey = {
  CORV_WEB_TFT: 'CORV_WEB_TFT',
  CORV_LC_TFT: 'CORV_LC_TFT',
  CORV_OVERLAY_TFT_MAIN_WINDOW: 'CORV_OVERLAY_TFT_MAIN_WINDOW',
  CORV_OVERLAY_TFT_LIVE_COMPANION: 'CORV_OVERLAY_TFT_LIVE_COMPANION',
  CORV_OVERLAY_TFT_HIGHLIGHTS: 'CORV_OVERLAY_TFT_HIGHLIGHTS',
} as const;

/** One page for the three overlays, which tells them apart by their window key. */
const overlay = localOverlayWindow('tft/windows/overlay/index.html');

/**
 * In the overlay entries the shared part is spread first, so the flags written after it win. Each
 * overlay has its own level, from 1 for the highlights to 3 for the live companion. A hotkey
 * states its keys twice, so change both together: keyCode 90 with ctrl goes with the text Ctrl+Z.
 */
export const tftManifest: GameManifest = {
  game: Game.TFT,
  gameIds: TFT_GAME_IDS,
  version: '0.0.0',
  minDesktopVersion: '0.0.0',
  mainWindow: TftWindowKey.CORV_WEB_TFT,
  windows: {
    [TftWindowKey.CORV_WEB_TFT]: webWindow(MAIN, GameUrl.TFT, WindowToken.WEB_TFT_TOKEN),
    [TftWindowKey.CORV_LC_TFT]: webWindow(LC, GameUrl.TFT, WindowToken.LC_TFT_TOKEN),
    [TftWindowKey.CORV_OVERLAY_TFT_MAIN_WINDOW]: {
      ...overlay,
      backgroundThrottling: false,
      passthrough: false,
      level: 2,
    },
    [TftWindowKey.CORV_OVERLAY_TFT_LIVE_COMPANION]: { ...overlay, passthrough: false, level: 3 },
    [TftWindowKey.CORV_OVERLAY_TFT_HIGHLIGHTS]: { ...overlay, passthrough: true, level: 1 },
  },
  hotkeys: {
    [Hotkey.OVERLAY_TOGGLE]: {
      title: 'Toggle TFT Overlay',
      keyCode: 90,
      modifiers: { ctrl: true },
      passthrough: true,
      binding: 'Ctrl+Z',
    },
    [Hotkey.LIVE_COMPANION_WIDGET_TOGGLE]: {
      title: 'Toggle TFT Live Companion',
      keyCode: 88,
      modifiers: { ctrl: true },
      passthrough: true,
      binding: 'Ctrl+X',
    },
  },
};
