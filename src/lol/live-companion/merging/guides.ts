/*
 * Puts the editors' texts into the live companion's state and tells whether a matchup is already
 * there. Both connect functions change the given state in place and return it, or return null and
 * touch nothing when there is no answer. A matchup is known by its pair of slugs, compared
 * exactly, and one comparison serves both the lookup and the replacement.
 */
import type {
  LcObsSummonerChampionStaticData,
  LcPlayerStaticData,
} from '@corvantile/game-lol/api/static/operations.generated';
import type { LcPlayingAgainst } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { recordsOf } from '@corvantile/game-lol/rules/content';

/** The player's champion and one enemy's, by their slugs. */
export interface LcLineMatchup {
  champion: string;
  enemyChampion: string;
}

export function connectObservableSummonerStaticData(
  state: LcState,
  answer: LcObsSummonerChampionStaticData | null,
): LcState | null {
  if (!answer) return null;
  // The champion's change has emptied both.
  if (answer.combos) state.player.championCombos = recordsOf(answer.combos);
  // Absent when the question was asked without the game plan, as for ARAM; the state then keeps
  // what it has.
  if (answer.gamePlan) state.player.gamePlan = recordsOf(answer.gamePlan);
  return state;
}

/** The answer holds the enemy's matchups against every champion. */
export function connectPlayersStaticData(
  state: LcState,
  matchup: LcLineMatchup,
  answer: LcPlayerStaticData | null,
): LcState | null {
  if (!answer) return null;
  const { champion, enemyChampion } = matchup;
  // The first answer may have lacked a part.
  const others = state.player.playingAgainst?.filter((known) => !isOf(matchup, known)) ?? [];
  const arrived = {
    champion,
    vsChampion: enemyChampion,
    matchups: recordsOf(answer.matchups).filter(({ playerChampion }) => playerChampion === champion),
    championWinLaneAdvices: answer.championWinLaneAdvices && recordsOf(answer.championWinLaneAdvices),
  };
  // The old entry for this pair was filtered out above, so a repeated answer replaces it and the
  // pair stays unique.
  state.player.playingAgainst = [...others, arrived];
  return state;
}

/**
 * False for a null list, as for one without the pair.
 */
export function isMatchupExist(known: readonly LcPlayingAgainst[] | null, matchup: LcLineMatchup): boolean {
  return !!known?.some((one) => isOf(matchup, one));
}

function isOf({ champion, enemyChampion }: LcLineMatchup, known: LcPlayingAgainst): boolean {
  return champion === known.champion && enemyChampion === known.vsChampion;
}
