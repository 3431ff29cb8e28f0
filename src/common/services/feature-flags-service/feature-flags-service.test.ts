import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { FLAGS_PATH } from '@corvantile/stand-ins/flag-proxy/flag-proxy';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FeatureFlagsServiceImpl } from './feature-flags-service.impl';
import { toFeatureVariant } from './features';

const { AdProvider, HighlightsInstreamAd, TftGameWindowOCR, ElectronMigration } = FeatureKey;
async function setUp(env?: Record<string, string>) {
  const bed = await onlineBed(env);
  const analytics = { superPropsSet: vi.fn(), superPropsUnset: vi.fn() };
  const service = bed.own(new FeatureFlagsServiceImpl(bed.env, analytics, bed.bus, bed.clock));
  const readies = bed.heard(CommonEventBusKeys.FEATURE_FLAG_READY);
  // The flag client prints its failures as well as reporting them.
  const printing = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => printing.mockRestore());
  return {
    ...bed,
    ...bed.standIns.flagProxy,
    analytics,
    service,
    readies,
    becomeReady: () => service.init().then(() => expect.poll(() => readies).toHaveLength(1)),
    setUser: (uid: string | null) =>
      bed.bus.dispatchEvent(CommonEventBusKeys.ACCOUNT_DATA_CHANGED, uid ? { uid } : null),
  };
}

test('the flags are answered, announced and reported to analytics', async () => {
  const { service, flags, site, becomeReady, readies, analytics } = await setUp();
  flags.set(TftGameWindowOCR, {}).set(ElectronMigration, { enabled: false });

  await becomeReady();

  const keys = [TftGameWindowOCR, ElectronMigration, HighlightsInstreamAd];
  expect(keys.map((key) => service.getFeatureState(key))).toEqual([true, false, undefined]);
  expect(keys.map((key) => service.isEnabled(key))).toEqual([true, false, false]);
  expect(service.getFeature(AdProvider)).toEqual({ name: 'house', payload: { slots: 1 } });
  expect(service.getFeature(ElectronMigration)).toBeNull();
  expect([...readies[0]!.keys()]).toEqual(Object.values(FeatureKey));
  expect(analytics.superPropsSet).toHaveBeenLastCalledWith({
    Experiments: ['ElectronMigration', 'electron-ad-group.house', 'TftGameWindowOCR'],
  });
  expect(site.requests()[0]?.headers['user-agent']).toBe('corvantile-ow-electron');
});

test('the flags follow the account', async () => {
  const { service, becomeReady, setUser, heard, readies } = await setUp();
  await becomeReady();
  const updates = heard(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON);

  setUser('player-1');
  await expect.poll(() => service.isEnabled(HighlightsInstreamAd)).toBe(true);
  setUser(null);
  await expect.poll(() => service.isEnabled(HighlightsInstreamAd)).toBe(false);

  expect([updates.length, readies.length]).toEqual([2, 1]);
});

test('a silent proxy holds nothing up: every flag is off, and the request is given up', async () => {
  const { service, site, clock, readies } = await setUp();
  site.misbehave('stall');

  await service.init();
  await expect.poll(() => site.requests()).toHaveLength(1);
  await clock.advance(15_000);

  await expect.poll(loggedText).toContain('Unleash error: TimeoutError');
  expect([service.isEnabled(AdProvider), service.getFeatureState(AdProvider), readies]).toEqual([
    false,
    undefined,
    [],
  ]);
  expect([...service.getAllFeatures().values()]).toEqual(Array(9).fill(null));
});

test.each(['<html>', '{}', '{"toggles":[null]}'])(
  'the answer %s leaves the known flags in place',
  async (text) => {
    const { service, site, becomeReady, setUser } = await setUp();
    await becomeReady();
    site.route(FLAGS_PATH, () => new Response(text));

    setUser('player-1');

    await expect.poll(loggedText).toContain('Unleash error:');
    expect(service.isEnabled(AdProvider)).toBe(true);
  },
);

test('an address that is none does not stop the start', async () => {
  const { service } = await setUp({ UNLEASH_URL: 'nowhere' });

  await service.init();

  expect(loggedText()).toContain('Failed to init Unleash client');
  expect(service.getFeature(AdProvider)).toBeNull();
});

test.each([
  ['string', 'text', 'text'],
  ['json', '{broken', null],
  ['number', '3', null],
])('a payload of type %s', (type, value, payload) => {
  expect(toFeatureVariant({ name: 'v', enabled: true, payload: { type, value } })).toEqual({
    name: 'v',
    payload,
  });
});
