import type { LivePlayerObjectiveStats } from '@corvantile/game-lol/live-data/live-game-state';
import type { EndOfGameFigures } from '@corvantile/game-lol/post-game/end-of-game-stats';
import { END_OF_GAME_STAT_KEYS, type MatchPlayerStats } from '@corvantile/game-lol/post-game/match-details';

const upTo = (length: number) => Array.from({ length }, (_, index) => index);

const RUNE_KEYS = upTo(6).flatMap((slot) => [
  [`perk${slot}`, `PERK${slot}`] as const,
  ...[1, 2, 3].map((n) => [`perk${slot}Var${n}`, `PERK${slot}_VAR${n}`] as const),
]);
const COPIED = [...Object.entries(END_OF_GAME_STAT_KEYS), ...RUNE_KEYS];

/** The match history has them, and the end screen does not. */
const UNKNOWN_FIGURES = [
  'combatPlayerScore',
  'doubleKills',
  'goldSpent',
  'killingSprees',
  'longestTimeSpentLiving',
  'objectivePlayerScore',
  'pentaKills',
  ...upTo(10).map((n) => `playerScore${n}`),
  'quadraKills',
  'totalPlayerScore',
  'totalScoreRank',
  'totalUnitsHealed',
  'tripleKills',
  'unrealKills',
];

export function mapPlayerStats(
  stats: EndOfGameFigures,
  items: readonly number[],
  participantId: number,
  liveStats: LivePlayerObjectiveStats = {},
): MatchPlayerStats {
  const figures: (readonly [name: string, value: number | undefined])[] = [
    ...COPIED.map(([name, key]) => [name, stats[key]] as const),
    ...items.slice(0, 7).map((item, slot) => [`item${slot}`, item] as const),
    ...UNKNOWN_FIGURES.map((name) => [name, 0] as const),
  ];
  return {
    ...Object.fromEntries(figures.filter(([, value]) => value !== undefined)),
    participantId,
    win: stats.WIN === 1,
    gameEndedInEarlySurrender: Boolean(stats.GAME_ENDED_IN_EARLY_SURRENDER),
    gameEndedInSurrender: Boolean(stats.GAME_ENDED_IN_SURRENDER),
    teamEarlySurrendered: Boolean(stats.TEAM_EARLY_SURRENDERED),
    causedEarlySurrender: false,
    earlySurrenderAccomplice: false,
    firstBloodAssist: Boolean(liveStats.firstBloodAssist),
    firstBloodKill: Boolean(liveStats.firstBloodKill),
    firstInhibitorAssist: Boolean(liveStats.firstInhibitorAssist),
    firstInhibitorKill: Boolean(liveStats.firstInhibitorKill),
    firstTowerAssist: Boolean(liveStats.firstTowerAssist),
    firstTowerKill: Boolean(liveStats.firstTowerKill),
  };
}
