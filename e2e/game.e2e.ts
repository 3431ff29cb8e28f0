import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { NGF_CHECKOUT_SECONDS } from '@corvantile/common/controllers/game-controller/game-controller.impl';
import { GAME_EVENTS_DB_FILE } from '@corvantile/common/core/files/user-data-files';
import { OVERLAY_PACE } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.impl';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import {
  deadlockManifest,
  diabloManifest,
  overlayWindowKey,
} from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { TOGGLE_HOTKEY_NAME } from '@corvantile/stand-ins/web-app/page/overlay/toggle-hotkey';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { KEY, LolOverlay } from './harness/lol-overlay';
import { expectOverGame, GAME_PLACES } from './harness/overlay';
import { OVERLAY_STORY, VIEWS } from './harness/overlay-player';
import type { PageDriver } from './harness/page-driver';
import { signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

const GAME = { classId: OwGameId.Deadlock, name: 'Deadlock', window: { bounds: GAME_PLACES.first.bounds } };
const OVERLAY = overlayWindowKey('deadlock');
const F8 = 119;
/**
 * Evaluated inside the overlay's page. The answer tells which edition of the manifest that page
 * was opened with.
 */
const OVERLAY_SLUG = `__DESKTOP__BRIDGE__.getGameBridge('deadlock').getOverlayDocumentSlug()`;

/**
 * Gives undefined while the game has no manifest, so a poll for a version simply goes on.
 */
const runningVersion = async (story: Story, game = 'deadlock') =>
  (await story.callService<GameManifest | null>('game-controller', 'getNgfManifest', game))?.version;

/**
 * Opens the database anew for each call, read-only, and closes it on return. So it can be polled
 * while the app writes, and read after the app was killed.
 */
function storedUuids({ userData }: Story): string[] {
  using db = new DatabaseSync(join(userData, GAME_EVENTS_DB_FILE), { readOnly: true });
  return db
    .prepare('SELECT UUID FROM GameDataEvents')
    .all()
    .map(({ UUID }) => String(UUID));
}

test('a game gets its overlay, which follows it, answers its hotkey and ends with it', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { games } = story.standIns;
  await story.start();
  await signIn(story);
  const main = await story.window();
  await main.ready();

  await games.launchGame(GAME);
  const overlay = await story.window(OVERLAY);
  await expectOverGame(overlay, GAME_PLACES.first);
  await until(
    'the favourite builds',
    async () => (await main.text('#path')) === '/deadlock/profile?favorite=FAVORITE',
  );

  for (const place of [GAME_PLACES.moved, GAME_PLACES.resized, GAME_PLACES.scaled]) {
    await games.setGameWindow(GAME.classId, { bounds: place.bounds });
    await expectOverGame(overlay, place);
  }
  await overlay.screenshot('game-overlay');

  // A key pressed before the hotkey is registered would miss the overlay.
  await until('the hotkey', async () => (await games.inspect()).hotkeys.length > 0);
  // The overlay starts out shown, so the first press hides it and the second brings it back.
  for (const isHidden of [true, false]) {
    await games.pressKeys(F8);
    await expect.poll(() => overlay.evaluate(`document.querySelector('#overlay').hidden`)).toBe(isHidden);
  }

  await games.exitGame(GAME.classId);
  // Windows and hotkeys have to go along with the game, not just the game itself.
  await expect.poll(() => games.inspect()).toEqual({ games: [], windows: [], hotkeys: [] });
  expect(await overlay.state()).toBeUndefined();
});

