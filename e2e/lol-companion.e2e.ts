import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import type { ModeName } from '@corvantile/stand-ins/lol/match/modes';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { bridgeMembersWithSecrets } from './harness/game-bridges';
import { openLolPage, untilClientFollowed } from './harness/lol';
import { inWidget, KEY, textOfWidget } from './harness/lol-overlay';
import type { Story } from './harness/story';
import { until } from './harness/until';

const OWN_CHAMPION = OWN_PLAYER.champion.name;

/** The app on LoL's page, and the client in the lobby of a match. `prepare` may disturb the backends before that. */
async function beginInLobby(mode: ModeName, prepare?: (story: Story) => unknown) {
  const story = await beginStory();
  await story.start();
  const page = await openLolPage(story);
  // Runs when the app and the page are up but before the match begins, so a fault meets the
  // requests of the match and not the start of the app.
  await prepare?.(story);
  const { match } = story.standIns.lol;
  await match.begin(mode);
  await untilClientFollowed(story);
  // Takes `alt` where an element has one and the text content otherwise, so pictures and labels
  // can be compared as one list of strings in document order. JSON.stringify quotes the selector
  // for the script that runs in the page.
  const textsOf = (selector: string) =>
    page.evaluate<string[]>(
      `[...document.querySelectorAll(${JSON.stringify(selector)})].map((one) => one.alt ?? one.textContent)`,
    );
  /** Waits for the texts of all that match; a picture counts with its name. */
  const shows = (selector: string) => expect.poll(() => textsOf(selector));
  await shows('#lc-moment').toEqual([expect.stringContaining('home')]);

  async function photograph(name: string): Promise<void> {
    await until('the pictures', () => page.evaluate('[...document.images].every((image) => image.complete)'));
    await page.screenshot(name);
    expect([...story.standIns.cdn.misses]).toEqual([]);
  }
  return { story, page, match, shows, textsOf, photograph };
}

/**
 * Asks the service itself, for facts such as roles and build options that the tests can't read off
 * the page.
 */
const stateOf = (story: Story) => story.callService<LcState>('lol-live-companion-service', 'getState');
/**
 * For instance, `times(2, /x/)` gives a list of two matchers, to compare with two texts that each
 * contain an x.
 */
const times = (count: number, pattern: RegExp) => Array<unknown>(count).fill(expect.stringMatching(pattern));

test('a ranked champion select fills the page, and the game brings the hidden players', async () => {
  const { story, match, shows, photograph } = await beginInLobby('ranked');
  await match.advanceTo('bans');
  // During the bans only the player and one ally have names. The rows follow the order of the
  // participants, which puts the player third and the other named ally fourth.
  await shows('#lc-allies .name').toEqual([
    'Hidden player',
    'Hidden player',
    OWN_PLAYER.gameName,
    match.current.participants[3]!.account.gameName,
    'Hidden player',
  ]);
  // Only the two named allies can have a tier; the hidden ones get theirs when the game starts.
  await shows('#lc-allies .tier').toHaveLength(2);
  await shows('#lc-builds h3').toEqual([`Builds for ${OWN_CHAMPION}`]);

  await match.advanceTo('finalization');
  await shows('#lc-status').toEqual(['GAME_LIVE']);
  // The rate needs two digits before the point and one after it: "51.3 %" passes, "5.1 %" doesn't.
  // All ten members must have one, the hidden ones too.
  await shows('.member .who .note').toEqual(times(10, / · wins \d\d\.\d %$/));
  await shows('#lc-enemies .counters').toHaveLength(5);
  await shows('#lc-bans .face').toHaveLength(8);
  await shows('#lc-matchups .chip').toHaveLength(5);
  await shows('#lc-insights .chip').not.toEqual([]);
  await shows('.build .import-build').not.toEqual([]);
  await photograph('lol-companion-ranked');

  await match.advanceTo('live');
  // The game reveals the names, and the rows must come in the order of the participants on both
  // teams.
  await shows('.member .name').toEqual(match.current.participants.map(({ account }) => account.gameName));
  await shows('.member .tier').toHaveLength(10);
  await photograph('lol-companion-live');
  // Matching against a list of one also checks its length, so a second report of the same game
  // would fail.
  await expect
    .poll(() => story.standIns.analytics.events('Game detected'))
    .toMatchObject([{ properties: { 'Game type id': 420, 'Game mode': 'CLASSIC' } }]);
  expect(await bridgeMembersWithSecrets(story)).toEqual([]);
  expect(story.log('common') + story.log('LOL')).not.toMatch(/unhandledRejection|Error occurred while/);
});

