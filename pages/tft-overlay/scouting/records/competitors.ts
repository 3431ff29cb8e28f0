/*
 * Turns the pre-game profiles into the records that the lobby cards and the profile view draw. One
 * pass over the profiles joins identity, rank, metrics, badges and the most played content,
 * looking up names in the static set data. While the set's content is missing the players are
 * still returned, with null archetypes. The Riot ID built here is also the key by which the widget
 * finds the selected player and the match history.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { round } from '@corvantile/corv-shared/common/utils/math';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { TftSummonerRef } from '@corvantile/game-tft/match-help/records';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftSynergyTupleItem } from '@corvantile/game-tft/rules/synergies';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import {
  archetypesOf,
  formatCompetitorArchetypes,
  type LobbyArchetype,
  type Profile,
  SHOWN_ARCHETYPES,
  synergyPairOf,
} from './archetypes';
import { type CompetitorBadgeRecord, selectCompetitorBadges } from './badges';

export interface Summoner {
  riotId: string;
  icon: string;
  rank: SummonerTier | null;
  division?: Nullable<string | number>;
}

export interface FormattedCompetitor {
  summoner: Summoner;
  badges: CompetitorBadgeRecord[];
  metrics: { avgPlace: number | null; games?: Nullable<number> };
  champions: { champion: TftConnectedChampion; games: number }[];
  synergies: { synergies: TftSynergyTupleItem[]; games: number }[];
  /**
   * Null while the set's content is missing, and an empty array if no archetype of the player
   * could be formatted. The list explains itself only for the latter.
   */
  archetypes: LobbyArchetype[] | null;
  isMyProfile: boolean;
}

/** In the backend's order. A profile without a whole name or an icon is left out. */
export function formatCompetitors(
  competitors: Nullable<readonly Profile[]>,
  set: TftStaticData,
  currentSummoner: Nullable<TftSummonerRef>,
): FormattedCompetitor[] | null {
  // Null stands for a lobby that is not known yet, and an empty result for one without a usable
  // profile. The grid shows placeholders for both.
  if (!competitors) return null;
  return competitors.flatMap((profile) => {
    const { gameName, tagLine, profileIcon, region } = profile.info ?? {};
    if (!gameName || !tagLine || !profileIcon) return [];
    const riotId = `${gameName}#${tagLine}`;
    const { averagePlace, games } = profile.performance?.[0]?.performance ?? {};
    // An average place of 0 counts as none, while 0 games is kept as a figure. The user's own
    // profile needs the same Riot ID and region, and a profile without a region is not taken for
    // it.
    return {
      summoner: {
        riotId,
        icon: String(profileIcon),
        rank: validateStrEnumValue(SummonerTier, profile.rank?.tier),
        division: profile.rank?.division,
      },
      badges: selectCompetitorBadges(profile.badges ?? [], set, riotId),
      metrics: { avgPlace: averagePlace ? round(averagePlace, 1) : null, games },
      champions: mostPlayedChampions(profile, set),
      synergies: mostPlayedSynergies(profile, set),
      archetypes: formatCompetitorArchetypes(profile, set),
      isMyProfile: !!region && riotId === currentSummoner?.riotId && region === currentSummoner.region,
    };
  });
}

/**
 * Neither sorts nor cuts, so the order is that of the profile. A champion that the set's content
 * does not know is left out.
 */
function mostPlayedChampions(profile: Profile, set: TftStaticData): FormattedCompetitor['champions'] {
  return (profile.stats?.champions?.items ?? []).filter(isDef).flatMap(({ name, games }) => {
    const champion = ownValue(set.connectedChampionsDict, name);
    return champion ? { champion, games } : [];
  });
}

/**
 * The cut to three comes before the check, so a gap is not filled: if the second of four
 * archetypes has no games, the first and the third are returned.
 */
function mostPlayedSynergies(profile: Profile, set: TftStaticData): FormattedCompetitor['synergies'] {
  return archetypesOf(profile)
    .slice(0, SHOWN_ARCHETYPES)
    .flatMap((archetype) => {
      const synergies = synergyPairOf(archetype, set);
      return synergies && archetype.games ? { synergies, games: archetype.games } : [];
    });
}
