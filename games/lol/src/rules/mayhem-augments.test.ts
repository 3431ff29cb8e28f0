/*
 * Checks how augments are matched by name, how the tier index is put together from the catalogue
 * and the champion's own data, and which augments of an offer get marked.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import type { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { expect, test } from 'vitest';
import type { AramAugmentFields } from '../api/static/operations.generated';
import { sparse } from './content.fixture';
import {
  buildMayhemAugmentTierIndex,
  isMayhemStatShard,
  markRecommendedAugments,
  normalizeMayhemAugmentName,
} from './mayhem-augments';

// An apostrophe becomes a space, letters of any script stay, and a prefix is cut only at the very
// start, so "Side quest" keeps its words.
cases(
  normalizeMayhemAugmentName,
  [["Quest: Wooglet's  Witchcap!"], 'wooglet s witchcap'],
  [['transmute:Blade Waltz'], 'blade waltz'],
  [['Side quest: Вальс'], 'side quest вальс'],
);
cases(isMayhemStatShard, [['Attack-shard '], true], [['Moonshard'], false]);

test("a champion's own tier takes the place of the general one", () => {
  const entry = (riotId: number, name: string, rarity: string) =>
    sparse<AramAugmentFields>({ flatData: sparse({ riotId, name, rarity }) });
  const catalog = {
    aramAugmentsChunk1: [entry(1, 'Quest: Waltz', 'c'), entry(2, 'Goliath', 'b')],
    aramAugmentsChunk2: [entry(3, 'Typhoon', 'gold'), entry(4, '', 'S')],
  };
  // Only the first ranking counts, so Waltz gets S, not D. "No Tier" doesn't replace the general
  // tier, which leaves Goliath at B.
  const augments = [
    { augmentRiotId: 1, ranking: ['s', 'D'] },
    { augmentRiotId: 2, ranking: ['No Tier'] },
  ];
  const index = buildMayhemAugmentTierIndex(catalog, {
    championMayhemAugments: [{ id: '', flatData: { championSlug: 'ahri', augments } }],
  });
  // "gold" is no tier letter and gives null; the entry with an empty name is left out.
  expect(Object.fromEntries(index)).toEqual({
    waltz: { riotId: 1, name: 'Quest: Waltz', tier: 'S' },
    goliath: { riotId: 2, name: 'Goliath', tier: 'B' },
    typhoon: { riotId: 3, name: 'Typhoon', tier: null },
  });
});

// Ties are all marked, and an offer in which nothing has a tier gets no mark.
test.each<[(TierLevel | null)[], boolean[]]>([
  [
    ['A', 'C', 'A'],
    [true, false, true],
  ],
  [
    ['M', null],
    [true, false],
  ],
  [
    [null, 'No Tier'],
    [false, false],
  ],
])('of the tiers %j, recommended are %j', (tiers, marks) => {
  const offer = tiers.map((tier, riotId) => ({ riotId, name: '', tier }));
  expect(markRecommendedAugments(offer).map(({ isRecommended }) => isRecommended)).toEqual(marks);
});
