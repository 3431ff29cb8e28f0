import { setTimeout as delay } from 'node:timers/promises';
import { CHAMPIONS } from '@corvantile/stand-ins/tft/data-set/champions';
import { realSizeDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { OVERLAY_STORY } from '../e2e/harness/overlay-player';
import { Story } from '../e2e/harness/story';
import { COMP_CARD, inComps, TftCompsList } from '../e2e/harness/tft-comps-list';
import { inWidget, TftOverlay } from '../e2e/harness/tft-overlay';
import { median, printFigure } from './figures';
import { framesUntil, watchPageTimes } from './overlay/page-costs';

const [ROUNDS, REST_SECONDS] = [7, 10];
/** Longer than the list's slide, and than the loading of its pictures. */
const AFTERMATH_MS = 700;
const IDLE_MS = 15;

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
  // The first wait keeps what is left of an earlier action out of the reading.
  await delay(AFTERMATH_MS);
  const before = await pageTimes();
  await action();
  await delay(AFTERMATH_MS);
  // Whatever the thread does in the second wait counts too, even if the action did not cause it.
  // The figure for "nothing" below shows how much that is.
  return (await pageTimes()).all - before.all;
}

async function measureClick(what: string, selector: string, undo?: () => Promise<unknown>): Promise<void> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // The pointer is already in place before the reading, so the work of hovering is not part of
    // the click.
    const point = await main.hover(selector);
    times.push(await busyFor(() => games.click(point)));
    // Undoing stays outside the measured time. Without it, the next round clicks in the state that
    // this one left.
    await undo?.();
  }
  printFigure(what, 'ms', median(times), 'under 100');
  // The median hides a slow first click: 180, 40 and 42 give 42.
  printFigure('  the first time', 'ms', times[0]!);
}

async function measureRest(what: string, aim = '0'): Promise<void> {
  await main.moveMouse({ x: 1500, y: 500 });
  await delay(2000);
  // Counting begins at the newest version, so frames from the pointer's move are left out.
  const version = await games.catchUp();
  const frames = await Array.fromAsync(framesUntil(games, performance.now() + REST_SECONDS * 1000, version));
  printFigure(`at rest, ${what}`, 'frames', frames.length, aim);
}

// The set's pictures are loaded a few at a time in the match's first minute, and are no part of a click's cost.
while ((await busyFor(() => delay(3000))) > IDLE_MS);
printFigure('nothing, measured in the same way', 'ms', await busyFor(() => delay(0)));
await measureRest('with the list closed');
await measureClick('opening the list of compositions', inComps('[aria-label="Team Comps"]'), async () => {
  // The list must have come up before it can be closed for the next round.
  await main.untilShown(COMP_CARD);
  await list.close();
});
await list.open();
await measureRest('with the list open');

/**
 * Names a place and not a thing: the first button below a header, which is another choice after
 * each change of tab or label.
 */
const FIRST_CHOICE = inComps('header + div button');
await list.press('Filter');
await measureClick('a filter click on a combined item', FIRST_CHOICE);
await main.click(inComps('label'), 'Basic Items');
await measureClick('a filter click on a component', FIRST_CHOICE, () => list.press('Reset all'));
await list.press('By Champions');
await main.click(inComps('label'), 'All Champions');
await measureClick('a filter click on a champion', FIRST_CHOICE);
await list.close();

await tft.call('settingsService.setSelectedTeamCompositionSlug', 'moonblade-vanguard');
await tft.advanceTo('augments');
await main.untilShown(inWidget('RECOMMENDED_AUGMENTS', '[aria-current=true]'));
await measureRest("while an offered augment's sweep shows", `up to 3 a second, for ${REST_SECONDS} s`);
await tft.advanceTo('shop');
await main.untilGone(inWidget('RECOMMENDED_AUGMENTS'));
await measureRest('with plaques and the levelling popup');

const plaqueTimes = await watchPageTimes(story, tft.highlights.page);
const shopChanges = { main: [] as number[], plaques: [] as number[] };
for (let round = 1; round <= ROUNDS; round++) {
  // The five cards move on by one champion each round, from 1 to 5, then 2 to 6, so every slot
  // changes each time.
  const cards = CHAMPIONS.slice(round, round + 5).map(({ riotapi }, slot) => [
    `slot_${slot + 1}`,
    { name: riotapi },
  ]);
  // Read outside `busyFor`, so the plaques' figure covers both of its waits, and the main page's
  // only the second.
  const before = await plaqueTimes();
  shopChanges.main.push(
    await busyFor(() =>
      story.standIns.tft.program.report({ 'store/shop_pieces': Object.fromEntries(cards) }),
    ),
  );
  shopChanges.plaques.push((await plaqueTimes()).all - before.all);
}
printFigure("a shop change, in the plaques' page", 'ms', median(shopChanges.plaques), 'under 100');
printFigure('  in the main page', 'ms', median(shopChanges.main), 'under 100');

// The open list is the largest thing that a drag could draw anew by mistake.
await list.open();
const grip = await main.hover(inWidget('LEVELLING_POPUP'));
await games.mouse({ type: 'down', ...grip });
// Installed after the button went down, so the press itself is not recorded. The set holds an
// element once however often it changes, and is global so that a later `evaluate` can read it.
await main.page.evaluate(`{
  globalThis.changedElements = new Set();
  new MutationObserver((changes) => changes.forEach(({ target }) => changedElements.add(target)))
    .observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
}`);
const steps: number[] = [];
for (let step = 1; step <= ROUNDS; step++)
  steps.push(await busyFor(() => games.mouse({ type: 'move', x: grip.x + 20 * step, y: grip.y })));
/**
 * Read before the button is released, so that what the drop changes is not listed.
 */
const changed = await main.page.evaluate<string[]>(
  `[...changedElements].map((found) => found.dataset?.widget ?? found.nodeName)`,
);
// The release is at the last step's place, 140 pixels from the grip, and so adds no movement.
await games.mouse({ type: 'up', x: grip.x + 20 * ROUNDS, y: grip.y });
printFigure('a step of a drag', 'ms', median(steps));
printFigure(
  `  changes ${changed.join(', ')}`,
  'elements',
  changed.length,
  "the dragged box, and the body's cursor",
);
