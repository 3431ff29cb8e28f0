/*
 * Measures what following a live LoL match costs the main process, in processor time, overlay
 * updates and log size, late in a ranked match. The story is led to shortly before the victory
 * with the main window, the client's window and an overlay listener attached. Running totals are
 * read before and after a bare poll of the same live data, and that poll's running time is the
 * measured span. The differences become rates, and the bare poll's load is what the main process
 * is compared with.
 */
import { execFile } from 'node:child_process';
import { globSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { promisify } from 'node:util';
import { RiotLcuGameInternalApiEndPoint } from '@corvantile/game-lol/live-data/live-client-data';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { importUsualBuild, openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { OverlayListener } from '../e2e/harness/overlay-listener';
import { Story } from '../e2e/harness/story';
import { TWO_DISPLAYS } from '../e2e/harness/user';
import { printFigure, printRatio } from './figures';

const [SETTLE_SECONDS, MEASURED_SECONDS, MATCH_SECONDS] = [20, 40, 40 * 60];
/**
 * One event type stands for a whole poll, so counting it counts updates and not single messages.
 */
const { GOLD_TO_NEXT_ITEM_WIDGET_DATA: LAST_OF_A_POLL } = OverlayBridgeEventType;

await using story = await Story.create({ envTable: { APP_LOGGING_LEVEL: 'debug' }, processEnv: {...TWO_DISPLAYS, NODE_OPTIONS:'--cpu-prof --cpu-prof-dir=/tmp/wd-prof --cpu-prof-interval=500'} });
const { match, liveApi } = story.standIns.lol;
story.standIns.lolBackends.dataSet = realSizeDataSet();
await story.start();
const main = await openLolPage(story);
await match.begin('ranked');
await untilClientFollowed(story);
await match.advanceTo('locked-in');
await importUsualBuild(story);
await match.advanceTo('live');
const overlay = await OverlayListener.join(story);
for (const page of [main, await story.window(LolWindowKey.CORV_LC_LOL)]) {
  await page.ready();
  await page.evaluate(`for (const type of ['LOL_LC_STATE', 'LOL_LC_STATIC_DATA'])
    __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener(type, () => {})`);
}
await overlay.hears(LAST_OF_A_POLL);
// With 20 s to settle, 40 s to measure and 5 s to spare, play starts 65 s before the victory.
await match.advanceTo(match.current.scenes.victory - SETTLE_SECONDS - MEASURED_SECONDS - 5);
void match.play();
await delay(SETTLE_SECONDS * 1000);

/**
 * These are totals since the start, so only the difference between two readings tells something
 * about the measured span.
 */
const read = async () => ({
  cpuMs: await story.desk.call<number>('app.cpuMs'),
  time: performance.now(),
  logBytes: globSync(join(story.userData, 'logs', '*.log')).reduce((sum, file) => sum + statSync(file).size, 0),
  updates: await overlay.count(LAST_OF_A_POLL),
});
const before = await read();
/**
 * The probe is a process of its own and runs while the match plays on. Awaiting it keeps the two
 * readings at least its running time apart.
 */
const bare = await promisify(execFile)(process.execPath, [
  join(import.meta.dirname, 'probes/bare-poll.ts'),
  `https://127.0.0.1:${liveApi.site.port}${RiotLcuGameInternalApiEndPoint.ALL_GAME_DATA}`,
  String(MEASURED_SECONDS),
]);
const after = await read();
match.pause();

/**
 * The probe prints its load and the record's size, parted by a space. A missing number becomes NaN
 * and shows as such in the figures.
 */
const [bareLoad = NaN, recordSize = NaN] = bare.stdout.split(' ').map(Number);
const seconds = (after.time - before.time) / 1000;
/**
 * What was logged up to the first reading counts once, and the measured rate is stretched over
 * 2400 s. With 40,000 bytes in 40 s, that adds 2,400,000 bytes.
 */
const logBytes = before.logBytes + ((after.logBytes - before.logBytes) / seconds) * MATCH_SECONDS;
printFigure("the game's record, late in the match", 'kB', recordSize / 1000);
printFigure('updates that reach the overlay', 'a second', (after.updates - before.updates) / seconds);
// Milliseconds per second divided by 10 are percent: 800 ms in 40 s give 800 / 10 / 40 = 2 % of
// one core.
printRatio('the main process (aim: under 2)', '% of one core', (after.cpuMs - before.cpuMs) / 10 / seconds, {
  name: 'the bare poll and parse',
  value: bareLoad,
});
printFigure('the logs of a match of 40 minutes, from the start of the app', 'MiB', logBytes / 2 ** 20, 'under 10');
import {cpSync} from "node:fs"; cpSync(join(story.userData,"logs"),"/tmp/wd-logs",{recursive:true});
await story.quit();
