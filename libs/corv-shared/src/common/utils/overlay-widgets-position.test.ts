/*
 * Checks how a drag in pixels moves a widget measured from a corner, and how its position becomes
 * CSS offsets.
 */
import { cases } from '../../cases.fixture';
import { processPosition, translateToRelativePos } from './overlay-widgets-position';

const topLeft = { hPos: 'left', vPos: 'top' } as const;
const topRight = { hPos: 'right', vPos: 'top' } as const;
const bottomLeft = { hPos: 'left', vPos: 'bottom' } as const;
const middle = { x: 0.5, y: 0.5 };
const drag = { x: 192, y: -108 };
const stage = { width: 1920, height: 1080 };

// Measured from the right, a drag to the right shortens the distance: 0.5 - 192 / 1920 = 0.4. A
// missing or zero stage size leaves the position as it was.
cases(
  processPosition,
  [[topRight, middle, drag, stage], { x: 0.4, y: 0.4 }],
  [[bottomLeft, middle, drag, stage], { x: 0.6, y: 0.6 }],
  [[topLeft, middle, { x: 1920, y: -1080 }, stage], { x: 1.5, y: -0.5 }],
  [[topLeft, middle, drag, { width: 0, height: 1080 }], middle],
  [[topLeft, middle, drag, null], middle],
);
cases(translateToRelativePos, [[topRight, { x: 0.12345, y: 1 }], { right: '12.35%', top: '100.00%' }]);
