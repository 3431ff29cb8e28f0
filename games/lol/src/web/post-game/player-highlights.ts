/*
 * Turns the honours of a match into entries that carry the player's champion, the region and
 * whether the player's team won. Excluded types go first, then each honour is joined to its
 * participant by Riot ID, and the rest are sorted into a fixed order.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LolMatchPlayerHighlightType as Type } from '../../api/dynamic/enums.generated';
import type { MatchHighlightsFragment } from '../../api/dynamic/operations.generated';
import { isTeamWon } from '../match-history/teams';
import {
  championFields,
  type ChampionsById,
  type PostGameParticipant,
  type PostGameTeam,
} from './match-record';

/**
 * Display order, read through indexOf. HighestCS is 0 and MVP is 2, so HighestCS comes first; a
 * type not listed here, null included, gets -1 and goes ahead of both.
 */
const ORDER: readonly (Type | null)[] = [
  Type.HighestCS,
  Type.MostDmg,
  Type.MVP,
  Type.MostGold,
  Type.HighestKda,
  Type.MostWards,
];

/** The match's honours, such as the most gold, each with its player. */
export function mapMatchHighlights<Region extends string>(
  highlights: Nullable<readonly MatchHighlightsFragment[]>,
  participants: Nullable<readonly PostGameParticipant[]>,
  teams: Nullable<readonly PostGameTeam[]>,
  championsById: ChampionsById,
  region: Nullable<Region>,
  excludedTypes: readonly Type[] = [],
) {
  // A missing teams list doesn't stop the mapping; it is passed on to isTeamWon as it is.
  if (!highlights || !participants || !region) return null;
  return highlights
    .filter(({ type }) => !type || !excludedTypes.includes(type))
    .flatMap(({ type, value, gameName, tagLine }) => {
      // Both halves of the Riot ID must match, since a game name alone isn't unique.
      const player = participants.find((other) => other.gameName === gameName && other.tagLine === tagLine);
      const champion = player && championsById?.[player.championId];
      // An honour is dropped when its player isn't in the match or the champion is unknown.
      if (!champion || !gameName || !tagLine) return [];
      const won = isTeamWon(player.team, teams);
      return {
        won,
        type,
        value,
        ...championFields(champion),
        summonerGameName: gameName,
        summonerTagLine: tagLine,
        region,
      };
    })
    .sort((a, b) => ORDER.indexOf(a.type) - ORDER.indexOf(b.type));
}
