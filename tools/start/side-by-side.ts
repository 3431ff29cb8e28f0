import { clampInto } from '@corvantile/common/services/windows-manager-service/windows-manager-service.utils';
import type { Rect } from '@corvantile/framework/geometry';

/** The main window's share of the screen's width. */
const MAIN_SHARE = 0.3;
/** A browser makes no window narrower. */
const MAIN_LEAST_WIDTH = 500;
export const TITLE_BAR_HEIGHT = 30;

/** The main window as a column on the left. The game keeps its place and size as far as the rest has room for them. */
export function sideBySide(screen: Rect, game: Rect): Record<'main' | 'game', Rect> {
  // Some window managers put the title bar above the place that they are given.
  const area = { ...screen, y: screen.y + TITLE_BAR_HEIGHT, height: screen.height - 2 * TITLE_BAR_HEIGHT };
  const main = { ...area, width: Math.max(Math.round(area.width * MAIN_SHARE), MAIN_LEAST_WIDTH) };
  const room = { ...area, x: area.x + main.width, width: area.width - main.width };
  const scale = Math.min(1, room.width / game.width, (room.height - TITLE_BAR_HEIGHT) / game.height);
  const size = {
    width: Math.round(game.width * scale),
    height: Math.round(game.height * scale) + TITLE_BAR_HEIGHT,
  };
  return { main, game: { ...clampInto(room, { ...game, ...size }), ...size } };
}
