import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { WindowState } from '@corvantile/platform/control/runtime-commands';
import { headlessScreensOf } from '@corvantile/platform/runtime/browser-host/browser/launch-arguments';
import { openExternal } from '@corvantile/platform/runtime/browser-host/desktop/desktop-programs';
import { createSystem } from '@corvantile/platform/system/create-system';
import { type StandIns, startStandIns } from '@corvantile/stand-ins/deployment';
import { writePercentileFiles } from '@corvantile/stand-ins/lol/data-set/percentiles';
import { PageDriver } from '../e2e/harness/page-driver';
import { readDeployment, writeBuildInfo } from './build/build-info.ts';
import { buildApp, buildStandIns } from './build/bundles.ts';
import { layOutApp } from './build/lay-out-app.ts';
import { fromRoot } from './project.ts';
import { keepShowingGame } from './show-game-window.ts';

const SCREENSHOT_PERIOD_MS = 3000;
const hasScreen = !headlessScreensOf(process.platform, process.env);

async function startLocalDeployment(): Promise<StandIns> {
  await buildStandIns(fromRoot('dist/stand-ins'));
  const standIns = await startStandIns(fromRoot('dist/stand-ins'));
  standIns.desk.on('desktop.opened', (url) => openInBrowser(String(url)));
  return standIns;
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

/** Without a screen, pictures are all there is to see. */
async function keepTakingScreenshots({ desk }: StandIns): Promise<never> {
  const told = new Set<string>();
  for (;;) {
    await delay(SCREENSHOT_PERIOD_MS);
    const windows = await desk.call<WindowState[]>('windows.list').catch(() => []);
    for (const { key, pageId } of windows.filter((window) => window.key && window.isVisible)) {
      const file = await new PageDriver(desk, pageId).screenshot(key!).catch(() => undefined);
      if (file && !told.has(file)) console.log(`No screen here: ${key} is pictured in ${file}`);
      if (file) told.add(file);
    }
  }
}

const deployment = readDeployment();
const [standIns] = await Promise.all([
  deployment ? undefined : startLocalDeployment(),
  buildApp(fromRoot('build'), deployment),
]);
await writeBuildInfo(fromRoot('build'), { envTable: deployment ?? standIns!.env });
const appFolder = standIns ? await installWithInventedData(standIns) : fromRoot('build');

console.log(`Starting Corvantile with ${standIns ? 'the stand-ins' : 'your deployment'}. Ctrl+C quits.`);
const app = spawn(process.execPath, [join(appFolder, 'bootstrap.js'), ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { UPDATE_URL: (deployment ?? standIns?.env)?.UPDATE_URL, ...process.env },
});
// The stand-ins outlive the app, which still talks to them while it quits.
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => process.platform !== 'win32' && app.kill(signal));
}
if (standIns) void keepShowingGame(standIns, hasScreen);
if (standIns && !hasScreen) void keepTakingScreenshots(standIns);

const [code] = (await once(app, 'exit')) as [number | null];
await standIns?.[Symbol.asyncDispose]();
process.exit(code ?? 1);
