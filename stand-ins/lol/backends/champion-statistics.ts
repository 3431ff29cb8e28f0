/*
 * Answers the champion queries with figures that `count` and `figure` draw from a subject text and
 * a range. `championStatistics` narrows the champions to those with a tier once, and its resolvers
 * share that list for ranks, counters and arena pairs. A detailed answer goes through
 * `championView`, which adds builds and leaves counters, insights and synergies as functions. The
 * text of a subject is what ties figures together, so two answers that should agree must spell it
 * alike.
 */
import type {
  GameMode,
  LolChampionBuildType,
  Rolename,
  SortOrder,
} from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { InGameOverlayTierMetricQueryVariables } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { count, figure } from '../../backends/invented-figures';
import { AUGMENTS } from '../data-set/augments';
import { type Build, buildsOf } from '../data-set/builds';
import type { Champion } from '../data-set/champions';
import { spellsOfRole } from '../data-set/players';
import { kdaOf, type Page, pageOf, PATCH, PATCHES } from './figures';

/**
 * `rank` goes into the subject text of the rates, and `queue` is merely echoed in `activeFilters`.
 */
interface ChampionFilters {
  slug: string;
  role?: Rolename;
  gameMode?: GameMode;
  rank?: string | null;
  queue?: string | null;
}

/**
 * The position of a mode is one digit of a build's id, so a new order here changes the ids and the
 * win figures drawn from them.
 */
const MODES: GameMode[] = ['SUMMONER_RIFT', 'ARAM', 'NEXUS_BLITZ', 'ARENA'];
/**
 * The position of a role is also a digit of the build id, which leaves room for ten roles.
 */
const ROLES: Rolename[] = ['TOP', 'JUNGLE', 'MID', 'ADC', 'SUPPORT'];
/**
 * Lowest first: `tierMetrics` takes the index as the number of steps by which the goals rise.
 */
const TIERS = [
  'IRON',
  'BRONZE',
  'SILVER',
  'GOLD',
  'PLATINUM',
  'EMERALD',
  'DIAMOND',
  'MASTER',
  'GRANDMASTER',
  'CHALLENGER',
];

/** The fields of `lol` that tell about champions. Rates are in percent. */
export function championStatistics(champions: readonly Champion[]) {
  // Keeps the order of the data set, and that order becomes `rankValue`. Champions without a tier
  // stay out of ranks, counters and arena lists.
  const rated = champions.filter(({ tier }) => tier);
  return {
    champion({ filters }: { filters: ChampionFilters }) {
      const found = champions.find(({ slug }) => slug === filters.slug);
      return found && championView(found, filters, rated);
    },
    // Without a slug the whole set is listed. The match count shrinks with the place of the role:
    // 45,000 matches give 45,000 for the first role, 9,000 for the second and 5,000 for the third.
    championsList: ({ filters }: { filters?: Partial<ChampionFilters> }) => ({
      champions: champions
        .filter(({ slug }) => !filters?.slug || slug === filters.slug)
        .map((champion) => ({
          id: champion.riotId,
          roles: champion.roles,
          roleData: champion.roles.map((role, index) => ({
            role,
            currentStats: {
              ...ratesOf(champion, filters?.rank, PATCH),
              totalMatchCount: Math.round(matchCountOf(champion) / (1 + 4 * index)),
            },
            // `slug` and `role` stand after the spread so that they win over the query's own
            // filters, and the nested view tells about this entry.
            champion: () => championView(champion, { ...filters, slug: champion.slug, role }, rated),
          })),
        })),
    }),
    arenaChampionsList: ({ filters }: { filters?: Page }) =>
      arenaList(
        rated.map((champion) => arenaEntry(champion)),
        filters,
      ),
    // Pairs neighbours of the rated list: A, B and C give A+B and B+C. `slice(1)` shifts the
    // partners by one, so `index` stays below the last place and `rated[index]` exists.
    arenaSynergiesList: ({ filters }: { filters?: Page }) =>
      arenaList(
        rated.slice(1).map((partner, index) => arenaEntry(rated[index]!, partner)),
        filters,
      ),
    // A slug outside the data set gets null, not goals.
    performanceTrackerMetrics: ({ filters }: { filters: InGameOverlayTierMetricQueryVariables }) =>
      champions.some(({ slug }) => slug === filters.championSlug) ? { metrics: tierMetrics(filters) } : null,
  };
}

