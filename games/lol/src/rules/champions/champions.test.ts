/*
 * Checks how a champion's content is completed or dropped, how the champion list is filtered, and
 * how abilities are grouped and labelled. One helper builds a champion that passes, and the tests
 * spoil single fields of it to see whether a part becomes null or the whole champion goes.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect, test } from 'vitest';
import type { ChampionDataFragment, LolChampionAbilityFragment } from '../../api/static/operations.generated';
import { refs, sparse } from '../content.fixture';
import { groupAbilitiesByKey } from './abilities';
import {
  type ChampionListEntry,
  connectCommonChampion,
  connectLcChampion,
  filterChampionsList,
} from './champions';
import { getChampionAbilityLabelAndColor } from './skill-keys';

const ability = (activationKey: string) =>
  sparse<LolChampionAbilityFragment>({ slug: 'orb', name: 'Orb', activationKey });
const HARD = { slug: 'hard', name: 'Hard', color: 'red', level: 3 };

/**
 * The `riotId` of 0 is a valid id, so this champion must still connect. Of its two abilities, the
 * one with an empty key does not count.
 */
const champion = (fields: Partial<ChampionDataFragment> = {}) =>
  sparse<ChampionDataFragment>({
    slug: 'Karma',
    name: 'Karma',
    riotId: 0,
    title: 'the Enlightened One',
    type: refs({ slug: 'mage', name: 'Mage' }),
    abilities: refs(ability(''), ability('Q')),
    difficulty: refs(HARD),
    customDifficulty: [],
    powerSpikes: [{ early: 1, mid: 2, late: 4 }],
    ...fields,
  });

test('a champion gets its records, and keeps its other fields', () => {
  expect(connectLcChampion(champion())).toMatchObject({
    slug: 'karma',
    title: 'the Enlightened One',
    type: { slug: 'mage' },
    abilities: [ability('Q')],
    difficulty: HARD,
    powerSpikes: { early: 'GOOD', mid: 'OK', late: 'POOR' },
  });
  // The common form keeps the slug's case and the raw list of power spikes; lower case and named
  // spikes belong to the companion's form.
  expect(connectCommonChampion(champion())).toMatchObject({ slug: 'Karma', powerSpikes: [{ late: 4 }] });
});

test('incomplete parts are null, and a champion without an ability is dropped', () => {
  // `difficulty` still holds the complete HARD record, yet the result is null, because the
  // incomplete custom one takes its place. A single unknown spike, the 0, makes all of
  // `powerSpikes` null.
  const flawed = champion({
    type: null,
    customDifficulty: refs({ ...HARD, color: null }),
    powerSpikes: [{ early: 1, mid: 0, late: 1 }],
  });
  expect(connectLcChampion(flawed)).toMatchObject({ type: null, difficulty: null, powerSpikes: null });
  expect(connectLcChampion(champion({ abilities: refs(ability('')) }))).toBeNull();
});

test('a champion must meet every criterion that is given', () => {
  const ahri: ChampionListEntry = {
    name: 'Ahri',
    roles: ['MID'],
    type: { slug: 'mage' },
    isInFreeRotation: true,
  };
  const amumu: ChampionListEntry = { name: 'Amumu', roles: ['JUNGLE'], difficulty: { slug: 'easy' } };
  const both = [ahri, amumu];
  // Both names contain an "a" in some case, and the null and empty criteria exclude nobody.
  expect(filterChampionsList(both, 'a', null, '')).toEqual(both);
  expect(filterChampionsList(both, 'A', 'MID', null, 'mage', true)).toEqual([ahri]);
  // Ahri has no difficulty at all, so she fails as soon as one is asked for.
  expect(filterChampionsList(both, null, null, 'easy')).toEqual([amumu]);
  // Amumu alone matches the name and Ahri alone the role, so nobody meets both.
  expect(filterChampionsList(both, 'mu', 'MID')).toEqual([]);
});

test('abilities are grouped in the order in which their keys first occur', () => {
  const groups = groupAbilitiesByKey(['W', 'Q', 'W'].map((activationKey) => ({ activationKey })));
  expect(groups.map(({ activationKey, abilities }) => [activationKey, abilities.length])).toEqual([
    ['W', 2],
    ['Q', 1],
  ]);
});

// The key is matched by its exact case: 'PASSIVE' gets the short label P, while 'Passive' is
// returned as its own label in a different colour.
cases(
  getChampionAbilityLabelAndColor,
  [['PASSIVE'], ['#858cb2', 'P']],
  [['Passive'], ['#8991B6', 'Passive']],
);
