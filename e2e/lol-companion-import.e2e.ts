import { readdirSync, readFileSync } from 'node:fs';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LcuRunesImportStatus } from '@corvantile/game-lol/types/build-import';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import { CHAMPIONS } from '@corvantile/stand-ins/lol/data-set/champions';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { RUNE_PAGES } from '@corvantile/stand-ins/lol/data-set/runes';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';

const ITEM_SETS = 'Config/Global/Recommended';
const SELECTION = '/lol-champ-select/v1/session/my-selection';
/**
 * The second test refuses rune pages by exactly this name, so it has to match what the app calls
 * the imported page.
 */
const IMPORTED_PAGE = 'Corv: ysolde MID';

async function openCompanion() {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  const showsStatus = (status: string) => expect.poll(() => page.text('#lc-status')).toBe(status);
  // Seen before any match begins, this shows that the page already follows the app's state and
  // that no client is known yet.
  await showsStatus('GAME_CLIENT_IS_NOT_RUNNING');
  return { story, page, showsStatus };
}

/** The app on LoL's page, and the player locked in. The client has a preset, "My page" and one free page. */
async function beginLockedIn() {
  const { story, page, showsStatus } = await openCompanion();
  const { client, match, folder } = story.standIns.lol;
  await match.begin('ranked');
  await untilClientFollowed(story);
  await showsStatus('IDLE');
  await match.advanceTo('locked-in');
  await showsStatus('GAME_LIVE');
  // Callers click the import button straight away, so the builds of the locked-in champion must be
  // on the page first.
  await expect.poll(() => page.text('#lc-builds h3')).toContain(OWN_PLAYER.champion.name);

  // The order is fixed as runes, spells, items, and the arguments of `showsImport` follow it.
  const statuses = () =>
    Promise.all(['runes', 'spells', 'items'].map((part) => page.text(`#lc-${part}-status`)));
  return {
    story,
    page,
    client,
    match,
    folder,
    showsStatus,
    // Compares the three statuses as one array, so they must hold together in a single reading,
    // not one after the other.
    showsImport: (...expected: string[]) => expect.poll(statuses).toEqual(expected),
    /** The current one has a star. */
    pages: () => client.runePages.all.map(({ name, current }) => (current ? `*${name}` : name)),
  };
}

test('one click puts the build into the client and the game folder; the item set goes with the match', async () => {
  const { story, page, client, match, folder, showsStatus, showsImport, pages } = await beginLockedIn();
  await page.click('.import-build');
  await showsImport('SUCCESS', 'SUCCESS', 'SUCCESS');
  await page.screenshot('lol-companion-import');

  // The expected runes, spells and items come from the build that the app's own state names as
  // imported, so the test doesn't depend on which build the page puts first.
  const { player } = await story.callService<LcState>('lol-live-companion-service', 'getState');
  const build = player.buildOptions!.find(({ id }) => id === player.importedBuild!.buildId)!;
  // The import went to the free page and became the current one; the two pages before it keep
  // their places.
  expect(pages()).toEqual(['Preset', 'My page', `*${IMPORTED_PAGE}`]);
  expect(client.runePages.current!.selectedPerkIds).toEqual(build.perks!.IDs);
  const [spell1Id, spell2Id] = build.spells!;
  // Comparing the whole list also proves that the selection was sent once, with both spells in one
  // request.
  expect(client.server.site.requests(SELECTION).map(jsonBody)).toEqual([{ spell1Id, spell2Id }]);
  // Lists the folder anew at each call, because the same function later has to show that the file
  // is gone.
  const itemSets = () => readdirSync(folder.locate(ITEM_SETS));
  expect(JSON.parse(readFileSync(folder.locate(`${ITEM_SETS}/${itemSets()[0]}`), 'utf8'))).toMatchObject({
    associatedChampions: [OWN_PLAYER.champion.riotId],
    blocks: build.items!.map(({ items }) => ({ items: items!.map((id) => ({ id: String(id) })) })),
  });

  // The item set must outlast champion select, so it is counted here before its removal is
  // expected after the game.
  await match.advanceTo('loading');
  expect(itemSets()).toHaveLength(1);
  await match.advanceTo('end-of-game');
  await showsStatus('GAME_OVER');
  // The status may show before the file is removed, so the folder is polled.
  await expect.poll(itemSets).toEqual([]);
  await client.quit();
  await showsStatus('GAME_CLIENT_IS_NOT_RUNNING');
  expect(story.log('common')).not.toMatch(/unhandledRejection|uncaughtException/);
});

