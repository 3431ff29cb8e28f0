import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { useStore } from '@corvantile/kit/store/store';
import { staticMatchData } from '../state/static-data';

/**
 * The game client names a spell by its number, and a text by its slug; its picture goes by the slug, and its card by
 * the number. A spell that the page doesn't know keeps the one name for both.
 */
export function useSummonerSpell(slugOrRiotId: Nullable<string>) {
  return useStore(staticMatchData, (data) => {
    if (!slugOrRiotId) return null;
    const spell = Object.values(data?.richTextStaticData.summonerSpellsBySlug ?? {}).find(
      ({ slug, riotId }) => slug === slugOrRiotId || String(riotId) === slugOrRiotId,
    );
    return { slug: spell?.slug ?? slugOrRiotId, riotId: spell?.riotId ?? slugOrRiotId, name: spell?.name };
  });
}
