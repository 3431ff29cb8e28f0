/*
 * Answers the queries for compositions, recommendations, metrics and player profiles from the data
 * set. Every resolver calls data anew, so an exchanged set shows in the next answer. Lists pass
 * through inSet, which picks the served game set and builds nothing without one; compositions also
 * pass through page, which cuts the list and adds the paging facts. The records themselves are
 * made in the neighbouring modules, apart from the item metrics, which are put together here.
 */
import { TftCompositionState } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type {
  TftProfileFilter,
  TftRecommendedCompositionsFilter,
} from '@corvantile/game-tft/api/dynamic/operations.generated';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import type { Caller, Resolvers } from '../../backends/graphql-backends';
import { figure } from '../../backends/invented-figures';
import type { Composition } from '../data-set/compositions';
import type { TftDataSet } from '../data-set/data-set';
import type { Item } from '../data-set/items';
import { SERVED_SETS } from '../data-set/patches';
import { compositionRecord, statisticsRecord } from './composition-records';
import { profileRecord } from './profile-record';

/**
 * Compositions take their page size from first, the measured ones from filter.limit. Null or
 * absent falls back to DEFAULT_PAGE_SIZE, while 0 stands and gives an empty list.
 */
interface ListArguments {
  filter?: { set?: string | string[] | null; limit?: number | null } | null;
  first?: number | null;
}

const DEFAULT_PAGE_SIZE = 20;
const MOST_RECOMMENDATIONS = 4;
const MOST_CHAMPIONS_PER_ITEM = 5;
const AVERAGE_PLACE_BY_TIER = { S: 3.8, A: 4.1, B: 4.4, C: 4.7 };

const {
  TFT_COMPOSITION_STATE_META: META,
  TFT_COMPOSITION_STATE_PUBLIC: PUBLIC,
  TFT_COMPOSITION_STATE_PRIVATE: PRIVATE,
} = TftCompositionState;

/** A set that is not served has no records. */
function inSet<Record>({ filter }: ListArguments, recordsOf: (set: GameSet) => Record[]): Record[] {
  // Flattening makes one list of a single set, several sets or no filter at all. If several are
  // asked for, the first in the order of SERVED_SETS wins, and only its records are built.
  const set = SERVED_SETS.find((served) => [filter?.set].flat().includes(getStringByGameSet(served)));
  return set ? recordsOf(set) : [];
}

/** Compositions, statistics and profiles. Lists keep the order of the data set, whatever sort is asked for. */
export function dynamicResolvers(data: () => TftDataSet, cdnUrl: string): Resolvers {
  function page(all: readonly Composition[], state: TftCompositionState, list: ListArguments) {
    const items = inSet(list, (set) =>
      all
        .slice(0, list.first ?? DEFAULT_PAGE_SIZE)
        .map((composition) => compositionRecord(composition, set, state, cdnUrl)),
    );
    // An empty page reports a total of 0, so a set that is not served does not reveal the size of
    // the data set. With 30 compositions and no first, the page has 20 items, a total of 30 and a
    // next page.
    const totalItems = items.length > 0 ? all.length : 0;
    return {
      items,
      pageInfo: { cursor: items.at(-1)?.id, hasNextPage: items.length < totalItems, totalItems },
    };
  }

  const tft = {
    metaCompositions: (list: ListArguments) => page(data().metaCompositions, META, list),
    publicCompositions: (list: ListArguments) => page(data().communityCompositions, PUBLIC, list),
    // A caller who is not signed in gets an errors list as the result; nothing is thrown.
    myCompositions: (list: ListArguments, { isSignedIn }: Caller) =>
      isSignedIn ? page(data().ownCompositions, PRIVATE, list) : { errors: [{ message: 'FORBIDDEN' }] },
    // The fits are ranked before the page is cut, so the total counts all that fit, and
    // hasNextPage is true when more than four do.
    recommendedCompositions: ({ filter }: { filter: TftRecommendedCompositionsFilter }) =>
      page(bestFits(data().metaCompositions, filter), META, { filter, first: MOST_RECOMMENDATIONS }),
    metrics: () => metricsOf(data()),
    // Gives one result per wanted player, in the order asked; without a filter the result is
    // undefined.
    profile: ({ filter }: { filter?: TftProfileFilter[] }) =>
      filter?.map((wanted) => profileResult(data(), wanted)),
  };
  return { tft: () => tft };
}

/** Those that use the most of the player's champions and augments. */
function bestFits(
  compositions: readonly Composition[],
  filter: TftRecommendedCompositionsFilter,
): Composition[] {
  // Champions and augments share one set of slugs, so a slug named twice counts once. A team with
  // two owned champions and one owned augment scores 3. Those that score 0 are dropped, and as the
  // sort is stable, equal scores keep the order of the data set.
  const owned = new Set([...(filter.champion ?? []), ...(filter.augment ?? [])]);
  const fit = ({ team, augments }: Composition) =>
    [...team, ...augments].filter(({ slug }) => owned.has(slug)).length;
  return compositions.filter((composition) => fit(composition) > 0).toSorted((a, b) => fit(b) - fit(a));
}

function metricsOf({ items, champions, measuredCompositions }: TftDataSet) {
  // Only items built from others are measured; plain components appear in neither item list.
  const completed = items.filter(({ buildsFrom }) => buildsFrom.length > 0);
  // An emblem suits those who lack its synergy.
  const holdersOf = (item: Item) =>
    champions
      .filter((champion) =>
        item.grants ? !champion.synergies.includes(item.grants) : champion.items.includes(item),
      )
      .toSorted((a, b) => figure(`${item.slug} ${a.slug}`, 0, 99) - figure(`${item.slug} ${b.slug}`, 0, 99))
      .slice(0, MOST_CHAMPIONS_PER_ITEM);
  return {
    topChampionsPerItem: (list: ListArguments) =>
      inSet(list, () => completed.map((item) => ({ item, champions: holdersOf(item) }))),
    // An item without a tier passes that empty value on as its placement. For tier A and an
    // invented figure of 12 the placement is 4.1 + 0.12 = 4.22.
    items: (list: ListArguments) =>
      inSet(list, () =>
        completed.map(({ slug, tier }) => ({
          slug,
          tier,
          avgPlacement: tier && AVERAGE_PLACE_BY_TIER[tier] + figure(`${slug} place`, 0, 25) / 100,
        })),
      ),
    compositions: {
      // The cut starts at the top of the list, so a composition's rank, and with it its
      // statistics, does not depend on the limit.
      list: (list: ListArguments) => ({
        data: inSet(list, (set) =>
          measuredCompositions
            .slice(0, list.filter?.limit ?? DEFAULT_PAGE_SIZE)
            .map((composition, rank) => statisticsRecord(composition, set, rank)),
        ),
      }),
    },
  };
}

/**
 * Name, tag line and region must all match exactly, letter case included. An unknown player gives
 * an error in its own result, so the others asked for in the same query still get theirs.
 */
function profileResult({ players }: TftDataSet, { gameName, tagLine, region }: TftProfileFilter) {
  const player = players.find(
    (known) => known.gameName === gameName && known.tagLine === tagLine && known.region === region,
  );
  return player ? { profile: profileRecord(player) } : { error: { message: 'NOT_FOUND' } };
}
