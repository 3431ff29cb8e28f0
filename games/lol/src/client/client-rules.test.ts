/*
 * Checks the rules that turn the game client's raw queues, positions, phases, players and names
 * into the app's own terms, mostly as tables of inputs and expected results. The team tests follow
 * a match: members are first built by the champion select mapper, then handed as the earlier team
 * to the live mapper, which matches them to the running game's players. Every test builds its own
 * data, so none depends on the order in which they run.
 */
import { expect, test, vi } from 'vitest';
import { isPhaseChanged } from './flow-phases';
import type { LcuTeamMember } from './lcu-state';
import { mapLiveDataPlayersToSummonerInfo, normalizeChampionName } from './live-players';
import { getServedQueueId, mapQueueIdToQueueType } from './queues';
import { seatInTeam } from './roles';
import { getPlayerTeam, mapTeamOnChampSelectPhase, mapTeamOnLivePhase } from './teams';

// The last column counts warnings. Ids 460 and 9999 still get a type but warn once, while -1 in
// CLASSIC becomes OTHER silently.
test.each([
  [420, 'CLASSIC', 'RANKED_SOLO', 0],
  [0, 'ARAM', 'ARAM', 0],
  [720, 'ARAM', 'ARAM', 0],
  [-1, 'CLASSIC', 'OTHER', 0],
  [-1, 'KIWI', 'ARAM_MAYHEM', 0],
  [1840, 'STRAWBERRY', 'NORMAL_DRAFT', 0],
  [460, 'CLASSIC', 'NORMAL_DRAFT', 1],
  [3140, 'PRACTICETOOL', 'OTHER', 0],
  [3270, 'KIWI', 'ARAM_MAYHEM', 0],
  [1710, 'CHERRY', 'ARENA', 0],
  [1740, 'CHERRY', 'ARENA', 0],
  [3230, 'ARAM', 'ARAM', 0],
  [9999, 'TFT', 'NORMAL_TFT', 1],
])('queue %i in mode %s is %s', (id, mode, type, warnings) => {
  const warn = vi.fn();
  expect(mapQueueIdToQueueType(id, mode, { warn })).toBe(type);
  expect(warn).toHaveBeenCalledTimes(warnings);
});

// Variants fold into one served id, 1740 into 1700 and 2410 into 2400, but 1750 stays itself. For
// -1 the mode decides: CHERRY gives 1700, CLASSIC keeps -1, and the four modes of the last row
// give null.
test.each([
  [[420, 'CLASSIC'], 420],
  [[-1, 'CLASSIC'], -1],
  [[-1, 'CHERRY'], 1700],
  [[1740, 'CHERRY'], 1700],
  [[1750, 'CHERRY'], 1750],
  [[2410, 'KIWI'], 2400],
  [[900, 'URF'], 900],
  [[9999, 'CLASSIC'], null],
  ...['TFT', 'JADE', 'KIWI_JADE', 'STRAWBERRY'].map((mode) => [[-1, mode], null] as const),
] as const)('queue %j is served as %j', ([id, gameMode], served) => {
  expect(getServedQueueId({ id, gameMode })).toBe(served);
});

// Places count from 0, so place 4 is SUPPORT. In NORMAL_BLIND the place wins even over a reported
// TOP.
test.each([
  ['NORMAL_BLIND', 'TOP', 4, 'SUPPORT', true],
  ['RANKED_SOLO', 'UTILITY', 0, 'SUPPORT', undefined],
  ['RANKED_SOLO', 'NONE', 2, 'MID', true],
  ['RANKED_SOLO', 'LANE', 0, 'ADC', undefined],
  ['ARAM_MAYHEM', 'TOP', 0, 'UNKNOWN', undefined],
  [null, 'TOP', 0, 'UNKNOWN', undefined],
  ['OTHER', null, 6, 'UNKNOWN', undefined],
] as const)('in %s, position %s at place %i plays %s', (queueType, position, index, role, isRoleOfPlace) => {
  // `toEqual` treats an undefined property as absent, so these rows pass whether the flag is left
  // out or undefined.
  expect(seatInTeam(queueType, position, index)).toEqual({ role, isRoleOfPlace });
});

// `None` to `None` is no change although anything may follow `None`, because equal phases are
// ruled out before the map is read.
test.each([
  [undefined, 'InProgress', true],
  ['None', 'EndOfGame', true],
  ['None', 'None', false],
  ['ReadyCheck', 'ChampSelect', true],
  ['EndOfGame', 'PreEndOfGame', false],
  ['InProgress', 'Lobby', false],
] as const)('from %s to %s is a change: %s', (from, to, isChange) => {
  expect(isPhaseChanged(from, to)).toBe(isChange);
});

