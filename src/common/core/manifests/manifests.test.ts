/*
 * Covers two things: which game owns a window key once manifests are registered, and how a window
 * entry becomes a page address, a bridge script and page arguments. The registry tests use the
 * real manifests of two games, the entry tests an invented app folder. Paths are built with
 * `resolve` and `join`, so the expectations hold on each platform's separators.
 */
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { expect, test } from 'vitest';
import { ManifestRegistry } from './manifest-registry';
import { resolveWindowEntry } from './window-entry';

const app = {
  appFolder: resolve('/app/build'),
  appOrigin: 'https://app.example/',
  version: '1.2.3',
  isPackaged: true,
};

test('a download takes over no window of another game, nor of the app', () => {
  const registry = new ManifestRegistry([lolManifest, tftManifest]);
  const [page, taken] = [{ URL: 'other' }, ['CORV_LC_LOL', 'ABOUT_WINDOW']];
  const windows = Object.fromEntries(['OTHER', ...taken].map((key) => [key, page]));
  // Both taken keys get the suffix `_other` in the new manifest, so asking for the plain keys
  // still gives the windows of their first owners.
  registry.setupManifest({ ...tftManifest, game: 'other', mainWindow: 'OTHER', windows });
  expect(taken.map((key) => registry.getWindowConfigByKey(key)?.URL)).toEqual(['lol', undefined]);
});

// `constructor` is inherited by plain objects, so it would pass as a window if the lookup did not
// ask for own properties.
test.each([
  ['CORV_WEB_TFT', true, true],
  ['CORV_WEB_ROOT', true, false],
  ['ABOUT_WINDOW', true, false],
  ['constructor', false, false],
  [undefined, false, false],
])('%s is a window key: %s, a main window: %s', (key, isWindowKey, isMainWindow) => {
  const registry = new ManifestRegistry([lolManifest, tftManifest]);
  expect([registry.isWindowKey(key), registry.isMainWindow(key)]).toEqual([isWindowKey, isMainWindow]);
});

test('an entry gives its page, its bridge script and its arguments', () => {
  // The entry names both a route and a file. The route wins, so the local page arguments are left
  // out, the game among them.
  expect(
    resolveWindowEntry('WEB', { URL: '/lol', file: 'unused', type: 'LC', token: 'lc' }, app, 'lol'),
  ).toEqual({
    pageUrl: 'https://app.example/lol',
    bridgeScript: join(app.appFolder, 'common/windows/preload.js'),
    bridgeScope: [pathToFileURL(app.appFolder).href, app.appOrigin],
    pageArguments: ['--window_key=WEB', '--version=1.2.3', '--window_token=lc', '--window_type=LC'],
  });
  // `a/..` cancels out and leaves `..b.html`, a plain file name that merely begins with two dots.
  // The check compares the whole first path segment with `..`, so it passes.
  expect(
    resolveWindowEntry(
      'LOCAL',
      { file: 'a/../..b.html', preload: 'own.js' },
      { ...app, isPackaged: false },
      'tft',
    ),
  ).toEqual({
    pageUrl: pathToFileURL(join(app.appFolder, '..b.html')).href,
    bridgeScript: join(app.appFolder, 'own.js'),
    bridgeScope: [pathToFileURL(app.appFolder).href],
    pageArguments: [
      '--window_key=LOCAL',
      '--version=1.2.3',
      '--dev_mode=true',
      '--window_game=tft',
      '--cdn_url=https://cdn.corvantile.example',
      '--game_data_mirror_url=https://game-data.example',
    ],
  });
});

// `../build-other` shares its opening letters with the app folder, so comparing the paths as text
// would let it in.
test.each(['../outside.js', 'a/../../outside.js', '../build-other/x.js', resolve('/etc/x.js')])(
  '%s is refused',
  (path) => {
    expect(() => resolveWindowEntry('KEY', { file: path }, app)).toThrow('outside the app folder');
    // With a route the file is not looked at, so this refusal comes from the preload script alone.
    expect(() => resolveWindowEntry('KEY', { URL: 'lol', preload: path }, app)).toThrow(
      'outside the app folder',
    );
  },
);
