/*
 * Renders the real board with a single changed slot in an otherwise empty state and reads the
 * result from the DOM. A table of slot contents checks the border's stroke and width, the number
 * of stars and the tooltip's text, and a second test checks a portrait that fails. The tooltip
 * renderers return fixed values, so the text found shows which tooltip the board chose.
 */
import {
  type CompBuilderSlot,
  getEmptyCompBuilderState,
} from '@corvantile/game-tft/rules/compositions/board';
import { STATIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { CompBoard } from './comp-board';

/**
 * The cost is set here and not left to the fixture, because the border's colour follows from it:
 * cost 2 is what makes `GREEN` the expected stroke.
 */
const champion = { ...STATIC_DATA.connectedChampions![0]!, cost: 2 };
const headliner = { ...champion, headlinerSynergy: champion.synergies![0] };
const summon = (slug: string) => ({ summonedUnit: { id: 1, slug, name: slug } });
const [GREY, GREEN] = ['var(--gray-600)', 'var(--tft-champion-level-level-2)'];

// A row without a fourth value expects no tooltip, as the missing element's text is `undefined`
// too. Kayle's text is that of her splash card: the synergy's name, then her own, with nothing
// between.
test.for<
  [string, Partial<CompBuilderSlot>, [stroke: string, width: number, stars: number, tooltip?: string]]
>([
  ['an empty slot', {}, [GREY, 4, 0]],
  ['two stars', { champion, championLevel: 2 }, [GREEN, 4, 0, 'advice']],
  ['three stars', { champion, championLevel: 3 }, [GREEN, 4, 3, 'advice']],
  ['a headliner', { champion: headliner }, ['url(#headlinerSynergyGradient)', 8, 0, 'advice']],
  [
    'one with an anomaly',
    { champion: headliner, hasAnomaly: true },
    ['url(#anomalyGradient)', 8, 0, 'advice'],
  ],
  ['a summoned unit', { ...summon('sapling'), championLevel: 3 }, [GREY, 4, 0]],
  ['Kayle', summon('kayle'), [GREY, 4, 0, 'StoryweaverKayle']],
])('the board draws %s', ([, slot, [stroke, width, stars, tooltip]]) => {
  const { mapState } = getEmptyCompBuilderState();
  // The spread keeps the slot's other fields, above all the `id` that ends up in `data-slot`.
  mapState[9] = { ...mapState[9]!, ...slot };
  const tooltips = { renderForSlot: () => 'advice', renderForItem: () => null };
  const { container } = render(<CompBoard gameSet="set18" mapState={mapState} tooltips={tooltips} />);
  // The selector checks the place as well: slot 9 has to be the second slot of the second row.
  const border = container.querySelector(':nth-child(2) > [data-slot="9"]:nth-child(2) .slot-border')!;
  fireEvent.mouseEnter(border);
  expect([
    border.getAttribute('stroke'),
    Number(border.getAttribute('stroke-width')),
    screen.queryAllByAltText('star').length,
    screen.queryByRole('tooltip')?.textContent,
  ]).toEqual([stroke, width, stars, tooltip]);
});

test('a portrait that fails to load leaves its hexagon empty', () => {
  const { mapState } = getEmptyCompBuilderState();
  mapState[9] = { ...mapState[9]!, champion };
  const tooltips = { renderForSlot: () => null, renderForItem: () => null };
  const { container } = render(<CompBoard gameSet="set18" mapState={mapState} tooltips={tooltips} />);
  // The error is raised by hand. The hexagon then remembers the address as failed and renders
  // again without the image.
  fireEvent.error(container.querySelector('image')!);
  expect(container.querySelector('image')).toBeNull();
});
