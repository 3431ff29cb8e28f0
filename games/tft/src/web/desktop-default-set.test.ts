/*
 * Checks how a web window takes over the desktop's default set on loading and follows later
 * changes. The module under test acts as soon as it is imported, so `openPage` sets up the globals
 * and a fake bridge first and then imports everything afresh. The tests read the set from that
 * fresh copy of the modules.
 */
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { afterEach, expect, test, vi } from 'vitest';
import { TFT_IPC_MESSAGE } from '../events';
import { DEFAULT_GAME_SET } from '../types/game-set';

vi.mock('@corvantile/corv-shared/common/utils/run-context', () => ({
  isNode: false,
  readProcessEnv: () => undefined,
}));

/** Loads the modules anew, as a page of that window would. */
async function openPage(windowType: string, getTftCurrentDefaultSet?: () => Promise<unknown>) {
  const eventBus = new BaseEventBus();
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('__BUILD_ENV__', { VITE_IS_ELECTRON_DESKTOP: 'true' });
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('__WINDOW_TYPE__', windowType);
  vi.stubGlobal('__DESKTOP__BRIDGE__', { getGameBridge: () => ({ eventBus, getTftCurrentDefaultSet }) });
  // Without this, a second page would get the cached module, whose load has already run with the
  // earlier bridge.
  vi.resetModules();
  const { defaultGameSetLoaded } = await import('./desktop-default-set');
  await defaultGameSetLoaded;
  // Returns the module object and not the value, so that `DEFAULT_GAME_SET` read later shows
  // changes made since.
  return { sets: await import('../types/game-set'), eventBus, errors };
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  ['a set', async () => 'set1', 'set1', 0],
  ['no set', async () => 'SET_1', DEFAULT_GAME_SET, 0],
  ['nothing, for want of the operation', undefined, DEFAULT_GAME_SET, 0],
  ['a failure', () => Promise.reject(new Error('gone')), DEFAULT_GAME_SET, 1],
])('the desktop answers with %s', async (_, answer, expected, errorCount) => {
  const { sets, errors } = await openPage('MAIN', answer);
  // `DEFAULT_GAME_SET` in the table comes from the copy this test file imported itself, which the
  // pages do not change.
  expect(sets.DEFAULT_GAME_SET).toBe(expected);
  expect(sets.GameSetsProfile).toEqual([DEFAULT_GAME_SET]);
  expect(errors).toHaveBeenCalledTimes(errorCount);
});

test.each([
  ['LC', 'set2'],
  ['OVERLAY', DEFAULT_GAME_SET],
])('after a change, a window of type %s has %s', async (windowType, expected) => {
  const { sets, eventBus } = await openPage(windowType, async () => 'set1');
  // The overlay ignores both the answer "set1" and this event, and so keeps the default.
  eventBus.dispatchEvent(TFT_IPC_MESSAGE.TFT_CURRENT_DEFAULT_SET_CHANGED, 'set2');
  expect(sets.DEFAULT_GAME_SET).toBe(expected);
});
