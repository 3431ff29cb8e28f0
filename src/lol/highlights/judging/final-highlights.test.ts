/*
 * Takes a finished match from raw clips on disk to saved highlights, with a mocked converter, and
 * then checks the pick and the reason given for an empty match as plain functions. The match tests
 * get a bed from afterMatch, change a setting, the request or a mock, and call run, often twice,
 * because a second run takes up the clips that the first left waiting. canSaveClips tells whether
 * such a run can go ahead, and reset ends a match by removing its raw clips. A ClipRefused drops
 * the clip unless the disk is full, while another error keeps it waiting.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  type StatsFs,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import fs, { copyFile } from 'node:fs/promises';
import { basename, join, sep } from 'node:path';
import { ClipRefused } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import type { CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { describe, expect, it, vi } from 'vitest';
import { highlightsBed } from '../highlights.fixture';
import { constructHighlightTMPPath, getHighlighVideoPath } from '../store/clip-paths';
import {
  type FinalHighlightsRequest,
  type JudgingServices,
  LolPostGameHighlightsServiceImpl,
} from './final-highlights-service';
import { pickFinalHighlights } from './final-pick';
import { finishedMatch, kill } from './judging.fixture';
import { handleEmptyFinalHighlights } from './no-clips';

/** A death and then five kills, each with its raw clip. */
async function afterMatch(...settings: Parameters<typeof highlightsBed>) {
  const bed = await highlightsBed(...settings);
  // The seconds matter: they name the clips, from clip-100 to clip-600, and with six clips for
  // five places one always has to fall out.
  const events = [
    kill(100, ['E1'], 'Me'),
    ...[200, 300, 400, 500, 600].map((time) => kill(time, ['Me'], 'E1')),
  ];
  const match = finishedMatch({
    events,
    // Magic damage grows by 10 a second, so a clip's damage is ten times its length, wherever in
    // the match it lies.
    stateAt: (time) => ({ damageStats: { magic_damage_dealt_to_champions: time * 10 } }),
  });
  // The clips below take over this state's players through a shallow spread, so the champion set
  // here is in their states too. It has to match the key in championsBySlugDict for the
  // description to say Ahri.
  match.liveGameState.players[0]!.championName = 'ahri';
  const lcuState = {
    ...bed.client,
    queueType: 'RANKED_SOLO',
    observableSummoner: { riotId: 'Me#EUW' },
  } as typeof bed.client;
  // Stores the record and writes its raw file where the service will look for it. The index of -1
  // is replaced by the clip's place among the highlights once the match is judged.
  async function addRawClip(id: string, more: Partial<HighlightRecord>): Promise<string> {
    const record = highlightRecord(id, { index: -1, gameState: match.liveGameState, ...more });
    await bed.db.addTempHighlightData(record);
    const [folder, raw] = constructHighlightTMPPath(
      bed.folders.POST_GAME_HIGHLIGHTS_TEMP_PATH!,
      record.matchId,
      id,
    );
    mkdirSync(folder, { recursive: true });
    // The file holds nothing but the clip's id, so that a test can tell from a saved video which
    // raw clip it was made of.
    writeFileSync(raw, id);
    return raw;
  }
  // Each clip spans 17 seconds around its event, such as 185 to 202 for the kill at 200, and its
  // state knows the events up to its own but none that come later.
  const rawFiles = await Promise.all(
    events.map(({ eventTime }, index) =>
      addRawClip(`clip-${eventTime}`, {
        startTime: eventTime - 15,
        endTime: eventTime + 2,
        gameState: { ...match.liveGameState, gameEvents: events.slice(0, index + 1) },
      }),
    ),
  );
  const staticData = {
    ensureGameItemsAndChampions: vi.fn<JudgingServices['staticData']['ensureGameItemsAndChampions']>(
      async () => ({
        items: [],
        championsBySlugDict: { ahri: sparse({ name: 'Ahri', riotId: 103 }) },
        championsByRiotId: null,
      }),
    ),
    ensureDescriptiveTexts: async () => ({
      descriptiveTexts: {
        duel: { tag: 'duel', intros: [], bodies: [{ text: '{{championName}} dealt {{damageDealt}}.' }] },
      },
      descriptiveTextsPlaceholders: null,
    }),
  };
  const judge = new LolPostGameHighlightsServiceImpl(
    { ...bed, recording: bed.service, staticData },
    bed.userData,
  );
  const request: FinalHighlightsRequest = { ...match, lcuState };
  return {
    ...bed,
    staticData,
    judge,
    request,
    rawFiles,
    addRawClip,
    // Reads the request anew at each call, so a test can change its fields before the first run or
    // between two runs.
    run: () => judge.processFinalHighlights(request),
  };
}
type AfterMatch = Awaited<ReturnType<typeof afterMatch>>;

