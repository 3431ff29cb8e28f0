import type { DesktopBridge, PageGlobals } from '../../desktop/bridge/page-globals';
import { isElectronBridge, isOwBridge } from '../types/desktop/desktop.types';
import { getPageGlobal } from './dom';

type PageBridge = PageGlobals['__DESKTOP__BRIDGE__'];

/** The page's bridge to the app. The page must have set `IS_ELECTRON_DESKTOP` in its configuration. */
export function getDesktopBridgeElectron(): PageBridge {
  const bridge = getPageGlobal<PageBridge>('__DESKTOP__BRIDGE__');
  if (bridge && isElectronBridge(bridge)) return bridge;
  throw new Error(
    "Looks like you're attempting to use ow-electron desktop bridge outside the electron desktop app.",
  );
}

/** The bridge of the earlier extension edition. */
export function getDesktopBridge(): PageBridge {
  const bridge = getPageGlobal<PageBridge>('__DESKTOP__BRIDGE__');
  if (bridge && isOwBridge(bridge)) return bridge;
  throw new Error("Looks like you're attempting to use ow desktop bridge outside the desktop app.");
}

/** The bridge of the game that the window shows. */
// @unused
export async function initDesktopBridgeElectron(): Promise<DesktopBridge> {
  return getDesktopBridgeElectron().getGameBridge();
}
