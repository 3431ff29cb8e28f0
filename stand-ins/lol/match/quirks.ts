import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import type { Champion } from '../data-set/champions';
import type { Participant } from './line-up';
import type { Match } from './script';

/**
 * What makes players hard to recognise, and a match's end easy to miss. Players are named by their cells, times are
 * seconds on the game's clock.
 */
export interface Quirks {
  /** Those in the game's streamer mode: the flow session leaves them out, and the game tells no name of theirs. */
  hidden?: number[];
  /** The player at this computer is in streamer mode: the game's events name everybody by champion. */
  isStreaming?: boolean;
  /** For a while the game tells another champion: a second form such as "Mega Gnar" with `GnarBig`, or a disguise. */
  guises?: { cellId: number; from: number; until: number; as: Pick<Champion, 'name' | 'alias'> }[];
  /** From then on the game lists the players in the order to which its scoreboard was dragged. */
  scoreboard?: { from: number; order: number[] };
  /** The client leaves these phases out. */
  skippedPhases?: LcuFlowSessionPhase[];
  /** So many seconds after the end screen the match history has the match; at once when another match begins. */
  historyDelay?: number;
}

export function isHidden({ quirks }: Match, { cellId }: Participant): boolean {
  return quirks.hidden?.includes(cellId) ?? false;
}

export function shownChampionOf({ quirks }: Match, { cellId, account }: Participant, time: number) {
  const guise = quirks.guises?.find((one) => one.cellId === cellId && one.from <= time && time < one.until);
  return guise?.as ?? account.champion;
}

export function listedPlayers({ quirks: { scoreboard }, participants }: Match, time: number): Participant[] {
  if (!scoreboard || time < scoreboard.from) return participants;
  return scoreboard.order.map((cellId) => participants[cellId]!);
}
