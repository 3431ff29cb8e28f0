import type { App } from '@corvantile/platform/runtime/app.types';
import type { System } from '@corvantile/platform/system/system.types';

/** The app shows its pages in a browser of the player's, and without one has only the system to speak through. */
export async function tellOfMissingBrowser({ name }: Pick<App, 'name'>, { native }: System): Promise<void> {
  const text = `${name} needs Microsoft Edge, Google Chrome or Chromium to show its windows, and could start none of them.

Install or repair one of them, then start ${name} again.`;
  // Elsewhere than on Windows, the log has to do.
  await native.MessageBoxW(text, name).catch(() => {});
}