test('the builds stay with a player who trades positions with a hidden one, and go with a dodge', async () => {
  const { story, match, shows } = await beginInLobby('ranked');
  const { resources } = story.standIns.lol.client;
  await match.advanceTo('finalization');
  await shows('#lc-enemies .counters').toHaveLength(5);

  const session = resources.get<{ myTeam: object[] }>(LcuUri.CHAMP_SELECT_SESSION)!;
  const positions = ['middle', 'jungle', 'top', 'bottom', 'utility'];
  // The player is third in the team, so index 2 makes him "top", and the first, hidden member
  // becomes "middle". The members are copied, which leaves the session read from the client
  // unchanged.
  const myTeam = session.myTeam.map((member, index) => ({ ...member, assignedPosition: positions[index] }));
  // Only the positions differ from the session before. The player's champion is the same, and the
  // state must show it together with the new role.
  resources.set(LcuUri.CHAMP_SELECT_SESSION, { ...session, myTeam });
  await expect
    .poll(() => stateOf(story))
    .toMatchObject({ player: { role: 'TOP', championSlug: OWN_PLAYER.champion.slug } });
  await shows('.member.own .name').toEqual([OWN_PLAYER.gameName]);

  await match.dodge();
  // One selector for both lists, so the poll ends only when members and builds are gone together.
  await shows('.member, .build').toEqual([]);
});

test('a player who takes the role of a hidden teammate gives him his own, and has his row in the overlay', async () => {
  const { story, page, match, shows } = await beginInLobby('ranked');
  await match.advanceTo('finalization');
  await shows('.member').toHaveLength(10);
  const { gameName, tagLine } = OWN_PLAYER;
  const swap = { riotId: `${gameName}#${tagLine}`, oldRole: 'MID', newRole: 'TOP' };
  // Dispatches the role change on the page's event bus, with the old and the new role of the
  // player, who is named by game name and tag.
  await page.evaluate(
    `__DESKTOP__BRIDGE__.eventBus.dispatchEvent('LOL_CHANGE_LC_SUMMONER_ROLE', ${JSON.stringify(swap)})`,
  );
  const roles = async () => (await stateOf(story)).alliesTeam.map(({ summoner }) => summoner?.role);
  // The list keeps the order of the seats and only the roles move: the first ally had TOP and gets
  // MID, and the player in the third seat gets TOP.
  const swapped = ['MID', 'JUNGLE', 'TOP', 'ADC', 'SUPPORT'];
  await expect.poll(roles).toEqual(swapped);

  await match.advanceTo('lane');
  const names = match.current.participants.map(({ account }) => account.gameName);
  await shows('.member .name').toEqual(names);
  // Read once, after the names from the game have arrived: the data of the live game must not undo
  // the swap.
  expect(await roles()).toEqual(swapped);
  const overlay = await story.window(LolWindowKey.OVERLAY_MAIN_ELECTRON);
  // Text in the main menu shows that the overlay has drawn its widgets, so the keys come only
  // after that.
  await until('the widgets', () => overlay.text(inWidget(WidgetName.MAIN_MENU)));
  await story.standIns.games.keyDown(KEY.TAB);
  await story.standIns.games.pressKeys(KEY.W);
  // The first and third names change places, as the roles did. `bottom` also holds the enemies, so
  // the slice below keeps just the last two allies.
  const [top, jungle, mid, ...bottom] = names;
  await expect
    .poll(() => textOfWidget(overlay, WidgetName.GAME_OVERVIEW))
    .toMatch(RegExp([mid, jungle, top, ...bottom.slice(0, 2)].join('.+')));
});

