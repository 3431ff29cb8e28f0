/*
 * Measures what the League overlay costs its page and how long a player waits for it. Stretches of
 * 20 seconds give the page's script time, thread time and drawn frames during play, with the game
 * overview open, with the match paused and with the widgets switched off. In between, the player
 * overview is opened eleven times, each timed from the key press to the first frame that shows it.
 * The order matters, as held keys, the paused match and the settings carry over from one part to
 * the next.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { WIDGET_SWITCHES, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { decodePng } from '@corvantile/platform/overlay/png';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { KEY, LolOverlay } from '../e2e/harness/lol-overlay';
import { OVERLAY_STORY } from '../e2e/harness/overlay-player';
import { Story } from '../e2e/harness/story';
import { median, printFigure } from './figures';
import { costOf } from './overlay/cpu-time';
import { framesUntil, watchPageTimes } from './overlay/page-costs';

const [WARM_UP_SECONDS, MEASURED_SECONDS, OPENINGS] = [20, 20, 11];
/** Far enough apart that no change is paced as part of an animation. */
const BETWEEN_KEYS_MS = 700;

await using story = await Story.create(OVERLAY_STORY);
story.standIns.lolBackends.dataSet = realSizeDataSet();
const { match } = story.standIns.lol;
const lol = await LolOverlay.start(story);
await lol.open('lane');
await lol.untilShown(WidgetName.PERFORMANCE_TRACKER);
const pageTimes = await watchPageTimes(story, lol.page);

async function measureSeconds(what: string, framesAim: string): Promise<void> {
  // Lets the change made just before, such as a key or a pause, finish drawing outside the
  // measurement.
  await delay(2000);
  const version = await lol.games.catchUp();
  const before = await pageTimes();
  // Collecting the frames is also what makes the 20 seconds pass. The page's times are read right
  // before and after, then divided by 20 to give a second's share.
  const frames = await Array.fromAsync(
    framesUntil(lol.games, performance.now() + MEASURED_SECONDS * 1000, version),
  );
  const after = await pageTimes();
  console.log(`  a second of live data, ${what}`);
  printFigure('  script and layout', 'ms', (after.work - before.work) / MEASURED_SECONDS, 'under 5');
  printFigure("  all of the page's thread", 'ms', (after.all - before.all) / MEASURED_SECONDS);
  printFigure('  drawn', 'frames', frames.length / MEASURED_SECONDS, framesAim);
}

/** The player overview is the only thing that covers the screen's middle. */
function showsPlayers(png: string): boolean {
  const { width, height, rgba } = decodePng(Buffer.from(png, 'base64'));
  // Reads the alpha byte of the middle pixel. At 1920 by 1080 that is (540 * 1920 + 960) * 4 + 3 =
  // 4,151,043. Both sizes must be even for the index to land there.
  return rgba[((height / 2) * width + width / 2) * 4 + 3]! > 0;
}

/** What the browser that draws the overlay spends, and how long the player waits. */
async function timeOpening(): Promise<{ waitedMs: number; cpuMs: number }> {
  // Taken before the key press, so that no frame the key brings about is missed. Older ones that
  // slip in are passed over, as their middle is still clear.
  const version = await lol.games.catchUp();
  await delay(BETWEEN_KEYS_MS);
  const drawing = story.processes().filter(({ commandLine }) => commandLine.includes('-Offscreen'));
  let waitedMs: number | undefined;
  const { cpuMs } = await costOf(
    () => drawing.map(({ pid }) => pid),
    async () => {
      const pressedAt = performance.now();
      await lol.games.pressKeys(KEY.Q);
      // Gives up ten seconds after the key press, and the error then ends the run.
      for await (const { png, at } of framesUntil(lol.games, pressedAt + 10_000, version))
        if (showsPlayers(png)) return (waitedMs = at - pressedAt);
      throw new Error('the player overview never showed');
    },
  );
  await delay(BETWEEN_KEYS_MS);
  await lol.games.pressKeys(KEY.Q);
  // The next round presses the same key to open, so it must find the overview closed.
  await lol.untilHidden(WidgetName.PLAYER_OVERVIEW);
  return { waitedMs: waitedMs!, cpuMs };
}

void match.play();
await delay(WARM_UP_SECONDS * 1000);
await measureSeconds('during play', 'at most 1');
await lol.holdTab(KEY.W);
await measureSeconds('with the game overview open', 'at most 1');
await lol.releaseTab();

match.pause();
await measureSeconds('that has not changed', '0');

// Tab stays down through all the rounds, and the match stays paused, so live data does not add
// frames of its own.
await lol.holdTab();
const openings = [];
for (let round = 0; round < OPENINGS; round++) openings.push(await timeOpening());
const waits = openings.map(({ waitedMs }) => waitedMs);
printFigure('from Q to the player overview on the screen', 'ms', median(waits), 'under 200');
printFigure('  the first time', 'ms', waits[0]!);
printFigure('  the quickest', 'ms', Math.min(...waits));
printFigure("  the browser's processor time", 'ms', median(openings.map(({ cpuMs }) => cpuMs)));
await lol.releaseTab();

// Some widgets may have no switch, and those are passed over.
for (const key of Object.values(WIDGET_SWITCHES)) if (key) await lol.setSetting(key, false);
void match.play();
await measureSeconds('with every widget switched off', '0');
match.pause();