test('without a free page the build reaches the match, and a client that refuses it changes nothing', async () => {
  const { story, page, client, match, folder, showsImport, pages } = await beginLockedIn();
  // Uses up the one free page and becomes the current page, as the star in the later list shows.
  client.runePages.create({ name: 'Precious', primaryStyleId: 8000, selectedPerkIds: [8005] });
  // Only the imported page is refused; the client goes on accepting pages with other names.
  client.runePages.refuses = ({ name }) => name === IMPORTED_PAGE;
  client.server.site.misbehave('refuse', SELECTION);
  // A file in the folder's place stops an administrator too.
  folder.write(ITEM_SETS, '');

  await page.click('.import-build');
  await showsImport('PENDING', 'PENDING', 'PENDING');
  // Each part fails for itself: the runes report the client's refusal with their own status, and
  // the spells and items report an internal error.
  await showsImport('RIOT_API_ERROR', 'INTERNAL_ERROR', 'INTERNAL_ERROR');
  // The failed import has neither replaced a page nor moved the star away from the player's own.
  expect(pages()).toEqual(['Preset', 'My page', '*Precious']);

  // All three obstacles go before the second click, including the file that stands where the item
  // sets need a folder.
  client.server.site.behave();
  folder.remove(ITEM_SETS);
  client.runePages.refuses = () => false;
  await page.click('.import-build');
  await showsImport('SUCCESS', 'SUCCESS', 'SUCCESS');
  // No page was free, yet the import stands fourth, behind "Precious", instead of taking the place
  // of one of the player's pages.
  const withBuild = ['Preset', 'My page', 'Precious', `*${IMPORTED_PAGE}`];
  expect(pages()).toEqual(withBuild);

  const imported = client.runePages.current!.selectedPerkIds;
  const trade = async (champion: typeof OWN_PLAYER.champion) => {
    // The champion has to change before the event goes out, since the selection that the client
    // then tells of is read from the match.
    match.current.player.championId = champion.riotId;
    client.emit('spellsChosen', {}); // The client then tells of the selection.
    await expect.poll(() => page.text('#lc-builds h3')).toContain(champion.name);
  };
  const other = CHAMPIONS.find((champion) => champion !== OWN_PLAYER.champion)!;
  await trade(other);
  // The client's recommendation for the other champion displaces the imported page. Going back to
  // the first champion must bring the import back without another click.
  client.runePages.recommendFor(other.riotId);
  expect(pages()).not.toEqual(withBuild);
  await trade(OWN_PLAYER.champion);
  await expect.poll(pages).toEqual(withBuild);

  await match.advanceTo(match.current.scenes['game-start'] - 5);
  // Read at once, before the app can react: the last page has other runes by now. Without this
  // check the poll below could pass although nothing had been displaced.
  expect(client.runePages.all.at(-1)).not.toMatchObject({ selectedPerkIds: imported });
  await expect.poll(pages).toEqual(withBuild);
  await match.advanceTo('loading');
  expect(client.runesOfMatch).toEqual(imported);
  expect(story.log('common')).not.toMatch(/unhandledRejection|uncaughtException/);
});

test('a Swiftplay match has the runes that were imported in its lobby, and so has the ranked one after it', async () => {
  const { story, page, showsStatus } = await openCompanion();
  const { client, match } = story.standIns.lol;
  await match.begin('swiftplay');
  await untilClientFollowed(story);
  await showsStatus('IDLE');
  const { style: primaryStyleId, subStyle: subStyleId, IDs: selectedPerkIds } = RUNE_PAGES.control;
  const runes = { namePrefix: 'Corv: ', name: 'Swift', primaryStyleId, subStyleId, selectedPerkIds };
  // Kept for comparison: an import for a Swiftplay champion must leave the lobby's current page as
  // it was, and its runes appear only in the match.
  const chosen = client.runePages.current;
  const imported = await story.callService<number>('lol-lc-imports-service', 'importRunes', [
    { ...runes, quickPlayChampionId: OWN_PLAYER.champion.riotId },
  ]);
  expect(imported).toBe(LcuRunesImportStatus.SUCCESS);
  expect(client.runePages.current).toEqual(chosen);
  await match.advanceTo('loading');
  expect(client.runesOfMatch).toEqual(selectedPerkIds);
  await match.advanceTo('end-of-game');
  await showsStatus('GAME_OVER');

  await match.begin('ranked');
  await showsStatus('IDLE');
  await match.advanceTo('locked-in');
  await expect.poll(() => page.text('#lc-builds h3')).toContain(OWN_PLAYER.champion.name);
  await page.click('.import-build');
  await expect.poll(() => page.text('#lc-runes-status')).toBe('SUCCESS');
  const ranked = client.runePages.current!.selectedPerkIds;
  // Makes sure that the two matches have different runes; otherwise the last check would also pass
  // with runes left over from Swiftplay.
  expect(ranked).not.toEqual(selectedPerkIds);
  await match.advanceTo('loading');
  expect(client.runesOfMatch).toEqual(ranked);
});
