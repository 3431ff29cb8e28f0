/*
 * Sends messages to the mounted widget and checks the gold it prints, or whether it renders again.
 * The messages within a test build on each other, because the store merges each one with what it
 * kept from the last. Their order therefore matters.
 */
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { type GoldToNextItemData, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { Profiler } from 'react';
import { expect, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { GoldToNextItemWidget } from './gold-to-next-item-widget';

const [RING, BOOTS, CROWN, STAFF] = [1, 2, 3, 4];

/**
 * Holds the fields that the merge reads, apart from the role, which one test adds. The ring sits
 * in the first block and in the inventory of each test, but has no catalogue entry.
 */
function data(core: number[], owned: number[], currentGold = 100.2, gameTime = 60) {
  // Build ids are strings while inventory ids are numbers; the merge converts the latter so that
  // they can be compared.
  const blocks = [[RING], core, []].map((ids) => ({ items: ids.map((id) => ({ id: String(id) })) }));
  return {
    build: { gameItems: { blocks } },
    items: owned.map((itemId) => ({ itemId })),
    gameItems: [
      { riotId: BOOTS, cost: 1100, type: ['boots'] },
      { riotId: CROWN, cost: 2000, type: ['legendary'] },
      { riotId: STAFF, cost: 3000, type: ['legendary'] },
    ],
    playerRunesIds: [],
    playerScores: { kills: 0, assists: 0 },
    adcBootsQuestComplete: false,
    currentGold,
    gameTime,
  } as unknown as GoldToNextItemData;
}

test('follows a new build, and does not advise boots that were sold', async () => {
  const { send, container } = await renderInOverlay(<GoldToNextItemWidget />);
  const missingAfter = async (next: GoldToNextItemData) => {
    await send(WidgetDataEvent.goldToNextItemData, next);
    return container.textContent;
  };
  // Gold is floored to 100, so the boots are short by 1100 - 100.
  expect(await missingAfter(data([BOOTS, CROWN], [RING]))).toBe('1000');
  // With the boots owned, the crown is next: 2000 - 100.
  expect(await missingAfter(data([BOOTS, CROWN], [RING, BOOTS]))).toBe('1900');
  // The boots have left the inventory, but the purchase is remembered.
  expect(await missingAfter(data([BOOTS, CROWN], [RING]))).toBe('1900');
  expect(await missingAfter(data([BOOTS, STAFF], [RING]))).toBe('2900');
});

test('whoever starts the app late as a bot laner is not sent for the boots that his quest has hidden', async () => {
  const { send, container } = await renderInOverlay(<GoldToNextItemWidget />);
  // 1000 seconds is past the limit of 900, and this first message shows no boots, so the quest
  // counts as done.
  const late = { ...data([BOOTS, CROWN], [RING], 100, 1000), playerRole: Rolename.ADC };
  await send(WidgetDataEvent.goldToNextItemData, late);
  expect(container.textContent).toBe('1900');
});

test('rests through a second that changes nothing it shows', async () => {
  const onRender = vi.fn();
  const { send } = await renderInOverlay(
    <Profiler id="strip" onRender={onRender}>
      <GoldToNextItemWidget />
    </Profiler>,
  );
  await send(WidgetDataEvent.goldToNextItemData, data([CROWN], [RING], 2100));
  // Drops the renders of mounting and of the first message, so that the second message is judged
  // alone.
  onRender.mockClear();
  await send(WidgetDataEvent.goldToNextItemData, data([CROWN], [RING], 2102, 61));
  expect(onRender).not.toHaveBeenCalled();
});
