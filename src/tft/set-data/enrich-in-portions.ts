/*
 * Enriches the raw lists one after the other, with one enricher and one sharer for all of them,
 * and gives the event loop a turn between portions. Completing and publishing come last, in a turn
 * of their own, so a caller gets the whole record or none.
 */
import { setImmediate } from 'node:timers/promises';
import { published } from '@corvantile/framework/bridge/published';
import type {
  RawComposition,
  TeamComposition,
} from '@corvantile/game-tft/rules/compositions/team-composition';
import {
  completeDynamicData,
  COMPOSITION_LISTS,
  compositionEnricher,
  type CompositionLists,
  type TftDynamicData,
  type TftRawDynamicData,
} from '@corvantile/game-tft/set-data/dynamic-data';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import { partSharer } from './shared-parts';

const COMPOSITIONS_PER_TURN = 5;

/** The published record of a set's 260 compositions, made without holding up the clicks and keys of a match. */
export async function enrichInPortions(
  raw: TftRawDynamicData,
  staticData: TftStaticData,
): Promise<TftDynamicData> {
  const enrich = compositionEnricher(staticData);
  const share = partSharer();

  async function enrichAll(compositions: readonly RawComposition[]): Promise<TeamComposition[]> {
    const enriched = [];
    for (const [index, composition] of compositions.entries()) {
      // A list of 12 pauses before the indexes 0, 5 and 10.
      if (index % COMPOSITIONS_PER_TURN === 0) await setImmediate();
      enriched.push(share(enrich(composition)));
    }
    return enriched;
  }

  const lists: CompositionLists = {};
  // A list that is null stays null and does not become an empty one.
  for (const name of COMPOSITION_LISTS) lists[name] = raw[name] && (await enrichAll(raw[name]));
  await setImmediate();
  return published(completeDynamicData(lists, raw, staticData));
}
