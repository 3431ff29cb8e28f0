/*
 * Walks at random, but repeatably for one seed, through the phases of a TFT evening, and works out
 * beside it what the app should show. Each `move` changes the sign-in, restarts the provider,
 * picks a queue or goes on to a next phase, and the last two send their reports to the game
 * program. From the state that results, `#look` derives the `Sight` that a test can compare with
 * the real app. It also builds on the sight before, so moves must be awaited one by one.
 */
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isTftQueueSupported, QueueId } from '@corvantile/game-lol/client/queue-ids';
import { mapQueueIdToQueueType } from '@corvantile/game-lol/client/queues';
import { CHAMPIONS } from '@corvantile/stand-ins/tft/data-set/champions';
import { LOBBIES, OWN_PLAYER } from '@corvantile/stand-ins/tft/data-set/players';
import type { GameProgram, Reports } from '@corvantile/stand-ins/tft/match/game-program';
import { randomChoices } from '@corvantile/testing/random-choices';

/** The game does not run, or reports this phase. */
type Place =
  | ('closed' | 'Lobby' | 'Matchmaking' | 'ReadyCheck' | 'ChampSelect' | 'Loading' | 'Ingame' | 'Reconnect')
  | ('TerminatedInError' | 'PreEndOfGame' | 'WaitingForStats' | 'End_of_game');

/** What is more usual stands there more often. */
const NEXT: Record<Place, Place[]> = {
  closed: ['Lobby', 'Lobby', 'Reconnect', 'Ingame'],
  Lobby: ['Matchmaking', 'Matchmaking', 'Matchmaking', 'Ingame', 'closed'],
  Matchmaking: ['ReadyCheck', 'ReadyCheck', 'ReadyCheck', 'Lobby', 'closed'],
  ReadyCheck: ['Loading', 'Loading', 'Loading', 'ChampSelect', 'Matchmaking', 'Lobby'],
  ChampSelect: ['Loading', 'Loading', 'Matchmaking', 'Lobby'],
  Loading: ['Ingame', 'Ingame', 'Ingame', 'closed'],
  Ingame: [
    ...(['End_of_game', 'End_of_game', 'PreEndOfGame', 'WaitingForStats', 'TerminatedInError'] as const),
    ...(['Reconnect', 'Lobby', 'Lobby', 'closed'] as const),
  ],
  Reconnect: ['Ingame', 'Ingame', 'Lobby', 'TerminatedInError', 'End_of_game'],
  TerminatedInError: ['Ingame', 'Reconnect', 'Lobby'],
  PreEndOfGame: ['End_of_game', 'WaitingForStats', 'Lobby', 'Ingame'],
  WaitingForStats: ['End_of_game', 'Lobby'],
  End_of_game: ['Lobby', 'Lobby', 'Matchmaking'],
};

const among =
  (...places: Place[]) =>
  (place: Place) =>
    places.includes(place);
const isInMatch = among('Loading', 'Ingame');
/**
 * In these places the players' profiles may be there. Any other place makes `#look` drop them.
 */
const isHelped = among('ChampSelect', 'Loading', 'Ingame', 'Reconnect');
/**
 * From `closed` or `Lobby` these can be reached only with a match to return to. They also keep an
 * open companion open after a sign-out.
 */
const isWithGame = among('Loading', 'Ingame', 'Reconnect', 'TerminatedInError');
/** Whoever goes back to the lobby from here has declined, and will search again. */
const isBeforeMatch = among('Lobby', 'ReadyCheck', 'ChampSelect');
/** On a real PC there is only the game's log, which has no word for these. */
const isUnlogged = among('ChampSelect', 'Reconnect', 'TerminatedInError', 'PreEndOfGame', 'WaitingForStats');

const { TFT_RANKED, TFT_RANKED_TURBO, TFT_SET_REVIVAL, TFT_TOCKERS_TRIALS, LOL_RANKED_SOLO_5x5 } = QueueId;
const TFT_QUEUES = [TFT_RANKED, TFT_RANKED_TURBO, TFT_SET_REVIVAL, TFT_TOCKERS_TRIALS];
const UNKNOWN_QUEUE = 1240;

interface Match {
  /** Some have none, and the provider then keeps the last one's. */
  id: Reports;
  roster: Reports;
  state: Reports;
  names: string[];
  champion: string;
  /**
   * Whether the players' names count as told. An early report or `Ingame` turns it on, and nothing
   * turns it off for the same match.
   */
  isNamed: boolean;
}

