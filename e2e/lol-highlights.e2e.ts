import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { HIGHLIGHTS_FOLDER } from '@corvantile/common/core/files/user-data-files';
import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import type { PostGameResult } from '@corvantile/game-lol/types/post-game';
import type { ModeName } from '@corvantile/stand-ins/lol/match/modes';
import { MASQUERADE, type Quirks } from '@corvantile/stand-ins/lol/match/quirks';
import type { Match } from '@corvantile/stand-ins/lol/match/script';
import { Chronicle } from '@corvantile/stand-ins/lol/running-game/chronicle';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';
import { playTo, playToEnd, recordFights, storeClips, temporaryRecords } from './harness/lol-clips';
import {
  expectUpload,
  GAME_UPDATE,
  hearPostGameResults,
  updatesOf,
  uploadsOf,
} from './harness/lol-post-game';
import type { PageDriver } from './harness/page-driver';
import { helperProcesses } from './harness/recording';
import { placesWithSecrets } from './harness/secrets';
import type { Story } from './harness/story';
import { until } from './harness/until';

/** The app on LoL's page, and the client in the lobby of a match. */
async function beginInLobby(mode: ModeName = 'ranked', quirks: Quirks = {}) {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  const { match } = story.standIns.lol;
  match.quirks = quirks;
  await match.begin(mode);
  await untilClientFollowed(story);
  return { story, page, match, results: await hearPostGameResults(page) };
}

/** The page shows these clips with tags and a sentence, and each plays from the start and from near its end. */
async function expectPlayableClips(page: PageDriver, { highlights }: PostGameResult): Promise<void> {
  expect(highlights?.length).toBeGreaterThan(0);
  expect(highlights?.length).toBeLessThanOrEqual(5);
  await until('the clips', () => page.evaluate(`!!document.querySelector('.clip')`));
  const shown = await page.evaluate(`Promise.all([...document.querySelectorAll('.clip')].map(async (clip) => {
    const video = Object.assign(clip.querySelector('video'), { muted: true });
    const next = (type) => new Promise((resolve, reject) => {
      video.addEventListener(type, resolve);
      video.onerror = () => reject(new Error(video.error.message));
    });
    await video.play();
    const wanted = (video.currentTime = video.duration - 0.5);
    await next('seeked');
    const hasSought = video.currentTime >= wanted - 0.01;
    await next('ended');
    const sentence = clip.querySelector('.sentence').textContent;
    return { src: video.getAttribute('src'), hasSought, hasTags: !!clip.querySelector('.tag'), sentence };
  }))`);
  expect(shown).toEqual(
    highlights?.map(({ videoUrl, description }) => ({
      src: videoUrl,
      hasSought: true,
      hasTags: true,
      sentence: description?.replaceAll(/<\/?span>/g, ''),
    })),
  );
  for (const { description } of highlights ?? []) expect(description).toMatch(/^[^{}]{10,}$/);
}

/** A clip counts as good when the player's fight has cost the enemy more. */
function expectFairScores(played: Match, result: PostGameResult): void {
  const { player } = played;
  const highlights = result.highlights ?? [];
  const kills = new Chronicle(played).killsUntil(played.mode.length);
  const balances = highlights.map(({ startedAt, duration }) =>
    kills
      .filter(({ at }) => at >= startedAt && at <= startedAt + duration)
      .filter(({ killer, victim, assisters }) => [killer, victim, ...assisters].includes(player))
      .reduce((balance, { victim }) => balance + (victim.team === player.team ? -1 : 1), 0),
  );
  const scores = highlights.map(({ score }) => score!);
  expect(scores.map(Math.sign)).toEqual(balances.map(Math.sign));
}

function expectCleanLogs(story: Story): void {
  expect(story.log('common') + story.log('LOL')).not.toMatch(/unhandledRejection/);
  expect(placesWithSecrets(story)).toEqual([]);
}

