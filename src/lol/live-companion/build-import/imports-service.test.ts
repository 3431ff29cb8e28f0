import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import promises from 'node:fs/promises';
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
import type { GameClient } from '@corvantile/stand-ins/lol/client/game-client';
import { CHAMPIONS } from '@corvantile/stand-ins/lol/data-set/champions';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { RUNE_PAGES } from '@corvantile/stand-ins/lol/data-set/runes';
import type { ModeName } from '@corvantile/stand-ins/lol/match/modes';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { expect, test, vi } from 'vitest';
import { clientLinkBed, eventually } from '../../client/client-link.fixture';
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
const CHAMPION_ID = OWN_PLAYER.champion.riotId;
/**
 * The umlaut shows that the file is written as UTF-8, and recMath is true because the written file
 * is expected to say false whatever the request says.
 */
const gameItems = {
  title: 'Bürst',
  championRiotId: CHAMPION_ID,
  blocks: [{ type: 'Core', recMath: true, items: [{ id: '1' }] }],
};
const BUILD = { buildId: 9, runes, spells, gameItems };

/**
 * Its name lacks the app's prefix, so it stands for a page of the user's or of another program. In
 * champion select it takes the one free place.
 */
const PRECIOUS = { name: 'Precious', primaryStyleId: 1, selectedPerkIds: [1, 2] };

const SETS = 'Config/Global/Recommended';
const SELECTION = '/lol-champ-select/v1/session/my-selection';

