import type { Registry } from './core/registry/registry';
import type { GameModule } from './game-controllers/game-module';
import type { EnvTable } from './utils/env';

/** What the main start hands to the common bootstrap. */
export interface StartContext {
  /** Holds the platform under `CoreKey` already. */
  readonly registry: Registry;
  readonly envTable: EnvTable;
  /** The built-in games in their start order. An earlier one's windows win. */
  readonly games: readonly GameModule[];
  /** The command lines of the second starts so far. It grows until the start has ended. */
  readonly earlyStarts: readonly string[][];
  /** Ask it after a wait: nobody would end what is made once the quit has begun. */
  readonly quitting: AbortSignal;
}
