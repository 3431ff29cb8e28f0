/*
 * Feeds small hand-made records to the mapping and option functions and compares the whole result,
 * order included. `matchup` and `laneAdvice` fill in the fields that stay the same, so each call
 * shows only the field that decides its case.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect, test } from 'vitest';
import type { Rolename } from '../../api/dynamic/enums.generated';
import {
  getPlayingAgainstChampionOptions,
  getPlayingAgainstRolenameOptions,
  mapSpecificMatchupAdvices,
  mapWinLaneAdvicesByRoleAndChampion,
} from './matchup-advice';

const matchup = (matchupTips: string, role = 'MID') => ({
  playerChampion: 'ahri',
  role,
  enemyChampion: 'zed',
  enemyRole: 'MID',
  matchupTips,
});
const laneAdvice = (roles: string[] | null, text: string | null) => ({
  championSlug: 'zed',
  roles,
  advices: [{ text }],
});

test('tips are parted at tabs, or else at line breaks', () => {
  const advices = mapSpecificMatchupAdvices([
    matchup('a\nb\tc'),
    matchup('a\nb\n'),
    matchup(''),
    matchup('a', 'mid'),
  ]);
  // The first text has a tab, so its line break stays inside 'a\nb'. The second has none, and its
  // final line break leaves an empty last tip. Empty tips and the lower-case role 'mid' give no
  // entry.
  expect(advices.map((entry) => entry.advices)).toEqual([
    ['a\nb', 'c'],
    ['a', 'b', ''],
  ]);
});

test('lane advice without a role holds for all, and advice for one role reaches no other', () => {
  const records = [
    laneAdvice(null, 'ward'),
    laneAdvice(['MID'], 'dodge'),
    laneAdvice(['bot'], 'no role'),
    laneAdvice(['TOP'], null),
  ];
  // The record without roles comes first and opens an entry for all five, which fixes the order
  // here. 'bot' is filtered out and doesn't widen to every role.
  expect(
    mapWinLaneAdvicesByRoleAndChampion(records).map(({ rolename, advices }) => [rolename, ...advices]),
  ).toEqual([
    ['TOP', 'ward'],
    ['MID', 'ward', 'dodge'],
    ['JUNGLE', 'ward'],
    ['ADC', 'ward'],
    ['SUPPORT', 'ward'],
  ]);
});

cases(
  getPlayingAgainstChampionOptions,
  [
    [[{ enemyChampionSlug: 'zed' }], [{ championSlug: 'lux' }, { championSlug: 'zed' }]],
    ['zed', 'lux'],
  ],
  [[[], null], null],
);

test('the roles with specific advice are offered first', () => {
  const roles = (...names: Rolename[]) => names.map((rolename) => ({ rolename }));
  expect(getPlayingAgainstRolenameOptions(roles('MID', 'UNKNOWN', 'TOP'), roles('JUNGLE', 'TOP'))).toEqual([
    'TOP',
    'MID',
    'JUNGLE',
  ]);
});
