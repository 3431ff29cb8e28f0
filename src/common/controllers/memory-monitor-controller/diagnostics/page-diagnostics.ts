import type { ProcessMetric } from '@corvantile/platform/runtime/app.types';
import type { Frame } from '@corvantile/platform/runtime/page.types';
import { type Counts, increment, removedCounts, totalOf } from './counts';
import { frameKey, siteOf } from './frame-keys';
import type { DebuggerDiagnostics } from './page-probe';
import type { RendererStats } from './page-scripts';
import { bytesToMB, kbToMB } from './units';

/** Where the memory of a heavy page lies: in its own process, or in those of its frames. */
export interface PageDiagnostics {
  collectedAt: number;
  memory: {
    usedJSHeapMB: number;
    jsHeapLimitMB: number;
    privateMB: number | null;
    workingSetMB: number | null;
    freeSystemMB: number;
    domNodesInDocument: number;
  };
  /** By frame key, with " [oop]" for frames in another process than the page's. */
  framesLive: Counts;
  /** The main frame included. */
  framesInProcess: number;
  /** Frames that were made in the page's process and are gone: the ones that it can leak. */
  framesRemoved: Counts;
  /** Private memory of each other process, by the sites that it hosts. */
  outOfProcessFramesMB: Counts;
  debugger: DebuggerDiagnostics | null;
}

export interface PageReadings {
  now: number;
  stats: RendererStats;
  /** The main frame first. */
  frames: (Frame & { pid: number | null })[];
  metrics: ProcessMetric[];
  freeSystemKB: number;
  framesCreatedInProcess: Counts;
}

export function privateMBOf(metric: ProcessMetric | undefined): number | null {
  return metric?.privateKB ? kbToMB(metric.privateKB) : null;
}

export function collectDiagnostics(
  readings: PageReadings,
  debuggerDiagnostics: DebuggerDiagnostics | null,
): PageDiagnostics {
  const { stats, frames, metrics } = readings;
  const pagePid = frames[0]?.pid;
  const metric = metrics.find(({ pid }) => pid === pagePid);
  const framesLive: Counts = new Map();
  const ownSubframes: Counts = new Map();
  for (const { url, name, pid, parentId } of frames) {
    const key = frameKey(url, name);
    increment(framesLive, pid === pagePid ? key : `${key} [oop]`);
    if (pid === pagePid && parentId !== null) increment(ownSubframes, key);
  }
  return {
    collectedAt: readings.now,
    memory: {
      usedJSHeapMB: bytesToMB(stats.usedJSHeapSize),
      jsHeapLimitMB: bytesToMB(stats.jsHeapSizeLimit),
      privateMB: privateMBOf(metric),
      workingSetMB: metric ? kbToMB(metric.workingSetKB) : null,
      freeSystemMB: kbToMB(readings.freeSystemKB),
      domNodesInDocument: stats.domNodes,
    },
    framesLive,
    framesInProcess: totalOf(ownSubframes) + 1,
    framesRemoved: removedCounts(readings.framesCreatedInProcess, ownSubframes),
    outOfProcessFramesMB: weighOtherProcesses(readings),
    debugger: debuggerDiagnostics,
  };
}

function weighOtherProcesses({ frames, metrics }: PageReadings): Counts {
  const framesById = new Map(frames.map((frame) => [frame.id, frame]));
  const framesByPid = Map.groupBy(frames, ({ pid }) => pid);
  const weights: Counts = new Map();
  for (const [pid, hosted] of framesByPid) {
    const privateMB = privateMBOf(metrics.find((metric) => metric.pid === pid));
    if (pid === frames[0]?.pid || privateMB === null) continue;
    const sites = new Set(hosted.map((frame) => siteOf(frame, framesById)));
    increment(weights, [...sites].sort().join(' + '), privateMB);
  }
  return weights;
}
