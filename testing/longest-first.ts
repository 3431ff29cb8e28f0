import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Minutes each, which nothing in their files tells. Begun last, they would keep everybody waiting. */
const LONGEST = ['evening.e2e.ts', 'offline.e2e.ts'];

export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    const isLong = ({ moduleId }: TestSpecification) => LONGEST.some((name) => moduleId.endsWith(name));
    return [...sorted.filter(isLong), ...sorted.filter((file) => !isLong(file))];
  }
}
