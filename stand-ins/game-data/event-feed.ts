import { UPLOADED_FEATURE } from '../manifest-host/stand-in-manifests';
import type { ScriptedGames } from '../scripted-games/scripted-games';

export interface FeedOptions {
  count: number;
  perSecond?: number;
  feature?: string;
}

const KEYS = ['kill', 'assist', 'death', 'item_bought', 'level_up'];

/** Lets things happen in a running game. No two events have the same value, so each can be found again. */
export class EventFeed {
  #sent = 0;

  constructor(private readonly games: ScriptedGames) {}

  /** Answers the events' values once the app has taken them all. */
  async play(gameId: number, { count, perSecond = 1000, feature = UPLOADED_FEATURE }: FeedOptions) {
    const events = Array.from({ length: count }, () => {
      const number = this.#sent++;
      const value = JSON.stringify({ number, player: `Player ${number % 12}` });
      return { gameId, feature, key: KEYS[number % KEYS.length]!, value };
    });
    await this.games.sendEvents(events, perSecond);
    return events.map(({ value }) => value);
  }
}
