/*
 * Pins how unfamiliar input is handled: unknown phases fall back to home, and ill-typed streamer
 * flags are refused.
 */
import { expect, test } from 'vitest';
import { mapFlowPhaseOnLcPhase } from './game-flow';
import { isRiotStreamerSettingsPayload } from './streamer-settings';

// Plain objects inherit `constructor`, so that row proves inherited names do not count as phases.
test.each([
  ['Lobby', 'home'],
  ['ChampSelect', 'lobby'],
  ['Reconnect', 'pre-game'],
  ['inprogress', 'home'],
  ['constructor', 'home'],
  [undefined, 'home'],
])('the phase %s puts the live companion on %s', (phase, step) => {
  expect(mapFlowPhaseOnLcPhase(phase)).toBe(step);
});

// An absent flag passes, but a present one must be boolean, so null fails.
test.each([
  [{}, true],
  [{ hide_my_name: true, other: 1 }, true],
  [{ hide_my_name: true, hide_my_info: 'yes' }, false],
  [{ hide_player_names: null }, false],
  [null, false],
  ['{}', false],
])('%j as streamer settings: %s', (value, isAccepted) => {
  expect(isRiotStreamerSettingsPayload(value)).toBe(isAccepted);
});
