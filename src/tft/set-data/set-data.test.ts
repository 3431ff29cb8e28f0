/*
 * Tests the data service together with the real content, composition and played-set services, on
 * backends and a clock that each test controls. `setUp` wires them to one bus and writes events
 * and stored defaults into `happened`, so a test can compare their order as well as their number.
 * Most cases hold, refuse or alter the answers of one operation, move the clock on to a retry or a
 * time limit, and then look at the published records and at how often each operation was asked.
 * `stalledAt` and `quiet` govern the timing: the first stops work in mid-request, the second waits
 * until nothing is left running.
 */
import { WEEK } from '@corvantile/corv-shared/common/consts/time';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { isPublished } from '@corvantile/framework/bridge/published';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import { NO_DYNAMIC_DATA, type TftDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import { type GameSet, PREV_GAME_SET } from '@corvantile/game-tft/types/game-set';
import {
  CURRENT_PATCH,
  CURRENT_SET,
  GAME_VERSION,
  NEXT_SET,
  NEXT_SET_GAME_VERSION,
  OVERRIDE_QUEUE_ID,
  OVERRIDE_SET,
} from '@corvantile/stand-ins/tft/data-set/patches';
import { DYNAMIC_DATA, FIXTURE_CDN, STATIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { backendsBed } from '@corvantile/testing/backends-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test, vi } from 'vitest';
import { TftDataServiceImpl } from './data-service.impl';
import type { SetDataSettings } from './data-service.types';
import { TftDynamicDataServiceImpl } from './dynamic-data-service';
import { PlayedSet } from './played-set';
import { TftStaticDataServiceImpl } from './static-data-service.impl';

const MAPPING = 'TftOverlayGameSetMappingQuery';
const CONTENT = 'TftOverlayCommonDataQuery';
const COMPOSITIONS = 'TftOverlayDynamicDataQuery';
const OWN = 'TftOverlayMyCompositionsQuery';
const COMMUNITY = 'TftOverlayCommunityCompositionsQuery';
const RANKED = 1100;
/**
 * The last test also serves this composition as the user's own, so that one slug stands in two
 * lists.
 */
const BEST = DYNAMIC_DATA.metaCompositions![0]!.slug;

async function setUp(isOverlayEnabled = true) {
  const bed = await backendsBed();
  const { bus, gql, clock, env, own, asked, backends } = bed;
  /** Events and changes of the settings, in their order. */
  const happened: string[] = [];
  const {
    TFT_GAME_VERSION_CHANGED,
    TFT_GAME_SET_CHANGED,
    TFT_STATIC_DATA_CHANGED,
    TFT_DYNAMIC_DATA_CHANGED,
  } = TftEventBusKeys;
  own(bus.addEventListener(TFT_GAME_VERSION_CHANGED, (version) => happened.push(`version ${version}`)));
  own(bus.addEventListener(TFT_GAME_SET_CHANGED, (set) => happened.push(`set ${set}`)));
  own(bus.addEventListener(CommonEventBusKeys.ON_NAVIGATE, (path) => happened.push(`navigate ${path}`)));
  own(bus.addEventListener(TFT_STATIC_DATA_CHANGED, () => happened.push('static')));
  own(bus.addEventListener(TFT_DYNAMIC_DATA_CHANGED, () => happened.push('dynamic')));
  const settings: SetDataSettings = {
    isOverlayEnabled: () => isOverlayEnabled,
    // Stays the previous set whatever is stored, so a fallback to the default can be told from a
    // set that the mapping has named.
    getCurrentDefaultSet: () => PREV_GAME_SET,
    setCurrentDefaultSet: (set) => happened.push(`store ${set}`),
  };
  const content = new TftStaticDataServiceImpl(bus, gql, clock);
  const lists = new TftDynamicDataServiceImpl(gql, settings, clock);
  // The played set reads this same array at each choice, so a test starts a game by pushing into
  // it.
  const running: GameLaunchedEvent[] = [];
  const playedSet = new PlayedSet(bus, gql, settings, clock, { getRunningGames: () => running });
  const messages = { prepare: async () => {} };
  const service = own(new TftDataServiceImpl(bus, content, playedSet, lists, settings, env, clock, messages));

  /** Starts the work, and returns once it waits for the operations' answers. */
  async function stalledAt<T>(operations: string[], start: () => Promise<T>) {
    // An earlier load may have asked the same operation already, so only a request beyond this
    // count shows that the work has got there. After one finished `init` the count for the
    // compositions is 1, and the wait ends at 2.
    const before = operations.map((operation) => asked(operation).length);
    // Held before the work starts, or a quick answer could slip through.
    const releases = operations.map((operation) => backends.hold(operation));
    const work = start();
    await vi.waitUntil(
      () => operations.every((operation, index) => asked(operation).length > before[index]!),
      20_000,
    );
    // Calling this releases all the operations and hands back the work's own promise, so `await
    // finish()` also waits for the result.
    return () => {
      for (const release of releases) release();
      return work;
    };
  }
  /** Lets requests end that nobody waits for any more. */
  async function quiet(): Promise<void> {
    let rounds = 0;
    const isQuiet = async () => {
      await clock.advance(1000);
      // A single pending timer sets the count back to 0. It takes 21 rounds in a row without one,
      // thus 21 seconds on the bed's clock, because a request can be under way between two timers.
      rounds = clock.pendingTimers > 0 ? 0 : rounds + 1;
      return rounds > 20;
    };
    await vi.waitUntil(isQuiet, { timeout: 20_000, interval: 5 });
  }
  // Undefined while there are no compositions, so it tells both whether they have come and of
  // which set they are.
  const setOfData = () => service.getDynamicData().metaCompositions?.[0]?.gameSet;
  return { ...bed, running, service, content, happened, stalledAt, quiet, setOfData };
}

describe('the first load', () => {
  test('chooses the set, and publishes its content and compositions', async () => {
    const { service, content, happened, asked, clock, standIns } = await setUp();
    // Patches are judged by their release dates against this clock, so it has to show the present
    // day.
    await clock.advance(Date.now() - clock.now());
    await service.init(GAME_VERSION, RANKED);

    // The default is stored before the set is announced, so whoever hears of the set finds the
    // setting already changed. The content precedes the compositions because they are enriched
    // from it.
    expect(happened).toEqual([
      'version 16.24',
      `store ${CURRENT_SET}`,
      `set ${CURRENT_SET}`,
      'static',
      'dynamic',
    ]);
    expect(asked(CONTENT)).toEqual([{ filterBySet: `data/gameSet/iv eq '${CURRENT_SET}'` }]);
    // The content carries the CDN address of this bed and the fixture has one of its own, so the
    // address is swapped before comparing. The way through JSON also drops functions and undefined
    // fields.
    const onFixtureCdn = (data: object) =>
      JSON.parse(JSON.stringify(data).replaceAll(standIns.env.CDN_URL!, FIXTURE_CDN));
    expect(onFixtureCdn(content.getStaticData())).toEqual(STATIC_DATA);
    expect([content.getStaticData(), service.getDynamicData()].every(isPublished)).toBe(true);
    expect(content.currentGamePatches?.current.patch).toBe(CURRENT_PATCH);

    const { compositionsDictBySlug, recommendedChampionsPerItem } = service.getDynamicData();
    const boardOf = ({ metaCompositions }: TftDynamicData) => metaCompositions!.at(-1)!.compBuilderState;
    expect(onFixtureCdn(boardOf(service.getDynamicData()))).toEqual(boardOf(DYNAMIC_DATA));
    // The keys are compared as arrays, so their order counts too.
    expect(Object.keys(compositionsDictBySlug!)).toEqual(Object.keys(DYNAMIC_DATA.compositionsDictBySlug!));
    expect(recommendedChampionsPerItem![0]!.item.avgPlacement).toBeGreaterThan(1);
    const champion = compositionsDictBySlug![BEST]!.compChampions[0]!;
    const { findChampionBySlug } = content;
    // `toBe` asks for the same object and would fail on an equal copy: both lookups share one
    // champion, and a champion on a composition's board points at the content's own synergy.
    expect(findChampionBySlug(champion.slug)).toBe(content.championsDictByRiotApi![champion.riotapi!]);
    expect(champion.synergies![0]).toBe(content.findSynergyBySlug(champion.synergies![0]!.slug));
  });

  // Two rows take the queue's override, with and without a version. In the third no set is named
  // for 1.1, so the default from the settings is used; a set named by the mapping would have added
  // a `store` entry. There is no `init`, since the set can also be chosen while the service is
  // inactive.
  test.each([
    ['a queue with a set of its own', GAME_VERSION, OVERRIDE_QUEUE_ID, OVERRIDE_SET],
    ['its set before the version is known', null, OVERRIDE_QUEUE_ID, OVERRIDE_SET],
    ['a version before all sets', '1.1', null, PREV_GAME_SET],
  ])('%s', async (_, version, queue, expected) => {
    const { service, happened } = await setUp();
    await service.defineGameSet(version, queue);
    // Not stored as the default, which it need not be.
    expect(happened).toEqual([`set ${expected}`]);
  });

  test('while nobody knows the version, the patch that is out names the set', async () => {
    const { service, happened, clock } = await setUp();
    await clock.advance(Date.now() - clock.now());
    await service.defineGameSet(null, RANKED);
    expect(happened).toEqual([`store ${CURRENT_SET}`, `set ${CURRENT_SET}`]);
  });

  test.each(['', 'Set 18'])('a patch or override whose set is %j says nothing', async (set) => {
    const { service, answerWith, clock } = await setUp();
    await clock.advance(Date.now() - clock.now());
    const patch = (name: string, day: number, of: string) => ({
      flatData: { patch: name, releaseDate: `2026-01-0${day}T00:00:00Z`, set: of },
    });
    // The unusable value stands in both places that could decide: the override for the queue that
    // is asked for, and the later of the two patches. Believing either would give something else
    // than CURRENT_SET, which only the earlier patch 16.1 names.
    answerWith(MAPPING, {
      appSettings: [],
      gameSetOverrides: [{ flatData: { id: RANKED, set } }],
      patchesList: [patch('16.1', 1, CURRENT_SET), patch('16.2', 2, set)],
    });
    await service.defineGameSet(null, RANKED);
    expect(service.getGameSet()).toBe(CURRENT_SET);
  });

  test('on the test server the patch that is due soon names it, and it is no default', async () => {
    const { service, happened, clock, running } = await setUp();
    await clock.advance(Date.now() - clock.now());
    running.push({ classId: OwGameId.TFT_UNREAL_PBE, name: 'TFT' });
    await service.defineGameSet(null, RANKED);
    expect(service.getGameSet()).toBe(CURRENT_SET);
    // At first the next set's patch is still too far off to count. Two weeks later it is near
    // enough for the test server, though not yet out.
    await clock.advance(2 * WEEK);
    happened.length = 0;
    await service.defineGameSet(null, RANKED);
    // If the set had become the default, its `store` entry would stand first, because storing
    // comes before announcing.
    expect([service.getGameSet(), happened[0]]).toEqual([NEXT_SET, `set ${NEXT_SET}`]);
    // With the live game beside it, not every running TFT game is the test server's any more. The
    // clock has not moved, so this alone brings the current set back.
    running.push({ classId: OwGameId.TFT_UNREAL, name: 'TFT' });
    await service.defineGameSet(null, RANKED);
    expect(service.getGameSet()).toBe(CURRENT_SET);
  });

  test('of a set that is newer than the app loads nothing, and the log says why', async () => {
    const { service, happened, asked, answerWith } = await setUp();
    const gameSetsMapping = [
      { gameSet: CURRENT_SET, minGameVersion: '16.1' },
      { gameSet: 'set99', minGameVersion: '16.20' },
    ];
    answerWith(MAPPING, { appSettings: [{ flatData: { gameSetsMapping } }], gameSetOverrides: [] });
    // 16.19 lies below the 16.20 from which set99 applies, so the first load gets a known set. The
    // 16.24 that follows lies above it.
    await service.init('16.19', RANKED);
    happened.length = 0;
    await service.applyGameVersion(GAME_VERSION, RANKED);
    expect([service.getGameSet(), service.getDynamicData()]).toEqual([null, NO_DYNAMIC_DATA]);
    // The played set returns before it stores or announces a set it does not know, hence no `set`
    // entry. The `dynamic` entry tells of the lists being emptied, and the one content request is
    // that of `init`.
    expect([happened, asked(CONTENT).length]).toEqual([['version 16.24', 'dynamic'], 1]);
    expect(loggedText()).toContain('the game plays set99, which is newer than this app');
  });

  test.each([
    ['has failed', true, false],
    ['is not to come, with the overlay off', false, true],
  ])('is waited for until it %s', async (_, isOverlayOn, isOverAtOnce) => {
    const { service, whileRefused, clock } = await setUp(isOverlayOn);
    let isOver = false;
    // The wait begins before `init` has been called. With the overlay on, the `clear` that follows
    // must not end it; only the end of the load does, and that load fails here.
    const wait = service.loaded().then(() => (isOver = true));
    service.clear();
    await clock.advance(0);
    expect(isOver).toBe(isOverAtOnce);
    await whileRefused(MAPPING, () => service.init(GAME_VERSION, RANKED));
    await wait;
  });

  // Each row lists what can be announced in spite of the outage. Without the mapping there is no
  // set; without the content nothing can be enriched, so the compositions are held back as well;
  // without the compositions the content still comes, with a record that has no lists.
  test.each([
    [MAPPING, ['version 16.24']],
    [CONTENT, ['version 16.24', `store ${CURRENT_SET}`, `set ${CURRENT_SET}`]],
    [COMPOSITIONS, ['version 16.24', `store ${CURRENT_SET}`, `set ${CURRENT_SET}`, 'static', 'dynamic']],
  ])('is completed after an outage of %s', async (operation, before) => {
    const { service, happened, whileRefused, setOfData, clock, asked } = await setUp();
    await whileRefused(operation, () => service.init(GAME_VERSION, RANKED));
    expect([happened, setOfData()]).toEqual([before, undefined]);
    await clock.advance(10_000);
    await vi.waitUntil(() => setOfData() === CURRENT_SET, 20_000);
    // Only what had failed is asked for again.
    const others = [MAPPING, CONTENT, COMPOSITIONS].filter((other) => other !== operation);
    expect(others.map((other) => asked(other).length)).toEqual([1, 1]);
  });

  test.each(['refuse', 'stall'] as const)(
    'is that of the last match while the backends %s',
    async (fault) => {
      const { service, content, backends, clock, setOfData, quiet } = await setUp();
      await service.init(GAME_VERSION, RANKED);
      service.clear();
      backends.site.misbehave(fault);
      let isOver = false;
      const load = service.init(GAME_VERSION, RANKED).then(() => (isOver = true));
      // Nothing answers a stalled request, so only timers on the bed's clock can end it. The clock
      // moves a second at a time until `init` has settled.
      await vi.waitUntil(() => clock.advance(1000).then(() => isOver), 20_000);
      await load;
      backends.site.behave();
      await quiet();
      expect([setOfData(), content.getStaticData().connectedChampions![0]!.gameSet]).toEqual([
        CURRENT_SET,
        CURRENT_SET,
      ]);
    },
  );

  test('takes what an answer has, and asks again for the rest', async () => {
    const { service, content, backends, clock, happened, asked } = await setUp();
    // One field fails while the others are answered, so the content has a gap but can be used.
    backends.failingFields.add('queryHextechAugmentsContents');
    await service.init(GAME_VERSION, RANKED);
    expect(service.getDynamicData().metaCompositions).not.toHaveLength(0);
    happened.length = 0;
    await clock.advance(10_000);
    await vi.waitUntil(() => loggedText().includes('the same gaps'), 20_000);
    // The second answer has the same gap and brings nothing new, so it is asked for but not
    // announced.
    expect([asked(CONTENT).length, happened]).toEqual([2, []]);

    backends.failingFields.clear();
    await clock.advance(20_000);
    await vi.waitUntil(() => content.getStaticData().hextechAugments?.length, 20_000);
  });

  test('asks for nothing again that is refused', async () => {
    const { service, content, backends, clock } = await setUp();
    for (const field of ['queryHextechAugmentsContents', 'metaCompositions'])
      backends.failingFields.add(field);
    // With this code the fields count as refused for good and not as a passing gap. For the
    // compositions `fetchData` then accepts an answer without them instead of giving null.
    backends.errorCode = 'NOT_FOUND';
    await service.init(GAME_VERSION, RANKED);
    expect(content.getStaticData().connectedChampions).not.toHaveLength(0);
    // A planned retry would show up as a pending timer.
    expect(clock.pendingTimers).toBe(0);
  });

  test('shows the compositions that have come, and the others once their service has recovered', async () => {
    const { service, backends, clock, setOfData, happened } = await setUp();
    backends.failingFields.add('myCompositions');
    await service.init(GAME_VERSION, RANKED);
    // `fetchData` stores the lists that have come before it gives null because of the gap, so the
    // meta compositions can be shown while the user's own are still awaited.
    expect([setOfData(), service.getDynamicData().myCompositions]).toEqual([CURRENT_SET, null]);
    happened.length = 0;
    backends.failingFields.clear();
    await clock.advance(10_000);
    await vi.waitUntil(() => service.getDynamicData().myCompositions?.length, 20_000);
    // One event, and none for the content, which was whole and is not published again.
    expect(happened).toEqual(['dynamic']);
  });

  test('an empty list of champions takes nothing away, and is asked for again', async () => {
    const { service, content, standIns, backends, clock } = await setUp();
    const { dataSet } = standIns.tftBackends;
    // The store refuses the set something else.
    backends.failingFields.add('queryHextechAugmentsContents');
    backends.errorCode = 'NOT_FOUND';
    // Undefined and 0 both make `waitUntil` go on waiting.
    const champions = () => content.getStaticData().connectedChampions?.length;
    standIns.tftBackends.dataSet = { ...dataSet, champions: [] };
    // There is no earlier answer to fall back on, so the champions can only come from a retry. The
    // refused augments call for none, which leaves the empty list as its cause.
    await service.init(GAME_VERSION, RANKED);
    standIns.tftBackends.dataSet = dataSet;
    await clock.advance(10_000);
    await vi.waitUntil(champions, 20_000);

    // In this second match the empty list meets a full one from the match before. The champions
    // must be there as soon as `init` ends, without moving the clock on to a retry.
    service.clear();
    standIns.tftBackends.dataSet = { ...dataSet, champions: [] };
    await service.init(GAME_VERSION, RANKED);
    expect(champions()).toBe(STATIC_DATA.connectedChampions!.length);
  });

  test.each([null, { items: [] }])('asks again after an answer with %j for compositions', async (none) => {
    const { service, backends, answerWith, clock, setOfData } = await setUp();
    // As to everybody who is signed out.
    const myCompositions = { items: null, errors: [{ message: 'UNAUTHENTICATED' }] };
    // `fetchData` turns an empty list into null, so both rows come to the same: no meta
    // compositions and no refusal, for which it gives null.
    answerWith(COMPOSITIONS, { tft: { metaCompositions: none, myCompositions, metrics: null } });
    await service.init(GAME_VERSION, RANKED);
    expect(setOfData()).toBeUndefined();
    backends.behave(COMPOSITIONS);
    await clock.advance(10_000);
    await vi.waitUntil(() => setOfData() === CURRENT_SET, 20_000);
  });

  test('ends its tries with the match', async () => {
    const { service, whileRefused, clock } = await setUp();
    await whileRefused(MAPPING, () => service.init(GAME_VERSION, RANKED));
    service.clear();
    // The outage test above shows that a refused mapping is asked for again within ten seconds;
    // after `clear` no such timer may be left.
    expect(clock.pendingTimers).toBe(0);
  });

  test('without compositions the content is still there', async () => {
    const { service, happened, backends, whileRefused } = await setUp();
    backends.misbehave(COMPOSITIONS, 'refuse');
    const load = service.init(GAME_VERSION, RANKED);
    await vi.waitUntil(() => happened.includes('static'), 20_000);
    // The load is already running. Passing it on keeps the refusal up until it has ended.
    await whileRefused(COMPOSITIONS, () => load);
    expect(happened.slice(-2)).toEqual(['static', 'dynamic']);
    // The record is still completed, only without lists, which leaves an empty dictionary.
    expect(service.getDynamicData()).toEqual({ ...NO_DYNAMIC_DATA, compositionsDictBySlug: {} });
  });

  test('only a set goes into the filter, and a failed load keeps what there was', async () => {
    const { content, asked } = await setUp();
    const loaded = await content.fetchData(CURRENT_SET);
    // The name of the set is put between quotes in the filter's text, as the first test shows, so
    // this value would close the quote and add a condition. It has to be turned down before a
    // request is made, and `isLoading` has to return to false all the same.
    expect(await content.fetchData(`${CURRENT_SET}' or data/isHidden/iv eq true` as GameSet)).toBeNull();
    expect([asked(CONTENT).length, content.isLoading]).toEqual([1, false]);
    expect(content.getStaticData()).toBe(loaded);
  });
});

describe('clear', () => {
  test.each([[[MAPPING]], [[CONTENT, COMPOSITIONS]]])(
    'a load that waits for %s then comes to nothing',
    async (operations) => {
      const { service, content, happened, stalledAt, asked } = await setUp();
      const finish = await stalledAt(operations, () => service.init(GAME_VERSION, RANKED));
      service.clear();
      // Emptied after `clear`, so that only what the late answers cause is seen.
      happened.length = 0;
      await finish();
      expect(happened).toEqual([]);
      // While the load waits for the mapping the content has not been asked for, 1 - 1 = 0. In the
      // other row it was asked for once, 2 - 1 = 1, and not again.
      expect(asked(CONTENT)).toHaveLength(operations.length - 1);
      expect([service.getDynamicData(), content.getStaticData().connectedChampions]).toEqual([
        NO_DYNAMIC_DATA,
        null,
      ]);
    },
  );

  test("the last match's late answers don't replace this one's", async () => {
    const { service, content, backends, stalledAt, setOfData } = await setUp();
    const finish = await stalledAt([CONTENT, COMPOSITIONS], () =>
      service.init(GAME_VERSION, OVERRIDE_QUEUE_ID),
    );
    service.clear();
    // The new match's requests have to be answered while those of the old one are still held.
    backends.behave();
    await service.init(GAME_VERSION, RANKED);
    await finish();
    // The reload makes a new record from the lists that the dynamic data service holds. A late
    // answer that had been kept there without an event would come to light now.
    await service.fetchMyCompositions();
    expect([setOfData(), content.getStaticData().connectedChampions![0]!.gameSet]).toEqual([
      CURRENT_SET,
      CURRENT_SET,
    ]);
  });

  test('keeps the set, the badges and the names of the game, and ends the reloads', async () => {
    const { service, content, bus, happened, stalledAt } = await setUp();
    await service.init(GAME_VERSION, RANKED);
    const finish = await stalledAt([OWN], () => service.fetchMyCompositions());
    happened.length = 0;
    service.clear();
    // A message that arrives after `clear` must announce nothing, just like the reload that was
    // already waiting for its answer.
    bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_COMMUNITY_COMPS);
    await finish();
    expect([happened, service.getGameSet(), service.getGameVersion()]).toEqual([[], CURRENT_SET, null]);
    expect(content.getStaticData()).toMatchObject({ gameItems: null, badges: STATIC_DATA.badges });
    // The lookup by slug goes with the set's content, while the dictionary by Riot's names
    // outlives the match.
    expect(content.findChampionBySlug('ysolde')).toBeNull();
    expect(content.championsDictByRiotApi).not.toBeNull();
  });
});

test('a late answer about the set does not change that of the running match', async () => {
  const { service, stalledAt, happened } = await setUp();
  await service.defineGameSet(GAME_VERSION, RANKED);
  const finish = await stalledAt([MAPPING], () => service.defineGameSet(GAME_VERSION, RANKED));
  const match = service.defineGameSet(GAME_VERSION, OVERRIDE_QUEUE_ID);
  // Both give the override's set: the played set chooses by the inputs of the latest request, even
  // when the answer belongs to an earlier one.
  expect([await finish(), await match]).toEqual([OVERRIDE_SET, OVERRIDE_SET]);
  // The first two entries come from the call before. The rest is compared as a set because both
  // requests may announce the same choice, and it has no `store` entry because an override does
  // not become the default.
  expect(new Set(happened.slice(2))).toEqual(
    new Set([`set ${OVERRIDE_SET}`, `navigate /tft/${OVERRIDE_SET}/team-comps`]),
  );
});

describe('a new game version', () => {
  test('loads only when it brings another set', async () => {
    const { service, happened, setOfData } = await setUp();
    await service.init(GAME_VERSION, RANKED);
    happened.length = 0;
    expect(await service.applyGameVersion('16.24.999.1', RANKED)).toBe(CURRENT_SET);
    expect(await service.applyGameVersion('16.25.1.1', RANKED)).toBe(CURRENT_SET);
    expect(happened.splice(0)).toEqual(['version 16.25', `store ${CURRENT_SET}`, `set ${CURRENT_SET}`]);

    expect(await service.applyGameVersion(NEXT_SET_GAME_VERSION, RANKED)).toBe(NEXT_SET);
    expect(happened).toEqual([
      'version 17.1',
      `store ${NEXT_SET}`,
      `set ${NEXT_SET}`,
      `navigate /tft/${NEXT_SET}/team-comps`,
      'static',
      'dynamic',
    ]);
    expect(setOfData()).toBe(NEXT_SET);
  });

  test('is only announced while inactive', async () => {
    const { service, happened } = await setUp();
    // Unlike `defineGameSet`, this does not choose a set while the service is inactive, hence no
    // `set` entry.
    expect(await service.applyGameVersion(GAME_VERSION, RANKED)).toBeNull();
    expect(happened).toEqual(['version 16.24']);
  });

  test('waits for the first load, and of two only the later counts', async () => {
    const { service, asked, setOfData } = await setUp();
    void service.init(GAME_VERSION, RANKED);
    const updates = ['16.9', NEXT_SET_GAME_VERSION].map((version) =>
      service.applyGameVersion(version, RANKED),
    );
    expect(await Promise.all(updates)).toEqual([CURRENT_SET, NEXT_SET]);
    // Three calls make two requests for the mapping, so one update is passed over. It still
    // resolves, with the set that is in force.
    expect([asked(MAPPING).length, setOfData()]).toEqual([2, NEXT_SET]);
  });

  test('one that overtakes the load of its own set still gets its compositions', async () => {
    const { service, stalledAt, setOfData } = await setUp();
    await service.init(GAME_VERSION, RANKED);
    const finish = await stalledAt([COMPOSITIONS], () =>
      service.applyGameVersion(NEXT_SET_GAME_VERSION, RANKED),
    );
    // 17.2 belongs to the set that is being loaded, so taken alone it gives no reason to load. The
    // compositions must come even though it has overtaken the call that was fetching them.
    await Promise.all([service.applyGameVersion('17.2', RANKED), finish()]);
    expect(setOfData()).toBe(NEXT_SET);
  });

  test('is looked up in the last mapping while there is no other', async () => {
    const { service, whileRefused, quiet } = await setUp();
    await service.init(GAME_VERSION, RANKED);
    // The played set keeps the mapping under one key for all versions, so the answer from `init`
    // can also place a version that nobody had asked about.
    const update = await whileRefused(MAPPING, () => service.applyGameVersion(NEXT_SET_GAME_VERSION, RANKED));
    expect(update).toBe(NEXT_SET);
    await quiet();
  });
});

describe("the user's own compositions", () => {
  // `signInAsAnother` serves this community composition as the new user's own, so its slug tells
  // whose list is shown.
  const OF_ANOTHER = DYNAMIC_DATA.communityCompositions![0]!.slug;

  async function ownBed() {
    const bed = await setUp();
    const { service, standIns } = bed;
    return {
      ...bed,
      own: () => service.getDynamicData().myCompositions?.map(({ slug }) => slug) ?? [],
      signInAsAnother(): void {
        const { dataSet } = standIns.tftBackends;
        const ownCompositions = dataSet.communityCompositions.slice(0, 1);
        // Exchanged before the sign-in, which may start a load at once.
        standIns.tftBackends.dataSet = { ...dataSet, ownCompositions };
        bed.signIn();
      },
    };
  }

  test('end at a sign-out in mid-match, and come for the next user', async () => {
    const { service, own, signOut, signInAsAnother } = await ownBed();
    await service.init(GAME_VERSION, RANKED);
    const [first] = own();
    signOut();
    await expect.poll(own).toEqual([]);
    // The dictionary is built from the lists, so it has to be made anew; emptying the list alone
    // would leave the composition within reach by its slug.
    expect(service.getDynamicData().compositionsDictBySlug).not.toHaveProperty(first!);
    signInAsAnother();
    await expect.poll(own).toEqual([OF_ANOTHER]);
  });

  test("don't fill a gap in the answer for the next user", async () => {
    const { service, own, backends, signOut, signInAsAnother, clock, asked, quiet } = await ownBed();
    // This gap keeps the first load incomplete, so that a retry is due once the user has changed.
    backends.failingFields.add('metrics');
    await service.init(GAME_VERSION, RANKED);
    expect(own()).not.toEqual([]);
    // Now the retry brings no own list either. The earlier answer could fill that place, but its
    // list carries the check of the account it was fetched for, which no longer holds.
    backends.failingFields.add('myCompositions');
    signOut();
    signInAsAnother();
    await clock.advance(10_000);
    await vi.waitUntil(() => asked(COMPOSITIONS).length > 1, 20_000);
    await quiet();
    expect(own()).toEqual([]);
  });

  test('are in no later match of another user, nor of none', async () => {
    const { service, own, signOut, signInAsAnother, whileRefused, setOfData, quiet } = await ownBed();
    await service.init(GAME_VERSION, RANKED);
    service.clear();
    signOut();
    await service.init(GAME_VERSION, RANKED);
    expect(own()).toEqual([]);
    service.clear();
    signInAsAnother();
    // With the request refused, only an earlier answer is left. Its shared lists are good for any
    // account, so the set is there, while the first user's own list is held back.
    await whileRefused(COMPOSITIONS, () => service.init(GAME_VERSION, RANKED));
    expect([own(), setOfData()]).toEqual([[], CURRENT_SET]);
    await quiet();
  });

  test.each([
    ['whoever has signed in again has them', true, ['my-ysolde-carry', 'dragon-test']],
    ['whoever is signed out is not waited for', false, []],
  ])('after a late answer %s', async (_, isSignedInAgain, expected) => {
    const { service, own, signOut, signIn, stalledAt, clock, asked, quiet } = await ownBed();
    await service.init(GAME_VERSION, RANKED);
    service.clear();
    signOut();
    if (isSignedInAgain) signIn();
    const finish = await stalledAt([COMPOSITIONS], () => service.init(GAME_VERSION, RANKED));
    // While the request is held, the last match's answer takes its place. It dates from before the
    // change of account, so `fetchData` gives null and a further try follows.
    await clock.advance(10_000);
    await finish();
    await quiet();
    // Three requests in both rows: the first match's, the held one and one more try. A fourth for
    // the signed-out user would mean that his absent list is taken for a gap.
    expect([own(), asked(COMPOSITIONS).length]).toEqual([expected, 3]);
  });

  test.each([
    [COMPOSITIONS, 'init'],
    [OWN, 'fetchMyCompositions'],
  ] as const)('that come after the sign-out with %s are not kept', async (operation, call) => {
    const { service, own, signOut, stalledAt, quiet } = await ownBed();
    if (operation === OWN) await service.init(GAME_VERSION, RANKED);
    // `fetchMyCompositions` ignores the two arguments, which lets both rows share this call.
    const finish = await stalledAt([operation], () => service[call](GAME_VERSION, RANKED));
    // Both calls took their check of the account before the request went out, so the answer that
    // is still held now belongs to an account that has gone.
    signOut();
    await finish();
    await quiet();
    expect(own()).toEqual([]);
  });
});

test('a composition that is saved while the set loads is fetched after it', async () => {
  const { service, bus, stalledAt, asked, quiet } = await setUp();
  const finish = await stalledAt([MAPPING], () => service.init(GAME_VERSION, RANKED));
  // At this moment no set has been chosen, and the dynamic data service still has the default from
  // the settings. A reload sent at once would ask for PREV_GAME_SET, so it has to wait for the
  // load.
  bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_MY_TEAM_COMPS);
  await finish();
  await vi.waitUntil(() => asked(OWN).length > 0, 20_000);
  expect(asked(OWN)).toMatchObject([{ filter: { set: [getStringByGameSet(CURRENT_SET)] } }]);
  await quiet();
});