test('games that run at once have each its own overlay and keys, and a crash costs none of them', async () => {
  const story = await beginStory(OVERLAY_STORY);
  const lol = await LolOverlay.start(story);
  await lol.open('lane');
  const { games } = story.standIns;
  // The names of the windows on screen. An overlay whose game is in the background still exists,
  // but is left out here.
  const onScreen = async () =>
    (await games.inspect()).windows.flatMap(({ name, isOnScreen }) => (isOnScreen ? name : []));
  const isHidden = (page: PageDriver) => page.evaluate(`document.querySelector('#overlay').hidden`);

  const pages = [];
  for (const [classId, name] of [
    [OwGameId.Deadlock, 'deadlock'],
    [OwGameId.Diablo4, 'diablo-4'],
  ] as const) {
    await games.launchGame({ classId, name, window: { bounds: GAME_PLACES.first.bounds } });
    pages.push(await story.window(overlayWindowKey(name)));
    // The game launched last is in front, so its overlay alone may be on screen, though the
    // earlier ones stay open.
    await expect.poll(onScreen).toEqual([overlayWindowKey(name)]);
    // Neither key may be taken here, although the LoL overlay is still open. Once LoL is in front
    // again, the same keys no longer reach the game.
    expect(await games.pressKeys(KEY.TAB, KEY.Q)).toEqual({ reachedGame: true, receivers: [] });
  }
  const [deadlock, diablo] = pages as [PageDriver, PageDriver];
  // Both games register a hotkey of the same name, so the count has to be two before F8 can show
  // which one answers.
  await until('both hotkeys', async () => {
    const { hotkeys } = await games.inspect();
    return hotkeys.filter((name) => name === TOGGLE_HOTKEY_NAME).length === 2;
  });
  await games.pressKeys(F8);
  await until('the hotkey', () => isHidden(diablo));
  // Diablo is in front and its overlay has hidden by now, so the key has been handled and a single
  // look at the other one is enough.
  expect(await isHidden(deadlock)).toBe(false);

  await games.setGameWindow(OwGameId.LCU, VIEWS['1080p']);
  await expect.poll(onScreen).toEqual([LolWindowKey.OVERLAY_MAIN_ELECTRON]);
  expect(await games.pressKeys(KEY.TAB, KEY.Q)).toMatchObject({ reachedGame: false });
  await lol.shoot('beside-another-game');

  await games.exitGame(OwGameId.Diablo4);
  await games.exitGame(OwGameId.Deadlock);
  await games.launchGame(GAME);
  // The old page may still be found under the same key, so its id is compared. `until` hands back
  // the page once the condition gives one.
  const next = await until('the next overlay', async () => {
    const page = await story.window(OVERLAY);
    return page.pageId !== deadlock.pageId && page;
  });
  await expectOverGame(next, GAME_PLACES.first);
  await expect.poll(onScreen).toEqual([OVERLAY]);
  await until('its hotkey', async () => (await games.inspect()).hotkeys.includes(TOGGLE_HOTKEY_NAME));
  await games.pressKeys(F8);
  await until('the hotkey', () => isHidden(next));
});

test('an overlay never hides the game, neither after a crash nor when its page cannot be had again', async () => {
  const story = await beginStory();
  const { games, webApp } = story.standIns;
  await story.start();
  await games.launchGame(GAME);
  const overlay = await story.window(OVERLAY);
  await until('the shown overlay', async () => (await games.inspect()).windows[0]?.isVisible);

  // The mark lives in the document's window, so a document loaded after the crash lacks it.
  await overlay.evaluate('window.isFirstDocument = true');
  // The page dies while it handles this command, so a rejected answer is expected.
  await overlay.debug('Page.crash').catch(() => {});
  // A missing mark alone could mean a page that is still loading, hence the look at `readyState`.
  // An evaluation that fails between the two documents counts as not yet.
  await until('the new document', () =>
    overlay.evaluate(`!window.isFirstDocument && document.readyState === 'complete'`).catch(() => false),
  );
  // Alpha 0 lets the game show through. An opaque body would cover it.
  await expect
    .poll(() => overlay.evaluate('getComputedStyle(document.body).backgroundColor'))
    .toBe('rgba(0, 0, 0, 0)');

  webApp.site.misbehave('hang-up');
  // The timer lets the evaluation return before the reload tears down the page that has to answer
  // it.
  await overlay.evaluate('void setTimeout(() => location.reload())');
  // With no page to be had, the overlay window must close, not stay over the game with an error in
  // it.
  await until('the end of the overlay', async () => !(await overlay.state()));
});

