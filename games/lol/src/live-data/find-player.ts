import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/**
 * The player whom a game event means. The game leaves the tag line out there, and two players may share a game
 * name, which then tells nothing. Minions, turrets and monsters are no players.
 */
export function findPlayerByEventName<Player extends { riotId: string; gameName: string }>(
  players: readonly Player[],
  name: Nullable<string>,
): Player | undefined {
  if (!name) return undefined;
  const byRiotId = players.find(({ riotId }) => riotId === name);
  if (byRiotId) return byRiotId;
  const namesakes = players.filter(({ gameName }) => gameName === name);
  return namesakes.length === 1 ? namesakes[0] : undefined;
}
