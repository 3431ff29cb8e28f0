import type { Registry } from '../core/registry/registry';

/** One folder of a built-in game's module. Its `topic.ts` is the only file in it that sees the registry. */
export interface GameTopic {
  /** Adds its services and controllers under their keys, and builds none: other topics may not be there yet. */
  register(registry: Registry): void;
  /** Starts what works without the game, once all topics are registered. The app's start waits for it. */
  start?(registry: Registry): void | Promise<void>;
}
