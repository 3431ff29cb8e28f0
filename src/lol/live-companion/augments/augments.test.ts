/*
 * Tests the two augment services, Arena and Mayhem, each with a real event bus and answers from
 * prepared backends. Offers go in as JSON text, and the tests compare the events heard on the bus
 * with what the service keeps for pages that open late. Much of it concerns order: offers that
 * wait for data while a pick, a reset or a newer offer comes, and what survives from one match to
 * the next.
 */
import { LolEventBusKeys as Events } from '@corvantile/game-lol/events';
import { backendBuild, itemList } from '@corvantile/game-lol/rules/builds/builds.fixture';
import { ItemId } from '@corvantile/stand-ins/lol/data-set/items';
import { describe, expect, test } from 'vitest';
import { backendsBed, companionOf } from '../backends.fixture';
import { LolStaticDataServiceImpl } from '../static-data/static-data-service';
import { LolLcArenaAugmentsServiceImpl } from './arena-augments-service';
import { LolLcMayhemAugmentsServiceImpl } from './mayhem-augments-service';

/**
 * Builds the text of an offer: the names A and B give
 * {"augment_1":{"name":"A"},"augment_2":{"name":"B"}}. Names are of unknown type so that a test
 * can also pass numbers or null.
 */
const offer = (...names: unknown[]) =>
  JSON.stringify(Object.fromEntries(names.map((name, index) => [`augment_${index + 1}`, { name }])));

