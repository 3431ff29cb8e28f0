import { setTimeout as delay } from 'node:timers/promises';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { openLolPage, untilClientFollowed } from '../e2e/harness/lol';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { median, percentile, printFigure } from './figures';

const BURST = { count: 300, perSecond: 20 };
const SETTLE_MS = 5000;
/** Each frame announces another champion from here on, which tells the frames apart in the page. */
const FIRST_CHAMPION = 10_000;

await using story = await Story.create({ envTable: { APP_LOGGING_LEVEL: 'debug' } });
const { client, match } = story.standIns.lol;
await story.start();
const page = await openLolPage(story);
await match.begin('ranked');
await untilClientFollowed(story);
await match.advanceTo('picks');
await delay(SETTLE_MS);
// Only the first arrival counts, since a frame goes out under two paths and its champion may be
// announced more than once.
await page.evaluate(`globalThis.arrivals = {};
  __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('LOL_LCU_STATE_CHANGED', ({ allies }) => {
    arrivals[allies[0].pickingChampion] ??= Date.now();
  })`);

const session = client.resources.get(LcuUri.CHAMP_SELECT_SESSION) as { myTeam: object[] };
/**
 * Both sides stamp with Date.now, because performance.now counts from a different start in each
 * process.
 */
const sentAt = new Map<number, number>();
const [cpuBefore, startedAt] = [await story.desk.call<number>('app.cpuMs'), performance.now()];
for (let frame = 0; frame < BURST.count; frame++) {
  // Paced from the common start, so a late frame does not push back the others: frame 40 is due at
  // 1000 * 40 / 20 = 2000 ms.
  await delay(Math.max(0, startedAt + (1000 * frame) / BURST.perSecond - performance.now()));
  const championPickIntent = FIRST_CHAMPION + frame;
  const next = { ...session, myTeam: session.myTeam.with(0, { ...session.myTeam[0], championPickIntent }) };
  sentAt.set(championPickIntent, Date.now());
  // As the real client does, under both paths.
  for (const uri of [LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION, LcuUri.CHAMP_SELECT_SESSION])
    client.resources.set(uri, next);
}
const load =
  (100 * ((await story.desk.call<number>('app.cpuMs')) - cpuBefore)) / (performance.now() - startedAt);
await until('the last frame', () => page.evaluate(`arrivals[${FIRST_CHAMPION + BURST.count - 1}]`));

const arrivals = await page.evaluate<Record<number, number>>('arrivals');
/**
 * A frame that never arrived counts as Infinity. Of 300 delays the 99th percentile is the 297th
 * smallest, so it takes four lost frames to show there.
 */
const delays = [...sentAt].map(([champion, time]) => (arrivals[champion] ?? Infinity) - time);
printFigure('a champion-select frame to the state in the page, median', 'ms', median(delays));
printFigure('the same for 99 of 100, at 20 a second', 'ms', percentile(delays, 99), 'under 50');
printFigure('the main process meanwhile', '% of one core', load);
