/*
 * Builds a player's profile from the favourite compositions and the list of past places. The
 * favourites are spread over the number of games to give the champion and archetype counts, and
 * are dealt out in turn to the past matches. The nested lists are functions, so each takes its own
 * limit from the query.
 */
import { count } from '../../backends/invented-figures';
import type { Composition } from '../data-set/compositions';
import type { Player } from '../data-set/players';
import { itemsOf, starsOf, traitsOf } from './teams';

/** The share of a player's games with each of the favourite compositions. */
const SHARES = [0.5, 0.3, 0.2];

export function profileRecord(player: Player) {
  const { gameName, favourites, places } = player;
  // A ranked player gets an invented number of games, an unranked one exactly as many as there are
  // places.
  const games = player.rank ? count(`${gameName} games`, 30, 140) : places.length;
  // Rounded down, so the parts can add up to less than the whole: 101 games give 50, 30 and 20. A
  // fourth favourite would get 0.
  const played = favourites.map(({ slug, team }, index) => ({
    slug,
    team,
    games: Math.floor(games * (SHARES[index] ?? 0)),
  }));
  const champions = played.map(({ team, games }) => ({ name: team[0]!.slug, games }));
  const archetypes = played.map(({ slug, team, games }) => ({
    id: slug,
    games,
    formation: { synergies: traitsOf(team).slice(0, 2), units: team },
  }));
  // With three favourites, the fourth match uses the first again. The list must not be empty.
  const matches = places.map((place, index) =>
    pastMatch(`${player.puuid}-${index}`, favourites[index % favourites.length]!, place),
  );
  // Without a start value reduce throws on an empty list, so a player needs at least one place.
  const averagePlace = places.reduce((sum, place) => sum + place) / places.length;
  return {
    info: { ...player, profileIcon: player.profileIconId },
    region: player.region,
    rank: player.rank,
    badges: player.badges.map(({ slug, values }) => ({
      slug,
      metadata: Object.entries({ ...values, CHAMPION_SLUG: champions[0]?.name }).map(([key, value]) => ({
        key,
        value,
      })),
    })),
    stats: {
      // Without a limit, slice runs to the end and gives the whole list.
      champions: ({ limit }: { limit?: number }) => ({ items: champions.slice(0, limit) }),
      archetypes: ({ limit }: { limit?: number }) => ({ items: archetypes.slice(0, limit) }),
      matches: ({ first }: { first?: number }) => ({ items: matches.slice(0, first) }),
    },
    performance: [{ performance: { averagePlace, games } }],
  };
}

/** Who goes out early has not completed the team. */
function pastMatch(matchId: string, composition: Composition, placement: number) {
  // Places 1 and 2 keep up to nine champions, 3 and 4 eight, 5 and 6 seven, 7 and 8 six.
  const team = composition.team.slice(0, 10 - Math.ceil(placement / 2));
  // Of the augments, the first of each tier is taken, from 1 to 3; a tier without one adds
  // nothing.
  return {
    matchId,
    placement,
    traits: traitsOf(team),
    units: team.map((champion, index) => ({
      slug: champion.slug,
      tier: starsOf(champion, index),
      items: itemsOf(team, index).map(({ slug }) => slug),
    })),
    augments: ['1', '2', '3'].flatMap(
      (tier) => composition.augments.find((augment) => augment.tier === tier) ?? [],
    ),
  };
}
