/**
 * The content store's filter for the entries whose `field` equals `value`.
 * Quotes are doubled, so that no value can end the text and add conditions of its own.
 */
export function fieldEquals(field: string, value: string | number): string {
  return `data/${field}/iv eq '${String(value).replaceAll("'", "''")}'`;
}

export function genChampionMayhemAugmentsFilter(championSlug: string): string {
  return fieldEquals('championSlug', championSlug);
}
