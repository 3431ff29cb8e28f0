import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { pauseChallengeMutationRequest } from './challenge-requests';
import * as dynamic from './dynamic-requests';
import type { Connection, RequestClock } from './request-kinds';
import * as content from './static-requests';

type Request = (clock: RequestClock, connection: Connection) => Promise<unknown>;

const NEVER = new Promise<never>(() => {});
const ysolde = { championSlug: 'ysolde' };

/** Runs a request to its end against a backend that always gives this answer. */
async function run(request: Request, answer: unknown) {
  const { clock } = testBed();
  const start = clock.monotonic();
  const sentAt: number[] = [];
  async function rawRequest() {
    sentAt.push(clock.monotonic() - start);
    return answer;
  }
  const result = request(clock, { rawRequest, outwaitPause: async () => {} } as unknown as Connection).catch(
    String,
  );
  await clock.advance(600_000);
  return { result: await result, sentAt };
}

const builds: Request = (...to) => dynamic.fetchLiveCompanionChampionBuildDataWithRetry(...to, ysolde);
const insights: Request = (...to) => dynamic.fetchLiveCompanionMatchupInsights(...to, { slug: 'ysolde' });

test.each<[string, Request, unknown, number[], unknown, string]>([
  [
    'static data, refused',
    (...to) => content.fetchLiveCompanionStaticData(...to, {}),
    null,
    [0, 4000, 12_000],
    'Error: Invalid data',
    'unable fetch live companion static data',
  ],
  [
    'Mayhem augments, stalled',
    content.fetchMayhemAugmentsCatalog,
    NEVER,
    [0, 32_000, 66_000],
    'Error: Invalid data',
    'timeout 30000ms exceeded',
  ],
  ['builds, refused', builds, null, [0, 2000, 6000], null, 'unable fetch champion builds'],
  ['builds, stalled', builds, NEVER, [0, 62_000, 126_000], null, 'Failed champion build loading for ysolde'],
  ['insights, refused', insights, null, [0], null, 'Matchup insights loaded'],
  ['insights, stalled', insights, NEVER, [0], null, 'unable fetch matchup insights {"msg":"Failed matchup'],
  [
    'a challenge, stalled',
    (...to) => pauseChallengeMutationRequest(...to, { id: 'a' }),
    NEVER,
    [0, 7000, 16_000],
    null,
    'unable to pause challenge mutation',
  ],
  [
    'the fifth member, refused',
    (...to) => dynamic.fetchLiveCompanionAramSummonerDynamicData(...to, ysolde, 4),
    null,
    [200, 2200, 6200],
    null,
    'Executed - fetch lc aram team summoner dynamic data {"index":4,"delay":200}',
  ],
])('%s', async (_, request, answer, sentAt, result, logged) => {
  expect(await run(request, answer)).toEqual({ sentAt, result });
  expect(loggedText()).toContain(logged);
});

test.each([
  ['lol_game_started', null, 1],
  ['lol_game_started', { errors: null }, 1],
  ['lol_game_started', { errors: [] }, 3],
  ['lol_game_finished', null, 3],
  ['lol_game_finished', { match: {}, errors: [{ message: 'no timeline' }] }, 1],
  ['lol_game_leave', { errors: null }, 3],
] as const)('%s, answered with %j, is sent %i times', async (status, gameUpdate, tries) => {
  const variables = {
    matchId: '1',
    region: 'EUW',
    gameName: 'A',
    tagLine: 'B',
    status,
    match: 'x'.repeat(5000),
  } as const;

  const { sentAt } = await run(
    (...to) => dynamic.lolGameUpdateMutationRequest(...to, variables),
    gameUpdate && { lol: { gameUpdate } },
  );

  expect(sentAt).toHaveLength(tries);
  expect(loggedText()).not.toContain('xxxx');
});
