export function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}

/** The least value that this many percent of the values do not exceed. */
export function percentile(values: readonly number[], percent: number): number {
  return values.toSorted((a, b) => a - b)[Math.ceil((values.length * percent) / 100) - 1] ?? NaN;
}

/** Takes turns, so that whatever else the machine does hits all alike, and gives the median of each. */
export async function medians<Name extends string>(
  rounds: number,
  measures: Record<Name, () => Promise<number>>,
): Promise<Record<Name, number>> {
  const entries = Object.entries<() => Promise<number>>(measures).map(([name, measure]) => ({
    name,
    measure,
    values: [] as number[],
  }));
  for (let round = 0; round < rounds; round++)
    for (const { measure, values } of entries) values.push(await measure());
  return Object.fromEntries(entries.map(({ name, values }) => [name, median(values)])) as Record<
    Name,
    number
  >;
}

const rounded = (value: number) => Number(value.toPrecision(3));

/** A figure beside the cheapest way to do the same. */
export function printRatio(
  what: string,
  unit: string,
  ours: number,
  floor: { name: string; value: number; aim?: number },
): void {
  const aim = floor.aim ? ` (aim: ${floor.aim})` : '';
  console.log(
    `  ${what}: ${rounded(ours)} ${unit}; ${floor.name}: ${rounded(floor.value)} ${unit}; ratio ${(ours / floor.value).toFixed(2)}${aim}`,
  );
}

export function printFigure(what: string, unit: string, value: number, aim?: string): void {
  console.log(`  ${what}: ${rounded(value)} ${unit}${aim ? ` (aim: ${aim})` : ''}`);
}
