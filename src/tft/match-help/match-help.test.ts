/*
 * Tests what helps a player during a match: the lobby's profiles, match histories, the rank's
 * statistics and recommended compositions. helpBed stands in for the backend and for the sources
 * of set, version and patches. A request stays open until answer resolves the oldest one or fail
 * lets its time run out, and answer returns the variables, so undefined means that nothing was
 * asked. The content of the world object may be changed in the middle of a test, because the
 * sources read it anew at every call. Retries are made visible by moving the clock.
 */
import type { GraphqlRequestConnector } from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { noteGaps } from '@corvantile/common/services/gql-api-service/partial-answers';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { GameQueueType as Queue } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { resetState } from '@corvantile/game-lol/client/lcu-state';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftSynergy } from '@corvantile/game-tft/rules/synergies';
import { NO_STATIC_DATA, type TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import { GameSet } from '@corvantile/game-tft/types/game-set';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, it } from 'vitest';
import { TftCompetitorsMatchHistoryServiceImpl } from './match-history-service';
import { TftPreGameDataServiceImpl } from './pre-game-data-service';
import { recommendationFilterOf } from './recommendation-filter';
import { TftRecommendedCompositionsServiceImpl } from './recommended-compositions-service';
import { TftCurrentSummonerSpecificDataServiceImpl } from './summoner-metrics-service';

/**
 * The version "16.24" in the tests matches patchRiotApi, and what the requests then carry is the
 * patch "18.8".
 */
const PATCHES = {
  current: { patch: '18.8', patchRiotApi: '16.24', set: 'set18', releaseDate: '2001-01-01' },
};
const champion = (slug: string) => sparse<TftConnectedChampion>({ slug, name: slug, cost: 1 });
const player = (riotId: string) => ({ riotId, region: 'EUW' });

/**
 * The trait's name is the mark by which a test tells one set's content from another's. The augment
 * "key" is one to build around, which the recommendations test needs.
 */
function setWith(traitName: string): TftStaticData {
  const synergies = [sparse<TftSynergy>({ slug: 'trait', name: traitName })];
  return {
    connectedChampions: [champion('a')],
    connectedSynergies: synergies,
    connectedSynergiesDict: dictByKey(synergies, 'slug'),
    hextechAugmentsDict: { key: sparse<TftAugment>({ slug: 'key', tier: '1', isBuildAround: true }) },
  };
}

/** The backend answers only when the test says so. */
function helpBed() {
  const bed = testBed();
  // Tests change these fields while the services run, for example to let the set arrive late or to
  // open the overlay, on which repeated requests depend.
  const world = {
    content: setWith('Moon'),
    gameSet: GameSet.SET_18 as GameSet,
    gameVersion: '16.24' as string | null,
    patches: PATCHES as unknown,
    load: Promise.resolve(),
    isOverlayOpen: false,
  };
  const requests: { variables: unknown; resolve: (data: unknown) => void }[] = [];
  // The promise has no way to reject. A failed request is therefore one that nobody answers until
  // the time is over.
  const rawRequest = ({ variables }: { variables: unknown }) =>
    new Promise((resolve) => requests.push({ variables, resolve }));
  const { signal } = new AbortController();
  const sources = {
    ...bed,
    gql: {
      getConnection: async () =>
        ({ rawRequest, signal, outwaitPause: async () => {} }) as unknown as GraphqlRequestConnector,
    },
    data: {
      getGameSet: () => world.gameSet,
      getGameVersion: () => world.gameVersion,
      loaded: () => world.load,
      isActive: () => world.isOverlayOpen,
    },
    staticData: {
      getStaticData: () => world.content,
      // A getter, so that a change of world.patches is seen; a plain property would keep the value
      // from the start.
      get currentGamePatches() {
        return world.patches as typeof PATCHES;
      },
    },
  };

  /** Answers the oldest open request, and gives its variables. */
  async function answer(tft: unknown, errors: object[] = []): Promise<unknown> {
    // Requests are sent only after some promises have settled, so the queue may still be empty
    // without this step. The one at the end lets the service work through the answer before the
    // test goes on.
    await bed.clock.advance(0);
    const request = requests.shift();
    const data = { tft };
    // The errors are noted for this very data object, so that has to happen before the object is
    // handed over.
    noteGaps(data, errors);
    request?.resolve(data);
    await bed.clock.advance(0);
    return request?.variables;
  }

  /** Lets every try of the open requests run out of time. */
  async function fail(): Promise<void> {
    // Long enough for the request and its repetitions to be given up. The open requests are then
    // dropped, or the next answer would go to one that has already timed out.
    await bed.clock.advance(3 * MINUTE);
    requests.length = 0;
  }

  return { ...bed, world, sources, answer, fail };
}

