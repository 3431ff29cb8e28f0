/**
 * 1 when `a` is the newer version, -1 when `b` is, else 0. A release ranks above its prereleases.
 * Prereleases go by their number alone, so beta.2 ranks above rc.1.
 */
export function semverCompare(a: string, b: string): -1 | 0 | 1 {
  const [versionA = '', tagA] = a.split('-');
  const [versionB = '', tagB] = b.split('-');
  const byVersion = compareParts(versionA, versionB, [0, 1, 2]);
  if (byVersion !== 0) return byVersion;
  if (tagA && tagB) return compareParts(tagA, tagB, [1]);
  if (tagA) return -1;
  return tagB ? 1 : 0;
}

/** A missing part counts as 0. One without leading digits is NaN, and so equal to any other. */
function compareParts(a: string, b: string, positions: readonly number[]): -1 | 0 | 1 {
  const partsA = a.split('.');
  const partsB = b.split('.');
  for (const position of positions) {
    const difference =
      Number.parseInt(partsA[position] || '0', 10) - Number.parseInt(partsB[position] || '0', 10);
    if (difference > 0) return 1;
    if (difference < 0) return -1;
  }
  return 0;
}