test('a composition that is saved later is fetched, though the late answer to an earlier reload is there', async () => {
  const { service, backends, asked, clock, quiet } = await setUp();
  await service.init(GAME_VERSION, RANKED);
  const release = backends.hold(OWN);
  const reload = service.fetchMyCompositions();
  await vi.waitUntil(
    () => clock.advance(1000).then(() => loggedText().includes("can't fetch tft overlay my")),
    {
      timeout: 20_000,
      interval: 5,
    },
  );
  await reload;
  release();
  await quiet();
  // By now the late answer has arrived and the retries have ended, so the next request stands out.
  // `#reload` forgets late answers before it asks; otherwise this one could serve the second call,
  // without the composition saved since.
  const before = asked(OWN).length;
  await service.fetchMyCompositions();
  expect(asked(OWN)).toHaveLength(before + 1);
  await quiet();
});

test('a reload replaces one list in a new record, and a failed one, or one with an error in its place, takes nothing away', async () => {
  const { service, bus, standIns, answerWith, whileRefused, asked, clock } = await setUp();
  await service.init(GAME_VERSION, RANKED);
  const first = service.getDynamicData();
  await whileRefused(COMMUNITY, () => service.fetchCommunityCompositions());
  expect(service.getDynamicData()).toBe(first);
  // A failed reload is followed by a full load, which is waited out here so that it does not mix
  // with the next step. Its lists equal those already held, so the record remains the first one.
  await clock.advance(10_000);
  await vi.waitUntil(() => asked(COMPOSITIONS).length > 1, 20_000);

  // The request succeeds but has no items, so `#reload` throws before it touches the list.
  answerWith(COMMUNITY, { tft: { publicCompositions: { errors: [{ message: 'INTERNAL' }], items: null } } });
  await service.fetchCommunityCompositions();
  expect(service.getDynamicData()).toBe(first);

  const { dataSet } = standIns.tftBackends;
  standIns.tftBackends.dataSet = { ...dataSet, ownCompositions: dataSet.metaCompositions.slice(0, 1) };
  bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_MY_TEAM_COMPS);
  await vi.waitUntil(() => service.getDynamicData() !== first, 20_000);

  const { myCompositions, communityCompositions, compositionsDictBySlug } = service.getDynamicData();
  expect(asked(OWN)).toEqual([
    {
      filter: { set: [getStringByGameSet(CURRENT_SET)], isExported: true },
      sort: ['UPDATED_AT_DESC'],
      size: 30,
      cursor: null,
    },
  ]);
  // The same slug stands in the meta list and in the user's own, and the dictionary gives the
  // user's own object.
  expect(compositionsDictBySlug![BEST]).toBe(myCompositions![0]);
  expect(communityCompositions).toEqual(first.communityCompositions);
});
