import type { Cdn } from '../cdn/cdn';
import { AUGMENTS } from './data-set/augments';
import { CHAMPIONS } from './data-set/champions';
import { ITEMS } from './data-set/items';
import { RUNES } from './data-set/runes';
import { SPELLS } from './data-set/spells';

/** Tells the CDN how the records of the data set look, under the names that pages ask for. */
export function describeLolLooks(cdn: Cdn): void {
  for (const champion of CHAMPIONS) {
    cdn.describe('face', champion.slug, champion);
    for (const ability of champion.abilities) cdn.describe('ability', ability.slug, ability);
  }
  for (const spell of SPELLS) cdn.describe('ability', spell.slug, spell);
  for (const item of ITEMS) cdn.describe('item', item.riotId, item);
  for (const augment of AUGMENTS) cdn.describe('augment', augment.riotId, augment);
  for (const rune of RUNES) for (const name of [rune.riotId, rune.slug]) cdn.describe('rune', name, rune);
}
