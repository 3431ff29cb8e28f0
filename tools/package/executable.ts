import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { PRODUCT } from '../build/build-info.ts';
import { cachedFolder } from '../cache-folder.ts';
import { fromRoot } from '../project.ts';

const isWindows = process.platform === 'win32';

export const EXECUTABLE_NAME = PRODUCT.productName + (isWindows ? '.exe' : '');

const MAIN = fromRoot('tools/package/executable-main.cjs');
const SEA_FUSE = 'NODE_SEA_FUSE_fce680ab2cc467b6e072b8b5df1996b2';
const SUBSYSTEM_WINDOWS_GUI = 2;

/** The path of the app's executable: this Node with our small main in it. */
export function provideExecutable(): string {
  const recipe = createHash('sha256')
    .update(readFileSync(MAIN))
    .update(readFileSync(import.meta.filename));
  const name = ['executable', process.version, process.arch, recipe.digest('hex').slice(0, 12)].join('-');
  return join(cachedFolder(name, makeExecutable), EXECUTABLE_NAME);
}

function makeExecutable(folder: string): void {
  const node = (...args: string[]) => execFileSync(process.execPath, args, { cwd: folder });
  const executable = join(folder, EXECUTABLE_NAME);
  // By a relative name, since the executable keeps it.
  copyFileSync(MAIN, join(folder, 'main.cjs'));
  const config = { main: 'main.cjs', output: 'main.blob', disableExperimentalSEAWarning: true };
  writeFileSync(join(folder, 'config.json'), JSON.stringify(config));
  node('--experimental-sea-config', 'config.json');
  copyFileSync(process.execPath, executable);
  const postject = fromRoot('node_modules/postject/dist/cli.js');
  node(postject, executable, 'NODE_SEA_BLOB', config.output, '--sentinel-fuse', SEA_FUSE);
  if (isWindows) dropConsoleWindow(executable);
}

/** Node is a console program, and the hourly update check would flash a black window over the game. */
function dropConsoleWindow(executable: string): void {
  const image = readFileSync(executable);
  const peHeader = image.readUInt32LE(0x3c);
  image.writeUInt16LE(SUBSYSTEM_WINDOWS_GUI, peHeader + 0x5c);
  writeFileSync(executable, image);
}
