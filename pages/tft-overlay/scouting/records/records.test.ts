/*
 * Runs the scouting formatters against one small invented set and compares what a card, the lobby
 * list and a past match would show. The builders fill in whatever a case does not care about, so
 * each case names just the values that it varies. Slugs such as 'gone' are absent from the set on
 * purpose, to exercise the lookups that find nothing.
 */
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import { expect, test } from 'vitest';
import { getLobbyArchetypes, type Profile } from './archetypes';
import { formatCompetitors } from './competitors';
import { formatCompetitorsMatchHistories } from './matches';

/**
 * The record is spread last, so its own name beats the slug: 'pip' is named "pip", but 'ulla' is
 * named "Ulla".
 */
const bySlug = (...records: { slug: string; [field: string]: unknown }[]) =>
  Object.fromEntries(records.map((record) => [record.slug, { name: record.slug, ...record }]));
/**
 * Thresholds come out as 2 for bronze, 4 for silver and 6 for gold.
 */
const bonuses = ['bronze', 'silver', 'gold'].map((color, step) => ({
  color,
  needed: 2 + step * 2,
  effect: color,
}));
/**
 * The two placeholders differ in spacing and letter case, and both have to be filled in.
 */
const badge = (slug: string, type: string, priority?: number) => ({
  slug,
  title: slug,
  type,
  priority,
  description: '{{ participant_name }} {{CHAMPION_NAME}}',
});

/**
 * The cast lets the set hold only the dictionaries that these tests reach. The past matches below
 * carry no augments, so no dictionary of augments is needed.
 */
const SET = {
  connectedChampionsDict: bySlug({ slug: 'pip', cost: 1 }, { slug: 'ulla', name: 'Ulla', cost: 3 }),
  connectedSynergiesDict: bySlug(
    ...['a', 'b', 'c', 'd', 'e'].map((slug) => ({ slug, description: slug, bonuses })),
  ),
  gameItemsDict: bySlug({ slug: 'bow' }),
  badgesDict: bySlug(
    badge('hot', 'POSITIVE', 2),
    badge('hotter', 'positive', 1),
    badge('unranked', 'positive'),
    badge('cold', 'negative', 5),
    badge('calm', 'neutral', 0),
    badge('rare', 'special', 0),
  ),
} as unknown as TftStaticData;

/**
 * The id doubles as the first synergy's slug, which is how `names` tells archetypes apart.
 * `second` makes one of them unknown to the set.
 */
const archetype = (id: string, games = 1, second = 'a') => ({
  id,
  games,
  formation: {
    synergies: [id, second].map((slug) => ({ slug, style: 'GOLD' })),
    units: [{ slug: 'pip' }, { slug: 'ulla' }],
  },
});

const info = { gameName: 'Newt', tagLine: 'EU', profileIcon: 7, region: 'EUW' };
const playing = (...items: object[]) => ({ info, stats: { archetypes: { items } } }) as Profile;
/**
 * Spread after `info`, a profile may bring its own `info` and replace the default whole. The last
 * argument is the player against whom "own" is decided.
 */
const format = (profile: object) =>
  formatCompetitors([{ info, ...profile } as Profile], SET, { riotId: 'Newt#EU', region: 'EUW' })![0];
const names = (list?: { synergies: { slug: string }[] }[] | null) =>
  list?.map(({ synergies }) => synergies[0]?.slug);

// The region counts as well as the Riot ID: Newt#EU in NA is somebody else. An icon of 0 or an
// empty tag line leaves no flag to read, which is neither true nor false.
test.for([
  [{ profileIcon: 0 }, undefined],
  [{ tagLine: '' }, undefined],
  [{}, true],
  [{ region: 'NA' }, false],
])('a profile with %j is the own one: %s', ([change, isMyProfile]) => {
  expect(format({ info: { ...info, ...(change as object) } })?.isMyProfile).toBe(isMyProfile);
});

