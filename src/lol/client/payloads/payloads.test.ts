/*
 * Tests the payload readers from the outside: raw data goes through validateAndNormalizeEvent, so
 * schema, defaults and normalizer are checked together. The read helper unwraps the data, and null
 * stands for a refused event. Base records hold a small valid payload, and the cases spread their
 * changes over them. Some cases check the log as well, since fallbacks and refusals must show
 * there.
 */
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test } from 'vitest';
import { getLogger, LolLoggingCategory } from '../../logging';
import { validateAndNormalizeEvent } from './lcu-event';

async function read(uri: LcuUri, data: unknown): Promise<unknown> {
  const event = await validateAndNormalizeEvent({ uri, data }, getLogger(LolLoggingCategory.LcuRdtService));
  // Keeps null as null, so that a refused event can be told from one with data.
  return event && event.data;
}

describe('champion select', () => {
  const member = {
    cellId: 0,
    championId: 7,
    championPickIntent: 0,
    spell1Id: 4,
    spell2Id: 14,
    summonerId: 9,
  };
  // Leaves out isAllyAction and isInProgress, so the expected results show the schema's default of
  // false for both.
  const ban = { actorCellId: 0, championId: 3, completed: true, type: 'ban' };
  // The spread is shallow: a changed key replaces the whole value. Passing a timer drops the
  // PLANNING phase set here, and passing undefined leaves the session without a timer.
  const readSession = (changes: object) =>
    read(LcuUri.CHAMP_SELECT_SESSION, {
      actions: [],
      myTeam: [],
      theirTeam: [],
      timer: { phase: 'PLANNING' },
      ...changes,
    });

  test('turns are flattened, positions upper-cased, and all else is dropped', async () => {
    const flags = { isAllyAction: false, isInProgress: false };
    // The puuid, the action's id and the phase outside the timer are strays that must not come
    // through. The phase expected is PLANNING, from the timer.
    const session = await readSession({
      actions: [[ban, { ...ban, actorCellId: 1 }], [{ ...ban, type: 'pick', isAllyAction: true, id: 10 }]],
      myTeam: [{ ...member, assignedPosition: 'utility', puuid: 'p' }],
      theirTeam: [{ ...member, assignedPosition: '' }, member],
      phase: 'BAN_PICK',
    });
    // The strict comparison also fails on a key that is present but undefined, so it proves that a
    // missing bench, game id or end time adds no key.
    expect(session).toStrictEqual({
      actions: [
        { ...ban, ...flags },
        { ...ban, ...flags, actorCellId: 1 },
        { ...ban, ...flags, type: 'pick', isAllyAction: true },
      ],
      myTeam: [{ ...member, assignedPosition: 'UTILITY' }],
      theirTeam: [
        { ...member, assignedPosition: null },
        { ...member, assignedPosition: null },
      ],
      phase: 'PLANNING',
    });
  });

  test('the bench is its ids, and a bot has no spells', async () => {
    // JSON.parse has no exact number for 18446744073709551615, the unsigned form of -1, and rounds
    // it to 2 ** 64.
    const bot = { ...member, spell1Id: 2 ** 64, spell2Id: 2 ** 64 };
    expect(await readSession({ benchChampions: [{ championId: 5 }], myTeam: [bot] })).toMatchObject({
      benchChampions: [5],
      myTeam: [{ spell1Id: 0, spell2Id: 0 }],
    });
  });

  test('the teams count whatever words the client has gained', async () => {
    // The words swap, river and SWAPPING are in none of the app's enums. Each costs only its own
    // value: the ban in the same turn and both members must survive.
    const session = await readSession({
      actions: [[{ ...ban, type: 'swap' }, ban]],
      myTeam: [{ ...member, assignedPosition: 'river' }],
      theirTeam: [{ ...member, assignedPosition: null }],
      timer: { phase: 'SWAPPING' },
    });
    expect(session).toMatchObject({
      actions: [{ type: 'ban' }],
      myTeam: [{ championId: 7, assignedPosition: null }],
      theirTeam: [{ championId: 7, assignedPosition: null }],
      phase: 'BAN_PICK',
    });
  });

  test('whatever else the client drops or leaves empty, the session counts', async () => {
    // Three kinds of gap in one member: spell2Id is absent, spell1Id is null and
    // championPickIntent is an empty text. All three must come out as 0.
    const { spell2Id: _, ...bare } = { ...member, spell1Id: null, championPickIntent: '' };
    const session = await readSession({
      actions: [[{ actorCellId: 0, championId: 3, type: 'ban' }]],
      myTeam: [bare],
      timer: undefined,
      benchChampions: null,
    });
    // The null bench leaves no key, and the missing timer ends in the BAN_PICK fallback.
    expect(session).toStrictEqual({
      actions: [{ ...ban, completed: false, isAllyAction: false, isInProgress: false }],
      myTeam: [{ ...member, spell1Id: 0, spell2Id: 0, assignedPosition: null }],
      theirTeam: [],
      phase: 'BAN_PICK',
    });
  });

  // The first case lacks the inner list that makes a turn. The second has a required number sent
  // as text, which is refused and not converted.
  test.each([{ actions: [ban] }, { myTeam: [{ ...member, championId: '7' }] }])(
    'a session with %j is dropped whole',
    async (changes) => {
      expect(await readSession(changes)).toBeNull();
      expect(loggedText()).toContain('[ERROR]');
    },
  );
});

