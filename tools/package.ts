/*
 * Builds the app into dist/package and lays out the finished program from it in a release folder
 * that was cleared first.
 */
import { rm } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { readDeployment } from './build/build-info.ts';
import { buildApp } from './build/bundles.ts';
import { EXECUTABLE_NAME, layOutProgram } from './package/lay-out-program.ts';
import { RELEASE_FOLDER } from './package/release.ts';
import { fromRoot } from './project.ts';

const envTable = readDeployment();
const built = fromRoot('dist/package');
// The two touch different folders and can run side by side. The layout needs both done, or files
// of an earlier release could stay.
await Promise.all([buildApp(built, envTable), rm(RELEASE_FOLDER, { recursive: true, force: true })]);
await layOutProgram(built, RELEASE_FOLDER, { envTable: envTable ?? {}, isPackaged: true });

console.log(`Packaged the Windows program ${relative('.', join(RELEASE_FOLDER, EXECUTABLE_NAME))}.`);
if (!envTable)
  console.log('It has no deployment: `npm run package:check` starts a copy against the stand-ins.');
