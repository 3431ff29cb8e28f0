import { resultOrNull } from '@corvantile/corv-shared/common/utils/list';
import type { LolPlayerChallengeFragment as PlayerChallenge } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';

/** Changes the state in place, by what the backend answered to an action. */
export type ChallengeMerge = (state: LcState, challenge: PlayerChallenge) => LcState;

export const connectChallenge: ChallengeMerge = (state, challenge) => {
  const active = state.player.activeChallenges ?? [];
  const index = active.findIndex(({ id }) => id === challenge.id);
  if (index >= 0) state.player.activeChallenges = active.with(index, challenge);
  return state;
};

export const connectCancelChallenge: ChallengeMerge = (state, challenge) => {
  const { player } = state;
  player.activeChallenges = resultOrNull(player.activeChallenges?.filter(({ id }) => id !== challenge.id));
  return state;
};

/** A player attempts one challenge at a time. */
export const connectActivateChallenge: ChallengeMerge = (state, challenge) => {
  state.player.activeChallenges = [challenge];
  return state;
};
