/** 1 when `a` is the newer version, -1 when `b` is, else 0. A release is newer than its prereleases. */
export function compareSemver(a: string, b: string): number {
  // Both versions are split once here, and the prerelease parts matter only if all three numbers
  // are equal.
  const left = parse(a);
  const right = parse(b);
  for (let index = 0; index < 3; index++) {
    // A part that is missing or isn't a number counts as 0, so `1.2` equals `1.2.0`.
    const order = compare(left.numbers[index] || 0, right.numbers[index] || 0);
    if (order !== 0) return order;
  }
  if (left.prerelease.length === 0 || right.prerelease.length === 0) {
    // The arguments are swapped because an empty list must win: `1.0.0` against `1.0.0-beta.1`
    // gives compare(2, 0), so 1. Two releases give compare(0, 0), so 0.
    return compare(right.prerelease.length, left.prerelease.length);
  }
  return comparePrereleases(left.prerelease, right.prerelease);
}

function parse(version: string): { numbers: number[]; prerelease: string[] } {
  const [main = '', prerelease] = version.split('-');
  return {
    numbers: main.split('.').map((part) => Number.parseInt(part, 10)),
    prerelease: prerelease ? prerelease.split('.') : [],
  };
}

function comparePrereleases(a: string[], b: string[]): number {
  for (const [index, left] of a.entries()) {
    const right = b[index];
    // What both have in common was equal, so the longer list wins below: `rc.1` is newer than
    // `rc`.
    if (right === undefined) break;
    const order = compareIdentifiers(left, right);
    if (order !== 0) return order;
  }
  return compare(a.length, b.length);
}

function compareIdentifiers(a: string, b: string): number {
  const aIsNumber = /^\d+$/.test(a);
  const bIsNumber = /^\d+$/.test(b);
  // A number ranks below a word: `1.0.0-1` is older than `1.0.0-beta`.
  if (aIsNumber !== bIsNumber) return aIsNumber ? -1 : 1;
  // As numbers, 10 comes after 9; as text it would come before.
  return aIsNumber ? compare(Number(a), Number(b)) : compare(a, b);
}

function compare<Value extends number | string>(a: Value, b: Value): number {
  if (a === b) return 0;
  return a > b ? 1 : -1;
}
