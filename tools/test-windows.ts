// Runs `*.windows.test.ts` on Windows: the real one where there is one, else Wine. Arguments filter by name.
import { spawnSync } from 'node:child_process';
import { closeSync, globSync, openSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { build } from 'vite';
import { fromRoot, PACKAGE_ALIASES, PROJECT_ROOT } from './project';
import { provideWindowsNode, type WindowsNode } from './wine/wine';

const OUTPUT = fromRoot('dist', 'windows-tests');
const TIME_LIMIT_MS = 300_000;

const find = (pattern: string) =>
  globSync(pattern, { cwd: PROJECT_ROOT, exclude: ['node_modules', 'dist', 'build', 'release'] });
const bundleName = (source: string) => basename(source, '.ts');

/** Tests find the programs that they start, `*.windows.fixture.ts`, beside themselves as `.mjs`. */
async function bundle(sources: string[]): Promise<void> {
  await build({
    configFile: false,
    logLevel: 'warn',
    resolve: { alias: PACKAGE_ALIASES },
    ssr: { noExternal: true },
    build: {
      ssr: true,
      target: 'node20',
      outDir: OUTPUT,
      emptyOutDir: true,
      rolldownOptions: {
        input: Object.fromEntries(sources.map((source) => [bundleName(source), fromRoot(source)])),
        output: { entryFileNames: '[name].mjs', chunkFileNames: '[name]-[hash].mjs' },
      },
    },
  });
}

function runTests({ command: [program, ...args], env }: WindowsNode, tests: string[]): number {
  // Node under Wine cannot write to a pipe.
  const report = join(OUTPUT, 'report.txt');
  const output = openSync(report, 'w');
  const options = ['--require', fromRoot('tools/wine/no-keep-alive.cjs'), '--test', '--test-reporter=spec'];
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

const filters = process.argv.slice(2);
const tests = find('**/*.windows.test.ts').filter(
  (test) => filters.length === 0 || filters.some((filter) => test.includes(filter)),
);
if (tests.length === 0) throw new Error(`no Windows test matches ${filters.join(', ')}`);
await bundle([...tests, ...find('**/*.windows.fixture.ts')]);
const node: WindowsNode =
  process.platform === 'win32' ? { command: [process.execPath], env: process.env } : provideWindowsNode();
process.exitCode = runTests(node, tests);
