/*
 * Cuts a finished game into frames of one minute, each with the events up to its end and the
 * players' figures from one recorded state. `mapTimelineData` first numbers the players by name,
 * then walks the states and the events side by side, and both the events and the figures are
 * looked up with those same numbers. States and events have to come in order of time, since
 * neither walk goes back.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isAram } from '@corvantile/game-lol/client/queues';
import { findPlayerByEventName } from '@corvantile/game-lol/live-data/find-player';
import type {
  LiveGameState,
  LiveGameTimeline,
  LiveGameTimelineEntry,
  LivePlayer,
  LiveTimelinePlayer,
} from '@corvantile/game-lol/live-data/live-game-state';
import type {
  MatchParticipantFrame,
  MatchTimelineData,
  MatchTimelineEvent,
  MatchTimelineFrame,
} from '@corvantile/game-lol/post-game/match-timeline';
import { mapEvent, type ParticipantIds, timestampOf } from './timeline-events';

const FRAME_MS = 60_000;

/** The match history's timeline, made of what the app saw during the game. */
export function mapTimelineData(
  { players, gameEvents }: Pick<LiveGameState, 'players' | 'gameEvents'>,
  stateTimeLine: LiveGameTimeline,
  queueType: Nullable<GameQueueType>,
): MatchTimelineData {
  const ids = participantIdsOf(players);
  const frames: MatchTimelineFrame[] = [];
  // Worked out anew at each call, as it grows with `frames`: 60,000 at first, 120,000 once one
  // frame is in.
  const limit = () => (frames.length + 1) * FRAME_MS;
  // Index of the next event to place, kept from one frame to the next so that no event is placed
  // twice.
  let placed = 0;

  function closeFrame(state: LiveGameTimelineEntry | undefined): void {
    const events: MatchTimelineEvent[] = [];
    // An event exactly on the limit still belongs to this frame. The index also moves past events
    // that map to null, or they would hold up the rest.
    for (; placed < gameEvents.length && timestampOf(gameEvents[placed]!) <= limit(); placed++) {
      const event = mapEvent(gameEvents[placed]!, ids, isAram(queueType));
      if (event) events.push(event);
    }
    // `limit()` is read before the push adds to `frames`, so it is the same limit that the events
    // were held against.
    frames.push({
      timestamp: limit(),
      events,
      participantFrames: state ? participantFramesOf(state, ids) : {},
    });
  }

  // Declared outside the loop because the closing frame below needs the last state. It stays
  // undefined if there were no states, and that frame then has no participants.
  let last: LiveGameTimelineEntry | undefined;
  for (last of stateTimeLine.values()) if (last.gameTime * 1000 > limit()) closeFrame(last);
  if (placed < gameEvents.length) closeFrame(last);
  return { frames };
}

function participantIdsOf(players: readonly LivePlayer[]): ParticipantIds {
  const ids = new Map<string, number>();
  // Events may name a player either way, so both names are looked up. One that finds no player is
  // left out of the map.
  for (const name of players.flatMap(({ riotId, gameName }) => [riotId, gameName])) {
    const player = findPlayerByEventName(players, name);
    if (player) ids.set(name, player.orderIndex + 1);
  }
  return ids;
}

/** The game's list may have had another order then. Players without a name take the numbers that are left. */
function participantFramesOf({ players, activePlayer }: LiveGameTimelineEntry, ids: ParticipantIds) {
  const taken = new Set(players.map(({ riotId }) => ids.get(riotId)));
  // With five players of whom 1 to 4 are taken, this is [5]. There are at least as many free
  // numbers as players without one, so the `shift` below finds one.
  const free = players.map((_, index) => index + 1).filter((id) => !taken.has(id));
  return Object.fromEntries(
    players.map((player) => {
      const participantId = ids.get(player.riotId) ?? free.shift()!;
      return [participantId, mapPlayer(player, participantId, activePlayer)];
    }),
  );
}

/** The game tells nobody's position or experience, and only the user's gold. */
function mapPlayer(
  player: LiveTimelinePlayer,
  participantId: number,
  activePlayer: LiveGameTimelineEntry['activePlayer'],
): MatchParticipantFrame {
  return {
    currentGold: player.riotId === activePlayer.riotId ? Math.trunc(activePlayer.currentGold) : 0,
    dominionScore: 0,
    jungleMinionsKilled: 0,
    level: player.level,
    minionsKilled: player.creepScore,
    participantId,
    position: { x: 0, y: 0 },
    teamScore: 0,
    totalGold: 0,
    xp: 0,
  };
}
