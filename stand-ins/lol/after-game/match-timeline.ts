/*
 * Retells a chronicle as the match history's timeline. The match is cut into frames of a minute,
 * each with everybody's standing at that moment and the incidents since the frame before. An
 * incident becomes a kill, monster or building event, and what the plot lacks, such as places on
 * the map, is filled in with fixed or looked-up values.
 */
import { getTowerCoords } from '@corvantile/game-lol/post-game/game-map';
import type {
  MatchLaneType,
  MatchParticipantFrame,
  MatchTimelineData,
  MatchTimelineEvent,
  MatchTowerType,
} from '@corvantile/game-lol/post-game/match-timeline';
import type { Participant } from '../match/line-up';
import type { Chronicle } from '../running-game/chronicle';
import type { Hunt, Incident, Lane, Razing } from '../running-game/plots/plot';
import { allIncidentsOf, participantIdOf, teamIdOf } from './final-figures';

const LANES: Record<Lane, MatchLaneType> = { top: 'TOP_LANE', middle: 'MID_LANE', bottom: 'BOT_LANE' };
/**
 * The empty type of an inhibitor is relied on in `razingOf`, which tells inhibitors from turrets
 * by it.
 */
const TOWERS: Record<Razing['building'], MatchTowerType> = {
  outer: 'OUTER_TURRET',
  inner: 'INNER_TURRET',
  base: 'BASE_TURRET',
  inhibitor: '',
  'first-nexus-turret': 'NEXUS_TURRET',
  'second-nexus-turret': 'NEXUS_TURRET',
};
const MONSTERS: Record<Hunt['monster'], string> = {
  Dragon: 'DRAGON',
  Herald: 'RIFTHERALD',
  Baron: 'BARON_NASHOR',
  Horde: 'HORDE',
};

/** A frame at the start, one after each minute, and one at the end. */
export function matchTimelineOf(chronicle: Chronicle): MatchTimelineData {
  const { mode, participants } = chronicle.match;
  // A match of 150 seconds gets frames at 0, 60, 120 and 150. One of exactly 120 ends with the
  // frame at 120, without a second one for the end.
  const times = Array.from({ length: Math.ceil(mode.length / 60) + 1 }, (_, minute) =>
    Math.min(minute * 60, mode.length),
  );
  // A frame takes what came after the frame before it, up to and including its own time, so
  // nothing is told twice: an incident at 60 belongs to the second frame. The first frame has no
  // events.
  const frames = times.map((time, index) => ({
    events: allIncidentsOf(chronicle)
      .filter(({ at }) => at > (times[index - 1] ?? 0) && at <= time)
      .map(eventOf),
    participantFrames: Object.fromEntries(
      participants.map((one) => [participantIdOf(one), participantFrameOf(chronicle, one, time)]),
    ),
    timestamp: time * 1000,
  }));
  return { frames };
}

function participantFrameOf(
  chronicle: Chronicle,
  participant: Participant,
  time: number,
): MatchParticipantFrame {
  const { currentGold, goldEarned, level, minions, monsters } = chronicle.standingOf(participant, time);
  // The plot doesn't say where anybody is between the fights: each stands on the own side of the middle lane.
  const place = teamIdOf(participant) === 100 ? 6500 : 8300;
  // Gold is cut to whole numbers. The experience is the least that the level needs: 280 at level
  // 2, and 2 * (180 + 150) = 660 at level 3, which is 280 + 380.
  return {
    currentGold: Math.floor(currentGold),
    dominionScore: 0,
    jungleMinionsKilled: monsters,
    level,
    minionsKilled: minions,
    participantId: participantIdOf(participant),
    position: { x: place, y: place },
    teamScore: 0,
    totalGold: Math.floor(goldEarned),
    // The game asks 280 for the second level, and 100 more for each next one.
    xp: (level - 1) * (180 + 50 * level),
  };
}

function eventOf(incident: Incident): MatchTimelineEvent {
  // Every event carries all of these fields, empty where they don't apply. The spread of `common`
  // must come first, so that each kind can put its own values over the empty ones.
  const common = {
    assistingParticipantIds: incident.assisters.map(participantIdOf),
    buildingType: '',
    itemId: 0,
    killerId: participantIdOf(incident.killer),
    laneType: '',
    monsterSubType: '',
    monsterType: '',
    participantId: 0,
    skillSlot: 0,
    teamId: 0,
    timestamp: Math.round(incident.at * 1000),
    towerType: '',
    victimId: 0,
  } as const;
  if (incident.kind === 'kill')
    return {
      ...common,
      type: 'CHAMPION_KILL',
      position: incident.position,
      victimId: participantIdOf(incident.victim),
    };
  if (incident.kind === 'monster') return { ...common, type: 'ELITE_MONSTER_KILL', ...huntOf(incident) };
  return { ...common, type: 'BUILDING_KILL', ...razingOf(incident) };
}

function huntOf({ monster, dragonType }: Hunt) {
  // A monster without a dragon type gets an empty subtype. All but the dragon are placed at the
  // same spot.
  return {
    monsterType: MONSTERS[monster],
    monsterSubType: dragonType ? `${dragonType.toUpperCase()}_DRAGON` : '',
    position: monster === 'Dragon' ? { x: 9866, y: 4414 } : { x: 5007, y: 10_471 },
  };
}

function razingOf({ killer, lane, building }: Razing) {
  // The team named here is the one that lost the building, so it is the opposite of the killer's:
  // a killer of team 100 gives 200.
  const teamId = teamIdOf(killer) === 100 ? 200 : 100;
  const [laneType, towerType] = [LANES[lane], TOWERS[building]];
  // An inhibitor stands right behind its lane's last turret.
  const [x, y] = getTowerCoords(teamId, laneType, towerType || 'BASE_TURRET');
  const buildingType = towerType ? 'TOWER_BUILDING' : 'INHIBITOR_BUILDING';
  return { buildingType, laneType, towerType, teamId, position: { x, y } } as const;
}
