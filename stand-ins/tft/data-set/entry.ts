import type { Look } from '../../art/looks';

/** What every record of the set has. */
export interface Entry extends Look {
  slug: string;
  name: string;
}

export const slugOf = (name: string) =>
  name
    .toLowerCase()
    .replaceAll(/[^a-z\d ]/g, '')
    .replaceAll(' ', '-');

export const entry = (name: string, glyph: string, hue: number): Entry => ({
  slug: slugOf(name),
  name,
  glyph,
  hue,
});

/** The game's own name of a record: `TFT_Item_YewBow` for the prefix `TFT_Item` and the slug `yew-bow`. */
export function apiName(prefix: string, slug: string): string {
  return `${prefix}_${slug.replaceAll(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())}`;
}

/** A look-up that throws, so that a slip in the set or a test shows at once. */
export function finderOf<Record extends { slug: string }>(records: readonly Record[]) {
  return (slug: string): Record => {
    const found = records.find((record) => record.slug === slug);
    if (!found) throw new Error(`no "${slug}" in TFT's data set`);
    return found;
  };
}
