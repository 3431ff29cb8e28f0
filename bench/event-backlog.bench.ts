/*
 * Fills the running app's event database with twice MAX_ROWS events from outside, jumps the app's
 * clock to its next flush and waits until MAX_ROWS of them have been uploaded. The longest block
 * of the app's event loop over that time is set beside the longest while it idles. The backlog is
 * generated before the clock starts, so making it costs the figures nothing.
 */
import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import {
  GameEventStore,
  MAX_ROWS,
} from '@corvantile/common/controllers/game-event-upload-controller/game-event-store';
import { FLUSH_INTERVAL_MS } from '@corvantile/common/controllers/game-event-upload-controller/game-event-upload-controller.impl';
import { GAME_EVENTS_DB_FILE } from '@corvantile/common/core/files/user-data-files';
import { type GameDataEvent, GameDateEventSources } from '@corvantile/corv-shared/desktop/events/game-events';
import { signIn } from '../e2e/harness/sign-in';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { printFigure, printRatio } from './figures';

const SETTLE_MS = 5000;

/** A screen full of text, the largest kind of event. */
function screenText(): GameDataEvent {
  // The rows lie 30 apart, so the last starts at 30 * 29 = 870 and the text stays within the 1080
  // of the screen. Random text keeps the lines from repeating.
  const lines = Array.from({ length: 30 }, (_, row) => ({
    text: randomUUID().slice(0, 20),
    x: 40,
    y: 30 * row,
    w: 200,
    h: 24,
  }));
  const payload = { width: 1920, height: 1080, lines };
  return {
    uuid: randomUUID(),
    timestamp: Date.now(),
    game: 'diablo-4',
    type: GameDateEventSources.OCR,
    payload,
  };
}

await using story = await Story.create();
const { uploadEndpoint } = story.standIns;
await story.start();
await signIn(story);
await delay(SETTLE_MS);

async function longestBlockDuring(work: () => Promise<unknown>): Promise<number> {
  await story.desk.call('app.watchEventLoop');
  await work();
  return story.desk.call<number>('app.longestBlockMs');
}

const atRest = await longestBlockDuring(() => delay(SETTLE_MS));
const backlog = Array.from({ length: 2 * MAX_ROWS }, screenText);
// Right after a flush, so that the next one does not meet a half-written backlog.
await story.jump(FLUSH_INTERVAL_MS);
// The block disposes of this store at its end, before the app is made to flush the same file.
{
  using store = new GameEventStore(join(story.userData, GAME_EVENTS_DB_FILE));
  store.save(backlog, null);
}
const startedAt = performance.now();
const longest = await longestBlockDuring(async () => {
  await story.jump(FLUSH_INTERVAL_MS);
  // Waits for exactly MAX_ROWS, the half of the backlog that outlives the pruning.
  await until('the whole backlog', () => uploadEndpoint.events().length === MAX_ROWS);
});

printFigure('pruning 10,000 stored events and uploading 10,000 more', 'ms', performance.now() - startedAt);
printFigure('the longest block of the event loop meanwhile', 'ms', longest, 'under 50');
printRatio('that block', 'ms', longest, { name: 'the longest with nothing to do', value: atRest });
