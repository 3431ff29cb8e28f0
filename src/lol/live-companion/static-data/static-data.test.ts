import { isPublished } from '@corvantile/framework/bridge/published';
import type {
  ChampionDataFragment,
  LcItemFragment,
  LcStaticData,
} from '@corvantile/game-lol/api/static/operations.generated';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { ItemId } from '@corvantile/stand-ins/lol/data-set/items';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test, vi } from 'vitest';
import { backendsBed } from '../backends.fixture';
import { assembleContent, type Part } from './assemble-content';
import { CombosRunesSpells } from './combos-runes-spells';
import { LolStaticDataServiceImpl } from './static-data-service';

describe('the static data service', () => {
  // The listeners are attached before any load, and their arrays fill as events arrive, so a test
  // can read them at any later moment.
  async function setUp() {
    const bed = await backendsBed();
    return {
      ...bed,
      service: bed.own(new LolStaticDataServiceImpl(bed.bus, bed.gql, bed.clock, bed.runtime)),
      records: bed.heard(LolEventBusKeys.LOL_STATIC_DATA),
      statuses: bed.heard(LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS),
    };
  }

  test('callers share one request, and get every list and dictionary', async () => {
    const { service, asked, records } = await setUp();
    // Not awaited yet: the service registers its loads before its first await, so isLoadingData
    // must be true in this very turn.
    const loads = Promise.all([service.ensureStaticData(), service.ensureStaticData()]);
    expect(service.isLoadingData()).toBe(true);
    const [record] = await loads;

    expect(service.isLoadingData()).toBe(false);
    expect(asked('LcStaticData')).toHaveLength(1);
    // One announcement for two callers. The second finds its parts under way, and a call announces
    // by itself only when none of its parts is missing.
    expect(records).toEqual([record]);
    expect(Object.values(record).filter(Boolean)).toHaveLength(13);
    const ysolde = record.connectedChampionsBySlugDict!.ysolde!;
    expect(record.championsById![ysolde.riotId]!.name).toBe('Ysolde');
    expect(record.championAbilityBySlug![ysolde.abilities[0]!.slug]).toBe(ysolde.abilities[0]);
    expect(record.gameItemsByRiotId![ItemId.PRISM_ORB]!.type).toEqual(['prismatic']);
    // The core items came with withItems but are left out of the record, so they can only be had
    // through their own method. The descriptive texts are not part of ensureStaticData and are
    // loaded just now.
    expect(await service.ensureGameOverlayCoreItems()).toContainEqual({ slug: expect.any(String) });
    expect((await service.ensureDescriptiveTexts()).descriptiveTextsPlaceholders).not.toBeNull();
  });

  test('every call is announced, and each part is asked for once', async () => {
    const { service, asked, records, statuses } = await setUp();
    await service.ensureChampions();
    await service.ensureStaticData();
    await service.ensureGameItems();
    await service.ensureChampions();

    // The second call asks only for the four parts that the first didn't bring. The last two calls
    // send nothing.
    const rest = { withItems: true, withTierList: true, withAugments: true, withChampionsAramBalance: true };
    expect(asked('LcStaticData')).toEqual([{ withChampions: true }, rest]);
    // Two loads announce when they finish, and the two calls that find everything loaded announce
    // at once: four in all.
    expect(statuses).toEqual(Array(4).fill('SUCCESS'));
    expect(records).toHaveLength(4);
    // The first record has champions alone. The other three are one object, since nothing was
    // learned after the second load.
    expect(new Set(records.slice(1)).size).toBe(1);
    expect(isPublished(records[1]!)).toBe(true);
  });

  test('each match loads the content of its day, and has the last one until then', async () => {
    const { service, standIns, asked, backends, clock } = await setUp();
    const before = await service.ensureStaticData();
    service.reset();
    expect(service.getStaticData()).toBe(before);
    // Asked for again, but equal in content, so the service keeps its record and the identity
    // holds.
    expect(await service.ensureStaticData()).toBe(before);
    expect(asked('LcStaticData')).toHaveLength(2);

    service.reset();
    const { dataSet } = standIns.lolBackends;
    standIns.lolBackends.dataSet = { ...dataSet, champions: dataSet.champions.slice(0, 2) };
    const release = backends.hold('LcStaticData');
    // Left unawaited, as it can settle only after the clock has moved: the answer is held, and all
    // the parts are known from before.
    const impatient = service.ensureStaticData();
    // Exactly the time limit for known parts. The caller then gets the old record while the load
    // goes on.
    await clock.advance(3000);
    expect(await impatient).toBe(before);
    release();
    // The late answer still replaces the content, though nobody waits for it any more.
    await vi.waitFor(() => expect(service.getStaticData().champions).toHaveLength(2));
  });

  test('a failure is told, and what is missing is asked for until the match has ended', async () => {
    const { service, whileRefused, records, statuses, asked, clock } = await setUp();
    // Nothing was ever loaded, so there is no last good content to fall back on and the caller
    // gets null instead of a rejection.
    expect(await whileRefused('LcStaticData', () => service.ensureGameItems())).toBeNull();
    expect([statuses, records, service.isLoadingData()]).toEqual([['ERROR'], [], false]);
    // The first pause before a repeat is ten seconds.
    await clock.advance(10_000);
    await vi.waitFor(() => expect(records.at(-1)?.items).not.toBeNull());

    service.reset();
    const { items } = service.getStaticData();
    // The same refusal after a good load gives the items of the last match, the very same array.
    expect(await whileRefused('LcStaticData', () => service.ensureGameItems())).toBe(items);
    service.reset();
    // Counted after the reset, so any request in the following ten minutes would show. The reset
    // has cleared both the wanted parts and the pending repeat.
    const { length } = asked('LcStaticData');
    await clock.advance(600_000);
    expect(asked('LcStaticData')).toHaveLength(length);
  });

  test('an answer that lacks sections counts for what it holds, and those parts are asked for again', async () => {
    const { service, backends, asked, clock } = await setUp();
    // The first field takes the champions away. The second takes only the settings that withItems
    // needs besides the items, so the items themselves are still there.
    for (const field of ['queryChampionsV1Contents', 'queryAppSettingsV1Contents'])
      backends.failingFields.add(field);
    expect(await service.ensureStaticData()).toMatchObject({
      champions: null,
      tierList: expect.anything(),
      items: expect.anything(),
    });
    backends.failingFields.clear();
    await clock.advance(10_000);
    await vi.waitFor(() => expect(service.getStaticData().champions).not.toBeNull());
    // withItems is repeated although its items had arrived, because the part was not whole. The
    // tiers and augments are not asked for again.
    expect(asked('LcStaticData').at(-1)).toEqual({ withItems: true, withChampions: true });
    // The incomplete answer had left an empty list here. Only a whole part may replace what is
    // already known, so this shows that the repeat was taken as whole.
    expect(await service.ensureGameOverlayCoreItems()).not.toEqual([]);
    await clock.advance(600_000);
    // The first request and one repeat: once all parts are loaded, ten more minutes bring no
    // third.
    expect(asked('LcStaticData')).toHaveLength(2);
  });

  test('a section that the store refuses is not asked for again in the same match', async () => {
    const { service, backends, clock } = await setUp();
    backends.failingFields.add('queryAppSettingsV1Contents');
    // With this code the failure counts as a refusal and not as an outage, so a part that isn't
    // empty is settled even without its settings.
    backends.errorCode = 'NOT_FOUND';
    expect(await service.ensureGameItems()).not.toBeNull();
    await vi.waitFor(() => expect(service.isLoadingData()).toBe(false));
    // A planned repeat would be a timer on this clock.
    expect(clock.pendingTimers).toBe(0);
  });

  test('once the store gives something again, it is soon asked for the rest', async () => {
    const { service, backends, clock } = await setUp();
    backends.failingFields.add('queryGameItemsV1Contents');
    await service.ensureGameItems();
    // Three repeats fail, and the pause doubles each time. By now the next one would be far more
    // than ten seconds away.
    for (const pause of [10_000, 20_000, 40_000]) {
      await clock.advance(pause);
      await vi.waitFor(() => expect(service.isLoadingData()).toBe(false));
    }
    backends.failingFields.clear();
    // Champions arrive whole, which resets the pause. The items are still wanted, so their next
    // repeat comes after ten seconds again.
    await service.ensureChampions();
    await clock.advance(10_000);
    await vi.waitFor(() => expect(service.getStaticData().items).not.toBeNull());
  });

  test('an answer with empty lists takes nothing away, and is asked for again', async () => {
    const { service, standIns, backends, clock } = await setUp();
    const { dataSet } = standIns.lolBackends;
    const before = await service.ensureStaticData();
    service.reset();
    // The store refuses something else.
    backends.failingFields.add('queryAppSettingsV1Contents');
    backends.errorCode = 'NOT_FOUND';
    // The refusal is judged for the answer as a whole, so it would settle the emptied parts too,
    // were it not for the check that a part is not empty.
    standIns.lolBackends.dataSet = { ...dataSet, items: [], champions: [] };
    // A part that isn't whole only fills gaps, and there are none after the first load, so the
    // record stays the same object.
    expect(await service.ensureStaticData()).toBe(before);
    // Spread from the original data set, so the items are back in full and only the champions
    // differ.
    standIns.lolBackends.dataSet = { ...dataSet, champions: dataSet.champions.slice(0, 2) };
    await clock.advance(10_000);
    await vi.waitFor(() => expect(service.getStaticData().champions).toHaveLength(2));
  });

  test('a caller whom a reset overtakes still gets the content', async () => {
    const { service, records } = await setUp();
    const load = service.ensureGameItemsAndChampions();
    // The reset clears what is wanted and loaded, but not the loads under way, so the caller's
    // promise still leads to the content.
    service.reset();
    expect((await load).items).not.toBeNull();
    expect([records.length, service.isLoadingData()]).toEqual([1, false]);
  });
});

