/*
 * Drives the live data service with provider reports, bus events and a controlled clock, and
 * compares what it announces with what it answers. Every test builds its own service through
 * setUp. Most reports enter through send, which calls processEvent directly, while the shop's
 * visibility arrives as a game event on the bus, and a running match is found in the snapshot that
 * setUp receives. The lists from heard hold payloads in order, so an exact comparison also shows
 * that nothing was announced twice.
 */
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { sessionOn, TFT } from '../client/session.fixture';
import { ITEM_OFFER_LIFE_MS, TftLiveGameDataServiceImpl } from './live-game-data-service.impl';

const champion = (slug: string, cost: number) => ({ slug, cost }) as TftConnectedChampion;
/**
 * The keys are the game's identifiers and the records carry slugs, so a test that sends "T_Pip"
 * and reads "pip" shows that the look-up took place. The costs 1 and 4 make the order by price
 * visible.
 */
const SET = {
  championsDictByRiotApi: { T_Pip: champion('pip', 1), T_Nyx: champion('nyx', 4) },
  hextechAugmentsDictByRiotApi: { A: { slug: 'a' } as TftAugment, B: { slug: 'b' } as TftAugment },
};

/** Entries "name" or "name*stars", under the keys that the provider gives them. */
function numbered(prefix: string, ...entries: string[]): string {
  // "T_Pip*2" becomes the name "T_Pip" with the level "2" as text. Without a star the level is
  // undefined, and JSON.stringify leaves it out. Keys count from 1, so an empty entry still uses
  // up its number.
  const pieces = entries.map((entry) => entry.split('*'));
  return JSON.stringify(
    Object.fromEntries(pieces.map(([name, level], index) => [`${prefix}_${index + 1}`, { name, level }])),
  );
}

/**
 * A test may pass its own set, even an empty one, to begin before the set has loaded.
 */
function setUp(snapshot: GameInfoSnapshot = {}, set: Partial<typeof SET> = SET) {
  const bed = testBed();
  const { provider, running } = sessionOn(bed, snapshot);
  const live = bed.own(new TftLiveGameDataServiceImpl(bed.bus, set as typeof SET, provider, bed.clock));
  // An update is nested by category and then by key. The category has the feature's name except
  // for "augments", whose values stand under "me": the picks arrive as { me: { picked_augment:
  // value } }.
  const send = (feature: string, key: string, value: unknown) =>
    live.processEvent(feature, { [feature === 'augments' ? 'me' : feature]: { [key]: value } });
  return { ...bed, running, live, send };
}

test('owned champions count once, the dearest first, and are announced only when they change', () => {
  const { live, send, heard } = setUp();
  const owned = heard(Event.TFT_OWNED_CHAMPIONS_CHANGED);
  const boards = heard(Event.TFT_BOARD_CHAMPIONS_CHANGED);
  live.start();
  // "Dummy" is in no dictionary, and "constructor" is a property that a plain object inherits.
  // Neither may be taken for a champion.
  send('board', 'board_pieces', numbered('cell', 'T_Pip', 'T_Pip', 'Dummy', 'constructor'));
  send('bench', 'bench_pieces', numbered('slot', 'T_Nyx'));
  // The Nyx now stands on board and bench, so the set of owned champions is the same as before.
  // The board is announced, the owned list is not.
  send('board', 'board_pieces', numbered('cell', 'T_Pip', 'T_Nyx'));
  send('bench', 'bench_pieces', '{"slot_1":null}');
  // A report that does not parse empties the board, unlike the shop, which keeps its last good
  // report.
  send('board', 'board_pieces', '{broken');
  live.start();

  // Start gives [], the first board ['pip'], the bench ['nyx', 'pip'] because 4 is dearer than 1,
  // and the broken board [] again. The second start adds no entry.
  expect(owned).toEqual([[], ['pip'], ['nyx', 'pip'], []]);
  expect(boards.map((board) => board?.map(({ slug }) => slug))).toEqual([
    ['pip', 'pip'],
    ['pip', 'nyx'],
    undefined,
  ]);
});

test('the shop names what is for sale and its best owned copy, and outlasts a broken report', () => {
  const { live, send } = setUp();
  const shop = numbered('slot', 'Sold', 'T_Pip', '', 'T_Nyx', 'Unknown');
  send('store', 'shop_pieces', shop);
  // Neither board nor bench has been reported yet, so the owned level is unknown and stays null,
  // which differs from 0 for "none owned".
  expect(live.getShopChampions()?.map(({ ownedHighestLvl }) => ownedHighestLvl)).toEqual([null, null]);

  // The level "x" is no number and counts as 0, so the best Pip is the one with three stars on the
  // bench.
  send('board', 'board_pieces', numbered('cell', 'T_Pip*2', 'T_Pip*x'));
  send('bench', 'bench_pieces', numbered('slot', 'T_Pip*3'));
  // The broken text and the null come after a good report and must not clear it. Slots 1, 3 and 5
  // name no champion of the set, yet the others keep their numbers 2 and 4.
  for (const report of [shop, '{broken', null]) send('store', 'shop_pieces', report);
  expect(live.getShopChampions()).toEqual([
    { slug: 'pip', slotNumber: 2, ownedHighestLvl: 3 },
    { slug: 'nyx', slotNumber: 4, ownedHighestLvl: 0 },
  ]);
});