test("a failing server's page is laid over no game, and the overlay comes once the web app is back", async () => {
  const story = await beginStory();
  const { games, webApp } = story.standIns;
  await story.start();
  const main = await story.window();
  await main.ready();
  // Refused only after the main window is ready, so the overlay is the first to meet the failure.
  webApp.site.misbehave('refuse');
  await games.launchGame(GAME);
  await until('the refused overlay', () =>
    story.log('common').includes(`unable to load content for ${OVERLAY}`),
  );
  await main.evaluate('void setTimeout(() => location.reload())').catch(() => {});
  await until('the offline page', () => main.text('#refresh-label').catch(() => null));
  // The next try may be under way, unseen.
  expect((await games.inspect()).windows.filter(({ isOnScreen }) => isOnScreen)).toEqual([]);

  webApp.site.behave();
  await main.ready();
  // Jumps over the longest pause between two tries, so the next one is due at once.
  await story.jump(OVERLAY_PACE.longestMs);
  await expectOverGame(await story.window(OVERLAY), GAME_PLACES.first);
});

test('what happens in a match while the app still waits for the manifest list is kept', async () => {
  const story = await beginStory();
  const { games, eventFeed, manifestHost } = story.standIns;
  await story.start();
  // The first run gets the manifest while the server still answers. The second run has to live on
  // what this one left.
  await games.launchGame(GAME);
  await story.window(OVERLAY);
  await story.quit();

  manifestHost.site.misbehave('stall');
  // Not awaited, since events have to arrive while the start is still under way.
  const starting = story.start();
  // One request came from the first run, the other from this start. From here on the download
  // hangs, and the events are played into that gap.
  await until('the second download', () => manifestHost.site.requests().length === 2);
  await eventFeed.play(GAME.classId, { count: 5 });
  await starting;
  await expect.poll(() => storedUuids(story)).toHaveLength(5);
});

test('a newer manifest waits for the end of its own match, and serves the next one', async () => {
  const story = await beginStory();
  const { games, manifestHost } = story.standIns;
  await story.start();
  await games.launchGame(GAME);
  const overlay = await story.window(OVERLAY);

  const { windows } = deadlockManifest;
  const newOverlay = { ...windows[OVERLAY], URL: '/deadlock/overlay/second%20edition' };
  // Only the version and the overlay's address differ from the running manifest, so the slug is
  // enough to tell the two editions apart.
  const newer = { ...deadlockManifest, version: '1.1.0', windows: { ...windows, [OVERLAY]: newOverlay } };
  // Its maker has chosen the same window keys.
  const other = JSON.stringify(diabloManifest).replaceAll('_DIABLO-4"', '_DEADLOCK"');
  manifestHost.publish(newer, { ...JSON.parse(other), version: '1.1.0' });
  // Makes the next look at the manifests due without a real wait.
  await story.jump(NGF_CHECKOUT_SECONDS * 1000);
  await until('the wait for the exit', () => story.log('common').includes('Initiating stop for deadlock'));
  // Diablo is not running, so its new version takes over at once, while Deadlock's has to wait.
  await expect.poll(() => runningVersion(story, 'diablo-4')).toBe('1.1.0');
  const diablo = { ...GAME, classId: OwGameId.Diablo4, name: 'Diablo IV' };
  await games.launchGame(diablo);
  const shown = async () => (await games.inspect()).windows.filter(({ isOnScreen }) => isOnScreen);
  // Diablo's new manifest claims the window key that Deadlock's overlay already holds. The app
  // keeps them apart by adding the game's name to the second.
  await expect.poll(shown).toMatchObject([{ name: `${OVERLAY}_diablo-4` }]);
  await games.exitGame(diablo.classId);
  await expect.poll(async () => (await games.inspect()).windows).toMatchObject([{ name: OVERLAY }]);
  // The match still has its first manifest, and its overlay still has the document that it began
  // with.
  expect([await runningVersion(story), await overlay.evaluate(OVERLAY_SLUG)]).toEqual(['1.0.0', 'stand-in']);

  await games.exitGame(GAME.classId);
  await expect.poll(() => runningVersion(story)).toBe('1.1.0');
  // The old overlay must be gone first, or the lookup after the next launch could find it.
  await expect.poll(() => overlay.state()).toBeUndefined();
  await games.launchGame(GAME);
  expect(await (await story.window(OVERLAY)).evaluate(OVERLAY_SLUG)).toBe('second edition');

  // Quits before the log is read, so errors on the way out count too.
  await story.quit();
  expect(story.log('bootstrap')).not.toMatch(/uncaughtException|unhandledRejection/);
});

