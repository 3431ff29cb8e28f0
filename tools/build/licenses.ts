import { globSync } from 'node:fs';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { build } from 'vite';
import { fromRoot, readJson } from '../project.ts';

export type BuildOutput = Awaited<ReturnType<typeof build>>;

/** This licence names no author, so one copy serves the packages that come without their own. */
const APACHE_TEXT = fromRoot('node_modules/@grpc/grpc-js/LICENSE');

/** Everything up to the name of the innermost package. */
const PACKAGE_FOLDER = /^.*[\\/]node_modules[\\/](?:@[^\\/]+[\\/])?[^\\/]+/;

/** The licences of all packages that the bundles hold a part of. */
export async function copyLicenses(outputs: readonly BuildOutput[], target: string): Promise<void> {
  const chunks = outputs.flat().flatMap((output) => ('output' in output ? output.output : []));
  const modules = chunks.flatMap((chunk) => (chunk.type === 'chunk' ? chunk.moduleIds : []));
  const packages = new Set(modules.flatMap((id) => PACKAGE_FOLDER.exec(id.replace('\0', '')) ?? []));
  for (const folder of packages) await copyLicense(folder, target);
}

/** One text for each package. One without a licence fails the build: we may not pass it on. */
export async function copyLicense(packageFolder: string, target: string): Promise<void> {
  const { name, license } = readJson<{ name: string; license?: string }>(join(packageFolder, 'package.json'));
  const files = globSync('*', { cwd: packageFolder })
    .filter((file) => /^(licen[cs]e|copying|notice)(\W|$)/i.test(file))
    .map((file) => join(packageFolder, file));
  if (files.length === 0 && license === 'Apache-2.0') files.push(APACHE_TEXT);
  if (files.length === 0) throw new Error(`the package ${name} has no licence text to ship with it`);
  const copy = join(target, `${name}.txt`);
  await mkdir(dirname(copy), { recursive: true });
  await writeFile(copy, (await Promise.all(files.map((file) => readFile(file, 'utf8')))).join('\n\n'));
}
