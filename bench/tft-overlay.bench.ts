import { setTimeout as delay } from 'node:timers/promises';
import { realSizeDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { OVERLAY_STORY } from '../e2e/harness/overlay-player';
import { Story } from '../e2e/harness/story';
import { COMP_CARD, inComps, TftCompsList } from '../e2e/harness/tft-comps-list';
import { TftOverlay } from '../e2e/harness/tft-overlay';
import { median, printFigure } from './figures';
import { framesUntil, watchPageTimes } from './overlay/page-costs';

const [ROUNDS, REST_SECONDS] = [7, 10];
/** Longer than the list's slide, and than the loading of its pictures. */
const AFTERMATH_MS = 700;

await using story = await Story.create(OVERLAY_STORY);
const { games } = story.standIns;
story.standIns.tftBackends.dataSet = realSizeDataSet();
story.standIns.cdn.serveBitmaps();
await story.start();
const tft = await TftOverlay.beginMatch(story);
await tft.call('settingsService.setIsLiveCompanionShown', false);
await tft.call('settingsService.setIsTeamCompPanelShown', true);
await tft.advanceTo('browse');
const { main } = tft;
const list = new TftCompsList(main);
const pageTimes = await watchPageTimes(story, main.page);

/** All that the page's thread does for an action, in its own time, up to the last frame that follows from it. */
async function busyFor(action: () => Promise<unknown>): Promise<number> {
  await delay(AFTERMATH_MS);
  const before = await pageTimes();
  await action();
  await delay(AFTERMATH_MS);
  return (await pageTimes()).all - before.all;
}

async function measureClick(what: string, selector: string, undo?: () => Promise<unknown>): Promise<void> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const point = await main.hover(selector);
    times.push(await busyFor(() => games.click(point)));
    await undo?.();
  }
  printFigure(what, 'ms', median(times), 'under 100');
  printFigure('  the first time', 'ms', times[0]!);
}

async function measureRest(what: string): Promise<void> {
  await main.moveMouse({ x: 1500, y: 500 });
  await delay(2000);
  const version = await games.catchUp();
  const frames = await Array.fromAsync(framesUntil(games, performance.now() + REST_SECONDS * 1000, version));
  printFigure(`at rest, ${what}`, 'frames', frames.length, '0');
}

await measureRest('with the list closed');
await measureClick('opening the list of compositions', inComps('[aria-label="Team Comps"]'), async () => {
  await main.untilShown(COMP_CARD);
  await list.close();
});
await list.open();
await measureRest('with the list open');

const FIRST_CHOICE = inComps('header + div button');
await list.press('Filter');
await measureClick('a filter click on a combined item', FIRST_CHOICE);
await main.click(inComps('label'), 'Basic Items');
await measureClick('a filter click on a component', FIRST_CHOICE, () => list.press('Reset all'));
await list.press('By Champions');
await main.click(inComps('label'), 'All Champions');
await measureClick('a filter click on a champion', FIRST_CHOICE);
await list.close();
