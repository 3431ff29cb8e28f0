/*
 * Tests the choice of the recommended augment and the match with a composition as plain functions,
 * then the widget over canned service answers. The widget tests change an answer first and send
 * the event afterwards, since the event is what makes the overlay read again. The short notation
 * of slotOf keeps the table of offers readable.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { NO_DYNAMIC_DATA } from '@corvantile/game-tft/set-data/dynamic-data';
import type { TftTierLevel } from '@corvantile/game-tft/types/set-content';
import { DYNAMIC_DATA, STATIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay, withTrackers } from '../../overlay-page.fixture';
import { findAugmentComposition, pickRecommendedAugment } from './live-augment-entries';
import { LiveAugmentsWidget } from './live-augments-widget';

/** "A*" is an augment of tier A that the chosen composition lists, "A/S" one whose composition has tier S. */
function slotOf(text: string) {
  // An underscore is an empty slot.
  if (text === '_') return null;
  const [, performanceTier, mark, tier] = /^(\w)?-?(\*)?\/?(\w)?$/.exec(text)!;
  // The mark itself serves as the slug, and the test passes "*" as the only selected slug.
  const augment = { slug: mark ?? 'other', performanceTier: performanceTier as TftTierLevel };
  return { augment, composition: tier ? { tier } : null };
}

// In the first row S beats A, although the A augment is listed by the chosen composition and has
// one of tier S. Among equal tiers a listed augment wins, wherever it stands, and so does the
// better composition.
test.each([
  ['A*/S S B', 1],
  ['A A* B', 1],
  ['A* A B', 0],
  ['A/B A/S B', 1],
  ['A/B A/B B', undefined],
  ['A A S', 2],
  ['- - -', 2],
  ['C - _', 0],
  ['_ _ _', undefined],
])('of the offer %s, the place %s is recommended', (offer, place) => {
  expect(pickRecommendedAugment(offer.split(' ').map(slotOf), ['*'])).toBe(place);
});

test('a composition is built around only its first such augment, and the first match decides', () => {
  const [oath, night, purse] = [
    { slug: 'oath', isBuildAround: true },
    { slug: 'night', isBuildAround: true },
    { slug: 'purse' },
  ] as TftAugment[];
  const comp = (slug: string, champions: number, ...items: unknown[]) =>
    ({ slug, compChampions: Array(champions).fill({}), hextechAugments: [{ items }] }) as TeamComposition;
  // "empty" is the first to list the purse but has no champions, so the purse gets null, although
  // "blades" lists it too. "blades" counts for oath, its first build-around augment, which leaves
  // night to "moon". Its 11 champions are cut to 10.
  const meta = [comp('empty', 0, purse), comp('blades', 11, purse, oath, night), comp('moon', 8, night)];
  const found = [oath, night, purse].map((augment) => findAugmentComposition(augment!, meta));
  expect(found.map((match) => match && [match.slug, match.champions.length])).toEqual([
    ['blades', 10],
    ['moon', 8],
    null,
  ]);
});

test('before the compositions have come, no augment is called flexible', async () => {
  const { operation, send } = await renderInOverlay(withTrackers(LiveAugmentsWidget), {
    'dataService.getDynamicData': NO_DYNAMIC_DATA,
    'liveDataService.getAugments': { augment1: { slug: 'in-no-composition', name: 'Odd' } },
  });
  // The same element is checked again after the data has come, so the card has to be updated in
  // place, not mounted anew.
  const card = screen.getByRole('group', { name: 'Odd' });
  expect(card.textContent).not.toContain('flexible');
  operation('dataService.getDynamicData').mockResolvedValue(DYNAMIC_DATA);
  await send(Event.TFT_DYNAMIC_DATA_CHANGED);
  expect(card.textContent).toContain('flexible');
});

test('a click chooses another composition only, and the cards go with the offer', async () => {
  const augment = (slug: string) => STATIC_DATA.hextechAugments!.find((other) => other.slug === slug);
  // The second augment gets a slug that no composition lists, which makes its card the flexible
  // one.
  const { writes, send, operation, container } = await renderInOverlay(withTrackers(LiveAugmentsWidget), {
    'dataService.getDynamicData': DYNAMIC_DATA,
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
    'liveDataService.getAugments': {
      augment1: augment('fair-odds'),
      augment2: { ...augment('tailwind'), slug: 'in-no-composition' },
      augment3: augment('lucky-purse'),
    },
  });
  const cards = screen.getAllByRole('group');
  expect(cards[1]!.textContent).toContain('This augment is flexible');
  // All cards are clicked, yet one write is expected: a card without a composition, or with the
  // one already chosen, writes nothing.
  for (const card of cards) fireEvent.click(card);
  expect(writes()).toEqual([['setSelectedTeamCompositionSlug', 'skyfire-runecallers']]);
  // An empty offer has to remove the whole widget, not leave an empty row.
  operation('liveDataService.getAugments').mockResolvedValue({});
  await send(Event.TFT_AUGMENTS_LIVE_DATA_CHANGED, {});
  expect(container.textContent).toBe('');
});
