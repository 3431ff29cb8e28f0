/*
 * A known slug gets its icon; `constructor`, which plain objects inherit, gets null.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect } from 'vitest';
import { formatCounterTipsIconAndName } from './page-images';

cases(
  formatCounterTipsIconAndName,
  [['power-spikes'], expect.stringContaining('lol-power-spikes')],
  [['constructor'], null],
);
