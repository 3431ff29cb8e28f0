import { mkdirSync, readFileSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Point } from '@corvantile/framework/geometry';
import { installGame, sceneAt } from '@corvantile/platform/overlay/windows/testing/stand-in-game.fixture';
import { WineDesktop } from '@corvantile/platform/overlay/windows/testing/wine-desktop.fixture';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { setup } from './harness/build-once';
import { untilClientFollowed } from './harness/lol';
import type { Story } from './harness/story';
import { until } from './harness/until';

const SCREEN = { x: 0, y: 0, width: 1280, height: 720 };
/** Without them the app is on its own, as on a player's PC. */
const NO_SCRIPT = {
  PLATFORM_CONTROL_URL: undefined,
  PLATFORM_HELPER_STAGE: undefined,
  PLATFORM_STAGED_DRIVES: undefined,
};
/**
 * Keeps a Node process alive without doing anything, so that a program under the client's name
 * stays in the process list.
 */
const SLEEP = ['-e', 'setInterval(() => {}, 1000)'];

/** Where the first match's welcome covers the game, and later an opened widget. */
const CENTRE = { x: 640, y: 360 };
const CLOSE_WELCOME = { x: 1170, y: 30 };
const MENU = { x: 27, y: 360 };
/** Between two buttons of TFT's menu. */
const TFT_MENU = { x: 62, y: 715 };
/** On the card of the web app's overlay. */
const CARD = { x: 1010, y: 40 };

/** Whether something lies over the stand-in game there. */
function isCoveredOn(screen: WineDesktop['screen'], point: Point): boolean {
  // The game's picture depends on x alone. Whatever else is there counts as a cover, even the bare
  // desktop before the game has opened; that is why the tests first wait for an uncovered point
  // and only then for the overlay.
  return screen.colourAt(point).join() !== sceneAt(point.x).join();
}

/** A question to the main window's page, past the app. */
async function askPage<Result>({ userData, standIns }: Story, expression: string): Promise<Result> {
  // The browser writes the port it has chosen on the first line of this file, so the port need not
  // be known beforehand.
  const [port] = readFileSync(join(userData, 'Browser/DevToolsActivePort'), 'utf8').split('\n');
  const targets = (await (await fetch(`http://127.0.0.1:${port}/json`)).json()) as {
    url: string;
    webSocketDebuggerUrl: string;
  }[];
  // Other pages, such as overlays, may be listed too; the origin picks out the web app. If it has
  // no page, the next line throws, and a caller that asks too early has to cope with that.
  const target = targets.find(({ url }) => url.startsWith(standIns.webApp.site.origin));
  const socket = new WebSocket(target!.webSocketDebuggerUrl);
  const answer = Promise.withResolvers<Result>();
  socket.onopen = () =>
    socket.send(
      JSON.stringify({ id: 1, method: 'Runtime.evaluate', params: { expression, returnByValue: true } }),
    );
  // Without this a question to a page that closes before it answers would wait for ever. After an
  // answer it does nothing, as the promise is already settled.
  socket.onclose = () => answer.reject(new Error('the page has gone'));
  // One command is sent and no events are switched on, so the first message is the answer. The
  // nesting is the protocol's: the reply's `result` holds the evaluation's `result`, whose `value`
  // is the plain value.
  socket.onmessage = ({ data }) => answer.resolve(JSON.parse(String(data)).result.result.value);
  try {
    return await answer.promise;
  } finally {
    socket.close();
  }
}

test('on its own, the app finds the client and its match, lays the overlay over it and tells the result', async () => {
  await setup();
  const desktop = await WineDesktop.start(SCREEN);
  const story = await beginStory({ screen: desktop.screen, envTable: NO_SCRIPT });
  const { screen } = desktop;
  const { folder, client, match } = story.standIns.lol;
  // Launched before the client exists, so the app has to notice it while running.
  story.launch();
  await client.start();
  const node = screen.node.command.at(-1)!;
  // Node is installed under the name of the client's program, and runs the idle script.
  story.run([installGame(node, folder.locate('LeagueClientUx.exe')), ...SLEEP]);
  await untilClientFollowed(story);
  await until('the web app', () => askPage(story, 'document.body.dataset.ready'));
  await askPage(story, `document.querySelector('#go-lol').click()`);
  await until("the game's page", () =>
    askPage(story, `location.pathname === '/lol' && document.body.dataset.ready`),
  );

  await match.begin('ranked');
  await match.advanceTo('game-start');
  const game = desktop.run('League of Legends.exe', SCREEN);
  const isCovered = (point: Point) => isCoveredOn(screen, point);
  // Must come before the wait for the welcome, which the empty desktop would otherwise satisfy.
  await until('the game', () => !isCovered(CENTRE));
  await match.advanceTo('live');
  await until('the welcome', () => isCovered(CENTRE));
  // The first click may come before the page has taken the mouse, and goes to the game.
  await until('its end', async () => {
    await screen.act('mousemove', CLOSE_WELCOME.x, CLOSE_WELCOME.y, 'click', 1);
    return !isCovered(CENTRE);
  });
  // Tab is held down until `keyup` below: the menu shows for that long, and `q` is pressed while
  // it is open.
  await screen.act('keydown', 'Tab');
  await until('the menu', () => isCovered(MENU));
  await screen.act('key', 'q');
  await until('the player overview', () => isCovered(CENTRE));
  await screen.act('keyup', 'Tab');
  await until('the end of the menu', () => !isCovered(MENU));

  await match.advanceTo('victory');
  // The program ends between the victory and the end of the game, so the result has to reach the
  // web app when there is no game left to lie over.
  await game[Symbol.asyncDispose]();
  await match.advanceTo('end-of-game');
  await until(
    'the result',
    async () => (await askPage(story, `document.querySelector('#post-game h2')?.textContent`)) === 'Victory',
  );
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
});

