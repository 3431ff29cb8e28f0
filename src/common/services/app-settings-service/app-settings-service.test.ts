/*
 * Runs the real settings service on a temporary folder with a test clock and checks what it
 * answers, what it announces and what text ends up in the file. `start` prepares the file, starts
 * the service and returns helpers: `events` collects the announcements, `written` closes the
 * service and reads the file, and `fromPage` calls a method the way a web page does. The cases
 * cover the split between common and game keys, defaults and resets, files that are damaged,
 * unreadable or read late, and the limits on pages.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { IPC_ID } from '@corvantile/framework/bridge/bridge-value';
import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { holdFile } from '@corvantile/testing/hold-file';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test } from 'vitest';
import { AppSettingsServiceImpl } from './app-settings-service.impl';

/**
 * A symbol cannot be mistaken for any file content, which is a string.
 */
const UNREADABLE = Symbol('a folder in the place of the file');

/**
 * These three keys count as common ones, whatever game is named with them. Pages may not write
 * `folder` at all, and may set `clips` only to a local path or to the value it already has.
 */
const GAMES = [
  {
    settings: { 'tft-lock-drag': false, folder: null, clips: '' },
    settingsClosedToPages: ['folder'],
    localFolderSettings: ['clips'],
  },
];

async function start(content?: string | typeof UNREADABLE, level = 'info') {
  const runtime = new ScriptedRuntime(tempFolder());
  const folder = runtime.app.paths.userData;
  const path = join(folder, 'app_settings');
  // A folder at the file's path makes reading fail with something other than a `SyntaxError`, so
  // the service treats the file as unread and not as damaged. With no content given, the folder
  // exists but the file does not.
  mkdirSync(content === UNREADABLE ? path : folder, { recursive: true });
  if (typeof content === 'string') writeFileSync(path, content);
  const { bus, clock, own } = testBed();
  const events: unknown[] = [];
  own(bus.addEventListener(CommonEventBusKeys.APP_SETTINGS_SET, (event) => events.push(event)));
  const env = testEnv({ APP_LOGGING_LEVEL: level });
  const settings = own(new AppSettingsServiceImpl(bus, env, runtime, clock, GAMES));
  const started = settings.init();
  // The start is awaited only after the clock has moved: with a held file it waits on this clock,
  // and awaiting it first would never end.
  await clock.advance(5000);
  await started;
  const functions = new LocalFunctions();
  const references = functions.cloneFunctions(settings)!;
  // Goes through the references made for the bridge, so the checks and withheld methods for pages
  // apply. A direct call on `settings` passes them by.
  const fromPage = (member: string, ...args: unknown[]) =>
    functions.get(references[member]![IPC_ID])!.run(...args);
  // Closing the service first brings pending changes to the disk, so this belongs after a test's
  // last change.
  const written = async () => {
    await settings[Symbol.asyncDispose]();
    return readFileSync(path, 'utf8');
  };
  return { settings, events, written, folder, bus, own, clock, fromPage };
}

test('built-in keys live at the top level, other keys under their game', async () => {
  const { settings, events, written } = await start();
  // The language is a common key, so the value lands at the top level and holds for all games; the
  // event still names the game it was set with.
  settings.set('language', 'de_de', 'lol');
  settings.set('tft-lock-drag', true, 'tft');
  settings.set('OCR', false, 'deadlock');
  settings.set('loose', 1);

  expect([
    settings.get('language', 'tft'),
    settings.get('OCR', 'deadlock'),
    settings.get('OCR', 'poe'),
  ]).toEqual(['de_de', false, undefined]);
  // With a game given, `has` looks only at that game's own keys, so the common language is not
  // found under it.
  expect([
    settings.has('language'),
    settings.has('language', 'lol'),
    settings.has('OCR', 'deadlock'),
  ]).toEqual([true, false, true]);
  expect(settings.getAll('deadlock')).toMatchObject({ language: 'de_de', 'open-at-login': true, OCR: false });
  // Without a game, `getAll` lists just the built-in keys, so a stored key outside them is left
  // out.
  expect(settings.getAll()).not.toHaveProperty('loose');
  expect(events[0]).toEqual({ key: 'language', data: 'de_de', game: 'lol' });
  expect(await written()).toBe(
    '{"language":"de_de","tft-lock-drag":true,"deadlock":{"OCR":false},"loose":1}',
  );
});

