import { centerOf } from '@corvantile/framework/geometry';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { contents } from '@corvantile/stand-ins/backends/content-store';
import { CHAMPIONS } from '@corvantile/stand-ins/lol/data-set/champions';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { inWidget, LolOverlay } from './harness/lol-overlay';
import { OVERLAY_STORY } from './harness/overlay-player';
import { until } from './harness/until';

const { GOLD_DIFFERENCE, MATCHUP_INFO, PERFORMANCE_TRACKER } = WidgetName;

/**
 * Each text carries the word "evil", so one search of the page covers the whole list. The last one
 * ends in "away", which tells the poll in the test that the list has been rendered to its end.
 */
const HOSTILE_ADVICE = [
  '[script](javascript:evil()) <a href="file:///evil" target="_top">file</a> [host](//other.example/lol) [web](https://guide.example/a)',
  'Run <script>evil()</script><img src=x onerror=evil()><svg onload=evil()><a href=evil>evil</a></svg>',
  '<noscript><p title="</noscript><img src=x onerror=evil()>"></p></noscript>',
  '<math><mtext><table><mglyph><style><img src=x onerror=evil()>',
  '<iframe srcdoc="<script>parent.evil()</script>"></iframe><details open ontoggle=evil()></details>',
  '<base href="file:///evil"><meta http-equiv="refresh" content="0;evil"><link rel=stylesheet href=evil>',
  '<form><input name=localName><input name=getAttribute autofocus onfocus=evil()></form><a id=__DESKTOP__BRIDGE__></a>',
  '<div style="position:fixed;inset:0" class="evil"><font color="red;background:url(evil)">away</font></div>',
];

test('hostile texts and damaged data cost the match nothing', async () => {
  // Only an installed build reports its errors.
  const story = await beginStory({ ...OVERLAY_STORY, isPackaged: true });
  const advices = HOSTILE_ADVICE.map((text) => ({ text }));
  // The champions of the data set all get the same texts, so whichever matchup the scene opens
  // shows them. This has to be in place before the overlay starts.
  story.standIns.backends.resolve('lol-static', {
    queryChampionsMatchupsV1Contents: contents(() => []),
    queryChampionsWinLaneAdvicesV1Contents: contents(() =>
      CHAMPIONS.map(({ slug, roles }) => ({ championSlug: slug, roles, advices })),
    ),
  });
  const lol = await LolOverlay.start(story);
  const send = (type: string, data: unknown) =>
    story.callService('common-event-bus', 'dispatchEvent', type, data);

  await lol.open('matchup');
  await expect.poll(() => lol.textOf(MATCHUP_INFO)).toMatch(/script file host web Run .*away$/);
  const markup = await lol.page.evaluate<string>('document.body.innerHTML');
  // Addresses in href may still hold the word and are cut out first. What is left, visible text
  // and other attributes alike, may not.
  expect(markup.replaceAll(/ href="[^"]*"/g, '')).not.toMatch(/evil|id="__DESKTOP/);
  // Noted before the clicks: a link that led the overlay's own page elsewhere would show as a
  // changed address.
  const address = await lol.page.evaluate('location.href');
  for (const name of ['script', 'file', 'host', 'web']) await lol.click(inWidget(MATCHUP_INFO, 'a'), name);
  // Four links are clicked but two openings are expected, in this order. The last click, on "web",
  // gives guide.example.
  await expect
    .poll(() => story.desk.notices<string>('desktop.opened').map((opened) => new URL(opened).hostname))
    .toEqual(['127.0.0.1', 'guide.example']);
  expect(await lol.page.evaluate('location.href')).toBe(address);
  await lol.shoot('matchup-hostile');

  // A widget fails under the pointer, and another one's calculation does.
  await lol.releaseTab();
  await lol.holdTab();
  const tracker = centerOf(await lol.untilShown(PERFORMANCE_TRACKER));
  await lol.moveMouse(tracker);
  // The callback runs again until it returns true, so the damaged list is sent anew in each round.
  await until('the tracker to fail', async () => {
    // Each poll of the game brings sound data, which may overtake these.
    await send(WidgetDataEvent.performanceTrackerData, { trackersList: [null], tier: 'GOLD' });
    return !(await lol.boxOf(inWidget(PERFORMANCE_TRACKER)));
  });
  // Tab is still held, and a tracker on show would take this click. The failed one must not keep
  // the mouse.
  await lol.moveMouse(tracker);
  expect(await lol.games.click(tracker)).toMatchObject({ reachedGame: true });
  await lol.releaseTab();
  await expect.poll(() => lol.hasMouse()).toBe(false);
  const report = await until('the report', async () => {
    await send(WidgetDataEvent.goldDifferenceData, {});
    // Takes the first report with a window_key tag, whichever of the failures it came from.
    return story.standIns.errorCollector.reports().find(({ tags }) => tags?.window_key);
  });
  expect(report.tags).toMatchObject({ window_key: 'overlay-main-electron', window_type: 'OVERLAY' });
  expect(JSON.stringify(report)).not.toContain(story.root);
  expect(await lol.textOf(GOLD_DIFFERENCE)).toContain('16.8 K');
});
