// The blue base fills the corner at (0, 0) and the red one the corner near (15000, 15000).

import { LolMapRegion as Region, type MapCoords } from '@corvantile/game-lol/post-game/game-map';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';

/**
 * The corners in order along the edge. The last one joins the first by itself, so the first is not
 * written twice.
 */
type Ring = readonly MapCoords[];

/** In milliseconds. Until then the players keep to the places that their roles give them. */
const PeriodForInitialLane = 301_000;

const TEAMS = [
  [1, 2, 3, 4, 5],
  [6, 7, 8, 9, 10],
];
const LANES = [Region.TOP_LANE, Region.MID_LANE, Region.BOT_LANE];

/** Where two overlap, the earlier one holds. */
// prettier-ignore
const RINGS: readonly [Region, Ring][] = [
  [Region.TOP_LANE, [[0, 5000], [0, 14800], [9800, 14800], [9800, 13200], [2900, 12500], [2100, 11600], [1700, 5000]]],
  [Region.MID_LANE, [[3600, 4500], [4500, 3800], [11300, 10500], [10500, 11300]]],
  [Region.BOT_LANE, [[5000, 0], [14800, 0], [14800, 9800], [13250, 9800], [13000, 4000], [11700, 2200], [5000, 1700]]],
  [Region.BLUE_BASE, [[0, 0], [0, 5000], [1700, 5000], [3600, 4500], [4500, 3800], [5000, 1700], [5000, 0]]],
  [Region.RED_BASE, [[14800, 14800], [10250, 14800], [10250, 13250], [10600, 11400], [11400, 10600], [13250, 10250], [15000, 10250], [15000, 15000]]],
  [Region.BLUE_TOP_JUNGLE, [[3600, 4500], [1700, 5000], [2100, 11600], [4000, 9200], [5400, 8600], [6400, 7600]]],
  [Region.BLUE_BOT_JUNGLE, [[4500, 3800], [4800, 1700], [11800, 2200], [11000, 3800], [9600, 3800], [9500, 4800], [7500, 6500]]],
  [Region.RED_TOP_JUNGLE, [[10500, 11300], [9800, 13200], [2900, 12500], [4200, 10500], [5000, 11300], [5600, 10850], [5750, 10000], [7300, 8200]]],
  [Region.RED_BOT_JUNGLE, [[11400, 10600], [13250, 10250], [13000, 4000], [12700, 3200], [11500, 4800], [10000, 6000], [8300, 7400]]],
  [Region.BOT_RIVER, [[11800, 2200], [11000, 3800], [9600, 3800], [9500, 4800], [7500, 6500], [8300, 7400], [10000, 6000], [11500, 4800], [12700, 3200]]],
  [Region.TOP_RIVER, [[2100, 11600], [2900, 12500], [4200, 10500], [5000, 11300], [5600, 10850], [5750, 10000], [7300, 8200], [6400, 7600], [5400, 8600], [4000, 9200]]],
];

export function getRegionFromCoords(x: number, y: number): Region {
  return RINGS.find(([, ring]) => pointInPolygon([x, y], ring))?.[0] ?? Region.UNKNOW;
}

/** Where each participant began the match. Later frames are read only until both teams' roles are clear. */
export function getInitialLane({ frames }: MatchTimelineData): Map<number, Region> {
  const lanes = new Map<number, Region>();
  for (const { timestamp, participantFrames } of frames) {
    const isLaning = timestamp <= PeriodForInitialLane;
    // Checked before a late frame is read: a jungler seen in a lane there would lose the jungle,
    // since isBetter then prefers a lane to it.
    if (!isLaning && isTeamsRolesDefined(lanes)) break;
    for (const { participantId, position } of Object.values(participantFrames ?? {})) {
      const known = lanes.get(participantId) ?? Region.UNKNOW;
      const seen = position ? getRegionFromCoords(position.x, position.y) : Region.UNKNOW;
      // Until the limit the latest lane or jungle wins, while base and river leave the earlier
      // value. After it a lane counts only for a player who has none yet: MID_LANE stays when
      // BOT_LANE is seen, but UNKNOW or a jungle gives way.
      const isBetter = isLaning ? isLane(seen) || isJungle(seen) : isLane(seen) && !isLane(known);
      lanes.set(participantId, isBetter ? seen : known);
    }
  }
  return lanes;
}

/**
 * Two players may share a lane, so a team is clear with three lanes, a jungle and no UNKNOW. Ids
 * without an entry drop out, yet an empty map stays unclear, since its lanes are missing.
 */
function isTeamsRolesDefined(lanes: ReadonlyMap<number, Region>): boolean {
  return TEAMS.every((ids) => {
    const regions = ids.flatMap((id) => lanes.get(id) ?? []);
    return (
      !regions.includes(Region.UNKNOW) &&
      LANES.every((lane) => regions.includes(lane)) &&
      regions.some(isJungle)
    );
  });
}

/**
 * Goes by the end of the enum's text, so the values must keep it; bases, rivers and UNKNOW end
 * otherwise.
 */
function isLane(region: Region): boolean {
  return region.endsWith('LANE');
}

function isJungle(region: Region): boolean {
  return region.endsWith('JUNGLE');
}

/** Inside, a ray to the right crosses an odd number of edges. */
function pointInPolygon([x, y]: MapCoords, ring: Ring): boolean {
  const crossed = ring.filter(([x1, y1], index) => {
    const [x2, y2] = ring.at(index - 1)!;
    // An edge counts when its ends lie on different sides of y, so a level edge is skipped before
    // y2 - y1 could divide by zero. For (6000, 6500) the long sides of MID_LANE are met at x of
    // about 5629 and 7240; only the second is to the right, so the point is inside.
    return y1 > y !== y2 > y && x < ((x2 - x1) * (y - y1)) / (y2 - y1) + x1;
  });
  // The ray alone takes (0, 7000) for inside TOP_LANE, as it meets just the right side, at about
  // 1821. The box turns the point down, because no corner has an x below 0.
  return crossed.length % 2 === 1 && pointInBoundingBox([x, y], ring);
}

/** The border is outside. */
function pointInBoundingBox(point: MapCoords, ring: Ring): boolean {
  return ([0, 1] as const).every(
    (axis) =>
      ring.some((corner) => corner[axis] < point[axis]) && ring.some((corner) => corner[axis] > point[axis]),
  );
}
