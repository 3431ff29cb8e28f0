// What a card shows is asked for when the card is. Each loader gives nothing for what the content store lacks.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type {
  LolChampionAbilityFragment,
  LolGameItems,
} from '@corvantile/game-lol/api/static/operations.generated';
import { isConnectedChampionCommonAbility } from '@corvantile/game-lol/rules/champions/abilities';
import { firstRecordOf, recordsOf } from '@corvantile/game-lol/rules/content';
import { createStore } from '@corvantile/kit/store/store';
import { getLolOverlayGameBridge as bridge } from '../state/bridge';

/**
 * The query's result is the first element; the rest is not read here.
 */
type Answer<Query> = Promise<readonly (Query | null)[]>;

const resultOf = async <Query>(answer: Answer<Query>) => (await answer)[0];

/** Dozens of icons want the same long list, so they share one request. One that failed is made again. */
function sharedRequest<Query>(request: () => Answer<Query>): () => Promise<Nullable<Query>> {
  const held = createStore<{ answer?: Promise<Nullable<Query>> }>({ first: () => ({}) });
  return async () => {
    const slot = held.get();
    // The promise is stored before it settles, so callers that come meanwhile join the same
    // request. A rejection becomes null and reaches none of them.
    const result = await (slot.answer ??= resultOf(request()).catch(() => null));
    // An empty result counts as a failure as well: the slot is cleared and the next call asks
    // again.
    if (!result) slot.answer = undefined;
    return result;
  };
}

export const loadGameItems = sharedRequest(() => bridge().fetchGameItems());
export const loadPerks = sharedRequest(() => bridge().fetchPerks());

export async function loadItem(riotId: string | number) {
  const chunks = Object.values((await loadGameItems()) ?? ({} as Partial<LolGameItems>));
  // Ids are compared as texts, so 7 matches "7" whichever side holds the number.
  return chunks.flatMap((chunk) => recordsOf(chunk)).find((item) => String(item.riotId) === String(riotId));
}

export async function loadPerk(riotId: string | number) {
  return recordsOf((await loadPerks())?.perks).find((perk) => Number(perk.riotId) === Number(riotId));
}

export async function loadAbility(slug: string) {
  // Not shared: each call makes its own request, and its rejection passes on to the caller.
  const answer = await resultOf(bridge().fetchChampionAbilityBySlug(slug));
  const ability = firstRecordOf(answer?.items) as Nullable<LolChampionAbilityFragment>;
  // An ability that fails the check is treated as not found.
  return isConnectedChampionCommonAbility(ability) ? ability : null;
}

export async function loadSummonerSpell(riotId: string | number) {
  const answer = await resultOf(bridge().fetchSummonerSpellByRiotId(riotId));
  return firstRecordOf(answer?.spells);
}