describe('flow session', () => {
  const readSession = (gameData: object, phase = 'Lobby') =>
    read(LcuUri.FLOW_SESSION, {
      phase,
      gameData: {
        gameId: 1,
        playerChampionSelections: [],
        teamOne: [],
        teamTwo: [],
        queue: { id: -1, gameMode: '' },
        ...gameData,
      },
    }) as Promise<{ gameData: Record<string, unknown> } | null>;

  // Each row pairs the id, type and mode sent with the id, type, mode and fallback flag expected.
  // The rows with 700 and 720 show the id winning over the type sent, and those with 77 show what
  // becomes of an id the app does not know, depending on its mode.
  test.each([
    [
      [420, 'RANKED_SOLO_5x5', 'CLASSIC'],
      [420, 'RANKED_SOLO_5X5', 'CLASSIC', false],
    ],
    [
      [-1, '', ''],
      [-1, 'PRACTICE_GAME', '', false],
    ],
    [
      [3100, 'NONE', 'CLASSIC'],
      [3100, 'PRACTICE_GAME', 'CLASSIC', false],
    ],
    [
      [700, 'NEW', 'CLASSIC'],
      [700, 'CLASH', 'CLASSIC', false],
    ],
    [
      [720, 'NEW', 'ARAM'],
      [720, 'ARAM_CLASH', 'ARAM', false],
    ],
    [
      [700, 'NORMAL', 'NEW'],
      [400, 'NORMAL', 'CLASSIC', true],
    ],
    [
      [420, 'NORMAL', undefined],
      [420, 'NORMAL', 'CLASSIC', false],
    ],
    [
      [77, 'none', 'ARAM'],
      [77, 'NORMAL', 'ARAM', false],
    ],
    [
      [420, 'NEW', 'CLASSIC'],
      [420, 'NORMAL', 'CLASSIC', false],
    ],
    [
      [77, 'RANKED_SOLO_5x5', 'CLASSIC'],
      [400, 'NORMAL', 'CLASSIC', true],
    ],
    [
      [3140, 'NEW', 'PRACTICETOOL'],
      [3140, 'PRACTICE_GAME', 'PRACTICETOOL', false],
    ],
    [
      [3270, 'NEW', 'KIWI'],
      [3270, 'KIWI', 'KIWI', false],
    ],
    [
      [4310, 'NEW', 'JADE'],
      [4310, 'JADE', 'JADE', false],
    ],
    [
      [77, 'NEW', 'TFT'],
      [1090, 'NORMAL_TFT', 'TFT', true],
    ],
  ])('the queue %j is read as %j', async (sent, [id, type, gameMode, unknownQueueSetToDefault]) => {
    const session = await readSession({ queue: { id: sent[0], type: sent[1], gameMode: sent[2] } });
    expect(session?.gameData.queue).toEqual({ id, type, gameMode, unknownQueueSetToDefault });
    // Checked in both directions: a queue that keeps its own id must not log a fallback either.
    expect(loggedText().includes('as fallback')).toBe(unknownQueueSetToDefault);
  });

  test('a player has only the members that the client gave', async () => {
    const session = await readSession({
      teamOne: [{ summonerId: 9, championId: 7, summonerName: '', selectedPosition: 'TOP', puuid: 'p' }],
      teamTwo: ['NONE', null, '', 'FILL'].map((selectedPosition) => ({ selectedPosition })),
    });
    // The empty name is kept as gameName, because only undefined counts as missing there; puuid is
    // dropped.
    expect(session?.gameData.teamOne).toStrictEqual([
      { summonerId: 9, championId: 7, gameName: '', selectedPosition: 'TOP' },
    ]);
    // None of the four values is a position of the app, so each player ends with no key at all,
    // not with one set to undefined.
    expect(session?.gameData.teamTwo).toStrictEqual([{}, {}, {}, {}]);
  });

  // The phase must match to the letter: "lobby" is refused where "Lobby" passes.
  test('an unknown phase drops the session', async () => {
    expect(await readSession({}, 'lobby')).toBeNull();
  });
});

// The rows follow the order of the attempts: the whole text, its second part between dots, a
// platform id, then the separate region. In "a.b.na" the second part is "b", so the "na" at the
// end is not found.
test.each([
  ['euw', 'r', 'EUW'],
  ['staging.na.lol', 'r', 'NA'],
  ['me1', 'r', 'ME'],
  ['', 'SG2', 'SG'],
  ['a.b.na', 'r', undefined],
  ['', 'TENCENT', undefined],
])('the web region "%s" with the region "%s" gives %s', async (webRegion, region, expected) => {
  const locale = await read(LcuUri.REGION_LOCALE, { webRegion, region, locale: 'en_GB' });
  // The locale is sent but not expected back, as the result holds only the two region fields.
  expect(locale).toEqual(expected ? { webRegion: expected, region } : null);
});

test('the current summoner needs both halves of the Riot ID, but no icon', async () => {
  const summoner = { gameName: '', tagLine: 'EUW', summonerId: 9 };
  // An empty game name is accepted, since only null and undefined count as missing. toEqual
  // ignores the undefined icon, account and level in the result.
  expect(await read(LcuUri.CURRENT_SUMMONER, summoner)).toEqual(summoner);
  // The missing icon is logged although the summoner is still returned.
  expect(loggedText()).toContain('profileIconId not found');
  expect(await read(LcuUri.CURRENT_SUMMONER, { ...summoner, tagLine: null })).toBeNull();
});

test('quick-play slots are found by the number of their queue', async () => {
  const slots = [
    { championId: 1, positionPreference: 'UNSELECTED', skinId: 3 },
    { championId: 2, positionPreference: 'TOP' },
  ];
  // The key is written as a number on both sides, but in the object sent it is really the text
  // "480"; the Map must hold the number. The first slot keeps its skinId.
  expect(await read(LcuUri.SWIFTPLAY_SETTINGS_UPDATE, { data: { slotsByQueueId: { 480: slots } } })).toEqual({
    data: { slotsByQueueId: new Map([[480, [{ ...slots[0], positionPreference: 'NONE' }, slots[1]]]]) },
  });
});
