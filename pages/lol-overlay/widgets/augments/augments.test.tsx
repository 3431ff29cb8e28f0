/*
 * Tests the Arena and Mayhem augment widgets through what ends up on the page. Each test renders a
 * widget in the overlay fixture, feeds it with events or with prepared bridge answers, and then
 * reads the cards. They cover the texts and the tag, an offer that was open before the page, and
 * an answer that comes too late.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { act } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { ArenaAugmentsPickRatesWidget } from './arena-pick-rates-widget';
import { MayhemAugmentsTiersWidget } from './mayhem-tiers-widget';

const cardsOf = (container: Element) => [...container.querySelectorAll('article')];

// Each case has the three rates and the texts of the cards expected. An undefined rate stands for
// an unknown augment, which has no card, so the second and third case expect two texts.
test.each([
  [
    [12.5, 30, 30],
    ['12.5%', 'Most Popular30.0%', '30.0%'],
  ],
  [
    [0.9, undefined, 1],
    ['< 1.0%', 'Most Popular1.0%'],
  ],
  [
    [undefined, 0, 0],
    ['< 1.0%', '< 1.0%'],
  ],
])('the pick rates %j', async (rates, texts) => {
  const { send, container } = await renderInOverlay(<ArenaAugmentsPickRatesWidget />);
  const [augment1, augment2, augment3] = rates.map((pickRate) =>
    pickRate === undefined ? undefined : { riotId: 1, name: 'A', isPrismaticItem: false, pickRate },
  );
  await send(Event.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES, { augment1, augment2, augment3 });
  // The text of a card runs together without spaces: tag, rate, caption.
  expect(cardsOf(container).map((card) => card.textContent)).toEqual(texts.map((text) => `${text}Pick Rate`));
});

test('a page that opens during an Arena offer shows it', async () => {
  const answers = { getArenaAugmentsPickRates: { augment1: { riotId: 1, name: 'A', pickRate: 5 } } };
  const { container } = await renderInOverlay(<ArenaAugmentsPickRatesWidget />, { answers });
  expect(cardsOf(container)).toHaveLength(1);
});

const MAYHEM_OFFER = { augment3: { riotId: 1, name: 'A', tier: null, isRecommended: false } };

test('a page that opens during a Mayhem offer shows its known cards, each at its own place', async () => {
  const answers = { getMayhemAugmentsTiers: MAYHEM_OFFER };
  const { container } = await renderInOverlay(<MayhemAugmentsTiersWidget />, { answers });
  const shown = cardsOf(container).map((card) => [
    card.textContent,
    parseInt(card.parentElement!.style.left),
  ]);
  // No tag and no tier leave the text empty. On a screen of 1920 by 1080 the third center is 960 +
  // 0.0056 * 1080 + 0.3407 * 1080 = 1334.004, which parseInt cuts to 1334.
  expect(shown).toEqual([['', 1334]]);
});

test('a late answer does not bring back an offer that is over', async () => {
  // Held open by hand, so that the hide event surely comes before the answer.
  const answer = Promise.withResolvers();
  const answers = { getMayhemAugmentsTiers: answer.promise };
  const { container, send } = await renderInOverlay(<MayhemAugmentsTiersWidget />, { answers });
  await send(Event.LOL_MAYHEM_HIDE_AUGMENTS_TIERS);
  await act(async () => answer.resolve(MAYHEM_OFFER));
  expect(cardsOf(container)).toEqual([]);
});
