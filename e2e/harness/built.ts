/*
 * Fixed places under `dist` for the builds that stories copy from, and a writer for their
 * screenshots that creates missing folders, so a name may contain slashes.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fromRoot } from '@corvantile/tools/project';

export const BUILT_APP = fromRoot('dist/stories/app');
export const BUILT_STAND_INS = fromRoot('dist/stories/stand-ins');
export const SCREENSHOTS = fromRoot('dist/screenshots');

/** Gives the path of the picture. */
export async function saveScreenshot(name: string, png: Uint8Array): Promise<string> {
  const file = join(SCREENSHOTS, `${name}.png`);
  await mkdir(dirname(file), { recursive: true });
  await writeFile(file, png);
  return file;
}