describe('a finished match', () => {
  it('keeps the best clips and the worst, in the order of the match', async () => {
    const { run, storedIds, db, settings } = await afterMatch();
    const folder = tempFolder();
    settings.set(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH, folder);
    const { highlights = [] } = (await run())!;
    // Five kills and one death are six clips. The one bad clip leaves 5 - 1 = 4 places to the good
    // ones, so clip-600 is dropped, and the result is sorted by start time, not by score.
    expect(highlights.map(({ id }) => id)).toEqual([
      'clip-100',
      'clip-200',
      'clip-300',
      'clip-400',
      'clip-500',
    ]);
    expect(await storedIds()).toEqual(highlights.map(({ id }) => id));
    expect(await db.getHighlightById('clip-100', 123)).toMatchObject({ folder });
    expect(highlights[0]).toMatchObject({
      index: 0,
      positivityType: 'negative',
      tags: ['early-game', 'first-death', 'duel'],
    });
    // The clip runs from 185 to 202, and the damage total rises from 1850 to 2020 in that time: 17
    // entries of 10, which add up to 170.
    expect(highlights[1]).toMatchObject({
      index: 1,
      score: 0.85,
      participatedSummonerRiotIDs: ['Me#EUW', 'E1#EUW'],
      damageDealt: { apDamage: 170, duration: 17, data: Array(17).fill(10) },
      damageReceived: { duration: 0 },
      description: '<span>Ahri</span> dealt <span>170</span>.',
    });
  });

  it('keeps its raw clips while the settings could not be read, and saves them where those say', async () => {
    const folder = tempFolder();
    const { run, judge, db, releaseSettings, rawFiles } = await afterMatch({
      [LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH]: folder,
    });
    // An empty list together with areClipsWaiting means "not yet" and not "nothing": there is no
    // error, and the raw files have to stay.
    expect(await run()).toEqual({ highlights: [], areClipsWaiting: true });
    expect([await judge.canSaveClips(123), rawFiles.every((file) => existsSync(file))]).toEqual([
      false,
      true,
    ]);

    await releaseSettings();
    // The same request is judged again once the settings are there. The chosen folder must be used
    // from the first saved clip on, not the default one.
    expect([await judge.canSaveClips(123), (await run())?.highlights?.length]).toEqual([true, 5]);
    expect(await db.getHighlightById('clip-100', 123)).toMatchObject({ folder });
  });

  it('knows in Arena, where the game puts everybody on one side, who the partner was', async () => {
    const { run, request, db } = await afterMatch();
    const { liveGameState, match } = request;
    const onOneSide = liveGameState.players.map((player) => ({
      ...player,
      team: 'BLUE' as const,
      teamSide: 'ORDER' as const,
    }));
    request.liveGameState = { ...liveGameState, players: onOneSide };
    // Slots 0 and 1 form subteam 1, slots 2 and 3 subteam 2, and so on up to 5. The teamId is
    // shared by several pairs: E1 in slot 5 has 100 just like Me in slot 0, so only
    // playerSubteamId tells the partner from the opponents.
    request.match = {
      ...match,
      participants: onOneSide.map((_, slot) =>
        sparse({
          participantId: slot + 1,
          teamId: slot % 4 < 2 ? 100 : 200,
          stats: sparse({ playerSubteamId: 1 + Math.floor(slot / 2) }),
        }),
      ),
    };
    // Every raw clip carries a state of its own, so changing the request alone would leave the
    // clips with the original sides.
    for (const clip of await db.getAllTempHighlightsByMatchId(123))
      await db.addTempHighlightData({
        ...clip,
        gameState: { ...clip.gameState, players: onOneSide },
      });
    const { highlights = [] } = (await run())!;
    expect(highlights.map(({ positivityType }) => positivityType)).toEqual([
      'negative',
      ...Array(4).fill('positive'),
    ]);
    expect(highlights[0]?.alliesTeam.map(({ gameName }) => gameName)).toEqual(['Me', 'A1']);
  });

  it('gives scores but neither tags nor sentences in ARAM', async () => {
    const { run, request } = await afterMatch();
    request.lcuState.queueType = 'ARAM';
    const [clip] = (await run())!.highlights!;
    // The first clip in match order is the death, hence the negative score.
    expect([clip?.score, clip?.tags, clip?.description]).toEqual([-0.85, [], undefined]);
  });

  it.each<[string, (bed: AfterMatch) => unknown, string | undefined]>([
    ['no match id', ({ request }) => (request.lcuState.matchId = 0), 'EMPTY_MATCH_ID'],
    [
      'no content',
      ({ staticData }) => staticData.ensureGameItemsAndChampions.mockResolvedValue(sparse({})),
      'NO_STATIC_DATA',
    ],
    ['no player', ({ request }) => (request.liveGameState.players = []), undefined],
    ['no clips', ({ db }) => db.removeAllTempHighlightsData(), 'HIGHLIGHTS_ARR_IS_EMPTY'],
    ['a broken timeline', ({ request }) => (request.timeline = sparse({})), 'META_DATA_CALC_ERROR'],
    [
      'a refused record',
      ({ db }) => vi.spyOn(db, 'addHighlightData').mockResolvedValue(false),
      'DATABASE_ERROR',
    ],
    [
      'a failed conversion',
      ({ capture }) => capture.convertRAWSamplesToMP4.mockRejectedValue(new ClipRefused('code 1')),
      'VIDEO_FILE_SAVE_ERROR',
    ],
  ])('with %s says so and touches no raw clip', async (_, arrange, error) => {
    const bed = await afterMatch();
    // Some of these arrangements return a promise and others just assign a value; awaiting covers
    // both.
    await arrange(bed);
    const result = await bed.run();
    // A missing player yields neither highlights nor an error, so the optional chaining also lets
    // a null result through.
    expect([result?.highlights, result?.error]).toEqual([undefined, error]);
    expect(bed.rawFiles.every(existsSync)).toBe(true);
  });

  it('is not judged while highlights are off, and clips that wait go on waiting', async () => {
    const { run, judge, settings } = await afterMatch();
    // With true as the second argument the question is put for clips that wait. It is asked before
    // the switch is turned off, to show that the setting alone changes the answer.
    expect(await judge.canSaveClips(123, true)).toBe(true);
    settings.set(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED, false);
    expect([await run(), await judge.canSaveClips(123, true)]).toEqual([null, false]);
  });

  it('loses only the clip whose conversion fails half-way, and leaves nothing of that', async () => {
    const { run, capture, bridge, storedIds, userData } = await afterMatch();
    const convert = capture.convertRAWSamplesToMP4;
    // The queued implementations are used up one per call: clip-100 is converted as usual,
    // clip-200 leaves two half-written files and is refused, and the rest fall back to the default
    // implementation.
    convert
      .mockImplementationOnce(convert.getMockImplementation()!)
      .mockImplementationOnce(async (_raw, video, thumbnail) => {
        for (const file of [video, thumbnail]) writeFileSync(file, 'half');
        throw new ClipRefused('code 1');
      });
    const saved = ['clip-100', 'clip-300', 'clip-400', 'clip-500'];
    expect((await run())?.highlights?.map(({ id }) => id)).toEqual(saved);
    expect((await bridge.getAllHighlightsData(null, 9)).list).toHaveLength(4);
    expect(await storedIds()).toEqual(saved);
    // Four clips with a video and a thumbnail each make eight files; a ninth would be a leftover
    // of the refused clip.
    expect(readdirSync(join(userData, 'highlights/123'))).toHaveLength(8);
  });

  it('keeps a clip whose conversion was cut short, for the next match or start', async () => {
    const { run, judge, capture, storedIds } = await afterMatch();
    // A plain error, unlike ClipRefused, says nothing against the clip itself, so clip-100 stays
    // waiting while the other four are saved.
    capture.convertRAWSamplesToMP4.mockRejectedValueOnce(new Error('did not end in time'));
    const first = await run();
    expect([first?.highlights?.length, first?.areClipsWaiting]).toEqual([4, true]);
    // Directly after such a failure the plain question is answered with no, and only the one with
    // true, as the next match or start would ask it, lets the clip be tried again.
    expect([await judge.canSaveClips(123), await judge.canSaveClips(123, true)]).toEqual([false, true]);
    const second = await run();
    expect([second?.highlights?.map(({ index }) => index), second?.areClipsWaiting]).toEqual([
      [0, 1, 2, 3, 4],
      undefined,
    ]);
    // Five conversions in the first run and one in the second: clips that are already saved must
    // not be converted again.
    expect([await storedIds(), capture.convertRAWSamplesToMP4.mock.calls.length]).toEqual([
      second?.highlights?.map(({ id }) => id),
      6,
    ]);
  });

  it('does not bring back what the player has deleted while others wait', async () => {
    const { run, judge, capture, files, db, storedIds, userData } = await afterMatch();
    capture.convertRAWSamplesToMP4.mockRejectedValueOnce(new Error('did not end in time'));
    await run();
    // The first run saved clip-200 to clip-500 and left clip-100 waiting. Now the video of
    // clip-300 goes, and synchronize lets the store notice it before the match is judged again.
    const deleted = await db.getHighlightById('clip-300', 123);
    rmSync(getHighlighVideoPath(join(userData, 'highlights'), deleted!));
    await files.synchronize();
    const kept = ['clip-100', 'clip-200', 'clip-400', 'clip-500'];
    // The deleted clip's place stays empty. Neither clip-300, whose raw file still exists, nor
    // clip-600 may fill it.
    expect((await run())?.highlights?.map(({ id }) => id)).toEqual(kept);
    await judge.reset(123);
    expect(await storedIds()).toEqual(kept);
  });

  it('saves all its clips anew when the player has moved their folder while one waits', async () => {
    const { run, judge, capture, storedIds, userData } = await afterMatch();
    const convert = capture.convertRAWSamplesToMP4;
    const late = new Error('did not end in time');
    convert.mockRejectedValueOnce(late);
    await run();
    // Takes the four saved clips away together with their folder, so that the next run finds none
    // of them where it put them.
    renameSync(join(userData, 'highlights'), tempFolder());
    expect(await judge.canSaveClips(123, true)).toBe(true);
    // One of those that were moved waits now.
    convert.mockImplementationOnce(convert.getMockImplementation()!).mockRejectedValueOnce(late);
    // All five are converted anew and the second of them fails, which leaves four; the run after
    // that adds the missing one.
    expect((await run())?.highlights).toHaveLength(4);
    expect((await run())?.highlights).toHaveLength(5);
    await judge.reset(123);
    expect(await storedIds()).toHaveLength(5);
  });

  it('puts no clip in the place of another that was saved before, when the late history rates them anew', async () => {
    const { run, request, capture, db, userData } = await afterMatch();
    capture.convertRAWSamplesToMP4.mockRejectedValueOnce(new Error('did not end in time'));
    await run();
    // The outline has a single frame, so frames[0] is the one with the kills. Timestamps are in
    // milliseconds: 600_000 is second 600, within clip-600, and killerId 1 is Me. That lifts a
    // clip which the first run had left out.
    request.timeline.frames[0]!.events!.push(
      sparse({
        type: 'BUILDING_KILL',
        buildingType: 'INHIBITOR_BUILDING',
        timestamp: 600_000,
        killerId: 1,
        position: { x: 14_000, y: 14_000 },
      }),
    );
    expect((await run())?.highlights?.map(({ id }) => id)).toContain('clip-600');
    // Since a raw file holds its clip's id, a video that was overwritten by another clip, or kept
    // under the wrong record, would show here.
    for (const record of await db.getAllFinalHighlightsByMatchId(123))
      expect(readFileSync(getHighlighVideoPath(join(userData, 'highlights'), record), 'utf8')).toBe(
        record.id,
      );
  });

  it('keeps clips that the full disk has no room for, until they can be saved in another folder', async () => {
    const { run, capture, settings, judge, storedIds, userData, db } = await afterMatch();
    const convert = capture.convertRAWSamplesToMP4;
    // One free block of one byte makes the disk count as full. Without this the refusals below
    // would drop the clips instead of keeping them.
    const statfs = spyOnNode(fs, 'statfs').mockResolvedValue({ bavail: 1, bsize: 1 } as StatsFs);
    convert
      .mockImplementationOnce(convert.getMockImplementation()!)
      .mockRejectedValue(new ClipRefused('code 1'));
    const first = await run();
    expect(first).toMatchObject({ error: 'VIDEO_FILE_SAVE_ERROR', areClipsWaiting: true });
    expect([first?.highlights?.map(({ id }) => id), await judge.canSaveClips(123)]).toEqual([
      ['clip-100'],
      false,
    ]);

    // Leaves an empty file behind before it fails, as a disk can that still has room for a name
    // but not for content. The listing below shows that canSaveClips must not leave such a remnant
    // in the folder.
    const writeFile = spyOnNode(fs, 'writeFile').mockImplementation(async (path) => {
      writeFileSync(path as string, '');
      throw new Error('ENOSPC');
    });
    expect([await judge.canSaveClips(123), readdirSync(join(userData, 'highlights'))]).toEqual([
      false,
      ['123'],
    ]);
    writeFile.mockRestore();

    const folder = tempFolder();
    settings.set(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH, folder);
    statfs.mockRestore();
    // The reset removes the lasting rejection set above. The new implementation copies the video
    // and writes no thumbnail, so the folder holds five files at the end and not ten.
    convert.mockReset().mockImplementation((raw, video) => copyFile(raw, video));
    expect(await judge.canSaveClips(123)).toBe(true);
    const second = await run();
    expect([second?.highlights?.length, second?.areClipsWaiting]).toEqual([5, undefined]);
    expect(await storedIds()).toHaveLength(5);
    expect(await db.getHighlightById('clip-100', 123)).toMatchObject({ folder });
    // clip-100 had been saved in the first folder. It has to end up in the new one with the
    // others, and the old match folder has to disappear.
    expect([readdirSync(join(folder, '123')).length, existsSync(join(userData, 'highlights/123'))]).toEqual([
      5,
      false,
    ]);
  });

  it('keeps all its clips while a file is in the place of their folder', async () => {
    const { run, judge, userData } = await afterMatch();
    const folder = join(userData, 'highlights');
    // A file at this path makes it impossible to create the folder, so every clip fails for a
    // reason that lies outside the clip.
    writeFileSync(folder, 'no folder');
    expect(await run()).toMatchObject({ error: 'VIDEO_FILE_SAVE_ERROR', areClipsWaiting: true });
    expect(await judge.canSaveClips(123)).toBe(false);
    rmSync(folder);
    expect(await judge.canSaveClips(123)).toBe(true);
    expect((await run())?.highlights).toHaveLength(5);
  });

  it('has all its clips in one folder, although another is chosen while they are saved', async () => {
    const { run, capture, settings, judge, bridge, storedIds, userData } = await afterMatch();
    const convert = capture.convertRAWSamplesToMP4;
    const save = convert.getMockImplementation()!;
    const folder = tempFolder();
    // The setting changes in the middle of the first conversion, when that clip's target in the
    // old folder is already fixed.
    convert.mockImplementationOnce((...files) => {
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH, folder);
      return save(...files);
    });
    await run();
    await judge.reset(123);
    // Ten files are five videos and five thumbnails, all in the folder chosen last.
    expect([readdirSync(join(folder, '123')).length, existsSync(join(userData, 'highlights/123'))]).toEqual([
      10,
      false,
    ]);
    expect([(await storedIds()).length, (await bridge.getAllHighlightsData(null, 9)).list.length]).toEqual([
      5, 5,
    ]);
  });

  it.each<[string, (folder: string) => string]>([
    ['with another ending', (folder) => `${folder}/`],
    ['by a detour', (folder) => [folder, '..', basename(folder)].join(sep)],
    [
      'by a link',
      (folder) => {
        // The link gets a folder of its own, so its path has nothing in common with the one it
        // leads to; comparing the strings would take it for another folder. The junction type
        // counts on Windows only, where it needs no special rights.
        const link = join(tempFolder(), 'link');
        symlinkSync(folder, link, 'junction');
        return link;
      },
    ],
  ])('keeps its clips when their folder is chosen once more, %s', async (_, respell) => {
    // The default folder and one the player has chosen are both tried, since the first is in use
    // without any setting.
    for (const isDefault of [true, false]) {
      const { run, capture, judge, bridge, storedIds, userData } = await afterMatch();
      const folder = isDefault ? join(userData, 'highlights') : tempFolder();
      if (!isDefault) await bridge.changeHighlightsStoragePath(folder);
      const save = capture.convertRAWSamplesToMP4.getMockImplementation()!;
      capture.convertRAWSamplesToMP4.mockImplementationOnce(async (...files) => {
        await bridge.changeHighlightsStoragePath(respell(folder));
        return save(...files);
      });
      await run();
      await judge.reset(123);
      expect([readdirSync(join(folder, '123')).length, (await storedIds()).length]).toEqual([10, 5]);
      expect((await bridge.getAllHighlightsData(null, 9)).list).toHaveLength(5);
      // Five calls prove that the other spelling was recognised as the same folder: nothing was
      // saved anew, and no file was removed as belonging to an old place.
      expect(capture.convertRAWSamplesToMP4).toHaveBeenCalledTimes(5);
    }
  });

  it('is saved whole although the next one begins, and then removes only its own raw clips', async () => {
    const { run, service, judge, db, rawFiles, addRawClip } = await afterMatch();
    // Deliberately not awaited: the store is reset for the next match while this one is still
    // being judged.
    const verdict = run();
    await service.resetGameHighlightsStore([123]);
    const ofNextMatch = await addRawClip('next', { matchId: 124 });
    expect((await verdict)?.highlights).toHaveLength(5);

    await judge.reset(123);
    // Resetting 123 must spare the raw clip of 124, which may still be recording its match.
    expect([...rawFiles, ofNextMatch].filter(existsSync)).toEqual([ofNextMatch]);
    expect(await db.getAllTempHighlightsByMatchId(123)).toEqual([]);
    expect(await db.getAllTempHighlightsByMatchId(124)).toHaveLength(1);

    await judge.reset(124);
    expect(existsSync(ofNextMatch)).toBe(false);
  });
});

