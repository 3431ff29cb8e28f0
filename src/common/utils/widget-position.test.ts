import { GAME, ON_SCALED_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { expect, it, vi } from 'vitest';
import { overlayBed } from '../services/overlay-manager-service/overlay-bed.fixture';
import * as position from './widget-position';

const placements = { ...position };

const MEASURES = {
  logicalGameWidth: 1280,
  logicalGameHeight: 720,
  logicalBaseWidgetWidth: 1000,
  logicalBaseWidgetHeight: 300,
  logicalWidgetWidth: 201,
  logicalWidgetHeight: 101,
  logicalSideWidth: 300,
  logicalLeftOffset: 20,
  logicalPositionLeft: 11,
  logicalPositionTop: -1,
  physicalGameWidth: 1919.5,
  physicalGameHeight: 1080,
  userScale: 2,
};

it.each([
  ['setWindowBoundsToFullScreen', 0, 0, 1920, 1080],
  ['ensureWindowSize', 5, 6, 302, 152],
  ['adjustCenterWidgetPosition', -540, 90, 3000, 900],
  ['adjustRightSideFullHeightWidgetPosition', 1020, 0, 900, 1080],
  ['adjustLeftCenterSideFixedSizeWidget', 60, 389, 603, 303],
  ['adjustLeftBottomCornerWidgetPosition', 0, 929, 302, 152],
  ['adjustRightBottomCornerWidgetPosition', 1619, 929, 302, 152],
  ['adjustRightCenterWidgetPosition', 1619, 464, 302, 152],
  ['adjustWidgetPositionByCoordinates', 17, -1, 302, 152],
] as const)(
  '%s zooms and places a window on a second display of 150 %%',
  async (name, x, y, width, height) => {
    const { manager, script } = await overlayBed();
    script.launchGame({ ...GAME, window: { bounds: ON_SCALED_DISPLAY } });
    const browserWindow = (await manager.openWindow('a'))!;
    browserWindow.setBounds({ x: 5, y: 6 });
    const send = vi.spyOn(browserWindow, 'send');

    placements[name]({ browserWindow, ...MEASURES });
    expect(browserWindow.getBounds()).toEqual({ x, y, width, height });
    expect(send.mock.calls).toEqual([['overlay-zoom', 1.5]]);
  },
);
