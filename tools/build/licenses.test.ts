/*
 * Checks `copyLicenses` against real Vite output. `bundleWith` writes a small program with two
 * nested packages, bundles it, copies the licences and returns a reader for the resulting texts.
 * The tests vary only the inner package's licence field and files.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { build } from 'vite';
import { expect, test } from 'vitest';
import { copyLicenses } from './licenses.ts';

/** Bundles a program that needs one package, which needs another of its own. */
async function bundleWith(inner: { license: string; files: Record<string, string> }) {
  const root = tempFolder();
  const write = (folder: string, files: Record<string, string>) => {
    mkdirSync(join(root, folder), { recursive: true });
    for (const [name, text] of Object.entries(files)) writeFileSync(join(root, folder, name), text);
  };
  const manifest = (name: string, license: string) => JSON.stringify({ name, license, main: 'index.js' });
  write('.', { 'main.js': "import { outer } from 'outer'; console.log(outer);" });
  write('node_modules/outer', {
    'package.json': manifest('outer', 'MIT'),
    'index.js': "import { inner } from '@some/inner'; export const outer = [inner];",
    'license.md': 'of the outer',
  });
  write('node_modules/outer/node_modules/@some/inner', {
    'package.json': manifest('@some/inner', inner.license),
    'index.js': 'exports.inner = globalThis.name;',
    ...inner.files,
  });
  // `noExternal` pulls the packages into the bundle. Left external, they would not be among its
  // modules, and no licence would be looked for.
  const output = await build({
    configFile: false,
    root,
    logLevel: 'error',
    ssr: { noExternal: true },
    build: { ssr: 'main.js' },
  });
  const target = join(root, 'licenses');
  await copyLicenses([output], target);
  return (name: string) => readFileSync(join(target, `${name}.txt`), 'utf8');
}

test('each bundled package brings its licence, and one without any fails the build', async () => {
  const textOf = await bundleWith({ license: 'MIT', files: { LICENSE: 'of the inner', NOTICE: 'by us' } });
  expect(textOf('outer')).toBe('of the outer');
  expect(textOf('@some/inner')).toBe('of the inner\n\nby us');
  // With no file of its own, a package under Apache-2.0 gets the shared text; under MIT the same
  // lack is an error that names the package.
  const apache = await bundleWith({ license: 'Apache-2.0', files: {} });
  expect(apache('@some/inner')).toContain('Apache License');
  await expect(bundleWith({ license: 'MIT', files: {} })).rejects.toThrow('@some/inner');
});
