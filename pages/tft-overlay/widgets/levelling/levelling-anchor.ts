// The popup stands above the game's own level bar, whose place differs with the window's size.

import type { Size } from '@corvantile/framework/geometry';

const BOTTOM_PERCENT = 20;

/** The last rule that the window is large enough for decides. */
const LEVELLING_POPUP_ANCHOR: [minWidth: number, minHeight: number, leftPercent: number][] = [
  [0, 0, 1.5],
  [1260, 0, 13.7],
  [1260, 748, 11.2],
  [1260, 780, 9.5],
  [1260, 1004, 0],
  [1340, 0, 13.5],
  [1346, 0, 13.7],
  [1420, 0, 9.7],
  [1420, 1060, 1.6],
  [1580, 0, 13.6],
  [1580, 1004, 8.6],
  [1580, 1180, 1.5],
  [1660, 0, 9.6],
  [1700, 0, 0],
  [1900, 0, 13.6],
  [1900, 1180, 9.6],
  [1900, 1420, 4.4],
  [2540, 0, 22.7],
  [2540, 1350, 15.8],
  [3420, 0, 22.85],
];

/** In per cent of the window. The stored position counts from here. */
export function levellingAnchor({ width, height }: Size): { left: number; bottom: number } {
  const rule = LEVELLING_POPUP_ANCHOR.findLast(
    ([minWidth, minHeight]) => width >= minWidth && height >= minHeight,
  );
  return { left: rule?.[2] ?? 0, bottom: BOTTOM_PERCENT };
}
