/*
 * Puts the release folder together: the app first, then the native packages, Node's licence and
 * the executable, each placed relative to the app folder or the root.
 */
import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type BuildSettings, PRODUCT } from '../build/build-info.ts';
import { layOutApp } from '../build/lay-out-app.ts';
import { copyNativePackages } from './native-packages.ts';
import { provideNodeLicense } from './windows-packages.ts';
import { provideExecutable } from './windows-program.ts';

export const EXECUTABLE_NAME = `${PRODUCT.productName}.exe`;

/** Lays out the whole Windows program, on any system, and gives its app folder. */
export async function layOutProgram(built: string, root: string, settings: BuildSettings): Promise<string> {
  const appFolder = await layOutApp(built, root, settings);
  const licenses = join(appFolder, 'licenses');
  await copyNativePackages(join(appFolder, '..', 'node_modules'), licenses);
  // copyFile makes no folders, so the licence folder must exist by now.
  await copyFile(provideNodeLicense(), join(licenses, 'node.txt'));
  await copyFile(provideExecutable(), join(root, EXECUTABLE_NAME));
  return appFolder;
}
