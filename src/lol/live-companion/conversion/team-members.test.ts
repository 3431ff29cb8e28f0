/*
 * Checks `processTeamMembers` by feeding it one client state after another and looking at which
 * earlier record each member continues, what is reported as changed, and what the records hold
 * afterwards. The `team` helper keeps the state between calls, so the first merge in a test
 * usually sets the scene and the second is the one examined.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { ChampionDataFragment } from '@corvantile/game-lol/api/static/operations.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcTeamKind } from '@corvantile/game-lol/types/game-flow';
import { expect, test } from 'vitest';
import { hidden } from '../live-companion.fixture';
import { type LcPlayerChangeFlags, processTeamMembers } from './team-members';

/**
 * Two entries are frozen, so writing into the shared content would throw instead of passing
 * unnoticed. The last one sits under the key "null" and has no id, so it can be found only by its
 * slug.
 */
const CHAMPIONS = {
  1: { riotId: 1, slug: 'ulla', name: 'Ulla' } as ChampionDataFragment,
  2: { riotId: 2, slug: 'birk', name: 'Birk' } as ChampionDataFragment,
  3: Object.freeze({ riotId: 3, slug: 'Cato', name: null, title: 'the Third' } as ChampionDataFragment),
  null: Object.freeze({ riotId: null, slug: 'Dora', name: 'Dora' } as ChampionDataFragment),
};

/**
 * Every call of `team` starts from a fresh copy of the initial state; tests and table rows share
 * nothing but the content.
 */
function team(queueType: GameQueueType = 'RANKED_SOLO', kind: LcTeamKind = 'ally') {
  const state = { ...deepCopy(INITIAL_LC_STATE), queueType };
  return (...client: LcuTeamMember[]) => {
    const changes: LcPlayerChangeFlags[] = [];
    const members = processTeamMembers(state, kind, client, CHAMPIONS, (_, __, flags) => changes.push(flags));
    // Storing the result is what makes the next call a merge onto these members rather than a
    // first conversion.
    state[kind === 'ally' ? 'alliesTeam' : 'enemiesTeam'] = members;
    return { members, changes };
  };
}

const [A, B] = [{ riotId: 'A#1' }, { riotId: 'B#1' }];

// The numbers give, for each member of the second state, the index of the record it continues. The
// first state is A at TOP (0) and B at MID with champion 1 (1). In the first row A is now at MID
// and B at TOP, and [1, 0] says that the records stayed with the roles. In Clash the same swap
// gives [0, 1], as they follow the names. A -1 means a new record.
test.for<[string, GameQueueType, LcuTeamMember[], number[]]>([
  ['its role on the Rift', 'RANKED_SOLO', [hidden('MID', A), hidden('TOP', B)], [1, 0]],
  ['its player elsewhere', 'CLASH', [hidden('MID', A), hidden('TOP', B)], [0, 1]],
  ['its player when the role is taken', 'RANKED_SOLO', [hidden('MID', B), hidden('MID', A)], [1, 0]],
  ['its champion without a name', 'ARAM', [hidden('UNKNOWN', { selectedChampionSlug: 'ULLA' })], [1]],
  ['its champion in Clash', 'CLASH', [hidden('MID', { selectedChampion: 1 }), hidden('TOP')], [1, 0]],
  ['one member only', 'RANKED_SOLO', [hidden('MID'), hidden('MID')], [1, -1]],
])('a record stays with %s', ([, queue, next, places]) => {
  const merge = team(queue);
  const { members } = merge(hidden('TOP', A), hidden('MID', { ...B, selectedChampion: 1 }));
  // `indexOf` compares identity, so this passes only if the old record objects are reused, not
  // copied.
  expect(merge(...next).members.map((member) => members.indexOf(member))).toEqual(places);
});

// 'load' expects new data to be fetched as well as the state published, 'publish' only the latter,
// and 'nothing' that no change is reported at all.
test.for<[string, Partial<LcuTeamMember>, 'load' | 'publish' | 'nothing']>([
  ['the same', {}, 'nothing'],
  ['a hover taken back', { pickingChampion: 0 }, 'load'],
  ['another name', B, 'load'],
  ['no name', { riotId: undefined }, 'nothing'],
  ['the id -1', { summonerId: -1 }, 'nothing'],
  ['one spell', { spells: [7] }, 'nothing'],
  ['spells in another order', { spells: [14, 4] }, 'publish'],
  ['empty runes', { perks: { perkIds: [], perkStyle: 1, perkSubStyle: 2 } }, 'nothing'],
  ['runes', { perks: { perkIds: [1], perkStyle: 1, perkSubStyle: 2 } }, 'publish'],
  ['a lock', { championLocked: true }, 'publish'],
])('the client reports %s', ([, change, outcome]) => {
  const merge = team();
  const member = hidden('MID', { ...A, summonerId: 5, spells: [4, 14], pickingChampion: 1 });
  merge(member);
  // For 'nothing' the list must be empty: a callback with both flags false would fail too.
  const expected =
    outcome === 'nothing' ? [] : [{ shouldUpdateState: true, shouldLoadData: outcome === 'load' }];
  expect(merge({ ...member, ...change }).changes).toMatchObject(expected);
});

