/*
 * Checks the physical bounds that widgets get from the game's size and the display's scale, once
 * on an opened overlay window and once by calculation alone.
 */
import { GAME, ON_SCALED_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { expect, it, vi } from 'vitest';
import { overlayBed } from '../services/overlay-manager-service/overlay-bed.fixture';
import { calculateCenterWidgetBounds, setWindowBoundsToFullScreen } from './widget-position';

it('zooms a window on a second display of 150 %, and lays it over the whole game', async () => {
  const { manager, script } = await overlayBed();
  script.launchGame({ ...GAME, window: { bounds: ON_SCALED_DISPLAY } });
  const browserWindow = (await manager.openWindow('a'))!;
  // Watched only once the window is open, so the exact list below holds just what the resizing
  // sends.
  const send = vi.spyOn(browserWindow, 'send');
  setWindowBoundsToFullScreen({ browserWindow, physicalGameWidth: 1919.5, physicalGameHeight: 1080 });
  expect(browserWindow.getBounds()).toEqual({ x: 0, y: 0, width: 1920, height: 1080 });
  expect(send.mock.calls).toEqual([['overlay-zoom', 1.5]]);
});

it('centres a widget that is wider than the game', () => {
  const bounds = calculateCenterWidgetBounds({
    logicalGameWidth: 1280,
    logicalGameHeight: 720,
    logicalBaseWidgetWidth: 1000,
    logicalBaseWidgetHeight: 300,
    userScale: 2,
    dpiScale: 1.5,
  });
  // The scales multiply to 3, giving 3000 by 900. The game is 1920 by 1080 physical pixels, so x
  // is (1920 - 3000) / 2 = -540: the excess is split evenly, not cut off.
  expect(bounds).toEqual({ x: -540, y: 90, width: 3000, height: 900 });
});
