/*
 * Plays two 40-minute matches to their end and measures how long the main process is blocked while
 * it works out the results. The first match has the client's timeline to draw on, the second must
 * be rebuilt from the live data. The game therefore advances second by second, in step with the
 * app's polls. Each result is checked for the right duration and for highlights before the figures
 * are printed.
 */
import assert from 'node:assert/strict';
import { setTimeout as delay } from 'node:timers/promises';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { MODES } from '@corvantile/stand-ins/lol/match/modes';
import { openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { fightsOf, playTo, recordFights } from '../e2e/harness/lol-clips';
import { hearPostGameResults, uploadsOf } from '../e2e/harness/lol-post-game';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { blocksOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const SETTLE_MS = 3000;

// Changes the shared mode itself, so it has to come before a match begins. The assertion on the
// duration relies on the same value.
MODES.ranked.length = 40 * 60;
await using story = await Story.create({ envTable: { APP_LOGGING_LEVEL: 'debug' } });
const { match, liveApi, history } = story.standIns.lol;
story.standIns.lolBackends.dataSet = realSizeDataSet();
await story.start();
const results = await hearPostGameResults(await openLolPage(story));
let polls = 0;
liveApi.on('answered', () => polls++);

/** Second by second, so that the live timeline grows as long as in a real match. */
async function stepTo(time: number): Promise<void> {
  // Stops a second or less short of the target: from 97 to 100 it steps to 98 and 99, then ends.
  while (match.current.time + 1 < time) {
    await match.advance(1);
    // Noted before the app's clock is hurried, so that a poll answered at once still counts and
    // the loop below cannot wait for one that has already come.
    const before = polls;
    await story.hurry(1000);
    while (polls === before) await delay(1);
  }
}

async function playMatch(): Promise<number> {
  await match.begin('ranked');
  await untilClientFollowed(story);
  let clips = await recordFights(story, 0);
  // Halts ten seconds before a fight, so that the app is already following when it starts.
  for (const [start = 0] of fightsOf(match.current)) {
    await stepTo(start - 10);
    clips = await recordFights(story, 1);
  }
  await stepTo(match.current.scenes.victory);
  await playTo(story, match.current.scenes.victory);
  return clips.length;
}

async function longestBlockOf(work: () => Promise<unknown>): Promise<number> {
  // The settling time lies inside the watched work, so a block that comes just after the work
  // still counts.
  const { longestBlock } = await blocksOf(story, () => work().then(() => delay(SETTLE_MS)));
  return longestBlock;
}

// The index picks both the timeline setting and the result to wait for, so each round must yield
// exactly one result.
for (const [index, what] of ["with the client's timeline", 'rebuilt from the live data'].entries()) {
  history.hasTimelines = index === 0;
  const recorded = await playMatch();
  await delay(SETTLE_MS);
  const atRest = await longestBlockOf(() => delay(0));
  const longest = await longestBlockOf(async () => {
    await match.advanceTo('end-of-game');
    await until('the client to be heard out', async () => {
      const isUploading = uploadsOf(story, match.current).length > 0;
      // Without a timeline the app's clock is pushed on by 500 ms at every check until the upload
      // begins; with one, it is left to run.
      if (!history.hasTimelines && !isUploading) await story.hurry(500);
      return isUploading;
    });
    await results.of(index);
  });
  // longestBlockOf hands back only the block, so the work is asked for here, before another watch
  // begins.
  const work = await story.desk.call<number>('app.longestWorkMs');
  const { matchData, highlights } = await results.of(index);
  assert.equal(matchData?.duration, MODES.ranked.length);
  assert.ok(highlights?.length);

  printFigure(`the end of a 40-minute match, ${what}: the longest block`, 'ms', longest, 'at most 100');
  printFigure('the longest work, in processor time', 'ms', work);
  printRatio('that block', 'ms', longest, { name: 'the longest while the game stands still', value: atRest });
  printFigure(`of ${recorded} recorded, it kept`, 'clips', highlights.length);
}
