import type { MatchLaneType, MatchTowerType } from '@corvantile/game-lol/post-game/match-timeline';

// The game names a building by owner, lane and place. Until 2024: `Turret_T1_L_03_A`, `Barracks_T2_C1`.
// Since: `Turret_TOrder_L2_P3_3795288474`, `Inhib_TChaos_L1_P1_2786523670`.

type Table<Value> = Partial<Record<string, Value>>;

const LANES: Table<MatchLaneType> = { L0: 'BOT_LANE', L1: 'MID_LANE', L2: 'TOP_LANE' };
const OLD_TURRET_LANES: Table<MatchLaneType> = { L: 'TOP_LANE', C: 'MID_LANE', R: 'BOT_LANE' };
const OLD_INHIBITOR_LANES: Table<MatchLaneType> = { L1: 'TOP_LANE', C1: 'MID_LANE', R1: 'BOT_LANE' };

const PLACES: Table<MatchTowerType> = {
  P1: 'BASE_TURRET',
  P2: 'INNER_TURRET',
  P3: 'OUTER_TURRET',
  P4: 'NEXUS_TURRET',
  P5: 'NEXUS_TURRET',
};
/** Counted outward from the nexus, whose two turrets belong to the middle lane. */
const OLD_MID_PLACES: Table<MatchTowerType> = {
  '01': 'NEXUS_TURRET',
  '02': 'NEXUS_TURRET',
  '03': 'BASE_TURRET',
  '04': 'INNER_TURRET',
  '05': 'OUTER_TURRET',
};
const OLD_SIDE_PLACES: Table<MatchTowerType> = {
  ...OLD_MID_PLACES,
  '01': 'BASE_TURRET',
  '02': 'INNER_TURRET',
  '03': 'OUTER_TURRET',
};

/** ARAM's map has one lane, whatever the names say, and each side counted its turrets in a way of its own. */
const OLD_ARAM_PLACES: Table<MatchTowerType> = {
  C_08: 'OUTER_TURRET',
  C_07: 'BASE_TURRET',
  L_01: 'OUTER_TURRET',
  L_02: 'BASE_TURRET',
  L_03: 'NEXUS_TURRET',
  L_04: 'NEXUS_TURRET',
};

export function readTurretName(
  name: string,
  isAram: boolean,
): { laneType: MatchLaneType; towerType: MatchTowerType } {
  const [, , lane = '', place = ''] = name.split('_');
  if (isAram && lane)
    return { laneType: 'MID_LANE', towerType: PLACES[place] ?? OLD_ARAM_PLACES[`${lane}_${place}`] ?? '' };
  const towerType = PLACES[place] ?? (lane === 'C' ? OLD_MID_PLACES : OLD_SIDE_PLACES)[place] ?? '';
  return { laneType: LANES[lane] ?? OLD_TURRET_LANES[lane] ?? '', towerType };
}

export function readInhibitorLane(name: string): MatchLaneType {
  const [, owner, lane = ''] = name.split('_');
  // "L1" was the top lane, and is now the middle one.
  const isRenamed = owner === 'TOrder' || owner === 'TChaos';
  return (isRenamed ? LANES : OLD_INHIBITOR_LANES)[lane] ?? '';
}
