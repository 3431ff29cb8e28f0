/*
 * Runs the real page start against a fake bridge and checks what ends up in the document: the
 * language of the texts, the lang attribute and the empty page after a failure. The remaining
 * tests cover the icon check and the error reports on their own. They share one document and one
 * current language, so start resets what it can for each test.
 */
import { setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TranslationsMap } from '@corvantile/corv-shared/common/i18n/translations';
import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import type { ReportEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/event';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { captureException } from '@sentry/browser';
import { act } from '@testing-library/react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { reportRefusedIcons } from '../images/icon-access';
import { desktopPage } from '../kit.fixture';
import { initRendererErrorReporting, normalizeReportUrl } from './error-reporting';
import { startOverlayPage } from './start-overlay-page';

// The error client wraps both for good.
beforeEach(() => {
  // Stubbing a timer with itself makes vi remember the unwrapped function. The unstubbing in
  // desktopPage's cleanup then puts that one back, whatever has replaced it meanwhile.
  vi.stubGlobal('setTimeout', setTimeout);
  vi.stubGlobal('setInterval', setInterval);
});

/**
 * Looks its text up while it is drawn, so a new language shows only if the page draws it again.
 */
const Title = () => t('Standings');

/**
 * Starts a page in the language that getCurrentLang gives and returns the text drawn. A rejected
 * getCurrentLang stands for a bridge that can't deliver translations.
 */
async function start(getCurrentLang: () => Promise<string>): Promise<string> {
  desktopPage();
  vi.stubGlobal('fetch', async () => new Response());
  // Makes initRendererErrorReporting return at once, so the error client stays out of these tests.
  vi.stubGlobal('__DEVELOPMENT_MODE__', true);
  // The current language outlives a test, so it is set back for the next one.
  onTestFinished(() => setLang('en_us'));
  document.body.innerHTML = '<div id="root"></div>';
  const translations: TranslationsMap = { de_de: { lol: { Standings: 'Rangliste' } } };
  const i18nService = {
    getCurrentLang,
    // Only German has texts here. Another language gets an empty object, which is how the page
    // recognises that it is untranslated.
    loadTranslationsForGame: async (lang: string, game: string) => translations[lang]?.[game] ?? {},
    getTranslationsMap: async () => translations,
  };
  const connect = async () => ({ i18nService });
  // Rendering is scheduled, not immediate. act waits until React has drawn, so the text read below
  // is the finished page.
  await act(() =>
    startOverlayPage({ game: 'lol', connect, getSharedConfig: async () => ({}), app: <Title /> }),
  );
  return document.body.textContent;
}

test("the first drawing is in the user's language", async () => {
  expect(await start(async () => 'de_de')).toBe('Rangliste');
  expect(document.documentElement.lang).toBe('de-DE');
});

// The test before this one leaves de-DE on the shared document, so en-US shows that the attribute
// is written for an untranslated language too.
test("without texts in the user's language the page is English, for the browser too", async () => {
  expect(await start(async () => 'tr_tr')).toBe('Standings');
  expect(document.documentElement.lang).toBe('en-US');
});

// The page asks the service again after the event instead of reading the event's payload, so lang
// has to change before the dispatch. Going back to German checks that a language can be loaded a
// second time.
test('a language that the user chooses in mid-match shows at once', async () => {
  let lang = 'de_de';
  await start(async () => lang);
  const choose = async (chosen: string) => {
    lang = chosen;
    const { eventBus } = getDesktopBridgeElectron();
    await act(async () => eventBus.dispatchEvent(CommonEventBusKeys.LANGUAGE_CHANGED, lang));
    return document.body.textContent;
  };
  expect(await choose('en_us')).toBe('Standings');
  expect(await choose('de_de')).toBe('Rangliste');
});

// A complaint is due only when the CDN answers a plain request and fails the one in cors mode. If
// both fail, the network may simply be down, and nothing is logged.
test.each([
  ['is silent', () => Promise.reject(new Error('offline')), 0],
  ['allows it', async () => new Response(), 0],
  [
    'refuses its icons',
    (_: string, { mode }: RequestInit) =>
      mode === 'cors' ? Promise.reject(new Error('refused')) : Promise.resolve(new Response()),
    1,
  ],
] as const)('a CDN that %s', async (_, answer, complaints) => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('fetch', answer);
  await reportRefusedIcons();
  expect(error).toHaveBeenCalledTimes(complaints);
});

// The rejection happens inside the try block of startOverlayPage, so the start still resolves. The
// root is created after the translations are loaded, hence the empty text.
test('without its translations the page says so and stays empty', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await start(() => Promise.reject(new Error('gone')))).toBe('');
  expect(error).toHaveBeenCalledWith('unable to load translations', expect.any(Error));
});

// 'Failed to fetch' is dropped as network noise. 'broken 2' counts as a repeat of 'broken 1',
// since stack and text are the same but for the number. 'last' comes after both, so its arrival
// shows that they were dropped and are not just late.
test('errors cross the bridge filtered and tagged', async () => {
  desktopPage();
  const reports: ReportEvent[] = [];
  vi.stubGlobal('__SEND_ERROR_REPORT__', (event: ReportEvent) => reports.push(event));
  vi.stubGlobal('__WINDOW_KEY__', 'overlay');
  initRendererErrorReporting();
  for (const message of ['Failed to fetch', 'broken 1', 'broken 2', 'last']) {
    // The same made-up stack for each error; its file address is what allowUrls is compared with.
    captureException(
      Object.assign(new Error(message), { stack: `Error\n    at draw (file:///app/page.js:1:1)` }),
    );
  }
  await expect
    .poll(() => reports.map((report) => report.exception?.values?.[0]?.value))
    .toEqual(['broken 1', 'last']);
  // No window_type tag, because the test sets only the window's key.
  expect(reports[0]?.tags).toEqual({ renderer_version: 'renderer@N/A', window_key: 'overlay' });
});

// Four or more digits standing alone become :id, so 123456 is masked, while 42 is too short and
// season2024 has no word boundary before its digits. The UUID is replaced first, or its leading
// 01234567 would turn into :id. An address that isn't http keeps its scheme and is masked as a
// whole.
test.each([
  ['https://a.example:8443/match/123456/42/season2024?a#b', 'https://a.example:8443/match/:id/42/season2024'],
  ['file:///C:/x-12345/01234567-89ab-cdef-0123-456789abcdef?a', 'file:///C:/x-:id/:uuid'],
])('%s is reported as %s', (url, masked) => {
  expect(normalizeReportUrl(url)).toBe(masked);
});
