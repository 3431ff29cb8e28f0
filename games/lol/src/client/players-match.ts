import type { LcuFlowSessionPhase as Phase } from '../types/game-flow';
import type { LcuState } from './lcu-state';
import { isSupportedLOLQueue } from './queues';

/** How far the player's match has come. In the menus there is none. */
type Stage = 'search' | 'selection' | 'loading' | 'game' | 'interrupted' | 'end';

const STAGES: Record<Phase, Stage | null> = {
  None: null,
  Lobby: null,
  Matchmaking: 'search',
  ReadyCheck: 'search',
  ChampSelect: 'selection',
  GameStart: 'loading',
  InProgress: 'game',
  Reconnect: 'interrupted',
  TerminatedInError: 'interrupted',
  WaitingForStats: 'end',
  PreEndOfGame: 'end',
  EndOfGame: 'end',
};

/** A match only goes forward, and a game that was interrupted may go on. */
const ORDER: Record<Stage, number> = { search: 1, selection: 2, loading: 3, game: 4, interrupted: 4, end: 5 };
const orderOf = (stage: Stage | null) => (stage ? ORDER[stage] : 0);

export type MatchMoment =
  | 'onSelectionStarted'
  /** Somebody has left champion select, or the game did not start. */
  | 'onSelectionLost'
  /** The game runs; again after an interruption. */
  | 'onMatchStarted'
  /** The game or the client is gone, and both may come back into the same match. */
  | 'onMatchInterrupted'
  /** Once for each match, also when the player has left it or nobody has told of its end. */
  | 'onMatchOver'
  /** The player is back in the menus, from wherever he was. Also told when that is a client's first word. */
  | 'onBackInMenus';

const MOMENT_OF_ENTERING: Partial<Record<Stage, MatchMoment>> = {
  selection: 'onSelectionStarted',
  game: 'onMatchStarted',
  interrupted: 'onMatchInterrupted',
};
const MOMENT_OF_LEAVING: Partial<Record<Stage, MatchMoment>> = {
  selection: 'onSelectionLost',
  loading: 'onSelectionLost',
  game: 'onMatchOver',
  interrupted: 'onMatchOver',
};

/** What one client state says of the match: first what it ends, then what it begins. */
export interface MatchNews {
  ended: MatchMoment[];
  begun: MatchMoment[];
  /** The phase counts as a new one, whichever was heard last. */
  isNewStage: boolean;
}

/**
 * The one place that knows which match the player is in. The client repeats itself, skips phases, says nothing of a
 * match that was left, and may be closed and opened again in the middle of it all. A queue that LoL's module does not
 * serve is no match.
 */
export class PlayersMatch {
  /** Undefined until a client has told. */
  #stage: Stage | null | undefined;
  #matchId: number | null = null;

  /** Also while no client runs: a match goes on without it. */
  get isRunning(): boolean {
    return this.#stage === 'loading' || this.#stage === 'game';
  }

  follow({ flowPhase, queueInfo, matchId }: LcuState): MatchNews {
    const ended: MatchMoment[] = [];
    const begun: MatchMoment[] = [];
    if (!flowPhase) return { ended, begun, isNewStage: false };
    const last = this.#stage;
    // A client that was closed in champion select has no phase for a moment, and may then be back in it.
    if (last === 'selection' && flowPhase === 'None')
      return { ended, begun: ['onBackInMenus'], isNewStage: false };
    const next = isSupportedLOLQueue(queueInfo) ? STAGES[flowPhase] : null;
    const isOther = Boolean(matchId && this.#matchId && matchId !== this.#matchId);
    const isBack = last !== undefined && (isOther || orderOf(next) < orderOf(last));
    this.#stage = next;
    this.#matchId = next && (matchId || (isBack ? null : this.#matchId));

    const left = isBack && last && MOMENT_OF_LEAVING[last];
    if (left) ended.push(left);
    const isNewStage = isBack || next !== last;
    if (isNewStage && next === 'end' && left !== 'onMatchOver') ended.push('onMatchOver');
    const entered = isNewStage && next && MOMENT_OF_ENTERING[next];
    if (entered) begun.push(entered);

    const isInMenus = orderOf(next) <= ORDER.search;
    const isFirst = last === undefined && isInMenus;
    // When the next match has begun unheard, he was back in the menus before it.
    if (isFirst || isBack) (isBack && isInMenus ? begun : ended).push('onBackInMenus');
    return { ended, begun, isNewStage };
  }

  /** The client is gone. What becomes of a selection or a game, the next one tells. */
  loseClient(): MatchMoment[] {
    if (this.#stage !== 'game') return [];
    this.#stage = 'interrupted';
    return ['onMatchInterrupted'];
  }
}
