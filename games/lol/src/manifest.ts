/*
 * Tells the desktop app how to run League of Legends: which game ids belong to it, which windows
 * it opens and which hotkeys it listens to. Two windows show web pages and the third loads a local
 * HTML page for the overlay. The window keys tie the parts together, since the main window is
 * named by one of the keys under which the windows are listed.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { GameUrl } from '@corvantile/corv-shared/common/types/game-url';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { localOverlayWindow, webWindow } from '@corvantile/corv-shared/desktop/manifest/window-entries';
import { WindowToken } from '@corvantile/corv-shared/desktop/manifest/window-token';
import { LolInGameOverlayHotkeysElectron as Hotkey } from './overlay/hotkeys';
import { OverlayWindowNameElectron } from './overlay/widgets';

const { MAIN, LC } = DesktopWindowTypeElectron;

/**
 * The overlay's key is taken from the widgets' enum, so that both places name the same window.
 */
export const LolWindowKey = {
  CORV_WEB_LOL: 'CORV_WEB_LOL',
  CORV_LC_LOL: 'CORV_LC_LOL',
  OVERLAY_MAIN_ELECTRON: OverlayWindowNameElectron.OVERLAY_MAIN_ELECTRON,
} as const;

/** Fires only while Tab is held, and is kept from the game. */
const widgetHotkey = (title: string, keyCode: number) => ({ title, keyCode, passthrough: false });

/**
 * The overlay toggle must also have its own entry among the hotkeys. It alone passes its key on to
 * the game; the widget keys all come from `widgetHotkey`, which keeps them from it.
 */
export const lolManifest: GameManifest = {
  game: Game.LOL,
  gameIds: [OwGameId.LCU, OwGameId.LCU_Launcher, OwGameId.LCU_PBE],
  version: '0.0.0',
  minDesktopVersion: '0.0.0',
  mainWindow: LolWindowKey.CORV_WEB_LOL,
  windows: {
    [LolWindowKey.CORV_WEB_LOL]: webWindow(MAIN, GameUrl.LOL, WindowToken.WEB_LOL_TOKEN),
    [LolWindowKey.CORV_LC_LOL]: webWindow(LC, GameUrl.LOL, WindowToken.LC_LOL_TOKEN),
    [LolWindowKey.OVERLAY_MAIN_ELECTRON]: localOverlayWindow('lol/windows/overlay/index.html'),
  },
  overlayToggleHotkey: Hotkey.OVERLAY_TOGGLE,
  hotkeys: {
    [Hotkey.OVERLAY_TOGGLE]: { title: 'Toggle LoL Overlay', keyCode: 9, passthrough: true },
    [Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE]: widgetHotkey('Toggle Performance Tracker Widget', 221),
    [Hotkey.GOLD_TO_NEXT_ITEM_WIDGET_TOGGLE]: widgetHotkey('Toggle Gold to Next Item Widget', 71),
    [Hotkey.SETTINGS_WIDGET_TOGGLE]: widgetHotkey('Toggle Settings Widget', 83),
    [Hotkey.MATCHUP_INFO_WIDGET_TOGGLE]: widgetHotkey('Toggle Matchup Info Widget', 69),
    [Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE]: widgetHotkey('Toggle Game Overview Widget', 87),
    [Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE]: widgetHotkey('Toggle Player Overview Widget', 81),
  },
};
