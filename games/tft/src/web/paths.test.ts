/*
 * Checks the web app's paths as whole strings, then their dependence on two pieces of shared
 * state, the default set and the language. The default set is normally left out of a path, while
 * another set is named in it.
 */
import { setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import { expect, onTestFinished, test } from 'vitest';
import { genTeamCompsListPath } from '../format/paths';
import { DEFAULT_GAME_SET, mutateDefaultGameSet } from '../types/game-set';
import * as paths from './paths';

// Null query values vanish, and with none left the question mark goes too; the live companion
// keeps it for an empty record. A champion's slug is lowercased, a guide's id is not. The wizard
// names even the default set and escapes its state, whose slash would otherwise split the path. A
// profile without a tag loses the name as well.
test.each([
  ['/tft', () => paths.genTftRootPath()],
  ['/tft/team-comps', () => genTeamCompsListPath(DEFAULT_GAME_SET)],
  ['/tft/set1/team-comps', () => paths.generateCompositionsPath('set1')],
  [
    '/tft/set1/team-comps-tier-list?b=X',
    () => paths.generateCompositionsPath('set1', 'team-comps-tier-list', { a: null, b: 'X' }),
  ],
  ['/tft/items', () => paths.genItemsPath()],
  ['/tft/synergies/origins', () => paths.genSynergiesPath()],
  ['/tft/set1/augments?tier=hero', () => paths.getHextechAugmentsPath('set1', 'hero')],
  ['/tft/champions', () => paths.genChampionsListPath(null, { cost: null })],
  ['/tft/set1/tier-list/traits?rank=GOLD', () => paths.genTierListTraitsPath('set1', { rank: 'GOLD' })],
  ['/tft/champions/ysolde', () => paths.genTftChampionPath(null, 'Ysolde')],
  ['/tft/comps-guide/Moon-1A', () => paths.genCompGuidePagePath('Moon-1A')],
  [
    `/tft/${DEFAULT_GAME_SET}/new-comps-guide-wizard/aB%2F%2B%3D`,
    () => paths.generateNewCompositionGuideWizardPath(undefined, { state: 'aB/+=' }),
  ],
  ['/tft/summoner/euw/alpha-euw1/overview', () => paths.genProfilePath('EUW', 'Alpha', 'EUW1')],
  ['/tft/summoner/euw/overview', () => paths.genProfilePath('EUW', 'Alpha', null)],
  ['/tft/live-companion?', () => paths.genLiveCompanionPagePath({})],
  ['/tft/live-companion', () => paths.genLiveCompanionPagePath()],
])('%s', (path, build) => {
  expect(build()).toBe(path);
});

test('a path follows the default set and the language of the moment', () => {
  const before = DEFAULT_GAME_SET;
  // Registered before the changes, so that the shared state is restored even when an expectation
  // fails.
  onTestFinished(() => {
    mutateDefaultGameSet(before);
    setLang(DEFAULT_LANGUAGE);
  });
  // The imported `DEFAULT_GAME_SET` is a live binding, which is why its old value had to be saved
  // above. From here on "set1" is left out of paths.
  mutateDefaultGameSet('set1');
  setLang('de_de');
  expect(genTeamCompsListPath('set1')).toBe('/de_de/tft/team-comps');
  expect(genTeamCompsListPath('set2')).toBe('/de_de/tft/set2/team-comps');
});
