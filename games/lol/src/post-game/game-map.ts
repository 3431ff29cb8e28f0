import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { MatchLaneType, MatchTowerType } from './match-timeline';

export const LolMapRegion = {
  TOP_LANE: 'TOP_LANE',
  MID_LANE: 'MID_LANE',
  BOT_LANE: 'BOT_LANE',
  BLUE_BASE: 'BLUE_BASE',
  RED_BASE: 'RED_BASE',
  BLUE_TOP_JUNGLE: 'BLUE_TOP_JUNGLE',
  BLUE_BOT_JUNGLE: 'BLUE_BOT_JUNGLE',
  RED_TOP_JUNGLE: 'RED_TOP_JUNGLE',
  RED_BOT_JUNGLE: 'RED_BOT_JUNGLE',
  BOT_RIVER: 'BOT_RIVER',
  TOP_RIVER: 'TOP_RIVER',
  UNKNOW: 'UNKNOW',
} as const;
export type LolMapRegion = EnumValue<typeof LolMapRegion>;

export const LolBuildings = {
  OUTER_TOP_TURRET: 'OUTER_TOP_TURRET',
  INNER_TOP_TURRET: 'INNER_TOP_TURRET',
  BASE_TOP_TURRET: 'BASE_TOP_TURRET',
  OUTER_MID_TURRET: 'OUTER_MID_TURRET',
  INNER_MID_TURRET: 'INNER_MID_TURRET',
  BASE_MID_TURRET: 'BASE_MID_TURRET',
  OUTER_BOT_TURRET: 'OUTER_BOT_TURRET',
  INNER_BOT_TURRET: 'INNER_BOT_TURRET',
  BASE_BOT_TURRET: 'BASE_BOT_TURRET',
  NEXUS_BOT_TURRET: 'NEXUS_BOT_TURRET',
  NEXUS_TOP_TURRET: 'NEXUS_TOP_TURRET',
  FOUNTAIN: 'FOUNTAIN',
} as const;
export type LolBuildings = EnumValue<typeof LolBuildings>;

/** On Summoner's Rift, in map units from the corner of the blue base. */
export type MapCoords = readonly [x: number, y: number];

/** Where the towers of team 100 stand, the blue side. */
export const orderTowers: Readonly<Record<LolBuildings, MapCoords>> = {
  OUTER_TOP_TURRET: [981, 10441],
  INNER_TOP_TURRET: [1512, 6699],
  BASE_TOP_TURRET: [1169, 4287],
  OUTER_MID_TURRET: [5846, 6396],
  INNER_MID_TURRET: [5048, 4812],
  BASE_MID_TURRET: [3651, 3696],
  OUTER_BOT_TURRET: [10504, 1029],
  INNER_BOT_TURRET: [6919, 1483],
  BASE_BOT_TURRET: [4281, 1253],
  NEXUS_BOT_TURRET: [2177, 1807],
  NEXUS_TOP_TURRET: [1748, 2270],
  FOUNTAIN: [250, 250],
};

/** Where the towers of team 200 stand, the red side. */
export const chaosTowers: Readonly<Record<LolBuildings, MapCoords>> = {
  OUTER_TOP_TURRET: [4318, 13875],
  INNER_TOP_TURRET: [7943, 13411],
  BASE_TOP_TURRET: [10481, 13650],
  OUTER_MID_TURRET: [8955, 8510],
  INNER_MID_TURRET: [9767, 10113],
  BASE_MID_TURRET: [11134, 11207],
  OUTER_BOT_TURRET: [13866, 4505],
  INNER_BOT_TURRET: [13327, 8226],
  BASE_BOT_TURRET: [13624, 10572],
  NEXUS_BOT_TURRET: [13052, 12612],
  NEXUS_TOP_TURRET: [12611, 13084],
  FOUNTAIN: [15000, 15000],
};

/** Where a timeline that the app has rebuilt puts the events whose place it does not know. */
export const MAP_CENTRE = { x: chaosTowers.FOUNTAIN[0] / 2, y: chaosTowers.FOUNTAIN[1] / 2 } as const;

const TURRETS: Partial<Record<MatchLaneType, Partial<Record<MatchTowerType, LolBuildings>>>> = {
  TOP_LANE: {
    OUTER_TURRET: 'OUTER_TOP_TURRET',
    INNER_TURRET: 'INNER_TOP_TURRET',
    BASE_TURRET: 'BASE_TOP_TURRET',
  },
  BOT_LANE: {
    OUTER_TURRET: 'OUTER_BOT_TURRET',
    INNER_TURRET: 'INNER_BOT_TURRET',
    BASE_TURRET: 'BASE_BOT_TURRET',
  },
  MID_LANE: {
    OUTER_TURRET: 'OUTER_MID_TURRET',
    INNER_TURRET: 'INNER_MID_TURRET',
    BASE_TURRET: 'BASE_MID_TURRET',
    // A timeline does not tell the two apart.
    NEXUS_TURRET: 'NEXUS_BOT_TURRET',
  },
};

/** (0, 0) for a turret that is not known. */
export function getTowerCoords(
  teamId: number,
  laneType: MatchLaneType,
  towerType: MatchTowerType,
): MapCoords {
  const building = TURRETS[laneType]?.[towerType];
  if (!teamId || !building) return [0, 0];
  return (teamId === 100 ? orderTowers : chaosTowers)[building];
}
