/*
 * Checks how raw builds become list options, and the rules for augment rounds, recommended builds,
 * histories and rates. Most cases start from `backendBuild()`, whose default items and counts
 * yield the expected names and percentages, so a change to that fixture moves them. Checks with
 * `toMatchObject` leave the fields they don't name unchecked.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { expect, test } from 'vitest';
import type { LolChampionBuildAugmentRarity } from '../../api/dynamic/enums.generated';
import { sparse } from '../content.fixture';
import { formatAugments } from './arena-augments';
import { connectChampionArenaBuildsOptions, connectChampionBuildsOptions } from './build-options';
import { calcPickRate, connectChampionBuildStats } from './build-stats';
import { filterAndSortRecommendedBuilds, getBuildMinGameCountThreshold } from './build-types';
import { backendBuild, itemList, ITEMS } from './builds.fixture';

/**
 * Id 99 is left out, so an offer of it has nothing to connect to. The rarity filter reads the
 * offer's `rarity`, not the one given here.
 */
const AUGMENTS = dictByKey(
  [1, 2, 3, 4].map((id) => ({ id, name: `Augment ${id}`, description: '', rarity: 'gold' })),
  'id',
);
const offer = (id: number, pickRate: number | null, rarity: LolChampionBuildAugmentRarity = 'Gold') => ({
  id,
  pickRate,
  rarity,
});

test('an option shows no item twice', () => {
  // Item 3 opens both lists, so it is shown once and the boots are null. `coreOnly` has no first
  // core list, which leaves its boots in place.
  const same = backendBuild({ items: [itemList('FirstCore', [3]), itemList('Core', [3, 2])] });
  const coreOnly = backendBuild({ items: [itemList('Core', [2])] });
  expect(connectChampionBuildsOptions([backendBuild(), same, coreOnly], {}, ITEMS, null)).toMatchObject([
    { mythicItem: { name: 'Staff' }, bootsItem: { name: 'Boots' }, winRate: 55, runesPath: null },
    { mythicItem: { name: 'Staff' }, bootsItem: null },
    { mythicItem: null, bootsItem: { name: 'Boots' } },
  ]);
});

test('an Arena option is known by its prismatic item and its pick rate', () => {
  // The augments are null because the default build offers none: the dictionary is given, so only
  // missing or empty options can lead to that.
  expect(connectChampionArenaBuildsOptions([backendBuild()], {}, 'All', ITEMS, AUGMENTS)).toMatchObject([
    {
      type: 'ALTERNATIVE',
      prismaticItem: { riotId: 4, name: 'Prism' },
      pickRate: 2.5,
      winRate: 2.5,
      augments: null,
    },
  ]);
});

test('augment rounds keep their places and their three most picked', () => {
  // In round 2, 99 is unknown and the null rate counts as 0, so 3, 4, 1 and 2 are ranked and the
  // last is cut. The second entry has no offers and its round 5 vanishes, while round 8 stays with
  // an empty list because the filter removed its only offer. Positions 3 and 4 both mean round 11,
  // but the null one is skipped.
  const rounds = [
    { augments: [offer(1, 10), offer(2, null), offer(3, 30), offer(99, 90), offer(4, 20)] },
    { augments: [] },
    { augments: [offer(1, 5, 'Silver')] },
    null,
    { augments: [offer(2, 1)] },
  ];
  const idsByRound = formatAugments(rounds, AUGMENTS, 'Gold')?.map(({ round, list }) => [
    round,
    list.map(({ id }) => id),
  ]);
  expect(idsByRound).toEqual([
    ['2', [3, 4, 1]],
    ['8', []],
    ['11', [2]],
  ]);
});

test('recommended builds go by type, then by the lower win rate, each id once', () => {
  const builds = [
    { id: 1, type: 'OPTIONAL', winRate: 55 },
    { id: 2, type: 'MATCHUP_SPECIFIC' },
    { id: 2, type: 'MOST_POPULAR' },
    { id: 3, type: 'OPTIONAL', winRate: 50 },
    { id: 1, type: 'MOST_POPULAR' },
  ];
  // Id 1 stays as the OPTIONAL build that comes first, not as its later MOST_POPULAR twin. Id 2
  // stays as MOST_POPULAR, not MATCHUP_SPECIFIC. Among the OPTIONAL ones, 50 goes before 55.
  expect(filterAndSortRecommendedBuilds(builds)).toEqual([builds[2], builds[3], builds[0]]);
});

test('a history leaves out the patches without a figure', () => {
  const winRateHistory = [
    { x: '16.1', value: 0 },
    { x: '16.2', value: 51 },
  ];
  // The strict check also fails on a key that is present but undefined, so the null history has to
  // be gone altogether.
  expect(
    connectChampionBuildStats(sparse({ tier: 'S', winRateHistory, banRateHistory: null })),
  ).toStrictEqual({ tier: 'S', winRateHistory: [winRateHistory[1]] });
});

// Each row holds the arguments, then the result: 5 of 200 is 2.5 percent, and a 0 on either side
// gives null.
cases(calcPickRate, [[0, 100], null], [[5, 0], null], [[5, 200], 2.5]);
cases(getBuildMinGameCountThreshold, [['PRO_PLAYERS'], 20], [['PBE build'], 100], [['OFF_META'], 500]);
