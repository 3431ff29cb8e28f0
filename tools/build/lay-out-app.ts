import { globSync } from 'node:fs';
import { cp, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fromRoot } from '../project.ts';
import { type BuildSettings, PRODUCT, writeBuildInfo } from './build-info.ts';

/**
 * Lays a built app out below `root`, as it lies in a checkout (`build`, `assets`, `resources`) or once installed
 * (`resources/app/build`), and gives its app folder. Executable and native packages are the caller's.
 */
export async function layOutApp(built: string, root: string, settings: BuildSettings): Promise<string> {
  const appFolder = join(root, settings.isPackaged ? 'resources/app/build' : 'build');
  const { version = PRODUCT.version } = settings;
  await cp(built, appFolder, { recursive: true });
  for (const folder of globSync(['resources', 'assets'], { cwd: fromRoot() })) {
    await cp(fromRoot(folder), join(folder === 'assets' ? dirname(appFolder) : root, folder), {
      recursive: true,
    });
  }
  await writeFile(
    join(appFolder, '..', 'package.json'),
    JSON.stringify({ name: 'corvantile-desktop', version, type: 'module' }),
  );
  await writeBuildInfo(appFolder, settings);
  return appFolder;
}
