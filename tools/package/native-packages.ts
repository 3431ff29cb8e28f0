import { existsSync, globSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { NATIVE_PACKAGES } from '../build/bundles.ts';
import { copyLicense } from '../build/licenses.ts';
import { fromRoot, readJson } from '../project.ts';
import { provideWindowsPackages } from './windows-packages.ts';

/**
 * The binaries of koffi are packages of their own, and npm installs only the one for the system it runs on. They are
 * under koffi's licence.
 */
const WINDOWS_BINARIES = '@koromix/koffi-win32-x64';

const NEEDED_FILES = '**/{package.json,LICENSE*,COPYING*,*.js,*.cjs,*.node}';
const UNNEEDED_FOLDERS = ['test/**', 'prebuilds/!(win32-x64)/**'];

/** Copies what Windows needs of the packages that cannot be bundled, and of all that they need, into a `node_modules`. */
export async function copyNativePackages(target: string, licenses: string): Promise<void> {
  const places = [fromRoot('node_modules'), provideWindowsPackages()];
  const names = new Set([...NATIVE_PACKAGES, WINDOWS_BINARIES]);
  for (const name of names) {
    const source = places.map((place) => join(place, name)).find((folder) => existsSync(folder));
    if (!source) throw new Error(`the package ${name} is missing`);
    if (name !== WINDOWS_BINARIES) await copyLicense(source, licenses);
    const files = globSync(NEEDED_FILES, { cwd: source, exclude: UNNEEDED_FOLDERS });
    await Promise.all(files.map((file) => cp(join(source, file), join(target, name, file))));
    const { dependencies = {} } = readJson<{ dependencies?: object }>(join(source, 'package.json'));
    for (const needed of Object.keys(dependencies)) names.add(needed);
  }
}
