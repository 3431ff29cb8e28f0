/*
 * Sends scripts and debugger commands to one page and turns the answers into typed figures, or
 * null. Scripts, commands and process lookups all go through one private wrapper that limits their
 * time and swallows failures; a command also attaches the debugger when needed. A single flag
 * tells whether heap sampling runs, and while it is set the debugger stays attached. Otherwise
 * whoever sent commands has to release the debugger afterwards, which only the CPU capture does
 * for itself. Disposal ends a running wait and makes later calls give null.
 */
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { sleep, withTimeLimit } from '@corvantile/framework/time/waits';
import type { Page } from '@corvantile/platform/runtime/page.types';
import type { Ranking } from './counts';
import { type DetachedDomSummary, type DomNode, groupDetachedTrees } from './detached-dom';
import {
  DOM_HOTSPOTS_SCRIPT,
  RENDERER_STATS_SCRIPT,
  type RendererStats,
  sanitizeTextRecord,
  toRendererStats,
} from './page-scripts';
import { aggregateSamplingProfile, type CpuProfile, type HeapProfileNode } from './profile-summaries';

const RENDERER_CALL_TIMEOUT_MS = 5000;
const CPU_PROFILE_MS = 5000;
/**
 * About one sample for every 512 KB allocated: cheap enough to leave running, but small
 * allocations are seen only by chance.
 */
const SAMPLING_INTERVAL_BYTES = 512 * 1024;
/** Listing the detached trees among more live nodes than these would freeze the page. */
const DETACHED_DOM_MAX_NODES = 300_000;

export interface DomCounters {
  documents: number;
  nodes: number;
  jsEventListeners: number;
}

export interface DebuggerDiagnostics {
  collectedAt: number;
  domCounters: DomCounters | null;
  heapByScript: Ranking | null;
  heapByFunction: Ranking | null;
  detachedDom: DetachedDomSummary | { skipped: string } | null;
}

/** The calls into one page. A page in trouble may fail or never answer; either gives null. */
export class PageProbe implements Disposable {
  readonly #page: Page;
  readonly #clock: Clock;
  readonly #logger: Logger;
  readonly #ended = new AbortController();
  readonly #subscriptions = new DisposableStack();
  #sampling = false;

  constructor(page: Page, clock: Clock, logger: Logger) {
    this.#page = page;
    this.#clock = clock;
    this.#logger = logger;
    // Sampling ends with the debugger session or the process. If the flag stayed set, a later
    // start would return early and the debugger would never be released.
    this.#subscriptions.use(page.debugger.on('detached', () => (this.#sampling = false)));
    this.#subscriptions.use(page.on('process-gone', () => (this.#sampling = false)));
  }