test("a further game's program is found, and carries the overlay of its manifest until its hotkey hides that", async () => {
  await setup();
  const desktop = await WineDesktop.start(SCREEN);
  const { screen } = desktop;
  const story = await beginStory({ screen, envTable: NO_SCRIPT });
  story.launch();
  // The app has to be up first, so that the game is found by a running app.
  await until('the start', () => story.startCount() > 0);
  desktop.run('deadlock.exe', SCREEN);
  const isCovered = () => isCoveredOn(screen, CARD);
  await until('the game', () => !isCovered());
  await until('the overlay', isCovered);
  await screen.act('key', 'F8');
  await until('the hidden overlay', () => !isCovered());
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
});

test('no window comes up in front of a game unasked, neither for its start nor after a crash of the browser', async () => {
  await setup();
  const desktop = await WineDesktop.start(SCREEN);
  const { screen } = desktop;
  const story = await beginStory({ screen, envTable: NO_SCRIPT });
  // Gives the path of a ready page, and something falsy while the page is loading, closed or out
  // of reach. It can thus serve both to wait for the window and to prove that there is none.
  const shownPath = () =>
    askPage<string>(story, `document.body.dataset.ready && location.pathname`).catch(() => undefined);
  story.launch();
  await until('the main window', shownPath);
  // The window may close before the answer to this very click is out, which is no failure.
  await askPage(story, `document.querySelector('#close').click()`).catch(() => {});
  await until('its end', async () => !(await shownPath()));

  const game = desktop.run('deadlock.exe', SCREEN);
  const isCovered = () => isCoveredOn(screen, CARD);
  const focusLosses = () => game.input().filter(({ kind }) => kind === 'blur').length;
  /** For as long as a window would take to open, the game's hotkey works. */
  async function playOn(): Promise<void> {
    // The first press hides the overlay and the second brings it back, so the overlay is left as
    // it was found. With 2 seconds after each press, a window has at least 4 seconds to show
    // itself.
    for (const isHidden of [true, false]) {
      await screen.act('key', 'F8');
      await until('the hotkey', () => isCovered() !== isHidden);
      await delay(2000);
    }
  }
  // The game must have received input events as well, or a blur could be missed from a window that
  // never had the focus.
  await until('the game', () => game.input().length > 0 && !isCovered());
  await until('the overlay', isCovered);
  await playOn();
  expect([focusLosses(), await shownPath()]).toEqual([0, undefined]);

  const other = desktop.run('Other.exe', SCREEN);
  // The count serves as the condition: 0 keeps waiting, the first blur ends it. Now that the
  // player has left the game, the main window may open.
  await until('the other program', focusLosses);
  // The player has not signed in.
  await expect.poll(shownPath).toBe('/onboarding');

  await other[Symbol.asyncDispose]();
  await game.window('windowactivate');
  await until('the overlay', isCovered);
  // The change to the other program has already been counted, so the crash is measured against
  // this number and not against 0.
  const losses = focusLosses();
  // The browser's child processes carry `--type=` on their command line and its main process does
  // not, so the lookahead leaves just the main one.
  const isMainBrowser = /^(?!.*--type=).*--remote-debugging-port.*[/]Browser /;
  const browser = story.processes().find(({ commandLine }) => isMainBrowser.test(commandLine));
  process.kill(browser!.pid, 'SIGKILL');
  await until('the crash', () => story.log('bootstrap').includes('renderer gone'));
  await playOn();
  expect([focusLosses(), await shownPath()]).toEqual([losses, undefined]);

  // With the game gone nothing holds the window back any longer, and it comes up by itself.
  await game[Symbol.asyncDispose]();
  await expect.poll(shownPath).toBe('/onboarding');
});

test('on its own, an app that starts in the middle of a TFT match follows it by its log', async () => {
  await setup();
  const desktop = await WineDesktop.start(SCREEN);
  const story = await beginStory({ screen: desktop.screen, envTable: NO_SCRIPT });
  const { lol, tft } = story.standIns;
  // The stand-in game writes where the real one does.
  mkdirSync(story.computer.local, { recursive: true });
  // The link bears the unexpanded variable name as its literal name, so a path that starts with it
  // ends up in the computer's local folder. The folder is made first, so that the link has a
  // target.
  symlinkSync(story.computer.local, join(lol.folder.drives, '%LOCALAPPDATA%'));
  tft.program.isOnRealPc = true;
  await tft.match.begin();
  await tft.match.advanceTo('lobby');
  const game = desktop.run('TFTClient-Win64-Shipping.exe', SCREEN, 'UnrealWindow');
  // The same comparison as `isCoveredOn`, at a point of this game's menu.
  const isCovered = () => desktop.screen.colourAt(TFT_MENU).join() !== sceneAt(TFT_MENU.x).join();
  await until('the game', () => !isCovered());

  story.launch();
  // The player is in the match again, and not in the app that has just opened.
  await until("the overlay's menu", async () => {
    // The click is repeated with every attempt, as one that comes too early may not put the game
    // in front.
    await desktop.screen.act('mousemove', CENTRE.x, CENTRE.y, 'click', 1);
    return isCovered();
  });
  await tft.match.advanceTo('end-of-game');
  // The game's program is still running here, so it is the end of the match that takes the overlay
  // away, not the end of the program.
  await until('the end of the overlay', () => !isCovered());
  await game[Symbol.asyncDispose]();
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
});
