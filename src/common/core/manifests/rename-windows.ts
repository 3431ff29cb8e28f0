/*
 * Swaps window keys in a manifest's main window, window table and features, leaving the manifest
 * passed in unchanged. Keys without a new name stay.
 */
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** A copy whose windows have the given new keys, wherever the manifest speaks of them. */
export function renameWindows(manifest: GameManifest, newKeys: ReadonlyMap<unknown, string>): GameManifest {
  const { mainWindow, windows, features } = manifest;
  const renamed: GameManifest = {
    ...manifest,
    mainWindow: newKeys.get(mainWindow) ?? mainWindow,
    windows: Object.fromEntries(
      Object.entries(windows).map(([key, entry]) => [newKeys.get(key) ?? key, entry]),
    ),
  };
  if (!features) return renamed;
  const withNewKeys = Object.entries(features).map(([name, feature]) => {
    // A null feature, or one without a window, finds no new key and is passed on as it is.
    const windowKey = newKeys.get(feature?.windowKey);
    return [name, windowKey ? { ...feature, windowKey } : feature];
  });
  return { ...renamed, features: Object.fromEntries(withNewKeys) };
}
