/*
 * Checks the platform service and its helper functions against scripted platform objects. The
 * helpers take only the part of the desktop they use, so a test can pass an object with a single
 * function.
 */
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { openFolderPicker, openUrlInDefaultBrowser, setGameEventsRequiredFeatures } from './misc.utils';
import { PlatformServiceImpl } from './platform-service.impl';

test("the service knows the runtime's folders, logs the packages and fills in the privacy window", async () => {
  const runtime = new ScriptedRuntime();
  const overlay = new ScriptedOverlayPlatform(runtime);
  // Replaced by a stub that resolves, so the test sees the merged options without opening a
  // window.
  const open = vi.spyOn(overlay, 'openAdPrivacySettingsWindow').mockResolvedValue();
  // Disposed of at the end of the test, which also ends its package subscriptions.
  using service = new PlatformServiceImpl(runtime, overlay);

  // The second name exists on every plain object by inheritance, yet it is no folder and must give
  // null.
  expect([service.getPath('crashDumps'), service.getPath('constructor')]).toEqual([
    runtime.app.paths.crashDumps,
    null,
  ]);
  overlay.packages.emit('ready', 'gep', '1.2');
  expect(loggedText()).toContain('overwolf package is ready: gep 1.2');
  await service.openAdPrivacySettingsWindow({ height: 800 });
  expect(open).toHaveBeenCalledWith({ backgroundColor: '#151136', height: 800 });
});

// The drive letter parses as a scheme, and the last row has no scheme at all.
test.each([
  'file:///C:/Windows/calc.exe',
  'C:\\Windows\\calc.exe',
  'ms-msdt:/id',
  'javascript:1',
  'example.com',
])('%s is not opened', async (url) => {
  const { desktop } = new ScriptedRuntime();
  await expect(openUrlInDefaultBrowser(desktop, url)).rejects.toThrow('only http and https');
  expect(desktop.openedUrls).toEqual([]);
});

// The empty list is a cancelled dialog, and the last row an error without a message.
test.each([
  [async () => ['D:\\a', 'D:\\b'], { success: true, path: 'D:\\a' }],
  [async () => [], { success: false }],
  [async () => 'unsupported' as const, { success: false, error: 'This system has no folder dialog' }],
  [() => Promise.reject(new Error('busy')), { success: false, error: 'busy' }],
  [() => Promise.reject(new Error()), { success: false, error: 'Unknown error' }],
])('the folder dialog answers %#', async (chooseFolder, result) => {
  // Strict, because toEqual would accept an error key holding undefined, and a cancelled dialog
  // must have no such key.
  expect(await openFolderPicker({ chooseFolder })).toStrictEqual(result);
});

test('features cannot be asked of a provider that is not there', async () => {
  expect(await setGameEventsRequiredFeatures({ gep: undefined }, 1, ['kill'])).toEqual({
    success: false,
    error: 'GEP API not available',
  });
});
