import type { Point } from '@corvantile/framework/geometry';
import type { NativeRect } from '../../system/native/native-calls.types';
import type { Display } from '../displays.types';

/**
 * Gives each display the corner of the Windows monitor that it is; the primary display comes first. The browser
 * tells only scaled bounds, and beside a display of another scale no factor leads back from those.
 */
export function withNativeOrigins(displays: readonly Display[], monitors: readonly NativeRect[]): Display[] {
  const unmatched = new Set(monitors);
  const origins = new Map<Display, Point>();
  const distance = (a: Point, b: Point = { x: 0, y: 0 }) => Math.hypot(a.x - b.x, a.y - b.y);

  // Outwards from the primary display: of two alike in one direction, the inner one takes the inner monitor.
  for (const display of displays.toSorted((a, b) => distance(a.bounds) - distance(b.bounds))) {
    const scale = displays[0]?.scaleFactor ?? 1;
    const guess = { x: display.bounds.x * scale, y: display.bounds.y * scale };
    const [monitor] = [...unmatched]
      .filter((candidate) => hasSizeOf(display, candidate))
      .sort((a, b) => distance(cornerOf(a), guess) - distance(cornerOf(b), guess));
    if (!monitor) continue;
    unmatched.delete(monitor);
    origins.set(display, cornerOf(monitor));
  }
  return displays.map((display) => ({ ...display, nativeOrigin: origins.get(display) }));
}

function cornerOf({ left, top }: NativeRect): Point {
  return { x: left, y: top };
}

/** The browser has rounded the scaled size. */
function hasSizeOf({ size, scaleFactor }: Display, { left, top, right, bottom }: NativeRect): boolean {
  const fits = (scaled: number, physical: number) => Math.abs(scaled - physical / scaleFactor) <= 1;
  return fits(size.width, right - left) && fits(size.height, bottom - top);
}
