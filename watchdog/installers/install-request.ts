/** With this and one of the occasions, the updater installs what it has prepared. */
export const INSTALL_ARG = '--install';

/**
 * Who asks for it. `starting`: an app that loads, before it opens. `failing`: the watchdog of one that has crashed or
 * hung three times in a row. `broken`: the executable of one that can't load.
 */
export const OCCASIONS = ['starting', 'failing', 'broken'] as const;
export type Occasion = (typeof OCCASIONS)[number];

/**
 * An installer starts the app with this, and hands on what it was started with itself. It stays in all that follows by
 * itself, so that the updater knows what the player hasn't asked for.
 */
export const UPDATED_ARG = '--updated';

/** The updater's exit code when an installer is at work: whoever has asked ends, and starts nothing. */
export const INSTALLER_AT_WORK = 3;

export function installArguments(occasion: Occasion, isUnasked = false): string[] {
  return [INSTALL_ARG, occasion, ...(isUnasked ? [UPDATED_ARG] : [])];
}
