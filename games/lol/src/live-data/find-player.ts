import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

interface Named {
  riotId: string;
  gameName: string;
  /** In any letter case. */
  championName?: string;
}

/**
 * The player whom a game event means. The game leaves the tag line out there, and in streamer mode writes the
 * champion's name. Two players may share a name, which then tells nothing. Minions, turrets and monsters are no players.
 */
export function findPlayerByEventName<Player extends Named>(
  players: readonly Player[],
  name: Nullable<string>,
): Player | undefined {
  if (!name) return undefined;
  const byRiotId = players.find(({ riotId }) => riotId === name);
  if (byRiotId) return byRiotId;
  const namesakes = players.filter(({ gameName }) => gameName === name);
  const champion = name.toLowerCase();
  const found =
    namesakes.length > 0
      ? namesakes
      : players.filter(({ championName }) => championName?.toLowerCase() === champion);
  return found.length === 1 ? found[0] : undefined;
}