test('no stored event is lost to a failing endpoint or a kill, and the match is served on', async () => {
  const story = await beginStory();
  const { games, eventFeed, uploadEndpoint, manifestHost } = story.standIns;
  const app = await story.start();
  await signIn(story);
  await games.launchGame(GAME);
  await story.window(OVERLAY);

  const sent = await eventFeed.play(GAME.classId, { count: 20 });
  await expect.poll(uploadEndpoint.events).toHaveLength(sent.length);

  uploadEndpoint.site.misbehave('refuse');
  // Now 270 events are stored: the 20 that were uploaded stay in the database, and the 250 refused
  // ones join them.
  sent.push(...(await eventFeed.play(GAME.classId, { count: 250 })));
  await expect.poll(() => storedUuids(story)).toHaveLength(sent.length);

  // The endpoint takes the last event, but the app does not live to hear it.
  const killed = Promise.withResolvers<void>();
  // The endpoint receives the request but holds its answer back until the promise resolves.
  uploadEndpoint.site.misbehave({ lateUntil: killed.promise });
  const [last = ''] = await eventFeed.play(GAME.classId, { count: 1 });
  sent.push(last);
  await until('the last upload', () =>
    uploadEndpoint.site.requests().some(({ body }) => body.includes(JSON.stringify(last))),
  );
  // SIGKILL cannot be handled, so the app gets no chance to save or send anything on its way out.
  process.kill(app.pid, 'SIGKILL');
  await app.exited;
  // Resolved only after the app has exited, so the answer finds nobody and the app cannot have
  // marked the event as sent.
  killed.resolve();
  uploadEndpoint.site.behave();
  const stored = storedUuids(story);
  // 20 + 250 + 1 makes 271 events, the last one included.
  expect(stored).toHaveLength(sent.length);

  // The game outlives the app, and the next start has only the cached manifest.
  manifestHost.site.misbehave('stall');
  await story.start();
  await expectOverGame(await story.window(OVERLAY), GAME_PLACES.first);

  const uuidsOf = (value: string) =>
    uploadEndpoint
      .events()
      .flatMap(({ uuid, payload }) => ((payload as { value: string }).value === value ? uuid : []));
  // The last event arrives twice, before the kill and after the restart, both times under its
  // stored UUID. That lets a receiver recognise the repeat.
  await expect.poll(() => uuidsOf(last)).toEqual([stored.at(-1), stored.at(-1)]);
  // The set folds repeated uploads into one, so each value sent must have exactly one UUID, in the
  // order of the database. A lost event would leave an empty list.
  expect(sent.map((value) => [...new Set(uuidsOf(value))])).toEqual(stored.map((uuid) => [uuid]));
  // The backlog of 251 events must go out in portions. The largest is exactly 100, so the limit is
  // both reached and kept.
  expect(Math.max(...uploadEndpoint.batches.map(({ length }) => length))).toBe(100);
});