/** In champion select, with a preset, "My page" and one free page; or in Swiftplay's lobby. */
async function setUp({ gameFolder, mode = 'ranked' }: { gameFolder?: string; mode?: ModeName } = {}) {
  const bed = clientLinkBed();
  const { client, folder, match, processes, bus } = bed;
  // Has to come before the connection, so that the client is found in the new folder from the
  // start.
  if (gameFolder) folder.reinstallAt(gameFolder);
  await bed.connect();
  await match.begin(mode);
  if (mode === 'ranked') await match.advanceTo('locked-in');
  const statuses: LcImportStatus[] = [];
  const companion = companionOf({ championId: CHAMPION_ID });
  const { player } = companion.viewState();
  // Shared by all services that start makes in one test, which is how a build or an owed page gets
  // from one run of the app to the next.
  const stored = new Map<string, unknown>();
  const store = {
    // A stored null gives the initial value too, as if the key had not been set.
    get: <Value>(key: string, initial?: Value) => (stored.get(key) ?? initial) as Value,
    setSync: (key: string, value: unknown) => void stored.set(key, value),
  };
  /** As a start of the app does. The earlier one's services were killed, not ended. */
  const start = () =>
    bed.own(
      new LolLcImportsServiceImpl(
        {
          ...companion,
          // One assignment feeds both: the list keeps the history, and the player holds the latest
          // status, which trades then overwrite or clear.
          processInGameBuildImport: (status) => statuses.push((player.importedBuild = status)),
          applyChange: (change) => void change(companion.viewState()),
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
  let heardPage: unknown;
  // Replaced at each page event with the promise of that event's keepRunes, so that reactionTo can
  // wait for the service's answer and not just for the event.
  let reaction = Promise.resolve();
  bed.own(
    bus.addEventListener(LcuUri.CURRENT_PERKS_PAGE, (page) => {
      heardPage = page;
      reaction = service.keepRunes();
    }),
  );
  // Not awaited by anyone, so tests that sign in another account have to poll for the effect.
  bed.own(bus.addEventListener(LcuUri.CURRENT_SUMMONER, (summoner) => void service.follow(summoner)));
  return {
    ...bed,
    service,
    start,
    store,
    statuses,
    player,
    itemSets: () => readdirSync(folder.locate(SETS)),
    /** The current one has a star, and a temporary one is in brackets. */
    pages: () =>
      client.runePages.all.map(({ name, current, isTemporary }) => {
        const shown = current ? `*${name}` : name;
        return isTemporary ? `(${shown})` : shown;
      }),
    fillPages: () => client.runePages.create(PRECIOUS),
    /** Does something to the pages, and waits for what the app makes of it. */
    async reactionTo(act: () => unknown): Promise<void> {
      await act();
      // The event arrives later than the change, so this waits until the page last heard of equals
      // the client's own. By then the listener has also set the reaction to wait for. If the act
      // changes nothing, the two are equal already and the earlier reaction is awaited.
      await eventually(() => expect(heardPage).toEqual(client.resources.get(LcuUri.CURRENT_PERKS_PAGE)));
      await reaction;
    },
    /** The client then writes its own runes into a temporary page. */
    toLastAdvice: () => match.advanceTo(match.current.scenes['game-start'] - 7),
    /** Gives the player another champion, as the live companion does. The client then writes its own runes. */
    async trade(championId: number): Promise<void> {
      // Read afresh from the store, because the status shown after a trade is what was kept there:
      // null for a champion that the build isn't for, and a copy for the one that it is for.
      const importedBuild = new CurrentBuild(store).statusFor(championId);
      // The player has to change before followChampion is called, as the service looks at the
      // companion's state for the champion of the moment.
      Object.assign(player, { championId, importedBuild });
      await service.followChampion(championId);
    },
    signIn(summonerId: number): void {
      const summoner = client.resources.get<object>(LcuUri.CURRENT_SUMMONER);
      // Setting the resource makes the client report it, and the listener in setUp passes it on to
      // the service. The other fields stay as they were.
      client.resources.set(LcuUri.CURRENT_SUMMONER, { ...summoner, summonerId });
    },
  };
}

type Bed = Awaited<ReturnType<typeof setUp>>;

/**
 * Takes the first page of that name, and throws if there is none, so a test that expects the page
 * fails right here.
 */
const idOf = (client: GameClient, name: string) =>
  client.runePages.all.find((page) => page.name === name)!.id;

test('a build goes into the client and the game folder, and the item set goes again', async () => {
  const { service, statuses, client, folder, pages, itemSets } = await setUp();
  const status = await service.importBuild(BUILD);

  // Each part goes to pending at once, and a second report gives the results of all three
  // together. Nothing is reported in between.
  expect(statuses).toEqual([
    { buildId: 9, runesStatus: Runes.PENDING, spellsStatus: Spells.PENDING, gameItemsStatus: Items.PENDING },
    { buildId: 9, runesStatus: Runes.SUCCESS, spellsStatus: Spells.SUCCESS, gameItemsStatus: Items.SUCCESS },
  ]);
  expect(status).toEqual(statuses[1]);
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Burst']);
  expect(client.runePages.current).toMatchObject({ primaryStyleId, subStyleId, selectedPerkIds });
  // The spells keep the order of the request: 14 goes into the first slot and 4 into the second.
  expect(client.server.site.requests(SELECTION).map(jsonBody)).toEqual([{ spell1Id: 14, spell2Id: 4 }]);
  // The name is made of spaces, as many as bring the whole path to 256 characters. The text around
  // the folder's path has 33: two slashes, 25 for the folder of the sets, one more slash and 5 for
  // the ending. A game folder of 23 characters thus gives 256 - 56 = 200 spaces.
  const name = `${' '.repeat(256 - `${folder.path}\\/${SETS}/.json`.length)}.json`;
  expect(itemSets()).toEqual([name]);
  // Compared as text, so the order of the keys counts as well. The fields that the request lacks
  // are filled in with values that set no limit of level or spell.
  expect(readFileSync(folder.locate(`${SETS}/${name}`), 'utf8')).toBe(
    `{"title":"Bürst","associatedChampions":[${CHAMPION_ID}],"blocks":[{"type":"Core","recMath":false,"items":[{"id":"1"}],` +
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
  // Holds back the answer about the room for pages, which stops the import after its pending
  // status and before it has written the runes. The trade then falls into that gap.
  const traded = Promise.withResolvers<void>();
  client.server.site.misbehave({ lateUntil: traded.promise }, '/lol-perks/v1/inventory');
  const done = service.importBuild(BUILD);
  await vi.waitFor(() => expect(statuses).toHaveLength(1));
  Object.assign(player, { championId: 8, importedBuild: null });
  traded.resolve();
  expect(await done).toMatchObject({ runesStatus: Runes.SUCCESS });
  // The import itself ends well and tells its caller so. Its second status isn't reported, because
  // the player now has champion 8, and the null that the trade has set stays.
  expect([player.importedBuild, statuses.length]).toEqual([null, 1]);
});

test('a dodge takes back what was imported in its selection, and nothing from before it', async () => {
  const { service, itemSets, client } = await setUp();
  await service.importBuild(BUILD);
  await service.takeBackSelectedBuild(); // One whose begin the client has not told.
  // The selection begins after the import, so the build counts as one from before it, and taking
  // back leaves both the file and the build.
  service.beginSelection();
  await service.takeBackSelectedBuild();
  expect([itemSets().length, service.getCurrentImportedBuild()]).toEqual([1, BUILD]);

  service.beginSelection();
  const held = Promise.withResolvers<void>();
  client.server.site.misbehave({ lateUntil: held.promise }, '/lol-perks/v1/inventory');
  const underWay = service.importBuild(BUILD);
  // Asked for while the import is still held up. It has to wait for the import's end, or the item
  // set would be written after the deletion and stay.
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
  // Setups have one free page. Only if each import sees the page that the last one made can it
  // write in its place; side by side they would leave several. The second one has no item set, and
  // the third replaces the first one's file.
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Third']);
  expect(itemSets()).toHaveLength(1);
});

test('without room the build reaches the match all the same, and the user keeps all his pages', async () => {
  const { service, client, match, pages, fillPages, reactionTo, toLastAdvice } = await setUp();
  fillPages();
  expect((await service.importBuild(BUILD)).runesStatus).toBe(Runes.SUCCESS);
  expect(pages()).toEqual(['Preset', 'My page', 'Precious', '(*Corv: Burst)']);
  const { id } = client.runePages.current!;
  // The same runes in reverse, so that the user's edit can be told from what was imported. The
  // match at the end has to start with the edit, which shows that the service puts back the page
  // as it last was and not the build's own runes.
  const changedByUser = selectedPerkIds.toReversed();
  await reactionTo(() => client.runePages.replace(id, { selectedPerkIds: changedByUser }));

  await reactionTo(toLastAdvice);
  expect(pages()).toEqual(['Preset', 'My page', 'Precious', '(*Corv: Burst)']);
  await match.advanceTo('game-start');
  expect(client.runesOfMatch).toEqual(changedByUser);
});

test('a client that insists on its own runes gets its way at the third time', async () => {
  const { service, client, pages, fillPages, reactionTo, toLastAdvice } = await setUp();
  fillPages();
  await service.importBuild(BUILD);
  await reactionTo(toLastAdvice);
  // At times into a page of their own.
  const recommended = { name: 'Recommended', isTemporary: true, recommendationChampionId: CHAMPION_ID };
  // The second of three attempts. The first overwrote the app's page; this one comes in a page of
  // its own, which stays in the list while the build is chosen again. The third, below, is let
  // through.
  await reactionTo(() => client.runePages.create(recommended));
  expect(pages().slice(-2)).toEqual(['(*Corv: Burst)', '(Recommended)']);
  await reactionTo(() => client.runePages.recommendFor(CHAMPION_ID));
  expect(pages().slice(-2)).toEqual(['(*Recommended)', '(Recommended)']);
});

test.each<[string, (bed: Bed) => unknown, string]>([
  [
    'a trade',
    ({ match, toLastAdvice }) => {
      // Changes the champion in the client's match and not in the companion's state, so the
      // client's advice is for champion 8 while the app still holds the one of the build.
      match.current.player.championId = 8;
      return toLastAdvice();
    },
    '(*Recommended)',
  ],
  [
    "the user's choice of a lasting page",
    ({ client }) => client.runePages.select(idOf(client, 'My page')),
    '*My page',
  ],
  [
    "the user's choice of the client's runes while others still pick",
    ({ client }) => client.runePages.recommendFor(CHAMPION_ID),
    '(*Recommended)',
  ],
  [
    "the user's choice of the client's runes a minute before the match",
    ({ client, clock }) => {
      // The phase is the last one, but a full minute of it is left. That is too early for the
      // client's own advice, so runes that change now count as the user's choice.
      const session = client.resources.get<object>(LcuUri.CHAMP_SELECT_SESSION);
      const timer = {
        phase: 'FINALIZATION',
        internalNowInEpochMs: clock.now(),
        adjustedTimeLeftInPhase: MINUTE,
      };
      client.resources.set(LcuUri.CHAMP_SELECT_SESSION, { ...session, timer });
      client.runePages.recommendFor(CHAMPION_ID);
    },
    '(*Recommended)',
  ],
])('after %s the build is not put back', async (_, act, expected) => {
  const bed = await setUp();
  // Makes the import go into a temporary page, the kind that the client writes its own runes into.
  bed.fillPages();
  await bed.service.importBuild(BUILD);
  await bed.reactionTo(() => act(bed));
  expect(bed.pages()).toContain(expected);
});

// Who chooses other runes while the player has the other champion decides the end. After the
// client or nobody, the build is put back and stays a success; after the user, his page stays and
// the runes are shown as skipped.
test.each<[string, (bed: Bed) => unknown, string, Runes]>([
  ['the client', ({ client }) => client.runePages.recommendFor(8), '(*Corv: Burst)', Runes.SUCCESS],
  ['nobody', () => {}, '(*Corv: Burst)', Runes.SUCCESS],
  ['the user', ({ client }) => client.runePages.select(idOf(client, 'My page')), '*My page', Runes.SKIPPED],
])(
  "after a trade back the user isn't told of runes that he hasn't, whoever has chosen others: %s",
  async (_, act, expected, runesStatus) => {
    const bed = await setUp();
    const { service, client, player, pages, fillPages, reactionTo, toLastAdvice, trade } = bed;
    fillPages();
    await service.importBuild(BUILD);
    await trade(8);
    await reactionTo(() => act(bed));
    // The stored status belongs to the build's champion, so champion 8 gets null in all three
    // cases.
    expect(player.importedBuild).toBeNull();
    await trade(CHAMPION_ID);
    expect(pages()).toContain(expected);
    expect(player.importedBuild).toMatchObject({ buildId: 9, runesStatus });

    await reactionTo(toLastAdvice);
    expect(pages()).toContain(expected);
    // And once more, in the last seconds.
    await trade(8);
    await reactionTo(() => client.runePages.recommendFor(8));
    await trade(CHAMPION_ID);
    await reactionTo(() => client.runePages.recommendFor(CHAMPION_ID));
    expect(pages()).toContain(expected);
    expect(player.importedBuild).toMatchObject({ runesStatus });
  },
);

test.each([false, true])('a refused import leaves the last one (in a temporary page: %s)', async (isFull) => {
  const { service, client, pages, fillPages, throughRetries, toLastAdvice } = await setUp();
  if (isFull) fillPages();
  await service.importBuild(BUILD);
  const before = pages();
  // Refuses all writes, so that the import runs through its retries before it reports the error.
  // The second request has no spells or items, which leaves the runes as its sole part.
  client.runePages.refuses = () => true;
  const refused = { buildId: 10, runes: { ...runes, name: 'Other' } };
  expect((await throughRetries(service.importBuild(refused))).runesStatus).toBe(Runes.RIOT_API_ERROR);
  expect(pages()).toEqual(before);
  client.runePages.refuses = () => false;
  // The refused import must not have ended the watch over the earlier build: when the client gives
  // its advice now, the old page has to be current again with the old runes.
  await toLastAdvice();
  await eventually(() => expect(pages()).toEqual(before));
  expect(client.runePages.current).toMatchObject({ selectedPerkIds });
});

/** With another program that imports at the same moment. It takes the last imported page away for its own. */
test.each([1, 2])('another importer that is in the way %i times', async (times) => {
  const { service, api, client, pages } = await setUp();
  // Bound before the spy takes the method's place, or the call in the mock would come back to the
  // mock.
  const choose = api.changeCurrentPage.bind(api);
  let left = times;
  // Strikes between the writing of the page and its choice: the page is gone when the real call
  // asks for it. With one strike, left falls to 0 and "Theirs 0" is a lasting page. With two,
  // "Theirs 1" is lasting and "Theirs 0" temporary.
  vi.spyOn(api, 'changeCurrentPage').mockImplementation((id) => {
    if (left-- > 0) {
      client.runePages.delete(id);
      client.runePages.create({
        ...PRECIOUS,
        name: `Theirs ${left}`,
        isTemporary: left === 0 && times === 2,
      });
    }
    return choose(id);
  });
  const { runesStatus } = await service.importBuild(BUILD);
  // After one strike the other program's page has taken the last free place, so the second try
  // goes into a temporary page and holds. After two the service gives up, and the other program's
  // page stays chosen.
  expect([runesStatus, pages()]).toEqual(
    times === 1
      ? [Runes.SUCCESS, ['Preset', 'My page', 'Theirs 0', '(*Corv: Burst)']]
      : [Runes.RIOT_API_ERROR, ['Preset', 'My page', 'Theirs 1', '(*Theirs 0)']],
  );
});

test('a page that is deleted right after its import comes back once, and one that the user deletes never', async () => {
  const { service, client, clock, pages, reactionTo } = await setUp();
  // Gives back a function, so that the deletion happens inside reactionTo. The new page becomes
  // the current one, which is what makes the client send the event.
  const deleteOurs = (next: object) => () => {
    client.runePages.delete(idOf(client, 'Corv: Burst'));
    client.runePages.create({ ...next, isTemporary: true });
  };
  await service.importBuild(BUILD);
  await reactionTo(deleteOurs({ name: 'Theirs' }));
  expect(pages()).toEqual(['Preset', 'My page', '(Theirs)', '*Corv: Burst']);
  // The same page is lost a second time. It came back once for this import, and to do so again
  // could go on forever against a program that keeps deleting it.
  await reactionTo(deleteOurs({ name: 'Again' }));
  expect(pages()).toEqual(['Preset', 'My page', '(Theirs)', '(*Again)']);

  await service.importBuild(BUILD);
  // With a minute gone the deletion no longer counts as a clash with another importer but as the
  // user's will. The new import before it had made another return possible, so the time alone
  // decides.
  await clock.advance(MINUTE);
  await reactionTo(deleteOurs({ name: 'His' }));
  expect(pages().at(-1)).toBe('(*His)');
});

test('the last free page that another program takes just then costs the build nothing', async () => {
  const { service, client, pages, fillPages, throughRetries } = await setUp();
  // Called with the page that is about to be written. At the first lasting one it turns itself off
  // and then fills the last place, so this happens once. It refuses nothing itself; the write
  // fails for want of room.
  client.runePages.refuses = ({ isTemporary }) => {
    if (!isTemporary && pages().length === 2) {
      client.runePages.refuses = () => false;
      fillPages();
    }
    return false;
  };
  expect((await throughRetries(service.importBuild(BUILD))).runesStatus).toBe(Runes.SUCCESS);
  expect(pages()).toEqual(['Preset', 'My page', 'Precious', '(*Corv: Burst)']);
});

test('a client that refuses to tell of its room takes the build into a temporary page', async () => {
  const { service, client, pages, throughRetries } = await setUp();
  client.server.site.misbehave('refuse', '/lol-perks/v1/inventory');
  expect((await throughRetries(service.importBuild(BUILD))).runesStatus).toBe(Runes.SUCCESS);
  // A free place exists, as the list shows, but without an answer the service takes it that there
  // is none and uses a page that needs no room.
  expect(pages()).toEqual(['Preset', 'My page', '(*Corv: Burst)']);
});

/**
 * These two have to differ, or both entries of a Swiftplay import would be for the same champion.
 */
const [FIRST, SECOND] = [OWN_PLAYER.champion.riotId, CHAMPIONS[0]!.riotId];

test('in Swiftplay each champion has his runes, and the next ranked match those that the user had chosen', async () => {
  const { service, client, match, pages } = await setUp({ mode: 'swiftplay' });
  client.runePages.select(idOf(client, 'My page'));
  const slots = [FIRST, SECOND].map((id) => ({ ...runes, name: `For ${id}`, quickPlayChampionId: id }));
  // The second round has to write over the pages of the first. If it made new ones, the list below
  // would have six pages and not four.
  for (let round = 0; round < 2; round++) expect(await service.importRunes(slots)).toBe(Runes.SUCCESS);
  expect([FIRST, SECOND].map((id) => client.playerSlots.runesFor(id))).toEqual([
    selectedPerkIds,
    selectedPerkIds,
  ]);
  // The star stays on the user's page: the runes reach the lobby's slots without being left as his
  // current choice, which the next ranked match would otherwise start from.
  expect(pages()).toEqual(['Preset', '*My page', `(Corv: For ${FIRST})`, `(Corv: For ${SECOND})`]);
  await match.advanceTo('game-start');
  expect(client.runesOfMatch).toEqual(selectedPerkIds);

  await match.begin('ranked');
  await match.advanceTo('locked-in');
  expect((await service.importBuild(BUILD)).runesStatus).toBe(Runes.SUCCESS);
  // No brackets: the temporary pages from the lobby take up no room, so the build gets the free
  // lasting place.
  expect(pages().at(-1)).toBe('*Corv: Burst');
});

test('a page of his own that the user plays a Swiftplay champion with stands in no import', async () => {
  const { service, client, match, pages } = await setUp({ mode: 'swiftplay' });
  // Tied to the champion as the app's own Swiftplay pages are, but without the prefix. The
  // champion alone must not make the service take it for its own.
  client.runePages.create({ ...PRECIOUS, quickPlayChampionIds: [FIRST] });
  expect(await service.importRunes([{ ...runes, quickPlayChampionId: FIRST }])).toBe(Runes.SUCCESS);
  expect(client.runePages.current).toMatchObject(PRECIOUS);
  await match.begin('ranked');
  await match.advanceTo('locked-in');
  expect((await service.importBuild(BUILD)).runesStatus).toBe(Runes.SUCCESS);
  // The user's page fills the last place, so the build goes into a temporary one and doesn't write
  // over his.
  expect(pages()).toContain('(*Corv: Burst)');
  expect(client.runePages.all).toContainEqual(expect.objectContaining(PRECIOUS));
});

test.each(['the page', 'the lobby'])(
  'Swiftplay runes that %s refuses leave those before them',
  async (who) => {
    const { service, client, pages, throughRetries } = await setUp({ mode: 'swiftplay' });
    // Both the runes in the champion's slot and the list of pages, since a refusal at either step
    // has to undo what the other has already done.
    const before = [client.playerSlots.runesFor(FIRST), pages()];
    if (who === 'the page') client.runePages.refuses = () => true;
    else vi.spyOn(client.playerSlots, 'write').mockReturnValue(new Response(null, { status: 400 }));
    const entry = { ...runes, quickPlayChampionId: FIRST };
    expect(await throughRetries(service.importRunes([entry]))).toBe(Runes.RIOT_API_ERROR);
    expect([client.playerSlots.runesFor(FIRST), pages()]).toEqual(before);
    expect(await service.importRunes([{ ...entry, quickPlayChampionId: 4711 }])).toBe(Runes.RIOT_API_ERROR);
  },
);

test('an app that is killed over a Swiftplay import still gives the user his page for other matches', async () => {
  const { service, start, api, pages } = await setUp({ mode: 'swiftplay' });
  const before = pages();
  // The first choice of a page gets no answer, so the import stops there for good, with the app's
  // page current. The mock holds for one call, which lets the second service choose pages as
  // usual.
  const choose = vi.spyOn(api, 'changeCurrentPage').mockReturnValueOnce(new Promise(() => {}));
  void service.importRunes([{ ...runes, quickPlayChampionId: FIRST }]);
  await vi.waitFor(() => expect(choose).toHaveBeenCalledOnce());
  expect(pages()).toContain('(*Corv: Burst)');
  await start().restoreRunePages();
  // Only the first two pages are compared: the star has to be back where it was, while the
  // temporary page may still be there.
  expect(pages().slice(0, 2)).toEqual(before.slice(0, 2));
});

test('a page that an earlier version has deleted comes back, once, and only to its own account', async () => {
  const { service, start, client, store, pages, signIn } = await setUp();
  // The key and the shape are those that DisplacedPages reads. The page has an id that isn't in
  // the client's list and is recognised by its name and runes once it is back.
  const owe = (ownerId: number) =>
    store.setSync('lol-owed-rune-pages', [
      { page: { ...client.runePages.all[1]!, ...PRECIOUS, id: 7 }, ownerId },
    ]);
  // Owed to account 1 while another is signed in, so nothing comes back and the page stays owed.
  owe(1);
  await service.restoreRunePages();
  expect(pages()).toEqual(['Preset', '*My page']);

  // Whatever has taken its place, it isn't given up.
  client.runePages.create({ ...runes, name: 'Corv: Old' });
  signIn(1);
  // The account is right now, but the free place is taken, and before an import the service hasn't
  // been told the prefix that would mark "Corv: Old" as the app's. So it waits.
  await service.restoreRunePages();
  expect(pages()).toEqual(['Preset', 'My page', '*Corv: Old']);
  // This import brings the prefix. "Corv: Old" gives way to the user's page, and the new runes go
  // into a temporary one.
  await service.importRunes([runes]);
  expect(pages()).toEqual(['Preset', 'My page', 'Precious', '(*Corv: Burst)']);
  owe(1);
  // Two services try at once, yet the page is there already with the same name and runes. That
  // settles the debt without a second copy.
  await Promise.all([service.restoreRunePages(), start().restoreRunePages()]);
  expect(pages()).toEqual(['Preset', 'My page', 'Precious', '(*Corv: Burst)']);
});

test("a brother who signs in finds nothing of the last player's build, and keeps his own", async () => {
  const { service, store, itemSets, player, signIn } = await setUp();
  const outcome = () => store.get('lol-imported-build-outcome');
  await service.importBuild(BUILD);
  // Wait for this before the next sign-in. A build without an owner goes to the first account that
  // asks, which would then be account 1, and nothing would be deleted.
  await eventually(() => expect(outcome()).toHaveProperty('ownerId', OWN_PLAYER.summonerId));
  // Zero stands for an account not known yet. claimFor lets it pass, so the build isn't thrown
  // away while the client is still signing in.
  signIn(0); // Until the client knows who it is.
  signIn(1);
  await eventually(() => expect([itemSets(), service.getCurrentImportedBuild()]).toEqual([[], null]));
  expect(player.importedBuild).toBeNull();

  await service.importBuild(BUILD);
  // The same account again, as when the client reports it once more. The new build is claimed for
  // it and has to stay.
  await service.follow({ gameName: '', tagLine: '', summonerId: 1 });
  expect([itemSets().length, service.getCurrentImportedBuild()]).toEqual([1, BUILD]);
});

test("who trades back while the other champion's build is on its way isn't told that his is there", async () => {
  const { service, store, statuses, player, client } = await setUp();
  await service.importBuild(BUILD);
  const shown = () => new CurrentBuild(store).statusFor(CHAMPION_ID);
  expect(shown()).toEqual(statuses.at(-1));

  const traded = Promise.withResolvers<void>();
  client.server.site.misbehave({ lateUntil: traded.promise }, '/lol-perks/v1/inventory');
  const done = service.importBuild({ ...BUILD, gameItems: { ...gameItems, championRiotId: 8 } });
  // Two statuses from the first import and the pending one of the second. By now the stored
  // outcome is cleared, so the trade back reads null and not the first build's success.
  await vi.waitFor(() => expect(statuses).toHaveLength(3));
  player.importedBuild = shown();
  traded.resolve();
  await done;
  // The second build was for champion 8, so its result isn't reported to a player who has the
  // first champion. A fourth status would claim runes for him that are no longer his.
  expect([player.importedBuild, statuses.length]).toEqual([null, 3]);
});

test.each<[string, Partial<InGameBuildImportRequest>, Partial<LcImportStatus>]>([
  ['/lol-perks/v1/pages', { runes }, { runesStatus: Runes.RIOT_API_ERROR }],
  [SELECTION, { spells }, { spellsStatus: Spells.INTERNAL_ERROR }],
  ['/lol-champ-select/v1/session', { spells }, { spellsStatus: Spells.NO_GAME_SESSION }],
])('a client that refuses %s spoils only that part', async (path, part, status) => {
  const { service, client, throughRetries } = await setUp();
  client.server.site.misbehave('refuse', path);
  // The item set is in each request as the part that must succeed although another one fails.
  expect(await throughRetries(service.importBuild({ buildId: 9, gameItems, ...part }))).toMatchObject({
    gameItemsStatus: Items.SUCCESS,
    ...status,
  });
});

// Each row gives a malformed part and the status that it alone should get. The parts are typed as
// plain objects because the request's type would not allow them.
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
  // Parts that aren't in the request count as skipped, and the row's own status, spread last,
  // replaces that of the malformed part. A part left pending would fail the comparison.
  expect(statuses.at(-1)).toEqual({ buildId: 9, ...skipped, ...status });
  // Reading from the client is allowed. Any other method would mean that a malformed part had got
  // as far as a write.
  expect(client.server.site.requests().filter(({ method }) => method !== 'GET')).toEqual([]);
});

test('a build and its item set outlast a kill as long as their match, whoever is there to see the end', async () => {
  const { service, start, store, statuses, client, clock, itemSets } = await setUp();
  await service.importBuild(BUILD);
  const second = start();
  // The client is still running, so the match may be too, and time alone must not delete what the
  // earlier run has left.
  await clock.advance(MINUTE);
  expect([itemSets().length, second.getCurrentImportedBuild()]).toEqual([1, BUILD]);
  const shownFor = (championId: number) => new CurrentBuild(store).statusFor(championId);
  expect([shownFor(gameItems.championRiotId), shownFor(8)]).toEqual([statuses.at(-1), null]);
  // The second service has read the build from the store and not imported it, so it is a leftover
  // here. After its own import below, the same call leaves the build alone.
  await second.deleteLeftOver();
  expect([itemSets(), second.getCurrentImportedBuild()]).toEqual([[], null]);
  // A third start finds nothing either, so the build is gone from the store and not just from the
  // second service's memory.
  expect(start().getCurrentImportedBuild()).toBeNull();

  await second.importBuild(BUILD);
  await second.deleteLeftOver();
  expect([itemSets().length, second.getCurrentImportedBuild()]).toEqual([1, BUILD]);
  await client.quit();
  start();
  // No client runs now, so the match can't be going on, and the new service clears the item set
  // without being asked. The test polls because the file is deleted on the real disk.
  await clock.advance(MINUTE);
  await expect.poll(itemSets).toEqual([]);
});

test('the item set takes the first name that can be written, if there is one and a client runs', async () => {
  // A folder so deep that only two characters are left for the name.
  const { service, folder, client, itemSets } = await setUp({ gameFolder: `C:\\${'x'.repeat(218)}` });
  const write = async () => (await service.importBuild({ buildId: 9, gameItems })).gameItemsStatus;
  // A folder with the name of the file makes writing to that name fail, on any platform and
  // without special rights.
  const block = (name: string) => mkdirSync(folder.locate(`${SETS}/${name}.json`), { recursive: true });
  for (const name of ['  ', ' ']) block(name);
  expect(await write()).toBe(Items.SUCCESS);
  // Names are tried from the longest run of spaces down, and then with an exclamation mark. With
  // two spaces and one space blocked, the mark with one space comes next.
  expect(itemSets()).toContain('! .json');

  // Frees the name just used. As long as a file has it, the folder of that name can't be made.
  await service.deleteLastBuild();
  for (const name of ['! ', '!']) block(name);
  expect(await write()).toBe(Items.INTERNAL_ERROR);
  await client.quit();
  expect(await write()).toBe(Items.GAME_PATH_NOT_FOUND);
});

test('a full disk gets no item set, not even an empty one', async () => {
  const { service, itemSets } = await setUp();
  // Kept from before the spy, so that the file is really opened and exists, empty, when the write
  // fails. That empty file is what has to be gone at the end.
  const openFile = promises.open;
  spyOnNode(promises, 'open').mockImplementation(async (...args) => {
    const file = await openFile(...args);
    return Object.assign(file, { writeFile: () => Promise.reject(new Error('ENOSPC')) });
  });
  const status = await service.importBuild({ buildId: 9, gameItems });
  expect([status.gameItemsStatus, itemSets()]).toEqual([Items.INTERNAL_ERROR, []]);
});
