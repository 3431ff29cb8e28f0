type Fields = Record<string, unknown>;
type Condition = (record: Fields) => boolean;

interface ListArguments {
  filter?: string | null;
  top?: number | null;
  skip?: number | null;
}

const DEFAULT_PAGE_SIZE = 20;

/** A record as the content store gives it, in a list or behind a reference. */
export const contentItem = <Data>(flatData: Data) => ({ flatData });

/** The resolver of a content store's root field. It heeds `filter`, `top` and `skip`, and refuses a filter that it cannot read. */
export function contents(records: () => readonly object[]) {
  return ({ filter, top, skip }: ListArguments) => {
    const conditions = filter ? parseFilter(filter) : [];
    return records()
      .map((record, index) => ({
        ...contentItem(record),
        id: `content-${index}`,
        lastModified: '2026-01-05T09:00:00Z',
      }))
      .filter(({ flatData }) => conditions.every((holds) => holds(flatData as Fields)))
      .slice(skip ?? 0)
      .slice(0, top ?? DEFAULT_PAGE_SIZE);
  };
}

/** As much of OData as the app writes: `data/field/iv eq 'text'`, also with `ne`, `true`, `false` and `null`, joined by `and`. */
function parseFilter(filter: string): Condition[] {
  const condition = /data\/(\w+)\/iv (eq|ne) (?:'((?:[^']|'')*)'|(true|false|null))(?: and (?=.)|$)/gy;
  const found = [...filter.matchAll(condition)];
  if (found.map(([text]) => text).join('') !== filter) throw new Error(`cannot read the filter ${filter}`);
  return found.map(([, field = '', operator, text, word]) => {
    const wanted = text?.replaceAll("''", "'") ?? word;
    return (record) =>
      [record[field] ?? null].flat().some((value) => String(value) === wanted) === (operator === 'eq');
  });
}
