import { rm } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { readDeployment } from './build/build-info.ts';
import { buildApp } from './build/bundles.ts';
import { layOutApp } from './build/lay-out-app.ts';
import { copyNativePackages } from './package/native-packages.ts';
import { RELEASE_FOLDER } from './package/release.ts';
import { fromRoot } from './project.ts';

const envTable = readDeployment();
const built = fromRoot('dist/package');
await Promise.all([buildApp(built, envTable), rm(RELEASE_FOLDER, { recursive: true, force: true })]);
const appFolder = await layOutApp(built, RELEASE_FOLDER, { envTable: envTable ?? {}, isPackaged: true });
await copyNativePackages(join(appFolder, '..', 'node_modules'));

console.log(`Packaged in ${relative('.', RELEASE_FOLDER)}.`);
if (!envTable)
  console.log('It has no deployment: `npm run package:check` starts a copy against the stand-ins.');