  async getRendererStats(): Promise<RendererStats | null> {
    const answer = await this.#withTimeout(() => this.#page.evaluate(RENDERER_STATS_SCRIPT));
    return toRendererStats(answer, this.#clock.now());
  }

  async getDomHotspots(): Promise<Record<string, string> | null> {
    return sanitizeTextRecord(await this.#withTimeout(() => this.#page.evaluate(DOM_HOTSPOTS_SCRIPT)));
  }

  getDomCounters(): Promise<DomCounters | null> {
    return this.#sendCommand<DomCounters>('Memory.getDOMCounters');
  }

  getProcessId(frameId?: string): Promise<number | null> {
    return this.#withTimeout(() => this.#page.processId(frameId));
  }

  async captureCpuProfile(): Promise<CpuProfile | null> {
    // A command that succeeds answers with an object, even an empty one, so a truthy answer means
    // success and null means failure.
    const isRunning =
      (await this.#sendCommand('Profiler.enable')) && (await this.#sendCommand('Profiler.start'));
    // The wait is outside the time limit for calls. Disposal aborts it, and the stop command that
    // follows then gives null.
    if (isRunning) await sleep(this.#clock, CPU_PROFILE_MS, this.#ended.signal).catch(() => {});
    const answer = isRunning ? await this.#sendCommand<{ profile: CpuProfile }>('Profiler.stop') : null;
    this.releaseDebugger();
    return answer?.profile ?? null;
  }

  /** Only what is allocated from now on is sampled. */
  async startSampling(): Promise<void> {
    if (this.#sampling) return;
    const answer = await this.#sendCommand('HeapProfiler.startSampling', {
      samplingInterval: SAMPLING_INTERVAL_BYTES,
    });
    // A failed start leaves the flag down, so the next call tries again.
    this.#sampling = answer !== null;
  }

  stopSampling(): void {
    if (!this.#sampling) return;
    // The flag must fall first, because releasing does nothing while it is set. Detaching is what
    // ends the sampling; no stop command is sent.
    this.#sampling = false;
    this.releaseDebugger();
  }

  /** The heap and the detached trees only while sampling runs; the trees, which are dear, only once. */
  async collectDebuggerDiagnostics(previous: DebuggerDiagnostics | null): Promise<DebuggerDiagnostics> {
    // Read once, before the first wait: the flag can fall while answers are pending, and heap and
    // detached trees should follow the same decision.
    const withHeap = this.#sampling;
    const domCounters = await this.getDomCounters();
    const sampled = withHeap
      ? await this.#sendCommand<{ profile: { head: HeapProfileNode } }>('HeapProfiler.getSamplingProfile')
      : null;
    const heap = sampled && aggregateSamplingProfile(sampled.profile.head);
    // A skipped listing also counts as a previous result and is not tried again; only null is.
    return {
      collectedAt: this.#clock.now(),
      domCounters,
      heapByScript: heap?.byScript ?? null,
      heapByFunction: heap?.byFunction ?? null,
      detachedDom: previous?.detachedDom ?? (withHeap ? await this.#collectDetachedDom(domCounters) : null),
    };
  }

  /** Detaches the debugger, unless sampling runs: that would end with it. */
  releaseDebugger(): void {
    if (this.#sampling || this.#page.isDestroyed()) return;
    try {
      if (this.#page.debugger.isAttached()) this.#page.debugger.detach();
    } catch (error) {
      this.#logger.error('unable to detach debugger', error);
    }
  }

  [Symbol.dispose](): void {
    // Wakes a CPU capture from its wait and turns away calls that have not begun.
    this.#ended.abort();
    this.#subscriptions.dispose();
    this.stopSampling();
  }

  async #collectDetachedDom(counters: DomCounters | null): Promise<DebuggerDiagnostics['detachedDom']> {
    if (!counters) return null;
    // Exactly 300,000 nodes are still listed; 350,000 give "350000 nodes alive". Without counters
    // the cost is unknown, so nothing is listed.
    if (counters.nodes > DETACHED_DOM_MAX_NODES) return { skipped: `${counters.nodes} nodes alive` };
    if (!(await this.#sendCommand('DOM.enable'))) return null;
    const answer = await this.#sendCommand<{ detachedNodes: { treeNode: DomNode }[] }>(
      'DOM.getDetachedDomNodes',
    );
    // Sent even when the listing failed, so that the DOM domain does not stay enabled in a session
    // that sampling keeps open.
    await this.#sendCommand('DOM.disable');
    return answer && groupDetachedTrees(answer.detachedNodes.map(({ treeNode }) => treeNode));
  }

  #sendCommand<Answer extends object>(method: string, params?: object): Promise<Answer | null> {
    return this.#withTimeout(async () => {
      const session = this.#page.debugger;
      // Attaching shares the five seconds of the command itself.
      if (!session.isAttached()) await session.attach();
      return session.send<Answer>(method, params);
    });
  }

  async #withTimeout<Answer>(call: () => Promise<Answer>): Promise<Answer | null> {
    if (this.#ended.signal.aborted) return null;
    // Timeout, rejection and disposal all look the same to the caller: null.
    return withTimeLimit(this.#clock, RENDERER_CALL_TIMEOUT_MS, call).catch(() => null);
  }
}
