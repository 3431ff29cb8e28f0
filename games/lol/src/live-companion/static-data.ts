import type {
  ChampionDataFragment,
  HighlightsDescriptiveTextsFragment,
  LcChampionAramBalanceFragment,
  LcChampionExpertGuideFragment,
  LcTierListFragment,
  LolLcStaticDataSummonerSpells,
  PerkFragment,
} from '../api/static/operations.generated';
import type { ArenaAugment } from '../rules/builds/arena-augments';
import type { ConnectedLcChampion } from '../rules/champions/champions';
import type { Dict, EntryOf, With } from '../rules/content';
import type { CommonGameItem, LolGameItem } from '../rules/items/items';

export type LcChampionTiers = EntryOf<LcTierListFragment, 'championTiers'>['flatData'];
export type LcTierList = EntryOf<LcTierListFragment, 'tierList'>['flatData'];
export type LcChampionAbility = ConnectedLcChampion['abilities'][number];
export type LcPerk = With<PerkFragment, 'riotId' | 'name'>;
export type LcSummonerSpell = With<
  EntryOf<LolLcStaticDataSummonerSpells, 'summonerSpells'>['flatData'],
  'riotId' | 'slug' | 'name' | 'stats'
>;

/** The sentences from which the description of a highlight with one tag is put together. */
export type DescriptiveText = EntryOf<HighlightsDescriptiveTextsFragment, 'descriptiveTexts'>['flatData'];
/** The sentences for a highlight whose tag has none. */
export type DescriptiveTextsPlaceholders = EntryOf<
  HighlightsDescriptiveTextsFragment,
  'descriptiveTextsPlaceholders'
>['flatData'];

/** The game's content, which is the same for every player. What isn't loaded is null. Shared and frozen in depth. */
export interface LcStaticDataRecord {
  items: readonly LolGameItem[] | null;
  champions: readonly ChampionDataFragment[] | null;
  championsById: Dict<ChampionDataFragment> | null;
  /** By the slug as the content store writes it. */
  championsBySlugDict: Dict<ChampionDataFragment> | null;
  /** The complete ones, by their slug in lower case. */
  connectedChampionsBySlugDict: Dict<ConnectedLcChampion> | null;
  championTiers: readonly LcChampionTiers[] | null;
  tierList: LcTierList | null;
  buildGuide: readonly LcChampionExpertGuideFragment[] | null;
  championsAramBalance: readonly LcChampionAramBalanceFragment[] | null;
  gameItemsByRiotId: Dict<CommonGameItem> | null;
  championAbilityBySlug: Dict<LcChampionAbility> | null;
  augments: readonly ArenaAugment[] | null;
  augmentByRiotId: Dict<ArenaAugment> | null;
}