test('an offer of augments counts once, however often its choices are swapped', () => {
  const { live, send } = setUp();
  // The count rises when an offer with a name follows an empty one. The swap of A and B leaves it
  // at 1, the empty report changes nothing, and the next filled offer makes it 2.
  const counts = [['', '', ''], ['A', 'B', 'C'], ['B', 'A', 'C'], [''], ['A_combo', 'C', '_combo']].map(
    (names) => {
      send('augments', 'me', numbered('augment', ...names));
      return live.getAugmentsSelectionRoundNumber();
    },
  );
  // The postfix is cut off before the look-up, so "B_combo" is found as B. The empty slot and the
  // unknown "C" leave no gap in the list of picks.
  send('augments', 'picked_augment', numbered('slot', 'B_combo', '', 'C', 'A'));

  expect(counts).toEqual([0, 1, 1, 1, 2]);
  expect(live.getAugments()).toEqual({ augment1: { slug: 'a' }, augment2: null, augment3: null });
  expect(live.getPickedAugments()).toEqual([{ slug: 'b' }, { slug: 'a' }]);
  live.reset();
  expect([live.getAugmentsSelectionRoundNumber(), live.getPickedAugments()]).toEqual([0, null]);
});

test('an item offer is sorted, and goes half a minute after its last report', async () => {
  const { live, send, clock, heard } = setUp();
  const offers = heard(Event.TFT_ITEM_SHOP_ITEMS_CHANGED);
  // The key "item_x" has no slot number and "item_3" has no item, so both are left out, and the
  // other two come back in the order of their slots.
  const offer = '{"item_2":{"name":"Bow"},"item_1":{"name":"Axe"},"item_x":{"name":"Orb"},"item_3":null}';
  // The second report arrives one millisecond before the first offer would end and has to start
  // the time anew. Without that the offer would already be gone when the loop is over.
  for (const _ of [1, 2]) {
    send('match_info', 'item_select', offer);
    await clock.advance(ITEM_OFFER_LIFE_MS - 1);
  }
  expect(live.getItemShopItems()).toEqual([
    { slotNumber: 1, name: 'Axe' },
    { slotNumber: 2, name: 'Bow' },
  ]);
  await clock.advance(1);
  expect(offers.map((items) => items?.length)).toEqual([2, 2, undefined]);
});

test("rounds, the match's state, the players and the player's figures", () => {
  const { live, send, heard } = setUp();
  const [rounds, states] = [heard(Event.TFT_ROUND_REACHED), heard(Event.TFT_MATCH_STATE_CHANGED)];
  const [players, figures] = [heard(Event.TFT_PLAYERS_TAGLINE), heard(Event.TFT_PLAYER_INFO)];
  live.reset();
  send('match_info', 'match_start', '');
  // The repeated "2-1" must not be announced again, since listeners are told of a round when it is
  // reached.
  for (const stage of ['2-1', '2-1', '2-2']) send('match_info', 'round_type', JSON.stringify({ stage }));
  send('match_info', 'match_state', '{"in_progress":false}');
  // Bot has an empty tag and the entry of "Odd" is no record, so Ana alone is a known player.
  send('roster', 'player_status', '{"Ana":{"tag_line":"1"},"Bot":{"tag_line":""},"Odd":5}');
  for (const [key, value] of Object.entries({ summoner_name: 'Ana', health: '80', gold: '0' }))
    send('me', key, value);

  expect({ rounds, states }).toEqual({ rounds: ['2-1', '2-2'], states: [true, false] });
  expect(players).toEqual([[{ playerName: 'Ana', tagline: '1' }]]);
  expect(figures.at(-1)).toEqual({ rank: null, health: 80, gold: 0, summonerName: 'Ana', xp: null });
});

test('values of the wrong kind count as missing', () => {
  const { live, send, heard } = setUp();
  const figures = heard(Event.TFT_PLAYER_INFO);
  // String() throws on an object whose toString is not a function. The level has to be checked for
  // its type before it is converted.
  send('board', 'board_pieces', '{"cell_1":{"name":"T_Pip","level":{"toString":1}}}');
  send('store', 'shop_pieces', numbered('slot', 'T_Pip'));
  send('match_info', 'item_select', '{"item_1":{"name":{}},"item_2":{"name":5}}');
  for (const key of ['gold', 'xp', 'summoner_name']) send('me', key, [1]);

  expect(live.getShopChampions()).toEqual([{ slug: 'pip', slotNumber: 1, ownedHighestLvl: 0 }]);
  expect(live.getItemShopItems()).toBeNull();
  expect(figures.at(-1)).toMatchObject({ gold: 0, xp: { level: 1 }, summonerName: null });
});

