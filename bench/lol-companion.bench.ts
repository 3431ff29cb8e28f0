/*
 * Plays three ranked champion selects in the same running app and reports, for each, the longest
 * block of the main process, its longest work and the backend requests it made. The scripted match
 * moves on in small steps, and only after the requests have died down, so the work of one step
 * does not run into the next. At the end of each round the companion's state is checked for the
 * data it should have fetched.
 */
import assert from 'node:assert/strict';
import { setTimeout as delay } from 'node:timers/promises';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { operationNameOf } from '@corvantile/stand-ins/backends/graphql-backends';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { blocksOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const SETTLE_MS = 5000;
/** No two steps of the scripted champion select lie within this many of its seconds. */
const STEP_SECONDS = 3;
const QUIET_MS = 400;

await using story = await Story.create();
const { backends, lol, lolBackends } = story.standIns;
lolBackends.dataSet = realSizeDataSet();
await story.start();
const page = await openLolPage(story);
await lol.client.start();
await untilClientFollowed(story);
await delay(SETTLE_MS);

const requests = () => backends.site.requests('/lol/*');

/** A real champion select leaves seconds between its steps, in which all answers come. */
async function untilQuiet(): Promise<void> {
  // Ends once 400 ms pass without a new request. With counts of 12, 15 and 15 it waits twice;
  // starting from -1 ensures at least one wait.
  for (let seen = -1; seen !== requests().length; await delay(QUIET_MS)) seen = requests().length;
}

async function playChampionSelect(): Promise<void> {
  const { match } = lol;
  await match.begin('ranked');
  await untilQuiet();
  await match.advanceTo('ready-check');
  await until('the static data', () =>
    story.callService('lol-lc-static-data-service', 'getChampionsByIdDict'),
  );
  const { scenes } = match.current;
  // A step of 3 seconds cannot skip over a scripted change and merge it with the next, as no two
  // lie that close.
  while (match.current.time < scenes.finalization) {
    await untilQuiet();
    await match.advance(STEP_SECONDS);
  }
  await until('the full page', () => page.evaluate(`document.querySelectorAll('.counters').length === 5`));
  await untilQuiet();
}

async function measure(work: () => Promise<unknown>) {
  const before = requests().length;
  const blocks = await blocksOf(story, work);
  // The request list only grows, so what lies beyond the earlier length was made during the work.
  return { ...blocks, operations: requests().slice(before).map(operationNameOf) };
}

const atRest = await measure(() => delay(SETTLE_MS));
// The app is not restarted in between, so the second and third rounds run with whatever it kept
// from those before.
for (const which of ['first', 'second', 'third']) {
  const { longestBlock, longestWork, operations } = await measure(playChampionSelect);
  printFigure(
    `the ${which} ranked champion select: the main process's longest block`,
    'ms',
    longestBlock,
    'under 50',
  );
  printRatio('that block', 'ms', longestBlock, {
    name: 'the longest with nothing to do',
    value: atRest.longestBlock,
  });
  printFigure('its longest stretch of processor time', 'ms', longestWork, 'under 50');
  printFigure('from the lobby on, it made', 'backend requests', operations.length);
  for (const [name, made] of Map.groupBy(operations, String)) console.log(`    ${made.length} ${name}`);

  // A round with missing answers would look cheap, so the tier list must have an entry for each
  // champion of the data set and the build options must not be empty.
  const { player } = await story.callService<LcState>('lol-live-companion-service', 'getState');
  assert.equal(player.tierListStats?.length, lolBackends.dataSet.champions.length);
  assert.ok(player.buildOptions?.length);
}
