import { readdirSync, readFileSync } from 'node:fs';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';

const ITEM_SETS = 'Config/Global/Recommended';
const SELECTION = '/lol-champ-select/v1/session/my-selection';
const IMPORTED_PAGE = 'Corv: ysolde MID';

/** The app on LoL's page, and the player locked in. The client has a preset, "My page" and one free page. */
async function beginLockedIn() {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  const { client, match, folder } = story.standIns.lol;
  const showsStatus = (status: string) => expect.poll(() => page.text('#lc-status')).toBe(status);
  await showsStatus('GAME_CLIENT_IS_NOT_RUNNING');
  await match.begin('ranked');
  await untilClientFollowed(story);
  await showsStatus('IDLE');
  await match.advanceTo('locked-in');
  await showsStatus('GAME_LIVE');
  await expect.poll(() => page.text('#lc-builds h3')).toContain(OWN_PLAYER.champion.name);

  const statuses = () =>
    Promise.all(['runes', 'spells', 'items'].map((part) => page.text(`#lc-${part}-status`)));
  return {
    story,
    page,
    client,
    match,
    folder,
    showsStatus,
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

  const { player } = await story.callService<LcState>('lol-live-companion-service', 'getState');
  const build = player.buildOptions!.find(({ id }) => id === player.importedBuild!.buildId)!;
  expect(pages()).toEqual(['Preset', 'My page', `*${IMPORTED_PAGE}`]);
  expect(client.runePages.current!.selectedPerkIds).toEqual(build.perks!.IDs);
  const [spell1Id, spell2Id] = build.spells!;
  expect(client.server.site.requests(SELECTION).map(jsonBody)).toEqual([{ spell1Id, spell2Id }]);
  const itemSets = () => readdirSync(folder.locate(ITEM_SETS));
  expect(JSON.parse(readFileSync(folder.locate(`${ITEM_SETS}/${itemSets()[0]}`), 'utf8'))).toMatchObject({
    associatedChampions: [OWN_PLAYER.champion.riotId],
    blocks: build.items!.map(({ items }) => ({ items: items!.map((id) => ({ id: String(id) })) })),
  });

  await match.advanceTo('loading');
  expect(itemSets()).toHaveLength(1);
  await match.advanceTo('end-of-game');
  await showsStatus('GAME_OVER');
  await expect.poll(itemSets).toEqual([]);
  await client.quit();
  await showsStatus('GAME_CLIENT_IS_NOT_RUNNING');
  expect(story.log('common')).not.toMatch(/unhandledRejection|uncaughtException/);
});

test("without a free page the user's last one gives way, but only to a page that the client takes", async () => {
  const { story, page, client, match, folder, showsImport, pages } = await beginLockedIn();
  const precious = { name: 'Precious', primaryStyleId: 8000, selectedPerkIds: [8005] };
  client.runePages.create(precious);
  client.runePages.refuses = ({ name }) => name === IMPORTED_PAGE;
  client.server.site.misbehave('refuse', SELECTION);
  // A file in the folder's place stops an administrator too.
  folder.write(ITEM_SETS, '');

  await page.click('.import-build');
  await showsImport('PENDING', 'PENDING', 'PENDING');
  await showsImport('RIOT_API_ERROR', 'INTERNAL_ERROR', 'INTERNAL_ERROR');
  expect(pages()).toEqual(['Preset', 'My page', '*Precious']);
  expect(client.runePages.current).toMatchObject(precious);

  // The client goes between the deletion and the new page.
  client.server.site.behave();
  folder.remove(ITEM_SETS);
  client.runePages.refuses = () => {
    if (client.isRunning) void client.crash();
    return true;
  };
  await page.click('.import-build');
  await expect.poll(() => story.log('LOL')).toContain("Unable to put back the user's rune page");
  client.runePages.refuses = () => false;
  await match.begin('ranked');
  await untilClientFollowed(story);
  await expect.poll(pages).toEqual(['Preset', 'My page', '*Precious']);

  await match.advanceTo('locked-in');
  await expect.poll(() => page.text('#lc-builds h3')).toContain(OWN_PLAYER.champion.name);
  await page.click('.import-build');
  await showsImport('SUCCESS', 'SUCCESS', 'SUCCESS');
  expect(pages()).toEqual(['Preset', 'My page', `*${IMPORTED_PAGE}`]);
});
