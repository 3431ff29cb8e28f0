import { existsSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { NATIVE_PACKAGES } from '../build/bundles.ts';
import { fromRoot, readJson } from '../project.ts';

type PackageDescription = Partial<Record<'dependencies' | 'optionalDependencies', Record<string, string>>>;

/** Copies the packages that cannot be bundled, with all that they need, into a `node_modules` folder. */
export async function copyNativePackages(target: string): Promise<void> {
  const names = new Set(NATIVE_PACKAGES);
  for (const name of names) {
    const source = fromRoot('node_modules', name);
    // The binaries for other systems are optional packages that were never installed.
    if (!existsSync(source)) continue;
    await cp(source, join(target, name), { recursive: true, dereference: true });
    const { dependencies, optionalDependencies } = readJson<PackageDescription>(join(source, 'package.json'));
    for (const needed of Object.keys({ ...dependencies, ...optionalDependencies })) names.add(needed);
  }
}
