import { setTimeout as delay } from 'node:timers/promises';
import { UPLOADED_FEATURE } from '../manifest-host/stand-in-manifests';
import type { ScriptedGames } from '../scripted-games/scripted-games';

export interface FeedOptions {
  count: number;
  /** Evenly spaced; by default as fast as the app takes them. */
  perSecond?: number;
  feature?: string;
}

const KEYS = ['kill', 'assist', 'death', 'item_bought', 'level_up'];

/** Lets things happen in a running game. No two events have the same value, so each can be found again. */
export class EventFeed {
  #sent = 0;

  constructor(private readonly games: ScriptedGames) {}

  /** Answers the events' values once the app has taken them all. */
  async play(gameId: number, { count, perSecond = Infinity, feature = UPLOADED_FEATURE }: FeedOptions) {
    const startedAt = performance.now();
    const values: string[] = [];
    while (values.length < count) {
      const wait = startedAt + (values.length * 1000) / perSecond - performance.now();
      if (wait > 0) await delay(wait);
      const number = this.#sent++;
      const value = JSON.stringify({ number, player: `Player ${number % 12}` });
      await this.games.sendEvent({ gameId, feature, key: KEYS[number % KEYS.length]!, value });
      values.push(value);
    }
    return values;
  }
}
