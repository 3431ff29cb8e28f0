import { setTimeout as delay } from 'node:timers/promises';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { realSizeDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { ROUND_SECONDS, ROUNDS } from '@corvantile/stand-ins/tft/match/script';
import { signIn } from '../e2e/harness/sign-in';
import { Story } from '../e2e/harness/story';
import { listenInTftOverlay, loadTftMatch, untilSetLoaded } from '../e2e/harness/tft-match';
import { TWO_DISPLAYS } from '../e2e/harness/user';
import { costOf, logBytesOf } from './app-cost';
import { printFigure, printRatio } from './figures';

const SETTLE_SECONDS = 15;
/** A player rolls and moves pieces far more often than the script does, which this speed makes up for. */
const BUSY_SPEED = 20;

await using story = await Story.create({
  envTable: { APP_LOGGING_LEVEL: 'debug' },
  processEnv: TWO_DISPLAYS,
});
const { match } = story.standIns.tft;
story.standIns.tftBackends.dataSet = realSizeDataSet();
await story.start();
await signIn(story);
const overlays = await loadTftMatch(story);
await untilSetLoaded(overlays);
// Every page hears every event, whatever it shows.
const [main] = await Promise.all(Object.values(overlays).map(listenInTftOverlay));
await match.advanceTo('1-4');
await delay(SETTLE_SECONDS * 1000);

const still = await costOf(story, () => delay(20_000));
for (const [what, speed, seconds] of [
  ['a round with an offer of augments', 1, ROUND_SECONDS + 10],
  [`rounds at ${BUSY_SPEED} times their speed`, BUSY_SPEED, 40],
] as const) {
  // Counted from the start of a round, this leaves 5 s of it, so the watch of `ROUND_SECONDS + 10`
  // covers a whole round and 5 s on either side.
  if (speed === 1) await match.advance(ROUND_SECONDS - 5);
  const [logBefore, shopsBefore] = [
    logBytesOf(story),
    await main!.count(TftEventBusKeys.TFT_SHOP_CHAMPIONS_CHANGED),
  ];
  // The match plays on beside the measurement until `pause`, so it is not awaited.
  void match.play(speed);
  const { load } = await costOf(story, () => delay(seconds * 1000));
  match.pause();
  printRatio(`the main process in ${what} (aim: under 2)`, '% of one core', load, {
    name: 'while the match stands still',
    value: still.load,
  });
  printFigure(
    'shops that reached the overlay',
    '',
    (await main!.count(TftEventBusKeys.TFT_SHOP_CHAMPIONS_CHANGED)) - shopsBefore,
  );
  // Bytes for each second watched, times the seconds of all rounds at normal speed. 100 KiB in 40
  // s would be 2.5 KiB for each of those seconds, so the busy rate is taken to last the whole
  // match.
  const logOfMatch = ((logBytesOf(story) - logBefore) / seconds) * ROUNDS.length * ROUND_SECONDS;
  printFigure('the logs of a match that long and that busy', 'MiB', logOfMatch / 2 ** 20, 'under 10');
}
