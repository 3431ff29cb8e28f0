/*
 * Registers handlers for played commands under their names, and turns a missing value into an
 * error.
 */
import type { Control } from '../../../control/control.types';
import type { PlayedCommands } from './played-commands.types';

/**
 * A host may handle only some commands, and may answer with a promise where the command's type is
 * synchronous.
 */
type Handlers = {
  [Name in keyof PlayedCommands]?: (
    ...args: Parameters<PlayedCommands[Name]>
  ) => ReturnType<PlayedCommands[Name]> | Promise<ReturnType<PlayedCommands[Name]>>;
};

/** The handlers stay for the life of the process, as the runtime does. */
export function handlePlayed(control: Control, handlers: Handlers): void {
  for (const [command, handler] of Object.entries(handlers))
    control.handle(command, handler as () => unknown);
}

/**
 * Only undefined throws; null passes through.
 */
export function existing<T>(value: T | undefined, what: string): T {
  if (value === undefined) throw new Error(`there is no ${what}`);
  return value;
}
