/*
 * Hovers over icons in a rendered overlay page and reads the cards that open, with the bridge's
 * answers supplied by the tests. One test follows the shared request through failure and reuse,
 * the other the ability card's text and its video.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../overlay-page.fixture';
import { ChampionAbilityIcon, ItemIconWithTooltip } from './icons';

async function cardOf(name: string): Promise<string | undefined> {
  const icon = screen.getByAltText(name);
  // The asynchronous act lets the loader's answer arrive and be drawn before the text is read.
  await act(async () => fireEvent.mouseEnter(icon));
  const text = document.querySelector('[role=tooltip]')?.textContent;
  fireEvent.mouseLeave(icon);
  return text;
}

test.each([7, '7'])('items share one list, asked for again only after a failure (id %j)', async (riotId) => {
  const { operation } = await renderInOverlay(
    <>
      <ItemIconWithTooltip riotId="7" name="known" />
      <ItemIconWithTooltip riotId="8" name="unknown" />
    </>,
  );
  // A chunk may be null, and the item lies in a later one, so the search has to pass over the gap.
  const items = { itemsChunk1: null, itemsChunk4: [{ flatData: { riotId, name: 'Lamp' } }] };
  operation('fetchGameItems')
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce([null, null])
    .mockResolvedValue([items, null]);
  const cards = [];
  for (const name of ['known', 'known', 'known', 'unknown', 'known']) cards.push(await cardOf(name));
  // The first two hovers meet a rejection and an empty answer, the third gets the list, and the
  // last two reuse it: three requests for five hovers.
  expect(cards).toEqual(['', '', 'Lamp', '', 'Lamp']);
  expect(operation('fetchGameItems')).toHaveBeenCalledTimes(3);
});

test('an ability that costs nothing says nothing of it, and its video goes when the last source fails', async () => {
  const stats = [
    { slug: 'cost', value: '0' },
    { slug: 'cooldown', value: '9.5/8' },
  ];
  const flatData = { slug: 'dash', name: 'Dash', activationKey: 'PASSIVE', stats };
  await renderInOverlay(<ChampionAbilityIcon slug="dash" name="icon" />, {
    answers: { fetchChampionAbilityBySlug: [{ items: [{ flatData }] }, null] },
  });
  await act(async () => fireEvent.mouseEnter(screen.getByAltText('icon')));
  const card = document.querySelector('[role=tooltip]')!;
  // The no-break space before the slash is whitespace to the pattern, so it too becomes a plain
  // space.
  expect(card.textContent.replace(/\s+/g, ' ')).toBe('DashPCooldown: 9.5 / 8 seconds');

  const [webm, mp4] = card.querySelectorAll('source');
  fireEvent.error(webm!);
  expect(card.querySelector('video')).not.toBeNull();
  fireEvent.error(mp4!);
  expect(card.querySelector('video')).toBeNull();
});
