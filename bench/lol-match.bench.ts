/*
 * Measures the main process in two situations: while champion select stands still, and late in a
 * running match, once with the data provider reporting and once with it silent. In the match, a
 * separate process polls the same game endpoint during the measurement, and its load is the floor.
 * The updates heard by the overlay and the growth of the logs are taken over the same stretch.
 */
import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { promisify } from 'node:util';
import { RiotLcuGameInternalApiEndPoint } from '@corvantile/game-lol/live-data/live-client-data';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { importUsualBuild, openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { OverlayListener } from '../e2e/harness/overlay-listener';
import { Story } from '../e2e/harness/story';
import { TWO_DISPLAYS } from '../e2e/harness/user';
import { costOf, logBytesOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const [SETTLE_SECONDS, MEASURED_SECONDS, MATCH_SECONDS] = [15, 20, 40 * 60];
const { goldToNextItemData: LAST_OF_A_POLL } = WidgetDataEvent;

await using story = await Story.create({
  envTable: { APP_LOGGING_LEVEL: 'debug' },
  processEnv: TWO_DISPLAYS,
});
const { match, liveApi, provider } = story.standIns.lol;
story.standIns.lolBackends.dataSet = realSizeDataSet();
await story.start();
const main = await openLolPage(story);
await match.begin('ranked');
await untilClientFollowed(story);
await match.advanceTo('locked-in');
await importUsualBuild(story);
for (const page of [main, await story.window(LolWindowKey.CORV_LC_LOL)]) {
  // The empty listeners subscribe both windows to the two state events, so that delivering these
  // is part of what is measured.
  await page.ready();
  await page.evaluate(`for (const type of ['LOL_LC_STATE', 'LOL_LC_STATIC_DATA'])
    __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener(type, () => {})`);
}
await delay(SETTLE_SECONDS * 1000);
const waiting = await costOf(story, () => delay(MEASURED_SECONDS * 1000));
printFigure('the main process while champion select stands still', '% of one core', waiting.load);

await match.advanceTo('live');
const overlay = await OverlayListener.join(story);
await overlay.hears(LAST_OF_A_POLL);
// Starts 15 + 2 * 20 + 10 = 65 seconds before the victory: the time to settle, the two
// measurements and ten seconds to spare. A longer measurement has to fit in here, or the match
// ends during it.
await match.advanceTo(match.current.scenes.victory - SETTLE_SECONDS - 2 * MEASURED_SECONDS - 10);
// Not awaited, because the match has to go on while the measurements run.
void match.play();
await delay(SETTLE_SECONDS * 1000);

for (const [what, isSilent] of [
  ['with the provider reporting', false],
  ['without a provider', true],
] as const) {
  provider.isSilent = isSilent;
  const [logBefore, updatesBefore] = [logBytesOf(story), await overlay.count(LAST_OF_A_POLL)];
  // The wait lasts as long as the probe's process, its start included, so the rates below divide
  // by the measured seconds and not by 20.
  const { load, seconds, result: bare } = await costOf(story, barePoll);
  const updates = (await overlay.count(LAST_OF_A_POLL)) - updatesBefore;
  // Carries the growth on to a whole match: 50 kB in 20 seconds becomes 50 / 20 * 2400 = 6000 kB,
  // on top of what was logged before.
  const logOfMatch = logBefore + ((logBytesOf(story) - logBefore) / seconds) * MATCH_SECONDS;
  printRatio(`late in the match, ${what} (aim: under 2)`, '% of one core', load, {
    name: `the bare poll and parse of ${Math.round(bare.recordSize / 1000)} kB`,
    value: bare.load,
  });
  printFigure('updates that reach the overlay', 'a second', updates / seconds);
  printFigure('the logs after 40 such minutes', 'MiB', logOfMatch / 2 ** 20, 'under 10');
}
match.pause();

/** Polls the game from a process of its own, at the same time as the app, so that both meet the same machine. */
async function barePoll() {
  const { stdout } = await promisify(execFile)(process.execPath, [
    join(import.meta.dirname, 'probes/bare-poll.ts'),
    `https://127.0.0.1:${liveApi.site.port}${RiotLcuGameInternalApiEndPoint.ALL_GAME_DATA}`,
    String(MEASURED_SECONDS),
  ]);
  // The probe prints its load and the record size, parted by a space. A missing second number
  // becomes NaN and shows as such in the figures.
  const [load = NaN, recordSize = NaN] = stdout.split(' ').map(Number);
  return { load, recordSize };
}
