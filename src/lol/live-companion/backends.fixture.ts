import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';

export { backendsBed } from '@corvantile/testing/backends-bed';

/** A live companion whose state knows only this of the player. */
export function companionOf(player: Partial<LcPlayer>) {
  const state = deepCopy(INITIAL_LC_STATE);
  Object.assign(state.player, player);
  return { viewState: () => state };
}