test('a value that cannot be written is refused and costs no other setting', async () => {
  const { settings, written } = await start();
  // JSON has no form for a bigint. The trial `JSON.stringify` in `set` throws before the value is
  // kept, so the next write of the file still succeeds.
  expect(() => settings.set('match', { id: 1n }, 'deadlock')).toThrow(TypeError);
  settings.set('language', 'de_de');
  expect(await written()).toBe('{"language":"de_de"}');
});

test('the file wins over defaults that come later, and a stored null reads as the default', async () => {
  const { settings } = await start('{"open-at-login":null,"deadlock":{"OCR":false,"BUILD":null}}');
  settings.connectDefaultSettings({ OCR: true, BUILD: '/a', OVERLAY: true }, 'deadlock');
  // `get` falls through from a stored null to the default: BUILD gives '/a' and open-at-login
  // gives true, while the stored false of OCR stays.
  expect(['OCR', 'BUILD', 'OVERLAY', 'open-at-login'].map((key) => settings.get(key, 'deadlock'))).toEqual([
    false,
    '/a',
    true,
    true,
  ]);
  // `getAll` goes by whether a key is present, so here the stored nulls show and hide the
  // defaults.
  expect(settings.getAll('deadlock')).toMatchObject({
    OCR: false,
    BUILD: null,
    OVERLAY: true,
    'open-at-login': null,
  });
});

test('extra common defaults replace the earlier extras and make no key a common one', async () => {
  const { settings } = await start();
  settings.connectDefaultSettings({ first: 1, language: 'fr_fr' });
  // Builds the defaults anew from the built-in ones, so `first` is gone and the language is back
  // to en_us. `second` does not become built-in either: asked for with a game, it is looked up
  // under that game and not found.
  settings.connectDefaultSettings({ second: 2 });
  expect([
    settings.get('first'),
    settings.get('language'),
    settings.get('second'),
    settings.get('second', 'lol'),
  ]).toEqual([undefined, 'en_us', 2, undefined]);
});

test('deleting announces the default', async () => {
  const { settings, events, written } = await start('{"tft-lock-drag":true}');
  settings.delete('tft-lock-drag');
  settings.delete('OCR', 'deadlock');
  // `toEqual` ignores undefined members: the first event has no game, and the second has no data
  // because no defaults were connected for that game.
  expect(events).toEqual([
    { key: 'tft-lock-drag', data: false },
    { key: 'OCR', game: 'deadlock' },
  ]);
  // The game's object stays in the file when its last key is deleted.
  expect(await written()).toBe('{"deadlock":{}}');
});

test('a reset brings back even what a caller changed in place', async () => {
  const { settings, events, written } = await start('{"language":"de_de","deadlock":{"OCR":false}}');
  const defaults = { OCR: true, list: [1] };
  settings.connectDefaultSettings(defaults, 'deadlock');
  // `get` hands out the default object itself, so these two changes reach the service's own
  // values, and the reset must restore them from a copy. The push after them changes the table
  // that was passed in, which must have no effect.
  settings.get(CommonSettingsKey.HOTKEY_OVERRIDES).toggle = null;
  (settings.get('list', 'deadlock') as number[]).push(2);
  defaults.list.push(3);

  settings.resetToDefault();
  expect(settings.getAll('deadlock')).toMatchObject({ language: 'en_us', OCR: true, list: [1] });
  expect(settings.get(CommonSettingsKey.HOTKEY_OVERRIDES)).toEqual({});
  // The reset itself announces no setting; the caller has to tell others.
  expect(events).toEqual([]);
  expect(await written()).toBe('{}');
});

