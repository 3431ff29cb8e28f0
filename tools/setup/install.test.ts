/*
 * Runs the real set-up script in a temporary project and checks which npm command it chooses. Each
 * case lays out node_modules differently, a fake npm logs the subcommand it is given, and the test
 * reads that log back.
 */
import { execFileSync } from 'node:child_process';
import { cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { fromRoot } from '@corvantile/tools/project';
import { expect, test } from 'vitest';

const SCRIPT = 'tools/setup/install.mjs';
/**
 * npm's own record of a finished install. With version 2 of the tool in place, the script is
 * expected to run npm ci without this file and nothing with it.
 */
const RECEIPT = 'node_modules/.package-lock.json';

test.each([
  { there: 'no package', installed: {}, expected: 'npm ci' },
  {
    there: 'what a killed install has left',
    installed: { 'node_modules/tool/package.json': '2' },
    expected: 'npm ci',
  },
  {
    there: 'an older version',
    installed: { 'node_modules/tool/package.json': '1', [RECEIPT]: '' },
    expected: 'npm install',
  },
  {
    there: 'everything',
    installed: { 'node_modules/tool/package.json': '2', [RECEIPT]: '' },
    expected: 'nothing',
  },
])('where there is $there, the set-up runs $expected', ({ installed, expected }) => {
  const root = tempFolder();
  const write = (path: string, content: string) => {
    mkdirSync(dirname(join(root, path)), { recursive: true });
    writeFileSync(join(root, path), content);
  };
  for (const [path, version] of Object.entries(installed)) write(path, JSON.stringify({ version }));
  write('package.json', '{ "dependencies": { "tool": "2" } }');
  // The log's path is relative, so it lands in the temporary folder only if the script runs npm
  // there.
  write('npm.cjs', `require('node:fs').appendFileSync('calls', process.argv[2] + '\\n')`);
  cpSync(fromRoot(SCRIPT), join(root, SCRIPT));
  execFileSync(process.execPath, [join(root, SCRIPT)], { env: { npm_execpath: join(root, 'npm.cjs') } });
  // Leaves out the script's last call. A log of ci and one more call splits into three parts, the
  // last one empty, and keeps ci; a log of one call keeps nothing.
  const [call] = readFileSync(join(root, 'calls'), 'utf8').split('\n').slice(0, -2);
  expect(call ? `npm ${call}` : 'nothing').toBe(expected);
});