describe('an answer with gaps', () => {
  const item = (riotId: number) => ({ flatData: sparse<LcItemFragment>({ riotId, name: 'Orb' }) });
  // The description is the only field that varies, since null and an empty string are treated
  // differently.
  const augment = (riotId: number, description: string | null) => ({
    flatData: { riotId, name: 'A', rarity: 'Gold', description },
  });

  // Each row holds a title, the part, the answer, the sections expected and whether the part is
  // whole. toMatchObject ignores properties that a row doesn't name, but compares the length of
  // arrays: of augments 1 (null) and 2 (empty string) just 2 may remain, and the part is whole all
  // the same. A missing chunk of items makes its part not whole, yet items 1 and 2 from the other
  // chunks are kept. A champion with riotId 0 is listed by slug but not by number.
  test.each<[string, Part, LcStaticData, object, boolean]>([
    [
      'items without a chunk and without settings',
      'withItems',
      { firstItemsChunk: [item(1)], secondItemsChunk: null, thirdItemsChunk: [item(2)] },
      { items: [{ riotId: 1 }, { riotId: 2 }], gameOverlayCoreItems: [] },
      false,
    ],
    ['no chunk of augments', 'withAugments', {}, {}, false],
    [
      'an augment without a description',
      'withAugments',
      {
        firstAugmentsChunk: [augment(1, null)],
        secondAugmentsChunk: [augment(2, '')],
        thirdAugmentsChunk: [],
      },
      { augments: [{ id: 2, name: 'A', rarity: 'Gold', description: '' }] },
      true,
    ],
    [
      'a champion whose number is still to come',
      'withChampions',
      { champions: [{ flatData: sparse<ChampionDataFragment>({ riotId: 0, slug: 'new' }) }], buildGuide: [] },
      {
        championsBySlugDict: { new: {} },
        championsById: expect.not.objectContaining({ 0: expect.anything() }),
      },
      true,
    ],
    ['texts without placeholders', 'withDescriptiveTexts', { descriptiveTexts: [] }, {}, false],
  ])('%s', (_, part, answer, sections, isWhole) =>
    expect(assembleContent(answer, part)).toMatchObject({ sections, isWhole }),
  );
});

