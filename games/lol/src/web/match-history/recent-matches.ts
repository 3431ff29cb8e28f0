/*
 * Sums up a player's recent matches: wins, averages, one main role and up to two champions. The
 * history is cut to the window first and then stripped of matches without a team; what is left
 * become games that carry their own `isWon`. `statsOf` works out the figures for the whole window,
 * for the largest role group and for the champion groups.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { groupByKey, resultOrNull } from '@corvantile/corv-shared/common/utils/list';
import { calcAvg, calcKDA } from '@corvantile/corv-shared/common/utils/math';
import { type Dict, hasSlugAndName, type MaybeSlugAndName } from '../../rules/content';
import type { ConnectedMatch } from './connected-match';
import { getTeamMetrics, isTeamWon } from './teams';

const SHOWN_CHAMPIONS = 2;

/** The player in one match. */
type Game = ConnectedMatch['subject'];

/** The player's last `maxMatches` matches, with the main role and the most played champions. */
export function calcRecentMatchesSummary(
  matchesHistory: Nullable<readonly ConnectedMatch[]>,
  championsById: Dict<MaybeSlugAndName>,
  maxMatches: number,
) {
  if (!matchesHistory?.length) return null;
  // The slice takes the head of the list, so the newest matches have to come first.
  const window = matchesHistory.slice(0, maxMatches);
  // A match dropped here still counts in `window.length`.
  const counted = window.filter(({ subject, teams }) => subject.team && teams);
  // `isWon` comes after the spread, so the result read from the teams replaces the one the subject
  // carries.
  const games = counted.map(({ subject, teams }) => ({ ...subject, isWon: isTeamWon(subject.team, teams) }));
  // The averages divide by the window, while `wins` and `looses` add up to the counted games only.
  const { wins, looses, kda } = statsOf(games, window.length);
  return {
    matches: counted.map(recentMatchOf),
    ...(games.length > 0
      ? { wins, looses, ...kda }
      : { wins: null, looses: null, k: null, d: null, a: null }),
    roleStats: calcRoleStats(games),
    championsStats: calcChampionsStats(games, championsById),
  };
}

function recentMatchOf({ matchId, subject, participants, teams, startedAt }: ConnectedMatch) {
  const named = ({ slug, name }: MaybeSlugAndName) => ({ slug, name });
  // The subject is in this list too and has its own role, hence the check of the name.
  const opponent = participants.find(
    ({ role, gameName }) => role === subject.role && gameName !== subject.gameName,
  );
  return {
    matchId,
    champion: named(subject.champion),
    opponentChampion: opponent ? named(opponent.champion) : null,
    kda: subject.kda,
    isWin: isTeamWon(subject.team, teams),
    timestamp: startedAt,
  };
}

function calcRoleStats(games: readonly Game[]) {
  // Games without a role go first, or they could form the largest group and leave the main role
  // empty.
  const [ofMainRole] = mostPlayed(
    games.filter(({ role }) => role),
    'role',
  );
  return ofMainRole ? { rolename: ofMainRole[0]!.role!, ...statsOf(ofMainRole) } : null;
}

function calcChampionsStats(games: readonly Game[], championsById: Dict<MaybeSlugAndName>) {
  const stats = mostPlayed(games, 'championId').flatMap((played) => {
    const champion = championsById[played[0]!.championId];
    return hasSlugAndName(champion)
      ? [{ championName: champion.name, championSlug: champion.slug, ...statsOf(played) }]
      : [];
  });
  // Cut after unknown champions are dropped, so the next known one moves up into the free place.
  return resultOrNull(stats.slice(0, SHOWN_CHAMPIONS));
}

/** The games in groups, the largest first. Among equals ids rise, and roles come as they were first met. */
function mostPlayed(games: readonly Game[], key: 'role' | 'championId'): Game[][] {
  // The sort is stable, so groups of equal size keep the key order of the object: integer-like
  // keys ascending, others as inserted.
  return Object.values(groupByKey(games, key)).sort((a, b) => b.length - a.length);
}

function statsOf(games: readonly Game[], count = games.length) {
  // These are totals. `avgKda` is the ratio of the totals, so `count` doesn't affect it.
  const { k, d, a } = getTeamMetrics(games).kda;
  const wins = games.filter(({ isWon }) => isWon).length;
  const kp = games.reduce((sum, game) => sum + (game.kp ?? 0), 0);
  return {
    wins,
    looses: games.length - wins,
    avgKda: calcKDA(k, d, a),
    kda: { k: calcAvg(k, count), d: calcAvg(d, count), a: calcAvg(a, count) },
    kp: calcAvg(kp, count),
  };
}
