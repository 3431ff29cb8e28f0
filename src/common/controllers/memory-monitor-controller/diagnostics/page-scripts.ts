import { isRecord } from '@corvantile/corv-shared/common/types/lang';

// The scripts that the monitor runs inside a page, and the reading of their answers.
// A page can answer anything, so nothing of an answer is taken on trust.

const MAX_HOTSPOTS = 10;
export const MAX_TEXT_LENGTH = 300;

export interface RendererStats {
  collectedAt: number;
  usedJSHeapSize: number;
  jsHeapSizeLimit: number;
  /** Elements in the document. */
  domNodes: number;
  /** Length of the tag manager's event list, which only ever grows; null in a page without one. */
  dataLayerLength: number | null;
}

/** Runs at every check. The live collection counts elements without making an object for each. */
export const RENDERER_STATS_SCRIPT = `({
  usedJSHeapSize: performance.memory?.usedJSHeapSize ?? 0,
  jsHeapSizeLimit: performance.memory?.jsHeapSizeLimit ?? 0,
  domNodes: document.getElementsByTagName('*').length,
  dataLayerLength: Array.isArray(window.dataLayer) ? window.dataLayer.length : null,
})`;

export function toRendererStats(answer: unknown, collectedAt: number): RendererStats | null {
  if (!isRecord(answer)) return null;
  return {
    collectedAt,
    usedJSHeapSize: toFiniteNumber(answer.usedJSHeapSize),
    jsHeapSizeLimit: toFiniteNumber(answer.jsHeapSizeLimit),
    domNodes: toFiniteNumber(answer.domNodes),
    dataLayerLength:
      typeof answer.dataLayerLength === 'number' ? toFiniteNumber(answer.dataLayerLength) : null,
  };
}

function toFiniteNumber(value: unknown): number {
  return typeof value === 'number' && Number.isFinite(value) ? value : 0;
}

/**
 * Finds the five widest places of the document and its deepest. The page stands still meanwhile, and the rows
 * of a huge list are alike, so only the first of them are visited.
 */
export const DOM_HOTSPOTS_SCRIPT = String.raw`(() => {
  const WIDE = 100, DEEP = 100, HUGE = 1000, WALKED_OF_HUGE = 100, WIDEST_KEPT = 5, PATH_LENGTH = 8, OWNERS = 3;
  const root = document.documentElement;

  const describe = (element) => {
    const id = element.getAttribute('id');
    const classes = typeof element.className === 'string' ? element.className.split(/\s+/).filter(Boolean) : [];
    const testId = element.getAttribute('data-testid');
    return element.tagName.toLowerCase()
      + (id ? '#' + id.slice(0, 30) : '')
      + classes.slice(0, 2).map((name) => '.' + name).join('')
      + (testId ? '[data-testid=' + testId.slice(0, 30) + ']' : '');
  };
  const follow = (first, link, limit = Infinity) => {
    const elements = [];
    for (let element = first; element && elements.length < limit; element = element[link]) elements.push(element);
    return elements;
  };
  const firstChildren = (element, limit) => follow(element.firstElementChild, 'nextElementSibling', limit);
  const pathOf = (element) =>
    follow(element, 'parentElement', PATH_LENGTH).filter((step) => step !== root).reverse().map(describe).join(' > ');
  const ownersOf = (element) => {
    const record = element[Object.keys(element).find((key) => key.startsWith('__reactFiber$'))];
    const names = follow(record, 'return')
      .map(({ type }) => typeof type === 'function' && (type.displayName || type.name))
      .filter(Boolean);
    return names.length ? ' react: ' + names.slice(0, OWNERS).join(' < ') : '';
  };
  const topTwo = (elements) => {
    const counts = new Map();
    for (const description of elements.map(describe)) counts.set(description, (counts.get(description) ?? 0) + 1);
    return [...counts].sort((a, b) => b[1] - a[1]).slice(0, 2).map(([text, count]) => text + ' x' + count).join(', ');
  };

  let widest = [];
  let deepest = { element: root, depth: 0 };
  for (const stack = [deepest]; stack.length; ) {
    const place = stack.pop();
    const { element, depth } = place;
    const count = element.childElementCount;
    if (depth > deepest.depth) deepest = place;
    if (count > WIDE) widest = [...widest, { element, count }].sort((a, b) => b.count - a.count).slice(0, WIDEST_KEPT);
    for (const child of firstChildren(element, count > HUGE ? WALKED_OF_HUGE : count)) {
      stack.push({ element: child, depth: depth + 1 });
    }
  }

  const hotspots = {};
  for (const { element, count } of widest) {
    const sample = (count > HUGE ? 'first ' + HUGE + ': ' : '') + topTwo(firstChildren(element, HUGE));
    // Lists that look alike share a path; the largest speaks for them.
    hotspots['wide: ' + pathOf(element)] ??= count + ' children (' + sample + ')' + ownersOf(element);
  }
  if (deepest.depth > DEEP) {
    const { element, depth } = deepest;
    const sample = topTwo(follow(element, 'parentElement'));
    hotspots['deep: ' + pathOf(element)] = 'depth ' + depth + ' (' + sample + ')' + ownersOf(element);
  }
  return hotspots;
})()`;

/** Cuts a page's map of texts down to what fits into a report. */
export function sanitizeTextRecord(value: unknown): Record<string, string> | null {
  if (!isRecord(value) || Array.isArray(value)) return null;
  const texts = Object.entries(value).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  const cut = (text: string) => text.slice(0, MAX_TEXT_LENGTH);
  return Object.fromEntries(texts.slice(0, MAX_HOTSPOTS).map(([key, text]) => [cut(key), cut(text)]));
}
