/*
 * Runs the purchase advice against a small made-up shop. A helper fills in a default shopper, so
 * that each case states just what differs, and reduces the advice to ready items, queued items
 * with progress, and missing gold. The first table follows the gold through partial purchases; the
 * second gives gold for everything, so that the order and choice of items show on their own. The
 * last test buys step by step and feeds each purchase back into the inventory.
 */
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { expect, test } from 'vitest';
import { getGoldToNextItem, type Shopper } from './next-item';
import type { ShopItem } from './shop-items';

/**
 * Component ids become strings, as the shop is looked up by string keys; without components the
 * list is empty.
 */
const item = (riotId: number, cost: number, type: string, ...buildsFrom: number[]): ShopItem => ({
  riotId,
  cost,
  type: [type],
  buildsFrom: buildsFrom.map(String),
});

const [POTION, RING, GEM, ROD, BELT, STAFF, CROWN, TEAR, TIDE, SPARE, OTHER, GROWN_CROWN, TOME, ORB, PRISM] =
  [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15];
const [BOOTS, FOOTWEAR, GREAVES, WARD, TRINKET, SPEAR] = [1001, 2422, 3020, 2055, 3340, 3599];
const [STOPWATCH, GIFTED_STOPWATCH, HOURGLASS, VEIL, EDGE] = [2420, 2423, 3157, 3102, 3814];
/**
 * The two Arena ids are 22 followed by the id of the ordinary item: 3102 becomes 223102.
 */
const [ARENA_VEIL, ARENA_EDGE, FINISHED_QUEST, SLEIGH, SONG] = [223102, 223814, 3867, 3876, 3877];

/**
 * TRINKET, SPEAR and GIFTED_STOPWATCH have no entry here, though cases own them, so the advice has
 * to cope with ids that the shop doesn't know.
 */
const SHOP = dictByKey(
  [
    item(POTION, 50, 'consumable'),
    item(RING, 400, 'starter'),
    item(GEM, 400, 'basic'),
    item(ROD, 1200, 'epic', GEM),
    item(BELT, 1000, 'basic'),
    item(STAFF, 3000, 'legendary', ROD, BELT),
    item(CROWN, 2000, 'legendary'),
    { ...item(GROWN_CROWN, 2000, 'legendary'), specialUpgradeFrom: String(CROWN) },
    item(TEAR, 400, 'starter'),
    { ...item(TIDE, 400, 'epic'), specialUpgradeFrom: String(TEAR) },
    item(TOME, 2800, 'legendary', BELT, GEM),
    ...[SPARE, OTHER, VEIL, EDGE, ARENA_VEIL, ARENA_EDGE].map((id) => item(id, 2500, 'legendary')),
    ...[ORB, PRISM].map((id) => item(id, 1000, 'prismatic')),
    item(FINISHED_QUEST, 400, 'starter'),
    ...[SLEIGH, SONG].map((id) => item(id, 400, 'legendary', FINISHED_QUEST)),
    item(BOOTS, 300, 'boots'),
    item(FOOTWEAR, 300, 'boots'),
    item(GREAVES, 1100, 'boots', BOOTS),
    item(WARD, 75, 'consumable'),
    item(STOPWATCH, 750, 'epic'),
    item(HOURGLASS, 3000, 'legendary', STOPWATCH),
  ],
  'riotId',
);

const block = (...ids: number[]) => ({ items: ids.map((id) => ({ id: String(id), count: 1 })) });
/**
 * The count of 2 is why POTION appears twice among the ready items.
 */
const START = { items: [...block(RING, TRINKET).items, { id: String(POTION), count: 2 }] };
/** Five blocks, with these core items. */
const buildOf = (...core: number[]) => [START, block(), block(...core), block(), block()];

type Case = Partial<Omit<Shopper, 'owned'>> & { owned?: number[] };

/** The ready items, the queued ones with their progress, and the missing gold. */
function advise({ owned = [RING], ...rest }: Case) {
  // RING is owned by default, which takes the advice past the start block. The case is spread last
  // and can replace any default but `owned`, which is converted to strings separately.
  const { readyToBuyItems, queuedItems, extraGoldNeeded } = getGoldToNextItem({
    blocks: buildOf(STAFF, CROWN),
    owned: owned.map(String),
    currentGold: 0,
    gameItemsByRiotId: SHOP,
    gameTime: 600,
    playerRunesIds: [],
    playerScores: { kills: 2, assists: 1 },
    playerRole: 'MID',
    hasBoughtControlWard: false,
    hasBoughtBoots: false,
    adcBootsQuestComplete: false,
    ...rest,
  });
  // Flattened to id, progress, id, progress, in the order of the queue.
  const queued = queuedItems.flatMap(({ itemId, progress }) => [Number(itemId), progress]);
  return [readyToBuyItems.map(Number), queued, extraGoldNeeded];
}

