/*
 * Plays two feeds of game events to the app with a game running, one of a feature that is not
 * selected and one of a feature that is uploaded. The processor load of the first is the floor for
 * the second. Afterwards it counts the distinct events that reached the upload endpoint, and any
 * loss fails the run.
 */
import assert from 'node:assert/strict';
import { setTimeout as delay } from 'node:timers/promises';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { overlayWindowKey, UPLOADED_FEATURE } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { signIn } from '../e2e/harness/sign-in';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { printFigure, printRatio } from './figures';

const FEED = { count: 1000, perSecond: 100 };
const SETTLE_MS = 10_000;

await using story = await Story.create();
const { games, eventFeed, uploadEndpoint } = story.standIns;
await story.start();
await signIn(story);
const bounds = { x: 0, y: 0, width: 1280, height: 720 };
await games.launchGame({ classId: OwGameId.Deadlock, name: 'Deadlock', window: { bounds } });
await story.window(overlayWindowKey('deadlock'));
await delay(SETTLE_MS);

/** The main process's share of one core, in percent, while the events of a feature come in. */
async function loadDuring(feature: string): Promise<number> {
  // The processor time is read before the clock starts, as array elements are evaluated in order.
  // 400 ms of it over 10,000 ms comes to 4 percent.
  const [cpuBefore, startedAt] = [await story.desk.call<number>('app.cpuMs'), performance.now()];
  await eventFeed.play(OwGameId.Deadlock, { ...FEED, feature });
  return (100 * ((await story.desk.call<number>('app.cpuMs')) - cpuBefore)) / (performance.now() - startedAt);
}

const dropped = await loadDuring('not selected');
const uploaded = await loadDuring(UPLOADED_FEATURE);
/**
 * Counted by uuid, so an event uploaded twice does not hide one that is lost.
 */
const arrived = () => new Set(uploadEndpoint.events().map(({ uuid }) => uuid)).size;
// A wait that fails is swallowed so that the losses still get printed; the assertion at the end
// then fails the run.
await until('the last upload', () => arrived() >= FEED.count).catch(() => {});

printFigure('lost of 100 events a second for ten seconds', 'events', FEED.count - arrived(), '0');
printFigure('the main process meanwhile', '% of one core', uploaded, 'under 5');
printRatio('storing and uploading them', '% of one core', uploaded, {
  name: 'receiving and dropping them',
  value: dropped,
});
assert.equal(arrived(), FEED.count);
