// Plays random lives: NAME, how many, and the number of the first.
import { spawnSync } from 'node:child_process';
import { fromRoot } from './project.ts';

const [name = '', count = '100', first = '1'] = process.argv.slice(2);
const vitest = fromRoot('node_modules/vitest/vitest.mjs');
const args = [
  vitest,
  'run',
  '--reporter',
  'verbose',
  '--project',
  'unit',
  '--project',
  'browser',
  `${name}-lives.`,
];
const env = { ...process.env, RANDOM_LIVES: `${count} ${first}` };
process.exitCode = spawnSync(process.execPath, args, { stdio: 'inherit', env }).status ?? 1;
