// oxlint-disable no-unused-vars -- SLOT
import type { StartContext } from './start-context';

/** The controllers in their start order; the last one opens the first window. */
export async function runControllers({ registry }: StartContext): Promise<void> {
  // SLOT GameController (awaited), GameEventUploadController

  // SLOT MemoryMonitorController, BackgroundController (awaited)
}
