/*
 * Finds test files that no runner would pick up, by comparing each file's name with the names that
 * are run, and checks that the story paths in the `test` script still match files.
 */
import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { fromRoot, readJson } from './project.ts';

const cwd = fromRoot();
const exclude = ['**/node_modules', 'dist', 'build', 'release'];
/**
 * A `.test.ts` file may have any middle part but `.e2e`, a `.test.tsx` file none of the four
 * listed: `a.windows.test.ts` matches, `a.windows.test.tsx` does not.
 */
const RUN =
  /^e2e\/[^/]+\.e2e\.ts$|(?<!\.e2e)\.test\.ts$|(?<!\.(browser|windows|wine-screen|e2e))\.test\.tsx$/;
const HOLDS_TESTS = /^import \{[^}]*\b(test|it)\b[^}]*\} from '(vitest|node:test)'/m;

test('every file with tests has a name by which it is run: see "Stand-ins and tests" in docs/architecture.md', () => {
  const files = globSync('**/*.{ts,tsx,mts,js,mjs}', { cwd, exclude }).map((file) =>
    file.replaceAll('\\', '/'),
  );
  const isHelper = (file: string) => file.endsWith('.fixture.ts') || file.startsWith('testing/');
  const unnamed = files.filter((file) => !RUN.test(file) && !isHelper(file));
  const neverRun = unnamed.filter((file) => HOLDS_TESTS.test(readFileSync(fromRoot(file), 'utf8')));
  expect(neverRun).toEqual([]);
});

test('the stories that `npm test` names exist', () => {
  const { scripts } = readJson<{ scripts: { test: string } }>(fromRoot('package.json'));
  const named = scripts.test.match(/\be2e\/\S+/g) ?? [];
  // A named story is the start of a path, which the glob completes.
  const missing = named.filter((story) => globSync(`${story}*.e2e.ts`, { cwd }).length === 0);
  expect(named).not.toEqual([]);
  expect(missing).toEqual([]);
});
