/*
 * Pins how client queue names translate for the backend, and the start gold, with 0 for a queue
 * not listed.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { getStartGold, validateQueue } from './queues';

cases(
  validateQueue,
  [['NEXUSBLITZ'], 'NEXUS_BLITZ'],
  [['CLASH'], 'RANKED_SOLO'],
  [['ARURF'], 'NORMAL_DRAFT'],
  [['ARAM'], 'ARAM'],
  [['ARAM_MAYHEM'], null],
  [[undefined], null],
);
cases(getStartGold, [['ARAM_MAYHEM'], 1400], [['SWIFTPLAY'], 1400], [['RANKED_SOLO'], 500], [['ARENA'], 0]);
