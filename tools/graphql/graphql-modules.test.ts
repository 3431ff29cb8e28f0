/*
 * Compares freshly generated texts with the files on disk, without writing.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { graphqlModules } from './graphql-modules';

test('the generated modules match the schema and the operations (else: npm run graphql)', async () => {
  const modules = await graphqlModules();

  // With no modules, the loop would pass without checking anything.
  expect(modules.size).toBeGreaterThan(0);
  for (const [path, text] of modules) expect(readFileSync(path, 'utf8'), path).toBe(text);
});
