import type { PlayedCommands } from '@corvantile/platform/runtime/browser-host/played/played-commands.types';
import type { Desk } from '@corvantile/stand-ins/desk/desk';

/** Plays the person at the desktop: tray, notifications, shortcuts, idle time, dragged windows, displays. */
export type User = <Name extends keyof PlayedCommands>(
  command: Name,
  ...args: Parameters<PlayedCommands[Name]>
) => Promise<ReturnType<PlayedCommands[Name]>>;

export function userAt(desk: Desk): User {
  return (command, ...args) => desk.call(command, ...args);
}

/** As a story's `processEnv`: 1600 × 900 at 100 %, and to its right 1920 × 1080 at 150 %. */
export const TWO_DISPLAYS = { CORVANTILE_SCREENS: '{0,0 1600x900}{1600,0 1920x1080 devicePixelRatio=1.5}' };
