import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { type Champion, championBySlug } from '../data-set/champions';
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

/**
 * All at once: both junglers and the enemy's carry are hidden, the enemy in the top lane changes form, and the
 * player's carry passes for the player.
 */
export const MASQUERADE: Quirks = {
  isStreaming: true,
  hidden: [1, 6, 8],
  guises: [
    { cellId: 5, from: 590, until: 1000, as: { name: 'Great Gorrum', alias: 'GorrumBig' } },
    { cellId: 3, from: 860, until: 880, as: championBySlug('ysolde') },
  ],
  scoreboard: { from: 1100, order: [4, 2, 0, 1, 3, 9, 5, 6, 8, 7] },
};

export function isHidden({ quirks }: Match, { cellId }: Participant): boolean {
  return quirks.hidden?.includes(cellId) ?? false;
}

export function shownChampionOf({ quirks }: Match, { cellId, account }: Participant, time: number) {
  const guise = quirks.guises?.find((one) => one.cellId === cellId && one.from <= time && time < one.until);
  return guise?.as ?? account.champion;
}

export function listedPlayers({ quirks: { scoreboard }, participants }: Match, time: number): Participant[] {
  if (!scoreboard || time < scoreboard.from) return participants;
  const first = scoreboard.order.map((cellId) => participants[cellId]!);
  return [...first, ...participants.filter((one) => !first.includes(one))];
}
