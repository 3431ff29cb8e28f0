/*
 * Measures how long the TFT set's data blocks the app when it reaches the overlay pages, over
 * three matches in one running app. The backend's answer is held while a match's pages open and
 * settle, a quiet spell is measured for comparison, and then the answer is released and every page
 * is asked for its records. The same pages are then reloaded and measured again, now that the set
 * is already there. The printed figures stand beside an aim of at most 100 ms.
 */
import assert from 'node:assert/strict';
import { setTimeout as delay } from 'node:timers/promises';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { realSizeDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { signIn } from '../e2e/harness/sign-in';
import { Story } from '../e2e/harness/story';
import { finishTftMatch, listenInTftOverlay, loadTftMatch, type TftListener } from '../e2e/harness/tft-match';
import { until } from '../e2e/harness/until';
import { blocksOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const SETTLE_MS = 3000;

await using story = await Story.create();
const { backends, cdn, tftBackends } = story.standIns;
tftBackends.dataSet = realSizeDataSet();
// The stand-in's pictures are drawings, and reading a thousand of them would keep the page busy for seconds.
cdn.site.misbehave('refuse');
await story.start();
await signIn(story);

/** Champions, items, augments and compositions. Asking sends them, whatever that page shows. */
function sizesIn(page: TftListener): Promise<number[]> {
  // A record that is missing counts as 0, so a page without its data fails the comparison of sizes
  // and not the counting.
  return page.ask(async (bridge) => {
    const { connectedChampions, gameItems, hextechAugments } = await bridge.staticDataService.getStaticData();
    const { compositionsDictBySlug } = await bridge.dataService.getDynamicData();
    return [connectedChampions, gameItems, hextechAugments, compositionsDictBySlug].map(
      (records) => Object.keys(records ?? {}).length,
    );
  });
}

/** The new document's first snapshot holds both records. */
async function restarted({ page }: TftListener): Promise<void> {
  // The reload runs from a timer, so that this call can return before its document goes away.
  await page.evaluate('void setTimeout(() => location.reload())');
  // Globals do not survive a reload: as long as storyBridge is there, the old document is still
  // answering.
  await until('the new document', () =>
    page.evaluate('!globalThis.storyBridge && document.readyState === "complete"'),
  );
  await delay(SETTLE_MS);
}

for (const which of ['first', 'second', 'third']) {
  // The set waits until the windows are open, so that only its own cost is measured.
  const release = backends.hold('TftOverlayGameSetMappingQuery');
  const pages = await Promise.all(Object.values(await loadTftMatch(story)).map(listenInTftOverlay));
  await delay(SETTLE_MS);
  const atRest = await blocksOf(story, () => delay(SETTLE_MS));
  const { longestBlock, longestWork } = await blocksOf(story, async () => {
    release();
    // Only the first page is waited for here. The sizes asked for next make sure that the others
    // have the whole set too.
    await until("the set's data", () => pages[0]!.count(TftEventBusKeys.TFT_DYNAMIC_DATA_CHANGED));
    for (const sizes of await Promise.all(pages.map(sizesIn))) assert.deepEqual(sizes, [200, 400, 400, 260]);
  });
  printFigure(
    `the ${which} match's set, into three pages: the longest block`,
    'ms',
    longestBlock,
    'at most 100',
  );
  printRatio('that block', 'ms', longestBlock, {
    name: 'the longest with nothing to do',
    value: atRest.longestBlock,
  });
  printFigure('its longest stretch of processor time', 'ms', longestWork, 'at most 100');
  const restart = await blocksOf(story, () => Promise.all(pages.map(restarted)));
  printFigure(
    'that stretch for three pages that start with the whole set',
    'ms',
    restart.longestWork,
    'at most 100',
  );
  // Each round loads a match of its own, so this one has to end first.
  await finishTftMatch(story);
}
