import { expect, test } from 'vitest';

/** One test for each row: a function's arguments, and the result that it must give. */
export function cases<Args extends unknown[]>(
  subject: (...args: Args) => unknown,
  ...rows: [NoInfer<Args>, unknown][]
): void {
  for (const [args, result] of rows) {
    test(`${subject.name}(${JSON.stringify(args).slice(1, -1)})`, () => {
      expect(subject(...args)).toEqual(result);
    });
  }
}
