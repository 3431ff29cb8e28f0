// What an overlay page costs in the running app: its thread's time, and its frames.

import type { PageDriver } from '../../e2e/harness/page-driver';
import type { Story } from '../../e2e/harness/story';

/** The overlays' frames from now on, each as it reaches the screen. */
export async function* framesUntil(games: Story['standIns']['games'], deadline: number, since: number) {
  for (let version = since; performance.now() < deadline;) {
    const screen = await games.watchScreen(version);
    version = screen.version;
    const png = screen.layers.find((layer) => layer.png)?.png;
    const at = performance.now();
    if (png && at <= deadline) yield { png, at };
  }
}

/** The result reads how long the page has worked so far, in its thread's own time, which a busy machine does not stretch. */
export async function watchPageTimes(story: Story, page: PageDriver) {
  await story.desk.call('page.keepDebugger', page.pageId);
  await page.debug('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await page.debug<{ metrics: { name: string; value: number }[] }>(
      'Performance.getMetrics',
    );
    const ms = (name: string) => (metrics.find((metric) => metric.name === name)?.value ?? NaN) * 1000;
    return {
      work: ms('ScriptDuration') + ms('RecalcStyleDuration') + ms('LayoutDuration'),
      all: ms('TaskDuration'),
    };
  };
}
