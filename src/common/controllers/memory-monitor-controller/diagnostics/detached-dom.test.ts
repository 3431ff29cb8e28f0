/*
 * Checks how detached trees are grouped by root, counted, ranked and cut to the limit.
 */
import { expect, test } from 'vitest';
import { type DomNode, groupDetachedTrees } from './detached-dom';

/**
 * The value of `title` is itself "id" and must not pass for the attribute's name. Each row weighs
 * 6: itself and five children that are only counted.
 */
const row = (id: number): DomNode => ({
  nodeName: 'DIV',
  localName: 'div',
  attributes: ['title', 'id', 'id', `row-${id}`, 'class', ' item active selected'],
  childNodeCount: 5,
});

test('trees that differ only by numbers are one entry, and the largest entry comes first', () => {
  const text = { nodeName: '#TEXT', localName: '', attributes: ['id'] };
  const list = {
    nodeName: 'UL',
    attributes: ['data-testid', 'list-7'],
    childNodeCount: 2,
    children: [text, row(1)],
  };

  const summary = groupDetachedTrees([text, list, row(123), row(4)]);

  // The text is 1, the list 1 + 1 + 6 = 8 and the two rows 12, together 21.
  expect(summary).toMatchObject({ trees: 4, nodes: 21 });
  expect(Object.entries(summary.byRoot)).toEqual([
    ['div#row-N.item.active', { trees: 2, nodes: 12 }],
    ['ul[data-testid=list-N]', { trees: 1, nodes: 8 }],
    ['#text', { trees: 1, nodes: 1 }],
  ]);
});

test('all trees are counted though only 15 roots are named', () => {
  const summary = groupDetachedTrees(Array.from({ length: 20 }, (_, index) => ({ nodeName: `X-${index}` })));
  expect([summary.nodes, Object.keys(summary.byRoot).length]).toEqual([20, 15]);
});
