import type { CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LiveGameState, LiveGameTimeline } from '@corvantile/game-lol/live-data/live-game-state';

/** What the live companion knew of a match, of which the whole state is far too large to be kept. */
export interface CompanionFacts
  extends Pick<LcState, 'queueType'>, Pick<LcPlayer, 'summonerRegion' | 'queueRank'> {
  roles: [riotId: string, role: Rolename][];
}

/**
 * A match that has no result yet: all that it takes besides the client's own record. Plain data but for the map.
 *
 * It is tried between matches, on each occasion: after a match, when the client starts or ends, and when somebody else
 * signs in to it. When it is tried again depends on what is left:
 * - The client has no record of it, or only an end screen that can't be read: it is asked again, more and more seldom.
 * - Clips can't be saved: once they can. If their conversion was cut short, on the next occasion.
 * - Only the backend has not taken it: on the next occasion. Three hours after its beginning, it must also be twice as
 *   old as at the last try.
 *
 * It is forgotten once nothing is left, or after two weeks.
 */
export interface UnfinishedMatch {
  /** 0 while the client has not told it. */
  matchId: number;
  beganAt: number;
  /** The last one of the running match. */
  lcuState: LcuState;
  companion: CompanionFacts;
  /** The last one. */
  liveGameState: LiveGameState;
  liveTimeline: LiveGameTimeline;
  /** The timeline's earlier part, while the match waits. The storage can unpack it. */
  packedTimeline?: string;
  /** None when nothing was captured. */
  capturingResult?: CaptureResult;

  // What has been done for it, each step once, whatever becomes of the app in between.

  /** The backend's summary: it has taken the match. */
  matchData?: PostGameMatchFragment;
  /** The windows have had its result, or that of a later match, which this one's may not follow. */
  isTold?: boolean;
  /** Its clips are saved, as far as they ever can be. False while some wait, and absent until they have been tried. */
  isJudged?: boolean;
  /** When any of this was last tried. */
  triedAt?: number;
}

/** The Riot ID of whoever is signed in to the client; empty while it is not known. */
export function playerOf({ observableSummoner }: LcuState): string {
  return observableSummoner?.riotId ?? '';
}

/**
 * A client tells of every match in its region, whoever has played it. Elsewhere the same id is another match, and one
 * without an id is named only by its player's end screen.
 */
export function canClientTell(client: LcuState, { matchId, lcuState }: UnfinishedMatch): boolean {
  if (playerOf(client) === playerOf(lcuState)) return true;
  const region = client.observableSummoner?.region;
  return !!matchId && !!region && region === lcuState.observableSummoner?.region;
}

export function companionFactsOf(state: Readonly<LcState>): CompanionFacts {
  const { queueType, player, alliesTeam, enemiesTeam } = state;
  const roles: CompanionFacts['roles'] = [];
  for (const { summoner } of [...alliesTeam, ...enemiesTeam])
    if (summoner?.role && summoner.riotId) roles.push([summoner.riotId, summoner.role]);
  return { queueType, summonerRegion: player.summonerRegion, queueRank: player.queueRank, roles };
}
