/** The originals, then round after round of copies until the list has its length. Rounds count from 1. */
export function withCopies<Entry>(
  originals: readonly Entry[],
  length: number,
  copyOf: (original: Entry, round: number) => Entry,
): Entry[] {
  return Array.from({ length }, (_, index) => {
    const original = originals[index % originals.length]!;
    const round = Math.floor(index / originals.length);
    return round === 0 ? original : copyOf(original, round);
  });
}