describe('Arena', () => {
  const luckyPurse = (pickRate: number) => ({ augments: [{ id: 101, pickRate, rarity: null }] });
  // Lucky Purse is listed with 10, 0 and 20. The 0 is left out of the mean, which gives (10 + 20)
  // / 2 = 15. The trident's build was played in 50 of 200 matches, so its item gets 25 percent.
  const buildOptions = [
    backendBuild({
      type: 'PRO_PLAYERS',
      items: [itemList('Core', [ItemId.PRISM_ORB])],
      augmentOptions: [luckyPurse(10), luckyPurse(0)],
    }),
    backendBuild({
      items: [itemList('Core', [ItemId.GRIMOIRE, ItemId.PRISM_TRIDENT])],
      stats: { matchCount: 50, totalMatches: 200, wins: 1 },
      augmentOptions: [luckyPurse(20)],
    }),
  ];

  async function setUp(companion = companionOf({ buildOptions })) {
    const { bus, gql, clock, heard, runtime } = await backendsBed();
    return {
      service: new LolLcArenaAugmentsServiceImpl(
        bus,
        new LolStaticDataServiceImpl(bus, gql, clock, runtime),
        companion,
      ),
      shown: heard(Events.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES),
      hidden: heard(Events.LOL_ARENA_HIDE_AUGMENTS_PICK_RATES),
      prismatics: heard(Events.LOL_ARENA_FIRST_PICKED_PRISMATIC),
    };
  }

  test("an offer shows the pick rates of the champion's builds", async () => {
    const { service, shown } = await setUp();
    await service.onLiveAugmentsEvent(offer('LUCKY purse', 'Tidebreaker', 'Tailwind'));
    // Only a shard in first place ends an Arena offer early. Here it stands second and is merely
    // an unknown name, so the third place is still shown.
    await service.onLiveAugmentsEvent(offer('Orb of Many Colours', 'Might Shard', 'Tailwind'));
    // No build lists Tailwind, so it gets the fixed rate for unlisted augments.
    const tailwind = { isPrismaticItem: false, riotId: 301, name: 'Tailwind', pickRate: 0.9 };
    expect(shown).toEqual([
      {
        augment1: { isPrismaticItem: false, riotId: 101, name: 'Lucky Purse', pickRate: 15 },
        augment2: { isPrismaticItem: true, riotId: ItemId.PRISM_TRIDENT, name: 'Tidebreaker', pickRate: 25 },
        augment3: tailwind,
      },
      { augment3: tailwind },
    ]);
  });

  test('shards, unknown names and broken reports show nothing', async () => {
    const { service, shown } = await setUp();
    // The first offer begins with a shard, the second has no usable name, and the remaining texts
    // hold no offer at all.
    for (const text of [offer('Might Shard', 'Tailwind'), offer('Nothing', 7, null), '{', '', '5'])
      await service.onLiveAugmentsEvent(text);
    expect(shown).toEqual([]);
  });

  test('builds that come late serve the next offer', async () => {
    const companion = companionOf({});
    const { service, shown } = await setUp(companion);
    await service.onLiveAugmentsEvent(offer('Lucky Purse'));
    // Changes the view state that the service already reads from. The first offer found no builds
    // and kept no table, so the second one builds it.
    companion.viewState().player.buildOptions = buildOptions;
    await service.onLiveAugmentsEvent(offer('Lucky Purse'));
    expect(shown).toMatchObject([{ augment1: { pickRate: 15 } }]);
  });

  test.each(['pick', 'reset'])('an offer that a %s overtakes is dropped', async (kind) => {
    const { service, shown } = await setUp();
    // Not awaited on purpose: the offer is still waiting for static data when the pick or the
    // reset comes.
    const waiting = service.onLiveAugmentsEvent(offer('Tailwind'));
    await (kind === 'pick' ? service.onPickedAugmentEvent('Tailwind') : service.reset());
    await waiting;
    expect(shown).toEqual([]);
  });

  test.each(['pick', 'reset'])('a page that opens late gets the offer until the %s', async (kind) => {
    const { service } = await setUp();
    await service.onLiveAugmentsEvent(offer('Tailwind'));
    expect(service.getShownPickRates()).toMatchObject({ augment1: { name: 'Tailwind' } });
    await (kind === 'pick' ? service.onPickedAugmentEvent('Tailwind') : service.reset());
    expect(service.getShownPickRates()).toBeNull();
  });

  test("every pick hides, and each match's first item is announced", async () => {
    const { service, hidden, prismatics } = await setUp();
    const names = ['Tailwind', 'tidebreaker', 'Mantle of Dawn'];
    // All three picks wait for the items together. Tailwind is an augment and is passed over,
    // tidebreaker is the first item, and the mantle then finds the flag set.
    await Promise.all(names.map((name) => service.onPickedAugmentEvent(name)));
    service.reset();
    await service.onPickedAugmentEvent('Mantle of Dawn');
    // Three picks before the reset and one after it: each hides, whether or not it is announced.
    expect(hidden).toHaveLength(4);
    // The name is announced as the pick spelled it, not as the item data does.
    expect(prismatics).toEqual(['tidebreaker', 'Mantle of Dawn']);
  });
});

