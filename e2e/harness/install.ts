/*
 * Lays out a runnable copy of the app in a given folder and returns the command that starts it. A
 * Windows computer, real or under Wine, gets the packaged program, laid out from the shared build
 * or copied from a release. Elsewhere Node runs the laid-out build, directly or, for a packaged
 * app, through a script that poses as the executable.
 */
import { cp, readFile, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type BuildSettings, PRODUCT, writeBuildInfo } from '@corvantile/tools/build/build-info';
import { layOutApp } from '@corvantile/tools/build/lay-out-app';
import { EXECUTABLE_NAME, layOutProgram } from '@corvantile/tools/package/lay-out-program';
import { fromRoot } from '@corvantile/tools/project';
import { fitForWine } from '@corvantile/tools/wine/wine';
import { BUILT_APP } from './built';
import type { Computer } from './computer';

export interface Installation {
  appFolder: string;
  /** What starts the app, with the arguments that this needs. */
  command: [string, ...string[]];
}

interface InstallSettings extends BuildSettings {
  /** A packaged form, in place of the stories' build. */
  release?: string;
}

/** On Windows this is always the program that players get. */
export async function install(
  computer: Computer,
  folder: string,
  settings: InstallSettings,
): Promise<Installation> {
  if (computer.isWindows) return installProgram(computer, folder, settings);
  const appFolder = await layOutApp(BUILT_APP, folder, settings);
  // Node searches parent folders for packages, so a link beside the app folder lets the copy find
  // the repository's own.
  await symlink(fromRoot('node_modules'), join(appFolder, '..', 'node_modules'), 'junction');
  const command: Installation['command'] = settings.isPackaged
    ? [await writeExecutable(folder)]
    : [process.execPath, join(appFolder, 'bootstrap.js')];
  return { appFolder, command };
}

async function installProgram(
  computer: Computer,
  folder: string,
  { release, ...settings }: InstallSettings,
): Promise<Installation> {
  const appFolder = join(folder, 'resources/app/build');
  const executable = join(folder, EXECUTABLE_NAME);
  // A copy, so that the caller's table keeps this system's paths while the loop puts in the names
  // that the program knows them by.
  const envTable = { ...settings.envTable };
  for (const key of ['PLATFORM_HELPER_STAGE', 'PLATFORM_STAGED_DRIVES'])
    if (envTable[key]) envTable[key] = computer.nameOf(envTable[key]);
  const build = { ...settings, envTable, isPackaged: true };
  if (release) {
    await cp(release, folder, { recursive: true });
    // Written after the copy, so that no file from the release can replace it.
    await writeBuildInfo(appFolder, build);
  } else await layOutProgram(BUILT_APP, folder, build);
  if (process.platform !== 'win32') await writeFile(executable, fitForWine(await readFile(executable)));
  return { appFolder, command: [executable] };
}

/** A script in the place of the executable, since players get none for this system. */
async function writeExecutable(folder: string): Promise<string> {
  const file = join(folder, PRODUCT.productName);
  const [pose, main] = ['e2e/programs/pose-as-executable.cjs', 'tools/package/program-main.cjs'].map(
    (script) => fromRoot(script),
  );
  // `exec` gives Node the shell's process id, so killing the started process ends the app itself
  // and not a wrapper around it.
  const script = `#!/bin/sh\nPOSES_AS="$0" exec '${process.execPath}' --require '${pose}' '${main}' "$@"\n`;
  await writeFile(file, script, { mode: 0o755 });
  return file;
}
