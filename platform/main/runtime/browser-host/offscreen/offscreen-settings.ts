import type { BrowserSettings } from '../browser/browser';
import { DEFAULT_SCREENS } from '../browser/launch-arguments';

/** How the second, headless browser starts. It has a profile of its own beside that of the first. */
export function offscreenSettings(first: BrowserSettings): BrowserSettings {
  return {
    ...first,
    profileFolder: `${first.profileFolder}-Offscreen`,
    headlessScreens: DEFAULT_SCREENS,
    // Every frame would have to be read back from the graphics card, which belongs to the game.
    hardwareAcceleration: false,
    isOffscreen: true,
  };
}
