/*
 * Tests how the enemy, the advice and the shown champion are chosen, on one made-up match in which
 * the player is MID against Birch. The match mixes upper and lower case slugs, and advice for the
 * roles played with advice for others, so that the rows of the tables end in different fallbacks.
 */
import type { GeneralMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { expect, test } from 'vitest';
import { findPlayingAgainst, findShownChampion } from './playing-against';

const champions = Object.fromEntries(
  ['ash', 'birch', 'cedar', 'dill'].map((slug) => [slug, { slug, name: slug }]),
);
const tip = (enemyChampionSlug: string, rolename: string, enemyRolename: string) => ({
  enemyChampionSlug,
  rolename,
  enemyRolename,
  advices: [`tip on ${enemyChampionSlug}`],
});
const general = (championSlug: string, rolename: string) => ({
  championSlug,
  rolename,
  advices: [`${championSlug} as ${rolename}`],
});
/**
 * Only the tip on Birch fits both roles. Ash is played TOP, not MID, and the tip on dill is for a
 * player on TOP. As no general advice names dill either, dill is no option.
 */
const match = {
  currentPlayerRole: 'MID',
  currentPlayerRoleOpponent: { champion: { slug: 'Birch' } },
  enemyTeamRoleByChampionSlugMap: { ash: 'TOP', Birch: 'MID', cedar: 'ADC', dill: 'JUNGLE' },
  matchupTipsByEnemyChampionAndRole: [
    tip('ash', 'MID', 'MID'),
    tip('Birch', 'MID', 'MID'),
    tip('dill', 'TOP', 'JUNGLE'),
  ],
  winLaneAdvicesByEnemyChampionAndRole: [
    general('ash', 'MID'),
    general('ash', 'TOP'),
    general('birch', 'MID'),
    general('unknown', 'MID'),
    general('cedar', 'SUPPORT'),
  ],
} as unknown as GeneralMatchData;

test.for([
  ['nobody: the lane opponent, whose tip beats the general advice', undefined, 'tip on Birch'],
  ['an enemy whose tip is for another role: the advice for the role played', 'ash', 'ash as TOP'],
  ['an enemy with advice for another role only', 'cedar', 'cedar as SUPPORT'],
  ['an enemy without advice for this player: the lane opponent', 'dill', 'tip on Birch'],
])('wanted is %s', ([, wanted, advice]) => {
  const found = findPlayingAgainst(match, champions, wanted);
  expect(found?.advices).toEqual([advice]);
  // The options do not depend on who is wanted. Birch, named in both sources and in two spellings,
  // is listed once, and the slug missing from the dictionary is left out.
  expect(found?.options.map(({ slug }) => slug)).toEqual(['birch', 'ash', 'cedar']);
});

// Unlike above, dill is accepted here: being in the dictionary is enough, advice is not needed.
test.for([
  ['dill', 'dill'],
  ['brand-new', 'birch'],
  [undefined, 'birch'],
])('with %s selected, %s is shown', ([selected, shown]) => {
  expect(findShownChampion(match, champions, selected)?.slug).toBe(shown);
});

test('a new lane opponent, of whom nothing is known, hides nobody else', () => {
  const { birch: _birch, ...known } = champions;
  const enemiesSummonersMatchInfo = [{ champion: { slug: 'Birch' } }, { champion: { slug: 'Cedar' } }];
  const withTeam = { ...match, enemiesSummonersMatchInfo } as unknown as GeneralMatchData;
  // Birch fails the lookup and the player's own champion is not set, so the first known one of the
  // team is taken. In the next check the player's own Ash comes before the team.
  expect(findShownChampion(withTeam, known, undefined)?.slug).toBe('cedar');
  expect(findShownChampion({ ...withTeam, currentPlayerChampionSlug: 'Ash' }, known, undefined)?.slug).toBe(
    'ash',
  );
});

test('without any advice there is nothing to choose', () => {
  expect(findPlayingAgainst({ enemyTeamRoleByChampionSlugMap: {} }, champions, 'ash')).toBeNull();
});
