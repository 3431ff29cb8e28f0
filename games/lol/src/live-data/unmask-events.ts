import { findPlayerByEventName } from './find-player';
import type { LiveGameEvent } from './game-events';
import type { LivePlayer } from './live-game-state';

/** In streamer mode the game's events call players by their champions. Everybody else knows them by `gameName`. */
export function unmaskEvents(events: LiveGameEvent[], players: readonly LivePlayer[]): LiveGameEvent[] {
  // A record holds hundreds of names, of few players.
  const realNames = new Map<string, string>();
  function realNameOf(name: string): string {
    const known = realNames.get(name) ?? (findPlayerByEventName(players, name)?.gameName || name);
    realNames.set(name, known);
    return known;
  }

  /** It is in lower case. */
  function unmaskRecipient(name: string): string {
    const isReal = players.some(({ gameName }) => gameName.toLowerCase() === name);
    return isReal ? name : realNameOf(name).toLowerCase();
  }

  return events.map((event) => ({
    ...event,
    ...('killerGameName' in event && { killerGameName: realNameOf(event.killerGameName) }),
    ...('victimGameName' in event && { victimGameName: realNameOf(event.victimGameName) }),
    ...('assistersGameNames' in event && { assistersGameNames: event.assistersGameNames.map(realNameOf) }),
    ...('recipient' in event && event.recipient && { recipient: unmaskRecipient(event.recipient) }),
  }));
}
