/*
 * Wraps desktop and game-event calls so that callers get plain results. Opening an address rejects
 * on a bad one, while the folder dialog and the feature request turn what is thrown into a result
 * with an error text. The folder choice for a setting builds on the dialog and reduces its result
 * to a path or null.
 */
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { isWebAddress } from '@corvantile/framework/text/origins';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';

export async function openUrlInDefaultBrowser(
  desktop: Pick<Desktop, 'openExternal'>,
  url: string,
  isAsked?: boolean,
): Promise<void> {
  if (!isWebAddress(url)) throw new Error('only http and https addresses can be opened');
  await desktop.openExternal(url, isAsked);
}

/** Without `error` when the user cancelled. */
export type FolderChoice = { success: true; path: string } | { success: false; error?: string };

export async function openFolderPicker(
  desktop: Pick<Desktop, 'chooseFolder'>,
  initialPath?: string,
): Promise<FolderChoice> {
  try {
    const chosen = await desktop.chooseFolder({ initialPath });
    // This must come before the index below: the first element of the string would be the letter
    // u, taken for a path.
    if (chosen === 'unsupported') return { success: false, error: 'This system has no folder dialog' };
    // An empty list means a cancelled dialog and gives no error. Of several folders the first
    // counts.
    return chosen[0] ? { success: true, path: chosen[0] } : { success: false };
  } catch (error) {
    return failure(error);
  }
}

// @unused
export async function setGameEventsRequiredFeatures(
  { gep }: Pick<OverlayPlatform, 'gep'>,
  gameId: number,
  features: string[],
): Promise<{ success: true; supportedFeatures: string[] } | { success: false; error: string }> {
  if (!gep) return { success: false, error: 'GEP API not available' };
  try {
    await gep.setRequiredFeatures(gameId, features);
    return { success: true, supportedFeatures: features };
  } catch (error) {
    return failure(error);
  }
}

function failure(error: unknown): { success: false; error: string } {
  // An Error with an empty message falls through to the fixed text, as does a thrown value that is
  // no Error.
  return { success: false, error: (error instanceof Error && error.message) || 'Unknown error' };
}

/** Starts at the folder that the setting holds, and stores the choice. A cancelled dialog gives null. */
export async function chooseFolderForSetting(
  desktop: Pick<Desktop, 'chooseFolder'>,
  settings: Pick<SettingsAccess, 'get' | 'set'>,
  key: string,
): Promise<string | null> {
  const choice = await openFolderPicker(desktop, (settings.get(key) as string | null) ?? '');
  if (!choice.success) return null;
  // Reached only with a chosen folder, so a cancelled or failed dialog leaves the old setting as
  // it was.
  settings.set(key, choice.path);
  return choice.path;
}
