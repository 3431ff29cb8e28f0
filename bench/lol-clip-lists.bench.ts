/*
 * Measures how long the app's event loop is blocked by a store of 500 clips, when a page asks for
 * its first list and when the weekly check goes over them. One clip recorded late in a match is
 * the template for the records, which are stored before the app is restarted. Parsing the same
 * records as one JSON text in this process gives the yardstick for both.
 */
import assert from 'node:assert/strict';
import { setTimeout as delay } from 'node:timers/promises';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { HighlightsPage } from '@corvantile/game-lol/highlights/highlights-bridge';
import { openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { recordFights, storeClips } from '../e2e/harness/lol-clips';
import { Story } from '../e2e/harness/story';
import { blocksOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const [CLIPS, CLIPS_PER_MATCH, PAGE_SIZE] = [500, 5, 20];
const SETTLE_MS = 5000;

await using story = await Story.create({ envTable: { APP_LOGGING_LEVEL: 'debug' } });
const { match, client } = story.standIns.lol;
await story.start();
await openLolPage(story);

// A record is largest late in the match, with all players in its fight.
await match.begin('ranked');
await untilClientFollowed(story);
await match.advanceTo('28:00');
const [late] = await recordFights(story, 1);
assert.ok(late);
/**
 * Clip 7 gets match 1 + floor(7 / 5) = 2, index 7 % 5 = 2, a date seven minutes back and the score
 * 7 % 17 - 5 = 2. The scores run from -5 to 11, so the list is not ordered by them.
 */
const records = Array.from({ length: CLIPS }, (_, number) => ({
  ...late,
  id: `clip-${number}`,
  matchId: 1 + Math.floor(number / CLIPS_PER_MATCH),
  index: number % CLIPS_PER_MATCH,
  dateAt: Date.now() - number * MINUTE,
  score: (number % 17) - 5,
  participants: late.gameState.players,
}));
await match.advanceTo('back-in-lobby');
await client.quit();
await storeClips(story, records, Buffer.from('video'));
// The next start counts as the first, and leaves the store alone.
await story.callService('lol-highlights-bridge', 'resetHighlightsWeeklyReports');
// The restart makes a new process read the clips from the store, with nothing left in memory from
// the recording.
await story.quit();

await story.start();
const page = await story.window('CORV_WEB_LOL');
await page.ready();
await delay(SETTLE_MS);

const bridge = `__DESKTOP__BRIDGE__.getGameBridge('lol')`;
const reportCount = async () =>
  (await story.callService<unknown[]>('lol-game-highlights-db-service', 'getAllWeeklyHighlightsReports'))
    .length;
const text = JSON.stringify(records);
/**
 * The text is made before the clock starts, so only the parsing is timed.
 */
const parsedAt = performance.now();
JSON.parse(text);
const atOnce = {
  name: `parsing their ${Math.round(text.length / 1e6)} MB at once`,
  value: performance.now() - parsedAt,
};

printFigure(
  'the longest block with nothing to do',
  'ms',
  (await blocksOf(story, () => delay(2000))).longestBlock,
);
const list = await blocksOf(story, async () => {
  // The request goes from the page over the bridge, so the elapsed time covers the way there and
  // back as well as the query.
  const first = await page.evaluate<HighlightsPage>(`${bridge}.getAllHighlightsData(null, ${PAGE_SIZE})`);
  assert.equal(first.list.length, PAGE_SIZE);
});
printRatio(
  `the first page of ${CLIPS} clips: the longest block (aim: under 100)`,
  'ms',
  list.longestBlock,
  atOnce,
);
printFigure('until the page has it', 'ms', list.elapsedMs);

await story.callService('app-settings-service', 'set', 'lol-highlights-weekly-reporter-launches-count', 2);
const check = await blocksOf(story, () =>
  story.callService('lol-weekly-highlights-reports-controller', 'checkWeeklyReport'),
);
// Shows that the check did build a report. Without it, the figures could be those of a check that
// ended early.
assert.equal(await reportCount(), 1);
printRatio(
  'the weekly check over them: the longest block (aim: under 100)',
  'ms',
  check.longestBlock,
  atOnce,
);
printFigure('until it has built its report', 'ms', check.elapsedMs);
