/*
 * Turns an answer of the static data store into the lists and dictionaries that the rest of the
 * program reads. A table names for each part the sections it is made from and the function that
 * assembles them. `assembleContent` looks the part up, runs its function and reports beside the
 * result whether the answer was empty or whole. The assembling functions leave out the keys they
 * have no data for, so a result holds only what the answer could give.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { published } from '@corvantile/framework/bridge/published';
import type {
  LcStaticData,
  LcStaticDataVariables,
} from '@corvantile/game-lol/api/static/operations.generated';
import type {
  DescriptiveText,
  DescriptiveTextsPlaceholders,
  LcStaticDataRecord,
} from '@corvantile/game-lol/live-companion/static-data';
import { connectLcChampion } from '@corvantile/game-lol/rules/champions/champions';
import { type Dict, firstRecordOf, recordsOf, type References } from '@corvantile/game-lol/rules/content';
import { connectCommonGameItem, normalizeLolGameItem } from '@corvantile/game-lol/rules/items/items';

type ItemSlugs = readonly { slug: string | null }[];

/** The record for everybody, and what only single services ask for. */
export interface StaticContent extends LcStaticDataRecord {
  gameOverlayCoreItems: ItemSlugs | null;
  gameOverlayItemsShowNotifications: ItemSlugs | null;
  /** By tag. */
  descriptiveTexts: Dict<DescriptiveText> | null;
  descriptiveTextsPlaceholders: DescriptiveTextsPlaceholders | null;
}

/**
 * Every key is present and null, so nothing has been loaded yet.
 */
export const NO_CONTENT: StaticContent = {
  items: null,
  champions: null,
  championsById: null,
  championsBySlugDict: null,
  connectedChampionsBySlugDict: null,
  championTiers: null,
  tierList: null,
  buildGuide: null,
  championsAramBalance: null,
  gameItemsByRiotId: null,
  championAbilityBySlug: null,
  augments: null,
  augmentByRiotId: null,
  gameOverlayCoreItems: null,
  gameOverlayItemsShowNotifications: null,
  descriptiveTexts: null,
  descriptiveTextsPlaceholders: null,
};

/** What is asked for at once, by the flag that asks for it. */
export type Part = keyof LcStaticDataVariables;

/**
 * The first section in `from` is what the part is about and decides whether it is empty. The
 * others only have to be there for the answer to be whole.
 */
const PARTS: Record<
  Part,
  {
    /**
     * The type demands at least one section, so `from[0]` exists.
     */
    from: [keyof LcStaticData, ...(keyof LcStaticData)[]];
    assemble(answer: LcStaticData): Partial<StaticContent>;
  }
> = {
  withChampions: { from: ['champions', 'buildGuide'], assemble: championsOf },
  withItems: {
    from: [
      'firstItemsChunk',
      'secondItemsChunk',
      'thirdItemsChunk',
      'fourthItemsChunk',
      'fifthItemsChunk',
      'appSettings',
    ],
    assemble: itemsOf,
  },
  withTierList: {
    from: ['championTiers', 'tierList'],
    // Either section can come alone. The missing one gets no key, rather than a null.
    assemble: ({ championTiers, tierList }) => ({
      ...(championTiers && { championTiers: recordsOf(championTiers) }),
      ...(tierList && { tierList: firstRecordOf(tierList) }),
    }),
  },
  withAugments: {
    from: ['firstAugmentsChunk', 'secondAugmentsChunk', 'thirdAugmentsChunk'],
    assemble: augmentsOf,
  },
  withChampionsAramBalance: {
    from: ['championsAramBalance'],
    assemble: ({ championsAramBalance: balance }) =>
      balance ? { championsAramBalance: recordsOf(balance) } : {},
  },
  withDescriptiveTexts: {
    from: ['descriptiveTexts', 'descriptiveTextsPlaceholders'],
    assemble: descriptiveTextsOf,
  },
};

/**
 * The lists and dictionaries that the answer has for a part. It is not whole when the store left out a section, or
 * gave none of what the part is about: there is no game without items.
 */
