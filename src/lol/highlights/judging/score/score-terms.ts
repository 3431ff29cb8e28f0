// The three terms of a highlight's score. Each is above 0 when it went well for the player's team. The players are in
// the order of the match history.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import type { ByEventName, LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import { MAP_CENTRE } from '@corvantile/game-lol/post-game/game-map';
import type { MatchTimelineEvent } from '@corvantile/game-lol/post-game/match-timeline';
import type { Fight, Lineup } from './fight';

const TEAM_SIZE = 5;
const MAP_SIZE = 15_000;

/** The gold for ending a streak of 0 to 9 kills. */
const WorthMap = [400, 500, 600, 700, 800, 900, 1000, 1100, 1200, 1300];
const STREAK_STEP_GOLD = 100;
/** So much gold is one point. */
const ShutdownKillScoreConst = 533;

const TURRET_WORTH = new Map([
  ['OUTER_TURRET', 0.05],
  ['INNER_TURRET', 0.1],
  ['BASE_TURRET', 0.15],
  ['NEXUS_TURRET', 0.1],
]);
const INHIBITOR_WORTH = 0.15;
const MONSTER_WORTH = new Map([
  ['BARON_NASHOR', 0.15],
  ['DRAGON', 0.05],
  ['RIFTHERALD', 0.05],
]);
const ELDER_DRAGON_WORTH = 0.15;

/** The timeline numbers the players from 1; 0 is nobody. */
export function playerOf(
  players: readonly LivePlayer[],
  participantId: Nullable<number>,
): LivePlayer | undefined {
  return players[(participantId ?? 0) - 1];
}

/** A kill is worth more the longer the victim had been killing without dying. One by no player counts against. */
export function calcShutdownKill(
  event: MatchTimelineEvent,
  lineup: Lineup,
  killSpree: ByEventName<number>,
): number {
  if (event.type !== 'CHAMPION_KILL') return 0;
  const victim = playerOf(lineup.players, event.victimId);
  const streak = ownValue(killSpree, victim?.gameName) ?? 0;
  const gold = WorthMap[streak] ?? WorthMap.at(-1)! + STREAK_STEP_GOLD * (streak - WorthMap.length);
  return signed(gold / ShutdownKillScoreConst, playerOf(lineup.players, event.killerId), lineup);
}

export function calcObjectiveScore(event: MatchTimelineEvent, lineup: Lineup): number {
  if (event.type === 'BUILDING_KILL' && event.position)
    return signed(buildingWorth(event), razerOf(event, lineup), lineup);
  if (event.type === 'ELITE_MONSTER_KILL' && event.killerId)
    return signed(monsterWorth(event), playerOf(lineup.players, event.killerId), lineup);
  return 0;
}

/**
 * The team's share of the spent gold that is still alive after the fight, less its share of the players, and a tenth for
 * each death.
 */
export function calcSurviveScore(
  { activePlayer, players }: Lineup,
  fight: Fight,
  spentGold: readonly number[],
): number {
  const allies = players.filter(({ team }) => team === activePlayer.team);
  if (fight.allyDeaths.length === allies.length) return -0.5;
  let [ofAllies, total] = [0, 0];
  for (const [slot, player] of players.entries()) {
    const gold = fight.allDeathsMap[slot] ? 0 : (spentGold[slot] ?? 0);
    total += gold;
    if (player?.team === activePlayer.team) ofAllies += gold;
  }
  const evenShare = allies.length / players.filter(Boolean).length;
  // Where no gold is known the teams count as even.
  const share = total === 0 ? evenShare : ofAllies / total;
  return share - evenShare + 0.1 * (fight.enemyDeaths.length - fight.allyDeaths.length);
}

/** In seconds. The wait grows with the level, and from minute 15 on with each half minute of the match. */
export function respawnTime(level: number, deathTime: number): number {
  const minutes = deathTime / 60;
  const base = level * 2.5 + 7.5;
  if (minutes >= 53.5) return Math.round(1.5 * base);
  const growth = (from: number, percent: number) => (base / 100) * Math.max(minutes - from, 0) * 2 * percent;
  return Math.round(base + growth(15, 0.425) + growth(30, 0.3) + growth(45, 1.45));
}

function signed(worth: number, winner: LivePlayer | undefined, { activePlayer }: Lineup): number {
  return winner?.team === activePlayer.team ? worth : -worth;
}

/** A player of the team that has gained by a building's fall. */
function razerOf(
  { position, killerId, assistingParticipantIds }: MatchTimelineEvent,
  { players }: Lineup,
): LivePlayer | undefined {
  // A rebuilt timeline has no place for an inhibitor, and each would count for the second team.
  if (isDeepEqual(position, MAP_CENTRE))
    return playerOf(players, [killerId, ...(assistingParticipantIds ?? [])].find(Boolean));
  // A building beyond the map's diagonal was the second team's.
  return players[position.y > MAP_SIZE - position.x ? 0 : TEAM_SIZE];
}

function buildingWorth({ towerType, buildingType }: MatchTimelineEvent): number {
  if (buildingType === 'INHIBITOR_BUILDING') return INHIBITOR_WORTH;
  return TURRET_WORTH.get(towerType) ?? 0;
}

function monsterWorth({ monsterType, monsterSubType }: MatchTimelineEvent): number {
  if (monsterType === 'DRAGON' && monsterSubType === 'ELDER_DRAGON') return ELDER_DRAGON_WORTH;
  return MONSTER_WORTH.get(monsterType) ?? 0;
}