test('names from a page never reach a prototype', async () => {
  const { settings, written } = await start();
  settings.set('polluted', true, '__proto__');
  // A computed key in an object literal creates an own property even for this name, so the value
  // is stored as plain data and no prototype is replaced.
  settings.set('__proto__', { polluted: true }, 'lol');
  expect({}).not.toHaveProperty('polluted');
  // The first two are looked up with `Object.hasOwn`, so what an object inherits, such as its
  // constructor, does not count as a setting.
  expect([
    settings.get('polluted', 'lol'),
    settings.get('constructor', 'lol'),
    settings.get('toString'),
  ]).toEqual([undefined, undefined, undefined]);
  expect(await written()).toBe('{"__proto__":{"polluted":true},"lol":{"__proto__":{"polluted":true}}}');
});

test("a game named like a common setting gets no settings, which would replace the app's", async () => {
  const { settings, written } = await start('{"folder":"chosen"}');
  for (const call of [
    () => settings.set('OCR', false, 'folder'),
    () => settings.delete('OCR', 'folder'),
    () => settings.connectDefaultSettings({ OCR: true }, 'folder'),
  ])
    expect(call).toThrow('"folder" names a setting, not a game');
  // A common key ignores the game, so the name does no harm here and the call goes through.
  settings.set('language', 'de_de', 'folder');
  expect(await written()).toBe('{"folder":"chosen","language":"de_de"}');
});

test('a listener that throws does not cost the change', async () => {
  const { settings, written, bus, own } = await start();
  own(bus.addEventListener(CommonEventBusKeys.APP_SETTINGS_SET, () => expect.unreachable()));
  // The error of the listener reaches the caller, yet the change is already on its way to the
  // file, because saving comes before announcing.
  expect(() => settings.set('language', 'de_de')).toThrow();
  expect(await written()).toBe('{"language":"de_de"}');
});

// The debug level turns the tools on only if the file has no entry for them; a stored false is
// kept.
test.each([
  ['debug', '{}', true],
  ['debug', '{"devtools-enabled-electron":false}', false],
  ['info', '{}', false],
])('at level %s with %s the developer tools are %s', async (level, content, enabled) => {
  const { settings } = await start(content, level);
  expect(settings.get(CommonSettingsKey.DEVTOOLS_ENABLED_ELECTRON)).toBe(enabled);
});

