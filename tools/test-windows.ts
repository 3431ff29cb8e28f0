// Runs `*.windows.test.ts` on Windows: the real one where there is one, else Wine; then `*.wine-screen.test.ts`.
// Arguments filter by name.
import { spawnSync } from 'node:child_process';
import { closeSync, openSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fromRoot } from './project';
import { bundleForWindows, bundleName, findSources } from './wine/windows-bundles';
import { provideWindowsNode, type WindowsNode, wineVersion } from './wine/wine';
import { installWineScreen } from './wine/wine-screen';

const OUTPUT = fromRoot('dist', 'windows-tests');
const TIME_LIMIT_MS = 900_000;

function runTests({ command: [program, ...args], env }: WindowsNode, tests: string[]): number {
  // Node under Wine cannot write to a pipe.
  const report = join(OUTPUT, 'report.txt');
  const output = openSync(report, 'w');
  // Under Wine 8 it may hang after its summary, with nothing left to do.
  const options = ['--test', '--test-reporter=spec', '--test-force-exit'];
  const files = tests.map((test) => `${bundleName(test)}.mjs`);
  const { status, error } = spawnSync(program, [...args, ...options, ...files], {
    cwd: OUTPUT,
    env,
    stdio: ['ignore', output, output],
    timeout: TIME_LIMIT_MS,
  });
  closeSync(output);
  console.log(readFileSync(report, 'utf8'), error ?? '');
  return status ?? 1;
}

/** These drive Windows programs from Linux, where the browser is. */
function runScreenTests(tests: string[]): number {
  const vitest = fromRoot('node_modules/vitest/vitest.mjs');
  const args = [vitest, 'run', '--project', 'wine-screen', ...tests];
  return spawnSync(process.execPath, args, { cwd: fromRoot(), stdio: 'inherit' }).status ?? 1;
}

const isWindows = process.platform === 'win32';
const filters = process.argv.slice(2);
const isWanted = (test: string) => filters.length === 0 || filters.some((filter) => test.includes(filter));
const tests = findSources('**/*.windows.test.ts').filter(isWanted);
const screenTests = isWindows ? [] : findSources('**/*.wine-screen.test.ts').filter(isWanted);
if (tests.length + screenTests.length === 0) throw new Error(`no Windows test matches ${filters.join(', ')}`);

if (!isWindows && !process.env.CI && wineVersion() >= 10) {
  console.log('Left out: the Windows calls. Wine 10 hangs in `GetForegroundWindow` when koffi calls it.');
  process.exit();
}

const node: WindowsNode = isWindows
  ? { command: [process.execPath], env: process.env }
  : provideWindowsNode();
if (tests.length > 0) {
  await bundleForWindows([...tests, ...findSources('**/*.windows.fixture.ts')], OUTPUT);
  process.exitCode = runTests(node, tests);
  // Node's test runner has no second try of its own, as the other tests' has.
  if (process.exitCode && process.env.TEST_RETRIES) process.exitCode = runTests(node, tests);
}
if (screenTests.length > 0) {
  installWineScreen();
  process.exitCode = runScreenTests(screenTests) || process.exitCode;
}
