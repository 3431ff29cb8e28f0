import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { copyFile, mkdir, mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { PRODUCT } from '../build/build-info.ts';
import { cacheFolder } from '../cache-folder.ts';
import { fromRoot } from '../project.ts';

const isWindows = process.platform === 'win32';

export const EXECUTABLE_NAME = PRODUCT.productName + (isWindows ? '.exe' : '');

const MAIN = fromRoot('tools/package/executable-main.cjs');
const SEA_FUSE = 'NODE_SEA_FUSE_fce680ab2cc467b6e072b8b5df1996b2';
const SUBSYSTEM_WINDOWS_GUI = 2;

/** The path of the app's executable: this Node with our small main in it. Made once, since that takes seconds. */
export async function provideExecutable(): Promise<string> {
  const recipe = createHash('sha256')
    .update(readFileSync(MAIN))
    .update(readFileSync(import.meta.filename));
  const name = ['executable', process.version, process.arch, recipe.digest('hex').slice(0, 12)].join('-');
  const executable = join(cacheFolder(name), EXECUTABLE_NAME);
  if (existsSync(executable)) return executable;

  await mkdir(dirname(executable), { recursive: true });
  const workshop = await mkdtemp(join(dirname(executable), 'making-'));
  try {
    await rename(await makeExecutable(workshop), executable);
  } finally {
    await rm(workshop, { recursive: true, force: true });
  }
  return executable;
}

async function makeExecutable(workshop: string): Promise<string> {
  const node = (...args: string[]) => promisify(execFile)(process.execPath, args, { cwd: workshop });
  const executable = join(workshop, EXECUTABLE_NAME);
  // By a relative name, since the executable keeps it.
  await copyFile(MAIN, join(workshop, 'main.cjs'));
  const config = { main: 'main.cjs', output: 'main.blob', disableExperimentalSEAWarning: true };
  await writeFile(join(workshop, 'config.json'), JSON.stringify(config));
  await node('--experimental-sea-config', 'config.json');
  await copyFile(process.execPath, executable);
  const postject = fromRoot('node_modules/postject/dist/cli.js');
  await node(postject, executable, 'NODE_SEA_BLOB', config.output, '--sentinel-fuse', SEA_FUSE);
  if (isWindows) await dropConsoleWindow(executable);
  return executable;
}

/** Node is a console program, and the hourly update check would flash a black window over the game. */
async function dropConsoleWindow(executable: string): Promise<void> {
  const image = await readFile(executable);
  const peHeader = image.readUInt32LE(0x3c);
  image.writeUInt16LE(SUBSYSTEM_WINDOWS_GUI, peHeader + 0x5c);
  await writeFile(executable, image);
}