test('the fights of a match become clips that play, also after a restart, and the match is uploaded', async () => {
  const scoreboard = { from: 60, order: [3, 0, 4, 1, 2, 9, 7, 5, 8, 6] };
  const { story, page, match, results } = await beginInLobby('ranked', { scoreboard });
  await recordFights(story, 7);
  await playToEnd(story);

  const result = await results.of(0);
  expectFairScores(match.current, result);
  expect(result).toMatchObject({
    dataSource: 'MATCH_DETAIL_AND_TIMELINE',
    matchData: { matchId: match.current.gameId },
  });
  expect(await page.text('#post-game h2')).toBe('Victory');
  expect(await page.text('#pg-errors')).toBe('');
  await until('the pictures', () => page.evaluate('[...document.images].every((image) => image.complete)'));
  await until('the videos', () =>
    page.evaluate(`[...document.querySelectorAll('video')].every((video) => video.readyState > 1)`),
  );
  await page.screenshot('lol-post-game');
  await expectPlayableClips(page, result);
  expectUpload(story, match.current);
  await until('the clean-up', async () => (await temporaryRecords(story)).length === 0);
  expect(uploadsOf(story, match.current)).toHaveLength(1);
  expect(await results.all()).toHaveLength(1);
  expect([...story.standIns.cdn.misses]).toEqual([]);

  await story.standIns.lol.client.quit();
  await story.quit();
  await story.start();
  await expectPlayableClips(await story.window(LolWindowKey.CORV_WEB_LOL), result);
  expectCleanLogs(story);
});

test('without a timeline from the client, the match is rebuilt from its end screen and the live data', async () => {
  const { story, page, match, results } = await beginInLobby('ranked', MASQUERADE);
  story.standIns.lol.history.hasTimelines = false;
  await recordFights(story, 4);
  // The rebuilt timeline closes one minute with each record that the app has seen.
  await playByMinutes(story);
  await playToEnd(story);
  await until('the app to give up on the timeline', async () => {
    const isUploading = uploadsOf(story, match.current).length > 0;
    if (!isUploading) await story.hurry(500);
    return isUploading;
  });

  const result = await results.of(0);
  expect(result).toMatchObject({ dataSource: 'END_OF_GAME', matchData: { matchId: match.current.gameId } });
  expect(await page.text('#post-game h2')).toBe('Victory');
  await expectPlayableClips(page, result);
  expectUpload(story, match.current);
  await story.quit();
  expectCleanLogs(story);
});

async function playByMinutes(story: Story): Promise<void> {
  const { current } = story.standIns.lol.match;
  for (let time = current.time + 30; time < current.scenes.victory; time += 30) await playTo(story, time);
}

test('with the player-data backend down, the clips come all the same', async () => {
  const { story, page, results } = await beginInLobby();
  await recordFights(story, 2);
  story.standIns.backends.site.misbehave('refuse', '/lol/dynamic');
  await playToEnd(story);

  const result = await results.of(0);
  expect(result).toMatchObject({ matchData: null, postGameError: 'NO_DATA_FROM_BE' });
  expect(await page.text('#pg-errors')).toBe('NO_DATA_FROM_BE');
  await expectPlayableClips(page, result);
});

test('a match that the backend did not take is uploaded after the next one, whose result comes first', async () => {
  const { story, match, results } = await beginInLobby();
  const { backends } = story.standIns;
  const first = match.current;
  await recordFights(story, 1);
  backends.misbehave(GAME_UPDATE, 'refuse');
  await playToEnd(story);
  expect(await results.of(0)).toMatchObject({ matchData: null });
  backends.behave();

  await match.begin('ranked');
  await untilClientFollowed(story);
  const refused = uploadsOf(story, first).length;
  await recordFights(story, 1);
  const release = backends.hold(GAME_UPDATE);
  await playToEnd(story);
  await until('the upload', () => uploadsOf(story, match.current).length > 0);
  expect(uploadsOf(story, first)).toHaveLength(refused);
  release();
  expect((await results.of(1)).matchData?.matchId).toBe(match.current.gameId);
  await until('the other upload', () => uploadsOf(story, first).length > refused);
});

