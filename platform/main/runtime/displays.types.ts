import type { EventSource } from '@corvantile/framework/emitter';
import type { Point, Rect, Size } from '@corvantile/framework/geometry';

/** In device-independent pixels, apart from `nativeOrigin`. */
export interface Display {
  id: number;
  label: string;
  bounds: Rect;
  size: Size;
  workArea: Rect;
  workAreaSize: Size;
  /** Physical pixels per device-independent pixel. */
  scaleFactor: number;
  nativeOrigin?: Point;
}

export interface DisplayEvents {
  added: [display: Display];
  removed: [display: Display];
  /** Comes with each of those, and when a display has another size, place or scale. */
  changed: [];
}

export interface Displays extends EventSource<DisplayEvents> {
  /** Never empty. */
  all(): Display[];
  primary(): Display;
  nearestTo(point: Point): Display;
  /** The one that the rectangle overlaps most, else the nearest. */
  matching(rect: Rect): Display;
  cursorPoint(): Point;
  toPhysicalPoint(point: Point): Point;
  fromPhysicalPoint(point: Point): Point;
}
