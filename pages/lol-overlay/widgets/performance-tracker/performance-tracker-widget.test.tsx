/*
 * Renders the widget in an overlay page with a single KDA metric and reads the result from the
 * DOM. Covered are the verdict and bar of a metric, the figures kept during loading, and the
 * display setting with and without the overlay key. The later steps of a test drive the widget
 * through events sent to the page.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type PerformanceTracker, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import type { TrackerDisplaySetting } from '@corvantile/game-lol/types/desktop/settings.types';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { PerformanceTrackerWidget } from './performance-tracker-widget';

async function show(figures: Partial<PerformanceTracker>, displaySetting: TrackerDisplaySetting = 'ALWAYS') {
  const kda = { slug: 'KDA', isVisible: true, order: 0, precision: 1, isComparisonActive: true } as const;
  const page = await renderInOverlay(<PerformanceTrackerWidget />, {
    snapshot: {
      performanceTrackerData: { isLoading: false, tier: 'GOLD', trackersList: [{ ...kda, ...figures }] },
      performanceTrackerSettings: { opacity: 1, layout: 'VERTICAL', displaySetting },
    },
  });
  // The widget draws nothing before the game time has started, so every test needs this event
  // first.
  await page.send(Event.LIVE_GAME_TIME_CHANGED, { gameTime: 200 });
  return page;
}

// The goal lies at 80%, and the bar stops at 100%. With no goal there is no verdict, and any
// positive value fills the bar. A missing value is printed as a plain 0, without the decimal.
test.each([
  [{ value: 3, goalValue: 3 }, 'KDA3.0 / 3.0', 'reached', '80%'],
  [{ value: 9, goalValue: 3 }, 'KDA9.0 / 3.0', 'reached', '100%'],
  [{ value: null, goalValue: 3 }, 'KDA0 / 3.0', 'missed', '0%'],
  [{ value: 2, goalValue: null }, 'KDA2.0 / n/a', undefined, '100%'],
  [{ value: null, goalValue: null }, 'KDA0 / n/a', undefined, '0%'],
])('judges %j', async (figures, text, verdict, fill) => {
  const metric = (await show(figures)).getByText('KDA').parentElement!;
  // Only the fill has an inline width; the marker beside it is placed by its left edge.
  const width = metric.querySelector<HTMLElement>('div[style*=width]')?.style.width;
  expect([metric.textContent, metric.dataset.verdict, width]).toEqual([text, verdict, fill]);
});

test("keeps its figures while another tier's averages load", async () => {
  const { send, container } = await show({ value: 3, goalValue: 2 });
  // This message has no list in it, so the text can only come from the data before it.
  await send(WidgetDataEvent.performanceTrackerData, { isLoading: true });
  expect(container.textContent).toContain('3.0 / 2.0');
});

test.each([
  ['ALWAYS', [true, true]],
  ['ON_TAB_ONLY', [false, true]],
  ['IN_GAME_ONLY', [true, false]],
] as const)('%s, without and with the overlay key', async (setting, shown) => {
  const { send, queryByText } = await show({}, setting);
  const before = Boolean(queryByText('KDA'));
  await send(Event.OVERLAY_TOGGLE_CHANGED, true);
  expect([before, Boolean(queryByText('KDA'))]).toEqual(shown);
});