// The start times are the positions in the list. With seven negative scores the three worst come
// first, -7, -6 and -5, and then the two mildest, -2 and -1. Zero counts as good. In the last row
// three places go to 4, 3 and 2, so 1 loses its place to -2 although it scores higher.
it.each([
  [
    [0.2, 5, 4, 3, 2, 1, 0.5],
    [5, 4, 3, 2, 1],
  ],
  [
    [-1, -2, -3, -4, -5, -6, -7],
    [-1, -2, -5, -6, -7],
  ],
  [
    [-1, -2, -3, -4],
    [-1, -2, -3, -4],
  ],
  [
    [0, -1, -2, -3, -4, -5, -6],
    [0, -3, -4, -5, -6],
  ],
  [
    [1, 2, 3, 4, -1, -2, -3],
    [2, 3, 4, -2, -3],
  ],
])('picks of the scores %j', (scores, picked) => {
  expect(
    pickFinalHighlights(scores.map((score, startTime) => ({ score, startTime }))).map(({ score }) => score),
  ).toEqual(picked);
});

// The order of the causes counts: a missing injection is named before the unknown graphics API
// that comes with it. Thirty video frames still count as none, while with 31 even a reported
// conflict is no longer blamed.
it.each<[Partial<CaptureResult>, string]>([
  [{ errors: ['NOT_INJECTED'], graphicAPI: 'UNKNOWN' }, 'GAME_CAPTURE_INJECTION_ERROR'],
  [{ errors: ['INNJECTION_DISABLED'] }, 'GAME_CAPTURE_INJECTION_DISABLED'],
  [{ graphicAPI: 'UNKNOWN' }, 'UNSUPPORTED_DX_ERROR'],
  [{ errors: ['RTSS_CONFLICT'] }, 'RIVA_TUNER_CONFLICT'],
  [{}, 'NO_VIDEO_FRAMES'],
  [{ errors: ['RTSS_CONFLICT'], videoFrames: 31 }, 'HIGHLIGHTS_ARR_IS_EMPTY'],
])('blames a match without clips on %j', (capture, error) => {
  expect(
    handleEmptyFinalHighlights(
      { graphicAPI: 'DX11', videoFrames: 30, audioFrames: 0, errors: [], ...capture },
      0,
    ).error,
  ).toBe(error);
});