// With 1500 gold, ROD takes 1200, the remaining 300 are 0.3 of BELT, and STAFF lacks 3000 - 1500 =
// 1500. With ROD owned, BELT takes 1000, and the remaining 500 are 0.625 of the 800 that STAFF
// costs on top of its parts. The gifted stopwatch counts for 250 of HOURGLASS, the bought one for
// its full 750. Where six slots are taken, BELT is affordable but has no place, so the gold counts
// towards STAFF itself: 1050 / 1800 = 0.5833.
test.each<[string, Case, unknown[]]>([
  ['nothing owned', { owned: [] }, [[RING, TRINKET, POTION, POTION], [], 0]],
  ['only what is given', { owned: [TRINKET, SPEAR] }, [[RING, POTION, POTION], [], 0]],
  ['gold for one component', { currentGold: 1500 }, [[ROD], [BELT, 0.3, STAFF, 0], 1500]],
  ['one component owned', { currentGold: 1500, owned: [ROD] }, [[BELT], [STAFF, 0.625], 300]],
  ["a component's component owned", { currentGold: 800, owned: [GEM] }, [[ROD], [BELT, 0, STAFF, 0], 1800]],
  ['gold for more than the item', { currentGold: 3500 }, [[STAFF], [CROWN, 0.25], 1500]],
  ['exactly the price', { currentGold: 3000, blocks: buildOf(STAFF) }, [[STAFF], [], 0]],
  [
    'a whole item in place of its advised part',
    { currentGold: 1100, blocks: buildOf(BOOTS, GREAVES) },
    [[GREAVES], [], 0],
  ],
  ['a cheap item, without its components', { currentGold: 600, blocks: buildOf(ROD) }, [[], [ROD, 0.5], 600]],
  ['a bought stopwatch', { owned: [STOPWATCH], blocks: buildOf(HOURGLASS) }, [[], [HOURGLASS, 0], 2250]],
  [
    'a gifted stopwatch',
    { owned: [GIFTED_STOPWATCH], blocks: buildOf(HOURGLASS) },
    [[], [HOURGLASS, 0], 2750],
  ],
  [
    'no room for another component',
    { currentGold: 1050, owned: [ROD, CROWN, SPARE, OTHER, VEIL, GREAVES, TRINKET], blocks: buildOf(STAFF) },
    [[], [STAFF, 0.5833], 750],
  ],
  ['a build of one block', { blocks: [block(CROWN)] }, [[], [CROWN, 0], 2000]],
])('plans the purchase: %s', (_, shopper, advice) => {
  expect(advise(shopper)).toEqual(advice);
});

// ROD and STAFF contain each other here and BELT contains itself, so following the recipes without
// a stop would never end.
test("a recipe that leads back to the item through an editor's slip changes no advice", () => {
  const slips = [
    item(ROD, 1200, 'epic', GEM, STAFF),
    item(BELT, 1000, 'basic', BELT),
    item(STAFF, 3000, 'legendary', ROD, BELT),
  ];
  const gameItemsByRiotId = { ...SHOP, ...dictByKey(slips, 'riotId') };
  // The inventories range from no part of STAFF to both of its direct components, and each has to
  // give the same advice as the intact shop.
  for (const owned of [[RING], [GEM], [ROD], [ROD, BELT]])
    expect(advise({ owned, currentGold: 1500, gameItemsByRiotId })).toEqual(
      advise({ owned, currentGold: 1500 }),
    );
});

const BOOTS_FIRST = buildOf(GREAVES, CROWN);
/**
 * The two cases at 584 and 585 pin the exact game time from which the rune no longer holds boots
 * back.
 */
const WITH_RUNE = { blocks: BOOTS_FIRST, playerRunesIds: [8304] };
/**
 * SPARE is tied to CROWN as its alternative, while OTHER is an ordinary situational item.
 */
const ALTERNATIVES = {
  items: [{ id: String(OTHER) }, { id: String(SPARE), alternativeTo: { riotId: CROWN } }],
};

