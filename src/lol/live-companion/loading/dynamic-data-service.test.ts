import { dispose } from '@corvantile/framework/disposable';
import { VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LcTeamKind } from '@corvantile/game-lol/types/game-flow';
import { PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { backendsBed } from '@corvantile/testing/backends-bed';
import { expect, test, vi } from 'vitest';
import { riotIdOf } from '../live-companion.fixture';
import type { TierData } from '../merging/observed-player';
import { LolDataLoaderServiceImpl } from './data-loader-service';
import { type LcTeamMemberRequest, LolDynamicDataServiceImpl } from './dynamic-data-service';

const OPERATION = 'LolLcTeamSummonerDynamicData';

/** Ten players are asked about, and the first question is answered with a wish for half a minute's pause. */
async function busyBackend() {
  const { clock, backends, gql, asked } = await backendsBed();
  const connection = await gql.getConnection('lol-gql-dynamic-data-Connection');
  const service = new LolDynamicDataServiceImpl({ getConnection: async () => connection }, clock);
  backends.misbehave(OPERATION, {
    instead: () => new Response('{}', { status: 429, headers: { 'retry-after': '30' } }),
  });
  const answers: unknown[] = [];
  const ask = (index: number) =>
    service
      .loadTeamSummonerDynamicData(
        {
          riotId: riotIdOf(PLAYERS[index]!),
          region: PLAYERS[index]!.region,
          role: 'MID',
          teamKind: LcTeamKind.ALLY,
          isBot: false,
          shouldLoadCounterPicks: false,
        },
        VirtualQueue.RANKED_SOLO,
        index,
      )
      .then((answer) => answers.push(answer));
  void ask(0);
  await vi.waitFor(() => expect(asked(OPERATION)).toHaveLength(1));
  backends.behave(OPERATION);
  for (let index = 1; index < 10; index++) void ask(index);
  return { clock, service, answers, asked: () => asked(OPERATION).length };
}

test('a pause that the backend asks for holds up no player for longer than that', async () => {
  const { clock, answers } = await busyBackend();
  await clock.advance(31_000);
  await vi.waitFor(() => expect(answers).toHaveLength(10));
  expect(answers).not.toContain(null);
});

test('what still waits at the end of the match is not asked any more', async () => {
  const { clock, service, answers, asked } = await busyBackend();
  await clock.advance(10_000);
  service.endMatch();
  await clock.advance(60_000);
  expect([answers, asked()]).toEqual([Array(10).fill(null), 1]);
});

/** Two players pick, and the loader has one connection as in the app. */
async function busyLoader() {
  const { clock, backends, gql, asked } = await backendsBed();
  const connection = await gql.getConnection('lol-gql-dynamic-data-Connection');
  const dynamic = new LolDynamicDataServiceImpl({ getConnection: async () => connection }, clock);
  const content = { getStaticData: () => sparse<TierData>({}) };
  const loader = new LolDataLoaderServiceImpl(content, sparse({}), sparse({}), dynamic, clock);
  const riotIds = PLAYERS.slice(0, 2).map(riotIdOf);
  const alliesTeam = riotIds.map((riotId) => sparse<LcTeamMember>({ summoner: sparse({ riotId }) }));
  const state = sparse<LcState>({ queueType: 'RANKED_SOLO', alliesTeam, enemiesTeam: [] });
  return {
    clock,
    backends,
    asked: () => asked(OPERATION),
    pick(championSlug: string, shouldLoadCounterPicks = false) {
      const members = riotIds.map((riotId) =>
        sparse<LcTeamMemberRequest>({
          riotId,
          championSlug,
          shouldLoadCounterPicks,
          teamKind: LcTeamKind.ALLY,
        }),
      );
      loader.loadTeamsSummonersDynamicData(state, members, () => {});
    },
    async end() {
      dispose(loader);
      await vi.waitUntil(() => clock.advance(1000).then(() => clock.pendingTimers === 0), 20_000);
    },
  };
}

test('what a question was to bring that another has overtaken, that one brings', async () => {
  const { clock, asked, pick, end } = await busyLoader();
  pick('ysolde', true);
  await clock.advance(10);
  pick('ysolde');
  await vi.waitUntil(() => clock.advance(10).then(() => asked().length > 2), 20_000);
  await end();
  const ofSecond = asked().filter((variables) => Reflect.get(variables, 'gameName') === PLAYERS[1]!.gameName);
  expect(ofSecond).toContainEqual(expect.objectContaining({ withChampionCounters: true }));
});

test("a player's new pick does not wait for the pause that the one before has met", async () => {
  const { clock, backends, asked, pick, end } = await busyLoader();
  backends.misbehave(OPERATION, { status: 502 });
  pick('ysolde');
  // Each of two players has three tries. Then one goes first.
  await vi.waitUntil(() => clock.advance(200).then(() => asked().length >= 7), 20_000);
  await clock.advance(5000);
  const before = asked().length;
  pick('fenwick');
  await clock.advance(5000);
  await vi.waitFor(() => expect(asked().length).toBeGreaterThan(before));
  expect(asked()[before]).toMatchObject({ championSlug: 'fenwick' });
  await end();
});
