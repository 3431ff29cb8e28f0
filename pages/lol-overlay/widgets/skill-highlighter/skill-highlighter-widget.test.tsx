/*
 * Tests the highlighter through the page: events go in as the game would send them, and the
 * `data-skill` attribute of the box tells which ability is framed. `show` mounts the widget and
 * starts the game time, and `champion` builds the data with a fixed skill order.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type SkillHighlighterData, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { act } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { SkillHighlighterWidget } from './skill-highlighter-widget';

/**
 * Ranks are given in the order Q, W, E, R, and missing ones are 0: `champion(6, 3, 1, 1)` has
 * spent 5 of 6 points, with R still at 0.
 */
function champion(level: number, ...ranks: number[]) {
  const abilities = Object.fromEntries(
    ['Q', 'W', 'E', 'R'].map((key, at) => [key, { abilityLevel: ranks[at] ?? 0 }]),
  );
  return {
    build: { championSlug: 'ysolde', skillOrder: [1, 2, 3, 1, 1, 4] },
    level,
    abilities,
  } as SkillHighlighterData;
}

/**
 * Also checks that no box is there before the game time arrives. `box` and `skill` query the page
 * anew at each call, so they stay right after later events.
 */
async function show(data: SkillHighlighterData, globalScale: number | null = 1) {
  const answers = { getWidgetData: data, getLolSettingsData: { globalScale } };
  const page = await renderInOverlay(<SkillHighlighterWidget />, { answers });
  const box = () => page.container.querySelector<HTMLElement>('[data-skill]');
  expect(box()).toBeNull();
  await page.send(Event.LIVE_GAME_TIME_CHANGED, { gameTime: 2 });
  return { ...page, box, skill: () => box()?.dataset.skill };
}

// At level 3 with no ranks, three points are free. One press of Q leaves two, so no pause sets in
// and W follows at once.
test('moves on at the key of the highlighted ability, and at no other', async () => {
  const { send, skill } = await show(champion(3));
  await send(Event.SKILL_LEVEL_UP, { skillKey: 'E' });
  expect(skill()).toBe('Q');
  await send(Event.SKILL_LEVEL_UP, { skillKey: 'Q' });
  expect(skill()).toBe('W');
});

// The press of R spends the sixth point and starts the pause. The data sent next still has R at 0,
// and must not bring the box back before the full 1000 ms.
test('stays away for a second after the last point, and comes back if the game has ignored the key', async () => {
  const { send, skill } = await show(champion(6, 3, 1, 1));
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await send(Event.SKILL_LEVEL_UP, { skillKey: 'R' });
  await send(WidgetDataEvent.skillHighlighterData, champion(6, 3, 1, 1));
  await act(() => vi.advanceTimersByTimeAsync(999));
  expect(skill()).toBeUndefined();
  await act(() => vi.advanceTimersByTimeAsync(1));
  expect(skill()).toBe('R');
});

// A scale of 0 is a real value and gives a box, while null means no box at all.
test.each([
  [0, { left: '43px', width: '34px', height: '35px' }],
  [null, undefined],
])('at HUD scale %s', async (hudScale, place) => {
  const style = (await show(champion(2, 1), hudScale)).box()?.style;
  expect(style && { left: style.left, width: style.width, height: style.height }).toEqual(place);
});
