/*
 * Checks where the left and right edges of the player overview end up, passing its placement
 * through the shared layout computation.
 */
import { expect, test } from 'vitest';
import { computeWidgetLayout } from '../../frame/layout';
import { placePlayerOverview } from './placement';

// On the 1920 screen a side panel moves the span 100 to the left at full width. On the 1280 screen
// it also shrinks it, from 864 to 697. At scale 2 the panel stays centred.
test.each([
  { width: 1920, height: 1080, scale: 1, hasSidePanel: false, span: [420, 1500] },
  { width: 1920, height: 1080, scale: 1, hasSidePanel: true, span: [320, 1400] },
  { width: 2560, height: 1440, scale: 1, hasSidePanel: true, span: [740, 1820] },
  { width: 1280, height: 720, scale: 1, hasSidePanel: false, span: [208, 1072] },
  { width: 1280, height: 720, scale: 1, hasSidePanel: true, span: [63, 760] },
  { width: 1280, height: 720, scale: 2, hasSidePanel: true, span: [208, 1072] },
])(
  '$width × $height at scale $scale, side panel $hasSidePanel',
  ({ scale, hasSidePanel, span, ...screenSize }) => {
    const { widgetConfig: config, scale: userScale } = placePlayerOverview(screenSize, scale, hasSidePanel);
    const { position, finalDimensions } = computeWidgetLayout({ config, screenSize, userScale });
    expect([position.x, position.x + finalDimensions.width].map(Math.round)).toEqual(span);
  },
);
