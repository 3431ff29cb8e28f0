/*
 * Turns the purchase log and the rune numbers of one player into labelled entries for display. The
 * two exported functions are independent: one labels purchases with their time, the other splits
 * perks into runes and shards by id and joins the runes with their variables. A missing build
 * order or rune list gives null, which callers can tell from an empty list.
 */
import { formatMinutes } from '@corvantile/corv-shared/common/format/duration';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { PerkFragment } from '../../api/static/operations.generated';
import type { Dict } from '../../rules/content';

/** Runes that report a time: minutes in the first variable, seconds in the others. */
const TIMING_PERKS_IDS = [8008, 8233, 8232, 8304, 9104, 9105, 9103, 8410];

type Perk = Pick<PerkFragment, 'name' | 'matchResultStatsLabels'>;

/** What a rune did in a match. */
interface PerkVariables extends Partial<Record<'var1' | 'var2' | 'var3', Nullable<number | string>>> {
  id: number;
}

/** What was bought when. `timestamp` is in milliseconds. */
export function connectItemPath(
  buildOrder: Nullable<readonly { timestamp: number; items?: Nullable<readonly number[]> }[]>,
) {
  // An entry without `items` is dropped, but one with an empty list keeps its label.
  return (
    buildOrder?.flatMap(({ timestamp, items }) =>
      items ? [{ label: formatMinutes(timestamp), items: items.map(String) }] : [],
    ) ?? null
  );
}

/** A player's runes, each with what it did, and the stat shards. */
export function connectPerksToVars(
  perks: Nullable<{ IDs: Nullable<readonly number[]> }>,
  vars: Nullable<readonly PerkVariables[]>,
  perksByRiotId: Nullable<Dict<Perk>>,
) {
  if (!perks?.IDs || !perksByRiotId) return null;
  // Keeps the order of `IDs` and drops ids that have no entry in the dictionary.
  const known = perks.IDs.flatMap((id) => (perksByRiotId[id] ? [{ id, perk: perksByRiotId[id] }] : []));
  // If `vars` repeats an id, the last entry counts. A rune without an entry keeps its title and
  // gets no attributes.
  return {
    runes: known
      .filter(({ id }) => !isShard(id))
      .map(({ id, perk }) => ({
        id,
        title: perk.name,
        attributes: mapRuneAttrs(perk, vars?.findLast((own) => own.id === id) ?? { id }),
      })),
    shards: known
      .filter(({ id, perk }) => isShard(id) && perk.name)
      .map(({ id, perk }) => ({ id, title: perk.name })),
  };
}

function isShard(id: number): boolean {
  // Both ends belong to the range: 5020 is a shard, 5021 a rune.
  return id >= 5000 && id <= 5020;
}

function mapRuneAttrs({ matchResultStatsLabels: labels }: Perk, { id, var1, var2, var3 }: PerkVariables) {
  // Variables 12 and 5 give `12:5`, without padding. A zero or missing first variable gives no
  // attribute at all.
  if (TIMING_PERKS_IDS.includes(id))
    return var1 ? [{ description: labels?.[0], value: `${var1}${var2 ? `:${var2}` : ''}${var3 || ''}` }] : [];
  // Values and labels pair up by position, so skipping a zero in `var1` still leaves `var2` with
  // the second label.
  return [var1, var2, var3].flatMap((value, index) =>
    value && labels?.[index] ? [{ description: labels[index], value: String(value) }] : [],
  );
}
