/*
 * Runs the tier metrics service against the test backends and counts the queries that reach them.
 * The tests cover the sharing of loads and results, the choice of a role, repeats after a failure,
 * and what is left of a load after a reset.
 */
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { expect, test, vi } from 'vitest';
import { backendsBed } from '../backends.fixture';
import { LolLcSummonerTierMetricsServiceImpl } from './tier-metrics-service';

const QUERY = 'InGameOverlayTierMetricQuery';

async function setUp() {
  const bed = await backendsBed();
  const service = bed.own(new LolLcSummonerTierMetricsServiceImpl(bed.bus, bed.gql, bed.clock));
  // Holds what `isLoading` says at each announcement. False shows that the request was removed
  // before the event went out.
  const loadingAtEvents: boolean[] = [];
  bed.own(
    bed.bus.addEventListener(LolEventBusKeys.LOL_SUMMONER_STATE_CHANGED, () =>
      loadingAtEvents.push(service.isLoading()),
    ),
  );
  return { ...bed, service, loadingAtEvents };
}

// Both tiers give the key SILVER-SUPPORT, so they share one promise while loading and one result
// afterwards.
test('the unranked share the goals of silver, which are loaded once', async () => {
  const { service, asked, loadingAtEvents } = await setUp();
  const load = service.fetchTierMetrics('UNRANKED', 'SUPPORT', 'ysolde');
  expect(service.fetchTierMetrics('SILVER', 'SUPPORT', 'ysolde')).toBe(load);
  expect([service.isLoading(), service.getTierMetrics('SILVER', 'SUPPORT', 'ysolde')]).toEqual([true, null]);
  await load;

  expect(await service.fetchTierMetrics('SILVER', 'SUPPORT', 'ysolde')).toMatchObject({ csm: 1.2 });
  expect(service.getTierMetrics('UNRANKED', 'SUPPORT', 'ysolde')).toBe(await load);
  expect(asked(QUERY)).toEqual([
    { championSlug: 'ysolde', queue: 'RANKED_SOLO', tier: 'SILVER', rolename: 'SUPPORT' },
  ]);
  expect(loadingAtEvents).toEqual([false]);
});

test("without a role the champion's usual one is taken, and else the middle lane", async () => {
  const { service, asked, backends } = await setUp();
  const topLaner = PLAYERS[0]!.champion.slug;
  await service.fetchTierMetrics('GOLD', null, topLaner);
  backends.misbehave('LolChampionDefaultRoles', 'refuse');
  // Another tier gives another key, so this call loads anew instead of returning the result for
  // GOLD. The refused role query then leads to MID.
  await service.fetchTierMetrics('IRON', null, topLaner);
  expect(asked(QUERY)).toMatchObject([{ rolename: 'TOP' }, { rolename: 'MID' }]);
  expect(service.getTierMetrics('GOLD', null, topLaner)).not.toBeNull();
});

test('a failure is announced, and the next call asks again, or else the clock', async () => {
  const { service, whileRefused, loadingAtEvents, clock } = await setUp();
  const fetch = () => service.fetchTierMetrics('GOLD', 'MID', 'ysolde');
  expect(await whileRefused(QUERY, fetch)).toBeNull();
  expect(loadingAtEvents).toEqual([false]);
  // The failure was not stored, so this call sends a new query.
  expect(await fetch()).not.toBeNull();

  service.resetData();
  expect(await whileRefused(QUERY, fetch)).toBeNull();
  await clock.advance(10_000);
  // The key is already known as a repeat, and repeats don't count as loading.
  expect(service.isLoading()).toBe(false);
  await vi.waitFor(() => expect(service.getTierMetrics('GOLD', 'MID', 'ysolde')).not.toBeNull());
});

// With a role given, the champion is not part of the key: ysolde and ulla both come to GOLD-MID. A
// late answer that was stored would be served to the wrong champion.
test("an answer for the last match's champion doesn't serve the next", async () => {
  const { service } = await setUp();
  const load = service.fetchTierMetrics('GOLD', 'MID', 'ysolde');
  service.resetData();
  expect(service.isLoading()).toBe(false);
  await load;
  expect(service.getTierMetrics('GOLD', 'MID', 'ulla')).toBeNull();
});

// This refusal is stored as null, which counts as an answer. The second call finds it without a
// query, and no timer is left for a repeat.
test('figures that the backend refuses are not asked for again in the same match', async () => {
  const { service, backends, asked, clock } = await setUp();
  backends.failingFields.add('performanceTrackerMetrics');
  backends.errorCode = 'NOT_FOUND';
  for (let count = 0; count < 2; count++)
    expect(await service.fetchTierMetrics('GOLD', 'MID', 'ysolde')).toBeNull();
  expect([asked(QUERY).length, clock.pendingTimers]).toEqual([1, 0]);
});
