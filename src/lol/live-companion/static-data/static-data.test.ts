import { isPublished } from '@corvantile/framework/bridge/published';
import type { LcStaticData } from '@corvantile/game-lol/api/static/operations.generated';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { ItemId } from '@corvantile/stand-ins/lol/data-set/items';
import { describe, expect, test } from 'vitest';
import { backendsBed } from '../backends.fixture';
import { assembleContent } from './assemble-content';
import { LolLcStaticDataServiceV2Impl } from './static-data-cache';
import { LolStaticDataServiceImpl } from './static-data-service';

describe('the static data service', () => {
  async function setUp() {
    const bed = await backendsBed();
    return {
      ...bed,
      service: new LolStaticDataServiceImpl(bed.bus, bed.gql, bed.clock, bed.runtime),
      records: bed.heard(LolEventBusKeys.LOL_STATIC_DATA),
      statuses: bed.heard(LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA_LOADING_STATUS),
    };
  }

  test('callers share one request, and get every list and dictionary', async () => {
    const { service, asked, records } = await setUp();
    const loads = Promise.all([service.ensureStaticData(), service.ensureStaticData()]);
    expect(service.isLoadingData()).toBe(true);
    const [record] = await loads;

    expect(service.isLoadingData()).toBe(false);
    expect(asked('LcStaticData')).toHaveLength(1);
    expect(records).toEqual([record]);
    expect(Object.values(record).filter(Boolean)).toHaveLength(13);
    const ysolde = record.connectedChampionsBySlugDict!.ysolde!;
    expect(record.championsById![ysolde.riotId]!.name).toBe('Ysolde');
    expect(record.championAbilityBySlug![ysolde.abilities[0]!.slug]).toBe(ysolde.abilities[0]);
    expect(record.gameItemsByRiotId![ItemId.PRISM_ORB]!.type).toEqual(['prismatic']);
    expect(await service.ensureGameOverlayCoreItems()).toContainEqual({ slug: expect.any(String) });
    expect((await service.ensureDescriptiveTexts()).descriptiveTextsPlaceholders).not.toBeNull();
  });

  test('every call is announced, with one published record as long as no answer says anything new', async () => {
    const { service, asked, records, statuses } = await setUp();
    await service.ensureStaticData();
    await service.ensureChampions();
    await service.ensureGameItems();
    await service.ensureStaticData();
    await service.ensureChampions();

    expect(asked('LcStaticData')).toHaveLength(3);
    expect(statuses).toEqual(Array(5).fill('SUCCESS'));
    expect(records).toHaveLength(5);
    expect(new Set(records).size).toBe(1);
    expect(isPublished(records[0]!)).toBe(true);
  });

  test('a failure is told and not kept', async () => {
    const { service, whileRefused, records, statuses } = await setUp();
    expect(await whileRefused('LcStaticData', () => service.ensureGameItems())).toBeNull();
    expect([statuses, records, service.isLoadingData()]).toEqual([['ERROR'], [], false]);
    expect(await service.ensureGameItems()).not.toBeNull();
  });

  test('a reset empties the lists, and the next match loads the content of its day', async () => {
    const { service, standIns } = await setUp();
    const before = await service.ensureStaticData();
    service.reset();
    const empty = { items: null, champions: null, championsById: null, championTiers: null };
    expect(service.getStaticData()).toEqual({ ...before, ...empty });
    expect(await service.ensureStaticData()).toBe(before);

    service.reset();
    const { dataSet } = standIns.lolBackends;
    standIns.lolBackends.dataSet = { ...dataSet, champions: dataSet.champions.slice(0, 2) };
    expect((await service.ensureStaticData()).champions).toHaveLength(2);
  });

  test("with the backend down at the end screen, the clips are judged by the match's own content", async () => {
    const { service, whileRefused } = await setUp();
    const { items, championsBySlugDict } = await service.ensureStaticData();
    service.reset();
    service.reset();
    const content = await whileRefused('LcStaticData', () => service.ensureGameItemsAndChampions());
    expect(content).toMatchObject({ items, championsBySlugDict });
  });

  test('a caller whom a reset overtakes still gets the content', async () => {
    const { service, records } = await setUp();
    const load = service.ensureGameItemsAndChampions();
    service.reset();
    expect((await load).items).not.toBeNull();
    expect([records.length, service.isLoadingData()]).toEqual([1, false]);
  });
});

describe('an answer with gaps', () => {
  const items = { firstItemsChunk: [], secondItemsChunk: [], thirdItemsChunk: [], fourthItemsChunk: [] };
  const augment = (riotId: number, description: string | null) => ({
    flatData: { riotId, name: 'A', rarity: 'Gold', description },
  });
  const augments = { firstAugmentsChunk: [augment(1, null)], secondAugmentsChunk: [augment(2, '')] };

  test.each<[string, LcStaticData, object]>([
    ['no fifth chunk of items', items, expect.objectContaining({ items: [], gameOverlayCoreItems: null })],
    ['no second chunk of items', { ...items, secondItemsChunk: null }, {}],
    ['no third chunk of augments', augments, {}],
    [
      'an augment without a description',
      { ...augments, thirdAugmentsChunk: [] },
      expect.objectContaining({ augments: [{ id: 2, name: 'A', rarity: 'Gold', description: '' }] }),
    ],
    ['texts without placeholders', { descriptiveTexts: [] }, {}],
  ])('%s', (_, answer, sections) => expect(assembleContent(answer)).toEqual(sections));
});

describe('the cache of combos, runes and spells', () => {
  async function setUp() {
    const bed = await backendsBed();
    return { ...bed, cache: bed.own(new LolLcStaticDataServiceV2Impl(bed.bus, bed.gql, bed.clock)) };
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
    const [[combos, perksByRiotId, summonerSpellsBySlug]] = await Promise.all([fetchAll(), fetchAll()]);
    await fetchAll();
    expect(events.flat()).toEqual([]);
    await clock.advance(0);

    expect(events).toEqual([[{ slug: 'Ysolde', combos }], [{ perksByRiotId }], [{ summonerSpellsBySlug }]]);
    expect(asked('LolInGameOverlayChampionCombos')).toEqual([
      { comboFilter: "data/championSlug/iv eq 'ysolde'" },
    ]);
    expect(cache.getCombosDictByChampionSlug().Ysolde![0]!.championSlug).toBe('ysolde');
    expect(cache.getPerksDictByRiotId()[5008]!.name).toBe('Adaptive Force');
    expect(cache.getSummonerSpells()).toContain(cache.getSummonerSpellsBySlug().SummonerFlash);

    cache.resetData();
    expect([cache.getSummonerSpells(), cache.getCombosDictByChampionSlug()]).toEqual([[], {}]);
  });

  test('a failure answers until the reset', async () => {
    const { cache, whileRefused } = await setUp();
    expect(await whileRefused('LolPerks', () => cache.fetchPerks())).toBeNull();
    expect(await cache.fetchPerks()).toBeNull();
    cache.resetData();
    expect(await cache.fetchPerks()).not.toBeNull();
  });
});
