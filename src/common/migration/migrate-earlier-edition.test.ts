import { existsSync, mkdirSync, readFileSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { loggedText } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { ClassicLevel } from 'classic-level';
import { afterEach, expect, test, vi } from 'vitest';
import { migrateEarlierEdition } from './migrate-earlier-edition';

const COMPLETED = 'Migration to new version completed';
const FAILED = 'Migration to new version failed';

afterEach(() => void vi.unstubAllEnvs());

/**
 * Latin-1 makes one character one byte, so a test can hold text that is no valid UTF-8, such as a
 * lone `\xe9`. No method uses `this`, which lets `filter(old.has)` work.
 */
function folderAt(root: string) {
  const path = (name: string) => join(root, name);
  return {
    path,
    has: (name: string) => existsSync(path(name)),
    read: (name: string) => readFileSync(path(name), 'latin1'),
    write(name: string, content: unknown) {
      mkdirSync(dirname(path(name)), { recursive: true });
      writeFileSync(path(name), typeof content === 'string' ? content : JSON.stringify(content), 'latin1');
    },
  };
}

/**
 * The takeover looks for the extension under `APPDATA` but reads it from beside the user-data
 * folder, so both must lead to the same `root`.
 */
function setUp(files: Record<string, unknown>) {
  const root = tempFolder();
  vi.stubEnv('APPDATA', root);
  const runtime = new ScriptedRuntime(root);
  runtime.app.isPackaged = true;
  const system = new ScriptedSystem();
  const old = folderAt(join(root, 'Overwolf', 'earlier'));
  const app = folderAt(runtime.app.paths.userData);
  for (const [name, content] of Object.entries(files)) old.write(name, content);

  /** Gives the notifications of this start. */
  async function start() {
    await migrateEarlierEdition({
      runtime,
      system,
      clock: new ManualClock(),
      envTable: { EXTENSION_ID: 'earlier' },
    });
    // Emptied each time, so that a second start shows only its own notifications.
    return runtime.desktop.notifications.splice(0).map(({ body }) => body);
  }
  const database = () =>
    new ClassicLevel<string, unknown>(app.path('highlightsDb'), { valueEncoding: 'json' });
  async function records() {
    // Closed again on return: LevelDB lets only one holder open a folder, and the next start needs
    // it.
    await using opened = database();
    return await opened.iterator().all();
  }
  return { runtime, system, old, app, start, database, records };
}

test('the first start takes over settings, highlights and the sign-in; the second does nothing', async () => {
  const highlights = [
    ['a', { kills: 3 }],
    ['b', 'ace'],
  ];
  const { runtime, system, old, app, start, records } = setUp({
    app_settings: {
      language: 'de_de',
      'access-token': 'secret',
      'lol-overlay': true,
      'poe-2-tracked-build': 'two',
      'poe-in-game-overlay-enabled': false,
      'poe-last-viewed-build': 'one',
    },
    'hls.json': highlights,
    'highlights/1/clip.mp4': 'video',
  });
  // Escaped twice, as the extension did: `\"` in the JSON text becomes `\\\"` in the literal.
  // Undoing the quotes first and the backslashes second gives `\"` again, also next to the token's
  // last backslash.
  const store = JSON.stringify({ AUTH: { token: 'secret "quoted" \\ é\\' } });
  old.write('data', system.native.dpapiProtectBuffer(Buffer.from(JSON.stringify(store))).toString('base64'));

  expect(await start()).toEqual([COMPLETED]);
  // `poe-2-tracked-build` also begins with `poe-`, yet must land under `poe-2`, with its irregular
  // field name. The `lol-` key stays flat.
  const settings = {
    language: 'de_de',
    'lol-overlay': true,
    'poe-2': { TRACKING_BUILD: 'two' },
    poe: { IN_GAME_OVERLAY_ENABLED: false, LAST_VIEWED_BUILD: 'one' },
  };
  expect(app.read('app_settings')).toBe(JSON.stringify(settings, null, 2));
  expect(runtime.encryption.decrypt(Buffer.from(app.read('data'), 'base64'))).toBe(store);
  expect(await records()).toEqual(highlights);
  expect(app.read('highlights/1/clip.mp4')).toBe('video');
  expect(['app_settings', 'data', 'hls.json', 'highlights'].filter(old.has)).toEqual([
    'app_settings',
    'data',
  ]);
  expect(loggedText()).not.toContain('secret');

  app.write('app_settings', '{}');
  expect(await start()).toEqual([]);
  expect(app.read('app_settings')).toBe('{}');
});

test("the clips' folder is chosen no longer once it has moved, and any other still is", async () => {
  const { old, app, start } = setUp({ 'hls.json': [], 'highlights/clip.mp4': 'video' });
  // The same folder spelt with a double and a trailing slash, which a plain comparison of strings
  // would miss. The value decides, not the key.
  old.write('app_settings', { moved: `${old.path('.')}//highlights/`, other: old.path('clips') });
  expect(await start()).toEqual([COMPLETED]);
  expect(JSON.parse(app.read('app_settings'))).toEqual({ other: old.path('clips') });
  expect(app.has('highlights/clip.mp4')).toBe(true);
});

// None of these parses, so the bytes are copied as they are, except for the token: it is cut out
// past an escaped quote, and also where the text ends before its closing quote.
test.each([
  ['{"language": "\xe9', '{"language": "\xe9'],
  ['{"access-token": "sec\\"ret", "a": ', '{"access-token": null, "a": '],
  ['{"access-token":"secr', '{"access-token":null'],
])('the broken settings %s are copied as %s', async (content, copy) => {
  const { app, start } = setUp({ app_settings: content });
  expect(await start()).toEqual([COMPLETED]);
  expect(app.read('app_settings')).toBe(copy);
});

// The clip of 1,500 million bytes gives 2 × 1500 = 3000 MB, more than the default of 2000. `null`,
// 0 and `5000 MB` give no number above zero, so the limit counts as lost, as it does in text that
// doesn't parse. The string `5000` is a number, and a missing key is no loss.
test.each([
  ['{"lol-highlights-storage-limit": 50', 3000],
  ['{"lol-highlights-storage-limit": null}', 3000],
  ['{"lol-highlights-storage-limit": 0}', 3000],
  ['{"lol-highlights-storage-limit": "5000 MB"}', 3000],
  ['{"lol-highlights-storage-limit": "5000"}', undefined],
  ['{}', undefined],
])('with the settings %s, the clips get the limit of %s MB', async (content, limit) => {
  const { old, app, start } = setUp({ app_settings: content, 'hls.json': [], 'highlights/1/clip.mp4': '' });
  truncateSync(old.path('highlights/1/clip.mp4'), 1_500_000_000);
  await start();
  const stored = app.has('settings') ? JSON.parse(app.read('settings')) : {};
  expect(stored['lol-highlights-storage-limit']).toBe(limit);
});

test.each(['{"language": ', '{'])(
  'with the settings %s… the limit also counts the clips in a folder of his own',
  async (begin) => {
    const own = join(tempFolder(), 'clips');
    const settings = `${begin}"lol-highlights-storage-path": ${JSON.stringify(own)}, "lol-highlights-storage-limit": null}`;
    const { app, start } = setUp({ app_settings: settings });
    // Only folders named by a number count: `7` alone gives 3000 MB, with `holidays` it would be
    // 6000.
    for (const name of ['7/clip.mp4', 'holidays/film.mp4']) {
      folderAt(own).write(name, '');
      truncateSync(join(own, name), 1_500_000_000);
    }
    await start();
    expect(JSON.parse(app.read('settings'))).toEqual({ 'lol-highlights-storage-limit': 3000 });
  },
);

// An empty file or list leaves nothing to store and is removed. The database takes no `null`
// value, and 7 is no pair, so both stay in the dump while `a` leaves it. A list that doesn't parse
// stays untouched.
test.each([
  ['', undefined],
  ['[]', undefined],
  ['[["a",1],["b",null],7]', '[["b",null],7]'],
  ['[["a",1],["b"', '[["a",1],["b"'],
])('of the dump "%s" there remains %s, and the clips move', async (dump, rest) => {
  const { old, app, start } = setUp({ 'hls.json': dump, 'highlights/clip.mp4': 'video' });
  expect(await start()).toEqual([COMPLETED]);
  expect(old.has('hls.json') ? old.read('hls.json') : undefined).toBe(rest);
  expect(app.has('highlights/clip.mp4')).toBe(true);
});

test('records that could not be stored arrive at a later start, also when the clips have moved', async () => {
  const { old, app, start, records } = setUp({ app_settings: {}, 'hls.json': [['a', 1]] });
  app.write('highlightsDb', 'in the way');
  expect(await start()).toEqual([COMPLETED]);
  expect(old.has('hls.json')).toBe(true);

  // The settings exist by now, so this start only retries the highlights and tells the user
  // nothing.
  rmSync(app.path('highlightsDb'));
  expect(await start()).toEqual([]);
  expect([await records(), old.has('hls.json')]).toEqual([[['a', 1]], false]);
});

test('clips that could not move follow later, without bringing back a record deleted since', async () => {
  const { old, app, start, database, records } = setUp({
    app_settings: {},
    'hls.json': [['a', 1]],
    'highlights/1/clip.mp4': '',
  });
  // Stops the clips only after the record is stored and the dump rewritten to `[]`, which is why
  // the next start has nothing to put back.
  app.write('highlights/1', 'in the way');
  await start();
  rmSync(app.path('highlights/1'));
  const store = database();
  await store.del('a');
  await store.close();

  await start();
  expect([await records(), app.has('highlights/1/clip.mp4'), old.has('hls.json')]).toEqual([[], true, false]);
});

// `AAAA` can't be unprotected, so a takeover that gets as far as the sign-in fails. The other
// cases end before that point, or find a sign-in already in place and leave the old one unread.
test.each<[string, (bed: ReturnType<typeof setUp>) => unknown, string[]]>([
  ["is another user's", () => {}, [FAILED]],
  ['is not needed', ({ app }) => app.write('data', 'own'), [COMPLETED]],
  ['meets a development run', ({ runtime }) => (runtime.app.isPackaged = false), []],
  ['went with the extension', ({ old }) => rmSync(old.path(''), { recursive: true }), []],
  ['cannot be looked for', () => vi.stubEnv('APPDATA', ''), [FAILED]],
  [
    'cannot exist on this system',
    ({ system }) => {
      system.platform = 'linux';
      vi.stubEnv('APPDATA', '');
    },
    [],
  ],
])('what the user is told when the earlier sign-in %s', async (_case, arrange, told) => {
  const bed = setUp({ data: 'AAAA' });
  arrange(bed);
  expect(await bed.start()).toEqual(told);
});
