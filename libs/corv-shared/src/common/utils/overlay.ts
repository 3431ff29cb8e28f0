/*
 * Tells whether the page is an overlay window by comparing one page global, `__WINDOW_TYPE__`,
 * with the overlay member of either platform's enum.
 */
import { DesktopWindowType, DesktopWindowTypeElectron } from '../types/desktop/desktop.types';
import { getPageGlobal } from './dom';

export function isOverlayWindow(): boolean {
  return getPageGlobal('__WINDOW_TYPE__') === DesktopWindowType.OVERLAY;
}

export function isOverlayWindowElectron(): boolean {
  return getPageGlobal('__WINDOW_TYPE__') === DesktopWindowTypeElectron.OVERLAY;
}
