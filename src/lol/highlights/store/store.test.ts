/*
 * Runs the clip store against real folders and a real LevelDB database, with only the video
 * conversion, the clock and single failing calls replaced. Each test gets its own bed from
 * highlightsBed, changes files, settings or records behind the store's back, and then compares the
 * records in the database with the files on disk. The cases cover the database under damage and a
 * full disk, raw clips, saving, the storage limit, and folders that move or vanish. Limits are
 * given in megabytes of 1,000,000 bytes and are compared with file sizes in bytes.
 */
import { execFileSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  type StatsFs,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import fs from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { CLIPS_LIMIT } from '@corvantile/common/services/store-service/store-keys';
import { DAY } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { ClassicLevel } from 'classic-level';
import { describe, expect, test, vi } from 'vitest';
import { highlightsBed } from '../highlights.fixture';
import { PostGameHighlightsStore } from './clip-files';
import { constructHighlightTMPPath } from './clip-paths';
import { LoLPostGameHighlightsSettingsImpl } from './highlight-settings';
import { LolGameHighlightsDbServiceImpl } from './highlights-db';

const { LOL_HIGHLIGHTS_STORAGE_LIMIT: LIMIT, LOL_HIGHLIGHTS_STORAGE_PATH: FOLDER } = LolSettingsKey;
/** In megabytes, less than any clip. */
const SMALLEST = 0.000_001;
const period = { startTime: 0, endTime: 1 };

/** As Windows does with a file that a scanner or a video player has open. */
const refuseDeletion = (file: string) => {
  // The real function is taken before the spy replaces it, so that other paths are still deleted
  // and the returned function can put it back.
  const { rm } = fs;
  const refusing = spyOnNode(fs, 'rm').mockImplementation(async (path, options) => {
    if (path === file) throw Object.assign(new Error('held'), { code: 'EBUSY' });
    return rm(path, options);
  });
  return () => void refusing.mockImplementation(rm);
};

describe('the database', () => {
  test('keeps matches and kinds of records apart', async () => {
    const { db, storedIds } = await highlightsBed();
    await db.addHighlightData(highlightRecord('a'));
    await db.addHighlightData(highlightRecord('b', { matchId: 1234 }));
    await db.addTempHighlightData(highlightRecord('raw'));
    await db.addHighlightWeeklyReportData({ id: 'r', period, highlights: [] });
    expect(await db.getAllFinalHighlightsByMatchId(123)).toMatchObject([{ id: 'a' }]);
    expect(await db.getAllTempHighlightsByMatchId(123)).toMatchObject([{ id: 'raw' }]);

    // Each kind is cleared alone: the raw records go while the final ones of both matches stay,
    // and clearing those leaves the weekly report.
    await db.removeAllTempHighlightsData();
    expect([await db.getAllTempHighlightsByMatchId(123), await storedIds()]).toEqual([[], ['a', 'b']]);
    await db.removeAllHighlightsData();
    expect([await storedIds(), (await db.getAllWeeklyHighlightsReports()).length]).toEqual([[], 1]);
  });

  test('two updates of one report at once both arrive, and one of something unknown writes nothing', async () => {
    const { db, storedIds } = await highlightsBed();
    await db.addHighlightWeeklyReportData({
      id: 'r',
      period,
      highlights: ['a', 'b'].map((id) => highlightRecord(id)),
    });
    // Both good updates change the same stored report, so one that wrote back a copy read too
    // early would lose the other's cdnId. The other three name a clip the report lacks, an unknown
    // report, and a clip that is in a report but has no record of its own. They must answer false
    // and not create anything.
    const results = await Promise.all([
      ...['a', 'b', 'c'].map((id) => db.updateReportHighlight('r', id, { cdnId: `cdn-${id}` })),
      db.updateReportHighlight('other', 'a', { cdnId: 'x' }),
      db.updateHighlightById('a', 123, { cdnId: 'x' }),
    ]);
    expect([results, await storedIds()]).toEqual([[true, true, false, false, false], []]);
    expect((await db.getReportById('r'))?.highlights).toMatchObject([{ cdnId: 'cdn-a' }, { cdnId: 'cdn-b' }]);
  });

  test('one whose damage shows only when it is read is repaired, for all that are reading', async () => {
    const { db, userData, storedIds } = await highlightsBed();
    const folder = join(userData, 'highlightsDb');
    {
      // Written past the service, and closed at the end of the block, because LevelDB lets only
      // one owner open a folder and the table is to be changed next.
      await using store = new ClassicLevel<string, unknown>(folder, { valueEncoding: 'json' });
      for (const id of 'abcdef')
        await store.put(`highlight-final-123-${id}`, { id, text: randomBytes(9000).toString('hex') });
      // Compaction moves the records out of the log into a table file, which is where the damage
      // is to be done.
      await store.compactRange('', '~');
    }
    const table = join(
      folder,
      readdirSync(folder).find((name) => name.endsWith('.ldb'))!,
    );
    const content = readFileSync(table);
    // Each value holds 18,000 characters, so these 100 bytes lie inside one of them. That record
    // is lost, and five of the six must survive.
    writeFileSync(table, content.fill(1, 30_000, 30_100));

    // The database is opened by three reads at once, and all of them have to get the repaired
    // content, not just the one that met the damage.
    const lists = await Promise.all([storedIds(), db.getAllHighlightEntries(), storedIds()]);
    expect(lists.map(({ length }) => length)).toEqual([5, 5, 5]);
    expect(await db.addHighlightData(highlightRecord('new'))).toBe(true);
    expect(await storedIds()).toHaveLength(6);
  });

  // The size that the process may give a file stands for the room on a disk.
  test.runIf(process.platform === 'linux')(
    'one whose disk was full can be read meanwhile, and keeps what it takes after that',
    async () => {
      // The trailing colon in the prlimit argument changes the soft limit alone, so the process
      // can raise it again. It applies to the test process itself, since LevelDB runs inside it.
      const { db, settings, clock, own, storedIds } = await highlightsBed();
      const allowFiles = (bytes: number | 'unlimited') =>
        execFileSync('prlimit', [`--pid=${process.pid}`, `--fsize=${bytes}:`]);
      const add = (id: string) => db.addHighlightData(highlightRecord(id, { name: 'x'.repeat(50_000) }));
      expect(await add('a')).toBe(true);
      // The first record takes about 50,000 bytes, so a second one would pass 80,000 and its write
      // fails halfway.
      allowFiles(80_000);
      try {
        expect(await add('refused')).toBe(false);
      } finally {
        // Without this the limit would stay on the process and break whatever it writes later.
        allowFiles('unlimited');
      }
      // Files may grow again, but the disk now reports a single free byte. Writes are still
      // refused, while the record from before can be read.
      const statfs = spyOnNode(fs, 'statfs').mockResolvedValue({ bavail: 1, bsize: 1 } as StatsFs);
      expect([await add('refused'), await storedIds()]).toEqual([false, ['a']]);
      statfs.mockRestore();
      expect([await add('b'), await add('c')]).toEqual([true, true]);

      // The old instance has to let go of the folder before another can open it. Reading through a
      // new one shows that the records reached the disk, and did not just sit in memory.
      await db[Symbol.asyncDispose]();
      const next = own(new LolGameHighlightsDbServiceImpl(settings, clock));
      expect((await next.getAllHighlightEntries()).map(({ id }) => id)).toEqual(['a', 'b', 'c']);
    },
  );

  test('one that cannot be opened fails every call, but not the clean-ups', async () => {
    const { db, userData, service, files } = await highlightsBed();
    // A plain file where the database folder belongs makes every attempt to open it fail.
    writeFileSync(join(userData, 'highlightsDb'), 'no folder');
    await expect(db.addHighlightData(highlightRecord('a'))).rejects.toThrow('failed to open');
    await expect(db.getHighlightById('a', 123)).rejects.toThrow('failed to open');
    // The clean-ups run without a caller who could handle a failure of the database, so these two
    // have to resolve where the calls above reject.
    await service.resetGameHighlightsStore();
    await files.synchronize();
  });
});

test('raw clips stay for the newest unfinished match, and for those before it while they fit the limit', async () => {
  const { service, folders, limitClips, db } = await highlightsBed();
  const rawClipOf = async (matchId: number) => {
    const [folder, raw] = constructHighlightTMPPath(folders.POST_GAME_HIGHLIGHTS_TEMP_PATH!, matchId, 'a');
    mkdirSync(folder, { recursive: true });
    writeFileSync(raw, Buffer.alloc(600_000));
    await db.addTempHighlightData(highlightRecord('a', { matchId }));
    return [raw, matchId] as const;
  };
  const clips = [await rawClipOf(5), await rawClipOf(6), await rawClipOf(7), await rawClipOf(8)];
  // A match counts as left only with both its file and its record.
  const left = async () => {
    const found: number[] = [];
    for (const [raw, matchId] of clips)
      if (existsSync(raw) && (await db.getAllTempHighlightsByMatchId(matchId)).length > 0)
        found.push(matchId);
    return found;
  };
  // The list names the unfinished matches from oldest to newest by position, not by number, so 5
  // is the newest here. Match 6 is not in it and loses its raw clip whatever the limit.
  await service.resetGameHighlightsStore([7, 8, 5]);
  expect(await left()).toEqual([5, 7, 8]);
  // Each raw clip has 0.6 MB. Match 5 and then 8 make 1.2 and fit below 1.3, while 7 would make
  // 1.8 and goes.
  await limitClips(1.3);
  await service.resetGameHighlightsStore([7, 8, 5]);
  expect(await left()).toEqual([5, 8]);
  // Even 0.6 MB is above this limit, but the newest unfinished match keeps its raw clip
  // regardless.
  await limitClips(0.5);
  await service.resetGameHighlightsStore([8, 5]);
  expect(await left()).toEqual([5]);
  await service.resetGameHighlightsStore([]);
  expect(await left()).toEqual([]);
});

describe('saving a final clip', () => {
  async function bedWithRawClip() {
    const bed = await highlightsBed();
    const [folder, raw] = constructHighlightTMPPath(bed.folders.POST_GAME_HIGHLIGHTS_TEMP_PATH!, 123, 'a');
    mkdirSync(folder, { recursive: true });
    writeFileSync(raw, 'fight');
    return { ...bed, raw, record: highlightRecord('a', { index: 4 }) };
  }

  // The index counts from 0 and the file names from 1, so index 4 gives highlight_5.
  test('names the files by its place, and can be repeated until the match is finished', async () => {
    const { files, capture, raw, record, userData } = await bedWithRawClip();
    // A failed conversion has to reach the caller and leave the raw clip, from which the next
    // attempt is made.
    capture.convertRAWSamplesToMP4.mockRejectedValueOnce(new Error('code 1'));
    await expect(files.saveHighLightVideo(record)).rejects.toThrow('code 1');
    // The second round has a different raw clip under the same record. It must replace both files
    // in place, with no second pair beside them.
    for (const content of ['fight', 'again']) {
      writeFileSync(raw, content);
      await files.saveHighLightVideo(record);
      const folder = join(userData, 'highlights/123');
      expect(readdirSync(folder).sort()).toEqual(['highlight_5.jpeg', 'highlight_5.mp4']);
      expect(readFileSync(join(folder, 'highlight_5.mp4'), 'utf8')).toBe(content);
    }
  });

  test('can be repeated after a kill has cut it short, and leaves no half of a clip when it is not', async () => {
    const { files, capture, folders, db, clock, record, userData, storeClip, storedIds } =
      await bedWithRawClip();
    const kept = await storeClip('kept', { matchId: 5 });
    // Lets the test go on exactly when both half files exist, without waiting for a time.
    const halfWritten = Promise.withResolvers<void>();
    capture.convertRAWSamplesToMP4.mockImplementationOnce((_raw, video, thumbnail) => {
      for (const file of [video, thumbnail]) writeFileSync(file, 'half');
      halfWritten.resolve();
      // A promise that never settles stands for the kill: the conversion neither ends nor fails,
      // so no clean-up of the first store gets to run. For the same reason the save below is not
      // awaited.
      return new Promise(() => {});
    });
    await db.addHighlightData(record);
    void files.saveHighLightVideo(record);
    await halfWritten.promise;

    writeFileSync(join(userData, 'highlights/probe.tmp'), '');
    // A second store over the same folders and database plays the next start of the app.
    const next = new PostGameHighlightsStore(capture, folders, db, clock);
    await next.tidyUpAfterKill();
    // The raw clip is still there, so the video can be made again and its record has to stay.
    expect(await storedIds()).toEqual(['a', 'kept']);

    // With the raw clip gone nothing can complete the video any more. The synchronization then
    // takes the record, both half files and the match folder, and the leftover probe file is gone
    // too, while the complete clip of match 5 is untouched.
    await next.removeRawHighlights(record.matchId);
    await next.synchronize();
    expect([await storedIds(), existsSync(kept.video)]).toEqual([['kept'], true]);
    expect(readdirSync(join(userData, 'highlights'))).toEqual(['5']);
  });

  test('a synchronization during the conversion spares its record', async () => {
    const { files, capture, db, record, storedIds } = await bedWithRawClip();
    capture.convertRAWSamplesToMP4.mockImplementationOnce(async (raw, video) => {
      // At this point the record is stored and the video does not exist yet, which looks just like
      // a clip whose video was deleted. The raw clip tells the two apart.
      await files.synchronize();
      copyFileSync(raw, video);
    });
    await db.addHighlightData(record);
    await files.saveHighLightVideo(record);
    expect(await storedIds()).toEqual(['a']);
  });
});

describe('the storage limit', () => {
  // Taken from the newest: 400 bytes, then 600, then 100. Below 900 bytes the new one fits, the
  // large one would make 1000 and goes, and the old one makes 500. At 400 the new one no longer
  // fits, since the sum must stay below the limit. A limit given as a string counts like a number.
  test.for([
    [1, ['large', 'new', 'old']],
    ['0.0009', ['new', 'old']],
    [0.0004, ['old']],
    [0.0001, []],
  ] as const)('of %j MB keeps the newest that fit: %j', async ([limit, kept]) => {
    const { limitClips, storeClip, storedIds } = await highlightsBed();
    const clips = [
      await storeClip('old', { matchId: 1, dateAt: 1 }, 100),
      await storeClip('large', { matchId: 2, dateAt: 2 }, 600),
      await storeClip('new', { matchId: 2, dateAt: 3, index: 1 }, 400),
    ];
    await limitClips(limit);
    expect(await storedIds()).toEqual(kept);
    expect(clips.flatMap(({ record, video }) => (existsSync(video) ? record.id : [])).sort()).toEqual(kept);
    // Match 2 holds both the large and the new clip, so its folder may go only when neither of
    // them is left.
    expect(existsSync(dirname(clips[1]!.video))).toBe(kept.length > 1);
  });

  test.for([0, '0', null, '', ' ', 'many', -1, NaN, false, [[]]])(
    '%j is refused, and gives way when a page has stored it',
    async (value) => {
      const { limitClips, settings, clock, files, storeClip, storedIds } = await highlightsBed();
      await storeClip('a');
      await limitClips(value);
      expect(settings.get(LIMIT)).toBe(2000);
      // Written straight into the settings, past the check that refused it above. After the five
      // seconds the setting has to show the default of 2000 again, and no clip may have been lost
      // to the bad value.
      settings.set(LIMIT, value as number);
      await clock.advance(5000);
      await files.synchronize();
      expect([settings.get(LIMIT), await storedIds()]).toEqual([2000, ['a']]);
    },
  );

  test('holds from the first day, and another one once it has stood, also for the clean-up after a match', async () => {
    const { service, settings, clock, files, storeClip, storedIds } = await highlightsBed();
    // Truncating to a larger size lengthens the file without writing its content, so three clips
    // of 900 MB cost hardly any time. Two make 1800 MB and fit the default of 2000, the third
    // would make 2700.
    for (const [day, id] of ['a', 'b', 'c'].entries())
      truncateSync((await storeClip(id, { dateAt: day, index: day })).video, 900_000_000);
    const left = async () => {
      await files.synchronize();
      return storedIds();
    };
    expect(await left()).toEqual(['b', 'c']);
    // These are the steps of typing 1000. Each would delete every clip, but none stands for five
    // seconds, and each new value starts the wait again.
    for (const typed of [1, 10, 100]) {
      service.highlightsStorageLimitChanged(typed);
      await clock.advance(4000);
      expect(await left()).toEqual(['b', 'c']);
    }
    settings.set(LIMIT, 1000);
    await clock.advance(4999);
    expect(await left()).toEqual(['b', 'c']);
    await clock.advance(1);
    // The clock only starts the removal, which then works on real files, so the result is polled
    // for. Below 1000 MB there is room for one clip of 900.
    await expect.poll(left).toEqual(['c']);
  });

  // The columns are the limit in the settings, the copy in the store, and what a start must make
  // of them, as shown and as in force. A value below the copy may be half typed, so 5 gives way to
  // 5000. A higher one costs no clip and is taken at once. With null as the copy, the default of
  // 2000 takes its place in that comparison.
  test.for<[string, unknown, unknown, unknown, number]>([
    ['was chosen before the store had it', 5000, undefined, 5000, 5000],
    ['was lost with the settings', undefined, 5000, 5000, 5000],
    ['was being typed at the quit', 5, 5000, 5000, 5000],
    ['was being typed at the quit, the first one', 5, null, 2000, 2000],
    ['was raised just before the quit', 6000, 5000, 6000, 6000],
    ['was raised just before the quit, for the first time', 6000, null, 6000, 6000],
    ['was never chosen', undefined, undefined, 2000, 2000],
    ['was damaged', null, undefined, 2000, 2000],
    ['was 0 in an earlier version', 0, 0, 2000, 2000],
  ])('at a start after it %s', async ([, chosen, kept, shown, inForce]) => {
    const { settings, store } = await highlightsBed();
    settings.delete(LIMIT);
    // Undefined leaves the key out altogether, while null is stored as a value; the cases need
    // both.
    if (chosen !== undefined) settings.set(LIMIT, chosen as number);
    store.delete(CLIPS_LIMIT);
    if (kept !== undefined) store.set(CLIPS_LIMIT, kept);
    // The second start reads what the first one wrote, and must come to the same result.
    for (let start = 1; start <= 2; start++) {
      const folders = new LoLPostGameHighlightsSettingsImpl(settings, store);
      expect([settings.get(LIMIT), folders.getStorageLimitInBytes() / 1e6]).toEqual([shown, inForce]);
    }
  });

  test('comes back after a reset of all settings', async () => {
    const { limitClips, settings, folders, bus } = await highlightsBed();
    await limitClips(5000);
    // The event follows the reset, as the limit can be put back only once the defaults are in
    // place. It comes from the copy in the store.
    settings.resetToDefault();
    bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    expect([settings.get(LIMIT), folders.getStorageLimitInBytes()]).toEqual([5000, 5e9]);
  });

  test('that could not be read at the start costs no clip, and counts once it can be', async () => {
    const bed = await highlightsBed({ [LIMIT]: 1000 });
    mkdirSync(join(bed.userData, 'tmpHighlights'));
    for (const [day, id] of ['a', 'b', 'c'].entries()) {
      const { video } = await bed.storeClip(id, { dateAt: day });
      truncateSync(video, 900_000_000);
    }
    // The clips take 2700 MB, more than both the default of 2000 and the user's 1000. Nothing may
    // go while the limit in force is unknown, since the default could be far below what the user
    // chose.
    await bed.files.tidyUpAfterKill();
    expect(await bed.storedIds()).toEqual(['a', 'b', 'c']);

    await bed.releaseSettings();
    await expect.poll(bed.storedIds).toEqual(['c']);
  });

  test('leaves what the player keeps beside his clips', async () => {
    const { limitClips, storeClip, storedIds } = await highlightsBed();
    // The folder lies inside the match folder, so removing the clip must not delete that folder
    // with all its content.
    const cuts = join(dirname((await storeClip('a')).video), 'cuts');
    mkdirSync(cuts);
    writeFileSync(join(cuts, 'best.mp4'), 'mine');
    await limitClips(SMALLEST);
    expect([await storedIds(), readdirSync(dirname(cuts)), readdirSync(cuts)]).toEqual([
      [],
      ['cuts'],
      ['best.mp4'],
    ]);
  });

  test('makes room on a full disk, where no record can be changed before', async () => {
    const { limitClips, db, storeClip } = await highlightsBed();
    const { record, video } = await storeClip('a');
    await db.addHighlightWeeklyReportData({ id: 'r', period, highlights: [record] });
    // Stands for a database that cannot write for lack of room. The video has to go even so,
    // because deleting it is what makes the room.
    vi.spyOn(db, 'removeWeeklyReportData').mockRejectedValue(new Error('full'));
    await limitClips(SMALLEST);
    expect(existsSync(video)).toBe(false);
  });

  test('a clip that cannot be deleted yet keeps its record, and goes the next time', async () => {
    const { limitClips, files, storeClip, storedIds } = await highlightsBed();
    const { video } = await storeClip('a');
    const allowDeletion = refuseDeletion(video);
    await limitClips(SMALLEST);
    // The record is the only way to find the file again, so it must outlive a failed deletion.
    expect([await storedIds(), existsSync(video)]).toEqual([['a'], true]);
    allowDeletion();
    await files.synchronize();
    expect([await storedIds(), existsSync(video)]).toEqual([[], false]);
  });

  test('a clip whose video is gone loses its record and its reports', async () => {
    const { files, db, storeClip, storedIds } = await highlightsBed();
    // Both clips lie in one match folder, which therefore remains when the video is deleted. That
    // is the sign of a deletion by the player and not of a missing drive.
    const [gone, kept] = [await storeClip('gone'), await storeClip('kept', { index: 1 })];
    // Two reports contain the lost clip and both must go, while the one with the other clip stays.
    for (const [id, { record }] of Object.entries({ first: gone, second: gone, third: kept }))
      await db.addHighlightWeeklyReportData({ id, period, highlights: [record] });
    rmSync(gone.video);
    await files.synchronize();
    expect(await storedIds()).toEqual(['kept']);
    expect(await db.getAllWeeklyHighlightsReports()).toMatchObject([{ id: 'third' }]);
  });
});

test('clips come back with the folder that was changed, renamed or unplugged, and are only listed there', async () => {
  const { bridge, settings, files, userData, storeClip, storedIds } = await highlightsBed();
  const [first, drive, renamed] = ['highlights', 'drive', 'renamed'].map((name) => join(userData, name));
  mkdirSync(drive!);
  /** After a synchronization, which removes no record here. */
  const listed = async () => {
    await files.synchronize();
    expect(await storedIds()).toEqual(['left', 'there']);
    return (await bridge.getAllHighlightsData(null, 9)).list.map(({ id }) => id);
  };
  const left = await storeClip('left');
  // A path with two leading slashes has the form of a network share, yet on the test system it
  // leads to the existing folder. So it is refused for its form and not for being absent.
  const onNetwork = `/${drive}`;
  for (const path of ['', join(userData, 'nothing'), left.video, onNetwork, Buffer.from(onNetwork)])
    expect(await bridge.changeHighlightsStoragePath(path as string)).toBeNull();
  // As the folder dialog does.
  settings.set(FOLDER, onNetwork);
  // The same path is accepted once the settings hold it, since the user then picked it in the
  // dialog and no page made it up.
  expect(await bridge.changeHighlightsStoragePath(onNetwork)).toBe(onNetwork);

  expect([await bridge.changeHighlightsStoragePath(drive!), settings.get(FOLDER)]).toEqual([drive, drive]);
  await storeClip('there', { matchId: 5 });
  expect(await listed()).toEqual(['there']);
  // The chosen folder has vanished as if unplugged. Its clip is no longer listed, but the record
  // stays, or the clip could not come back below.
  renameSync(drive!, renamed!);
  expect(await listed()).toEqual([]);
  await bridge.changeHighlightsStoragePath(renamed!);
  expect(await listed()).toEqual(['there']);
  // The clip of match 123 was saved in the first folder, so it is not served while another one is
  // in use.
  expect(await bridge.getPostGameHistoricalHighlights(123)).toEqual([]);

  await bridge.changeHighlightsStoragePath(first!);
  expect(await listed()).toEqual(['left']);
});

test('clips come back with the default folder that was renamed, and go with a match folder that was deleted', async () => {
  const { bridge, files, manager, userData, storeClip, storedIds } = await highlightsBed();
  const [folder, renamed] = ['highlights', 'renamed'].map((name) => join(userData, name));
  const listed = async () => {
    await files.synchronize();
    // The folders are changed outside the app, so the manager's lists have to be read anew to show
    // it.
    manager.clearCache();
    return (await bridge.getAllHighlightsData(null, 9)).list.map(({ id }) => id);
  };
  await storeClip('old', { matchId: 5 });
  renameSync(folder!, renamed!);
  expect(await listed()).toEqual([]);
  // Saving creates the default folder anew. The date a day ahead makes this clip surely later than
  // that folder, which the last step relies on.
  const next = await storeClip('next', { matchId: 6, dateAt: Date.now() + DAY });
  expect(await listed()).toEqual(['next']);
  // The old clip is older than the new folder and so kept its record. Moving its match folder back
  // is enough to have it listed again.
  renameSync(join(renamed!, '5'), join(folder!, '5'));
  expect((await listed()).sort()).toEqual(['next', 'old']);

  // This clip is later than the folder it was saved in, so its missing match folder means a
  // deletion and the record goes as well.
  rmSync(dirname(next.video), { recursive: true });
  expect([await listed(), await storedIds()]).toEqual([['old'], ['old']]);
});