// SPARE alone is foreign to the build and stands for its first item, so CROWN is next. With ROD
// owned too, 1200 gold is already in STAFF, so STAFF stays and CROWN is the one passed over. EDGE
// excludes VEIL and therefore takes the place of VEIL, not of the first item. In the case without
// a seventh item, boots, four items and OTHER make six, which leaves no slot for SPARE.
test.each<[string, Case, number[]]>([
  ['boots that a rune will bring', { ...WITH_RUNE, gameTime: 584 }, [CROWN]],
  ["boots after the rune's time", { ...WITH_RUNE, gameTime: 585 }, [GREAVES, CROWN]],
  ["the upgrade of the rune's boots", { ...WITH_RUNE, owned: [FOOTWEAR] }, [GREAVES, CROWN]],
  ['boots that were sold', { blocks: BOOTS_FIRST, hasBoughtBoots: true }, [CROWN]],
  [
    'boots in the quest slot',
    { blocks: BOOTS_FIRST, playerRole: 'ADC', adcBootsQuestComplete: true },
    [CROWN],
  ],
  ['a ward that was placed', { blocks: buildOf(WARD, CROWN), hasBoughtControlWard: true }, [CROWN]],
  ['an item that has grown', { blocks: buildOf(TEAR, TIDE, CROWN), owned: [TIDE] }, [CROWN]],
  ['a grown item out of turn', { blocks: buildOf(STAFF, CROWN), owned: [GROWN_CROWN] }, [STAFF]],
  ["an owned item's component", { blocks: buildOf(ROD, STAFF, CROWN), owned: [STAFF] }, [CROWN]],
  ['an item bought in its place', { owned: [SPARE] }, [CROWN]],
  ['an item bought before one that is begun', { owned: [SPARE, ROD] }, [STAFF]],
  [
    'an item bought in place of the one that it excludes',
    { blocks: buildOf(STAFF, VEIL, CROWN), owned: [EDGE] },
    [STAFF, CROWN],
  ],
  [
    'an item bought in place of its alternative',
    { blocks: [START, block(), block(STAFF, CROWN), ALTERNATIVES], owned: [SPARE] },
    [STAFF, OTHER],
  ],
  [
    'early items of five blocks',
    { blocks: [START, block(GEM), block(STAFF, CROWN), block(), block()], owned: [STAFF] },
    [CROWN],
  ],
  [
    'early items of four blocks',
    { blocks: [START, block(TEAR, RING), block(STAFF), block()], owned: [STAFF] },
    [TEAR],
  ],
  [
    'an early item that has gone into another',
    { blocks: [START, block(GEM), block(STAFF), block(), block()], owned: [ROD] },
    [STAFF],
  ],
  [
    'an item that was passed over, then situational ones',
    { blocks: [START, block(), block(STAFF, CROWN), ALTERNATIVES], owned: [CROWN] },
    [STAFF, OTHER, SPARE],
  ],
  [
    'a situational item after another',
    { blocks: [START, block(), block(CROWN), block(OTHER, SPARE, STAFF)], owned: [CROWN, OTHER] },
    [SPARE, STAFF],
  ],
  [
    'no seventh item',
    { blocks: [START, block(), block(GREAVES, STAFF, CROWN, HOURGLASS, VEIL), ALTERNATIVES] },
    [GREAVES, STAFF, CROWN, HOURGLASS, VEIL, OTHER],
  ],
  [
    "Arena's items, of which some are drawn by lot",
    { blocks: [START, block(ORB, ARENA_VEIL, CROWN), block(PRISM, SPARE)], owned: [PRISM, ARENA_EDGE] },
    [CROWN, SPARE],
  ],
  ['a reward before its quest is done', { blocks: buildOf(CROWN, SLEIGH) }, [CROWN]],
  [
    'one reward for a finished quest',
    { blocks: buildOf(CROWN, SLEIGH, SONG), owned: [FINISHED_QUEST] },
    [SLEIGH, CROWN],
  ],
  ['a reward in no place of the build', { owned: [SLEIGH] }, [STAFF, CROWN]],
])('with gold for everything: %s', (_, shopper, ready) => {
  // The gold covers each plan completely, so nothing is queued or missing and the ready items are
  // the whole plan in buying order.
  expect(advise({ currentGold: 50_000, ...shopper })).toEqual([ready, [], 0]);
});

test('stays with an item until it is bought, though its parts also belong to one that was passed over', () => {
  // A set keeps the order of insertion, so it records the order in which items first became the
  // target.
  const targets = new Set<number>();
  // Each round has no gold, so everything is queued; the first queued part is then taken as
  // bought. The loop ends when nothing is left to queue.
  for (let owned = [SPARE]; ;) {
    const [, queued] = advise({ owned, blocks: buildOf(STAFF, TOME, CROWN) });
    // The list alternates ids and progress, so the second entry from the end is the id of the last
    // item, the one that the parts lead up to.
    const [part, target] = [(queued as number[])[0], (queued as number[]).at(-2)];
    if (!part || !target) break;
    expect(owned).not.toContain(target);
    targets.add(target);
    // Buying a part uses up its components, so they leave the inventory.
    const used = SHOP[part]?.buildsFrom?.map(Number) ?? [];
    owned = [...owned.filter((id) => !used.includes(id)), part];
  }
  // SPARE stands for STAFF, so TOME comes first. BELT and GEM count as much towards STAFF as
  // towards TOME, and the advice must not switch over halfway. STAFF, passed over at first, comes
  // last.
  expect([...targets]).toEqual([TOME, CROWN, STAFF]);
});
