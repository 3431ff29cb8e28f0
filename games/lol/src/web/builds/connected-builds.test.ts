/*
 * Checks how builds turn from ids into records, along the backend's path through `connect` and
 * along the editors' path. The last two tests call the rules for situational items and for the
 * order of spells directly. All share the fixture's dictionaries, where for instance item 1 is
 * Ring.
 */
import { expect, test } from 'vitest';
import type { ChampionBuildFragment } from '../../api/dynamic/operations.generated';
import { connectSituationalItems } from '../../rules/builds/build-items';
import {
  ABILITIES,
  backendBuild,
  customBuild,
  FLASH,
  IGNITE,
  itemList,
  ITEMS,
  PERKS,
  RUNE_PAGE,
  SPELLS,
} from '../../rules/builds/builds.fixture';
import { pickSpellsOrder } from '../../rules/builds/summoner-spells';
import { connectChampionBuild, connectChampionCustomBuild } from './connected-builds';

const ZED = { name: 'Zed' };
const named = (...names: string[]) => names.map((name) => ({ name }));

/**
 * When `isRoleDepended` is left out, `undefined` is passed on and the default of
 * `connectChampionBuild` applies, so a role is required. The last two arguments say not to swap
 * the spells and to keep Flash on the left.
 */
function connect(fields: Partial<ChampionBuildFragment>, isRoleDepended?: boolean) {
  return connectChampionBuild(
    backendBuild(fields),
    { zed: ZED },
    ABILITIES,
    ITEMS,
    PERKS,
    SPELLS,
    'SUMMONER_RIFT',
    false,
    isRoleDepended,
    false,
    'left',
  );
}

test('a build gets records in place of its ids', () => {
  // Place 9 has no ability and drops out, so [1, 9, 2] gives Q and W, while [4, 1] gives R and Q.
  expect(connect({ vsChampionSlug: 'zed', skillOrder: [1, 9, 2], skillMaxOrder: [4, 1] })).toMatchObject({
    vsChampion: ZED,
    winRate: 55,
    basedOnMatchCount: 200,
    spells: [FLASH, IGNITE],
    skillOrder: { skillsOrder: ['Q', 'W'], prioritisation: ['R', 'Q'] },
    items: [
      { type: 'Starter', items: named('Ring') },
      { type: 'Core', items: named('Boots', 'Prism') },
    ],
    runes: {
      primary: { keystone: { ID: '11' }, path: { ID: '10' }, runes: named('Perk 12', 'Perk 13', 'Perk 14') },
      secondary: { keystone: null, path: { ID: '20' }, runes: named('Perk 21', 'Perk 22') },
      perks: [{ slug: 'Health Scaling' }, { slug: null }, { slug: null }],
    },
  });
});

test('what a build lacks is null or left out', () => {
  expect(connect({ role: null })).toBeNull();
  // One unknown perk id, 99 in the fourth place, is enough to lose the whole rune page. Passing
  // `false` is what lets this build through without a role.
  const bare = connect(
    {
      role: null,
      items: null,
      spells: null,
      stats: null,
      perks: { ...RUNE_PAGE, IDs: RUNE_PAGE.IDs.with(3, 99) },
    },
    false,
  );
  expect(bare).toMatchObject({ items: null, spells: null, runes: null, vsChampion: null });
  // Fields such as `items` stay as null, but a rate without statistics has no key at all.
  expect(bare).not.toHaveProperty('winRate');
  // No matches must give 0, not a missing rate or NaN.
  expect(connect({ stats: { wins: 0, matchCount: 0, totalMatches: 0 } })?.winRate).toBe(0);
});

test("the build screens are more lenient with an editors' build than an import is", () => {
  // The role is accepted in lower case and becomes MID, but the lower-case q is no skill key and
  // is filtered out.
  const build = customBuild({ role: 'mid', skillOrder: ['Q', 'q', 'W'] });
  expect(connectChampionCustomBuild(build, ITEMS, PERKS, SPELLS, ABILITIES, 'SUMMONER_RIFT')).toMatchObject({
    type: 'PBE build',
    role: 'MID',
    skillOrder: { skillsOrder: ['Q', 'W'] },
    spells: [FLASH, IGNITE],
    runes: { primary: { keystone: { ID: '11' } } },
    items: [{ type: 'Core', items: named('Staff') }],
  });
});

test('a situational item names the item that it replaces', () => {
  const lists = [
    itemList('Core', [2, 3]),
    itemList('FullBuild', [5]),
    itemList('Situational', [1, 99, 4], [0, 1, 2]),
  ];
  // Strict equality also proves that Ring has no `label` or `isPrismatic` key, not even an
  // undefined one. Item 99 is unknown and drops out without shifting the slot numbers: item 4
  // keeps its 2.
  expect(connectSituationalItems(lists, ITEMS)).toStrictEqual([
    { slug: '1', riotId: 1, name: 'Ring', alternativeTo: null },
    {
      slug: '4',
      riotId: 4,
      name: 'Prism',
      label: 'Burst',
      isPrismatic: true,
      alternativeTo: { riotId: 5, slug: '5', name: 'Hat', slotIndex: 2 },
    },
  ]);
});

// With a side given, the swap flag has no say: `right` puts Flash second although the flag is
// false. Only a null side lets the flag reverse the pair.
test.each([
  [[FLASH, IGNITE], true, 'left', [FLASH, IGNITE]],
  [[FLASH, IGNITE], false, 'right', [IGNITE, FLASH]],
  [[FLASH, IGNITE], true, null, [IGNITE, FLASH]],
] as const)("Flash's side wins over the swap (%#)", (spells, isSwap, side, ordered) => {
  expect(pickSpellsOrder(spells, isSwap, side)).toEqual(ordered);
});
