/*
 * Checks the items index, the choice of item sections and the drawn tooltips together, by
 * rendering them and reading the pictures' alternative texts. A small hand-made set of items
 * covers the recipe cases, while the champion comes from the shared fixture with its best item
 * replaced by belt.
 */
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { GameItemType } from '@corvantile/game-tft/types/set-content';
import { STATIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { buildChampionLookups } from './champion-items';
import { buildItemsIndex } from './items-index';
import { createCompTooltipRenderers, createItemTooltipRenderer } from './tooltip-renderers';

/**
 * The name equals the slug, so the expected pictures can be written as slugs.
 */
const item = (slug: string, more?: Partial<TftGameItem>) =>
  ({ slug, name: slug, type: GameItemType.BASIC, ...more }) as TftGameItem;
const madeOf = (slug: string, ...buildsFrom: TftGameItem[]) =>
  item(slug, { type: GameItemType.ADVANCED, buildsFrom });

const [bow, rod, belt] = [item('bow'), item('rod'), item('belt')];
/**
 * `relic` needs a component that the set doesn't list, `longbow` takes the same one twice, and
 * `trinity` has one too many to count as craftable.
 */
const INDEX = buildItemsIndex([
  bow,
  rod,
  belt,
  madeOf('relic', item('unlisted'), bow),
  madeOf('staff', rod, bow),
  madeOf('longbow', bow, bow),
  madeOf('trinity', bow, rod, belt),
  item('reward', { category: [{ id: '1', flatData: { slug: 'radiant' } }] }),
]);

const picturesIn = (box: Element) => [...box.querySelectorAll('img')].map(({ alt }) => alt).join(' ');

// The uses of bow follow the place of the other component: longbow with bow (0), staff with rod
// (1), then relic, whose unlisted part sorts last although relic comes first in the set. `longbow`
// appears once despite its two bows.
test.for([
  ['bow', 'bow longbow bow staff rod relic unlisted', 'bow'],
  ['belt', 'belt', 'belt'],
  ['staff', 'staff rod bow', 'staff+'],
  ['trinity', 'trinity', 'trinityFrom augments and special rewards'],
  ['reward', 'reward', 'rewardFrom augments and special rewards'],
  ['unknown', 'unknown', 'unknown'],
])('the tooltip of %s pictures "%s"', ([slug, pictures, text]) => {
  const { container } = render(createItemTooltipRenderer('set18', INDEX)({ slug }));
  expect([picturesIn(container), container.textContent]).toEqual([pictures, text]);
});

const champion = { ...STATIC_DATA.connectedChampions![0]!, recommendedItems: [belt] };
const holding = (...carryItems: TftGameItem[]) => ({ ...champion, carryItems });

/**
 * The same champion stands in both lists. An empty array leaves it without an entry, as if the
 * composition advised nothing.
 */
function renderersFor(inComp: TftGameItem[], alternative: TftGameItem[] = []) {
  const comp = {
    compChampions: [holding(...inComp)],
    championsWithAlternativeItems: [holding(...alternative)],
  };
  return createCompTooltipRenderers(
    'set18',
    INDEX,
    buildChampionLookups(new Map([[champion.slug, champion]]), comp),
  );
}

test.for([
  ['its own items', renderersFor([bow]).renderForChampion(holding(rod)), ['Recommended items: rod']],
  ["the composition's", renderersFor([bow]).renderForChampion(holding()), ['Recommended items: bow']],
  [
    'three at most',
    renderersFor([bow, bow, rod, belt]).renderForChampion(champion),
    ['Recommended items: bow bow rod'],
  ],
  ['its best, for lack of advice', renderersFor([]).renderForChampion(champion), ['Best items: belt']],
  [
    'both builds',
    renderersFor([bow], [rod]).renderForAlternativeChampion(holding(rod)),
    ['Recommended items: bow', 'Alternative items: rod'],
  ],
  ['no final items on an early board', renderersFor([bow]).renderForSlot({ champion }), ['Best items: belt']],
  ['nothing if the set lacks it', renderersFor([]).renderForChampion({ slug: 'stranger' }), []],
] as const)("a champion's tooltip names %s", ([, tooltip, sections]) => {
  render(tooltip);
  // Pictures add no text, so a section's text is its title alone. These items are components
  // themselves, so each contributes a single picture.
  const shown = screen.queryAllByRole('region').map((box) => `${box.textContent}: ${picturesIn(box)}`);
  expect(shown).toEqual(sections);
});
