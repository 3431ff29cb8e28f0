import type { App } from '@corvantile/platform/runtime/app.types';
import type { System } from '@corvantile/platform/system/system.types';

export const missingBrowserText = ({ name }: Pick<App, 'name'>) =>
  `${name} needs Microsoft Edge, Google Chrome or Chromium to show its windows, and could start none of them.

Install or repair one of them, then start ${name} again.`;

/** The app shows its pages in a browser of the player's, and without one has only the system to speak through. */
export async function tellOfMissingBrowser(app: Pick<App, 'name'>, { native }: System): Promise<void> {
  // Elsewhere than on Windows, the log has to do.
  await native.MessageBoxW(missingBrowserText(app), app.name).catch(() => {});
}