test('the user is looked for in the teams only once the name is known', () => {
  const [one, two] = [[{ summonerId: 1 }], [{ summonerId: 2 }]];
  expect(getPlayerTeam(one, two, { riotId: 'Me#EUW', summonerId: 2 })).toEqual({ allies: two, enemies: one });
  // Id 2 sits in the second team, yet without a name the first team counts as the allies.
  expect(getPlayerTeam(one, two, { riotId: '', summonerId: 2 }).allies).toBe(one);
});

/**
 * With no assigned position, the role follows from `index`: 0 is TOP, 1 JUNGLE, 2 MID.
 */
const seated = (championId: number, summonerId: number, index: number, spell1Id = 0): LcuTeamMember =>
  mapTeamOnChampSelectPhase(
    'RANKED_SOLO',
    { assignedPosition: null, championId, championPickIntent: 0, summonerId, spell1Id, spell2Id: 0 },
    index,
  );

test('a running game finds each player of champion select once, by id or else by champion', () => {
  const earlier = [
    seated(7, 0, 0),
    seated(7, 0, 1),
    { ...seated(9, 55, 2, 4), gameName: 'Me', riotId: 'Me#EUW' },
  ];
  // Player 55 matches by id despite another champion, and keeps champion 9 and the name. Players
  // 56 and 57 take the two hidden members with champion 7 in turn; 58 finds none left and gets the
  // role of place 3.
  const players = [
    { summonerId: 55, championId: 8, gameName: '' },
    { summonerId: 56, championId: 7, gameCustomization: { perks: '{"perkIds":[1]}' } },
    { summonerId: 57, championId: 7, gameCustomization: { perks: '{"perkIds":' } },
    { summonerId: 58, championId: 7 },
    {},
  ];
  const team = mapTeamOnLivePhase(
    players,
    earlier,
    [{ championId: 7, spell1Id: 6, spell2Id: 0 }],
    'RANKED_SOLO',
  );
  expect(team).toMatchObject([
    { role: 'MID', gameName: 'Me', riotId: 'Me#EUW', selectedChampion: 9, spells: [4], championLocked: true },
    { role: 'TOP', summonerId: 56, spells: [6, 0], perks: { perkIds: [1] } },
    { role: 'JUNGLE', summonerId: 57 },
    { role: 'ADC', summonerId: 58, selectedChampion: 7 },
    { role: 'SUPPORT', summonerId: 0, selectedChampion: -1, spells: [] },
  ]);
  // Broken JSON must leave no `perks` key, which `toMatchObject` alone would not notice.
  expect(team[2]).not.toHaveProperty('perks');
});

test.each([
  ['game_character_displayname_MissFortune', 'missfortune'],
  ['Character_Aatrox_Name', 'aatrox'],
  ['Character', 'unknown'],
])('the champion %s has the slug %s', (raw, slug) => {
  expect(normalizeChampionName(raw)).toBe(slug);
});

test('spells and runes are read from a live player, and count as none when they are null or an error', () => {
  const player = { riotId: 'A#B', team: 'ORDER', isBot: false, rawChampionName: '' };
  const none = { spells: [], perks: { perkIds: [], perkStyle: 0, perkSubStyle: 0 } };
  const summonerSpells = {
    one: { rawDisplayName: 'GeneratedTip_SummonerSpell_S12_SummonerTeleportUpgrade_DisplayName' },
    two: { rawDisplayName: 'GeneratedTip_SummonerSpell_SummonerSmiteAvatarOffensive_DisplayName' },
    three: { rawDisplayName: 'Odd' },
  };
  const runes = { keystone: { id: 8010 }, primaryRuneTree: { id: 8000 }, secondaryRuneTree: { id: 8400 } };
  // `toMatchObject` still compares array lengths, so `spells: []` really demands an empty list.
  expect(
    mapLiveDataPlayersToSummonerInfo([
      { ...player, summonerSpells, runes },
      { ...player, summonerSpells: null, runes: null },
      { ...player, summonerSpells: { error: 'no' }, runes: { error: 'no' } },
    ]),
  ).toMatchObject([
    {
      spells: ['SummonerTeleport', 'SummonerSmite', 'Odd'],
      perks: { perkIds: [8010, 8000, 8400], perkStyle: 8000, perkSubStyle: 8400 },
    },
    none,
    none,
  ]);
});
