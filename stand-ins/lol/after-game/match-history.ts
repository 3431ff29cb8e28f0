/*
 * Schedules when a match's results appear among the client's resources and when they go. A track
 * first notes that the game is over, then opens the end screen and publishes the history, and at
 * last removes the end screen's block. Details and timeline stay after that.
 */
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { Track } from '../../scripted-games/match-timeline';
import type { GameClient } from '../client/game-client';
import type { Chronicle } from '../running-game/chronicle';
import { endOfGameBlockOf } from './end-of-game-block';
import { matchDetailsOf } from './match-details';
import { matchTimelineOf } from './match-timeline';

/**
 * The same address is used for each match, so a new block replaces the former.
 */
const END_OF_GAME_BLOCK = '/lol-end-of-game/v1/eog-stats-block';

/** What the client learns of a match some seconds after its end. The end screen's block goes with that screen. */
export class MatchHistory {
  /** Set it to false, and the next matches to end get no timeline. */
  hasTimelines = true;
  readonly #client: GameClient;

  constructor(client: GameClient) {
    this.#client = client;
  }

  trackOf(chronicle: Chronicle): Track {
    const { scenes, quirks } = chronicle.match;
    const ending = scenes['end-of-game'] - 3;
    // Set once the game is over and cleared on publishing, so a match is published at most once,
    // and not at all if its track ends before that.
    let isDue = false;
    const publish = () => {
      if (isDue) this.#publish(chronicle);
      isDue = false;
    };
    // With the end screen's scene at 100 and a delay of 5, the block appears at 97 and the history
    // at 102.
    const openEndScreen = () => {
      const { resources } = this.#client;
      resources.set(END_OF_GAME_BLOCK, endOfGameBlockOf(chronicle, this.#client.newSecret()));
    };
    const closeEndScreen = () => this.#client.resources.delete(END_OF_GAME_BLOCK);
    return {
      cues: [
        [scenes['game-over'], () => (isDue = true)],
        [ending, openEndScreen],
        [ending + (quirks.historyDelay ?? 0), publish],
        [scenes['back-in-lobby'], closeEndScreen],
      ],
      // A track can end before its last cues. The block goes at once, and a match that is over but
      // still waits for its delay is published now.
      end: () => {
        closeEndScreen();
        publish();
      },
    };
  }

  #publish(chronicle: Chronicle): void {
    const { resources } = this.#client;
    const ofMatch = (uri: string) => uri.replace('{gameId}', String(chronicle.match.gameId));
    resources.set(ofMatch(LcuUri.MATCH_DETAILS), matchDetailsOf(chronicle, Date.now()));
    if (this.hasTimelines) resources.set(ofMatch(LcuUri.MATCH_TIMELINE), matchTimelineOf(chronicle));
  }
}
