import type { Page } from '@corvantile/platform/runtime/page.types';

/** A page's last known figures. A hung page answers no questions, so its report tells these instead. */
export interface RendererMemorySnapshot {
  collectedAt: number;
  usedJSHeapMB: number;
  domNodes: number;
  privateMB: number | null;
  /** In MB; only known of a page whose heap is being sampled. */
  heapByScript: Record<string, number> | null;
  heapByFunction: Record<string, number> | null;
}

const snapshots = new WeakMap<Page, RendererMemorySnapshot>();

export function setRendererMemorySnapshot(page: Page, snapshot: RendererMemorySnapshot): void {
  snapshots.set(page, snapshot);
}

export function getRendererMemorySnapshot(page: Page): RendererMemorySnapshot | undefined {
  return snapshots.get(page);
}
