import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import fs from 'node:fs/promises';
import { join } from 'node:path';
import { resetState } from '@corvantile/game-lol/client/lcu-state';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { livePlayer, liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import type { HighlightSortType } from '@corvantile/game-lol/types/highlights';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { expect, test } from 'vitest';
import { highlightsBed } from '../highlights.fixture';
import { clipSchemeHandler } from './clip-scheme';
import { filterAndSortHighlightsList, getListByCursor, type HighlightsQuery } from './list-rules';
import { processVideoHighlightItem } from './video-items';

/**
 * Joins the ids into one string, so that a single comparison covers both which clips came and in
 * which order.
 */
const idsOf = ({ list }: { list: { id: string }[] }) => list.map(({ id }) => id).join('');

test('a record becomes the item that the web app shows', () => {
  const me = livePlayer('Night Owl', { championName: 'Ahri', level: 9, items: [sparse({ itemId: 3020 })] });
  // 'Zed' without a tag line does not parse as a Riot ID; as isBot is set, the name is built from
  // the champion and becomes 'Zed Bot'.
  const bot = livePlayer('', {
    riotId: 'Zed',
    isBot: true,
    championName: 'Zed',
    team: 'RED',
    position: 'TOP',
  });
  // The two fields disagree here, which shows what each one decides: team sorts the players into
  // allies and enemies, while teamSide CHAOS makes playerTeam RED.
  const activePlayer = { ...liveState(0).activePlayer, team: 'BLUE', teamSide: 'CHAOS' } as const;
  const item = processVideoHighlightItem(
    highlightRecord('a', {
      dateAt: 1500,
      startTime: 312.5,
      score: 0,
      gameState: liveState(600, { activePlayer, players: [bot, me] }),
      lcuState: { ...resetState(), queueType: 'CLASH', allies: [sparse({ riotId: me.riotId, role: 'MID' })] },
      participants: [null, me],
      damageDealt: sparse({ apDamage: 7, duration: 0 }),
    }),
  );
  // dateAt 1500 is 1.5 seconds and rounds to 2, and startTime 312.5 rounds to 313. A score of 0 is
  // already 'negative', the null participant drops out, and CLASH is shown as RANKED_SOLO.
  expect(item).toMatchObject({
    dateAt: 2,
    duration: 17,
    startedAt: 313,
    shared: false,
    positivityType: 'negative',
    videoUrl: 'app://lol/video/123/a',
    videoBgUrl: 'app://lol/thumbnail/123/a',
    playerTeam: 'RED',
    gameQueueType: 'RANKED_SOLO',
    participatedSummonerRiotIDs: ['Night Owl#EUW'],
    alliesTeam: [
      { slug: 'ahri', gameName: 'Night Owl', tagLine: 'EUW', level: 9, rolename: 'MID', items: [3020] },
    ],
    enemiesTeam: [{ gameName: 'Zed Bot', tagLine: '', rolename: 'TOP' }],
    damageDealt: { apDamage: 7, adDamage: 0, duration: 0, data: [] },
    damageReceived: null,
  });
});

// Record d has no score, so it comes last by rating and neither type lets it in, while the 0 of c
// counts as negative. Tags are expected in the order in which the sorted list first meets them:
// 'dcba' gives tank before duel, 'acbd' the reverse.
test.for<[HighlightsQuery, string, string[]]>([
  [{ sort: 'sort-by-date' }, 'dcba', ['tank', 'duel']],
  [{ sort: 'sort-by-rating' }, 'acbd', ['duel', 'tank']],
  [{ type: 'negative' }, 'cb', ['tank', 'duel']],
  [{ type: 'positive', tag: 'duel' }, 'a', ['duel']],
  [{ champion: 'zed' }, 'c', ['tank']],
])('the list of %j is %s', ([query, ids, tags]) => {
  const records = [
    highlightRecord('a', { dateAt: 1, score: 2, tags: ['duel'] }),
    highlightRecord('b', { dateAt: 2, score: -1, tags: ['duel'] }),
    highlightRecord('c', { dateAt: 3, score: 0, tags: ['tank'], championSlug: 'zed' }),
    highlightRecord('d', { dateAt: 4 }),
  ];
  const result = filterAndSortHighlightsList(records, query);
  expect([idsOf(result), result.filters.tags]).toEqual([ids, tags]);
});

// The cursor is the position of the last item already read. A cursor past the end, such as 9,
// gives an empty page and a pointer drawn back to 6; a count of 0 leaves the pointer at 2 and
// still reports more.
test.for([
  ['abcdefg', -1, 3, 'abc', 2, true],
  ['abcdefg', 5, 3, 'g', 6, false],
  ['abcdefg', 9, 3, '', 6, false],
  ['abcdefg', 2, 0, '', 2, true],
  ['', -1, 3, '', -1, false],
] as const)(
  'of %j, the page after %i with %i items is %j',
  ([all, cursor, count, page, pointer, hasMore]) => {
    expect(getListByCursor(all.split(''), cursor, count)).toEqual({ list: page.split(''), pointer, hasMore });
  },
);

test('pages go on within one filter, and show what was shared or newly stored', async () => {
  const { bridge, manager, db, storeClip } = await highlightsBed();
  const { record } = await storeClip('a', { dateAt: 3 });
  await storeClip('b', { dateAt: 2 });
  const bare = await storeClip('c', { matchId: 7 });
  // Stored again with these fields only, c has no date. It must come last and not break the list.
  await db.addHighlightData(sparse({ id: 'c', matchId: 7, index: bare.record.index }));
  for (const [id, endTime] of Object.entries({ r: 1, s: 2 }))
    await db.addHighlightWeeklyReportData({ id, period: { startTime: 0, endTime }, highlights: [record] });
  // Index 1 does not count yet, because nothing was listed before, and the page starts with a. The
  // same call repeated goes on after position 1 and gives c; adding a champion starts from the
  // front again.
  expect(idsOf(await bridge.getAllHighlightsData(1, 2))).toBe('ab');
  expect(idsOf(await bridge.getAllHighlightsData(1, 2))).toBe('c');
  expect(idsOf(await bridge.getAllHighlightsData(1, 2, null, 'ahri'))).toBe('ab');
  expect(idsOf(await bridge.getAllWeeklyHighlightsReportsData(null, 5))).toBe('sr');

  expect(await bridge.updateHighlightUploadedToCDN('a', 9, 'cdn')).toBe(false);
  expect(await bridge.updateHighlightUploadedToCDN('a', 123, 'cdn', 'r')).toBe(true);
  // The first round needs the upload to show in lists that were read before it; clearing the cache
  // makes the second round depend on what was stored. Report index 0 with count 1 picks r, the
  // second of 'sr', whose own copy of the clip must be marked as well.
  for (const _ of ['from the cache', 'from the store']) {
    expect((await bridge.getAllHighlightsData(null, 1)).list).toMatchObject([{ shared: true, cdnId: 'cdn' }]);
    expect((await bridge.getAllWeeklyHighlightsReportsData(0, 1)).list).toMatchObject([
      { highlights: [{ shared: true }] },
    ]);
    manager.clearCache();
  }

  // This request is still under way when the cache is cleared. If its result were kept as the
  // current list, d could be absent from the final one.
  const overtaken = bridge.getAllHighlightsData(null, 9);
  manager.clearCache();
  await overtaken;
  await storeClip('d', { dateAt: 9 });
  expect(idsOf(await bridge.getAllHighlightsData(null, 9))).toBe('dabc');
});

test('a list that is filtered or sorted anew begins with its first clip, also when it was shown before', async () => {
  const { bridge, storeClip } = await highlightsBed();
  for (const [index, id] of 'abc'.split('').entries())
    await storeClip(id, { index, dateAt: index, score: -index });
  const pages: string[] = [];
  // By date the list is cba, by rating abc. Index 1 is ignored after each change of sort, also on
  // the return to date order; only the repeated row goes on and gives a. Indexes 2 and 99 have
  // nothing after them.
  for (const [index, sort] of [
    [null, 'sort-by-date'],
    [1, 'sort-by-rating'],
    [1, 'sort-by-date'],
    [1, 'sort-by-date'],
    [2, 'sort-by-date'],
    [99, 'sort-by-date'],
  ] as const)
    pages.push(idsOf(await bridge.getAllHighlightsData(index, 2, null, null, null, sort)));
  expect(pages).toEqual(['cb', 'ab', 'cb', 'a', '', '']);
});

test('what the storage limit has removed leaves no gap in a list', async () => {
  const { bridge, limitClips, storeClip } = await highlightsBed();
  for (const [index, id] of 'abcd'.split('').entries())
    await storeClip(id, { index, dateAt: index, score: -index }, 400_000);
  const bestFirst = () => bridge.getAllHighlightsData(null, 2, null, null, null, 'sort-by-rating');
  expect(idsOf(await bestFirst())).toBe('ab');
  // The limit takes a and b, the two that led the list by rating, so the first page must now be c
  // and d with nothing to follow.
  await limitClips(1);
  expect(await bestFirst()).toMatchObject({ list: [{ id: 'c' }, { id: 'd' }], hasMore: false });
});

test.for<[HighlightSortType, string, string]>([
  ['sort-by-date', 'fed', 'c'],
  ['sort-by-rating', 'abc', 'def'],
])(
  'a list that is being scrolled goes on where it was when the storage limit removes clips: %s',
  async ([sort, first, next]) => {
    const { bridge, limitClips, storeClip } = await highlightsBed();
    for (const [index, id] of 'abcdef'.split('').entries())
      await storeClip(id, { index, dateAt: index, score: -index }, 200_000);
    const page = (index: number | null) => bridge.getAllHighlightsData(index, 3, null, null, null, sort);
    const shown = await page(null);
    expect(idsOf(shown)).toBe(first);
    await limitClips(0.9);
    // By rating, abc was read and cdef is left. The last clip read, c, now stands at position 0,
    // so the page goes on with def; the old pointer 2 used unchanged would skip d and e.
    expect(idsOf(await page(shown.pointer))).toBe(next);
  },
);

test('a list that is being scrolled goes on where it was when a match brings new clips', async () => {
  const { bridge, manager, storeClip } = await highlightsBed();
  for (const [index, id] of 'abcd'.split('').entries()) await storeClip(id, { index, dateAt: index });
  const shown = await bridge.getAllHighlightsData(null, 2);
  expect(idsOf(shown)).toBe('dc');
  await storeClip('new', { matchId: 7, dateAt: 9 });
  manager.clearCache();
  // The new clip has pushed c from position 1 to 2. The old pointer 1 used unchanged would show c
  // twice, and the place must be found although the cache was cleared.
  expect(idsOf(await bridge.getAllHighlightsData(shown.pointer, 2))).toBe('ba');
});

test('a clip that the player deletes leaves the list, and one that he puts back returns', async () => {
  const { bridge, storeClip } = await highlightsBed();
  const [{ video }] = [await storeClip('a'), await storeClip('b', { index: 1 })];
  const listed = async () => idsOf(await bridge.getAllHighlightsData(null, 9));
  expect(await listed()).toBe('ab');
  // Only the file moves: the record stays in the database and the test does not clear the cache,
  // so each listing has to notice the change by itself.
  renameSync(video, `${video}.away`);
  expect(await listed()).toBe('b');
  renameSync(`${video}.away`, video);
  expect(await listed()).toBe('ab');
});

test('an address serves a range of its clip, and nothing but clips', async () => {
  const { db, folders, userData, storeClip } = await highlightsBed();
  await storeClip('abc');
  rmSync((await storeClip('deleted', { index: 1 })).video);
  mkdirSync(join(userData, 'private'));
  writeFileSync(join(userData, 'private/x1.mp4'), 'secret');
  // An index is a number by type; the cast stores a string of path steps that lead out of the clip
  // folder. The address of y must answer 404 and not with the text written above.
  await db.addHighlightData(highlightRecord('y', { index: '/../../../private/x' as never }));
  const handler = clipSchemeHandler(db, folders);
  const get = (path: string) =>
    handler(new Request(`app://lol/${path}`, { headers: { range: 'bytes=1-4' } }));

  // The range includes both its ends, so bytes 1 to 4 of the clip are the four letters 'bcab'. A
  // match part that only begins with digits and a closing slash are both accepted.
  for (const path of ['video/123/abc', 'video/123junk/abc/']) {
    const response = await get(path);
    expect([response.status, response.headers.get('content-type'), await response.text()]).toEqual([
      206,
      'video/mp4',
      'bcab',
    ]);
  }
  for (const path of [
    'video/123',
    'other/123/abc',
    'video/123/abc/more',
    'video/x/abc',
    'video/123/deleted',
    'video/123/y',
  ]) {
    const response = await get(path);
    expect([path, response.status, await response.text()]).toEqual([path, 404, 'Not found']);
  }
});

// Windows lets each call that goes there wait, and four of them hold up all files of the app.
test('of a network drive that is away, the app asks only whether it is there', async () => {
  const { bridge, db, files, folders, userData, storeClip } = await highlightsBed();
  await storeClip('a');
  const drive = join(userData, 'highlights');
  const asked = new Set<string>();
  for (const name of ['stat', 'readdir', 'realpath'] as const) {
    // Taken before the spy replaces it, so that paths outside the drive reach the real function
    // and not the spy again.
    const call = fs[name] as (path: string, ...options: unknown[]) => Promise<unknown>;
    spyOnNode(fs, name).mockImplementation((async (path: string, ...options: unknown[]) => {
      if (!path.startsWith(drive)) return call(path, ...options);
      asked.add(path);
      throw new Error('away');
    }) as never);
  }
  const answers = await Promise.all([
    bridge.getAllHighlightsData(null, 9),
    files.synchronize(),
    clipSchemeHandler(db, folders)(new Request('app://lol/thumbnail/123/a')),
  ]);
  expect(answers).toMatchObject([{ list: [] }, undefined, { status: 404 }]);
  // A question about anything below the folder would add a second entry. Repeated questions about
  // the folder itself do not show, since a set keeps one of each.
  expect([...asked]).toEqual([drive]);
});
