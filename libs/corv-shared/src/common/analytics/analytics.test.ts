/*
 * Checks the names and properties of analytics events as they arrive at the client, by way of the
 * real helpers and the real `Mixpanel` wrapper. Tests that expect an event first put a fake client
 * in the global `__MIXPANEL__`, and the stub is removed after each test. The others cover what
 * happens without a client, and the formatting of names.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { formatCorvantileMode, formatEventName } from '../format/analytics';
import { ButtonTypes, VideoViewPercent, ViewDepth } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';
import { Analytics } from './analytics';

/** As in a page, where the bridge script has set the global. */
function pageClient() {
  const client = { trackEvent: vi.fn(), timeEvent: vi.fn() };
  vi.stubGlobal('__MIXPANEL__', client);
  return client;
}

// Without this the fake client would outlive its test, and the tests that need a missing client
// would find one.
afterEach(() => vi.unstubAllGlobals());

// Each row holds a function, so nothing is sent until the test body has set the global. In the
// first row `Type` is `Own` and not the white button's type, because the caller's properties are
// spread last.
test.each<[() => void, string, object]>([
  [
    () => Analytics.buttons.clicked(ButtonTypes.White, 'go', { Type: 'Own' }),
    'Button clicked',
    { Type: 'Own', Slug: 'go' },
  ],
  [() => Analytics.tab.clicked('Menu', 'runes'), 'Tab clicked', { Type: 'Menu', Value: 'runes' }],
  [() => Analytics.filters.filterUsed('top', 'Role', ''), 'Filter used', { Type: 'Role', Value: 'top' }],
  [() => Analytics.controls.verticalSliderClick('up'), 'Arrow element clicked', { Type: 'up' }],
  [
    () => Analytics.widgets.combosPaginationUsed(1, 2, 9),
    'Combos pagination used',
    { From: 1, To: 2, Total: 9 },
  ],
  [
    () => Analytics.video.videoWatched('link', false, VideoViewPercent.Full),
    'Video watched',
    { Link: 'link', 'Is auto-playable': 'No', Perc: '90%' },
  ],
  [
    () => Analytics.video.cdnVideoWatched({ slug: 's', mp4: 'm' }, ViewDepth.ToTheEnd),
    'Video watched',
    { 'View depth': 'To the end', 'Video slug': 's', mp4: 'm' },
  ],
  [
    () => Analytics.search.onGlobalSearchPopularQuerySelected({ query: 'ahri', preSearchRequestId: 'r' }),
    'Global search popular query selected',
    {
      Type: 'search_popular_query_selected',
      'Client timestamp': expect.stringMatching(/\.\d{3}Z$/),
      Query: 'ahri',
      'Request ID': 'r',
    },
  ],
])('helper %# sends its event through the client of the page', (send, name, properties) => {
  const { trackEvent } = pageClient();

  send();

  // Comparing the whole list of calls also proves that the event was sent exactly once.
  expect(trackEvent.mock.calls).toEqual([[name, properties]]);
});

test('showing an ad slot starts the timer of the event that ends it', () => {
  const { trackEvent, timeEvent } = pageClient();

  Analytics.ads.adSlotShowed('top', true, '800x600', '1920x1080', 2);
  Analytics.ads.adSlotHidden('top', true, '800x600', '1920x1080', 2);

  // Two events but one timer: hiding ends a state and starts none. The slot's id is part of the
  // timed name, so the times of two slots do not mix.
  expect(timeEvent.mock.calls).toEqual([['Ad slot hidden top']]);
  expect(trackEvent).toHaveBeenLastCalledWith('Ad slot hidden top', {
    'Ad Id': 'top',
    'Is focused': 'Yes',
    'Screen size': '1920x1080',
    'App Size': '800x600',
    'Monitors count': 2,
  });
});

test('where there is no client, nothing happens', () => {
  const callback = vi.fn();

  Mixpanel.trackEvent('Event', {}, callback);

  // Here the callback is not called at all, in contrast to the next test, where the code believes
  // that it runs in a browser.
  expect([Mixpanel.isLoaded(), Mixpanel.getDistinctId(), callback.mock.calls]).toEqual([false, null, []]);
});

test('a page without a client is told that its event was dropped', async () => {
  // The order matters. The wrapper imported at the top is already bound to the real `run-context`,
  // so the module cache is cleared, the mock registered, and only then is a new copy imported.
  // `doMock` is not hoisted, so it affects later imports only, and the static imports keep the
  // first copy.
  vi.resetModules();
  vi.doMock('../utils/run-context', () => ({ isBrowser: true }));
  const inPage = await import('../utils/mixpanel');
  const callback = vi.fn();

  inPage.Mixpanel.trackEvent('Event', {}, callback);

  // The callback gets 0 and is called once, so a page that waits for it can go on.
  expect(callback.mock.calls).toEqual([[0]]);
});

test('event names are trimmed at their ends only, and the mode names both switches', () => {
  // The empty middle part leaves two spaces inside `Name  used`. Collapsing them would send the
  // event under a different name.
  expect([formatEventName(' Name', '', ''), formatEventName('Name', '', 'used ')]).toEqual([
    'Name',
    'Name  used',
  ]);
  // A switch that is left out counts as off, and with both off the mode is the desktop app.
  expect([
    formatCorvantileMode(true, true),
    formatCorvantileMode(true),
    formatCorvantileMode(false, true),
    formatCorvantileMode(),
  ]).toEqual(['Overlay + second screen', 'Overlay', 'Second screen', 'Desktop app']);
});