describe('the lobby', () => {
  const profile = (gameName: string, tagLine: string) => ({ profile: { info: { gameName, tagLine } } });

  function lobbyBed() {
    const bed = helpBed();
    const preGame = bed.own(new TftPreGameDataServiceImpl(bed.sources));
    // The phase defaults to a running match, because a queue that is seen in the lobby does not
    // count yet.
    const enter = (queueType: Queue | null, flowPhase: Phase = Phase.InProgress) =>
      bed.bus.dispatchEvent(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, {
        ...resetState(),
        flowPhase,
        queueType,
      });
    // A test thus begins in a ranked match unless it enters another queue.
    enter(Queue.RANKED_TFT);
    return { ...bed, preGame, enter };
  }

  // Soul Brawl is asked for as ranked. Version 16.23 matches no patch, so the list of patches is
  // empty but the question is still sent. For the set revival nothing is asked at all.
  it.each([
    [Queue.TFT_SOUL_BRAWL, '16.24', { queue: 'RANKED', skipBadges: false, patches: ['18.8'] }],
    [Queue.RANKED_TFT_PAIRS, '16.23', { queue: 'DOUBLE_UP', skipBadges: true, patches: [] }],
    [Queue.TFT_SET_REVIVAL, '16.24', undefined],
  ])(
    'asks in %s at version %s for the players that have a whole name and a region',
    async (queue, version, expected) => {
      const { world, preGame, enter, answer } = lobbyBed();
      world.gameVersion = version;
      enter(queue);
      // Of the three, "No tag" has no tag and the last has no region. The first also shows that a
      // percent sign and a space in a name get through unchanged.
      void preGame.fetchData([player('100% Me#EUW'), player('No tag'), { riotId: 'No#region' }]);
      const filter = [{ gameName: '100% Me', tagLine: 'EUW', region: 'EUW', set: '18' }];
      expect(await answer({})).toEqual(expected && { ...expected, filter });
    },
  );

  it.each([
    ['comes', PATCHES, ['18.8']],
    ['cannot be had', null, []],
  ])("waits for this match's set, version and patches, which %s", async (_, patches, expected) => {
    const { world, preGame, answer } = lobbyBed();
    const { promise, resolve } = Promise.withResolvers<void>();
    // The last match was one of an old set, and the overlay has not opened yet.
    Object.assign(world, { load: promise, gameSet: GameSet.SET_15, gameVersion: null });
    void preGame.fetchData([player('Me#1')]);
    // While the set is loading no request may leave, as it would carry the old set, but the
    // service already says that it is loading.
    expect([await answer({}), preGame.isLoading]).toEqual([undefined, true]);
    // The world changes before the promise resolves, so the service finds the new values as soon
    // as it goes on.
    Object.assign(world, { gameSet: GameSet.SET_18, gameVersion: '16.24', patches });
    resolve();
    expect(await answer({})).toMatchObject({ patches: expected, filter: [{ set: '18' }] });
  });

  it("knows the match's queue without a request, until the next match", () => {
    const { preGame, enter, heard } = lobbyBed();
    const changes = heard(Event.TFT_PRE_GAME_DATA_CHANGED);
    // Enters a state and reads the queue at once, without moving the clock, so the answer cannot
    // come from a request.
    const queueAfter = (...state: Parameters<typeof enter>) => {
      enter(...state);
      return preGame.getPreGameData().currentQueue;
    };
    // The normal queue does not replace the turbo one while its phase is the lobby; it does so
    // when that match runs.
    expect([
      queueAfter(Queue.RANKED_TFT_TURBO),
      queueAfter(Queue.NORMAL_TFT, Phase.Lobby),
      queueAfter(Queue.NORMAL_TFT),
      queueAfter(null),
    ]).toEqual([Queue.RANKED_TFT_TURBO, Queue.RANKED_TFT_TURBO, Queue.NORMAL_TFT, null]);
    // Four states, but three announcements: the one from the lobby changes nothing. The ranked
    // queue set by lobbyBed came before the listening began.
    expect(changes).toHaveLength(3);
  });

  it('keeps the profiles that came beside an error, and all of them after a failed request', async () => {
    const { preGame, answer, fail, heard } = lobbyBed();
    const [errors, changes] = [heard(Event.TFT_PRE_GAME_DATA_ERROR), heard(Event.TFT_PRE_GAME_DATA_CHANGED)];
    preGame.setCurrentSummoner(player('Me#1'));
    void preGame.fetchData([]);
    // "me" and "Me" with the same tag are two profiles, and the player's own is found by exact
    // case although the other comes first. The error between them is announced without costing
    // either profile.
    await answer({ profile: [profile('me', '1'), { error: { message: 'NOT_FOUND' } }, profile('Me', '1')] });
    void preGame.fetchData([]);
    // The failed request adds an error but no further change, so the two profiles stay.
    await fail();
    expect([errors, changes.map((list) => list?.length)]).toEqual([
      ['NOT_FOUND', 'API_ERROR'],
      [undefined, 2],
    ]);
    expect([preGame.currentSummonerData?.info?.gameName, preGame.isLoading]).toEqual(['Me', false]);
  });

  it('asks again after a failure and an answer without profiles while the overlay is open', async () => {
    const { preGame, world, answer, fail, clock, heard } = lobbyBed();
    const errors = heard(Event.TFT_PRE_GAME_DATA_ERROR);
    // With the overlay open, the service asks again by itself after a failure.
    world.isOverlayOpen = true;
    void preGame.fetchData([]);
    await fail();
    await clock.advance(MINUTE);
    // An answer without profiles is no error to announce, which is why the list of errors ends
    // with one entry, but it has to be followed by another request.
    await answer({ profile: null });
    await clock.advance(80_000);
    await answer({ profile: [profile('Me', '1')] });
    expect([preGame.getPreGameData().competitors?.length, errors]).toEqual([1, ['API_ERROR']]);
  });

  // A message such as INTERNAL_SERVER_ERROR may pass and is worth another request; NOT_FOUND and
  // FORBIDDEN are refusals, and repeating the question would not help.
  const failed = (message: string) => ({ profile: null, error: { message } });
  it.each([
    ['one player has a passing error', 4, [profile('Me', '1'), failed('INTERNAL_SERVER_ERROR')], ''],
    ['one player is refused', 1, [profile('Me', '1'), failed('NOT_FOUND')], ''],
    ['the whole list has a passing error', 5, null, 'INTERNAL_SERVER_ERROR'],
    ['the whole list is refused', 1, null, 'FORBIDDEN'],
  ])('where %s, asks %i times in three minutes', async (_, expected, list, message) => {
    const { preGame, world, answer, clock, heard } = lobbyBed();
    const errors = heard(Event.TFT_PRE_GAME_DATA_ERROR);
    world.isOverlayOpen = true;
    void preGame.fetchData([]);
    let count = 0;
    // The pauses double from ten seconds and come to 150 seconds. A list that fails as a whole is
    // asked for at all five points, one with a single failing player at the first four.
    for (const pause of [0, 10_000, 20_000, 40_000, 80_000]) {
      await clock.advance(pause);
      // A pause counts only if a request was open, since answer otherwise returns undefined.
      if (await answer({ profile: list }, message ? [{ message }] : [])) count++;
    }
    // However many requests there were, the error is announced once, and the profile that came
    // beside it is kept.
    expect([count, errors.length, preGame.getPreGameData().competitors?.length]).toEqual([
      expected,
      1,
      list ? 1 : undefined,
    ]);
  });

  it("does not show the last match's players in the next", async () => {
    const { preGame, answer, clock } = lobbyBed();
    void preGame.fetchData([]);
    // The request has to be on its way before the reset; otherwise there would be no late answer
    // to drop.
    await clock.advance(0);
    preGame.reset();
    await answer({ profile: [profile('Old', '1')] });
    // The queue is still known after the reset, while the profiles are not.
    expect(preGame.getPreGameData()).toEqual({
      competitors: null,
      currentSummoner: null,
      currentQueue: Queue.RANKED_TFT,
    });
  });
});

