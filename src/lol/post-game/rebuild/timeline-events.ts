/*
 * Turns single live game events into events of the match history's timeline. `mapEvent` finds out
 * the kind of event and collects what is particular to it, and `mapKill` lays that over a full set
 * of neutral defaults. Names become participant ids through the map that the caller hands in;
 * nothing is kept between calls.
 */
import {
  getTurretSide,
  isChampionKillEvent,
  isInhibitorKillEvent,
  isMonsterKillEvent,
  isTurretKillEvent,
  type LiveGameEvent,
  type MonsterKillEvent,
  type TurretKillEvent,
} from '@corvantile/game-lol/live-data/game-events';
import { getTowerCoords, MAP_CENTRE } from '@corvantile/game-lol/post-game/game-map';
import type { MatchTimelineEvent } from '@corvantile/game-lol/post-game/match-timeline';
import { readInhibitorLane, readTurretName } from './building-names';

/** Participant ids by the names in the game's events. */
export type ParticipantIds = ReadonlyMap<string, number>;

/**
 * Those live events that list assisters, which is what `mapKill` needs besides a killer.
 */
type Kill = Extract<LiveGameEvent, { assistersGameNames: string[] }>;
type Particulars = Pick<MatchTimelineEvent, 'type'> & Partial<MatchTimelineEvent>;

const BARON_PIT = { x: 5430, y: 10_384 };
const TEAM_IDS = { ORDER: 100, CHAOS: 200 };

/**
 * The record is keyed by the event names, so a new kind of monster event doesn't compile until it
 * has an entry here.
 */
const MONSTERS: Record<MonsterKillEvent['eventName'], Partial<MatchTimelineEvent>> = {
  BaronKill: { monsterType: 'BARON_NASHOR', position: BARON_PIT },
  HeraldKill: { monsterType: 'RIFTHERALD', position: BARON_PIT },
  // The live state doesn't keep a dragon's kind.
  DragonKill: { monsterType: 'DRAGON', monsterSubType: 'EARTH_DRAGON', position: { x: 9866, y: 4414 } },
};

export function timestampOf({ eventTime }: LiveGameEvent): number {
  // Seconds become whole milliseconds, cut off and not rounded: 60.0004 gives 60000. Frames are
  // cut by this same value, so an event's time always agrees with its frame.
  return Math.trunc(eventTime * 1000);
}

/** Null for what a timeline does not hold. */
export function mapEvent(
  event: LiveGameEvent,
  ids: ParticipantIds,
  isAram: boolean,
): MatchTimelineEvent | null {
  // An unknown victim is passed on as undefined, which replaces the default of 0.
  if (isChampionKillEvent(event))
    return mapKill(event, ids, { type: 'CHAMPION_KILL', victimId: ids.get(event.victimGameName) });
  if (isMonsterKillEvent(event))
    return mapKill(event, ids, { type: 'ELITE_MONSTER_KILL', ...MONSTERS[event.eventName] });
  // A turret counts only if a known player took it; one that fell to minions gives null.
  if (isTurretKillEvent(event))
    return ids.has(event.killerGameName) ? mapKill(event, ids, turretOf(event, isAram)) : null;
  if (!isInhibitorKillEvent(event)) return null;
  // On the ARAM map the lane is fixed, so the name is not read.
  const laneType = isAram ? 'MID_LANE' : readInhibitorLane(event.inhibKilled);
  return mapKill(event, ids, { type: 'BUILDING_KILL', buildingType: 'INHIBITOR_BUILDING', laneType });
}

function turretOf(event: TurretKillEvent, isAram: boolean): Particulars {
  const side = getTurretSide(event);
  // 0 stands for a side that the name doesn't tell.
  const teamId = side ? TEAM_IDS[side] : 0;
  const { laneType, towerType } = readTurretName(event.turretKilled, isAram);
  const [x, y] = getTowerCoords(teamId, laneType, towerType);
  return {
    type: 'BUILDING_KILL',
    buildingType: 'TOWER_BUILDING',
    teamId,
    laneType,
    towerType,
    position: { x, y },
  };
}

function mapKill(kill: Kill, ids: ParticipantIds, { type, ...particulars }: Particulars): MatchTimelineEvent {
  // The particulars are spread last so that they replace the defaults. An assister without an id
  // becomes null and is not removed, so the list stays as long as the event's.
  return {
    assistingParticipantIds: kill.assistersGameNames.map((name) => ids.get(name) ?? null),
    buildingType: '',
    itemId: 0,
    killerId: ids.get(kill.killerGameName),
    laneType: '',
    monsterSubType: '',
    monsterType: '',
    participantId: 0,
    position: MAP_CENTRE,
    skillSlot: 0,
    teamId: 0,
    timestamp: timestampOf(kill),
    towerType: '',
    type,
    victimId: 0,
    ...particulars,
  };
}
