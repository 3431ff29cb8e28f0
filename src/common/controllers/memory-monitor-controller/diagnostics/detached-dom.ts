/*
 * Condenses detached DOM trees into a short table for a report. Each tree is measured by
 * `countNodes` and labelled by `describeDetachedRoot`; trees with the same label share an entry.
 * The overall totals cover every tree, also those whose entry is cut from the table.
 */
import { withoutNumbers } from './counts';
import { MAX_TEXT_LENGTH } from './page-scripts';

const MAX_DETACHED_ROOTS = 15;
const MAX_ATTRIBUTE_LENGTH = 30;

/** A node as the debugging protocol describes it. */
export interface DomNode {
  nodeName: string;
  localName?: string;
  /** Name, value, name, value … */
  attributes?: string[];
  children?: DomNode[];
  childNodeCount?: number;
}

interface TreeTotals {
  trees: number;
  nodes: number;
}

export interface DetachedDomSummary extends TreeTotals {
  byRoot: Record<string, TreeTotals>;
}

/** Sums up the trees that left the document and are still held, by what their roots look like. */
export function groupDetachedTrees(trees: DomNode[]): DetachedDomSummary {
  const byRoot = new Map<string, TreeTotals>();
  let nodes = 0;
  for (const tree of trees) {
    const size = countNodes(tree);
    const root = describeDetachedRoot(tree);
    const totals = byRoot.get(root) ?? { trees: 0, nodes: 0 };
    byRoot.set(root, { trees: totals.trees + 1, nodes: totals.nodes + size });
    nodes += size;
  }
  // Sorting is stable, so entries of equal size stay in the order in which they were first met.
  const largest = [...byRoot].toSorted(([, a], [, b]) => b.nodes - a.nodes).slice(0, MAX_DETACHED_ROOTS);
  return { trees: trees.length, nodes, byRoot: Object.fromEntries(largest) };
}

function describeDetachedRoot(node: DomNode): string {
  const id = attributeOf(node, 'id');
  // Two classes are enough to recognise a root; more would split like trees into many entries.
  const classes = attributeOf(node, 'class').split(/\s+/).filter(Boolean).slice(0, 2);
  const testId = attributeOf(node, 'data-testid');
  const parts = [
    node.localName || node.nodeName.toLowerCase(),
    id && `#${withoutNumbers(id, MAX_ATTRIBUTE_LENGTH)}`,
    ...classes.map((name) => `.${name}`),
    testId && `[data-testid=${withoutNumbers(testId, MAX_ATTRIBUTE_LENGTH)}]`,
  ];
  return parts.join('').slice(0, MAX_TEXT_LENGTH);
}

function attributeOf({ attributes = [] }: DomNode, name: string): string {
  // Names stand at even positions only, so a value that equals the name is passed over.
  const index = attributes.findIndex((entry, at) => at % 2 === 0 && entry === name);
  return index < 0 ? '' : (attributes[index + 1] ?? '');
}

function countNodes(root: DomNode): number {
  let count = 0;
  // A stack of its own instead of recursion, so a deep tree cannot overflow the call stack.
  const stack = [root];
  for (let node = stack.pop(); node; node = stack.pop()) {
    // The number of children counts only where the children themselves are not listed; otherwise
    // they would be counted twice.
    count += 1 + (node.children ? 0 : (node.childNodeCount ?? 0));
    for (const child of node.children ?? []) stack.push(child);
  }
  return count;
}
