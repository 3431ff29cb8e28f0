// The invented set as a page gets it, without an app or a server: for tests of views and of rules.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';
import { published } from '@corvantile/framework/bridge/published';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import {
  TftOverlayCurrentSummonerSpecificDataQueryGql,
  TftOverlayDynamicDataQueryGql,
} from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftOverlayCommonDataQueryGql } from '@corvantile/game-tft/api/static/operations.generated';
import {
  formatCompositionStats,
  sortCompositionsStats,
} from '@corvantile/game-tft/rules/compositions/composition-stats';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import { buildDynamicData, rawDynamicDataOf } from '@corvantile/game-tft/set-data/dynamic-data';
import { buildStaticData, findersOf } from '@corvantile/game-tft/set-data/static-data';
import { DEFAULT_GAME_SET, type GameSet } from '@corvantile/game-tft/types/game-set';
import { graphqlSync } from 'graphql';
import { type Caller, schemaOf } from '../backends/graphql-backends';
import { dynamicResolvers } from './backends/dynamic-backend';
import { staticResolvers } from './backends/static-backend';
import { TFT_DATA_SET } from './data-set/data-set';

/** Where the addresses in these records lead. */
export const FIXTURE_CDN = 'https://cdn.test';

/**
 * The keys serve twice: `askTftBackend` picks both the schema and the root resolvers by them, so
 * the two cannot be mixed up.
 */
const RESOLVERS = {
  'tft-static': staticResolvers(() => TFT_DATA_SET, FIXTURE_CDN),
  'tft-dynamic': dynamicResolvers(() => TFT_DATA_SET, FIXTURE_CDN),
};

/** What the backend answers a user who is signed in. */
export function askTftBackend<Data, Variables extends Record<string, unknown>>(
  backend: keyof typeof RESOLVERS,
  source: GqlDocument<Data, Variables>,
  variableValues: NoInfer<Variables>,
): Data {
  // `graphqlSync` throws when a resolver returns a promise, so everything these queries reach has
  // to answer synchronously.
  const { data, errors } = graphqlSync({
    schema: schemaOf(backend),
    source,
    variableValues,
    rootValue: RESOLVERS[backend],
    contextValue: { isSignedIn: true } satisfies Caller,
  });
  // GraphQL can return partial data beside its errors. One error is enough to throw here, so no
  // fixture is built from half an answer; the message shows the first, and the `AggregateError`
  // keeps them all.
  if (errors) throw new AggregateError(errors, JSON.stringify(errors[0]));
  // GraphQL builds its results from objects without a prototype. The clone has ordinary ones,
  // which strict equality checks in tests can tell apart.
  return structuredClone(data) as Data;
}

/** Frozen, as the app's own records are. */
export function enrichedSet(gameSet: GameSet = DEFAULT_GAME_SET) {
  // The dynamic queries take the set as this string, while the static filter below compares with
  // the `GameSet` value itself.
  const set = getStringByGameSet(gameSet);
  // Comes first, since both the finders and the dynamic data are built from it.
  const staticData = buildStaticData(
    askTftBackend('tft-static', TftOverlayCommonDataQueryGql, {
      filterBySet: fieldEquals('gameSet', gameSet),
    }),
  );
  const lists = askTftBackend('tft-dynamic', TftOverlayDynamicDataQueryGql, {
    metaCompsFilter: { set: [set] },
    communityCompsFilter: { set: [set] },
    myCompsFilter: { set: [set] },
    topChampionsPerItemFilter: { set },
    metricsItemsFilter: { set },
  });
  const { tft } = askTftBackend('tft-dynamic', TftOverlayCurrentSummonerSpecificDataQueryGql, {
    compositionsRanks: ['GOLD'],
    currentSet: set,
  });
  // The nulls stand after the spread, so they win over finders of the same name.
  const sources = { ...findersOf(staticData), champions: null, synergies: null };
  // A missing level of the answer gives an empty list, and a composition for which the formatter
  // returns null or undefined drops out, as `flatMap` flattens the `[]` away.
  const stats = (tft?.metrics?.compositions?.list?.data ?? []).flatMap((data) => {
    const { variationLvl8: level8, variationLvl9: level9 } = data.details?.data ?? {};
    return formatCompositionStats({ ...sources, data, level8, level9 }) ?? [];
  });
  return published({
    staticData,
    dynamicData: buildDynamicData(rawDynamicDataOf(lists), staticData),
    compositionsStats: sortCompositionsStats(stats),
  });
}

/**
 * Runs once, on import, so the tests in a module graph share these records, and a failing query
 * already breaks the import.
 */
export const {
  staticData: STATIC_DATA,
  dynamicData: DYNAMIC_DATA,
  compositionsStats: COMPOSITIONS_STATS,
} = enrichedSet();
