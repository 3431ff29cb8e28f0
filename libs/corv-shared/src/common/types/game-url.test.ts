/*
 * Checks the conversion between game slugs and URL segments, including unknown names and the order
 * of the segment list.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { fromGameUrlSegment, GAME_URL_SEGMENTS, toGameUrl, toGameUrlSegment } from './game-url';

// `constructor` is inherited by ordinary objects, so it shows that the lookup finds own entries
// alone.
cases(
  fromGameUrlSegment,
  [['reward-pass'], 'reward-pass'],
  [['LOL'], null],
  [[''], null],
  [['constructor'], null],
);
cases(toGameUrl, [['lol'], 'lol'], [['new-game'], undefined], [['__proto__'], undefined]);
cases(toGameUrlSegment, [['tft'], 'tft'], [['new-game'], 'new-game'], [['toString'], 'toString']);

test('segments go from long to short, and ties keep the order of the table', () => {
  expect(GAME_URL_SEGMENTS.slice(0, 2)).toEqual(['elden-ring-nightreign', 'neverness-to-everness']);
  // All five have three letters, so only a stable sort leaves them in table order.
  expect(GAME_URL_SEGMENTS.slice(-5)).toEqual(['lol', 'tft', 'poe', 'mhw', 'zzz']);
});
