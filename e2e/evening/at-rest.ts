import { setTimeout as delay } from 'node:timers/promises';
import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { Holdings, Tally } from '@corvantile/platform/control/holdings';
import type { Story } from '../harness/story';

export type Measures = Record<'heapBytes' | 'listeners' | 'timers' | 'processes', Tally>;

/** A closed page is listened to for ten seconds more. Everything else that a match leaves goes sooner. */
const CLEARED_AFTER_MS = 12 * SECOND;

/**
 * What the app keeps between matches: of each kind, the least that it holds over a while. The rest is on its way
 * out. With an `earlier` measure the while ends as soon as the app is no heavier than then.
 */
export async function measureAtRest(story: Story, earlier?: Measures): Promise<Measures> {
  await story.hurry(5 * MINUTE);
  const end = performance.now() + (earlier ? MINUTE : CLEARED_AFTER_MS);
  let kept = await read(story);
  for (let isOver = false; !isOver && !(earlier && growthOf(earlier, kept).length === 0);) {
    isOver = performance.now() > end;
    await delay(2 * SECOND);
    const now = await read(story);
    for (const name of objectKeys(kept)) kept[name] = leastOf(kept[name], now[name]);
  }
  return kept;
}

/** What has grown by more than a tenth, with the kinds that did. */
export function growthOf(early: Measures, late: Measures): string[] {
  return objectKeys(early)
    .filter((name) => totalOf(late[name]) > totalOf(early[name]) * 1.1)
    .map((name) => {
      const grown = Object.entries(late[name]).flatMap(([kind, count]) => {
        const more = count - (early[name][kind] ?? 0);
        return more > 0 ? `${more} more of ${kind}` : [];
      });
      return [`${name} ${totalOf(early[name])} → ${totalOf(late[name])}`, ...grown].join('\n  ');
    });
}

export const totalOf = (tally: Tally) => Object.values(tally).reduce((total, count) => total + count, 0);

async function read(story: Story): Promise<Measures> {
  const { heapBytes, ...counts } = await story.desk.call<Holdings>('app.holdings');
  return { ...counts, heapBytes: { all: heapBytes }, processes: { all: story.processes().length } };
}

function leastOf(before: Tally, now: Tally): Tally {
  return Object.fromEntries(
    Object.entries(before).map(([kind, count]) => [kind, Math.min(count, now[kind] ?? 0)]),
  );
}