it('keeps a match history, but neither a failure nor an error in its place', async () => {
  const { sources, answer, fail, bus, own } = helpBed();
  const histories = new TftCompetitorsMatchHistoryServiceImpl(sources, { currentQueue: Queue.RANKED_TFT });
  const loading: boolean[] = [];
  // The state is read inside the listener, so the list shows what a view would find at the moment
  // of the event.
  own(
    bus.addEventListener(Event.TFT_MATCH_HISTORY_DATA_CHANGED, () => loading.push(histories.getIsLoading())),
  );
  const ask = (riotId = 'You#1') => void histories.fetchData(player(riotId));
  // Without a tag the player cannot be asked for, and no loading state is announced.
  ask('No tag');
  ask();
  await fail();
  ask();
  await answer({ profile: [{ error: { message: 'INTERNAL' } }] });
  ask();
  await answer({ profile: [{ profile: { stats: { matches: { items: [{ placement: 3 }] } } } }] });
  ask();
  // Three questions each give true and then false: one runs out of time, one brings an error, one
  // succeeds. The last ask finds the history and announces nothing.
  expect(loading).toEqual([true, false, true, false, true, false]);
  expect([...histories.getMatchHistoryData().values()]).toEqual([
    { riotId: 'You#1', matchHistoryData: [{ placement: 3 }] },
  ]);
});

