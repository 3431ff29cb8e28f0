/*
 * Starts the whole app and a bare host with one page over several rounds. Every time is a
 * difference of wall-clock times, because the end of a start is noted in another process: in the
 * log, in the page's navigation entry or in the script's output. The web app's times are gathered
 * beside the `app` case, which can return only one number.
 */
import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { html } from '@corvantile/stand-ins/kit/site';
import { bundleForNode } from '@corvantile/tools/build/bundles';
import type { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { median, medians } from './figures';

const ROUNDS = 7;

/** Milliseconds from the process's start: to "App started", to the loaded web app, and to one page of the bare host. */
export async function timeStarts(story: Story) {
  await bundleForNode('bench/probes/one-page.ts', story.appFolder + '-bare', { alone: true });
  const plainPage = story.standIns.errorCollector.site.route('/bench', () => html('<p>bench'));
  const untilPageLoaded: number[] = [];

  const { app, bare } = await medians(ROUNDS, {
    async app() {
      const spawnedAt = Date.now();
      await story.start();
      // The log can hold the starts of earlier rounds, so the last match is the one that counts.
      const stamp = [...story.log('common').matchAll(/^(\S+) .*› App started /gm)].at(-1)![1]!;
      const page = await story.window();
      // `loadEventEnd` is 0 until the load is over, which makes `until` ask again.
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
  return { app, bare, webApp: median(untilPageLoaded) };
}
