// What shared code does with the globals of a page.

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { detectIsMobileDevice } from '../../web/device';
import { findByPath } from '../../web/find-by-path';
import { setConfig, setConfigPartially } from './config/config';
import { DEFAULT_CONFIG } from './config/defaults';
import { getDesktopBridge, getDesktopBridgeElectron } from './desktop-bridge';
import { createScriptIfNotExists } from './dom';
import { getBoolEnv, getIntEnv } from './environment';
import { Logger } from './logger';
import { isOverlayWindowElectron } from './overlay';

// Vitest hoists this call above the imports, so the modules under test already load with `isNode`
// false and no process environment to read.
vi.mock('./run-context', () => ({ isNode: false, readProcessEnv: () => undefined }));

/**
 * Each call replaces the whole `window`, so globals from an earlier call in the same test do not
 * carry over.
 */
const inPage = (globals: object) => vi.stubGlobal('window', globals);

beforeEach(() => {
  // Besides keeping the output quiet, these spies are what the logging tests below inspect.
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'debug').mockReturnValue();
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  // The configuration and the logger's switches are module state, which neither restore call above
  // reaches. Without these resets one test's settings would leak into the next.
  setConfig(DEFAULT_CONFIG);
  Logger.init(true, true, 'text');
});

test('the configuration decides whose bridge a page has', () => {
  const bridge = {};
  expect(getDesktopBridge).toThrow('ow desktop bridge outside the desktop app');
  inPage({ __DESKTOP__BRIDGE__: bridge, __WINDOW_TYPE__: 'OVERLAY' });
  expect(getDesktopBridge()).toBe(bridge);
  // The bridge global is already present here, so its presence alone is not enough: the Electron
  // getter throws until the configuration names that platform.
  expect(getDesktopBridgeElectron).toThrow('ow-electron desktop bridge outside the electron desktop app');
  setConfigPartially({ IS_ELECTRON_DESKTOP: true });
  // A second partial change must keep the flag set by the first, or the Electron getter below
  // would throw again.
  setConfigPartially({ APP_ORIGIN: 'https://other.example' });
  expect(getDesktopBridgeElectron()).toBe(bridge);
  expect(isOverlayWindowElectron()).toBe(true);
});

test("an empty entry of a page's environment is absent", () => {
  // The fallbacks differ from what a wrong reading would give: 1 would show that the port was
  // lost, and false that the empty text was read as a value.
  inPage({ __APP_ENV__: { PORT: 8000, EMPTY: '' } });
  expect([getIntEnv('PORT', 1), getBoolEnv('EMPTY', true)]).toEqual([8000, true]);
});

test('a desktop window is never a mobile device', () => {
  inPage({ navigator: { userAgent: 'Mozilla (ANDROID)' } });
  expect(detectIsMobileDevice()).toBe(true);
  setConfigPartially({ IS_DESKTOP: true });
  expect(detectIsMobileDevice()).toBe(false);
});

test('a page starts with the translations that it carries', async () => {
  inPage({ __APP_I18N__: { translationsMap: { de_de: { lol: { Win: 'Sieg' } } } } });
  // Imported here and not at the top, because a static import would run the module before `inPage`
  // has set the translations.
  const { getTranslation } = await import('../i18n/translations');
  expect(getTranslation('de_de', 'Win')).toBe('Sieg');
});

test("an entry that can be neither written nor handed to the window's log harms nobody", () => {
  const circle: unknown[] = [];
  circle.push(circle);
  // Serializing the circular array throws, so the window's log fails on each call, whatever
  // message it is given.
  const error = vi.fn(() => JSON.stringify(circle));
  inPage({ __LOGGER__: { error } });
  Logger.init(true, false, 'json');
  // With debug mode off the entry is dropped before it reaches the console or the window's log.
  Logger.debug('unheard');
  new Logger().error('lost', circle);
  expect(console.debug).not.toHaveBeenCalled();
  expect(console.error).toHaveBeenCalledWith(
    '{"severity":"error","message":"Unable to stringify error message"}',
  );
  // The first call fails, so the logger tries once more with a fixed text. That failure is
  // swallowed too, and the caller never sees an exception.
  expect(error.mock.calls).toEqual([['lost', circle], ['unable serialize error message']]);
});

test('only a gap on the way of a key path is logged', () => {
  const record = { a: { b: 0 } };
  // The 0 at `a.b` is returned as found, not replaced by the default. A missing last key gives the
  // default silently.
  expect([findByPath(record, ['a', 'b'], 1), findByPath(record, 'x', 1)]).toEqual([0, 1]);
  expect(console.error).not.toHaveBeenCalled();
  // Here `x` is already missing while `y` is still to be looked up, and that gap is what gets
  // logged.
  expect(findByPath(record, ['x', 'y'], 1)).toBe(1);
  expect(console.error).toHaveBeenCalledWith(
    'error: ',
    'Unable to get object prop by path - obj: ',
    record,
    ' path: x,y',
  );
});

/**
 * Extends the real `EventTarget`, so that load listeners register and fire as they would on an
 * element.
 */
class Script extends EventTarget {
  readonly #attributes = new Map<string, string>();
  setAttribute = (name: string, value: string) => this.#attributes.set(name, value);
  getAttribute = (name: string) => this.#attributes.get(name);
}

test('a script is added once, and each caller hears of its load once, never inside the call', async () => {
  const added: Script[] = [];
  const body = { append: (script: Script) => added.push(script) };
  // `getElementById` ignores the id: it finds nothing until the first script is appended, and that
  // script from then on.
  inPage({ document: { body, createElement: () => new Script(), getElementById: () => added[0] } });
  const heard: string[] = [];
  const ask = (caller: string) =>
    createScriptIfNotExists('ads', { src: '/ads.js', onLoad: () => heard.push(caller) });

  ask('first');
  ask('early');
  added[0]?.dispatchEvent(new Event('load'));
  // This caller asks after the load event has fired, so it cannot rely on that event. Its callback
  // is still missing from the list right after the call.
  ask('late');
  expect(heard).toEqual(['first', 'early']);
  // One microtask turn is enough for the late callback to run.
  await Promise.resolve();
  // A repeated load event must not call anyone a second time.
  added[0]?.dispatchEvent(new Event('load'));
  expect(heard).toEqual(['first', 'early', 'late']);
  expect(added).toHaveLength(1);
});