describe("the rank's statistics", () => {
  // The composition "s" names the same trait twice, so its joined name is the trait's name twice,
  // such as "Moon Moon". The one without details shows that incomplete entries do no harm.
  const STATISTICS = {
    metrics: {
      compositions: {
        list: {
          data: [
            { slug: 'incomplete', details: null },
            { slug: 's', top2Traits: { trait1Slug: 'trait', trait2Slug: 'trait' }, details: {} },
          ],
        },
      },
    },
  };

  function metricsBed(tier?: string) {
    const bed = helpBed();
    const metrics = bed.own(
      new TftCurrentSummonerSpecificDataServiceImpl(bed.sources, {
        currentSummonerData: { rank: { tier } } as never,
      }),
    );
    // Puts new content in place, tells of it, and answers a request if the event has caused one.
    // Without an open request, answer merely lets the work settle.
    async function load(content: TftStaticData): Promise<void> {
      bed.world.content = content;
      bed.bus.dispatchEvent(Event.TFT_STATIC_DATA_CHANGED);
      await bed.answer(STATISTICS);
    }
    return { ...bed, metrics, load, name: () => metrics.getMetricsData()?.compositionsStatsDict.s?.name };
  }

  // Iron is asked for as Bronze. An unknown tier and a missing one both fall back to Gold.
  it.each([
    ['IRON', 'BRONZE'],
    ['MASTER', 'MASTER'],
    ['WOOD', 'GOLD'],
    [undefined, 'GOLD'],
  ])('are, for %s, those of %s, and asked for once', async (tier, asked) => {
    const { metrics, answer } = metricsBed(tier);
    metrics.start();
    expect(await answer(STATISTICS)).toEqual({ compositionsRanks: [asked], currentSet: '18' });
    metrics.start();
    // The second start finds the statistics present, so no request is open and answer gives
    // undefined.
    expect([metrics.getFiltersHash(), await answer(STATISTICS)]).toEqual([`${asked}-18-null`, undefined]);
  });

  it('are asked for again after a failure while the overlay is open', async () => {
    const { metrics, world, answer, fail, clock, name } = metricsBed();
    world.isOverlayOpen = true;
    metrics.start();
    await fail();
    // Ten seconds after the failure the next request is due, and its answer is joined as usual.
    await clock.advance(10_000);
    await answer(STATISTICS);
    expect(name()).toBe('Moon Moon');
  });

  it('are one question, however often something tells of the match during an outage', async () => {
    const { metrics, world, bus, answer, clock } = metricsBed();
    world.isOverlayOpen = true;
    metrics.start();
    // Both events could each set off a question while the first is still open.
    bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, null);
    bus.dispatchEvent(Event.TFT_STATIC_DATA_CHANGED);
    const asked: unknown[] = [];
    for (const pause of [0, 10_000, 20_000]) {
      await clock.advance(pause);
      // The first answer takes the request that is due, and the second shows that there was no
      // other beside it. The event for the unchanged set must not add one either.
      asked.push(await answer({ metrics: null }), await answer({ metrics: null }));
      bus.dispatchEvent(Event.TFT_GAME_SET_CHANGED, world.gameSet);
    }
    const question = { compositionsRanks: ['GOLD'], currentSet: '18' };
    expect(asked).toEqual([question, undefined, question, undefined, question, undefined]);
    metrics.stop();
  });

  it('are not asked for again once they are refused', async () => {
    const { metrics, world, bus, answer, clock } = metricsBed();
    world.isOverlayOpen = true;
    metrics.start();
    await answer({ metrics: null }, [{ message: 'FORBIDDEN' }]);
    bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, null);
    // No request and no waiting timer: the refusal is final for this question, even when the
    // lobby's data change.
    expect([await answer({}), clock.pendingTimers]).toEqual([undefined, 0]);
  });

  it("wait for the set's content when they come before it", async () => {
    const { metrics, world, answer, load, name } = metricsBed();
    world.content = NO_STATIC_DATA;
    metrics.start();
    // The answer comes while there are no traits to name the compositions with, so it has to be
    // held back and joined when the content arrives.
    await answer(STATISTICS);
    expect(metrics.getMetricsData()).toBeUndefined();
    await load(setWith('Moon'));
    expect(name()).toBe('Moon Moon');
  });

  it("of a new set do not stay joined with the last set's content", async () => {
    const { world, bus, answer, load, name } = metricsBed();
    // The set is changed in the same expression as the event, so listeners that ask the source
    // find the same set as in the payload. No start is needed for this question.
    bus.dispatchEvent(Event.TFT_GAME_SET_CHANGED, (world.gameSet = GameSet.SET_19));
    await answer(STATISTICS);
    // The statistics for set 19 came while the content was still that of "Moon". They have to be
    // joined again, or the old name would remain.
    await load(setWith('Sun'));
    expect(name()).toBe('Sun Sun');
  });
});

