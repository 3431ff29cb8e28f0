/*
 * Runs the storage over real files in a temporary folder, on a clock that the tests advance by
 * hand. Each new storage on the same folder stands for a restarted app, so what it loads can only
 * come from disk. Between them the tests put a match's file into three states before a start: cut
 * short, without a legible line, and held by another program.
 */
import { existsSync, mkdirSync, readFileSync, utimesSync, writeFileSync } from 'node:fs';
import promises from 'node:fs/promises';
import { join } from 'node:path';
import { DAY, SECOND, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { eventually } from '../client/client-link.fixture';
import { LolLcPostGameDataStorageImpl } from './post-game-storage';

test('a match survives a kill in the middle of a write, and is given up after two weeks', async () => {
  const { clock, own } = testBed();
  const userData = tempFolder();
  const file = join(userData, 'unfinished-matches/7.jsonl');
  const start = () => own(new LolLcPostGameDataStorageImpl({ getAppStoragePath: () => userData }, clock));
  // All calls of play share this map, so the second storage is handed entry 30 again although the
  // file has lost it.
  const [beganAt, liveTimeline] = [clock.now(), new Map()];
  async function play(storage: LolLcPostGameDataStorageImpl, time: number) {
    liveTimeline.set(time, { gameTime: time });
    const before = existsSync(file) ? readFileSync(file, 'utf8') : '';
    storage.set(sparse({ matchId: 7, beganAt, liveGameState: liveState(time), liveTimeline }));
    await clock.advance(10 * SECOND);
    // The disk does not follow the test's clock, so the write is polled for after the pause of ten
    // seconds.
    await expect.poll(() => readFileSync(file, 'utf8')).not.toBe(before);
  }
  async function remembered(storage: LolLcPostGameDataStorageImpl) {
    await storage.load();
    const match = storage.get(7);
    return match && [match.liveGameState.gameData.gameTime, ...match.liveTimeline.keys()];
  }

  const first = start();
  for (const time of [10, 20, 30]) await play(first, time);
  // The third line, with entries 20 and 30, loses its end and no longer parses. The two before it
  // give game time 20 and entries 10 and 20.
  writeFileSync(file, readFileSync(file, 'utf8').slice(0, -100));
  const second = start();
  expect(await remembered(second)).toEqual([20, 10, 20]);
  // This storage has written nothing yet, so its line repeats the whole timeline from 10 to 40.
  await play(second, 40);
  expect(await remembered(start())).toEqual([40, 10, 20, 30, 40]);
  // The clock stands still here: the line must be on disk once note resolves.
  await second.note(7, { isTold: true });
  const third = start();
  await third.load();
  expect(third.get(7)?.isTold).toBe(true);

  await clock.advance(2 * WEEK);
  expect(await remembered(start())).toBeUndefined();
  expect(existsSync(file)).toBe(false);
});

test('a match whose file a power cut has emptied keeps its raw clips for a day, and can go on', async () => {
  const { clock, own } = testBed();
  const userData = tempFolder();
  mkdirSync(join(userData, 'unfinished-matches'));
  for (const matchId of [7, 8]) {
    const file = join(userData, `unfinished-matches/${matchId}.jsonl`);
    writeFileSync(file, Buffer.alloc(9000));
    // The age of an illegible file is measured against the test's clock, so its time must come
    // from there too, in seconds.
    utimesSync(file, clock.now() / SECOND, clock.now() / SECOND);
  }
  const storage = own(new LolLcPostGameDataStorageImpl({ getAppStoragePath: () => userData }, clock));
  await storage.load();
  expect([storage.getIds(), storage.getAll()]).toEqual([[7, 8], []]);

  await clock.advance(DAY);
  // Live data takes 8 off the illegible matches, so only 7 is given up when exactly a day has
  // passed.
  storage.set(sparse({ matchId: 8, beganAt: clock.now(), liveTimeline: new Map() }));
  await storage.forgetOld();
  expect([storage.getIds(), existsSync(join(userData, 'unfinished-matches/7.jsonl'))]).toEqual([[8], false]);
});

test('a match whose file another program holds throughout the start is not given up', async () => {
  const { clock, own } = testBed();
  const userData = tempFolder();
  const start = () => own(new LolLcPostGameDataStorageImpl({ getAppStoragePath: () => userData }, clock));
  const first = start();
  first.set(sparse({ matchId: 7, beganAt: clock.now(), liveTimeline: new Map() }));
  await first[Symbol.asyncDispose]();

  // Two days exceed what an illegible match is granted, so the match survives only if a failed
  // read ignores the file's time.
  const twoDaysAgo = (clock.now() - 2 * DAY) / SECOND;
  utimesSync(join(userData, 'unfinished-matches/7.jsonl'), twoDaysAgo, twoDaysAgo);
  const { open } = promises;
  const opened = spyOnNode(promises, 'open');
  opened.mockRejectedValue(Object.assign(new Error('held'), { code: 'EBUSY' }));
  const second = start();
  const loaded = second.load();
  await eventually(async () => {
    // The wait for the holder runs on this clock, and load cannot end before it does.
    await clock.advance(SECOND);
    expect(second.getIds()).toEqual([7]);
  });
  await loaded;
  await second.forgetOld();
  opened.mockImplementation(open);
  const third = start();
  await third.load();
  expect(third.get(7)).toBeDefined();
});
