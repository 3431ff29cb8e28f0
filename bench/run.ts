import { spawnSync } from 'node:child_process';
import { globSync } from 'node:fs';
import { basename, join } from 'node:path';
import { setup as buildForStories } from '../e2e/harness/build-once';

// Each benchmark has a process to itself, so that none pays for another's garbage.
const [wanted = ''] = process.argv.slice(2);
await buildForStories();
for (const file of globSync(join(import.meta.dirname, '*.bench.ts')).sort()) {
  const name = basename(file, '.bench.ts');
  if (!name.includes(wanted)) continue;
  console.log(`\n${name}`);
  if (spawnSync(process.execPath, [...process.execArgv, file], { stdio: 'inherit' }).status !== 0)
    process.exitCode = 1;
}
