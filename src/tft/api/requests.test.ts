import {
  GqlConnectionType,
  type GraphqlRequestConnector,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import { recordsOf } from '@corvantile/game-lol/rules/content';
import type { TftOverlayDynamicDataQueryVariables } from '@corvantile/game-tft/api/dynamic/operations.generated';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import { realSizeDataSet } from '@corvantile/stand-ins/tft/data-set/data-set';
import { CURRENT_SET, OVERRIDE_QUEUE_ID, OVERRIDE_SET } from '@corvantile/stand-ins/tft/data-set/patches';
import { PLAYERS } from '@corvantile/stand-ins/tft/data-set/players';
import { backendsBed } from '@corvantile/testing/backends-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, onTestFinished, test } from 'vitest';
import * as api from './requests';

const CURRENT = getStringByGameSet(CURRENT_SET);

/** The real connector and the stand-in backends. A GraphQL error in any answer fails the test. */
async function setUp() {
  const { standIns, clock, gql } = await backendsBed();
  const connect = async (type: GqlConnectionType) => [clock, await gql.getConnection(type)] as const;
  onTestFinished(() => expect(loggedText()).not.toMatch(/Request (failed|completed with error)/));
  return {
    standIns,
    store: await connect(GqlConnectionType.TFT_GQL_STATIC_DATA_CONNECTION),
    dynamic: await connect(GqlConnectionType.TFT_GQL_DYNAMIC_DATA_CONNECTION),
  };
}

const allOfSet = (set: string): TftOverlayDynamicDataQueryVariables => ({
  metaCompsFilter: { set: [set] },
  metaCompsSort: ['TIER_DESC', 'UPDATED_AT_DESC'],
  metaCompsSize: 200,
  communityCompsFilter: { set: [set], isExported: true },
  communityCompsSize: 30,
  myCompsFilter: { set: [set], isExported: true },
  myCompsSize: 30,
  topChampionsPerItemFilter: { set },
  metricsItemsFilter: { set, tiers: ['DIAMOND'], region: 'ALL' },
});

const slugsOf = (list?: { slug: string | null }[] | null) => list?.map(({ slug }) => slug);
const filterOf = ({ gameName, tagLine }: { gameName: string; tagLine: string }) =>
  ({ gameName, tagLine, region: 'EUW', set: CURRENT }) as const;

describe('against the backends', () => {
  test('a set of real size comes whole, its long lists in two pages', async () => {
    const { standIns, store, dynamic } = await setUp();
    standIns.tftBackends.dataSet = realSizeDataSet();

    const content = await api.fetchTftOverlayStaticData(...store, {
      filterBySet: fieldEquals('gameSet', 'set15'),
    });
    const { tft } = await api.fetchTftOverlayDynamicData(...dynamic, allOfSet('15'));

    const champions = new Set(slugsOf(recordsOf(content.champions)));
    const items = [...recordsOf(content.gameItems1), ...recordsOf(content.gameItems2)];
    const augments = [...recordsOf(content.hextechAugments1), ...recordsOf(content.hextechAugments2)];
    const compositions = [tft?.metaCompositions, tft?.publicCompositions, tft?.myCompositions].flatMap(
      (list) => list?.items ?? [],
    );
    expect([
      champions.size,
      ...[items, augments, compositions].map((list) => new Set(slugsOf(list)).size),
    ]).toEqual([200, 400, 400, 260]);
    expect(new Set([...items, ...augments].map(({ gameSet }) => gameSet))).toEqual(new Set(['set15']));

    for (const { formation, guide } of compositions) {
      for (const positions of [formation, guide?.early?.formation, guide?.mid?.formation].map(
        (board) => board?.positions ?? [],
      )) {
        expect(new Set(positions.map(({ coordinates }) => coordinates)).size).toBe(positions.length);
        expect(
          positions.filter(({ champion }) => champion && !champions.has(champion.champion!.slug)),
        ).toEqual([]);
      }
    }
  }, 60_000);

  test('the set mapping names a queue that is played in another set', async () => {
    const { store } = await setUp();
    const { appSettings, gameSetOverrides } = await api.fetchTftOverlayGameSetData(...store);
    expect(recordsOf(appSettings)[0]?.gameSetsMapping).toContainEqual({
      gameSet: CURRENT_SET,
      minGameVersion: '16.16',
    });
    expect(recordsOf(gameSetOverrides)).toEqual([{ set: OVERRIDE_SET, id: OVERRIDE_QUEUE_ID }]);
  });

  test('compositions come by list, by what the player owns, and as statistics', async () => {
    const { dynamic } = await setUp();
    const list = { filter: { set: [CURRENT], isExported: true }, size: 5, cursor: null };
    const community = await api.fetchTftOverlayCommunityCompositionsData(...dynamic, list);
    const own = await api.fetchTftOverlayMyCompositionsData(...dynamic, list);
    const recommended = await api.fetchTftOverlayRecommendedCompositions(...dynamic, {
      championsFilter: { set: CURRENT, champion: ['vesper', 'murk', 'odrin'], gameStage: null },
      augmentsFilter: { set: CURRENT, augment: [] },
    });
    const metrics = await api.fetchTftOverlayCurrentSummonerSpecificData(...dynamic, {
      compositionsRanks: ['GOLD'],
      currentSet: CURRENT,
    });

    expect(community.tft?.publicCompositions?.pageInfo).toMatchObject({ hasNextPage: true, totalItems: 6 });
    expect(slugsOf(own.tft?.myCompositions?.items)).toEqual(['my-ysolde-carry', 'dragon-test']);
    expect(slugsOf(recommended.tft?.recommendedCompositionsByChampions?.items)?.[0]).toBe('winter-shades');
    expect(recommended.tft?.recommendedCompositionsByAugments?.items).toEqual([]);
    const names = metrics.tft?.metrics?.compositions?.list?.data?.map(({ top2Traits }) =>
      JSON.stringify(top2Traits),
    );
    expect(new Set(names).size).toBe(5);
  });

  test('profiles come one for each filter, and without badges where those are skipped', async () => {
    const { dynamic } = await setUp();
    const lobby = {
      filter: [...PLAYERS, { gameName: 'Nobody', tagLine: '0' }].map(filterOf),
      queue: 'RANKED' as const,
      patches: [],
    };
    const profilesOf = async (skipBadges: boolean) =>
      (await api.fetchTftOverlayPreGameData(...dynamic, { ...lobby, skipBadges })).tft?.profile ?? [];

    const results = await profilesOf(false);
    expect(results.map(({ profile, error }) => profile?.info?.gameName ?? error?.message)).toEqual([
      ...PLAYERS.map(({ gameName }) => gameName),
      'NOT_FOUND',
    ]);
    expect(slugsOf(results[1]?.profile?.badges)).toEqual(['hot-streak', 'loyalist']);
    expect((await profilesOf(true))[1]?.profile).not.toHaveProperty('badges');

    const history = await api.fetchTftOverlayMatchHistoryData(...dynamic, lobby);
    const places = history.tft?.profile?.map(({ profile }) =>
      profile?.stats?.matches?.items?.map(({ placement }) => placement),
    );
    expect(places).toEqual([...PLAYERS.map((player) => player.places), undefined]);
  });
});

describe('retries', () => {
  type Request = (clock: api.RequestClock, connection: GraphqlRequestConnector) => Promise<unknown>;

  const NEVER = new Promise<never>(() => {});
  const PARTIAL = { tft: null };
  const own: Request = (...to) => api.fetchTftOverlayMyCompositionsData(...to, { size: 30 });
  const recommended: Request = (...to) =>
    api.fetchTftOverlayRecommendedCompositions(...to, { championsFilter: {}, augmentsFilter: {} });
  const withErrors = (_: number, heedsErrors: boolean) => (heedsErrors ? null : PARTIAL);

  test.each<[string, Request, (tries: number, heedsErrors: boolean) => unknown, number[], unknown, RegExp]>([
    [
      'refused',
      own,
      () => null,
      [0, 4000, 12_000],
      'Error: Invalid data',
      /unable fetch tft overlay my compositions \{"msg":".*","size":30\}/,
    ],
    [
      'stalled',
      api.fetchTftOverlayGameSetData,
      () => NEVER,
      [0, 34_000, 72_000],
      'Error: Invalid data',
      /unable fetch tft overlay ame set data/,
    ],
    [
      'refused once',
      own,
      (tries) => (tries > 1 ? PARTIAL : null),
      [0, 4000],
      PARTIAL,
      /fetch tft overlay my compositions retry/,
    ],
    ['data beside errors is taken', own, withErrors, [0], PARTIAL, /tft overlay my compositions data/],
    [
      'but not for recommendations',
      recommended,
      withErrors,
      [0, 4000, 12_000],
      'Error: Invalid data',
      /unable fetch tft overlay recommended/,
    ],
  ])('%s', async (_, request, answer, times, outcome, logged) => {
    const { clock } = testBed();
    const start = clock.monotonic();
    const sentAt: number[] = [];
    async function rawRequest(options: { takeIntoAccountGqlSchemaErrors: boolean }) {
      return answer(sentAt.push(clock.monotonic() - start), options.takeIntoAccountGqlSchemaErrors);
    }
    const result = request(clock, {
      rawRequest,
      outwaitPause: async () => {},
    } as unknown as GraphqlRequestConnector).catch(String);
    await clock.advance(600_000);

    expect(await result).toEqual(outcome);
    expect(sentAt).toEqual(times);
    expect(loggedText()).toMatch(logged);
  });
});
