import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { TftOverlayWidgetNameElectron as WindowKey } from './widgets';

/** The overlay's three windows, as the earlier overlay host named them. */
export const TftOverlayWidgetName = {
  LIVE_COMPANION_WINDOW: 'live-companion-window',
  MAIN_WINDOW: 'main-window',
  HIGHLIGHTS: 'highlights',
} as const;

export function getWindowNameByTftWidgetNameElectron(name: string): WindowKey | null {
  return validateStrEnumValue(WindowKey, name);
}

// @unused
export function getWindowNameByTftWidgetName(name: string): WindowKey | null {
  const member = objectKeys(WindowKey).find((key) => TftOverlayWidgetName[key] === name);
  return member ? WindowKey[member] : null;
}

/** The earlier name of the window that this code runs in; null outside the overlay. */
// @unused
export function getTftWidgetName(): string | null {
  const member = objectKeys(WindowKey).find((key) => WindowKey[key] === getPageGlobal('__WINDOW_KEY__'));
  return member ? TftOverlayWidgetName[member] : null;
}
