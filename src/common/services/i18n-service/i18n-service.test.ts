/*
 * Runs the service on real files in a temporary folder and checks what it returns, announces and
 * logs. Each test calls setUp for a service, an event list and a folder of its own. Its `ship`
 * writes a table to the place where the service looks for it.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { startedSettings } from '../app-settings-service/app-settings-service.fixture';
import { I18nServiceImpl } from './i18n-service.impl';

async function setUp() {
  const runtime = new ScriptedRuntime(tempFolder());
  const bed = testBed();
  const events: string[] = [];
  for (const type of [CommonEventBusKeys.LANGUAGE_CHANGED, CommonEventBusKeys.TRANSLATIONS_LOADED]) {
    // Kept as text such as 'LANGUAGE_CHANGED de_de', so one comparison covers kind, language,
    // order and number of the events.
    bed.own(bed.bus.addEventListener(type, (lang) => events.push(`${type} ${lang}`)));
  }
  // The path is spelled out here, so a changed folder or file name in the service makes these
  // tests fail.
  const ship = (lang: string, game: string, content: string) => {
    const file = join(
      runtime.app.appFolder,
      'common/windows/corv-web-root/lang-ng',
      lang,
      `${game}.latest.json`,
    );
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, content);
  };
  return { i18n: new I18nServiceImpl(bed.bus, await startedSettings(bed, runtime), runtime), events, ship };
}

test('the language is stored and announced', async () => {
  const { i18n, events } = await setUp();
  expect(i18n.getCurrentLang()).toBe('en_us');
  i18n.setCurrentLang('de_de');
  expect(i18n.getCurrentLang()).toBe('de_de');
  expect(events).toEqual(['LANGUAGE_CHANGED de_de']);
});

test('a table is read once; a failed read is tried again', async () => {
  const { i18n, events, ship } = await setUp();
  // Cut off in the middle of a string, so the file exists but cannot be parsed.
  ship('de_de', 'lol', '{"Gold');
  expect(await i18n.loadTranslationsForGame('de_de', 'lol')).toEqual({});
  expect(i18n.getTranslationsMap()).toEqual({});
  expect(loggedText()).toContain('unable to load translations de_de lol');

  // Starts with a byte order mark, which JSON.parse would reject if the decoder left it in.
  ship('de_de', 'lol', '\ufeff{"Win":"Sieg"}');
  await i18n.loadTranslationsForGame('de_de', 'lol');
  // The file now differs from the table in memory, so 'Sieg' below proves that it was not read
  // again.
  ship('de_de', 'lol', '{"Win":"changed"}');
  expect(await i18n.loadTranslationsForGame('de_de', 'lol')).toEqual({ Win: 'Sieg' });
  expect(i18n.getTranslationsMap()).toEqual({ de_de: { lol: { Win: 'Sieg' } } });
  // Three loads, one event: neither the failed one nor the one from memory announces anything.
  expect(events).toEqual(['TRANSLATIONS_LOADED de_de']);
});

test('a missing file is an error, except for the default language', async () => {
  const { i18n } = await setUp();
  // Both languages give an empty table; only the log tells them apart.
  for (const lang of ['en_us', 'de_de']) expect(await i18n.loadTranslationsForGame(lang, 'lol')).toEqual({});
  expect(loggedText().match(/unable to load translations \w+/g)).toEqual([
    'unable to load translations de_de',
  ]);
});

test.each([
  ['..', 'x'],
  ['en_us', '../x'],
  ['en_us', '..\\x'],
  ['', 'x'],
])('"%s" and "%s" lead to no file', async (lang, game) => {
  const { i18n, ship } = await setUp();
  // Puts a file exactly where the names lead: '..' and 'x' end up beside lang-ng. Without it, the
  // missing file alone would give the empty table, and the test would prove nothing.
  ship(lang, game, '{"private":"text"}');
  expect(await i18n.loadTranslationsForGame(lang, game)).toEqual({});
});
