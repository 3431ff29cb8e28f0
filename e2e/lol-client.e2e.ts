import { chmodSync, existsSync } from 'node:fs';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import type { Scene } from '@corvantile/stand-ins/lol/match/script';
import { expect, test } from 'vitest';
import { beginStory, beginTalkativeStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';
import type { PageDriver } from './harness/page-driver';
import { placesWithSecrets } from './harness/secrets';
import { signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

const { CORV_LC_LOL: COMPANION } = LolWindowKey;
const LOL_BRIDGE = `__DESKTOP__BRIDGE__.getGameBridge('lol')`;

const stateOf = (story: Story) => story.callService<LcuState>('lcu-state-service-impl', 'getState');
/**
 * Looks once and gives undefined while there is no such window, so a caller that expects a change
 * has to poll it.
 */
const companionOf = async (story: Story) => (await story.windows()).find(({ key }) => key === COMPANION);
/**
 * Gives an unfinished assertion: nothing is checked until the caller adds a matcher and awaits it.
 * `shows(main, 'phase')` polls the text of `#lol-phase`.
 */
const shows = (page: PageDriver, fact: string) => expect.poll(() => page.text(`#lol-${fact}`));

test('a match on one display: every phase reaches the page, and no secret does', async () => {
  const story = await beginTalkativeStory();
  const { client, match } = story.standIns.lol;
  await story.start();
  const main = await openLolPage(story);
  await shows(main, 'client').toBe('not running');
  // The listeners have to be in place before the client starts, or its launch report would be
  // missed. The list lives in the page, so a reload would lose it.
  await main.evaluate(`globalThis.reports = [];
    for (const type of ['GAME_LAUNCHED', 'GAME_EXIT', 'LOL_GAME_LAUNCHED', 'LOL_GAME_EXIT'])
      __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener(type, (report) => reports.push({ type, ...report }))`);

  // The password comes from the command line, which the launch reports carry.
  await client.start({ lockfile: 'late' });
  await untilClientFollowed(story);
  await client.quit();
  const reports = () => main.evaluate<string>('JSON.stringify(reports)');
  // All reports form one string without line breaks, so a single pattern checks their order as
  // well: the launch, its masked token, then the exit.
  await expect.poll(reports).toMatch(/LOL_GAME_LAUNCHED.*remoting-auth-token=\*\*\*.*LOL_GAME_EXIT/);
  // This comes after the poll because an empty list of reports would pass too.
  for (const secret of client.secrets) expect(await reports()).not.toContain(secret);

  await match.begin('ranked');
  await untilClientFollowed(story);
  await shows(main, 'phase').toBe('Lobby · INITIAL');
  await shows(main, 'queue').toBe('RANKED_SOLO');
  await shows(main, 'summoner').toBe('Night Owl#EUW (EUW)');
  await match.advanceTo('search');
  await shows(main, 'phase').toBe('Matchmaking · INITIAL');
  await match.advance(3);
  await shows(main, 'wait').toBe('3 s');

  await match.advanceTo('ready-check');
  await shows(main, 'phase').toBe('ReadyCheck · INITIAL');
  await main.click('#lol-accept');
  // The answer is read at the client's end, which shows that the click went through the app and
  // not just that the page changed.
  await expect
    .poll(() => client.resources.get(LcuUri.MATCHMAKING_READY_CHECK))
    .toMatchObject({ playerResponse: 'Accepted' });

  const phases: [Scene, string][] = [
    ['champ-select', 'ChampSelect · DECLARE_CHAMP'],
    ['bans', 'ChampSelect · BAN'],
    ['locked-in', 'ChampSelect · CHOOSE_CHAMP'],
    ['game-start', 'GameStart · CHOOSE_LOADOUT'],
    ['loading', expect.stringMatching(/^InProgress/)],
    ['end-of-game', 'EndOfGame · END_OF_GAME'],
    ['back-in-lobby', 'Lobby · INITIAL'],
  ];
  for (const [scene, phase] of phases) {
    await match.advanceTo(scene);
    // `toEqual` honours the `stringMatching` entry for `loading`; `toBe` would compare the text
    // with the matcher object itself and fail.
    await shows(main, 'phase').toEqual(phase);
    // With a single display the companion must stay away in every scene, even in those that open
    // it on two.
    expect(await companionOf(story)).toBeUndefined();
    if (scene !== 'locked-in') continue;
    await shows(main, 'allies').toContain('Night Owl ✓');
    await main.screenshot('lol-champ-select');
  }

  await client.quit();
  await shows(main, 'client').toBe('not running');
  await shows(main, 'phase').toBe('–');
  await story.quit();
  expect(story.log('common')).not.toMatch(/unhandledRejection|uncaughtException/);
  expect(placesWithSecrets(story)).toEqual([]);
});

test('on two displays the companion comes with the search, and goes with a dodge and with the match', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { match } = story.standIns.lol;
  // The match begins before the app starts, so the app finds a client that is already in its
  // lobby.
  await match.begin('ranked');
  await story.start();
  await untilClientFollowed(story);
  await signIn(story);
  const main = await story.window();
  await shows(main, 'summoner').toBe('Night Owl#EUW (EUW)');
  expect(await companionOf(story)).toBeUndefined();

  await main.reloadedBy(() => match.advanceTo('search'));
  expect(await main.text('#path')).toBe('/lol');
  // The second display begins at x = 1600. A missing companion counts as 0, so the wait goes on
  // until the window exists and stands there.
  await until(
    'the companion on the second display',
    async () => ((await companionOf(story))?.bounds.x ?? 0) >= 1600,
  );
  await match.advanceTo('bans');
  await shows(main, 'phase').toBe('ChampSelect · BAN');

  await match.dodge();
  await shows(main, 'phase').toBe('Matchmaking · INITIAL');
  await shows(main, 'allies').toBe('–');
  await until('the companion to close', async () => !(await companionOf(story)));

  // The dodge closed the earlier companion, so this is a new window and needs a page driver of its
  // own.
  await match.advanceTo('locked-in');
  const companion = await story.window(COMPANION);
  await companion.ready();
  await match.advanceTo('loading');
  await shows(companion, 'phase').toMatch(/^InProgress/);
  expect(await companion.state()).toMatchObject({ isVisible: true, isMinimized: false });

  await match.advanceTo('end-of-game');
  await shows(main, 'phase').toBe('EndOfGame · END_OF_GAME');
  await until('the companion to close', async () => !(await companionOf(story)));
});

test('the app outlasts garbage, and a client that crashes in a match and returns', async () => {
  // Only a packaged app sends error reports.
  const story = await beginTalkativeStory({ isPackaged: true });
  const { client, match } = story.standIns.lol;
  await match.open('locked-in');
  await story.start();
  await untilClientFollowed(story);
  const main = await openLolPage(story);
  expect(await stateOf(story)).toMatchObject({ flowPhase: 'ChampSelect', phase: 'CHOOSE_CHAMP' });

  // Wraps the data in a well-formed event for the flow session, so that only the data is wrong.
  // The frames before those two fail earlier, as broken JSON or in their outer shape.
  const frameOf = (data: unknown) =>
    JSON.stringify([8, 'OnJsonApiEvent', { uri: LcuUri.FLOW_SESSION, data }]);
  for (const frame of [
    '{"half',
    '[0]',
    'null',
    '[8,"OnJsonApiEvent",7]',
    frameOf({ phase: 'Nonsense' }),
    frameOf(7),
  ])
    client.server.sendFrame(frame);
  // A real change of phase after the garbage shows that the app still reads the socket.
  await match.advanceTo('loading');
  await shows(main, 'phase').toMatch(/^InProgress/);

  await client.crash();
  await shows(main, 'client').toBe('connection lost');
  // A crash is not the end of the match: the page reports a lost connection, yet the phase stays
  // as it was, whereas after a proper quit the page shows none.
  expect((await stateOf(story)).flowPhase).toBe('InProgress');
  // Hidden here so that the check after the client's return can tell whether the app brings the
  // window up again by itself.
  await story.callService('windows-manager-service', 'hide', LolWindowKey.CORV_WEB_LOL);
  await client.start();
  await untilClientFollowed(story);
  await shows(main, 'client').toBe('running');
  expect(await main.state()).toMatchObject({ isVisible: false });
  expect(await stateOf(story)).toMatchObject({ flowPhase: 'InProgress', matchId: match.current.gameId });

  await match.advanceTo('end-of-game');
  await shows(main, 'phase').toBe('EndOfGame · END_OF_GAME');

  // What a user sends to support is searched too: this makes an archive and an error report.
  await story.user('tray.choose', 'Create logs');
  // `find` gives undefined until the report has arrived, which `until` takes for "not yet".
  // Quitting before that could cut the report off.
  await until('the report of the archive', () =>
    story.standIns.errorCollector.reports().find(({ message }) => message === 'create logs'),
  );
  await story.quit();
  // One line in the whole log means that the crash and the return did not start a second
  // controller.
  expect(story.log('LOL').match(/Starting LolWindowController/g)).toHaveLength(1);
  expect(placesWithSecrets(story)).toEqual([]);
});

test('restarted in a match, the app opens only the overlay, and outlasts the loss of the client', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { client, match } = story.standIns.lol;
  await story.start();
  await openLolPage(story);
  await story.quit();

  await match.open('lane');
  // Both starts share the story's profile, so this one comes up with what the first left there,
  // but with a game already live.
  await story.start('--restart-attempt=1');
  await until('the live game', async () => (await stateOf(story)).phase === 'LIVE');
  await story.window(LolWindowKey.OVERLAY_MAIN_ELECTRON);
  // The overlay is awaited first; a count of one then rules out the main window and the companion,
  // although there is a second display.
  expect(await story.windows()).toHaveLength(1);

  await untilClientFollowed(story);
  await client.crash();
  // The match may move on only after the app has noticed the loss, so that it has to learn of the
  // game's end without the socket.
  await until(
    'the loss of the socket',
    async () => !(await story.callService<boolean>('lcu-rdt-service-impl', 'isConnected')),
  );
  await match.advanceTo('back-in-lobby');
  await until('the end of the module', () => story.log('LOL').includes('League of legends closed'));
  await client.start();
  await untilClientFollowed(story);
  await match.open('search');
  await until("the next match's companion", () => companionOf(story));
});