describe('Mayhem', () => {
  // The names of the two queries, by which the tests count, refuse or replace the answers.
  const CATALOG = 'LolTierListMayhemStaticQuery';
  const RANKING = 'LolChampionMayhemAugmentsStaticQuery';

  async function setUp() {
    const bed = await backendsBed();
    const { bus, gql, clock, heard } = bed;
    return {
      ...bed,
      service: new LolLcMayhemAugmentsServiceImpl(bus, gql, companionOf({ championSlug: 'ysolde' }), clock),
      shown: heard(Events.LOL_MAYHEM_SHOW_AUGMENTS_TIERS),
      hidden: heard(Events.LOL_MAYHEM_HIDE_AUGMENTS_TIERS),
    };
  }

  test("an offer shows the champion's tiers until one of its augments is picked", async () => {
    const { service, shown, hidden } = await setUp();
    // Names are matched loosely here: a quest prefix, a hyphen and lower case still lead to Stout
    // Heart. An unknown name leaves null in its place, where the Arena event leaves the key out.
    await service.onLiveAugmentsEvent(offer('Quest: stout-heart', 'Unheard Of', 'Fair Odds'));
    expect(shown).toEqual([
      {
        augment1: { riotId: 102, name: 'Stout Heart', tier: 'C', isRecommended: false },
        augment2: null,
        augment3: { riotId: 201, name: 'Fair Odds', tier: 'S', isRecommended: true },
      },
    ]);
    // Tailwind is not part of the offer on screen, so this pick neither hides nor forgets it.
    service.onPickedAugmentEvent('Tailwind');
    expect([hidden.length, service.getShownTiers()]).toEqual([0, shown[0]]);
    service.onPickedAugmentEvent('Stout Heart');
    expect([hidden.length, service.getShownTiers()]).toEqual([1, null]);
  });

  test('shards and decided offers show nothing; the next match starts clean but for the catalogue', async () => {
    const { service, shown, hidden, asked } = await setUp();
    service.preload();
    // Unlike in Arena, a shard in second place is enough to keep the whole offer off the screen.
    await service.onLiveAugmentsEvent(offer('Tailwind', 'Might Shard'));
    // This pick and the next each send a hide, although nothing has been shown; hence the count of
    // 2.
    service.onPickedAugmentEvent('Might Shard');
    service.onPickedAugmentEvent('Tailwind');
    // Tailwind has been picked already, so an offer that still contains it counts as decided.
    await service.onLiveAugmentsEvent(offer('Fair Odds', 'Tailwind'));
    expect([shown.length, hidden.length]).toEqual([0, 2]);

    await service.onLiveAugmentsEvent(offer('Fair Odds'));
    service.reset();
    await service.onLiveAugmentsEvent(offer('Fair Odds', 'Tailwind'));
    // The same offer with Tailwind is shown after the reset, because earlier picks are forgotten.
    // The catalogue was asked for once in both matches, the ranking once in each.
    expect([shown.length, asked(CATALOG).length, asked(RANKING).length]).toEqual([2, 1, 2]);
  });

  test.each<[string, (service: LolLcMayhemAugmentsServiceImpl) => unknown, string[]]>([
    ['newer offer', (service) => service.onLiveAugmentsEvent(offer('Fair Odds')), ['Fair Odds']],
    ['pick', (service) => service.onPickedAugmentEvent('Tailwind'), []],
    ['reset', (service) => service.reset(), []],
  ])('an offer that a %s overtakes is dropped', async (_, overtake, names) => {
    const { service, shown } = await setUp();
    // Both calls start in the same turn, so the second arrives while the first still waits for its
    // data.
    await Promise.all([service.onLiveAugmentsEvent(offer('Tailwind')), overtake(service)]);
    expect(shown.map(({ augment1 }) => augment1?.name)).toEqual(names);
  });

  test("without the champion's ranking the general tiers serve", async () => {
    const { service, shown, whileRefused } = await setUp();
    await service.onLiveAugmentsEvent(offer('Fair Odds'));
    service.reset();
    await whileRefused(RANKING, () => service.onLiveAugmentsEvent(offer('Fair Odds')));
    // The S comes from the champion's ranking. After the reset the ranking is asked for again and
    // refused, so the general tier B takes its place.
    expect(shown.map(({ augment1 }) => augment1?.tier)).toEqual(['S', 'B']);
  });

  test('a catalogue that failed is asked for with the next offer, an empty one in the next match', async () => {
    const { service, shown, whileRefused, answerWith, backends } = await setUp();
    const show = () => service.onLiveAugmentsEvent(offer('Fair Odds'));
    // The refused request is not remembered, so the next offer asks again and gets the empty
    // catalogue, which is then kept.
    await whileRefused(CATALOG, show);
    answerWith(CATALOG, {});
    await show();
    expect(shown).toEqual([]);
    backends.behave();
    // Good answers alone would not help, since the empty catalogue lasts for the match; the reset
    // makes the service ask again.
    service.reset();
    await show();
    expect(shown).toHaveLength(1);
  });
});