test('after a damaged file the settings work again, and its text is kept', async () => {
  const { settings, written, folder } = await start('{"language":"de_', 'debug');
  expect(settings.get('language')).toBe('en_us');
  // The log may not quote the damaged text. The missing complaint about initialization shows that
  // the service counts as started again.
  expect(loggedText()).not.toMatch(/de_|hasn't been initialized/);
  // The debug level makes the start itself write a setting, which proves that the new file can be
  // written.
  expect(await written()).toBe('{"devtools-enabled-electron":true}');
  // One entry is the new settings file, the other keeps the damaged text.
  expect(readdirSync(folder)).toHaveLength(2);
});

test('with an unreadable file the defaults answer, and nothing is written unasked', async () => {
  const { settings, clock } = await start(UNREADABLE, 'debug');
  expect(settings.get('language')).toBe('en_us');
  expect(sentReports()).toMatchObject([{ message: "Couldn't init AppSettingsService:" }]);
  expect(loggedText()).toContain("can't get the field language - store hasn't been initialized yet");
  // At the debug level a finished start would set the developer tools and so plan a write. No
  // timer is waiting, so that step has not run.
  expect(clock.pendingTimers).toBe(0);
});

test('a file that is held for longer than the start waits is read afterwards, and keeps what it has', async () => {
  const content = {
    'ab-test-group': 'B',
    language: 'de_de',
    'open-at-login': true,
    'hotkey-overrides': { menu: 'F1', toggle: 'F2' },
    deadlock: { OCR: false, BUILD: '/a' },
  };
  // Held before the start, so the service gives up waiting and starts on its defaults.
  const release = holdFile('app_settings');
  const { settings, bus, own, clock, written } = await start(JSON.stringify(content));
  const heard: string[] = [];
  const { RESET_APP_SETTINGS, LANGUAGE_CHANGED, WINDOW_RELOAD } = CommonEventBusKeys;
  for (const type of [RESET_APP_SETTINGS, LANGUAGE_CHANGED, WINDOW_RELOAD])
    own(bus.addEventListener(type, (value?: string) => heard.push([type, value].join(' ').trim())));

  // The app draws a group and counts its starts, and the user changes three settings.
  settings.assume(CommonSettingsKey.AB_TEST_GROUP, 'A');
  settings.assume('launches', 1);
  settings.set('OCR', true, 'deadlock');
  settings.set('open-at-login', false);
  // Objects are merged key by key once the file is read: `menu` keeps F1 from the file, and
  // `toggle` becomes null in place of F2. In the same way the game keeps its BUILD beside the new
  // OCR.
  settings.set(CommonSettingsKey.HOTKEY_OVERRIDES, { toggle: null });
  await clock.advance(20_000);
  const names = ['ab-test-group', 'launches', 'language', 'open-at-login'];
  const values = () => names.map((name) => settings.get(name));
  // After 20 more seconds the file is still held, so the language is the default and nobody has
  // been told of a reset.
  expect([values(), heard]).toEqual([['A', 1, 'en_us', false], []]);

  release();
  await clock.advance(1000);
  expect(values()).toEqual(['B', 1, 'de_de', false]);
  // The order matters to listeners: the reset comes first, then the language from the file, and
  // the windows reload last.
  expect(heard).toEqual([RESET_APP_SETTINGS, `${LANGUAGE_CHANGED} de_de`, WINDOW_RELOAD]);
  expect(JSON.parse(await written())).toEqual({
    ...content,
    deadlock: { OCR: true, BUILD: '/a' },
    launches: 1,
    'open-at-login': false,
    'hotkey-overrides': { menu: 'F1', toggle: null },
  });
});

test('what is closed to pages is written by the app alone', async () => {
  const { settings, fromPage } = await start();
  for (const call of [
    () => fromPage('set', 'folder', 'evil'),
    () => fromPage('connectDefaultSettings', { folder: 'evil' }),
  ])
    expect(call).toThrow('no page may write the setting "folder"');
  fromPage('set', 'tft-lock-drag', true);
  settings.set('folder', 'chosen');
  expect([settings.get('tft-lock-drag'), fromPage('get', 'folder')]).toEqual([true, 'chosen']);
  // `assume` is withheld from pages, so `fromPage` finds no function to run and fails with a
  // `TypeError`.
  expect(() => fromPage('assume', 'folder', 'evil')).toThrow(TypeError);
});

// Covers both kinds of slashes, a path that only becomes a network path when it is resolved, and
// two values that are no strings and must not pass as local ones.
test.each([
  String.raw`\\evil\share`,
  '//evil/share',
  String.raw`C:/../\\evil\share\..\..\Users`,
  [String.raw`\\evil\share`],
  new TextEncoder().encode('//evil'),
])('a page leads no folder to another computer: %j', async (share) => {
  const { settings, fromPage } = await start();
  for (const call of [
    () => fromPage('set', 'clips', share),
    () => fromPage('set', 'clips', share, 'lol'),
    () => fromPage('connectDefaultSettings', { clips: share }),
  ])
    expect(call).toThrow('no page may lead "clips" to another computer');
  fromPage('set', 'clips', 'D:/clips');
  expect(settings.get('clips')).toBe('D:/clips');
  // The app itself may choose a network folder. After that a page may write the same value back,
  // since it equals the current one, and may also clear it with null.
  settings.set('clips', '//nas/clips');
  fromPage('set', 'clips', '//nas/clips');
  fromPage('set', 'clips', null);
});
