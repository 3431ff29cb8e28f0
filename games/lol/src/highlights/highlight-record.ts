import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcuState } from '../client/lcu-state';
import type { LiveGameState, LivePlayer } from '../live-data/live-game-state';

/** What the player dealt, or took, during a clip. */
export interface HighlightDamage {
  /** One amount for each step of the live timeline. */
  data: number[];
  /** The number of steps with damage. */
  duration: number;
  adDamage: number;
  apDamage: number;
  trueDamage: number;
}

/** A stored clip: temporary during its match, and final once it has been judged and chosen. */
export interface HighlightRecord {
  id: string;
  matchId: number;
  /** Milliseconds since 1970. */
  dateAt: number;
  /** The place among the final clips of its match, which names its files; -1 until then. */
  index: number;
  /** The name of the raw clip's file. */
  name: string;
  /** In seconds of game time. */
  startTime: number;
  endTime: number;
  /** The clip's start and end, counted from its last event. */
  realBeforeMs: number;
  realAfterMs: number;
  /** At the clip's last event. */
  gameState: LiveGameState;
  region?: Nullable<Region>;
  gameName: string;
  tagLine: string;
  championSlug?: string;
  tags: string[];
  lcuState: LcuState;
  hash: string;

  // Added by the judging
  damageDealt?: HighlightDamage;
  damageReceived?: HighlightDamage;
  /** Those in the fight, each at their `orderIndex`. The other places are holes, and null once stored. */
  participants?: Nullable<LivePlayer>[];
  /** Above 0 when the clip was good for the player's team. */
  score?: number;
  description?: string;
  isDescriptionPlaceholder?: boolean;

  /** The chosen folder that its files were saved in; absent for the default one. */
  folder?: string;

  /** Noted while others of its match wait to be saved: if its video is gone by then, the player has deleted it. */
  isSaved?: boolean;

  /** Given by the web app once it has shared the clip. */
  cdnId?: string;
}

/** The best five clips of seven days, best first. The store holds copies of their records; pages get items. */
export interface WeeklyHighlightsReport<Highlight = HighlightRecord> {
  id: string;
  /** Milliseconds since 1970. */
  period: { startTime: number; endTime: number };
  highlights: Highlight[];
}

/** For log lines: a record without its whole states. */
export function summarizeHighlight(record: HighlightRecord): object {
  const { gameState, lcuState: _, participants, ...rest } = record;
  return {
    ...rest,
    gameEvents: gameState.gameEvents.length,
    participants: participants?.filter(Boolean).length,
  };
}