const matchCountOf = ({ slug }: Champion) => count(`${slug} matches`, 20_000, 90_000);

function ratesOf({ slug }: Champion, rank: string | null | undefined, patch: string) {
  // A null and a missing rank both read as `All`, and so share their figures. The patch is part of
  // the subject, which gives the history a separate point for each patch.
  const subject = `${slug} ${rank ?? 'All'} ${patch}`;
  return {
    winRate: figure(`${subject} win`, 46, 55),
    pickRate: figure(`${subject} pick`, 2, 14),
    banRate: figure(`${subject} ban`, 0.5, 22),
    keepRate: figure(`${subject} keep`, 40, 90),
  };
}

/**
 * A champion without a tier still gets a view, but with no builds, and `stats` then holds the
 * empty tier instead of an object.
 */
function championView(champion: Champion, filters: ChampionFilters, rated: readonly Champion[]) {
  const { role = champion.roles[0], gameMode = 'SUMMONER_RIFT', rank } = filters;
  // Compared by identity, so `champion` must be the very object from the list that `rated` was
  // filtered from.
  const others = rated.filter((other) => other !== champion);
  const builds = champion.tier ? buildOptions(champion, role, gameMode) : [];
  // The last point uses the same subject as `currentStats` in the champions list, because `PATCH`
  // is the last of `PATCHES`.
  const history = (rate: keyof ReturnType<typeof ratesOf>) =>
    PATCHES.map((x) => ({ x, value: ratesOf(champion, rank, x)[rate] }));
  // The subject has a direction: the delta of A against B is drawn apart from that of B against A,
  // and the two need not mirror each other.
  const insights = (side: string) =>
    others.map(({ slug }) => ({
      championSlug: slug,
      delta: figure(`${champion.slug} ${side} ${slug}`, -4, 4),
    }));
  return {
    activeFilters: { ...filters, role, patch: PATCH, region: 'ALL' },
    stats: champion.tier && {
      tier: champion.tier,
      rankValue: rated.indexOf(champion) + 1,
      rankTotal: rated.length,
      totalMatchCount: matchCountOf(champion),
      winRateHistory: history('winRate'),
      pickRateHistory: history('pickRate'),
      banRateHistory: history('banRate'),
      keepRateHistory: history('keepRate'),
    },
    build: builds[0],
    buildsOptions: { options: builds },
    // `sort` is taken out first so that the rest is a plain page. The order is by wins, highest
    // first unless `ASC` is asked for, and the page is cut after sorting.
    countersOptions({ sort, ...page }: Page & { sort?: { order: SortOrder } }) {
      const rising = others
        .filter(({ roles }) => roles.includes(role))
        .map((other) => counterOption(champion, other, role))
        .toSorted((a, b) => a.counterMetrics.wins - b.counterMetrics.wins);
      return { options: pageOf(sort?.order === 'ASC' ? rising : rising.toReversed(), page) };
    },
    matchupInsights: () => ({ enemies: insights('against'), allies: insights('with') }),
    arenaSynergies: (list: { filters?: Page }) =>
      arenaList(
        others.map((partner) => arenaEntry(champion, partner)),
        list.filters,
      ),
  };
}

/**
 * Arena has a single build; the other modes get the usual one and an alternative. `index` is 0 or
 * 1 and feeds both the id and the share of matches.
 */
