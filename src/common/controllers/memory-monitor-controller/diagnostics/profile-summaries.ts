import { round } from '@corvantile/corv-shared/common/utils/math';
import { type Counts, increment, type Ranking, topCounts } from './counts';
import { MB } from './units';

const TOP_ENTRIES = 15;
const MAX_UNPARSED_URL_LENGTH = 100;
const IGNORED_CPU_NODES = new Set(['(root)', '(idle)']);

interface CallFrame {
  functionName: string;
  url: string;
  /** Counted from 0; negative for code without a source. */
  lineNumber: number;
}

export interface HeapProfileNode {
  callFrame: CallFrame;
  selfSize: number;
  children: HeapProfileNode[];
}

export interface CpuProfile {
  nodes: { id: number; callFrame: CallFrame; hitCount?: number; children?: number[] }[];
  /** In microseconds, as is `endTime`. */
  startTime: number;
  endTime: number;
}

export interface ProfileSummary {
  byScript: Ranking;
  byFunction: Ranking;
}

export interface CpuSummary extends ProfileSummary {
  durationMs: number;
}

/** Names a script alike for all users and releases: no local folder, content hash or query. */
export function scriptKey(url: string): string {
  if (!url) return '(native)';
  if (/^(?:[a-z]:[\\/]|file:)/i.test(url)) return url.split(/[\\/]/).at(-1) || url;
  const parsed = URL.parse(url);
  if (!parsed) return url.slice(0, MAX_UNPARSED_URL_LENGTH);
  const origin = parsed.origin === 'null' ? parsed.protocol : parsed.origin;
  return origin + parsed.pathname.replace(/[0-9a-f]{8,}/gi, '*');
}

/** Who holds the sampled heap, in MB. */
export function aggregateSamplingProfile(head: HeapProfileNode): ProfileSummary {
  return summarise(head, {
    childrenOf: (node) => node.children,
    amountOf: (node) => node.selfSize,
    unit: MB,
  });
}

/** Who kept the processor busy, in ms. */
export function aggregateCpuProfile({ nodes, startTime, endTime }: CpuProfile): CpuSummary {
  const durationMs = (endTime - startTime) / 1000;
  const totalHits = nodes.reduce((sum, node) => sum + (node.hitCount ?? 0), 0);
  const msPerHit = totalHits ? durationMs / totalHits : 0;
  const nodesById = new Map(nodes.map((node) => [node.id, node]));
  const summary = summarise(nodes[0], {
    childrenOf: (node) => (node.children ?? []).flatMap((id) => nodesById.get(id) ?? []),
    amountOf: (node) =>
      IGNORED_CPU_NODES.has(node.callFrame.functionName) ? 0 : (node.hitCount ?? 0) * msPerHit,
    unit: 1,
  });
  return { durationMs: Math.round(durationMs), ...summary };
}

interface TreeReading<Node> {
  childrenOf: (node: Node) => Node[];
  amountOf: (node: Node) => number;
  unit: number;
}

function summarise<Node extends { callFrame: CallFrame }>(
  root: Node | undefined,
  { childrenOf, amountOf, unit }: TreeReading<Node>,
): ProfileSummary {
  const byScript: Counts = new Map();
  const byFunction: Counts = new Map();
  // Runaway recursion is one of the troubles that we look for, so a profile can be deeper than our own call stack.
  const stack = root ? [{ node: root, callerUrl: '' }] : [];
  for (let next = stack.pop(); next; next = stack.pop()) {
    const { node, callerUrl } = next;
    // Built-in functions have no script: their cost belongs to whoever called them.
    const url = node.callFrame.url || callerUrl;
    const amount = amountOf(node);
    if (amount) {
      const script = scriptKey(url);
      increment(byScript, script, amount);
      increment(byFunction, functionKey(node.callFrame, script), amount);
    }
    for (const child of childrenOf(node)) stack.push({ node: child, callerUrl: url });
  }
  return { byScript: top(byScript, unit), byFunction: top(byFunction, unit) };
}

function functionKey({ functionName, lineNumber }: CallFrame, script: string): string {
  return `${functionName || '(anonymous)'} ${script}${lineNumber >= 0 ? `:${lineNumber + 1}` : ''}`;
}

function top(totals: Counts, unit: number): Ranking {
  const greatest = Object.entries(topCounts(totals, TOP_ENTRIES));
  return Object.fromEntries(greatest.map(([key, total]) => [key, round(total / unit, 1)]));
}
