import type { Registry } from '@corvantile/common/core/registry/registry';

/** One folder of the module. Its `topic.ts` is the only file in it that sees the registry. */
export interface LolTopic {
  /** Adds its services and controllers under their keys, and builds none: other topics may not be there yet. */
  register(registry: Registry): void;
  /** Starts what works without a client, and joins the `ClientFollowers`. The app's start waits for it. */
  start?(registry: Registry): void | Promise<void>;
}