test('ARAM shows the bench, a swap with it brings the other builds, and quitting the client forgets them', async () => {
  const { story, match, shows, textsOf, photograph } = await beginInLobby('aram');
  const rate = expect.stringMatching(/^\d\d\.\d %$/) as unknown;
  // The second is the data set's champion with gaps.
  const bench = [rate, '–', rate, rate];
  await match.advanceTo('picks');
  await shows('#lc-bench .chip').toEqual(bench);
  await shows('#lc-allies .who .note').toEqual(times(5, / · wins /));
  await shows('#lc-bench .face').toContain(OWN_PLAYER.champion.slug);
  // The champion that the player was dealt, read before the swap so that it can be looked for on
  // the bench afterwards.
  const [dealt] = await textsOf('.member.own > .face');

  await match.advanceTo('locked-in');
  await shows('#lc-bench .face').toContain(dealt);
  // The dealt champion has a rate too and the number of chips stays at four, so the list looks the
  // same after the swap.
  await shows('#lc-bench .chip').toEqual(bench);
  await shows('#lc-builds h3').toEqual([`Builds for ${OWN_CHAMPION}`]);
  await shows('.build').not.toEqual([]);
  await photograph('lol-companion-aram');

  await story.standIns.lol.client.quit();
  // An empty list matches only an empty list here, so no ally of the old match may remain.
  await expect.poll(() => stateOf(story)).toMatchObject({ queueType: null, alliesTeam: [] });
});

test('Arena shows the best champions, pairs and partners', async () => {
  const { match, shows, photograph } = await beginInLobby('arena');
  await match.advanceTo('finalization');
  // A team has two members in Arena, so the rows show only the player and one partner.
  await shows('#lc-allies .member').toHaveLength(2);
  await shows('#lc-arena-champions .chip').toHaveLength(5);
  await shows('#lc-arena-pairs .chip').toHaveLength(3);
  await shows('#lc-arena-partner .chip').toHaveLength(3);
  await shows('.build').not.toEqual([]);
  await photograph('lol-companion-arena');
});

// Runs once with backends that refuse and once with backends that never answer, since a request
// left hanging could block the page where an error would not.
test.for(['refuse', 'stall'] as const)('with backends that %s, the teams still show', async (fault) => {
  const { match, shows } = await beginInLobby('ranked', ({ standIns }) =>
    standIns.backends.site.misbehave(fault),
  );
  await match.advanceTo('finalization');
  await shows('.member').toHaveLength(10);
  await shows('.member.own .name').toEqual([OWN_PLAYER.gameName]);

  await match.advanceTo('live');
  await shows('#lc-moment').toEqual(['Ranked solo · pre-game · Live']);
  await shows('.member .name').toEqual(match.current.participants.map(({ account }) => account.gameName));
  // Names and champions must show without the backends, while tiers and builds stay away.
  await shows('.tier, .build').toEqual([]);
});

test("answers that come after a return to the client's lobby don't show in the next champion select", async () => {
  const held = ['LolLcTeamSummonerDynamicData', 'LolLiveCompanionChampionBuilds'];
  let releases: (() => void)[] = [];
  const { story, match, shows, textsOf } = await beginInLobby('ranked', ({ standIns }) => {
    // Each hold returns the function that lets its answers go. Holding starts inside `prepare`,
    // before the match can send the first request.
    releases = held.map((operation) => standIns.backends.hold(operation));
  });
  const { backends } = story.standIns;
  await match.advanceTo('finalization');
  // Both requests must be on their way before the lobby returns; otherwise there would be no late
  // answer to test.
  await until('the requests', () => held.every((operation) => backends.requests(operation).length > 0));

  await match.begin('ranked');
  await shows('.member').toEqual([]);
  // The same players pick the same champions again, and their answers never come.
  for (const operation of held) backends.misbehave(operation, 'stall');
  await match.advanceTo('finalization');
  // Bans and faces show that the second champion select is filled before the old answers are let
  // go.
  await shows('#lc-bans .face').toHaveLength(8);
  await shows('.member > img.face').toHaveLength(10);

  for (const release of releases) release();
  // The new requests stall and never complete, so a completion in the log can only belong to a
  // held one.
  const hasArrived = (operation: string) =>
    RegExp(`completed successfully.*${operation}`).test(story.log('common'));
  // The checks below expect nothing to appear, so they would also pass too early. This waits until
  // the answers have arrived and the loading of the builds has ended.
  await until(
    'the late answers',
    () => held.every(hasArrived) && story.log('LOL').includes('End champion builds loading'),
  );
  const { player, alliesTeam, enemiesTeam } = await stateOf(story);
  // The champion is the same as before, so the slug alone can't tell old builds from new ones;
  // `buildOptions` must still be null.
  expect(player).toMatchObject({ championSlug: OWN_PLAYER.champion.slug, buildOptions: null });
  for (const { summoner, champion } of [...alliesTeam, ...enemiesTeam])
    expect([summoner?.player, champion?.dynamicData]).toEqual([undefined, undefined]);
  expect(await textsOf('.tier, .build')).toEqual([]);
});