test('an ARAM match gets its post-game from a client that crashed and is back only at the end', async () => {
  const { story, match, results } = await beginInLobby('aram');
  const { client } = story.standIns.lol;
  await recordFights(story, 2);
  await playTo(story, match.current.scenes.victory);
  await client.crash();
  await until('the app to miss the client', () => story.log('common').includes('GAME_EXIT'));
  await match.advanceTo('game-over');
  await client.start();
  await until('the first question', () => story.log('LOL').includes('start: post game data source'));
  await match.advanceTo('end-of-game');

  const { matchData, highlights } = await results.of(0);
  expect(matchData).toMatchObject({ matchId: match.current.gameId, queue: 'ARAM' });
  expect(highlights).toHaveLength(2);
  expectUpload(story, match.current);
});

test('the next match starts while the last one is being uploaded and its clips saved, and both are whole', async () => {
  const { story, page, match, results } = await beginInLobby();
  // Before the game tells his new name, nobody does.
  story.standIns.lol.client.tellFormerName('Day Owl');
  const { backends, captureHelpers } = story.standIns;
  const first = match.current;
  await recordFights(story, 2);
  await playTo(story, first.scenes.victory);
  const release = backends.hold(GAME_UPDATE);
  captureHelpers.misbehave('converter', { slow: true });
  await match.advanceTo('end-of-game');
  await until('the upload', () => uploadsOf(story, first).length > 0);

  await match.begin('ranked');
  await match.advanceTo('loading');
  await until('the next match', () => updatesOf(story, match.current).length > 0);
  captureHelpers.misbehave('converter', {});
  await until('the saves', () => story.log('LOL').includes('highlights | end'));
  const recorded = await recordFights(story, 1);
  release();
  backends.behave();
  // The earlier match has ended its post-game, clean-up included, during this one.
  expect((await results.of(0)).highlights).toHaveLength(2);
  await until('the clean-up', async () => (await temporaryRecords(story, first.gameId)).length === 0);
  expect(await temporaryRecords(story)).toHaveLength(recorded.length);
  await playToEnd(story);

  const result = await results.of(1);
  expect(result.matchData?.matchId).toBe(match.current.gameId);
  expect(result.highlights).toMatchObject(recorded.map(({ id }) => ({ id, matchId: match.current.gameId })));
  await expectPlayableClips(page, result);
  expectUpload(story, match.current);
});

/** These matches have their result, upload and clips once, in this order. */
async function expectEachOnce(
  story: Story,
  results: Awaited<ReturnType<typeof hearPostGameResults>>,
  played: [Match, HighlightRecord[]][],
): Promise<void> {
  await until('the uploads', async () => {
    const isUploading = played.every(([match]) => uploadsOf(story, match).length > 0);
    // No leaps once an upload is on its way, or the app would give up on it.
    if (!isUploading) await story.hurry(SECOND);
    return isUploading;
  });
  await results.of(played.length - 1);
  await until('the clean-up', async () => {
    const left = await Promise.all(played.map(([{ gameId }]) => temporaryRecords(story, gameId)));
    return left.flat().length === 0;
  });
  await story.hurry(MINUTE);
  const told = (await results.all()).map(({ matchData, highlights }) => [
    matchData?.matchId,
    highlights?.map(({ id }) => id),
  ]);
  expect(told).toEqual(played.map(([{ gameId }, clips]) => [gameId, clips.map(({ id }) => id)]));
  for (const [match] of played) {
    expectUpload(story, match);
    expect(uploadsOf(story, match)).toHaveLength(1);
  }
}

