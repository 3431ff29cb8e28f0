import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { promisify } from 'node:util';
import { html } from '@corvantile/stand-ins/kit/site';
import { bundleForNode } from '@corvantile/tools/build/bundles';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { median, medians, printFigure, printRatio } from './figures';

const SETTLE_MS = 10_000;
const IDLE_MS = 60_000;

await using story = await Story.create();
await bundleForNode('bench/probes/one-page.ts', story.appFolder + '-bare', { alone: true });
const plainPage = story.standIns.errorCollector.site.route('/bench', () => html('<p>bench'));
const untilPageLoaded: number[] = [];

const { app, bare } = await medians(7, {
  async app() {
    const spawnedAt = Date.now();
    await story.start();
    const stamp = [...story.log('common').matchAll(/^(\S+) .*› App started /gm)].at(-1)![1]!;
    const page = await story.window();
    const loadedAt = await until('the load', () =>
      page.evaluate<number>(
        '(([{ loadEventEnd }]) => loadEventEnd && performance.timeOrigin + loadEventEnd)(performance.getEntriesByType("navigation"))',
      ),
    );
    untilPageLoaded.push(loadedAt - spawnedAt);
    await story.quit();
    return Date.parse(stamp) - spawnedAt;
  },
  async bare() {
    const spawnedAt = Date.now();
    const script = join(story.appFolder + '-bare', 'one-page.js');
    const { stdout } = await promisify(execFile)(process.execPath, [script, plainPage], {
      env: story.processEnv,
    });
    return Number(stdout) - spawnedAt;
  },
});
const floor = { name: 'the bare host with one page', value: bare };
printRatio('process start to "App started"', 'ms', app, { ...floor, aim: 2 });
printRatio('process start to the loaded web app', 'ms', median(untilPageLoaded), floor);

await story.start();
await story.window();
await delay(SETTLE_MS);
const cpuBefore = await story.desk.call<number>('app.cpuMs');
await delay(IDLE_MS);
const cpuMs = (await story.desk.call<number>('app.cpuMs')) - cpuBefore;
printFigure(
  'the main process with a window open and nothing to do',
  '% of one core',
  (100 * cpuMs) / IDLE_MS,
  'under 0.5',
);
