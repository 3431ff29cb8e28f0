/*
 * Checks the display labels and the normalizing of regions and ranks, including values without a
 * label or a match.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import { addLanguage } from '@corvantile/corv-shared/common/i18n/translations';
import { expect, onTestFinished, test } from 'vitest';
import { formatPlayerRank, formatQueueType, formatRolename, formatRoleStats } from './labels';
import { normalizeRegion, normalizeSummonerRank } from './normalization';

// An empty label comes back as it is, while a missing queue gives undefined.
cases(
  formatQueueType,
  [['BLIND_PICK'], 'Normal Blind'],
  [['OTHER', true], 'Unknown'],
  [['SCOUTING_GROUNDS'], ''],
  [[null], undefined],
);
cases(formatPlayerRank, [['grandmaster', true], 'GM'], [['emerald'], 'Emerald']);
cases(formatRoleStats, [['UNKNOWN'], 'Role stats']);
// Only the letter case is mended: EUW1 is not reduced to EUW.
cases(normalizeRegion, [['euw'], 'EUW'], [['EUW1'], null], [[undefined], null]);
cases(normalizeSummonerRank, [['GOLD'], 'gold'], [['SCOUTING_GROUNDS'], null]);

test('a label is in the language of the moment', () => {
  // The language is shared by the whole module, so it is put back even when an expectation below
  // fails.
  onTestFinished(() => setLang(DEFAULT_LANGUAGE));
  addLanguage('de_de', { Jungle: 'Dschungel' });
  expect(formatRolename('JUNGLE')).toBe('Jungle');
  setLang('de_de');
  expect(formatRolename('JUNGLE')).toBe('Dschungel');
});