// One decimal is kept, and 4.25 goes up. An average of 0 reads as null, while 0 games stays a real
// 0.
test.for([
  [4.25, 4.3],
  [4.24, 4.2],
  [0, null],
])('an average place of %d reads %d', ([averagePlace, avgPlace]) => {
  expect(format({ performance: [{ performance: { averagePlace, games: 0 } }] })?.metrics).toEqual({
    avgPlace,
    games: 0,
  });
});

// In the first row 'hotter' with priority 1 beats 'hot' with 2, and the second place goes to the
// neutral badge and not to another positive one. In the second row the negative badge leads and
// the neutral one falls away, despite its priority of 0. 'constructor' exists on every plain
// object by inheritance, so a lookup that is not limited to own keys would find it.
test.for([
  [
    ['unranked', 'hot', 'hotter', 'calm'],
    ['hotter', 'calm'],
  ],
  [
    ['calm', 'hot', 'cold'],
    ['cold', 'hot'],
  ],
  [['rare', 'constructor'], []],
])('of the badges %j a card shows %j', ([slugs, shown]) => {
  const badges = slugs!.map((slug) => ({ slug, metadata: [{ key: 'CHAMPION_SLUG', value: 'ulla' }] }));
  expect(format({ badges })?.badges.map(({ title, description }) => [title, description])).toEqual(
    shown!.map((title) => [title, 'Newt#EU Ulla']),
  );
});

test('a card leaves out an archetype with an unknown synergy, and the profile takes the next instead', () => {
  // 'c' is the one with the unknown second synergy. Both lists skip it, and the shorter one moves
  // on to 'd' and does not end at 'b'.
  const competitor = format(
    playing(archetype('b'), archetype('c', 1, 'gone'), archetype('d'), archetype('e')),
  );
  expect([names(competitor?.synergies), names(competitor?.archetypes)]).toEqual([
    ['b', 'd'],
    ['b', 'd', 'e'],
  ]);
  // The formation names 'pip' first, yet 'ulla' at cost 3 is expected ahead of 'pip' at cost 1.
  expect(competitor?.archetypes?.[0]?.champions.map(({ slug }) => slug)).toEqual(['ulla', 'pip']);
});

test("the lobby's archetypes go by their players, then by their games", () => {
  const lobby = [
    playing(archetype('b', 2), archetype('c', 40), archetype('d')),
    playing(archetype('e', 9), archetype('d')),
  ];
  // 'd' leads with two players although each has one game of it. 'c' with 40 games and 'e' with 9
  // follow, and 'b' with 2 no longer fits among the three.
  expect(names(getLobbyArchetypes(lobby, SET))).toEqual(['d', 'c', 'e']);
});

test('a past match shows the synergies that it reached, strongest first, and its carries first', () => {
  // 'a' stays below the first threshold of 2, 'b' just meets it, and 'c' with 5 lies between
  // silver and gold. 'gone' has enough units but no entry in the set.
  const traits = Object.entries({ a: 1, b: 2, c: 5, gone: 6 }).map(([slug, numUnits]) => ({
    slug,
    numUnits,
  }));
  // 'pip' is the cheaper champion and must still come first, because it carries an item. The
  // second 'ulla' checks that copies are not merged.
  const units = [{ slug: 'ulla' }, { slug: 'pip', items: ['bow', 'gone'] }, { slug: 'ulla' }];
  const histories = formatCompetitorsMatchHistories(
    [
      { riotId: 'Newt#EU', matchHistoryData: [{ id: 'old', placement: 8 }] },
      { riotId: 'Newt#EU', matchHistoryData: [{ id: 'new', placement: 2, traits, units }] },
    ],
    SET,
  );
  expect(histories.get('Newt#EU')).toMatchObject([
    {
      place: 2,
      synergies: [
        { slug: 'c', color: 'SILVER' },
        { slug: 'b', color: 'BRONZE' },
      ],
      champions: [{ slug: 'pip', carryItems: [{ slug: 'bow' }] }, { slug: 'ulla' }, { slug: 'ulla' }],
    },
  ]);
});
