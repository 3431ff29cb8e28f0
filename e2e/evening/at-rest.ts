import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { Holdings } from '@corvantile/platform/control/holdings';
import type { Story } from '../harness/story';
import { until } from '../harness/until';

export type Measures = Holdings & { processes: number };

/** What the app keeps between matches, once it has stopped letting go: when two readings in a row count the same. */
export async function measureAtRest(story: Story): Promise<Measures> {
  await story.hurry(5 * MINUTE);
  let lastCounts: string | undefined;
  const steadyReading = async () => {
    // An idle connection has listeners until its server closes it, some seconds later.
    for (const site of story.standIns.sites) site.dropConnections();
    story.standIns.lol.client.server.site.dropIdleConnections();
    const holdings = await story.desk.call<Holdings>('app.holdings');
    const reading = { ...holdings, processes: story.processes().length };
    const before = lastCounts;
    lastCounts = [reading.listeners, reading.timers, reading.processes].join();
    return lastCounts === before && reading;
  };
  return until('the app to come to rest', steadyReading, 2 * MINUTE);
}