describe('recommendations', () => {
  // The hash joins champions, augments, set, patch and a last part that is ANY up to round 3-2 and
  // null from 3-3 or without a round. The order in which champions are owned does not matter: both
  // a, b and b, a give "b-a". One champion alone has a hash but not enough data, one augment is
  // enough, and with neither there is no filter.
  it.each([
    [['a', 'b'], [], '3-2', 'b-a--18-18.8-ANY', true],
    [['b', 'a'], [], '3-3', 'b-a--18-18.8-null', true],
    [['a'], [], null, 'a--18-18.8-null', false],
    [[], ['x'], '2-1', '-x-18-18.8-ANY', true],
    [[], [], '2-1', undefined, undefined],
  ])('for %j and %j in round %s are filed under %s', (champions, augments, round, hash, isAsked) => {
    const owned = { champions: champions.map(champion), augments: augments.map((slug) => ({ slug })) };
    const filter = recommendationFilterOf({
      ...owned,
      round,
      gameSet: GameSet.SET_18,
      gameVersion: '16.24',
      patches: PATCHES,
    });
    expect([filter?.hash, filter?.hasEnoughData]).toEqual([hash, isAsked]);
  });

  function adviceBed() {
    const bed = helpBed();
    let owned: string[] = [];
    const live = {
      getUniqueLiveGameChampions: () => owned.map(champion),
      getPickedAugments: () => null,
      getCurrentRound: () => '2-2',
    };
    const advice = new TftRecommendedCompositionsServiceImpl(bed.sources, live);
    const announced = bed.heard(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED);
    return {
      ...bed,
      advice,
      loading: bed.heard(Event.TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED),
      announced: () => announced.map((data) => data?.compositionsByChampions?.map(({ slug }) => slug)),
      recommend: (...items: object[]) => bed.answer({ recommendedCompositionsByChampions: { items } }),
      // What the player owns is set before the question, because the service reads it from the
      // live data and gets only the set as an argument.
      askWith: (...slugs: string[]) => {
        owned = slugs;
        return advice.fetchData(GameSet.SET_18);
      },
    };
  }

  it('file each answer under its own question, without the compositions that need one augment', async () => {
    const { askWith, recommend, announced, loading } = adviceBed();
    void askWith('a', 'b');
    // The second question is asked while the first is open. The answer for b then arrives when the
    // player has c, so it is stored but not announced.
    void askWith('a', 'c');
    await recommend(
      { slug: 'for-b' },
      { slug: 'special', guide: { augments: { augments: [{ slug: 'key' }] } } },
    );
    await recommend({ slug: 'for-c' });
    // The same two champions in another order are the same question. It can be awaited without an
    // answer because the stored one is used.
    await askWith('b', 'a');
    expect([announced(), loading]).toEqual([
      [['for-c'], ['for-b']],
      [true, true, true, false],
    ]);
  });

  it('leave the screen when there are none for what the player has now', async () => {
    const { askWith, recommend, announced } = adviceBed();
    void askWith('a', 'b');
    await recommend({ slug: 'for-b' });
    void askWith('a', 'c');
    // An empty answer is announced as well, or the compositions for b would stay on the screen.
    await recommend();
    expect(announced()).toEqual([['for-b'], undefined]);
  });

  it("are asked for again once the set's content has come or changed", async () => {
    const { world, askWith, recommend, announced } = adviceBed();
    // The question is the same in all three rounds, and each round's answer belongs to the content
    // of its time. The one that came without any content is not announced.
    for (const [slug, content] of Object.entries({
      early: NO_STATIC_DATA,
      moon: setWith('Moon'),
      sun: setWith('Sun'),
    })) {
      world.content = content;
      void askWith('a', 'b');
      await recommend({ slug });
    }
    expect(announced()).toEqual([['moon'], ['sun']]);
  });

  it("reject at a failure, and drop the answer to the last match's question", async () => {
    const { advice, askWith, recommend, fail, announced, loading } = adviceBed();
    // The expectation has to be attached before the clock runs out, as a rejection without a
    // handler would be reported as an error of its own. Hence both run together.
    await Promise.all([expect(askWith('a', 'b')).rejects.toThrow('Invalid data'), fail()]);
    void askWith('a', 'b');
    // Both questions have the same hash, so the reset alone tells them apart. The first answer
    // goes to the older request and must neither be shown nor stored for the new one.
    advice.reset();
    void askWith('a', 'b');
    await recommend({ slug: 'old' });
    await recommend({ slug: 'new' });
    expect([announced(), loading.at(-1)]).toEqual([[['new']], false]);
  });
});
