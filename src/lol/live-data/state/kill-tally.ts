/*
 * Adds up from a game's events who took which objective, who was first, and how many kills each
 * player has made since his last death. calcStatsByEvents credits each event that is new to it,
 * passes champion kills on to the streaks as well, and the getters turn the maps into plain
 * objects. Progress is remembered as a position in the list, so an instance serves a single game
 * and needs the whole list at each call.
 */
import {
  type ChampionKillEvent,
  isChampionKillEvent,
  type LiveGameEvent,
} from '@corvantile/game-lol/live-data/game-events';
import type {
  ByEventName,
  LiveGameTimelineEntry,
  LivePlayerObjectiveStats as Stats,
} from '@corvantile/game-lol/live-data/live-game-state';

type Count = 'dragonKills' | 'baronKills' | 'riftHeraldKills';
type Flag = Exclude<keyof Stats, Count>;

/** What a kill earns. The flags go only to the game's first of its kind. */
const CREDITS: Partial<
  Record<LiveGameEvent['eventName'], { killer?: Flag; assister?: Flag; count?: Count }>
> = {
  TurretKilled: { killer: 'firstTowerKill', assister: 'firstTowerAssist' },
  InhibKilled: { killer: 'firstInhibitorKill', assister: 'firstInhibitorAssist' },
  DragonKill: { killer: 'firstDargonKill', count: 'dragonKills' },
  BaronKill: { killer: 'firstBaronKill', count: 'baronKills' },
  HeraldKill: { count: 'riftHeraldKills' },
  ChampionKill: { killer: 'firstBloodKill', assister: 'firstBloodAssist' },
};

/** Objectives and kill streaks of one game, under the names that its events use. */
export class KillTally {
  readonly #stats = new Map<string, Stats>();
  readonly #streaks = new Map<string, number>();
  /**
   * The streak that a player's latest death ended, or 0 before his first. Someone who dies after 2
   * kills has 0 as his streak and 2 here.
   */
  readonly #endedStreaks = new Map<string, number>();
  readonly #kindsSeen = new Set<string>();
  #totalKills = 0;
  #counted = 0;

  /** The game's list only grows, so those that were counted before are its first. */
  calcStatsByEvents(events: readonly LiveGameEvent[]): void {
    // With 3 events counted and a list of 10, the last 7 are taken.
    for (const event of events.slice(this.#counted)) {
      this.#credit(event);
      if (isChampionKillEvent(event)) this.#updateStreaks(event);
      // Raised event by event, so that those done before an error are not counted twice.
      this.#counted++;
    }
  }

  getStats(): ByEventName<Stats> {
    // Object.fromEntries defines own properties, so even a player called "__proto__" gets an
    // ordinary entry.
    return Object.fromEntries(this.#stats);
  }

  getStreaks(): Pick<LiveGameTimelineEntry, 'killSpree' | 'prevKillSpree' | 'totalKills'> {
    return {
      killSpree: Object.fromEntries(this.#streaks),
      prevKillSpree: Object.fromEntries(this.#endedStreaks),
      totalKills: this.#totalKills,
    };
  }

  #credit(event: LiveGameEvent): void {
    if (!('assistersGameNames' in event)) return;
    const { eventName, killerGameName, assistersGameNames } = event;
    const { killer, assister, count } = CREDITS[eventName] ?? {};
    if (!this.#kindsSeen.has(eventName)) {
      // Marked even if the event names no killer, so a later kill cannot pass for the first.
      this.#kindsSeen.add(eventName);
      if (killer) this.#note(killerGameName, { [killer]: true });
      if (assister) for (const name of assistersGameNames) this.#note(name, { [assister]: true });
    }
    // Unlike the flags, this counts each kill of the kind.
    if (count) this.#note(killerGameName, { [count]: (this.#stats.get(killerGameName)?.[count] ?? 0) + 1 });
  }

  #note(name: string, earned: Stats): void {
    // Builds a new object, because getStats hands out the held ones and those must not change
    // afterwards. An empty name earns nothing.
    if (name) this.#stats.set(name, { ...this.#stats.get(name), ...earned });
  }

  #updateStreaks({ killerGameName: killer, victimGameName: victim }: ChampionKillEvent): void {
    this.#totalKills++;
    if (killer) {
      this.#streaks.set(killer, (this.#streaks.get(killer) ?? 0) + 1);
      this.#endedStreaks.set(killer, this.#endedStreaks.get(killer) ?? 0);
    }
    // The victim's streak has to be read before the next line sets it to 0.
    this.#endedStreaks.set(victim, this.#streaks.get(victim) ?? 0);
    this.#streaks.set(victim, 0);
  }
}
