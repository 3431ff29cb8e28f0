import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type {
  InGameBuildImportRequest,
  RunesImportData,
} from '@corvantile/game-lol/live-companion/build-import-request';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import {
  LcuGameItemsImportStatus as Items,
  LcuRunesImportStatus as Runes,
  LcuSpellsImportStatus as Spells,
} from '@corvantile/game-lol/types/build-import';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import { RUNE_PAGES } from '@corvantile/stand-ins/lol/data-set/runes';
import { expect, test, vi } from 'vitest';
import { clientLinkBed } from '../../client/client-link.fixture';
import { companionOf } from '../backends.fixture';
import { CurrentBuild } from './current-build';
import { LolLcImportsServiceImpl } from './imports-service';

const { style: primaryStyleId, subStyle: subStyleId, IDs: selectedPerkIds } = RUNE_PAGES.burst;
const runes: RunesImportData = {
  namePrefix: 'Corv: ',
  name: 'Burst',
  primaryStyleId,
  subStyleId,
  selectedPerkIds,
};
const spells = { spellsIds: [14, 4] };
const gameItems = {
  title: 'Bürst',
  championRiotId: 7,
  blocks: [{ type: 'Core', recMath: true, items: [{ id: '1' }] }],
};
const BUILD = { buildId: 9, runes, spells, gameItems };

const SETS = 'Config/Global/Recommended';
const SELECTION = '/lol-champ-select/v1/session/my-selection';

/** In champion select, with a preset, "My page" and one free page. */
async function setUp(gameFolder?: string) {
  const bed = clientLinkBed();
  const { client, folder, match, processes } = bed;
  if (gameFolder) folder.reinstallAt(gameFolder);
  await bed.startClient();
  await match.begin('ranked');
  await match.advanceTo('locked-in');
  const statuses: LcImportStatus[] = [];
  const companion = companionOf({});
  const { player } = companion.viewState();
  const stored = new Map<string, unknown>();
  const store = {
    get: <Value>(key: string, initial?: Value) => (stored.get(key) ?? initial) as Value,
    setSync: (key: string, value: unknown) => void stored.set(key, value),
  };
  /** As a start of the app does. The earlier one's services were killed, not ended. */
  const start = () =>
    bed.own(
      new LolLcImportsServiceImpl(
        {
          ...companion,
          processInGameBuildImport: (status) => statuses.push((player.importedBuild = status)),
        },
        bed.api,
        { getGameRunningInfo: (id) => processes.get(id) as GameLaunchedEvent | undefined },
        bed,
        bed.clock,
        store,
        new CurrentBuild(store),
      ),
    );
  const service = start();
  return {
    ...bed,
    service,
    start,
    store,
    statuses,
    player,
    itemSets: () => readdirSync(folder.locate(SETS)),
    /** The current one has a star. */
    pages: () => client.runePages.all.map(({ name, current }) => (current ? `*${name}` : name)),
    fillPages: () =>
      client.runePages.create({ name: 'Precious', primaryStyleId: 1, selectedPerkIds: [1, 2] }),
  };
}

test('a build goes into the client and the game folder, and the item set goes again', async () => {
  const { service, statuses, client, folder, pages, itemSets } = await setUp();
  const status = await service.importBuild(BUILD);

  expect(statuses).toEqual([
    { buildId: 9, runesStatus: Runes.PENDING, spellsStatus: Spells.PENDING, gameItemsStatus: Items.PENDING },
    { buildId: 9, runesStatus: Runes.SUCCESS, spellsStatus: Spells.SUCCESS, gameItemsStatus: Items.SUCCESS },
  ]);
  expect(status).toEqual(statuses[1]);
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Burst']);
  expect(client.runePages.current).toMatchObject({ primaryStyleId, subStyleId, selectedPerkIds });
  expect(client.server.site.requests(SELECTION).map(jsonBody)).toEqual([{ spell1Id: 14, spell2Id: 4 }]);
  const name = `${' '.repeat(256 - `${folder.path}\\/${SETS}/.json`.length)}.json`;
  expect(itemSets()).toEqual([name]);
  expect(readFileSync(folder.locate(`${SETS}/${name}`), 'utf8')).toBe(
    '{"title":"Bürst","associatedChampions":[7],"blocks":[{"type":"Core","recMath":false,"items":[{"id":"1"}],' +
      '"minSummonerLevel":-1,"maxSummonerLevel":-1,"showIfSummonerSpell":"","hideIfSummonerSpell":""}],' +
      '"type":"custom","map":"any","mode":"any","priority":true,"sortrank":1}',
  );

  expect(service.getCurrentImportedBuild()).toBe(BUILD);
  await service.deleteLastBuild();
  expect(itemSets()).toEqual([]);
  expect(service.getCurrentImportedBuild()).toBeNull();
});

