/*
 * Keeps the current list of displays and answers lookups by giving each display a cost and taking
 * the lowest. The host passes a new list to `replace`, which swaps it in first and then emits the
 * differences, so listeners that ask back already get the new state. Conversions between
 * device-independent and physical pixels pick a display first, then scale around that display's
 * origin.
 */
import { isDeepStrictEqual } from 'node:util';
import { Emitter } from '@corvantile/framework/emitter';
import { centerOf, distanceTo, overlapArea, type Point, type Rect } from '@corvantile/framework/geometry';
import type { Display, DisplayEvents, Displays } from './displays.types';

/** Answers every question about displays from a list that its host keeps current. The first is the primary. */
export class DisplayList extends Emitter<DisplayEvents> implements Displays {
  cursor: Point = { x: 0, y: 0 };
  #displays: [Display, ...Display[]];

  constructor(displays: [Display, ...Display[]]) {
    super();
    this.#displays = displays;
  }

  /**
   * Needs a new array: one edited in place would be compared with itself and give no events.
   * `isSame` gets (old, new) in the first pass and (new, old) in the second, so it must answer
   * alike both ways. By default a display that keeps its id but moves gives only `changed`.
   */
  replace(displays: [Display, ...Display[]], isSame: typeof hasSameId = hasSameId): void {
    const before = this.#displays;
    this.#displays = displays;
    const missingIn = (list: Display[]) => (display: Display) =>
      !list.some((other) => isSame(display, other));
    for (const display of before.filter(missingIn(displays))) this.emit('removed', display);
    for (const display of displays.filter(missingIn(before))) this.emit('added', display);
    if (!isDeepStrictEqual(before, displays)) this.emit('changed');
  }

  all(): Display[] {
    return [...this.#displays];
  }

  primary(): Display {
    return this.#displays[0];
  }

  nearestTo(point: Point): Display {
    return this.#lowest(({ bounds }) => distanceTo(bounds, point));
  }

  matching(rect: Rect): Display {
    // Negated, so the lowest cost is the largest overlap. Without any overlap the costs tie at
    // zero and say nothing, hence the fallback to the rectangle's centre.
    const best = this.#lowest(({ bounds }) => -overlapArea(bounds, rect));
    return overlapArea(best.bounds, rect) > 0 ? best : this.nearestTo(centerOf(rect));
  }

  cursorPoint(): Point {
    return this.cursor;
  }

  toPhysicalPoint(point: Point): Point {
    const display = this.nearestTo(point);
    return project(point, display.bounds, physicalBounds(display), display.scaleFactor);
  }

  fromPhysicalPoint(point: Point): Point {
    const display = this.#lowest((candidate) => distanceTo(physicalBounds(candidate), point));
    return project(point, physicalBounds(display), display.bounds, 1 / display.scaleFactor);
  }

  #lowest(cost: (display: Display) => number): Display {
    // The strict comparison keeps the earlier display on a tie, so the primary wins over later
    // ones.
    return this.#displays.reduce((best, display) => (cost(display) < cost(best) ? display : best));
  }
}

/** Fills in what follows from the bounds. */
export function describeDisplay(facts: Pick<Display, 'id' | 'bounds'> & Partial<Display>): Display {
  const { bounds, workArea = bounds } = facts;
  return {
    label: '',
    scaleFactor: 1,
    workArea,
    size: { width: bounds.width, height: bounds.height },
    workAreaSize: { width: workArea.width, height: workArea.height },
    ...facts,
  };
}

const hasSameId = (a: Display, b: Display) => a.id === b.id;

function physicalBounds({ bounds, nativeOrigin = bounds, scaleFactor }: Display): Rect {
  const { x, y } = nativeOrigin;
  return { x, y, width: bounds.width * scaleFactor, height: bounds.height * scaleFactor };
}

/**
 * With `from.x` 1920, `to.x` 2880 and scale 1.5, an x of 2020 becomes 2880 + 100 * 1.5 = 3030.
 */
function project(point: Point, from: Point, to: Point, scale: number): Point {
  return {
    x: Math.round(to.x + (point.x - from.x) * scale),
    y: Math.round(to.y + (point.y - from.y) * scale),
  };
}
