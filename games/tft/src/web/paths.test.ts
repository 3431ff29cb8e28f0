import { setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import { expect, onTestFinished, test } from 'vitest';
import { genTeamCompsListPath } from '../format/paths';
import { mutateDefaultGameSet } from '../types/game-set';
import * as paths from './paths';

test.each([
  ['/tft', () => paths.genTftRootPath()],
  ['/tft/team-comps', () => genTeamCompsListPath('set18')],
  ['/tft/set19/team-comps', () => paths.generateCompositionsPath('set19')],
  [
    '/tft/set19/team-comps-tier-list?b=X',
    () => paths.generateCompositionsPath('set19', 'team-comps-tier-list', { a: null, b: 'X' }),
  ],
  ['/tft/items', () => paths.genItemsPath()],
  ['/tft/synergies/origins', () => paths.genSynergiesPath()],
  ['/tft/set19/augments?tier=hero', () => paths.getHextechAugmentsPath('set19', 'hero')],
  ['/tft/champions', () => paths.genChampionsListPath(null, { cost: null })],
  ['/tft/set17/tier-list/traits?rank=GOLD', () => paths.genTierListTraitsPath('set17', { rank: 'GOLD' })],
  ['/tft/champions/ysolde', () => paths.genTftChampionPath(null, 'Ysolde')],
  ['/tft/comps-guide/Moon-1A', () => paths.genCompGuidePagePath('Moon-1A')],
  [
    '/tft/set18/new-comps-guide-wizard/aB%2F%2B%3D',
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
  onTestFinished(() => {
    mutateDefaultGameSet('set18');
    setLang(DEFAULT_LANGUAGE);
  });
  mutateDefaultGameSet('set19');
  setLang('de_de');
  expect(genTeamCompsListPath('set19')).toBe('/de_de/tft/team-comps');
  expect(genTeamCompsListPath('set18')).toBe('/de_de/tft/set18/team-comps');
});
