import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { HighlightClipResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import {
  isEventForHighlight,
  isQuadkillEvent,
  type LiveGameEvent,
} from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

/** The most and the least video before a clip's first moment. */
export const BEFORE_HIGHLIGHT_MOMENT_TIME = 15_000;
export const MIN_AFTER_HIGHLIGHT_MOMENT_TIME = 1000;
export const AFTER_HIGHLIGHT_MOMENT_TIME = 2000;
/** A fight is over when the player has had no part in anything for this long. */
export const WAITING_NEXT_EVENT_TIME = 10_000;
/** After a fourth kill in a row, the game allows this long for the fifth. */
export const WAITING_PENTAKILL_EVENT_TIME = 30_000;

const FRESH_SECONDS = 2;

/** The game lists all events of the match each time; only a fresh one can still be placed in the video. */
export function isActualEvent({ eventTime }: LiveGameEvent, gameTime: number): boolean {
  return Math.abs(eventTime - gameTime) < FRESH_SECONDS;
}

/** The player is the event's killer, its victim or one of its assisters. */
export function shouldStartHighlightRecording(event: LiveGameEvent, riotId: string): boolean {
  const { gameName } = parseUserRiotId(riotId);
  if (!gameName || !isEventForHighlight(event)) return false;
  return (
    event.killerGameName === gameName ||
    ('victimGameName' in event && event.victimGameName === gameName) ||
    ('assistersGameNames' in event && event.assistersGameNames.includes(gameName))
  );
}

/** The first event after `lastEventId` that starts or extends a clip. */
export function isThereNewHighlightEvent(
  state: LiveGameState,
  lastEventId: number,
): LiveGameEvent | undefined {
  const {
    gameEvents,
    gameData: { gameTime },
    activePlayer: { riotId },
  } = state;
  logger.debug('isThereNewHighlightEvent ', { events: gameEvents.length, riotId, gameTime });
  const found = gameEvents.find(
    (event) =>
      event.eventID > lastEventId &&
      isActualEvent(event, gameTime) &&
      shouldStartHighlightRecording(event, riotId),
  );
  if (found) logger.debug('highlights | new event for highlight recording', { riotId, gameTime, ...found });
  return found;
}

/** How long to wait for more of the fight, in milliseconds. */
export function quietTimeAfter({ gameEvents, activePlayer }: LiveGameState): number {
  const last = gameEvents.at(-1);
  const isOwnQuadra =
    last && isQuadkillEvent(last) && shouldStartHighlightRecording(last, activePlayer.riotId);
  return isOwnQuadra ? WAITING_PENTAKILL_EVENT_TIME : WAITING_NEXT_EVENT_TIME;
}

export function lastEventTimeOf({ gameEvents, gameData }: LiveGameState): number {
  return gameEvents.at(-1)?.eventTime ?? gameData.gameTime;
}

/** The milliseconds of video before a clip's first moment: fewer when the clip before it has only just ended. */
export function calcHighlightBeforeTime(currentGameTime: number, lastHighlightTime: number): number {
  const gap = (currentGameTime - lastHighlightTime) * SECOND - AFTER_HIGHLIGHT_MOMENT_TIME;
  return clamp(gap, MIN_AFTER_HIGHLIGHT_MOMENT_TIME, BEFORE_HIGHLIGHT_MOMENT_TIME);
}

/** The moments that make one clip. */
export interface Fight {
  /** The game time at its first moment. */
  startedAt: number;
  /** The state at its last moment. */
  lastState: LiveGameState;
  /** The milliseconds between that and the request for the clip. */
  quietTime: number;
}

/** The stretch to ask the capture for: `t1` to `t2`, in milliseconds from the request at `requestedAt`. */
export function clipWindowOf({ startedAt, lastState, quietTime }: Fight, lastHighlightTime: number) {
  const lastMoment = lastEventTimeOf(lastState);
  const requestedAt = lastMoment + quietTime / SECOND;
  const before = calcHighlightBeforeTime(lastMoment, lastHighlightTime);
  const t1 = -before - (requestedAt - startedAt) * SECOND;
  // At a match's end there may be nothing yet after its last moment.
  return { requestedAt, before, t1, t2: Math.min(AFTER_HIGHLIGHT_MOMENT_TIME - quietTime, 0) };
}

/** The temporary record of a clip, with the stretch that the capture has really saved. */
export function constructHighlightObj(
  clip: HighlightClipResult,
  { lastState, quietTime }: Fight,
  lcuState: LcuState,
  { id, matchId, dateAt }: Pick<HighlightRecord, 'id' | 'matchId' | 'dateAt'>,
): HighlightRecord {
  const { riotId } = lastState.activePlayer;
  const { gameName, tagLine } = parseUserRiotId(riotId);
  if (!gameName) logger.error(`[constructHighlightObj] invalid riotId: ${riotId}`);
  const lastMoment = lastEventTimeOf(lastState);
  const [realBeforeMs, realAfterMs] = [clip.from + quietTime, clip.to + quietTime];
  return {
    id,
    matchId,
    dateAt,
    index: -1,
    name: `${matchId}_${id}`,
    startTime: lastMoment + realBeforeMs / SECOND,
    endTime: lastMoment + realAfterMs / SECOND,
    realBeforeMs,
    realAfterMs,
    gameState: lastState,
    region: lcuState.observableSummoner?.region,
    gameName: gameName ?? '',
    tagLine: tagLine ?? '',
    championSlug: lastState.players.find((player) => player.riotId === riotId)?.championSlug,
    tags: [],
    lcuState,
    hash: clip.hash,
  };
}

export function formatHighlightRecordingErrorMessage(message: string): string {
  return message.startsWith('timeout') ? 'timeout.' : message;
}