function buildOptions(champion: Champion, role: Rolename, mode: GameMode) {
  const { usual, alternative, arena } = buildsOf(champion);
  const option = (build: Build, type: LolChampionBuildType, index: number) => {
    // Mode, role and index take one decimal digit each, below the champion's part. Champion 103 in
    // ARAM as MID with index 1 gives 103,000 + 100 + 20 + 1 = 103121. Champions whose ids agree in
    // the last five digits would share build ids.
    const id =
      (champion.riotId % 100_000) * 1000 + MODES.indexOf(mode) * 100 + ROLES.indexOf(role) * 10 + index;
    // The first build gets half of the champion's matches and the second a seventh: of 70,000
    // these are 35,000 and 10,000, so together they stay below `totalMatches`.
    const matchCount = Math.round(matchCountOf(champion) / (2 + 5 * index));
    // The build is spread first so that the fields below replace its own, such as `items`, which
    // turns from a record into a list. Situational items are given slots from 3 upwards: three of
    // them get 3, 4 and 5.
    return {
      ...build,
      id,
      type,
      championSlug: champion.slug,
      patch: PATCH,
      role,
      queue: mode === 'SUMMONER_RIFT' ? 'RANKED_SOLO' : mode,
      perks: build.runes,
      spells: spellsOfRole(role),
      items: Object.entries(build.items).map(([listType, items]) => ({
        type: listType,
        items,
        slots: listType === 'Situational' ? items.map((_, place) => 3 + place) : null,
      })),
      stats: {
        matchCount,
        wins: Math.round((matchCount * figure(`build ${id}`, 49, 56)) / 100),
        totalMatches: matchCountOf(champion),
      },
      augmentOptions:
        mode === 'ARENA'
          ? [1, 2, 3].map(() => ({
              augments: AUGMENTS.map((augment) => ({ ...augment, id: augment.riotId })),
            }))
          : null,
    };
  };
  return mode === 'ARENA'
    ? [option(arena, 'MOST_POPULAR', 0)]
    : [option(usual, 'MOST_POPULAR', 0), option(alternative, 'ALTERNATIVE', 1)];
}

function counterOption(champion: Champion, other: Champion, role: Rolename) {
  const subject = `${champion.slug} against ${other.slug}`;
  const wins = count(subject, 430, 570);
  // Wins are out of 1000, so 500 is an even matchup and the lead carries its sign into the lane
  // differences. With 540 wins the lead is 40, which gives 460 losses, 240 gold, 160 experience
  // and 4 minions.
  const lead = wins - 500;
  return {
    matchupSlug: other.slug,
    matchupRole: role,
    counterMetrics: {
      wins,
      looses: 1000 - wins,
      gd15: 6 * lead,
      xpd15: 4 * lead,
      csd15: lead / 10,
      csm: figure(`${subject} csm`, 5, 8),
      kda: figure(`${subject} kda`, 1.8, 3.4),
    },
  };
}

function arenaEntry({ slug, tier }: Champion, partner?: Champion) {
  // The order of the pair matters: `a+b` and `b+a` are different subjects. The entry's `slug` and
  // `tier` are those of the first champion.
  const id = partner ? `${slug}+${partner.slug}` : slug;
  const stats = { winRate: figure(`${id} arena`, 45, 64), firstPlaceRate: figure(`${id} first`, 9, 24) };
  return { id, slug, synergySlug: partner?.slug, tier, stats };
}

/**
 * Sorts by win rate, best first, before the page is cut; the other way round would merely sort
 * within the page.
 */
function arenaList(entries: ReturnType<typeof arenaEntry>[], page?: Page) {
  return {
    items: pageOf(
      entries.toSorted((a, b) => b.stats.winRate - a.stats.winRate),
      page,
    ),
  };
}

/** The goals rise with the tier. A support leaves the minions to its partner and places the wards. */
function tierMetrics({ championSlug, tier, rolename }: InGameOverlayTierMetricQueryVariables) {
  // A tier that is not in the list has index -1 and is raised to 0, so it gets the goals of
  // `IRON`. For `GOLD` the step is 3: 5.75 minions and 380 gold a minute, and a `kp` of 0.47.
  const step = Math.max(0, TIERS.indexOf(tier));
  const isSupport = rolename === 'SUPPORT';
  return {
    csm: isSupport ? 1.2 : 5 + step / 4,
    gpm: (isSupport ? 250 : 350) + 10 * step,
    wpm: (isSupport ? 1.5 : 0.5) + step / 16,
    kp: (44 + step) / 100,
    kda: kdaOf(`${championSlug} ${tier}`),
  };
}