/** What the player should have before them. */
export interface Sight {
  hasOverlay: boolean;
  /** In a window of its own, which opens with a search. */
  hasCompanion: boolean;
  /** While a match loads or runs in a queue that the app serves. */
  match?: { queue: unknown; players: string[]; champions: string[]; profiles: string[] };
}

/** What happens beside the game. */
interface Surroundings {
  signIn(): void;
  signOut(): void;
  /** The provider is ready once more, and is asked for all that it knows. */
  restartProvider(): void;
}

/** An evening whose moves follow from its seed, and what the app should make of each. */
export class RandomEvening {
  /**
   * All randomness comes from here, so one more draw, or another order of draws, changes the rest
   * of the evening for a given seed.
   */
  readonly #chance: ReturnType<typeof randomChoices>;
  readonly #program: GameProgram;
  readonly #surroundings: Surroundings;
  readonly moves: string[] = [];
  #matches = 0;
  #place: Place = 'closed';
  #queueId: number = TFT_RANKED;
  /** The player is in it, or may come back. */
  #match: Match | undefined;
  #isSignedIn = true;
  /** A signed-in user gets the players' profiles, and keeps them until the match is over. */
  #hasHelp = false;
  #sight: Sight = { hasOverlay: false, hasCompanion: false };

  constructor(seed: number, program: GameProgram, surroundings: Surroundings) {
    this.#chance = randomChoices(seed);
    this.#program = program;
    this.#surroundings = surroundings;
  }

  /**
   * The chances are tried in turn, so a restart of the provider comes to 0.9 × 0.05 = 0.045 of the
   * moves. Choosing a queue is tried in the lobby only.
   */
  async move(): Promise<Sight> {
    const before = this.#place;
    const { isLucky } = this.#chance;
    if (isLucky(0.1)) this.#signInOrOut();
    else if (isLucky(0.05)) this.#restartProvider();
    else if (before === 'Lobby' && isLucky(0.25)) await this.#chooseQueue();
    else await this.#go();
    // `#look` still reads the sight of the move before; only then is it replaced.
    return (this.#sight = this.#look(before));
  }

  #signInOrOut(): void {
    this.#isSignedIn = !this.#isSignedIn;
    this.moves.push(this.#isSignedIn ? 'sign-in' : 'sign-out');
    if (this.#isSignedIn) this.#surroundings.signIn();
    else this.#surroundings.signOut();
  }

  #restartProvider(): void {
    this.moves.push('provider');
    this.#surroundings.restartProvider();
  }

  async #chooseQueue(): Promise<void> {
    const others = this.#program.isOnRealPc ? [UNKNOWN_QUEUE] : [LOL_RANKED_SOLO_5x5, UNKNOWN_QUEUE];
    this.#queueId = this.#chance.pick([...TFT_QUEUES, ...others]);
    // Without a match, `#isPossible` rules out going from the lobby straight into a game, which
    // would now be in another queue.
    this.#match = undefined;
    this.moves.push(`queue ${this.#queueId}`);
    await this.#program.report({ 'lobby_info/queueId': this.#queueId });
  }