test("the shop's visibility is followed only during a match", () => {
  const { live, bus, heard } = setUp();
  const changes = heard(Event.TFT_SHOP_VISIBLE_CHANGED);
  const show = (value: unknown) =>
    bus.dispatchEvent(DesktopEventBusKeys.GAME_EVENT, {
      gameId: TFT.classId,
      feature: 'store',
      key: 'shop_visible',
      value,
    });
  // Starting twice must not double what is heard of one event.
  live.start();
  live.start();
  for (const value of ['false', true, 'True']) show(value);
  live.stop();
  show('true');
  expect(changes).toEqual([false, true, false]);
});

test('the next match begins with nothing of the last one, whatever can be asked for', () => {
  const { live, send, bus } = setUp();
  // Object.entries sees the instance's own properties and not the prototype's methods. Each one is
  // called without arguments and without a receiver, so an own field that is no function would
  // make this throw.
  const answers = () => Object.entries(live).map(([getter, ask]) => [getter, (ask as () => unknown)()]);
  live.start();
  const first = answers();
  for (const [feature, key, value] of [
    ['board', 'board_pieces', numbered('cell', 'T_Pip')],
    ['bench', 'bench_pieces', numbered('slot', 'T_Nyx')],
    ['store', 'shop_pieces', numbered('slot', 'T_Pip')],
    ['augments', 'me', numbered('augment', 'A')],
    ['augments', 'picked_augment', numbered('slot', 'A')],
    ['match_info', 'item_select', numbered('item', 'Bow')],
    ['match_info', 'round_type', '{"stage":"2-1"}'],
    ['roster', 'player_status', '{"Ana":{"tag_line":"1"}}'],
  ] as const)
    send(feature, key, value);
  const hidden = { gameId: TFT.classId, feature: 'store', key: 'shop_visible', value: false };
  bus.dispatchEvent(DesktopEventBusKeys.GAME_EVENT, hidden);
  // This guards the test itself: an answer that the reports above do not change could not show
  // whether it was forgotten. A new getter needs a report here that changes its answer.
  const unchanged = answers().filter((answer, index) => isDeepEqual(answer, first[index]));
  expect(unchanged, 'the match above has to change each answer').toEqual([]);

  live.stop();
  live.start();
  expect(answers()).toEqual(first);
});

test("a snapshot holds the last match until the next has loaded, or until the game's restart", async () => {
  const snapshot: GameInfoSnapshot = {
    roster: { player_status: '{"Ana":{"tag_line":"1"},"Bo":{"tag_line":"2"}}' },
    board: { board_pieces: numbered('cell', 'T_Pip') },
  };
  const { live, clock } = setUp(snapshot);
  const foundIn = async (phase: string) => {
    // The phase is written into the same snapshot object that setUp was given, so the next start
    // meets it.
    snapshot.game_flow = { phase };
    live.start();
    // The snapshot comes through a promise, so start alone has not filled anything yet.
    await clock.advance(0);
    const found = [live.getPlayers().length, live.getOwnedChampionSlugs().length];
    live.stop();
    return found;
  };
  expect(await foundIn('Ingame')).toEqual([2, 1]);
  // The first comes to nothing.
  for (const phase of ['ChampSelect', 'Loading']) expect(await foundIn(phase)).toEqual([0, 0]);
  // The player has come back into the last match.
  expect(await foundIn('Ingame')).toEqual([2, 1]);
  // With the game's exit the provider's old data are gone as well, so the same roster now counts
  // as that of the loading match. The board still gives nothing in this phase.
  live.stop(true);
  expect(await foundIn('Loading')).toEqual([2, 0]);
});

// The three rows share the same pieces and picks. In round 1-3 the picks are not taken from the
// snapshot, and of a match that is over nothing is taken.
test.each([
  ['a running match', '4-1', true, ['nyx', 'pip'], ['a']],
  ['the first rounds', '1-3', true, ['nyx', 'pip'], null],
  ['a match that is over', '4-1', false, [], null],
])(
  'an app that starts in %s names its pieces once the set has loaded',
  async (_, stage, isOn, owned, picked) => {
    // The service keeps a reference to this object. Object.assign fills it later, and the event
    // tells the service to look up again the names it has already received.
    const set = {};
    const { live, bus, clock } = setUp(
      {
        game_flow: { phase: 'Ingame' },
        board: { board_pieces: numbered('cell', 'T_Pip') },
        bench: { bench_pieces: numbered('slot', 'T_Nyx') },
        me: { picked_augment: numbered('slot', 'A') },
        match_info: {
          match_state: JSON.stringify({ in_progress: isOn }),
          round_type: JSON.stringify({ stage }),
        },
      },
      set,
    );
    live.start();
    await clock.advance(0);
    Object.assign(set, SET);
    bus.dispatchEvent(Event.TFT_STATIC_DATA_CHANGED);
    expect(live.getOwnedChampionSlugs()).toEqual(owned);
    expect(live.getPickedAugments()?.map(({ slug }) => slug) ?? null).toEqual(picked);
  },
);