test('of several players on one champion, each keeps a record', () => {
  const merge = team('ARENA');
  const pick = { selectedChampion: 1 };
  // Only the first has a name; the other two are alike in everything. If two of them shared a
  // record, the named and the nameless would get mixed up.
  const players = [{ ...pick, ...A }, pick, pick].map((fields) => hidden('UNKNOWN', fields));
  merge(...players);
  expect(merge(...players).changes).toEqual([]);
});

test('a name goes with its player when they trade positions with a hidden one', () => {
  const merge = team();
  merge(hidden('TOP'), hidden('MID', A));
  // A missing name alone is no change, as the table above shows. Here A has turned up at TOP, so
  // the record at MID must give the name up.
  const { members } = merge(hidden('MID'), hidden('TOP', A));
  expect(members.map(({ summoner }) => summoner?.riotId)).toEqual([undefined, A.riotId]);
});

test('what was loaded goes with its champion and with its player', () => {
  const merge = team();
  // The record is updated in place, so this one reference shows the outcome of every later merge.
  const [member] = merge(hidden('MID', { ...A, pickingChampion: 1 })).members;
  // Plays the part of the loaders, which write their results into the record between two client
  // states.
  const loaded = () => {
    member!.champion = { ...member!.champion!, dynamicData: { aramStats: { winRate: 51 } } };
    member!.summoner!.player = { badges: [], championStats: null, queuesStats: [] };
  };
  loaded();
  // Same player, other champion: the champion's data goes, while the player's stays except for the
  // badges, which are cleared to null.
  merge(hidden('MID', { ...A, pickingChampion: 2 }));
  expect(member).toMatchObject({
    champion: { slug: 'birk' },
    summoner: { player: { badges: null, queuesStats: [] } },
  });
  expect(member?.champion).not.toHaveProperty('dynamicData');
  loaded();
  // Same champion, other player: now everything loaded for the player goes.
  merge(hidden('MID', { ...B, pickingChampion: 2 }));
  expect(member?.summoner).not.toHaveProperty('player');
});

test('the running game says who is a bot, and names a champion whom the content lacks', () => {
  const merge = team();
  const pick = { selectedChampion: 1 };
  merge(hidden('TOP', pick), hidden('MID', { ...pick, isBot: false }));
  // Id 9 is not in `CHAMPIONS`, so the slug can come only from the client.
  const stranger = { selectedChampion: 9, selectedChampionSlug: 'newt', selectedChampionName: 'Newt' };
  const { members } = merge(
    hidden('TOP', { ...pick, isBot: false, riotId: '' }),
    hidden('MID', { ...stranger, ...A, isBot: true }),
  );
  expect(members).toMatchObject([
    { summoner: { isBot: false, gameName: null } },
    { summoner: { isBot: true, riotId: A.riotId }, champion: { id: 9, slug: 'newt' } },
  ]);
  // The first merge took this ally for a bot and gave it a made-up Riot ID. Once the game says
  // otherwise, that ID must be gone, not merely empty.
  expect(members[0]?.summoner).not.toHaveProperty('riotId');
});

test('the running game fills the gaps in the record of a champion', () => {
  const played = ['cato', 'dora'].map((slug, index) =>
    hidden('TOP', { selectedChampion: 3 + index, selectedChampionSlug: slug, selectedChampionName: 'Told' }),
  );
  // Only gaps are filled: the first record lacks a name and gets 'Told', the second keeps its own
  // name and gets the id 4. The content's spelling of the slug wins over the lower case sent by
  // the client.
  expect(team()(...played).members.map(({ champion }) => champion)).toEqual([
    { id: 3, slug: 'Cato', staticData: { riotId: 3, slug: 'Cato', name: 'Told', title: 'the Third' } },
    { id: 4, slug: 'Dora', staticData: { riotId: 4, slug: 'Dora', name: 'Dora' } },
  ]);
});

test('an ally without an id is a bot, named after its champion; an enemy is only hidden', () => {
  const member = hidden('TOP', { selectedChampion: 1 });
  expect(team()(member).members[0]?.summoner).toMatchObject({
    isBot: true,
    riotId: 'Ulla bot',
    summonerId: 1,
  });
  // The same input on the other side: a missing id proves nothing about an enemy, so he gets no
  // name and is not called a bot.
  expect(team('RANKED_SOLO', 'enemy')(member).members[0]?.summoner).toMatchObject({
    isBot: false,
    gameName: null,
  });
});
