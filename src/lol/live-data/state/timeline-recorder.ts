import { round } from '@corvantile/corv-shared/common/utils/math';
import type {
  LiveGameNormalizedData,
  LiveGameTimeline,
  LiveGameTimelineEntry as Entry,
} from '@corvantile/game-lol/live-data/live-game-state';

type Totals = Pick<Entry, 'killSpree' | 'prevKillSpree' | 'totalKills' | 'damageStats'>;

/** Keeps a snapshot of every game time that was seen, from which clips are rated after the match. */
export class TimelineRecorder {
  #entries = new Map<number, Entry>();
  #lastKey: number | undefined;
  /** Up to this game time the timeline is complete: a game that is joined again runs through the past first. */
  #knownUntil = -1;

  get timeline(): LiveGameTimeline {
    return this.#entries;
  }

  /** `exactCreepScore` is the active player's, or 0 while the provider has told none. */
  record(data: LiveGameNormalizedData, exactCreepScore: number, totals: Totals): void {
    const { gameTime } = data.gameData;
    if (gameTime <= this.#knownUntil) return;
    const { riotId, gameName, level, currentGold } = data.activePlayer;
    const key = round(gameTime, 5);
    this.#entries.set(key, {
      ...totals,
      gainedGold: this.#goldGained(key, currentGold),
      gameTime,
      players: data.players.map((player) => ({
        riotId: player.riotId,
        gameName: player.gameName,
        level: player.level,
        items: player.items.map(({ itemId }) => itemId),
        orderIndex: player.orderIndex,
        creepScore: (player.riotId === riotId && exactCreepScore) || player.scores.creepScore,
      })),
      activePlayer: { riotId, gameName, level, currentGold },
    });
    this.#lastKey = key;
  }

  /** Adds to the newest entry what was reported after its poll. */
  setDamageStats(damageStats: Entry['damageStats']): void {
    if (this.#lastKey === undefined) return;
    this.#entries.set(this.#lastKey, { ...this.#entries.get(this.#lastKey)!, damageStats });
  }

  /** Begins a new timeline. The old one stays with whoever holds it. */
  clear(): void {
    this.#entries = new Map();
    this.#lastKey = undefined;
    this.#knownUntil = -1;
  }

  /** Takes up an earlier timeline of the same match, and gives its newest entry. */
  continue(timeline: LiveGameTimeline): Entry | undefined {
    this.#entries = new Map(timeline);
    this.#lastKey = timeline.size > 0 ? Math.max(...timeline.keys()) : undefined;
    this.#knownUntil = this.#lastKey ?? -1;
    return this.#lastKey === undefined ? undefined : this.#entries.get(this.#lastKey);
  }

  /** A purchase lowers the gold, and is no loss. An entry that is written again keeps what it had gained. */
  #goldGained(key: number, currentGold: number): number {
    const last = this.#lastKey === undefined ? undefined : this.#entries.get(this.#lastKey);
    if (!last) return 0;
    const gained = Math.max(currentGold - last.activePlayer.currentGold, 0);
    return key === this.#lastKey ? last.gainedGold + gained : gained;
  }
}
