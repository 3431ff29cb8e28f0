/*
 * Builds the two-team matchup table of a finished match. mapMatchupDetails picks each team with
 * its members in role order, mapMatchupMatch adds a header and footer of team totals, and rowOf
 * makes one row per player. The match holds only ids for champions, runes, items and spells, so
 * the names come from the MatchupContent passed down through all three.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { LolMatchTeamId, MatchResult } from '../../api/dynamic/enums.generated';
import { normalizeSummonerRank } from '../../format/normalization';
import { type Dict, lookUp, type MaybeSlugAndName } from '../../rules/content';
import { roleListSortFn } from '../../rules/match/roles';
import { LolSummonerRank } from '../../types/ranks';
import { getTeamMetrics, profileLinkOf } from '../match-history/teams';
import { connectBuildItems, type ItemsById } from './build-items';
import {
  bansOf,
  championFields,
  type ChampionsById,
  countOf,
  membersOf,
  type PostGameMatch,
  type PostGameParticipant,
  type PostGameTeam,
  teamOf,
} from './match-record';

/**
 * Each lookup may be null while its content is absent; the table is still built, with the names
 * from that lookup left out.
 */
export interface MatchupContent {
  championsById: ChampionsById;
  /** Runes and their styles. */
  perksById: Nullable<Dict<{ riotId: Nullable<number>; name: Nullable<string> }>>;
  itemsById: ItemsById;
  spellsById: Nullable<Dict<MaybeSlugAndName>>;
}

/** Null unless the match has both teams. */
export function mapMatchupDetails(match: PostGameMatch, content: MatchupContent) {
  // The destructured names follow the order of the id array, so the two must change together.
  // Sorting in place is fine because membersOf returns a new array.
  const [redTeam, blueTeam] = [LolMatchTeamId.RED, LolMatchTeamId.BLUE].map((id) =>
    mapMatchupMatch(teamOf(match, id), membersOf(match, id).sort(roleListSortFn), content),
  );
  return redTeam && blueTeam ? { redTeam, blueTeam } : null;
}

/**
 * Expects participants already filtered to this team and sorted, as the totals and the rows both
 * take the list as it comes.
 */
export function mapMatchupMatch(
  team: Nullable<PostGameTeam>,
  participants: readonly PostGameParticipant[],
  content: MatchupContent,
) {
  if (!team) return null;
  const { kda, gold } = getTeamMetrics(participants);
  // Spreading kda puts k, d and a directly in the header. Two players with one kill each and 100
  // gold each give k 2 and goldEarned 200.
  return {
    header: { teamSide: team.teamId, isWinner: team.result === MatchResult.WON, ...kda, goldEarned: gold },
    footer: {
      bans: bansOf(team, content.championsById).map(championFields),
      towers: countOf(team.objectivesTaken, 'Tower'),
      inhibitors: team.inhibitorKills,
      barons: countOf(team.objectivesTaken, 'Baron'),
      dragons: countOf(team.objectivesTaken, 'Drake'),
    },
    participants: participants.map((participant) => rowOf(participant, content)),
  };
}

function rowOf(
  participant: PostGameParticipant,
  { championsById, perksById, itemsById, spellsById }: MatchupContent,
) {
  const { gameName, tagLine, rank, mvpScore, kda, cs, cspm, kp, role, perks, build, finalBuild } =
    participant;
  // Only the first rune and the secondary style are shown. For IDs [8112, 8126] and subStyle 8200
  // the lookup gets 8112 and 8200, and an id that perksById lacks is dropped there.
  const keystoneAndSecondStyle = [perks?.IDs?.[0], perks?.subStyle].filter(isDef);
  // Null fields stay in the row: a player without a final build has items null, not a missing key.
  return omitAbsent({
    ...championFields(championsById?.[participant.championId]),
    playerNickName: gameName && tagLine ? formatUserRiotId(gameName, tagLine) : null,
    gameName,
    tagLine,
    linkToPlayerProfile: profileLinkOf(participant),
    playerFullName: null,
    rank: normalizeSummonerRank(rank?.tier) ?? LolSummonerRank.UNRANKED,
    division: rank?.division,
    mvpScore,
    k: kda?.k ?? 0,
    d: kda?.d ?? 0,
    a: kda?.a ?? 0,
    cs,
    cspm,
    kp,
    role,
    perks: lookUp(keystoneAndSecondStyle, perksById).map(({ riotId, name }) => ({
      perkRiotId: String(riotId),
      perkName: name,
    })),
    spells: build?.spells?.map((id) =>
      omitAbsent({ spellSlug: spellsById?.[id]?.slug, spellName: spellsById?.[id]?.name }),
    ),
    items: finalBuild ? connectBuildItems(finalBuild, itemsById) : null,
  });
}
