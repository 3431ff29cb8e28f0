import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftGepSourceItem } from '../provider';
import { NO_KNOWN_QUEUE } from './session-source';

/** What the provider would say in each state of the game's lobby. */
const PHASE_OF_LOBBY_STATE = new Map<string, string>([
  ['Frontend', Phase.None],
  ['SoloMode', Phase.Lobby],
  ['SocialMode', Phase.Lobby],
  ['Matchmaking', Phase.Matchmaking],
  ['InGame', 'Ingame'],
  ['EndOfGameInterstitial', 'End_of_game'],
  ['EndOfGameSummary', 'End_of_game'],
]);

/** In UTC. */
const TIME = /^\[(\d+)\.(\d+)\.(\d+)-(\d+)\.(\d+)\.(\d+):(\d+)\]/;
const LOBBY_STATE = /\b(Entering|Exiting) LobbyState\[ETFTLobbyState::(\w+)\]/;
const QUEUE_MESSAGE = /resource 'teambuilder\/v1\/tbdGameDtoV1\/tft'.* payload '\{.*"phaseName":"(\w+)"/;
const MATCH_MESSAGE = /resource 'lol-gsm-server\/v1\/gsm\/game-update\/IN_PROGRESS'.* payload '.*?"id":(\d+)/;
const OTHER_GAME = /"gameMode":"(?!TFT")/;
const QUEUE_ID = /"queueId":(\d+)/;

/**
 * The session as the lines of the game's log tell it. Beside the few values that are taken here, such a line can
 * hold keys to the match and its server's address: neither keep nor log any part of it. The wording is the game's
 * own affair, and a line that is not understood says nothing.
 */
export class LoggedSession {
  #phase: string | null = null;
  /** The queue of the search, which may be named before the game shows it. */
  #searchedQueueId: number | null = null;
  /** The queue of the match. */
  #playedQueueId: number | null = null;
  #matchId: number | null = null;
  /** The match from which the player has gone back to the menus. */
  #left: { matchId: number | null; queueId: number | null; isOver: boolean } = {
    matchId: null,
    queueId: null,
    isOver: false,
  };
  #writtenAt: number | null = null;

  /** When the newest line was written: null before the first, NaN where no line tells. */
  get writtenAt(): number | null {
    return this.#writtenAt;
  }

  read(line: string): void {
    const [year, month, ...rest] = (TIME.exec(line)?.slice(1) ?? []).map(Number);
    if (year && month) this.#writtenAt = Date.UTC(year, month - 1, ...rest);
    else this.#writtenAt ??= NaN;
    const [, move, lobbyState = ''] = LOBBY_STATE.exec(line) ?? [];
    if (move === 'Entering') this.#enter(PHASE_OF_LOBBY_STATE.get(lobbyState));
    // The match is over for the player, whatever state comes next. Only one who comes back into it enters it again.
    else if (move && lobbyState === 'InGame') this.#enter(Phase.PreEndOfGame);
    else if (line.includes('LogExit: Exiting.')) this.#enter(Phase.None);
    else if (line.includes('Match found, showing AFK Check Modal')) this.#enterFromQueue(Phase.ReadyCheck);
    else if (line.includes("RMS message ID '")) this.#readMessage(line);
  }

  /** The game has been started anew, and so has its log. The player may be back in the match that it has left. */
  restart(): void {
    if (this.#phase) this.#enter(Phase.None);
    this.#writtenAt = null;
  }

  get #isInQueue(): boolean {
    return this.#phase === Phase.Matchmaking || this.#phase === Phase.ReadyCheck;
  }

  get #isInMenus(): boolean {
    return this.#phase === null || this.#phase === Phase.None || this.#phase === Phase.Lobby;
  }

  toItems(): TftGepSourceItem[] {
    const queueId = this.#isInQueue ? this.#searchedQueueId : this.#playedQueueId;
    const items = [
      // In the menus none is named, which says nothing. A search or match without one is not in the last one's.
      { feature: 'game_log', key: 'queueId', value: queueId ?? (this.#isInMenus ? null : NO_KNOWN_QUEUE) },
      { feature: 'game_flow', key: 'phase', value: this.#phase },
      { feature: 'match_info', key: 'match_id', value: this.#matchId },
    ];
    return items.filter(({ value }) => value !== null);
  }

  #readMessage(line: string): void {
    // The same account may play LoL while TFT shows its menus.
    if (OTHER_GAME.test(line)) return;
    const queuePhase = QUEUE_MESSAGE.exec(line)?.[1];
    const matchId = MATCH_MESSAGE.exec(line)?.[1];
    if (!queuePhase && !matchId) return;
    const queueId = Number(QUEUE_ID.exec(line)?.[1]) || null;
    if (queuePhase) this.#searchedQueueId = queueId ?? this.#searchedQueueId;
    if (queuePhase === 'AFK_CHECK') this.#enterFromQueue(Phase.ReadyCheck);
    // Somebody has declined, and the search goes on.
    if (queuePhase === 'MATCHMAKING') this.#enterFromQueue(Phase.Matchmaking);
    // Others may still play the match that the player has left to look for the next.
    if (!matchId || (this.#isInQueue && Number(matchId) === this.#left.matchId)) return;
    this.#enterFromQueue('Loading');
    this.#matchId = Number(matchId);
    this.#playedQueueId = queueId ?? this.#playedQueueId;
  }

  #enter(phase: string | undefined): void {
    if (!phase) return;
    // Straight from the menus it is the match that was left, which is not named once more.
    if (phase === 'Ingame' && this.#isInMenus && !this.#left.isOver) {
      this.#matchId ??= this.#left.matchId;
      this.#playedQueueId ??= this.#left.queueId;
    }
    const isOver = this.#phase === 'End_of_game';
    this.#phase = phase;
    if (!this.#isInQueue) {
      this.#playedQueueId ??= this.#searchedQueueId;
      this.#searchedQueueId = null;
    }
    if (!this.#isInMenus && phase !== Phase.Matchmaking) return;
    if (this.#matchId) this.#left = { matchId: this.#matchId, queueId: this.#playedQueueId, isOver };
    this.#matchId = this.#playedQueueId = null;
  }

  /** These messages may come late or twice, and must not take a match back. */
  #enterFromQueue(phase: string): void {
    if (this.#isInQueue) this.#enter(phase);
  }
}