  async #go(): Promise<void> {
    const [program, before] = [this.#program, this.#place];
    // Repeated entries survive the filter and keep their weight. From `closed` without a match,
    // `Reconnect` and `Ingame` drop out and the two `Lobby` entries remain.
    const place = (this.#place = this.#chance.pick(NEXT[before].filter((next) => this.#isPossible(next))));
    this.moves.push(place);
    // Quitting sends no report and keeps the match, so that the next start may lead back into it.
    if (place === 'closed') return program.quit();
    if (before === 'closed') {
      await program.start();
      await program.report({ 'lobby_info/queueId': this.#queueId });
    }
    if (place === 'Loading') this.#match = this.#newMatch();
    // The lobby is not named here: whoever leaves a running match for it can still return.
    if (place === 'Matchmaking' || place === 'End_of_game') this.#match = undefined;
    // The provider may tell of a match's players and pieces before its phase.
    const isEarly = this.#chance.isLucky(0.3);
    if (this.#match) this.#match.isNamed ||= isEarly || place === 'Ingame';
    await program.report(this.#reportsOf(place, isEarly));
  }

  #isPossible(next: Place): boolean {
    if (this.#program.isOnRealPc && isUnlogged(next)) return false;
    const isReturn = among('closed', 'Lobby')(this.#place) && isWithGame(next);
    return !isReturn || this.#match !== undefined;
  }

  #reportsOf(place: Place, isEarly: boolean): Reports {
    // Without a match all three are undefined, and spreading undefined adds nothing.
    const { id, roster, state } = this.#match ?? {};
    const phase = { 'game_flow/phase': place };
    const search = (status: string): Reports => ({ 'game_info/queue_status': { status } });
    switch (place) {
      case 'Lobby':
        return { ...phase, ...search('none') };
      case 'Matchmaking':
        // A search is no phase of its own in the reports: the phase stays `Lobby` and the queue
        // status tells the difference.
        return { 'game_flow/phase': 'Lobby', ...search('finding_match') };
      case 'ReadyCheck':
        return search('match_found');
      case 'Loading':
        // A key keeps the position where it first stood. When early, the roster and id therefore
        // come before the phase, and the second `...id` does not move them.
        return { ...(isEarly && { ...roster, ...id }), ...phase, ...id, ...search('none') };
      case 'Ingame':
        return { ...(isEarly && { ...roster, ...id, ...state }), ...phase, ...id, ...roster, ...state };
      case 'End_of_game':
        return { ...(isEarly && { 'match_info/match_state': { in_progress: false } }), ...phase };
      default:
        return phase;
    }
  }

  #newMatch(): Match {
    // The count picks the lobby and the champion, starting over at the end of each list, and makes
    // the id: the first match gets 7000, the fourth 7003.
    const number = this.#matches++;
    const players = LOBBIES[number % LOBBIES.length]!;
    const { riotapi, slug } = CHAMPIONS[number % CHAMPIONS.length]!;
    const hasId = this.#program.isOnRealPc || this.#chance.isLucky(0.75);
    const taglines = players.map(({ gameName, tagLine }) => [gameName, { tag_line: tagLine }]);
    return {
      id: hasId ? { 'match_info/match_id': 7000 + number } : {},
      roster: { 'roster/player_status': Object.fromEntries(taglines) },
      state: {
        'board/board_pieces': { cell_1: { name: riotapi, level: '1' } },
        'match_info/match_state': { in_progress: true },
      },
      names: players.map(({ gameName }) => gameName),
      champion: slug,
      isNamed: false,
    };
  }

  #look(before: Place): Sight {
    const place = this.#place;
    const { hasOverlay, hasCompanion } = this.#sight;
    // The game's own log names no queue but TFT's.
    const isServed = isTftQueueSupported(this.#queueId) || this.#program.isOnRealPc;
    const isFollowed = this.#isSignedIn && isServed;
    // Help starts in a helped place while signed in, though not in `Reconnect`, and then outlasts
    // a sign-out. Signing in during `Reconnect` thus brings profiles only with the move to
    // `Ingame`.
    this.#hasHelp =
      isServed && isHelped(place) && (this.#hasHelp || (this.#isSignedIn && place !== 'Reconnect'));
    // Going from `Ingame` or `Matchmaking` to the lobby closes the companion, while `ReadyCheck`
    // to the lobby leaves it open. A move that stays in the lobby has `Lobby` as `before` and
    // closes nothing.
    const isOver = among('closed', 'End_of_game')(place) || (place === 'Lobby' && !isBeforeMatch(before));
    return {
      hasOverlay: (isServed && isInMatch(place)) || (hasOverlay && place === 'Reconnect'),
      hasCompanion: !isOver && (isFollowed || isWithGame(place)) && (hasCompanion || place === 'Matchmaking'),
      match: isServed && isInMatch(place) ? this.#lookAtMatch(this.#match!) : undefined,
    };
  }

  /**
   * There is a match whenever this is called: `Loading` makes one, and `Ingame` cannot be reached
   * without one.
   */
  #lookAtMatch(match: Match): Sight['match'] {
    const players = match.isNamed ? match.names : [];
    const queue = mapQueueIdToQueueType(this.#queueId, 'TFT', console);
    const { isOnRealPc } = this.#program;
    // Having help is not enough: the revival queue shows no profiles. On a real PC the only
    // profile is the player's own, whether the match is named or not.
    const hasProfiles = this.#hasHelp && queue !== GameQueueType.TFT_SET_REVIVAL;
    return {
      queue,
      players: isOnRealPc ? [] : players,
      champions: this.#place === 'Ingame' && !isOnRealPc ? [match.champion] : [],
      profiles: hasProfiles ? (isOnRealPc ? [OWN_PLAYER.gameName] : players) : [],
    };
  }
}
