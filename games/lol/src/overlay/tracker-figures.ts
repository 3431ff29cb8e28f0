// The performance tracker sets the player's figures beside the averages of a tier.

import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { calcKDA, round, toPercent } from '@corvantile/corv-shared/common/utils/math';
import { Rolename, SummonerTier } from '../api/dynamic/enums.generated';
import type { LcState } from '../live-companion/lc-state';
import type { LiveGameState } from '../live-data/live-game-state';
import {
  calcPlayerCSM,
  calcPlayerGPM,
  calcPlayerKDA,
  calcPlayerKP,
  calcPlayerNetworth,
  calcPlayerWPM,
} from '../live-data/player-stats';
import { PerformanceTrackerSlug as Slug } from '../types/desktop/settings.types';
import { findActivePlayer } from './scoreboard';
import type { PerformanceTracker } from './widget-data';

/** Creep score, gold and wards per minute, and kill participation as a fraction. */
export interface TrackerGoals extends Partial<Record<'csm' | 'gpm' | 'wpm' | 'kp', Nullable<number>>> {
  kda?: Nullable<Record<'kills' | 'deaths' | 'assists', number>>;
}

type Figure = [slug: Slug, precision: number, value: Nullable<number>, goal: Nullable<number>];

/** In seconds. Before then so little has happened that everybody is below the average. */
const COMPARISON_START = 185;
/** The summoner spell for killing monsters, which only junglers take. */
const SMITE = 11;

export function makePerformanceTrackersData(
  queueType: Nullable<GameQueueType>,
  live: Pick<LiveGameState, 'activePlayer' | 'activePlayerStats' | 'players' | 'gameData'>,
  goals: Nullable<TrackerGoals>,
  visibility: Nullable<Partial<Record<Slug, boolean>>>,
): PerformanceTracker[] {
  const { gameTime } = live.gameData;
  const player = findActivePlayer(live);
  const { csm, gpm, wpm, kp, kda } = goals ?? {};
  // The exact creep score is the provider's. The game tells it in tens.
  const creepScore = live.activePlayerStats.cs || player?.scores.creepScore;
  const figures: Figure[] = [
    [Slug.CREEP_SCORE_PER_MINUTE, 1, calcPlayerCSM(creepScore, gameTime), csm],
    [
      Slug.GOLD_PER_MINUTE,
      0,
      calcPlayerGPM(queueType, live.activePlayer, calcPlayerNetworth(player), gameTime),
      gpm,
    ],
    [Slug.KDA, 1, calcPlayerKDA(player), kda && calcKDA(kda.kills, kda.deaths, kda.assists)],
    [Slug.KILL_PARTICIPATION, 1, calcPlayerKP(live.players, player), kp && toPercent(kp)],
    [Slug.WARDS_PER_MINUTE, 1, player && calcPlayerWPM(player.scores.wardScore, gameTime), wpm],
  ];
  return figures.map(([slug, precision, value, goal], order) => ({
    slug,
    isVisible: visibility?.[slug] ?? false,
    order,
    value: value ? round(value, precision) : null,
    goalValue: goal ? round(goal, precision) : null,
    precision,
    isComparisonActive: gameTime >= COMPARISON_START,
  }));
}

/** The tier that the user has chosen, else their own, else one in the middle. */
export function definePerformanceTrackersSummonerTier(
  selected: Nullable<SummonerTier>,
  { player }: Pick<LcState, 'player'>,
): SummonerTier {
  const own = validateStrEnumValue(SummonerTier, player.queueRank?.tier.toUpperCase());
  return selected ?? (own && own !== SummonerTier.UNRANKED ? own : SummonerTier.SILVER);
}

/** Null leaves the choice to the champion's usual role. */
export function definePerformanceTrackersSummonerRole({
  player,
  alliesTeam,
}: Pick<LcState, 'player' | 'alliesTeam'>): Rolename | null {
  if (player.role) return player.role;
  const own = alliesTeam.find(({ summoner }) => summoner?.riotId === player.riotId);
  return own?.summoner?.spells?.includes(SMITE) ? Rolename.JUNGLE : null;
}
