/*
 * Checks on real files in a temporary folder which path or prefix a source leads to.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join, sep } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { testsOf } from './tests-of.ts';

test('each source file leads to the nearest tests', () => {
  const root = tempFolder();
  const file = (path: string) => join(root, path);
  const sources = ['clips/clip-store.impl.ts', 'clips/dates.ts', 'clips/views/list.tsx', 'clips/native.ts'];
  const tests = ['clips/clip-store.test.ts', 'clips/native.windows.test.ts'];
  for (const path of [...sources, ...tests]) {
    mkdirSync(dirname(file(path)), { recursive: true });
    writeFileSync(file(path), '');
  }
  const clips = file('clips') + sep;

  // `clip-store.impl.ts` is cut at its first dot and so finds `clip-store.test.ts`. `native.ts`
  // gets the folder, since `.windows.test.ts` isn't among the endings looked for, and
  // `views/list.tsx` climbs one level.
  expect(sources.map((source) => testsOf(file(source)))).toEqual([
    `${clips}clip-store.`,
    clips,
    clips,
    clips,
  ]);
  // What is no source file comes back unchanged.
  expect(testsOf(file('clips'))).toBe(file('clips'));
  expect(testsOf(file(tests[0]!))).toBe(file(tests[0]!));
  expect(testsOf('--bail=1')).toBe('--bail=1');
});
