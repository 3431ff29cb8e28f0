/*
 * Builds a finished forty-minute match from a short outline, so that a test names only what
 * matters to it. finishedMatch tells the same kills twice, as live events in seconds and as
 * timeline events in milliseconds, and factsOf passes the result through the real preparation.
 * Both rest on the order of NAMES, where a position plus one is the participant id.
 */
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';
import { livePlayer, liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import type { MatchTimelineEvent, MatchTimelineFrame } from '@corvantile/game-lol/post-game/match-timeline';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import type { LolGameItem } from '@corvantile/game-lol/rules/items/items';
import { historyOrderOf } from './history-order';
import { type FinishedMatch, prepareDataForHighlightCalculations } from './match-facts';

/** In the order of their participant ids: the player, four allies, five enemies. */
const NAMES = ['Me', 'A1', 'A2', 'A3', 'A4', 'E1', 'E2', 'E3', 'toString', 'E5'];
export const FINISHED_ITEM = 3089;

export interface MatchOutline {
  events?: LiveGameEvent[];
  /** What the client's timeline tells; by default the kills among `events`, in the middle of the map. */
  timelineEvents?: Partial<MatchTimelineEvent>[];
  /** Before the frame that holds the events. */
  frames?: Partial<MatchTimelineFrame>[];
  /** What differs from a state in which all are equal and nothing has happened but a kill. */
  stateAt?: (time: number) => Partial<LiveGameTimelineEntry>;
}

export function kill(
  eventTime: number,
  [killer, ...assisters]: string[],
  victimGameName: string,
): LiveGameEvent {
  return {
    eventName: 'ChampionKill',
    eventID: 0,
    eventTime,
    killerGameName: killer!,
    assistersGameNames: assisters,
    victimGameName,
  };
}

/** Forty minutes, with a live state for each second. */
export function finishedMatch({
  events = [],
  timelineEvents,
  frames = [],
  stateAt,
}: MatchOutline): FinishedMatch {
  // The first five stand on the ORDER side and the rest on CHAOS. One is called toString, a name
  // that plain objects inherit, so a careless lookup by name would find a method.
  const players = NAMES.map((name, orderIndex) =>
    livePlayer(name, {
      orderIndex,
      level: 6,
      ...(orderIndex < 5 ? { teamSide: 'ORDER' } : { team: 'RED', teamSide: 'CHAOS' }),
    }),
  );
  const activePlayer = {
    riotId: 'Me#EUW',
    gameName: 'Me',
    level: 6,
    team: 'BLUE',
    teamSide: 'ORDER',
  } as const;
  // The state for every second unless stateAt overrides a field; its result is spread last and
  // therefore wins.
  const quiet = {
    gainedGold: 0,
    killSpree: {},
    totalKills: 1,
    damageStats: {},
    players: [],
    activePlayer: sparse<never>(activePlayer as never),
  };
  const lastFrame = {
    timestamp: 2_400_000,
    participantFrames: {},
    events: timelineEvents ?? events.flatMap(asTimelineKill),
  };
  // Without participants historyOrderOf puts every place on CHAOS, so players have to be matched
  // by name. The live timeline has the keys 0 to 2399.
  return {
    match: sparse({
      participantIdentities: NAMES.map((gameName, slot) => ({
        participantId: slot + 1,
        player: sparse({ gameName }),
      })),
      participants: [],
    }),
    timeline: { frames: [...frames, lastFrame] as MatchTimelineFrame[] },
    liveGameState: liveState(2400, { activePlayer: sparse(activePlayer), players, gameEvents: events }),
    liveTimeline: new Map(
      Array.from({ length: 2400 }, (_, gameTime) => [
        gameTime,
        sparse({ ...quiet, gameTime, ...stateAt?.(gameTime) }),
      ]),
    ),
  };
}

export function factsOf(match: FinishedMatch) {
  const items = [sparse<LolGameItem>({ riotId: FINISHED_ITEM, type: ['legendary'] })];
  // Must be the very object from the players list: the preparation finds the player's id with
  // indexOf, and a copy would get 0.
  const player = match.liveGameState.players.find(({ gameName }) => gameName === 'Me')!;
  return prepareDataForHighlightCalculations(
    match,
    player,
    items,
    historyOrderOf(match.match, () => null),
  );
}

function asTimelineKill(event: LiveGameEvent): Partial<MatchTimelineEvent>[] {
  if (event.eventName !== 'ChampionKill') return [];
  // E1 at position 5 becomes 6. A name that is not listed becomes 0, which is nobody's id.
  const idOf = (name: string) => NAMES.indexOf(name) + 1;
  return [
    {
      type: 'CHAMPION_KILL',
      timestamp: event.eventTime * 1000,
      killerId: idOf(event.killerGameName),
      victimId: idOf(event.victimGameName),
      assistingParticipantIds: event.assistersGameNames.map(idOf),
      position: { x: 7500, y: 7500 },
    },
  ];
}