export function assembleContent(answer: LcStaticData, part: Part) {
  const { from, assemble } = PARTS[part];
  // An empty first section sets `isEmpty`; a missing one does not, but the answer is not whole
  // either way. With `firstItemsChunk` filled and `thirdItemsChunk` an empty list, the answer can
  // still be whole, because an empty list counts as present.
  const isEmpty = answer[from[0]]?.length === 0;
  return {
    sections: assemble(answer),
    isEmpty,
    isWhole: !isEmpty && from.every((section) => answer[section]),
  };
}

function championsOf({ champions: answered, buildGuide }: LcStaticData): Partial<StaticContent> {
  // The build guides do not depend on the champions and are returned even if those are missing.
  const guides = buildGuide ? { buildGuide: recordsOf(buildGuide) } : {};
  if (!answered) return guides;
  // Singly too, because the live companion's state holds them and is copied at every change.
  const champions = recordsOf(answered).map((champion) => published(champion));
  // The client says 0 of whoever has none.
  const numbered = champions.filter(({ riotId }) => riotId !== 0);
  // Champions that cannot be connected drop out here, so the connected dictionary and the
  // abilities may cover fewer champions than `champions` does.
  const connected = champions.map(connectLcChampion).filter(isDef);
  const abilities = connected.flatMap((champion) => champion.abilities);
  return {
    ...guides,
    champions,
    championsById: dictByKey(numbered, 'riotId'),
    championsBySlugDict: dictByKey(champions, 'slug'),
    connectedChampionsBySlugDict: dictByKey(connected, 'slug'),
    championAbilityBySlug: dictByKey(abilities, 'slug'),
  };
}

function itemsOf(answer: LcStaticData): Partial<StaticContent> {
  const { firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk } = answer;
  // The chunks that did arrive are joined even if another is missing. The items are then
  // incomplete, and `isWhole` is what tells the caller so.
  const items = joined(firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk);
  // Without items the overlay settings are left out too, even if they came.
  if (!items) return {};
  const settings = firstRecordOf(answer.appSettings);
  // Both item collections start from the same records but are converted separately, and each drops
  // what its own conversion rejects. An item may therefore be in one and not in the other.
  return {
    items: items.map(normalizeLolGameItem).filter(isDef),
    gameItemsByRiotId: dictByKey(items.map(connectCommonGameItem).filter(isDef), 'riotId'),
    gameOverlayCoreItems: recordsOf(settings?.gameOverlayCoreItems),
    gameOverlayItemsShowNotifications: recordsOf(settings?.gameOverlayItemsShowNotifications),
  };
}

function augmentsOf(answer: LcStaticData): Partial<StaticContent> {
  const records = joined(answer.firstAugmentsChunk, answer.secondAugmentsChunk, answer.thirdAugmentsChunk);
  if (!records) return {};
  // Filters and converts in one step: an augment that lacks any of the four fields is dropped, and
  // `riotId` becomes `id`, the key of the dictionary below.
  const augments = records.flatMap(({ riotId: id, name, description, rarity }) =>
    isDef(id) && isDef(name) && isDef(description) && isDef(rarity) ? { id, name, description, rarity } : [],
  );
  return { augments, augmentByRiotId: dictByKey(augments, 'id') };
}

function descriptiveTextsOf(answer: LcStaticData): Partial<StaticContent> {
  // Both sections or neither: texts without their placeholders are not handed on.
  if (!answer.descriptiveTexts || !answer.descriptiveTextsPlaceholders) return {};
  return {
    descriptiveTexts: dictByKey(recordsOf(answer.descriptiveTexts), 'tag'),
    descriptiveTextsPlaceholders: firstRecordOf(answer.descriptiveTextsPlaceholders),
  };
}

/** Null when there is not a single record. */
function joined<T>(...chunks: Nullable<References<T>>[]): T[] | null {
  const records = chunks.flatMap((chunk) => recordsOf(chunk));
  // Null instead of an empty list lets the callers return `{}`, so that an answer without records
  // yields no empty dictionaries.
  return records.length > 0 ? records : null;
}
