import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { deadlockManifest } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { expect, test } from 'vitest';
import type { BridgeReading } from '../src/start/bridge-readings';
import { beginStory } from './harness/begin-story';
import { bridgeMembersWithSecrets, readGameBridges } from './harness/game-bridges';
import { signIn } from './harness/sign-in';
import { until } from './harness/until';

const MAIN = 'CORV_WEB_ROOT';

test('the game bridges have the listed members, and none hands out a secret', async () => {
  const story = await beginStory();
  // The pages of all manifest-driven games get the same.
  story.standIns.manifestHost.publish(deadlockManifest);
  await story.start();
  await signIn(story);
  await story.standIns.lol.client.start();
  // The deadlock bridge counts as soon as it is listed, but LoL's only once it says that the
  // client runs. The answers are texts, hence 'true' in quotes.
  const isReady = ({ name, answers }: BridgeReading) =>
    name === 'deadlock-MAIN' || (name === 'lol-MAIN' && answers.isGameClientRunning === 'true');
  // The last value is the whole list and not just the two awaited bridges, so the listing below
  // covers every bridge found.
  const bridges = await until('a game of the manifest list, and the LoL client', async () => {
    const found = await readGameBridges(story);
    return found.filter(isReady).length === 2 && found;
  });

  expect(await bridgeMembersWithSecrets(story)).toEqual([]);
  // The search finds what is there.
  const key = await story.callService<string>('desktop-bridge-service', 'getAbTestKey');
  // Without this counter-check, a search that finds nothing at all would pass the line above.
  expect(await bridgeMembersWithSecrets(story, [key])).toContain('deadlock-MAIN getAbTestKey');

  // Pages get every public method of a bridge and of what it holds: a new line here should be a meant one. None of
  // MAIN and LC may go: the web app calls them.
  const listing = [...Map.groupBy(bridges, ({ members }) => members.join('\n  '))].map(
    ([members, alike]) => `${alike.map(({ name }) => name).join(', ')}\n  ${members}\n`,
  );
  // Bridges with the same members share one block, headed by all their names, so a member that
  // only one of them gains splits that block in the snapshot.
  await expect(listing.join('')).toMatchFileSnapshot('game-bridge-members.txt');
});

test('a wrongly typed argument is refused, and one that was stored does no harm', async () => {
  const story = await beginStory();
  await story.start();
  const page = await story.window(MAIN);
  await page.ready();
  const call = (expression: string) => page.evaluate(`__DESKTOP__BRIDGE__.${expression}`);

  await expect(call('changeActiveWindowByGame(5)')).rejects.toThrow('must be a text');
  // An object whose toString is 1 cannot be turned into a text: JavaScript would throw a TypeError
  // of its own. The expected message shows that the type is checked before any conversion.
  await expect(call(`settingsV2().set('a', 1, { toString: 1 })`)).rejects.toThrow('must be texts');
  await expect(call(`settingsV2().set({ toString: 1 }, 1)`)).rejects.toThrow('must be texts');
  // Here the key is a text and only the value has the wrong type, so the call goes through and 5
  // is stored. The restart below has to cope with it.
  await call(`settingsV2().set('last-active-game', 5)`);
  await call(`settingsV2().set('show-notifications', false)`);
  await story.quit();

  await story.start();
  const next = await story.window(MAIN);
  await next.ready();
  // The main window still shows after a start with the odd value, and the setting stored after it
  // has kept its value.
  expect((await next.state())?.isVisible).toBe(true);
  expect(await next.evaluate(`__DESKTOP__BRIDGE__.settingsV2().get('show-notifications')`)).toBe(false);
});

test("every bus listener that throws or rejects is in its page's log, and the others still hear", async () => {
  const story = await beginStory();
  await story.start();
  const page = await story.window(MAIN);
  await page.ready();

  // The promise resolves through the last listener, so this call returns only if the bus goes on
  // after the ones that throw. The removed listener was added before it was taken away, and must
  // leave no trace in the log.
  await page.evaluate(`new Promise((heard) => {
    const { eventBus, settingsV2 } = __DESKTOP__BRIDGE__;
    const removed = () => { throw new Error('removed listener') };
    [
      () => { throw new Error('first listener') },
      function second() { throw new RangeError('second listener') },
      async () => { throw new Error('third listener') },
      removed,
      heard,
    ].forEach((listener) => eventBus.addEventListener('APP_SETTINGS_SET', listener));
    eventBus.removeEventListener('APP_SETTINGS_SET', removed);
    settingsV2().set('show-notifications', false);
  })`);

  // The rejection is polled for, since it may reach the log later than the call above returns. The
  // other lines are then read once.
  await expect.poll(() => story.log(MAIN)).toMatch(/renderer-error .*third listener/);
  expect(story.log(MAIN)).toMatch(/renderer-error .*first listener/);
  // The stack has to name the function, so the log must hold more than the error's message.
  expect(story.log(MAIN)).toMatch(/renderer-error .*RangeError: second listener.*at second/);
  expect(story.log(MAIN)).not.toContain('removed listener');
});

test("a game's local page knows its game and where pictures lie, and its reports reach the collector", async () => {
  const envTable = { CDN_URL: 'http://127.0.0.1:1/cdn', GAME_DATA_MIRROR_URL: 'http://127.0.0.1:1/mirror' };
  const story = await beginStory({ isPackaged: true, version: '3.2.1', envTable });
  // The page is written into the app's folder before the start, where the packaged app finds it as
  // a local file.
  const folder = join(story.appFolder, 'tft/windows/overlay');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'index.html'), '<p>overlay');
  await story.start();
  await story.desk.call('bridge.bindCallingBack', 'tft', 'OVERLAY');
  await story.callService('windows-manager-service', 'restore', 'CORV_OVERLAY_TFT_HIGHLIGHTS');
  const page = await story.window('CORV_OVERLAY_TFT_HIGHLIGHTS');
  await until('the page', () => page.text('p'));

  expect(await page.evaluate('__DEPLOYMENT__')).toEqual(envTable);
  // A function goes over the bridge, is called from the other side, and its result 1 comes back.
  expect(await page.evaluate('__DESKTOP__BRIDGE__.getGameBridge().callBack(() => 1)')).toBe(1);

  // The junk goes first: values that are no report must not keep the proper one after them from
  // being sent.
  await page.evaluate(`{
    for (const junk of [document.body, undefined, 5, { exception: { values: 5 } }]) __SEND_ERROR_REPORT__(junk);
    const stacktrace = { frames: [{ filename: location.href }] };
    __SEND_ERROR_REPORT__({
      exception: { values: [{ type: 'TypeError', value: 'no such champion', stacktrace }] },
      tags: { window_key: __WINDOW_KEY__ },
      release: 'forged',
    });
  }`);
  // The search goes by the window key, which only the last of the reports sent above carries
  // itself.
  const report = await until('the report', () =>
    story.standIns.errorCollector.reports().find(({ tags }) => tags?.window_key),
  );
  // The app's own version replaces the forged release, the process type is added, and the path in
  // front of the app's folder is cut from the file name.
  expect(report).toMatchObject({
    release: '3.2.1',
    tags: { process_type: 'renderer', window_key: 'CORV_OVERLAY_TFT_HIGHLIGHTS' },
    exception: {
      values: [{ stacktrace: { frames: [{ filename: 'file:…/tft/windows/overlay/index.html' }] } }],
    },
  });
});
