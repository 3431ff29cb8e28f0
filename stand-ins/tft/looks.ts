/*
 * Registers the data set's records with the CDN, each under a kind and a slug, so that a picture
 * can be drawn from its record.
 */
import type { Cdn } from '../cdn/cdn';
import { ANOMALIES, AUGMENTS, POWER_UPS } from './data-set/augments';
import { CHAMPIONS } from './data-set/champions';
import { ITEMS } from './data-set/items';
import { SUMMONED_UNIT, SYNERGIES } from './data-set/synergies';

/** Tells the CDN how the records of the data set look. */
export function describeTftLooks(cdn: Cdn): void {
  for (const unit of [...CHAMPIONS, SUMMONED_UNIT]) cdn.describe('face', unit.slug, unit);
  // Champions without an ability are skipped.
  for (const { ability } of CHAMPIONS) if (ability) cdn.describe('ability', ability.slug, ability);
  for (const synergy of SYNERGIES) cdn.describe('synergy', synergy.slug, synergy);
  for (const item of ITEMS) cdn.describe('item', item.slug, item);
  // Augments are registered twice: here by `imageSlug`, and below by their own slug, together with
  // anomalies and power-ups.
  for (const augment of AUGMENTS) cdn.describe('augment', augment.imageSlug, augment);
  for (const bonus of [...AUGMENTS, ...ANOMALIES, ...POWER_UPS]) cdn.describe('augment', bonus.slug, bonus);
}
