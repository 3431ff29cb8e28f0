import { globSync, statSync } from 'node:fs';
import { basename, dirname, join, sep } from 'node:path';

const hasTests = (cwd: string, name: string) =>
  globSync(`${name}.{test,browser.test}.{ts,tsx}`, { cwd, exclude: ['**/node_modules'] }).length > 0;

/**
 * For a source file the start of its tests' paths: those of its own name, without any all of its folder, and where that
 * holds none, of the nearest folder above that does.
 */
export function testsOf(path: string): string {
  const isSource = !/\.test\.tsx?$/.test(path) && statSync(path, { throwIfNoEntry: false })?.isFile();
  if (!isSource) return path;
  let folder = dirname(path);
  // The class and the types of a service share its test.
  const [name = ''] = basename(path).split('.');
  if (hasTests(folder, name)) return join(folder, `${name}.`);
  while (!hasTests(folder, '**/*')) folder = dirname(folder);
  return folder + sep;
}
