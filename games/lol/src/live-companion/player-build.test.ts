/*
 * Checks the order of fallbacks by which a player's build is chosen, one row per outcome.
 */
import { expect, test } from 'vitest';
import type { LcPlayer } from './lc-player';
import { INITIAL_LC_STATE } from './lc-state';
import { getObservablePlayerBuild } from './player-build';

const defaultBuilds = [
  { id: 1, role: 'TOP' },
  { id: 2, role: 'MID' },
];

test.for([
  ['the imported one', { importedBuild: { buildId: 3 }, role: 'MID' }, 3],
  ["the role's, when the imported one is unknown", { importedBuild: { buildId: 9 }, role: 'MID' }, 2],
  ['the first, for another role', { role: 'ADC' }, 1],
  ['none before they are loaded', { defaultBuilds: null }, undefined],
] as const)("the player's build is %s", ([, fields, id]) => {
  // The row's fields come last so that they can replace the defaults, as the null defaultBuilds
  // does. Option 3 is present in every row, yet wins only when imported.
  const player = { ...INITIAL_LC_STATE.player, defaultBuilds, buildOptions: [{ id: 3 }], ...fields };
  expect(getObservablePlayerBuild({ player: player as LcPlayer })?.id).toBe(id);
});
