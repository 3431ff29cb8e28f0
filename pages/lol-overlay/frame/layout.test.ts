/*
 * Checks where a widget lies and how large it becomes, for a table of configurations, screens and
 * user scales, and then the clamping by itself. Each row goes through computeWidgetLayout and is
 * compared with one flat list of numbers.
 */
import type { Point } from '@corvantile/framework/geometry';
import { expect, test } from 'vitest';
import { clampToBounds, computeWidgetLayout, type WidgetLayoutConfig } from './layout';

/**
 * The layout does not read the z-index, so the rows omit it and the test fills in 1.
 */
type Config = Omit<WidgetLayoutConfig, 'zIndex'>;
/**
 * The expected box lists x, y, width, height and content scale.
 */
type Case = [name: string, Config, screen: [number, number], scale: number, box: number[], saved?: Point];

const FULL_HD: [number, number] = [1920, 1080];
/**
 * Full height stays 1080 at scale 1.5 while the width grows to 512 * 1.5 = 768, which puts x at
 * 1920 - 768 = 1152.
 */
const side: Config = { dimensions: { width: 512, height: 'full' }, offsets: { right: 0, top: 0 } };
/**
 * The gap doesn't limit a fixed size. On 1024 by 576 the height sets the scale, 576 / 700 = 0.82,
 * and the width becomes 970.97.
 */
const popup: Config = { dimensions: { width: 1180, height: 700 }, offsets: { sideGap: 80 } };
const small = { dimensions: { width: 170, height: 290 } };

test.each<Case>([
  ['a full side is not scaled', side, FULL_HD, 1.5, [1152, 0, 768, 1080, 1.5]],
  ['a gap all round centres', popup, FULL_HD, 1, [370, 190, 1180, 700, 1]],
  ['the gap yields before the size does', popup, [1280, 720], 1, [50, 10, 1180, 700, 1]],
  ['a small screen shrinks the widget', popup, [1024, 576], 1, [26.51, 0, 970.97, 576, 0.82]],
  [
    'an axis without offsets is centred',
    { ...small, offsets: { left: 1 } },
    FULL_HD,
    2,
    [1, 250, 340, 580, 2],
  ],
  ['no offsets mean the corner', small, FULL_HD, 1, [0, 0, 170, 290, 1]],
  ['a saved place is pulled in', small, FULL_HD, 1, [1750, 790, 170, 290, 1], { x: 1800, y: 1000 }],
  [
    'an alignment names its edges',
    { ...small, offsets: { alignment: 'bottom-right', offsetX: 10, offsetY: 20 } },
    FULL_HD,
    1,
    [1740, 770, 170, 290, 1],
  ],
  [
    'an alignment ignores the other offset',
    { ...small, offsets: { alignment: 'top', offsetX: 10, offsetY: 20 } },
    FULL_HD,
    1,
    [875, 20, 170, 290, 1],
  ],
  [
    'two full sides ignore the scale',
    { dimensions: { width: 'full', height: 'full' }, offsets: { sideGap: 40 } },
    FULL_HD,
    2,
    [40, 40, 1840, 1000, 1],
  ],
  [
    'a size may follow the screen',
    { dimensions: ({ screenWidth: width, screenHeight }) => ({ width, height: screenHeight / 2 }) },
    FULL_HD,
    2,
    [0, 0, 1920, 540, 1],
  ],
])('%s', (_name, config, [width, height], userScale, expected, savedPosition) => {
  const { position, finalDimensions, contentScale } = computeWidgetLayout({
    config: { ...config, zIndex: 1 },
    screenSize: { width, height },
    userScale,
    savedPosition,
  });
  const box = [position.x, position.y, finalDimensions.width, finalDimensions.height, contentScale];
  expect(box.map((value) => Number(value.toFixed(2)))).toEqual(expected);
});

test('a box larger than its bounds shows its corner, and bounds without room move nothing', () => {
  const [position, box] = [
    { x: 30, y: 30 },
    { width: 200, height: 50 },
  ];
  // The highest x would be 100 - 200 = -100, yet the result is 0; y = 30 is within its limit of
  // 50.
  expect(clampToBounds(position, box, { width: 100, height: 100 })).toEqual({ x: 0, y: 30 });
  // A width of 9 is below the 10 that hasRoom asks for, so the position comes back as it was.
  expect(clampToBounds(position, box, { width: 9, height: 100 })).toEqual(position);
});