describe('the cache of combos, runes and spells', () => {
  async function setUp() {
    const bed = await backendsBed();
    return { ...bed, cache: bed.own(new CombosRunesSpells(bed.bus, bed.gql, bed.clock)) };
  }

  test('each kind is loaded once, and announced after its callers have it', async () => {
    const { cache, asked, heard, clock } = await setUp();
    const events = [
      heard(LolEventBusKeys.LOL_CHAMPION_COMBOS_LOADED),
      heard(LolEventBusKeys.LOL_PERKS_LOADED),
      heard(LolEventBusKeys.LOL_SUMMONER_SPELLS_LOADED),
    ];
    const fetchAll = () =>
      Promise.all([cache.fetchChampionCombos('Ysolde'), cache.fetchPerks(), cache.fetchSummonerSpells()]);
    // Two rounds at once test the sharing of a load that is under way, and the third round below
    // tests the reading of one that has finished.
    const [[combos, perksByRiotId, summonerSpellsBySlug]] = await Promise.all([fetchAll(), fetchAll()]);
    await fetchAll();
    // All callers have their results by now, but the announcements still wait on the clock for a
    // delay of zero.
    expect(events.flat()).toEqual([]);
    await clock.advance(0);

    expect(events).toEqual([[{ slug: 'Ysolde', combos }], [{ perksByRiotId }], [{ summonerSpellsBySlug }]]);
    // One request for three calls, with the slug in lower case, while the event and the dictionary
    // keep 'Ysolde' as it was asked for.
    expect(asked('LolInGameOverlayChampionCombos')).toEqual([
      { comboFilter: "data/championSlug/iv eq 'ysolde'" },
    ]);
    expect(cache.getCombosDictByChampionSlug().Ysolde![0]!.championSlug).toBe('ysolde');
    expect(cache.getPerksDictByRiotId()[5008]!.name).toBe('Adaptive Force');
    // toContain compares by identity, so the list and the dictionary must share their records.
    expect(cache.getSummonerSpells()).toContain(cache.getSummonerSpellsBySlug().SummonerFlash);
  });

  test('the last good ones serve while a match has none of its own, which it asks for until it has ended', async () => {
    const { cache, backends, whileRefused, asked, clock } = await setUp();
    expect(await whileRefused('LolPerks', () => cache.fetchPerks())).toBeNull();
    // The backend would answer again here, so null shows that a fetch doesn't send a request
    // before the repeat is due.
    expect(await cache.fetchPerks()).toBeNull();
    await clock.advance(10_000);
    await vi.waitFor(() => expect(cache.getPerksDictByRiotId()[5008]!.name).toBe('Adaptive Force'));

    cache.resetData();
    backends.failingFields.add('queryRunesV1Contents');
    const perks = await cache.fetchPerks();
    // The new match's request fails, and the caller gets the last good dictionary itself, not a
    // copy.
    expect(perks).toBe(cache.getPerksDictByRiotId());
    expect(perks).toHaveProperty('5008');
    await vi.waitFor(() => expect(loggedText()).toContain('the database is down'));
    // The refused request, the repeat after ten seconds and the one after the reset. The second
    // fetch added none.
    expect(asked('LolPerks')).toHaveLength(3);
  });

  test('what the store refuses is not asked for again in the same match', async () => {
    const { cache, backends, clock } = await setUp();
    for (const field of ['combos', 'perks', 'summonerSpells']) backends.failingFields.add(field);
    backends.errorCode = 'NOT_FOUND';
    const fetchAll = () =>
      Promise.all([cache.fetchChampionCombos('Ysolde'), cache.fetchPerks(), cache.fetchSummonerSpells()]);
    expect(await fetchAll()).toEqual([null, null, null]);
    // Neither a repeat nor an announcement is waiting, as both would be timers on this clock.
    expect(clock.pendingTimers).toBe(0);
  });
});
