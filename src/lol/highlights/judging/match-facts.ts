import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { TeamSide } from '@corvantile/game-lol/live-data/live-client-data';
import type {
  LiveGameState,
  LiveGameTimeline,
  LivePlayer,
} from '@corvantile/game-lol/live-data/live-game-state';
import {
  chaosTowers,
  type LolMapRegion,
  type MapCoords,
  orderTowers,
} from '@corvantile/game-lol/post-game/game-map';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData, MatchTimelineEvent } from '@corvantile/game-lol/post-game/match-timeline';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { LolGameItem } from '@corvantile/game-lol/rules/items/items';
import { arenaSidesOf } from './arena-sides';
import type { HistoryOrder } from './history-order';
import { StateHistory } from './state-history';
import { getInitialLane } from './tags/map-regions';

/** What the client and the game have told of a match that is over. */
export interface FinishedMatch {
  match: MatchDetailsData;
  timeline: MatchTimelineData;
  /** The last one. */
  liveGameState: LiveGameState;
  /** A copy taken at the match's end, since the next match empties the original. */
  liveTimeline: LiveGameTimeline;
}

/** A finished match, indexed once for all of its clips. Names are game names, as the live events give them. */
export interface MatchFacts {
  playerName: string;
  playerSide: TeamSide;
  activePlayerData: LivePlayer;
  /** The player's number in the match history. */
  playerId: number;
  inHistoryOrder: HistoryOrder;
  /** Puts the players of a live state on their sides. */
  onTheirSides: ReturnType<typeof arenaSidesOf>;
  /** The player's own name is among them. */
  alliesTeam: string[];
  enemyTeam: string[];
  gameNameToPidMap: ReadonlyMap<string, number>;
  liveGameEvents: readonly LiveGameEvent[];
  history: StateHistory;
  timeline: MatchTimelineData;
  timelineEvents: MatchTimelineEvent[];
  championKillEvents: MatchTimelineEvent[];
  buildingKillEvents: MatchTimelineEvent[];
  /** By participant id. */
  initialLaneMap: ReadonlyMap<number, LolMapRegion>;
  enemiesTowersCoords: MapCoords[];
  gameItemsDict: Dict<LolGameItem>;
}

export function prepareDataForHighlightCalculations(
  { match, timeline, liveGameState, liveTimeline }: FinishedMatch,
  activePlayerData: LivePlayer,
  gameItems: readonly LolGameItem[],
  inHistoryOrder: HistoryOrder,
): MatchFacts {
  const { activePlayer, players, gameEvents } = liveGameState;
  const onTheirSides = arenaSidesOf(match, inHistoryOrder, activePlayerData);
  const namesOf = (isAlly: boolean) =>
    onTheirSides(players)
      .filter(({ teamSide }) => (teamSide === activePlayer.teamSide) === isAlly)
      .map(({ gameName }) => gameName);
  const ordered = inHistoryOrder(players);
  const timelineEvents = timeline.frames.flatMap(({ events }) => events ?? []).filter(isDef);
  return {
    playerName: activePlayer.gameName,
    playerSide: activePlayer.teamSide,
    activePlayerData,
    playerId: ordered.indexOf(activePlayerData) + 1,
    inHistoryOrder,
    onTheirSides,
    alliesTeam: namesOf(true),
    enemyTeam: namesOf(false),
    gameNameToPidMap: new Map(ordered.flatMap(({ gameName }, index) => [[gameName, index + 1] as const])),
    liveGameEvents: gameEvents,
    history: new StateHistory(liveTimeline),
    timeline,
    timelineEvents,
    championKillEvents: timelineEvents.filter(({ type }) => type === 'CHAMPION_KILL'),
    buildingKillEvents: timelineEvents.filter(({ type }) => type === 'BUILDING_KILL'),
    initialLaneMap: getInitialLane(timeline),
    enemiesTowersCoords: Object.values(activePlayer.teamSide === 'CHAOS' ? orderTowers : chaosTowers),
    gameItemsDict: dictByKey(gameItems, 'riotId'),
  };
}
