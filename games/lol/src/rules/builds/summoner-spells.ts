/*
 * Decides whether a summoner spell's record is complete enough to use, and puts a player's spells
 * in the order in which they are shown. The type guards build on each other, the stricter one also
 * asking for statistics. The ordering first applies the general swap and then corrects it for
 * Flash.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { hPosition } from '@corvantile/corv-shared/common/types/position';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { SummonerSpellCommonFragment } from '../../api/static/operations.generated';
import { hasRiotIdAndName, type With } from '../content';

export type CommonSummonerSpell = With<SummonerSpellCommonFragment, 'riotId' | 'slug' | 'name'>;

export const FLASH_SPELL_SLUG = 'SummonerFlash';

/**
 * The slots are indexes into a list of two spells.
 */
const SLOT_OF_POSITION = createDict({ [hPosition.LEFT]: 0, [hPosition.RIGHT]: 1 });

export function isCommonSummonerSpell<Spell extends SummonerSpellCommonFragment>(
  spell: Nullable<Spell>,
): spell is Spell & CommonSummonerSpell {
  return hasRiotIdAndName(spell) && Boolean(spell.slug);
}

export function isSummonerSpell<Spell extends SummonerSpellCommonFragment & { stats?: unknown }>(
  spell: Nullable<Spell>,
): spell is With<Spell & CommonSummonerSpell, 'stats'> {
  return isCommonSummonerSpell(spell) && isDef(spell.stats);
}

/** Players press Flash by reflex, so the side that they chose for it wins over the swap. */
export function pickSpellsOrder<Spell extends { slug?: Nullable<string> }>(
  spells: readonly Spell[],
  isSwapSpells?: Nullable<boolean>,
  flashSpellPosition?: Nullable<hPosition>,
): Spell[] {
  // Both branches make a copy, so the `reverse()` below can work in place without changing the
  // caller's list.
  const ordered = isSwapSpells ? spells.toReversed() : [...spells];
  const flashSlot = ordered.findIndex(({ slug }) => slug === FLASH_SPELL_SLUG);
  const wantedSlot = SLOT_OF_POSITION[flashSpellPosition ?? ''];
  // Slot 0 is valid, hence `isDef` and not a test for truth. With Ignite, Flash and the position
  // LEFT, Flash is in slot 1 but wanted in 0, so the two are reversed. Without Flash or a chosen
  // position, the order from the swap stands.
  return flashSlot >= 0 && isDef(wantedSlot) && flashSlot !== wantedSlot ? ordered.reverse() : ordered;
}
