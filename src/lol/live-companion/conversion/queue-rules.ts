import { GameQueueType as Queue } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';

type Queues = ReadonlySet<Queue | null>;

const WITH_MATCHUP_INSIGHTS: Queues = new Set([
  Queue.SWIFTPLAY,
  Queue.NORMAL_DRAFT,
  Queue.NORMAL_BLIND,
  Queue.RANKED_SOLO,
  Queue.RANKED_FLEX,
]);

const WITH_FIXED_ROLES: Queues = new Set([...WITH_MATCHUP_INSIGHTS, Queue.QUICK_PLAY]);

/** The ordinary queues, in which a role tells a team's members apart even while their names are hidden. */
export function isSummonersRift(queue: Queue | null): boolean {
  return WITH_FIXED_ROLES.has(queue);
}

export function hasMatchupInsights(queue: Queue | null): boolean {
  return WITH_MATCHUP_INSIGHTS.has(queue);
}
