// The live events tell no positions, so a kill is looked up in the client's timeline.

import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { ChampionKillEvent } from '@corvantile/game-lol/live-data/game-events';
import { LolMapRegion, type MapCoords } from '@corvantile/game-lol/post-game/game-map';
import type { MatchFacts } from '../match-facts';
import { getRegionFromCoords } from './map-regions';

/** A tower's reach, in map units. */
const TowerRadius = 750;
/** The two sources' clocks differ by less. */
const SAME_KILL_MS = 2000;

/** Whether the kill fell within reach of an enemy tower that still stood. */
export function isUnderEnemyTower(kill: ChampionKillEvent, facts: MatchFacts): boolean {
  const place = findTimelineKillCoords(kill, facts);
  const tower =
    place && facts.enemiesTowersCoords.find(([x, y]) => Math.hypot(x - place[0], y - place[1]) < TowerRadius);
  if (!tower) return false;
  const fall = facts.buildingKillEvents.find(
    ({ position }) => position?.x === tower[0] && position.y === tower[1],
  );
  return !fall || fall.timestamp / SECOND > kill.eventTime;
}

/** Whether the kill fell outside the region in which that player began the match. */
export function isAwayFromLaneOf(gameName: string, kill: ChampionKillEvent, facts: MatchFacts): boolean {
  const place = findTimelineKillCoords(kill, facts);
  const lane = facts.initialLaneMap.get(facts.gameNameToPidMap.get(gameName) ?? 0);
  // A timeline that the app has rebuilt knows no lanes, and every early kill would pass for a roam.
  return !!place && !!lane && lane !== LolMapRegion.UNKNOW && getRegionFromCoords(...place) !== lane;
}

/** Null unless killer and victim are both players. A kill that the timeline lacks lies at (0, 0). */
function findTimelineKillCoords(kill: ChampionKillEvent, facts: MatchFacts): MapCoords | null {
  const killerId = facts.gameNameToPidMap.get(kill.killerGameName);
  const victimId = facts.gameNameToPidMap.get(kill.victimGameName);
  if (!killerId || !victimId) return null;
  let place: MapCoords = [0, 0];
  let nearest = SAME_KILL_MS;
  for (const event of facts.championKillEvents) {
    const distance = Math.abs(event.timestamp - kill.eventTime * SECOND);
    if (event.killerId !== killerId || event.victimId !== victimId || distance >= nearest || !event.position)
      continue;
    place = [event.position.x, event.position.y];
    nearest = distance;
  }
  return place;
}
