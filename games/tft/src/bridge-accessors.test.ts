/*
 * Checks which snapshot a page can read in an overlay window and in a web window. Each test loads
 * the accessors afresh against a fake bridge that answers with the window's type, so the result
 * shows where it came from.
 */
import { afterEach, expect, it, vi } from 'vitest';

vi.mock('@corvantile/corv-shared/common/utils/run-context', () => ({
  isNode: false,
  readProcessEnv: () => undefined,
}));

afterEach(() => vi.unstubAllGlobals());

/** The accessors as a new page of that type loads them. */
async function accessorsIn(windowType: string) {
  // The snapshots live in module variables, so without this the second test would still find the
  // overlay's one loaded.
  vi.resetModules();
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('__WINDOW_TYPE__', windowType);
  vi.stubGlobal('__DESKTOP__BRIDGE__', {
    getGameBridge: () => ({ getDefaultSerializableState: async () => ({ windowType }) }),
  });
  // Imported after the reset, so that the flag is set on the same config instance that the
  // accessors then import.
  const { setConfigPartially } = await import('@corvantile/corv-shared/common/utils/config/config');
  setConfigPartially({ IS_ELECTRON_DESKTOP: true });
  return import('./bridge-accessors');
}

it("gives shared code the overlay's snapshot, and keeps that from passing for a web page's", async () => {
  const page = await accessorsIn('OVERLAY');
  expect(page.getTftCommonBridgeElectronDefaultSerializableState).toThrow(
    'Common default state is not available',
  );
  await expect(page.initTftWebBridgeElectron()).rejects.toThrow('overlay context');
  await page.initDesktopTftOverlayBridgeElectron();
  expect(page.getTftCommonBridgeElectronDefaultSerializableState()).toEqual({ windowType: 'OVERLAY' });
  expect(page.getTftWebBridgeElectronDefaultSerializableState).toThrow(
    'Bridge default state is not available.',
  );
});

it("gives shared code a web page's snapshot", async () => {
  const page = await accessorsIn('LC');
  await page.initTftWebBridgeElectron();
  expect(page.getTftCommonBridgeElectronDefaultSerializableState()).toEqual({ windowType: 'LC' });
});