test('a client that skips a phase after a reconnect costs nothing', async () => {
  const { story, match, results } = await beginInLobby('ranked', { skippedPhases: ['WaitingForStats'] });
  await recordFights(story, 1);
  await match.dropOut();
  await until('the break', () => story.log('LOL').includes('"flowPhase":"Reconnect"'));
  await match.advance(5);
  await match.reconnect();
  const clips = await recordFights(story, 1);
  expect(clips).toHaveLength(2);
  await playToEnd(story);
  await expectEachOnce(story, results, [[match.current, clips]]);
  const [result] = await results.all();
  expect(result?.highlights?.map(({ tags }) => tags.length > 0)).toEqual([true, true]);
});

test('a history that comes after two minutes still gives the match its result, in the lobby', async () => {
  const { story, match, results } = await beginInLobby('ranked', { historyDelay: 120 });
  const clips = await recordFights(story, 1);
  await playToEnd(story);
  await match.advanceTo('back-in-lobby');
  for (let passed = 0; passed < 120; passed += 10) await story.hurry(10 * SECOND);
  expect(await results.all()).toEqual([]);
  await match.advance(120);
  await expectEachOnce(story, results, [[match.current, clips]]);
});

test('a client that quits right after a match has its result when it is back, before that of the next one', async () => {
  const { story, match, results } = await beginInLobby();
  const first = match.current;
  const clips = await recordFights(story, 1);
  await playTo(story, first.scenes.victory);
  await match.advanceTo('game-over');
  await story.standIns.lol.client.quit();
  await until('the exit', () => story.log('LOL').includes('League of legends closed'));

  await match.begin('ranked');
  await untilClientFollowed(story);
  const later = await recordFights(story, 1);
  await playToEnd(story);
  await expectEachOnce(story, results, [
    [first, clips],
    [match.current, later],
  ]);
});

test('an app that is killed in mid-match loses none of the clips', async () => {
  const { story, match } = await beginInLobby();
  await recordFights(story, 1);
  await killApp(story);
  await match.advance(5);
  await story.start();
  await untilClientFollowed(story);
  const results = await hearPostGameResults(await story.window(LolWindowKey.CORV_WEB_LOL));
  const clips = await recordFights(story, 1);
  expect(clips).toHaveLength(2);
  await playToEnd(story);
  await expectEachOnce(story, results, [[match.current, clips]]);
});

/** With all that Windows ends together with the app. */
async function killApp(story: Story): Promise<void> {
  process.kill(await story.desk.call<number>('app.pid'), 'SIGKILL');
  for (const pid of helperProcesses(story)) process.kill(pid, 'SIGKILL');
  await until('the end of all processes', () => story.processes().length === 0);
}

test('a kill while a clip is being saved costs neither this match nor an earlier one its clips', async () => {
  const { story, match } = await beginInLobby();
  const { captureHelpers } = story.standIns;
  const earlier = highlightRecord('earlier', { matchId: 5 });
  await storeClips(story, [earlier], Buffer.from('video'));
  const clips = await recordFights(story, 2);
  captureHelpers.misbehave('converter', { halts: true });
  await playToEnd(story);
  const ofMatch = join(story.userData, HIGHLIGHTS_FOLDER, String(match.current.gameId));
  await until('half a clip', () => existsSync(ofMatch) && readdirSync(ofMatch).length > 1);

  await killApp(story);
  captureHelpers.misbehave('converter', {});
  await story.start();
  const results = await hearPostGameResults(await story.window(LolWindowKey.CORV_WEB_LOL));
  expect((await results.of(0)).highlights).toMatchObject(clips.map(({ id }) => ({ id })));
  await until('the clean-up', async () => (await temporaryRecords(story)).length === 0);
  const stored = await story.callService<HighlightRecord[]>(
    'lol-game-highlights-db-service',
    'getAllHighlightsData',
  );
  expect(stored.map(({ id }) => id).sort()).toEqual([...clips.map(({ id }) => id), 'earlier'].sort());
  expect(readdirSync(ofMatch).sort()).toEqual(
    [1, 2].flatMap((place) => [`highlight_${place}.jpeg`, `highlight_${place}.mp4`]),
  );
});
