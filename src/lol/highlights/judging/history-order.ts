import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';

/** Orders a live state's players as the match history does, whose player 1 comes first. */
export type HistoryOrder = (players: readonly LivePlayer[]) => LivePlayer[];

interface Place {
  riotId: string;
  gameName: string;
  championId?: number;
  teamSide: string;
}

/**
 * The game lists the players as its scoreboard does, and that can be rearranged. They are known again by name, those
 * without one by their champion, and whoever is left takes the next free place of the team.
 */
export function historyOrderOf(
  { participantIdentities, participants }: MatchDetailsData,
  championIdOf: (slug: string) => Nullable<number>,
): HistoryOrder {
  const places: Place[] = participantIdentities
    .toSorted((a, b) => a.participantId - b.participantId)
    .map(({ participantId, player }) => {
      const { riotId = `${player.gameName}#${player.tagLine}`, gameName = '' } = player;
      const played = participants.find((participant) => participant.participantId === participantId);
      const teamSide = played?.teamId === 100 ? 'ORDER' : 'CHAOS';
      return { riotId, gameName, championId: played?.championId, teamSide };
    });
  const tests: ((player: LivePlayer, place: Place) => boolean)[] = [
    (player, { riotId }) => player.riotId === riotId,
    (player, { gameName }) => player.gameName === gameName && gameName !== '',
    ({ championSlug, teamSide }, place) =>
      teamSide === place.teamSide && championIdOf(championSlug) === place.championId,
    // Arena's sides are the record's own.
    ({ championSlug }, place) => championIdOf(championSlug) === place.championId,
    ({ teamSide }, place) => teamSide === place.teamSide,
    () => true,
  ];

  return (players) => {
    const ordered: LivePlayer[] = [];
    let unplaced = players;
    for (const isAt of tests)
      unplaced = unplaced.filter((player) => {
        const index = places.findIndex((place, free) => !ordered[free] && isAt(player, place));
        if (index >= 0) ordered[index] = player;
        return index < 0;
      });
    return ordered;
  };
}
