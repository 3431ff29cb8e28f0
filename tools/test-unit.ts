// Runs the tests beside the code of the files and folders that it is given. Everything else is for the test runner.
import { spawnSync } from 'node:child_process';
import { fromRoot } from './project.ts';
import { testsOf } from './tests-of.ts';

const isWindows = process.platform === 'win32';
if (isWindows) console.log('Left out: the browser tests, which need signals and shell scripts.');
const names = ['unit', 'views', ...(isWindows ? [] : ['browser'])];
const projects = names.flatMap((name) => ['--project', name]);
const vitest = fromRoot('node_modules/vitest/vitest.mjs');
const args = [vitest, 'run', ...projects, ...process.argv.slice(2).map(testsOf)];
process.exitCode = spawnSync(process.execPath, args, { stdio: 'inherit' }).status ?? 1;
