/*
 * Answers for one player: ranked totals, roles, champion matchups and match history. Totals start
 * from the record in the data set, and past matches go through `matchSummary` with this player as
 * the asker. Matchups are filtered, sorted and then paged, so a page is a cut of the final order.
 */
import type {
  LolPlayerChampionMatchupType,
  LolPlayerSort,
  LolPlayerSortField,
  Rolename,
} from '@corvantile/game-lol/api/dynamic/enums.generated';
import { count, figure } from '../../backends/invented-figures';
import { type Champion, CHAMPIONS } from '../data-set/champions';
import type { Player } from '../data-set/players';
import { kdaOf, type Page, pageOf } from './figures';
import { matchSummary, rankOf } from './match-summary';
import { PAST_MATCHES } from './past-matches';

interface MatchupArguments extends Page {
  mode: LolPlayerChampionMatchupType;
  filter?: { rolename?: Rolename | null; championSlug?: string | null };
  sort?: { items?: { field: LolPlayerSortField; sort: LolPlayerSort }[] };
}

/** The fields of `lol.player`, but for the challenges. */
export function playerProfile(player: Player) {
  // The champion record is the base and an invented number is added, so the totals can't fall
  // below it: a record of 12 wins and a drawn 30 make 42.
  const wins = player.record[0] + count(`${player.gameName} wins`, 10, 60);
  const losses = player.record[1] + count(`${player.gameName} losses`, 10, 60);
  // One function answers two fields, which differ just in the arguments they are given.
  const matchups = (list: MatchupArguments) => ({ items: championsMatchups(player, list) });
  return {
    aId: player.puuid,
    queuesStats: {
      items: player.rank
        ? [{ virtualQueue: 'RANKED_SOLO', rank: rankOf(player), wins, losses, gamesCount: wins + losses }]
        : [],
    },
    // Without a list of roles the entry is kept, as the test is then undefined and falls back to
    // true. An empty list matches nothing and gives no roles.
    rolesStats: ({ filter }: { filter?: { rolenames?: Rolename[] } }) => ({
      roles: [
        { role: player.role, queue: 'RANKED_SOLO', wins, looses: losses, kda: kdaOf(player.gameName) },
      ].filter(({ role }) => filter?.rolenames?.includes(role) ?? true),
    }),
    badges: { items: player.tags.map((tag) => ({ ...tag, kind: 'GAME' })) },
    championsMatchups: matchups,
    topChampionsByRole: matchups,
    skillToFocus: {
      data: [
        {
          name: 'vision',
          value: 38,
          goalValue: 52,
          description: 'Ward the river before you push your lane.',
        },
      ],
    },
    matchesHistory(page: Page) {
      const matches = pageOf(PAST_MATCHES, page);
      // Counts what was skipped and what was found against the full history. Of twelve matches,
      // `skip` 5 with five found leaves more, 10 < 12; `skip` 10 with two found does not.
      return {
        hasNext: (page.skip ?? 0) + matches.length < PAST_MATCHES.length,
        matches: matches.map((match) => matchSummary(match, player, 'RANKED_SOLO')),
      };
    },
  };
}

function championsMatchups(player: Player, { mode, filter, sort, ...page }: MatchupArguments) {
  // Just the first sort item counts. Without one the order is by games played, highest first.
  const { field = 'GAMES', sort: order = 'DESC' } = sort?.items?.[0] ?? {};
  // Any field but `WINRATE` sorts by the number of games.
  const measure = ({ wins, looses }: { wins: number; looses: number }) =>
    field === 'WINRATE' ? wins / (wins + looses) : wins + looses;
  // Without a slug in the filter a champion is compared with its own slug, which keeps them all.
  // The list is sorted upwards here and turned round later if needed.
  const rising = CHAMPIONS.filter(({ slug }) => slug === (filter?.championSlug ?? slug))
    .filter(({ roles }) => !filter?.rolename || roles.includes(filter.rolename))
    .map((champion) => matchup(player, champion, mode))
    // A champion who is asked for by name is answered even without games.
    .filter(({ wins, looses }) => filter?.championSlug || wins + looses > 0)
    .toSorted((a, b) => measure(a) - measure(b));
  return pageOf(order === 'ASC' ? rising : rising.toReversed(), page);
}

function matchup(player: Player, champion: Champion, mode: LolPlayerChampionMatchupType) {
  const subject = `${player.gameName} ${mode} ${champion.slug}`;
  // In mode `Best` the player's own champion shows the real record, which `playerProfile` also
  // builds its totals on. The order in `record` is wins, then losses.
  const [wins, looses] =
    mode === 'Best' && champion === player.champion
      ? player.record
      : [count(`${subject} wins`, 2, 14), count(`${subject} losses`, 2, 14)];
  // `role` is the champion's first role, whatever role was filtered for. `kp` is drawn in whole
  // percent and stored as a share: 55 becomes 0.55.
  return {
    championId: champion.riotId,
    role: champion.roles[0],
    wins,
    looses,
    kda: kdaOf(subject),
    csm: figure(`${subject} csm`, 5, 8),
    kp: count(`${subject} kp`, 40, 62) / 100,
  };
}
