// Makes the modules of the operations and enums anew; with `--check` it only refuses those that no longer match.
import { readFileSync, writeFileSync } from 'node:fs';
import { relative } from 'node:path';
import { PROJECT_ROOT } from '../project.ts';
import { graphqlModules } from './graphql-modules.ts';

try {
  const modules = [...(await graphqlModules())];
  if (process.argv.includes('--check')) {
    const outdated = modules.filter(([path, text]) => readFileSync(path, 'utf8') !== text);
    for (const [path] of outdated)
      console.error(`${relative(PROJECT_ROOT, path)} is outdated: npm run graphql`);
    process.exitCode = outdated.length > 0 ? 1 : 0;
  } else for (const [path, text] of modules) writeFileSync(path, text);
} catch (error) {
  // The message names the file and the line; the stack is the generator's.
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
