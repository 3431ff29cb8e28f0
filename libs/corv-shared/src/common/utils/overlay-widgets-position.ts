import type { Point, Size } from '@corvantile/framework/geometry';
import { formatPercent } from '../format/number';
import type { Nullable } from '../types/lang';
import { hPosition, vPosition } from '../types/position';
import { toPercent } from './math';

/** The corner of the overlay from which a widget's position is measured. */
export interface WidgetAnchor {
  hPos: hPosition;
  vPos: vPosition;
}

/**
 * The distance from the anchor in fractions of the overlay's size, so that the widget keeps its place
 * when the game window changes size. Values outside 0 to 1 are valid.
 */
export type WidgetPos = Point;

/** CSS offsets for the anchor's two sides. */
export type WidgetPlacement = Partial<Record<hPosition | vPosition, string>>;

/** The position after a drag by `delta` pixels, positive to the right and downward. */
export function processPosition(
  anchor: WidgetAnchor,
  position: WidgetPos,
  delta: Point,
  stage: Nullable<Size>,
): WidgetPos {
  if (!stage?.width || !stage.height) return position;
  // A single step that is no number would spoil the position for good.
  if (!Number.isFinite(delta.x) || !Number.isFinite(delta.y)) return position;
  const horizontal = anchor.hPos === hPosition.LEFT ? 1 : -1;
  const vertical = anchor.vPos === vPosition.TOP ? 1 : -1;
  return {
    x: position.x + (horizontal * delta.x) / stage.width,
    y: position.y + (vertical * delta.y) / stage.height,
  };
}

export function translateToRelativePos({ hPos, vPos }: WidgetAnchor, { x, y }: WidgetPos): WidgetPlacement {
  return { [hPos]: formatPercent(toPercent(x), 2), [vPos]: formatPercent(toPercent(y), 2) };
}