test('an impostor never sees the password, and the client that a page starts after it is followed', async (context) => {
  const story = await beginTalkativeStory();
  context.skip(story.computer.isWindows, "the client's program is a shell script");
  const { client, folder } = story.standIns.lol;
  await story.start();
  const main = await openLolPage(story);

  await client.start({ certificate: 'impostor' });
  const { site } = client.server;
  // One failed connection could be the last; a second proves that the app keeps trying. The empty
  // list of requests below then covers repeated tries: connections were made, but no request,
  // which would carry the password, was sent over them.
  await until('a second try', () => site.connectionCount > 1);
  await client.quit();
  await until('the end of the module', () => story.log('LOL').includes('League of legends closed'));
  expect(site.requests()).toEqual([]);

  // The script only creates an empty `started` in its working directory. The test looks for it
  // beside the program, so the app has to start the program in that folder.
  folder.write('LeagueClient.exe', '#!/bin/sh\n: > started\n');
  chmodSync(folder.locate('LeagueClient.exe'), 0o755);
  // Kept without awaiting, since the client whose start it reports comes up only further down.
  const launched = main.evaluate(`${LOL_BRIDGE}.launchClient()`);
  await until("the client's program", () => existsSync(folder.locate('started')));
  await client.start();
  expect(await launched).toBe(true);
  await shows(main, 'summoner').toBe('Night Owl#EUW (EUW)');
  // The app came up too, and the user wanted the client.
  await until('the client to be shown', () => client.server.site.requests('/riotclient/ux-show').length > 0);
  await story.quit();
  expect(placesWithSecrets(story)).toEqual([]);
});
