/*
 * Puts one player's end-of-game figures into the form of the match history. Each figure may stand
 * under the history's own name or under the end screen's key, and the history's name is tried
 * first. `mapPlayerStats` gathers them as name and value pairs, drops the undefined ones, and then
 * sets the ids and flags on top.
 */
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { LivePlayerObjectiveStats } from '@corvantile/game-lol/live-data/live-game-state';
import type { EndOfGameFigures } from '@corvantile/game-lol/post-game/end-of-game-stats';
import { END_OF_GAME_STAT_KEYS, type MatchPlayerStats } from '@corvantile/game-lol/post-game/match-details';

/**
 * `upTo(3)` gives 0, 1, 2.
 */
const upTo = (length: number) => Array.from({ length }, (_, index) => index);

/**
 * Four pairs for each of six slots, 24 in all: slot 0 gives `perk0` with `PERK0`, then `perk0Var1`
 * with `PERK0_VAR1`, and so on to 3.
 */
const RUNE_KEYS = upTo(6).flatMap((slot) => [
  [`perk${slot}`, `PERK${slot}`] as const,
  ...[1, 2, 3].map((n) => [`perk${slot}Var${n}`, `PERK${slot}_VAR${n}`] as const),
]);

/** The end screen has them under no name but the match history's, if at all. */
const HISTORY_FIGURES = [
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

/** Reads one figure of a player, or its sum over a team. */
export function readFigure(
  stats: EndOfGameFigures,
  name: keyof typeof END_OF_GAME_STAT_KEYS,
): number | undefined {
  // With `??`, a 0 under the first name counts as found and the second is not read.
  return stats[name] ?? stats[END_OF_GAME_STAT_KEYS[name]];
}

export function mapPlayerStats(
  stats: EndOfGameFigures,
  items: readonly number[],
  participantId: number,
  liveStats: LivePlayerObjectiveStats = {},
): MatchPlayerStats {
  // The items become `item0` to `item6`, and more than seven are cut off. Figures known only to
  // the history fall back to 0, while the others stay undefined and are filtered out below.
  const figures: (readonly [name: string, value: number | undefined])[] = [
    ...objectKeys(END_OF_GAME_STAT_KEYS).map((name) => [name, readFigure(stats, name)] as const),
    ...RUNE_KEYS.map(([name, key]) => [name, stats[name] ?? stats[key]] as const),
    ...items.slice(0, 7).map((item, slot) => [`item${slot}`, item] as const),
    ...HISTORY_FIGURES.map((name) => [name, stats[name] ?? 0] as const),
  ];
  // The end-of-game figures win over what was seen live, even when they say 0; the live ones count
  // only where the figure is absent.
  const wasFirst = (name: keyof LivePlayerObjectiveStats) => Boolean(stats[name] ?? liveStats[name]);
  // The spread comes first so that the fields after it win over figures of the same name. The
  // flags use `||`, so either spelling being set is enough.
  return {
    ...Object.fromEntries(figures.filter(([, value]) => value !== undefined)),
    participantId,
    win: Boolean(stats.win || stats.WIN),
    gameEndedInEarlySurrender: Boolean(
      stats.gameEndedInEarlySurrender || stats.GAME_ENDED_IN_EARLY_SURRENDER,
    ),
    gameEndedInSurrender: Boolean(stats.gameEndedInSurrender || stats.GAME_ENDED_IN_SURRENDER),
    teamEarlySurrendered: Boolean(stats.teamEarlySurrendered || stats.TEAM_EARLY_SURRENDERED),
    causedEarlySurrender: false,
    earlySurrenderAccomplice: false,
    firstBloodAssist: wasFirst('firstBloodAssist'),
    firstBloodKill: wasFirst('firstBloodKill'),
    firstInhibitorAssist: wasFirst('firstInhibitorAssist'),
    firstInhibitorKill: wasFirst('firstInhibitorKill'),
    firstTowerAssist: wasFirst('firstTowerAssist'),
    firstTowerKill: wasFirst('firstTowerKill'),
  };
}
