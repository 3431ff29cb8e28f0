/*
 * Splits Arena players into the user's own subteam and everybody else. The record is indexed once;
 * the returned function then gives copies, partners as blue on the user's side and the others as
 * red on the opposite one.
 */
import { TeamKind } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { HistoryOrder } from './history-order';

/** In Arena the game puts everybody on one side, and only the match's record tells who the user's partners were. */
export function arenaSidesOf(
  { participants }: MatchDetailsData,
  inHistoryOrder: HistoryOrder,
  user: LivePlayer,
): (players: readonly LivePlayer[]) => readonly LivePlayer[] {
  const subteams = new Map(
    participants.map(({ participantId, stats }) => [participantId, stats?.playerSubteamId]),
  );
  return (players) => {
    const ordered = inHistoryOrder(players);
    // Position 0 in history order stands for participant 1.
    const subteamAt = (index: number) => subteams.get(index + 1);
    const own = subteamAt(ordered.findIndex((player) => player?.riotId === user.riotId));
    // Without a subteam for the user partners can't be told apart, so the list goes back
    // unchanged.
    if (!own) return players;
    return players.map((player) =>
      subteamAt(ordered.indexOf(player)) === own
        ? { ...player, team: TeamKind.BLUE, teamSide: user.teamSide }
        : { ...player, team: TeamKind.RED, teamSide: user.teamSide === 'ORDER' ? 'CHAOS' : 'ORDER' },
    );
  };
}
