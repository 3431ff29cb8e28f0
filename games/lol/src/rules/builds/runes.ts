// A rune page has nine perks in a fixed order: a keystone and three runes of the primary path,
// two runes of the secondary path, and three stat shards. The paths are perks too.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Perk } from '../../types/champions';
import { type Dict, hasRiotIdAndName, lookUp } from '../content';

export interface CommonPerk {
  riotId: number;
  name: string;
  slug?: Nullable<string>;
}

export interface RuneEntry<Slug = Nullable<string>> {
  /** The Riot id. */
  ID: string;
  name: string;
  slug: Slug;
}

export interface RunesBuildProps {
  primary: { keystone: RuneEntry; path: RuneEntry; runes: RuneEntry[] };
  secondary: { keystone: null; path: RuneEntry; runes: RuneEntry[] };
  /** The stat shards. */
  perks: RuneEntry<Perk | null>[];
}

/** The backend writes the ids as numbers, the content store as texts. */
export interface BuildPerks {
  IDs?: Nullable<readonly (number | string)[]>;
  style?: Nullable<number | string>;
  subStyle?: Nullable<number | string>;
}

export const PERKS_PER_PAGE = 9;

export const isConnectedCommonPerk = hasRiotIdAndName;

/** Null unless the whole page is known. */
export function convertPerksToRunesBuildProps(
  perks: Nullable<BuildPerks>,
  perkByRiotId: Dict<CommonPerk>,
): RunesBuildProps | null {
  if (!perks?.style || !perks.subStyle) return null;
  const entries = lookUp(perks.IDs, perkByRiotId).map(toRuneEntry);
  const [keystone] = entries;
  const primaryPath = perkByRiotId[perks.style];
  const secondaryPath = perkByRiotId[perks.subStyle];
  if (!keystone || entries.length !== PERKS_PER_PAGE || !primaryPath || !secondaryPath) return null;
  return {
    primary: { keystone, path: toRuneEntry(primaryPath), runes: entries.slice(1, 4) },
    secondary: { keystone: null, path: toRuneEntry(secondaryPath), runes: entries.slice(4, 6) },
    perks: entries.slice(6).map((shard) => ({ ...shard, slug: validateStrEnumValue(Perk, shard.slug) })),
  };
}

function toRuneEntry({ riotId, name, slug }: CommonPerk): RuneEntry {
  return { ID: String(riotId), name, slug };
}
