/*
 * Builds the app into `build`, then writes `build-info.json` if a deployment was found. The order
 * matters: `buildApp` deletes the folder first.
 */
import { readDeployment, writeBuildInfo } from './build/build-info.ts';
import { buildApp } from './build/bundles.ts';
import { fromRoot } from './project.ts';

const envTable = readDeployment();
await buildApp(fromRoot('build'), envTable);
if (envTable) await writeBuildInfo(fromRoot('build'), { envTable });
console.log(
  envTable
    ? 'Built for your deployment: run build/bootstrap.js.'
    : 'Built without a deployment: `npm start` points it at the stand-ins.',
);
