import { BaseEventBus } from '@corvantile/framework/event-bus';
import { afterEach, expect, test, vi } from 'vitest';
import { TFT_IPC_MESSAGE } from '../events';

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
  vi.resetModules();
  const { defaultGameSetLoaded } = await import('./desktop-default-set');
  await defaultGameSetLoaded;
  return { sets: await import('../types/game-set'), eventBus, errors };
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  ['a set', async () => 'set19', 'set19', 0],
  ['no set', async () => 'SET_19', 'set18', 0],
  ['nothing, for want of the operation', undefined, 'set18', 0],
  ['a failure', () => Promise.reject(new Error('gone')), 'set18', 1],
])('the desktop answers with %s', async (_, answer, expected, errorCount) => {
  const { sets, errors } = await openPage('MAIN', answer);
  expect(sets.DEFAULT_GAME_SET).toBe(expected);
  expect(sets.GameSetsProfile).toEqual(['set18']);
  expect(errors).toHaveBeenCalledTimes(errorCount);
});

test.each([
  ['LC', 'set17'],
  ['OVERLAY', 'set18'],
])('after a change, a window of type %s has %s', async (windowType, expected) => {
  const { sets, eventBus } = await openPage(windowType, async () => 'set19');
  eventBus.dispatchEvent(TFT_IPC_MESSAGE.TFT_CURRENT_DEFAULT_SET_CHANGED, 'set17');
  expect(sets.DEFAULT_GAME_SET).toBe(expected);
});
