/*
 * Tests how highlight clips are stored, limited, converted and served, including what happens when
 * the app or its capture helpers stop at a bad moment. The tests either put finished clips into
 * the store directly or play a match whose fights are recorded and then converted. They compare
 * three views of the result: the records in the database, the clips shown to the player, and the
 * files in the user data folder. Several tests stop and restart the app within one story, so files
 * and records carry over from one run to the next.
 */
import { existsSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { HIGHLIGHTS_DB_FOLDER } from '@corvantile/common/core/files/user-data-files';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';
import { playToEnd, recordFights, storeClips, temporaryRecords } from './harness/lol-clips';
import type { PageDriver } from './harness/page-driver';
import { tickUntilRecording } from './harness/recording';
import type { Story } from './harness/story';
import { until } from './harness/until';

const MEGABYTE = 1_000_000;
const LIMIT = 'lol-highlights-storage-limit';

/**
 * Gives one entry for each record, so a match with two clips appears twice.
 */
async function storedMatches(story: Story): Promise<number[]> {
  const records = await story.callService<HighlightRecord[]>(
    'lol-game-highlights-db-service',
    'getAllHighlightsData',
  );
  return records.map(({ matchId }) => matchId);
}

/** Those whose clips the player sees, which have a video. */
async function shownMatches(story: Story): Promise<number[]> {
  const clips = await story.callService<HighlightRecord[]>(
    'lol-game-highlights-manager-service',
    'getAllClips',
  );
  return clips.map(({ matchId }) => matchId);
}

/**
 * Folder names are turned into numbers and sorted as such; as strings, "10" would come before "2".
 */
const matchFolders = (story: Story) =>
  readdirSync(join(story.userData, 'highlights'))
    .map(Number)
    .sort((a, b) => a - b);

const send = (page: PageDriver, type: string, payload: unknown) =>
  page.evaluate(`__DESKTOP__BRIDGE__.eventBus.dispatchEvent('${type}', ${JSON.stringify(payload)})`);

/**
 * Returns the game's id, under which its clips are stored. The saving may still be going on then,
 * so callers poll for the result.
 */
async function playMatch(story: Story, fights: number): Promise<number> {
  const { match } = story.standIns.lol;
  await match.begin('ranked');
  await untilClientFollowed(story);
  await recordFights(story, fights);
  await playToEnd(story);
  return match.current.gameId;
}

test('the storage limit removes the oldest clips, when it is lowered and after a match', async () => {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  // The dates rise with the match ids, which makes match 1 the oldest and the first to go.
  const earlier = [1, 2, 3].map((matchId) => highlightRecord('clip', { matchId, dateAt: matchId }));
  await storeClips(story, earlier, Buffer.alloc(50 * MEGABYTE));

  // Sends the values a player passes through while typing. Acting on "1" or "10" would delete
  // clips that fit under the final limit.
  for (const typed of ['', '1', '10', '100.001']) await send(page, LIMIT, typed);
  await expect.poll(() => story.callService('app-settings-service', 'get', LIMIT)).toBe(100.001);
  // Nothing may be removed yet. After the jump the three clips of 50 MB, 150 in all, must come
  // down to two, whose 100 MB just fit under 100.001.
  expect(await storedMatches(story)).toEqual([1, 2, 3]);
  await story.jump(5000);
  await expect.poll(() => storedMatches(story)).toEqual([2, 3]);
  // Read once, so the folder must already be gone when its record is.
  expect(matchFolders(story)).toEqual([2, 3]);

  const matchId = await playMatch(story, 1);
  // The new clip no longer fits beside two old ones, so match 2, now the oldest, goes.
  await expect.poll(() => storedMatches(story)).toEqual([3, matchId]);
  expect(matchFolders(story)).toEqual([3, matchId]);

  await story.quit();
  // Leaves a settings file that breaks off inside a key and can't be parsed. The app has quit
  // before that, so it can't write over it, and the limit must still be there after the start.
  writeFileSync(join(story.userData, 'app_settings'), '{"lol-hi');
  await story.start();
  expect(await story.callService('app-settings-service', 'get', LIMIT)).toBe(100.001);
});

test('after a power cut during the post-game the clips wait for the client, and nothing temporary stays', async () => {
  const story = await beginStory();
  const { captureHelpers } = story.standIns;
  const rawClips = join(story.userData, 'tmpHighlights');
  // A slow converter leaves time to kill the app while the first clip is being converted.
  captureHelpers.misbehave('converter', { slow: true });
  const app = await story.start();
  await openLolPage(story);
  await storeClips(story, [highlightRecord('clip', { matchId: 1 })], Buffer.from('video'));
  const interrupted = await playMatch(story, 2);
  await until('the first conversion', () => captureHelpers.journal('converter').length);
  // SIGKILL gives the app no chance to finish or tidy up, unlike `story.quit()`.
  process.kill(app.pid, 'SIGKILL');
  await app.exited;
  // The end of the process and the end of its connection are separate events, and both must be
  // over before the app is started again.
  await until('the end of the control line', () => !story.desk.isConnected);
  // The converter is a helper of its own, so it is ended separately and then set to work normally
  // for the next run.
  captureHelpers.crash('converter');
  captureHelpers.behave('converter');
  // As a power cut leaves it.
  writeFileSync(join(story.userData, HIGHLIGHTS_DB_FOLDER, 'CURRENT'), Buffer.alloc(16));
  // With the client gone, the restarted app has to show the finished clip and leave the two
  // interrupted ones waiting.
  await story.standIns.lol.client.quit();

  await story.start();
  await expect.poll(() => shownMatches(story)).toEqual([1]);
  expect(await temporaryRecords(story, interrupted)).toHaveLength(2);
  // One raw recording for each of the two fights is still there, so both clips can be converted
  // later.
  expect(readdirSync(join(rawClips, `${interrupted}/raw`))).toHaveLength(2);

  // The new match brings the client back, and with it the interrupted clips are saved beside the
  // new one.
  const next = await playMatch(story, 1);
  await expect.poll(() => storedMatches(story)).toEqual([1, interrupted, interrupted, next]);
  for (const matchId of [interrupted, next])
    await expect.poll(() => temporaryRecords(story, matchId)).toEqual([]);
  // The whole temporary folder must go, not just the files in it.
  await expect.poll(() => existsSync(rawClips)).toBe(false);
});

test('a quit in the middle of a conversion costs no clip, and one that hangs is not started again all day', async () => {
  const story = await beginStory();
  const { captureHelpers, games } = story.standIns;
  // Counts the converter's starts, which shows whether a clip is tried again.
  const conversions = () => captureHelpers.journal('converter').length;
  await story.start();
  captureHelpers.misbehave('converter', { halts: true });
  const matchId = await playMatch(story, 1);
  await until('the conversion', conversions);

  // A capture server that doesn't end holds up the quit, which gives what was interrupted the time to go on.
  const game = { classId: OwGameId.LCU_PBE, name: 'League of Legends', pid: 5_000_123 };
  await games.launchGame(game);
  await until('another capture', () =>
    story.callService('video-capture-service', 'startCapture', [game.classId], 1280, 720, 30, 0, 0),
  );
  await tickUntilRecording(story);
  captureHelpers.misbehave('server', { hung: true });
  await story.quit();
  captureHelpers.behave('server');
  // Ends the extra game before the restart, so that the second run deals only with the interrupted
  // clip.
  await games.exitGame(game.classId);

  await story.start();
  // One conversion came before the quit and one after the restart, hence two.
  await until('the second try', () => conversions() === 2);
  // Splitting gives one piece more than there are messages, 1 for none, so the number is only good
  // for comparing with `before`.
  const failures = () => story.log('LOL').split('a highlight is not saved').length;
  const before = failures();
  captureHelpers.crash('converter');
  await until('its end', () => failures() > before);
  // Six steps of ten minutes make an hour, in which no third conversion may start.
  for (let minutes = 0; minutes < 60; minutes += 10) await story.hurry(10 * MINUTE);
  expect(conversions()).toBe(2);
  // The clip is given up for now but not lost: its temporary record stays, and the saving after
  // the next match takes it along.
  expect(await temporaryRecords(story, matchId)).toHaveLength(1);

  captureHelpers.behave('converter');
  const next = await playMatch(story, 1);
  await expect.poll(() => shownMatches(story)).toEqual([matchId, next]);
});

test('clips that are being saved stay when their folder is chosen once more, as the dialog spells it', async () => {
  const story = await beginStory();
  const { captureHelpers } = story.standIns;
  await story.start();
  const page = await openLolPage(story);
  captureHelpers.misbehave('converter', { slow: true });
  const matchId = await playMatch(story, 2);
  await until('the first conversion', () => captureHelpers.journal('converter').length);
  const folder = await story.callService<string>(
    'app-settings-service',
    'get',
    'lol-highlights-storage-path',
  );
  // Spells the same folder differently: a path with backslashes gets them throughout, so `C:\a/b`
  // becomes `C:\a\b`, and any other path gets a slash at its end.
  const chosen = folder.includes('\\') ? folder.replaceAll('/', '\\') : `${folder}/`;
  // If the new spelling were equal to the old one, the test would prove nothing.
  expect(chosen).not.toBe(folder);
  const choose = `getGameBridge('lol').changeHighlightsStoragePath(${JSON.stringify(chosen)})`;
  expect(await page.evaluate(`__DESKTOP__BRIDGE__.${choose}`)).toBe(chosen);
  // The converter speeds up only now, so the folder was chosen while clips were still being saved.
  captureHelpers.behave('converter');

  await expect.poll(() => temporaryRecords(story, matchId)).toEqual([]);
  await expect.poll(() => existsSync(join(story.userData, 'tmpHighlights'))).toBe(false);
  expect(await shownMatches(story)).toEqual([matchId, matchId]);
  // Two clips leave four files, two for each.
  expect(readdirSync(join(story.userData, `highlights/${matchId}`))).toHaveLength(4);
});

test('an app:// address reaches a clip, and no other file', async () => {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  await storeClips(story, [highlightRecord('clip')], Buffer.from('a fine fight'));
  // Lies directly in the user data folder, outside the clips, so only a path that leaves their
  // folder could reach it.
  const secret = join(story.userData, 'secret1.mp4');
  writeFileSync(secret, 'secret');
  // The index is a path instead of a number, which its type forbids, hence the cast. The record is
  // really stored, so a lookup by name can find it.
  const forged = highlightRecord('forged', { index: '/../../../secret' as never });
  await story.callService('lol-game-highlights-db-service', 'addHighlightData', forged);
  // Puts status and body into one string. `fetch` also resolves for a 404, so refusals can be
  // compared the same way.
  const get = (path: string) =>
    page.evaluate<string>(`fetch(${JSON.stringify(`app://lol/${path}`)})
      .then(async (response) => response.status + ' ' + (await response.text()))`);

  // Shows first that the address works at all; otherwise every 404 below could come from a broken
  // handler.
  expect(await get('video/123/clip')).toBe('200 a fine fight');
  // Plain dots, encoded dots, encoded slashes and backslashes, and a full path each pass
  // differently through URL parsing, so each is tried. The path is compared along with the answer,
  // so a failure names the one that got through.
  for (const path of [
    'video/123/forged',
    'video/123/highlight_1.mp4',
    'video/../../secret1.mp4',
    'video/123/../../../secret1.mp4',
    'video/%2e%2e/secret1.mp4',
    'video/123/..%2F..%2Fsecret1.mp4',
    'video/123/..%5C..%5Csecret1.mp4',
    'video/123%2F..%2F../secret1',
    `video/123/${encodeURIComponent(secret)}`,
    secret,
  ])
    expect([path, await get(path)]).toEqual([path, '404 Not found']);
});

test('at the second start the best five of the week are offered, until the page has shown them', async () => {
  const story = await beginStory();
  await story.start();
  await openLolPage(story);
  const dateAt = Date.now();
  // Nine clips of the same moment with scores 1 to 9, so that the score alone decides and the best
  // five are 9 down to 5.
  const week = Array.from({ length: 9 }, (_, index) =>
    highlightRecord(`clip-${index}`, { index, dateAt, score: index + 1 }),
  );
  await storeClips(story, week, Buffer.from('video'));
  await story.quit();

  await story.start();
  const page = await story.window('CORV_WEB_LOL');
  await page.ready();
  // The listener must be in place before the first focus event is sent, and it leaves the scores
  // on `window` for the poll to find.
  await page.evaluate(`__DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('lol-highlights-new-weekly-report-ready',
    ({ highlights }) => (window.scores = highlights.map(({ score }) => score)))`);
  const offered = await until('the report', async () => {
    // The focus is sent again on each try, until the listener has stored the scores.
    await send(page, 'APP_FOCUSED', null);
    return page.evaluate('window.scores');
  });
  expect(offered).toEqual([9, 8, 7, 6, 5]);
  const reports = `__DESKTOP__BRIDGE__.getGameBridge('lol').getAllWeeklyHighlightsReportsData(null, 5)`;
  expect(await page.evaluate(reports)).toMatchObject({ pointer: 0, hasMore: false });

  await send(page, 'lol-highlights-new-weekly-report-shown', { isShown: true });
  // The time of the last report is saved only some time after the page's message, so the test
  // waits for a value.
  await until('the confirmation', () =>
    story.callService('app-settings-service', 'get', 'lol-highlights-weekly-reporter-last-report-time'),
  );
});
