/*
 * Tests the TFT views through what they render: images are found by alt text or role, and tooltips
 * by pointing at their anchors. Most cases about the champion go through `drawCard`, which draws
 * one sample champion and lets a case override single props. The tables pair an input with the
 * exact list or count expected, so an extra image fails a case as surely as a missing one.
 */
import { fireEvent, render, screen, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { desktopPage } from '../kit.fixture';
import { TiersContextProvider } from '../marks/tier-icon';
import { HextechAugmentsList } from './augment';
import { TftChampionCard, type TftChampionCardProps } from './champion-card';
import type { ChampionRecord } from './records';
import { TftRichText } from './rich-text';
import { SynergiesGrid } from './synergy-hexagon';
import { TierBadge } from './tier-badge';

/**
 * The name equals the slug, so an image is found by the same word whichever of the two a view puts
 * in its alt text.
 */
const named = (...slugs: string[]) => slugs.map((slug) => ({ slug, name: slug }));
const ULLA: ChampionRecord = { slug: 'ulla', name: 'Ulla', cost: 3, recommendedItems: named('bow', 'rod') };

function drawCard(props: Partial<TftChampionCardProps>) {
  const { container } = render(<TftChampionCard gameSet="set18" champion={ULLA} {...props} />);
  return { container, portrait: screen.getByRole('img', { name: 'Ulla' }) };
}

/**
 * Counts by the address of the image, so the portrait and other icons stay out of the list. The
 * order and the twins are kept.
 */
const itemsIn = (box: Element) =>
  [...box.querySelectorAll('img[src*="/game-items/"]')].map((image) => image.getAttribute('alt'));

test.for([
  ['its recommended items', {}, ['bow', 'rod'], ['bow', 'rod']],
  ['the given items, twins too', { items: [...named('axe', 'axe'), null] }, ['axe', 'axe'], ['axe', 'axe']],
  [
    'recommended items in the card only',
    { items: [], showRecommendedItemsOnIcon: false },
    [],
    ['bow', 'rod'],
  ],
  ['no items at all', { items: named('axe'), showItemsOnIcon: false, showItemsOnTooltip: false }, [], []],
] as const)('a champion shows %s', ([, props, onPortrait, inCard]) => {
  const { container, portrait } = drawCard(props);
  fireEvent.mouseEnter(portrait);
  // The box is drawn outside the container, so items on the portrait and items in the card can be
  // compared apart.
  expect([itemsIn(container), itemsIn(screen.getByRole('tooltip'))]).toEqual([onPortrait, inCard]);
});

test('pointing at an item that has a tooltip shows that one alone', () => {
  drawCard({ renderItemTooltip: (item) => `about ${item.name}` });
  fireEvent.mouseEnter(screen.getByAltText('rod'));
  // Takes all open boxes, so the champion's own card would fail the test if it were shown beside
  // the item's.
  expect(screen.getAllByRole('tooltip').map((box) => box.textContent)).toEqual(['about rod']);
});

// One synergy stands at 50%. From two on, the outer ones keep -150% and 50%, and the others go
// between them: a third at -50%, or two at -82.5% and -12.5%.
test.for([
  [1, ['50%']],
  [2, ['-150%', '50%']],
  [3, ['-150%', '-50%', '50%']],
  [4, ['-150%', '-82.5%', '-12.5%', '50%']],
] as const)('%i synergies take their slots under the portrait', ([count, shifts]) => {
  const synergies = named('a', 'b', 'c', 'd').slice(0, count);
  drawCard({ champion: { ...ULLA, synergies }, showClasses: true });
  const discs = synergies.map(({ name }) => screen.getByRole('img', { name }).parentElement!);
  expect(discs.map((disc) => disc.style.translate)).toEqual(shifts);
});

// Level 5 gives three stars, so the count is capped there; level 0 gives none.
test.for([
  [0, 0],
  [2, 2],
  [5, 3],
])('level %i shows %i stars', ([level, stars]) => {
  drawCard({ champion: { ...ULLA, level } });
  expect(screen.queryAllByAltText('star')).toHaveLength(stars!);
});

test('a click on a linked champion does not reach the row around it', () => {
  desktopPage();
  const [onClick, onRowClick] = [vi.fn(), vi.fn()];
  render(
    <div onClick={onRowClick}>
      <TftChampionCard
        gameSet="set18"
        champion={ULLA}
        onClick={onClick}
        genChampionPath={(_, slug) => `/tft/${slug}`}
      />
    </div>,
  );
  fireEvent.click(screen.getByRole('img', { name: 'Ulla' }));
  // One call with the champion's record as its single argument, and no call on the row.
  expect([onClick.mock.calls, onRowClick.mock.calls]).toEqual([[[ULLA]], []]);
});

test.for([
  [null, 0],
  [3, 3],
  [12, 9],
])('a grid of %s synergies has nine cells, %i of them filled', ([count, filled]) => {
  // The second argument of `split` is a limit: 3 gives a, b and c. Null is passed on as it is, to
  // cover a list that is missing altogether.
  const synergies = count === null ? null : named(...'abcdefghijkl'.split('', count));
  const { container } = render(<SynergiesGrid gameSet="set18" synergies={synergies} />);
  // An empty cell is a span without an image, so the images count the filled cells and the
  // children count them all.
  expect([container.firstElementChild!.children.length, screen.queryAllByRole('img').length]).toEqual([
    9,
    filled,
  ]);
});

test.for([
  ['2', 'Tier: 2'],
  ['hero', 'Tier: Hero'],
])('the card of an augment of tier %s reads "%s"', ([tier, subtitle]) => {
  render(
    <HextechAugmentsList gameSet="set18" hexTechAugments={[{ imageSlug: 'purse', name: 'Purse', tier }]} />,
  );
  fireEvent.mouseEnter(screen.getByAltText('purse'));
  expect(within(screen.getByRole('tooltip')).getByText(subtitle!)).toBeTruthy();
});

// The small `s` still counts as one of the letters with a file of their own, `M` goes to the other
// set of icons, and a context that forbids tiers leaves no image.
test.for([
  ['s', true, ['ngf-tiers/tier-s.svg']],
  ['M', true, ['hex-tiers/M.svg?2']],
  ['S', false, []],
] as const)('the badge of tier %s, where tiers are allowed: %s', ([letter, isTiersAllowed, files]) => {
  render(
    <TiersContextProvider value={{ isTiersAllowed }}>
      <TierBadge letter={letter} />
    </TiersContextProvider>,
  );
  // Keeps the part after `/icons/`, so the test does not depend on where the icons are hosted.
  expect(screen.queryAllByRole('img').map((image) => image.getAttribute('src')?.split('/icons/')[1])).toEqual(
    files,
  );
});

test('a text shows the symbol of a chosen synergy, and no other symbol as that', () => {
  render(<TftRichText markdownText="Gain {{symbol.chosen}} or {{symbol.other}}" />);
  expect(screen.getAllByAltText('Chosen')).toHaveLength(1);
});
