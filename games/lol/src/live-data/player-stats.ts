// The figures of the overlay's performance tracker. Game times are in seconds.

import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { calcKDA } from '@corvantile/corv-shared/common/utils/math';
import { getStartGold } from '../rules/match/queues';
import type { LiveActivePlayer, LivePlayer, LivePlayerItem } from './live-game-state';

type Scorer = Pick<LivePlayer, 'team' | 'scores'>;

/** The first minute counts as a whole one, so that its first coin is no record. */
function perMinute(amount: number, gameTime: number): number {
  return amount / Math.max(gameTime / 60, 1) || 0;
}

/** What the player's items cost. */
export function calcPlayerNetworth(
  player: Nullable<{ items: readonly Pick<LivePlayerItem, 'count' | 'totalCost'>[] }>,
): number {
  return player?.items.reduce((sum, { count, totalCost }) => sum + count * totalCost, 0) ?? 0;
}

/** Gold per minute. The game doesn't tell what was earned, so it is taken as what is held and what was spent. */
export function calcPlayerGPM(
  queueType: Nullable<GameQueueType>,
  { currentGold = 0 }: Partial<Pick<LiveActivePlayer, 'currentGold'>>,
  networth: number,
  gameTime: number,
): number {
  return Math.floor(perMinute(Math.max(networth + currentGold - getStartGold(queueType), 0), gameTime));
}

/** Creep score per minute. */
export function calcPlayerCSM(creepScore: Nullable<number>, gameTime: number): number {
  return perMinute(Math.max(creepScore ?? 0, 0), gameTime);
}

export function calcPlayerKDA(player: Nullable<Pick<LivePlayer, 'scores'>>): number {
  if (!player) return 0;
  const { kills, deaths, assists } = player.scores;
  return calcKDA(kills, deaths, assists) || 0;
}

/** Ward score per minute. */
export function calcPlayerWPM(wardScore: number, gameTime: number): number {
  return perMinute(wardScore, gameTime);
}

/** Kill participation: in how many percent of the team's kills the player had a hand. */
export function calcPlayerKP(players: Nullable<readonly Scorer[]>, player: Nullable<Scorer>): number {
  if (!players || !player) return 0;
  const teamKills = players.reduce(
    (sum, { team, scores }) => sum + (team === player.team ? scores.kills : 0),
    0,
  );
  return teamKills > 0 ? ((player.scores.kills + player.scores.assists) / teamKills) * 100 || 0 : 0;
}
