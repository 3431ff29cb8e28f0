import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { headlessScreensOf } from '@corvantile/platform/runtime/browser-host/browser/launch-arguments';
import { openExternal } from '@corvantile/platform/runtime/browser-host/desktop/desktop-programs';
import { createSystem } from '@corvantile/platform/system/create-system';
import { type StandIns, startStandIns } from '@corvantile/stand-ins/deployment';
import { writePercentileFiles } from '@corvantile/stand-ins/lol/data-set/percentiles';
import { Stage } from '../e2e/harness/stage';
import { readDeployment, writeBuildInfo } from './build/build-info.ts';
import { buildApp, buildStandIns } from './build/bundles.ts';
import { layOutApp } from './build/lay-out-app.ts';
import { fromRoot } from './project.ts';
import { keepShowingGame } from './start/game-window.ts';
import { photographTours } from './start/photographs.ts';
import { tourCommands } from './start/tour/commands.ts';
import { Tour } from './start/tour/tour.ts';

const hasScreen = !headlessScreensOf(process.platform, process.env);

async function startLocalDeployment(): Promise<StandIns> {
  await buildStandIns(fromRoot('dist/stand-ins'));
  return startStandIns(fromRoot('dist/stand-ins'));
}

/** Gives the app folder of a copy, so that the stand-ins' invented data stay out of the `resources` that ship. */
async function installWithInventedData({ env }: StandIns): Promise<string> {
  const root = fromRoot('dist/local-install');
  await rm(root, { recursive: true, force: true });
  await writePercentileFiles(join(root, 'resources'));
  return layOutApp(fromRoot('build'), root, { envTable: env });
}

/** A build for the stand-ins only tells the desk what it would open, and a sign-in needs a real browser. */
async function openInBrowser(url: string): Promise<void> {
  console.log(`For your browser: ${url}`);
  if (hasScreen)
    await openExternal(createSystem(), url).catch((error: unknown) => console.log(String(error)));
}

/** Offers the tours in the web app. Where nobody could click there, it plays both and keeps their pictures. */
async function host(standIns: StandIns): Promise<void> {
  const stage = new Stage(standIns);
  const tour = new Tour(stage);
  standIns.webApp.offer(tourCommands(tour, standIns));
  standIns.desk.on('desktop.opened', (url) => tour.isSigningIn || openInBrowser(String(url)));
  if (hasScreen) return keepShowingGame(stage, () => tour.quit());
  try {
    await photographTours(stage, tour);
  } catch (error) {
    console.error(error);
    process.exitCode = 1;
  }
  await standIns.desk.call('app.quit').catch(() => app.kill());
}

const deployment = readDeployment();
const [standIns] = await Promise.all([
  deployment ? undefined : startLocalDeployment(),
  buildApp(fromRoot('build'), deployment, { hasSourceMaps: true }),
]);
await writeBuildInfo(fromRoot('build'), { envTable: deployment ?? standIns!.env });
const appFolder = standIns ? await installWithInventedData(standIns) : fromRoot('build');

console.log(`Starting Corvantile with ${standIns ? 'the stand-ins' : 'your deployment'}. Ctrl+C quits.`);
const isForNode = (argument: string) => argument.startsWith('--inspect');
const given = process.argv.slice(2);
const args = [
  ...given.filter(isForNode),
  join(appFolder, 'bootstrap.js'),
  ...given.filter((one) => !isForNode(one)),
];
const app = spawn(process.execPath, args, {
  stdio: 'inherit',
  env: { UPDATE_URL: (deployment ?? standIns?.env)?.UPDATE_URL, ...process.env },
});
// The stand-ins outlive the app, which still talks to them while it quits.
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => process.platform !== 'win32' && app.kill(signal));
}
if (standIns) void host(standIns);

const [code] = (await once(app, 'exit')) as [number | null];
// A second app hands over to the one that runs, and ends without an error.
if (code === 0 && !app.killed && standIns?.desk.notices('overlay.ready').length === 0) {
  console.error('Corvantile has ended before it came up. Does another one run?');
  process.exitCode = 1;
}
await standIns?.[Symbol.asyncDispose]();
process.exit(process.exitCode ?? code ?? 1);
