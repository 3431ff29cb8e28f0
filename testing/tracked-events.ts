import type { AnalyticsProps } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { onTestFinished, vi } from 'vitest';

type TrackedEvent = [event: string, properties: AnalyticsProps | undefined];

/** A list that grows by every event that goes through the facade `Mixpanel` during this test. */
export function trackedEvents(): TrackedEvent[] {
  const events: TrackedEvent[] = [];
  const spy = vi.spyOn(Mixpanel, 'trackEvent').mockImplementation((event, properties) => {
    events.push([event, properties]);
  });
  onTestFinished(() => spy.mockRestore());
  return events;
}