test("an import that a champion trade overtakes is not shown as the new champion's", async () => {
  const { service, statuses, player, client } = await setUp();
  const traded = Promise.withResolvers<void>();
  client.server.site.misbehave({ lateUntil: traded.promise }, '/lol-perks/v1/inventory');
  const done = service.importBuild(BUILD);
  await vi.waitFor(() => expect(statuses).toHaveLength(1));
  player.importedBuild = null;
  traded.resolve();
  expect(await done).toMatchObject({ runesStatus: Runes.SUCCESS });
  expect([player.importedBuild, statuses.length]).toEqual([null, 1]);
});

test('a dodge takes back what was imported in its selection, and nothing from before it', async () => {
  const { service, itemSets, client } = await setUp();
  await service.importBuild(BUILD);
  await service.takeBackSelectedBuild(); // One whose begin the client has not told.
  service.beginSelection();
  await service.takeBackSelectedBuild();
  expect([itemSets().length, service.getCurrentImportedBuild()]).toEqual([1, BUILD]);

  service.beginSelection();
  const held = Promise.withResolvers<void>();
  client.server.site.misbehave({ lateUntil: held.promise }, '/lol-perks/v1/inventory');
  const underWay = service.importBuild(BUILD);
  const dodge = service.takeBackSelectedBuild();
  held.resolve();
  await Promise.all([underWay, dodge]);
  expect([itemSets(), service.getCurrentImportedBuild()]).toEqual([[], null]);
});

test("imports that overlap take turns, each in the last one's place", async () => {
  const { service, pages, itemSets } = await setUp();
  const named = (name: string) => ({ ...runes, name });
  await Promise.all([
    service.importBuild(BUILD),
    service.importRunes([named('Second')]),
    service.importBuild({ ...BUILD, runes: named('Third') }),
  ]);
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Third']);
  expect(itemSets()).toHaveLength(1);
});

test("without a free page the user's last editable one gives way", async () => {
  const { service, pages, fillPages } = await setUp();
  fillPages();
  expect(await service.importRunes([runes])).toBe(Runes.SUCCESS);
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Burst']);
});

test('quick play gets a page for each champion while there are pages, and none is made current', async () => {
  const { service, client } = await setUp();
  const slots = [1, 2, 3].map((id) => ({ ...runes, quickPlayChampionId: id }));
  expect(await service.importRunes(slots)).toBe(Runes.INTERNAL_ERROR);
  expect(client.runePages.all.slice(1)).toMatchObject([
    { quickPlayChampionIds: [1], recommendationChampionId: 1 },
    { quickPlayChampionIds: [2], recommendationChampionId: 2 },
  ]);
  expect(client.server.site.requests().map(({ method }) => method)).not.toContain('PUT');
});

test.each(['the new page', 'the deletion'])(
  "the user's page is there, once, when the client refuses %s",
  async (refused) => {
    const { service, client, pages, fillPages, throughRetries } = await setUp();
    fillPages();
    if (refused === 'the new page') client.runePages.refuses = ({ name }) => name === 'Corv: Burst';
    else client.server.site.misbehave('refuse', '/lol-perks/v1/pages/*');

    expect(await throughRetries(service.importRunes([runes]))).toBe(Runes.RIOT_API_ERROR);
    expect(pages()).toEqual(['Preset', 'My page', '*Precious']);
    expect(client.runePages.current).toMatchObject({ primaryStyleId: 1, selectedPerkIds: [1, 2] });
  },
);

test('a page that could not be put back is restored later, once, and only to its own account', async () => {
  const { service, client, pages, fillPages, throughRetries } = await setUp();
  fillPages();
  client.runePages.refuses = () => true;
  await throughRetries(service.importRunes([runes]));
  client.runePages.refuses = () => false;

  const owner = client.resources.get<object>(LcuUri.CURRENT_SUMMONER);
  client.resources.set(LcuUri.CURRENT_SUMMONER, { ...owner, summonerId: 1 });
  await service.restoreRunePages();
  expect(pages()).toEqual(['Preset', 'My page']);

  client.resources.set(LcuUri.CURRENT_SUMMONER, owner);
  await Promise.all([service.restoreRunePages(), service.restoreRunePages()]);
  expect(pages()).toEqual(['Preset', 'My page', '*Precious']);
});

