import { onlineBed } from '@corvantile/testing/online-bed';
import { expect, test } from 'vitest';
import { createAnalyticsTransport } from './analytics-transport';

async function setUp() {
  const { env, clock, standIns } = await onlineBed();
  return {
    clock,
    collector: standIns.analytics,
    transport: createAnalyticsTransport(env.getConfig(), clock),
  };
}

test('events, aliases and profile changes reach the service', async () => {
  const { transport, collector } = await setUp();

  // In base64 the question marks yield a slash and the angle brackets a plus, which a form body
  // must escape: a bare plus would be read back as a space.
  await transport.sendBatch([{ event: 'Größe ???>>>', properties: { time: 5 } }]);
  await transport.alias('old', 'new');
  await transport.setPeople('new', { Scale: 1 });
  await transport.setPeopleOnce('new', { Scale: 2 });

  expect(collector.events()).toMatchObject([
    { event: 'Größe ???>>>', properties: { time: 5 } },
    { event: '$create_alias', properties: { distinct_id: 'old', alias: 'new' } },
  ]);
  expect(collector.profileChanges).toMatchObject([
    { $distinct_id: 'new', $set: { Scale: 1 } },
    { $distinct_id: 'new', $set_once: { Scale: 2 } },
  ]);
  expect(collector.site.requests()[0]?.url.searchParams.get('ip')).toBe('1');
});

test.each(['refuse', 'garbage', 'hang-up', 'stall'] as const)(
  'a service that does "%s" fails the batch',
  async (fault) => {
    const { transport, collector, clock } = await setUp();
    collector.site.misbehave(fault);

    // Caught at once, so the rejection is not reported as unhandled while the test still polls for
    // the request.
    const failure = transport
      .sendBatch([{ event: 'Event', properties: {} }])
      .catch((error: unknown) => error);
    await expect.poll(() => collector.site.requests()).toHaveLength(1);
    // Only a stalled answer needs the clock: 30,000 ms is the transport's own limit.
    if (fault === 'stall') await clock.advance(30_000);

    expect(await failure).toBeInstanceOf(Error);
  },
);
