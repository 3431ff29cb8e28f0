/*
 * Supplies the sample data that tests of builds share: dictionaries keyed by `riotId`, and
 * factories for one build in the backend's form and one in the editors' form. The ids tie these
 * together, since the builds refer to perks, spells and items that the dictionaries hold. Whoever
 * changes an id here has to change it on both sides, and in the tests that expect it.
 */
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import type { LolChampionBuildItemsListType } from '../../api/dynamic/enums.generated';
import type {
  ChampionBuildFragment,
  ChampionBuildItemFragment,
} from '../../api/dynamic/operations.generated';
import type { LolChampionCustomBuildFragment } from '../../api/static/operations.generated';
import { refs } from '../content.fixture';
import type { BuildItem } from './build-items';

export const ITEMS = dictByKey<BuildItem>(
  [
    { riotId: 1, name: 'Ring' },
    { riotId: 2, name: 'Boots', type: ['boots'] },
    { riotId: 3, name: 'Staff', type: ['legendary'] },
    { riotId: 4, name: 'Prism', type: ['prismatic'], mainItemTag: 'Burst' },
    { riotId: 5, name: 'Hat' },
  ],
  'riotId',
);

export const RUNE_PAGE = { IDs: [11, 12, 13, 14, 21, 22, 31, 32, 33], style: 10, subStyle: 20 };

/**
 * Holds the two paths, 10 and 20, as well as the nine perks of the page, because paths are looked
 * up as perks too. Perk 31 is the seventh on the page, thus the first stat shard, and has a slug
 * outside the `perk-` pattern.
 */
export const PERKS = dictByKey(
  [10, 20, ...RUNE_PAGE.IDs].map((riotId) => ({
    riotId,
    name: `Perk ${riotId}`,
    slug: riotId === 31 ? 'Health Scaling' : `perk-${riotId}`,
  })),
  'riotId',
);

export const FLASH = { riotId: 4, slug: 'SummonerFlash', name: 'Flash' };
export const IGNITE = { riotId: 14, slug: 'SummonerDot', name: 'Ignite' };
export const SPELLS = dictByKey([FLASH, IGNITE], 'riotId');

export const ABILITIES = ['PASSIVE', 'Q', 'W', 'E', 'R'].map((activationKey) => ({ activationKey }));

export function itemList(
  type: LolChampionBuildItemsListType,
  items: number[],
  slots: number[] | null = null,
): ChampionBuildItemFragment {
  return { type, items, slots, timeToTarget: null };
}

/**
 * The given fields are spread last, so they win over the defaults, even when they are null. Builds
 * made without their own `perks` share the one `RUNE_PAGE` object, so a test must not change it in
 * place.
 */
export function backendBuild(fields: Partial<ChampionBuildFragment> = {}): ChampionBuildFragment {
  return {
    id: 1,
    type: 'MOST_POPULAR',
    championSlug: 'ahri',
    role: 'MID',
    items: [itemList('Core', [2, 4]), itemList('FirstCore', [3]), itemList('Starter', [1])],
    perks: RUNE_PAGE,
    spells: [14, 4],
    skillOrder: [1, 2, 3, 1],
    skillMaxOrder: null,
    stats: { wins: 110, matchCount: 200, totalMatches: 8000 },
    patch: null,
    queue: null,
    topPlayer: null,
    vsChampionSlug: null,
    vsRole: null,
    augmentOptions: null,
    ...fields,
  };
}

/**
 * Has gaps that the conversion must cope with: a spell and an item without an id, and a stage
 * whose items are null. Perk ids are texts here, while the backend's form has numbers.
 */
export function customBuild(
  fields: Partial<LolChampionCustomBuildFragment> = {},
): LolChampionCustomBuildFragment {
  return {
    slug: 'ahri-burst',
    name: 'Burst',
    champion: 'ahri',
    role: 'MID',
    patch: '16.1',
    skillOrder: ['Q', 'W', 'E', 'Q', 'R'],
    spells: refs({ riotId: 4 }, { riotId: null }, { riotId: 14 }),
    perks: [{ IDs: RUNE_PAGE.IDs.map(String), style: '10', subStyle: '20' }],
    items: [
      { type: 'Core', timeToTarget: 900, items: refs({ riotId: 3 }, { riotId: null }) },
      { type: 'Starter', timeToTarget: null, items: null },
      { type: 'Dream', timeToTarget: null, items: refs({ riotId: 5 }) },
    ],
    ...fields,
  };
}
