// An archetype is a pair of synergies with the champions that play it.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TftPreGameProfileFragment } from '@corvantile/game-tft/api/dynamic/operations.generated';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { formatDoubleSynergies, type TftSynergyTupleItem } from '@corvantile/game-tft/rules/synergies';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';

export type Profile = Received<TftPreGameProfileFragment>;
type Archetype = ReturnType<typeof archetypesOf>[number];

export interface LobbyArchetype {
  synergies: TftSynergyTupleItem[];
  champions: TftConnectedChampion[];
}

export const SHOWN_ARCHETYPES = 3;
const SHOWN_CHAMPIONS = 6;

/**
 * Drops null entries and gives an empty array if any level is missing, so callers can go through
 * the result without checks.
 */
export const archetypesOf = (profile: Profile) => profile.stats?.archetypes?.items?.filter(isDef) ?? [];

/**
 * Reads just the first two synergies of the formation. Callers take null as a sign to leave the
 * archetype out.
 */
export function synergyPairOf({ formation }: Archetype, set: TftStaticData): TftSynergyTupleItem[] | null {
  const [first, second] = formation?.synergies ?? [];
  return formatDoubleSynergies(first, second, set.connectedSynergiesDict);
}

/**
 * The first six units are taken before unknown slugs are dropped, so one unknown slug among them
 * leaves five champions and the seventh unit does not move up. Sorting by cost comes last and
 * changes the order, not the choice.
 */
export function formatArchetype(archetype: Archetype, set: TftStaticData): LobbyArchetype | null {
  const synergies = synergyPairOf(archetype, set);
  if (!synergies || !set.connectedChampionsDict) return null;
  const champions = (archetype.formation?.units ?? [])
    .slice(0, SHOWN_CHAMPIONS)
    .flatMap((unit) => ownValue(set.connectedChampionsDict, unit?.slug) ?? [])
    .toSorted((a, b) => (b.cost ?? 0) - (a.cost ?? 0));
  return { synergies, champions };
}

/** Without the set's content, nothing can be said of what a player plays. */
const isKnown = (set: TftStaticData) => Boolean(set.connectedSynergiesDict && set.connectedChampionsDict);

/** The archetypes that most players of the lobby play, and of those the most played. Null while they are not known. */
export function getLobbyArchetypes(
  competitors: Nullable<readonly Profile[]>,
  set: TftStaticData,
): LobbyArchetype[] | null {
  if (!competitors || !isKnown(set)) return null;
  const played = competitors.flatMap((player) =>
    archetypesOf(player).map((archetype) => ({ player, archetype })),
  );
  // A Set counts the players, so one who has the same archetype twice is one user, though both
  // game counts are added. Three users with 10 games come before two users with 40, as games
  // decide only between equal user counts. The cut to three comes before formatting, so an
  // archetype that cannot be formatted leaves a shorter list.
  return [...Map.groupBy(played, ({ archetype }) => archetype.id).values()]
    .map((entries) => ({
      archetype: entries[0]!.archetype,
      users: new Set(entries.map(({ player }) => player)).size,
      games: entries.reduce((sum, { archetype }) => sum + (archetype.games ?? 0), 0),
    }))
    .toSorted((a, b) => b.users - a.users || b.games - a.games)
    .slice(0, SHOWN_ARCHETYPES)
    .flatMap(({ archetype }) => formatArchetype(archetype, set) ?? []);
}

export function formatCompetitorArchetypes(profile: Profile, set: TftStaticData): LobbyArchetype[] | null {
  if (!isKnown(set)) return null;
  // Here the cut comes after formatting, so the next archetype moves up when one cannot be
  // formatted.
  return archetypesOf(profile)
    .flatMap((archetype) => formatArchetype(archetype, set) ?? [])
    .slice(0, SHOWN_ARCHETYPES);
}