test('a page whose replacement was cut off by a kill is back with the next lobby', async () => {
  const { service, start, api, pages, fillPages } = await setUp();
  fillPages();
  const create = vi.spyOn(api, 'setPerksNewPages').mockReturnValueOnce(new Promise(() => {}));
  void service.importRunes([runes]);
  await vi.waitFor(() => expect(create).toHaveBeenCalledOnce());
  expect(pages()).not.toContain('*Precious');

  const next = start();
  await next.restoreRunePages();
  await next.restoreRunePages();
  expect(pages().filter((name) => name.endsWith('Precious'))).toHaveLength(1);
});

test.each<[string, Partial<InGameBuildImportRequest>, Partial<LcImportStatus>]>([
  ['/lol-perks/v1/inventory', { runes }, { runesStatus: Runes.RIOT_API_ERROR }],
  [SELECTION, { spells }, { spellsStatus: Spells.INTERNAL_ERROR }],
  ['/lol-champ-select/v1/session', { spells }, { spellsStatus: Spells.NO_GAME_SESSION }],
])('a client that refuses %s spoils only that part', async (path, part, status) => {
  const { service, client, throughRetries } = await setUp();
  client.server.site.misbehave('refuse', path);
  expect(await throughRetries(service.importBuild({ buildId: 9, gameItems, ...part }))).toMatchObject({
    gameItemsStatus: Items.SUCCESS,
    ...status,
  });
});

test.each<[object, Partial<LcImportStatus>]>([
  [{ runes: null }, {}],
  [{ runes: { ...runes, namePrefix: '' } }, { runesStatus: Runes.RIOT_API_ERROR }],
  [{ runes: { ...runes, namePrefix: [] } }, { runesStatus: Runes.RIOT_API_ERROR }],
  [{ runes: { ...runes, selectedPerkIds: [1] } }, { runesStatus: Runes.INVALID_PERKS_COUNT }],
  [{ runes: { namePrefix: 'Corv' } }, { runesStatus: Runes.INTERNAL_ERROR }],
  [{ spells: { spellsIds: [4] } }, { spellsStatus: Spells.INVALID_SPELLS_COUNT }],
  [{ spells: {} }, { spellsStatus: Spells.INVALID_SPELLS_COUNT }],
  [{ gameItems: { ...gameItems, blocks: [] } }, { gameItemsStatus: Items.EMPTY_BLOCKS_LIST }],
  [{ gameItems: {} }, { gameItemsStatus: Items.INTERNAL_ERROR }],
])('the request %j writes nothing and leaves nothing pending', async (parts, status) => {
  const { service, statuses, client } = await setUp();
  await service.importBuild({ buildId: 9, ...parts });
  const skipped = {
    runesStatus: Runes.SKIPPED,
    spellsStatus: Spells.SKIPPED,
    gameItemsStatus: Items.SKIPPED,
  };
  expect(statuses.at(-1)).toEqual({ buildId: 9, ...skipped, ...status });
  expect(client.server.site.requests().filter(({ method }) => method !== 'GET')).toEqual([]);
});

test('a build and its item set outlast a kill as long as their match, whoever is there to see the end', async () => {
  const { service, start, store, statuses, client, clock, itemSets } = await setUp();
  await service.importBuild(BUILD);
  const second = start();
  await clock.advance(MINUTE);
  expect([itemSets().length, second.getCurrentImportedBuild()]).toEqual([1, BUILD]);
  const shownFor = (championId: number) => new CurrentBuild(store).statusFor(championId);
  expect([shownFor(gameItems.championRiotId), shownFor(8)]).toEqual([statuses.at(-1), null]);
  await second.deleteLeftOver();
  expect([itemSets(), second.getCurrentImportedBuild()]).toEqual([[], null]);
  expect(start().getCurrentImportedBuild()).toBeNull();

  await second.importBuild(BUILD);
  await second.deleteLeftOver();
  expect([itemSets().length, second.getCurrentImportedBuild()]).toEqual([1, BUILD]);
  await client.quit();
  start();
  await clock.advance(MINUTE);
  await expect.poll(itemSets).toEqual([]);
});

test('the item set takes the first name that can be written, if there is one and a client runs', async () => {
  // A folder so deep that only two characters are left for the name.
  const { service, folder, client, itemSets } = await setUp(`C:\\${'x'.repeat(218)}`);
  const write = async () => (await service.importBuild({ buildId: 9, gameItems })).gameItemsStatus;
  const block = (name: string) => mkdirSync(folder.locate(`${SETS}/${name}.json`), { recursive: true });
  for (const name of ['  ', ' ']) block(name);
  expect(await write()).toBe(Items.SUCCESS);
  expect(itemSets()).toContain('! .json');

  await service.deleteLastBuild();
  for (const name of ['! ', '!']) block(name);
  expect(await write()).toBe(Items.INTERNAL_ERROR);
  await client.quit();
  expect(await write()).toBe(Items.GAME_PATH_NOT_FOUND);
});
