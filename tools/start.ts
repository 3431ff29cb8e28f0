import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import type { WindowState } from '@corvantile/platform/control/runtime-commands';
import { type StandIns, startStandIns } from '@corvantile/stand-ins/deployment';
import { PageDriver } from '../e2e/harness/page-driver';
import { readDeployment, writeBuildInfo } from './build/build-info.ts';
import { buildApp, buildStandInPages } from './build/bundles.ts';
import { fromRoot } from './project.ts';

const SCREENSHOT_PERIOD_MS = 3000;
const hasScreen = process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

async function startLocalDeployment(): Promise<StandIns> {
  await buildStandInPages(fromRoot('dist/stand-in-pages'));
  return startStandIns(fromRoot('dist/stand-in-pages'));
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

console.log(`Starting Corvantile with ${standIns ? 'the stand-ins' : 'your deployment'}. Ctrl+C quits.`);
const app = spawn(process.execPath, [fromRoot('build/bootstrap.js'), ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { UPDATE_URL: (deployment ?? standIns?.env)?.UPDATE_URL, ...process.env },
});
// The stand-ins outlive the app, which still talks to them while it quits.
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => process.platform !== 'win32' && app.kill(signal));
}
if (standIns && !hasScreen) void keepTakingScreenshots(standIns);

const [code] = (await once(app, 'exit')) as [number | null];
await standIns?.[Symbol.asyncDispose]();
process.exit(code ?? 1);
