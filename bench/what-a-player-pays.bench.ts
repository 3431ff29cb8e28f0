// All of the app's processes together. Its name makes it the last benchmark, and so its table the run's last word.
import { readFileSync } from 'node:fs';
import { setTimeout as delay } from 'node:timers/promises';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { realSizeDataSet as lolDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { realSizeDataSet as tftDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { openLolPage } from '../e2e/harness/lol';
import { LolOverlay } from '../e2e/harness/lol-overlay';
import { helperProcesses } from '../e2e/harness/recording';
import { Story } from '../e2e/harness/story';
import { loadTftMatch, untilSetLoaded } from '../e2e/harness/tft-match';
import { until } from '../e2e/harness/until';
import { costOf } from './overlay/cpu-time';
import { timeStarts } from './start-time';

if (process.platform !== 'linux') process.exit();

const SETTLE_MS = 15_000;
/** Longer than a round of TFT. */
const MEASURED_MS = 60_000;

const PARTS = ['app and watchdog', "windows' browser", "overlays' browser"] as const;
type Part = (typeof PARTS)[number];

function partOf(commandLine: string): Part {
  if (commandLine.includes('Browser-Offscreen')) return "overlays' browser";
  return commandLine.includes('--user-data-dir') ? "windows' browser" : 'app and watchdog';
}

/** The capture helpers are the only stand-ins that run on the story's machine. */
function pidsOf(story: Story, part: Part): number[] {
  const standIns = helperProcesses(story);
  return story
    .processes()
    .filter(({ pid, commandLine }) => !standIns.includes(pid) && partOf(commandLine) === part)
    .map(({ pid }) => pid);
}

/** Memory that processes share is divided among them, so the figures can be added up. */
function mebibytesOf(pid: number): number {
  try {
    return Number(/^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${pid}/smaps_rollup`, 'utf8'))?.[1] ?? 0) / 1024;
  } catch {
    return 0;
  }
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const row = (name: string, cells: readonly string[]) =>
  console.log(`  ${name.padEnd(16)}${cells.map((cell) => cell.padStart(20)).join('')}`);

/** The TFT overlay fetches its set's pictures once, in the first minute of a match. */
async function untilPicturesLoaded({ standIns }: Story): Promise<void> {
  const lastRequest = () => standIns.cdn.site.requests().at(-1);
  for (let seen; seen !== lastRequest(); await delay(3000)) seen = lastRequest();
}

async function measure(story: Story, name: string, begin?: () => Promise<void>): Promise<void> {
  await (begin ? begin() : delay(SETTLE_MS));
  const costs = await Promise.all(
    PARTS.map(async (part) => {
      const pids = () => pidsOf(story, part);
      const { cores } = await costOf(pids, () => delay(MEASURED_MS));
      return { cores, memory: sum(pids().map(mebibytesOf)) };
    }),
  );
  const all = { cores: sum(costs.map(({ cores }) => cores)), memory: sum(costs.map(({ memory }) => memory)) };
  const cellOf = ({ cores, memory }: typeof all) =>
    `${(cores * 100).toFixed(1)} % ${memory.toFixed(0).padStart(4)} MiB`;
  row(name, [all, ...costs].map(cellOf));
}

// As installed, since only that form has a watchdog.
await using story = await Story.create({ isPackaged: true });
const { cdn, lol, tft, lolBackends, tftBackends } = story.standIns;
lolBackends.dataSet = lolDataSet();
tftBackends.dataSet = tftDataSet();
cdn.serveBitmaps();

const overlay = await LolOverlay.start(story);
await openLolPage(story);
console.log(
  '  Share of one core (aim in a match: under 25 %) and memory. The main window is open, but for the last row.',
);
console.log("  Not in it: the game, the video capture's helper, and the overlays' presenter of Windows.\n");
row('', ['all together', ...PARTS]);
await measure(story, 'idle');

await overlay.open('lane');
await overlay.untilShown(WidgetName.PERFORMANCE_TRACKER);
void lol.match.play();
await measure(story, 'in a LoL match');
lol.match.pause();
await lol.match.advanceTo('back-in-lobby');
await lol.client.quit();

await untilSetLoaded(await loadTftMatch(story));
await untilPicturesLoaded(story);
await tft.match.advanceTo('2-4');
void tft.match.play();
await measure(story, 'in a TFT match');
// Three rounds of a match begin with an offer, whose cards are the overlay's only lasting animation.
await measure(story, '  with augments', () => tft.match.advanceTo('augments'));
await tft.match.quit();
await measure(story, 'in the tray', async () => {
  for (const { pageId } of await story.windows()) await story.user('user.closeWindow', pageId);
  await until(
    "the end of the windows' browser",
    () => pidsOf(story, "windows' browser").length === 0,
    180_000,
  );
});
await story.quit();

await using unused = await Story.create();
const { app, bare } = await timeStarts(unused);
console.log(
  `\n  To "App started": ${app} ms, ${(app / bare).toFixed(2)} times the bare host's ${bare} ms (aim: 1.5).`,
);
