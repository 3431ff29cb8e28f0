// Installs a copy of the packaged form away from the checkout, starts it against the stand-ins and quits it.
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { SCRIPT_MODE_ENV } from '@corvantile/platform/system/programs/script-mode';
import { BUILT_STAND_INS } from '../e2e/harness/built.ts';
import { Story } from '../e2e/harness/story.ts';
import { until } from '../e2e/harness/until.ts';
import { buildStandIns, NATIVE_PACKAGES } from './build/bundles.ts';
import { RELEASE_FOLDER } from './package/release.ts';

/** The app loads them on first use, so a clean start says nothing about them. */
function loadNativePackages(story: Story): void {
  const script = join(story.appFolder, 'load-native-packages.js');
  writeFileSync(script, NATIVE_PACKAGES.map((name) => `import '${name}';`).join('\n'));
  execFileSync(story.executable, [script], {
    env: { ...story.processEnv, ...SCRIPT_MODE_ENV },
    stdio: 'inherit',
  });
}

async function startAndQuit(story: Story): Promise<void> {
  const app = await story.start();
  const page = await story.window();
  await until('the web app', () => page.evaluate('document.body.dataset.ready'));
  await until("the watchdog's first update check", () => story.log('updater').includes('no update needed'));
  await story.quit();
  assert.equal(await app.exited, 0);
  await until('the end of every process of the app', () => story.processes().length === 0);
}

assert.ok(existsSync(RELEASE_FOLDER), 'there is no packaged form yet: run `npm run package`');
await buildStandIns(BUILT_STAND_INS);
const story = await Story.create({ isPackaged: true, release: RELEASE_FOLDER });
try {
  loadNativePackages(story);
  await startAndQuit(story);
  console.log('The packaged app reached "App started" and quit cleanly.');
} catch (error) {
  console.error(story.log('bootstrap'), story.log('common'), story.output);
  throw error;
} finally {
  await story[Symbol.asyncDispose]();
}
