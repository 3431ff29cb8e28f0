/*
 * Runs the widget data and their feed through the whole overlay: the tests move a fake world
 * through game phases, send polls and bus events, and look at what was sent or at what
 * `getWidgetData` answers. Most begin with `live()`, which puts a player on a champion into a
 * running match and empties the list of sent events. Two kinds of check alternate: `heard`
 * collects the payloads of one event, and `getWidgetData` asks for a record directly, so a change
 * in the world shows there without another poll.
 */
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { isPublished } from '@corvantile/framework/bridge/published';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lcChampion } from '@corvantile/game-lol/live-companion/lc-team.fixture';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { LivePlayerItem } from '@corvantile/game-lol/live-data/live-game-state';
import { livePlayer, liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import { QUEST_BOOTS_SLOT } from '@corvantile/game-lol/live-data/normalize-data';
import type { LiveOverlayEvent } from '@corvantile/game-lol/live-data/overlay-events';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { expect, it } from 'vitest';
import { lolOverlayBed } from '../overlay.fixture';

/**
 * The champion has to be set before the phase changes, so that the match begins with it. What is
 * sent while entering is dropped, and a test sees only what it causes itself.
 */
async function live() {
  const bed = await lolOverlayBed();
  Object.assign(bed.world.companion.player, {
    championId: 103,
    championSlug: 'ahri',
    defaultBuilds: [{ id: 1, championSlug: 'ahri' }],
  });
  await bed.enter('InProgress');
  bed.sent.length = 0;
  return bed;
}

it('sends the records with each poll, the skills only when they are news, and nothing after the match', async () => {
  const { poll, sent, heard, enter, overlay } = await live();
  const [times, skills] = [heard(Event.LIVE_GAME_TIME_CHANGED), heard(WidgetDataEvent.skillHighlighterData)];
  // At 0.9 the clock is not above 1, so no time is sent, but the skills are, for the first time.
  // This is the first 1 in the list of levels.
  poll(liveState(0.9));
  sent.length = 0;
  poll(liveState(61.9));
  // The order of the events does not matter here and others may be among them. That the skills are
  // not repeated is shown by the list of levels further down.
  expect(sent).toEqual(
    expect.arrayContaining([
      Event.LIVE_GAME_TIME_CHANGED,
      WidgetDataEvent.inGameMatchData,
      WidgetDataEvent.performanceTrackerData,
      WidgetDataEvent.goldDifferenceData,
      WidgetDataEvent.goldToNextItemData,
    ]),
  );
  // The level rises to 2 with the abilities as before. The poll at 62 sends the skills because the
  // level is new, the one at 63 because a point is still free.
  for (const time of [62, 63])
    poll(liveState(time, { activePlayer: { ...liveState(0).activePlayer, level: 2 } }));
  await enter('EndOfGame');
  poll(liveState(64));
  // 61.9 arrives as 61, and neither 0.9 nor the poll after the end appears.
  expect(times.map(({ gameTime }) => gameTime)).toEqual([61, 62, 63]);
  expect(skills.map(({ level }) => level)).toEqual([1, 2, 2]);
  expect(overlay.getWidgetData('inGameMatchData')).toBeNull();
});

it('tells every widget of a match as if there had been none before', async () => {
  const { poll, enter, overlay, world, bus, own } = await live();
  // The match that `live()` began is ended first, so both plays start from the same phase.
  await enter('EndOfGame');
  // The quest line in the chat is read only for this role, and it has to be read for the test to
  // leave something behind.
  world.companion.player.role = 'ADC';
  const told: unknown[] = [];
  // Payloads are copied as they come, because records share their parts with the state and could
  // change before the comparison.
  for (const type of [...Object.values(Event), ...Object.values(WidgetDataEvent)])
    own(bus.addEventListener(type, (...args) => told.push(deepCopy([type, ...args]))));
  const allData = () =>
    objectKeys(WidgetDataEvent).map((name) => [name, deepCopy(overlay.getWidgetData(name))]);

  /** Answers what was told up to the first poll. */
  async function play(): Promise<unknown[]> {
    // Emptied in place, since the listeners above go on pushing to this same array.
    told.length = 0;
    await enter('GameStart');
    told.push(allData());
    await enter('InProgress');
    poll(liveState(5));
    // The outcome is fixed here. What follows in the match is not compared; it only fills the
    // memory with a high level, costly items, a dragon kill and a finished quest, any of which
    // could leak into the next match.
    const beginning = [...told, allData()];
    const scores = { kills: 9, deaths: 8, assists: 7, creepScore: 250, wardScore: 40 };
    const items = [sparse<LivePlayerItem>({ itemId: 1, count: 1, totalCost: 3000 })];
    const players = [
      livePlayer('Night Owl', { level: 18, scores, items }),
      livePlayer('Foe', { team: 'RED', scores }),
    ];
    const gameEvents = [sparse<LiveGameEvent>({ eventName: 'DragonKill', killerGameName: 'Foe' })];
    poll(liveState(1800, { players, gameEvents, activePlayer: { ...liveState(0).activePlayer, level: 18 } }));
    bus.dispatchEvent(LolEventBusKeys.LOL_CHAT_MESSAGE, 'Night Owl - Bot Quest Complete!');
    await enter('EndOfGame');
    return beginning;
  }
  const first = await play();
  // The second play follows a full match and the first does not, so equal records mean that
  // nothing was carried over.
  expect(await play()).toEqual(first);
});

it("a player's items are the same published list from poll to poll, until they change", async () => {
  const { poll, heard, world } = await live();
  const champion = lcChampion();
  world.companion.alliesTeam = [{ champion }];
  const scoreboards = heard(WidgetDataEvent.inGameMatchData);
  // Each poll builds a new list, so the sameness of the first two can come only from the reuse of
  // equal content. The third count differs and gives a new list.
  for (const count of [1, 1, 2])
    poll(
      liveState(60, { players: [livePlayer('Night Owl', { items: [sparse({ count, totalCost: 50 })] })] }),
    );
  const [first, same, more] = scoreboards.map(({ playersInfo }) => playersInfo[champion.slug]!.items);
  expect([isPublished(first!), same === first, more?.[0]?.count]).toEqual([true, true, 2]);
});

it("shows nobody's worth while the content is missing, which has the prices", async () => {
  const { poll, overlay, world } = await live();
  poll(liveState(60));
  const worths = () =>
    (['inGameMatchData', 'goldDifferenceData'] as const).map((name) => !!overlay.getWidgetData(name));
  expect(worths()).toEqual([true, true]);
  // The new static data have no items and hence no prices. Both records turn to null without a
  // poll, as they are made when asked for.
  world.staticData = sparse({});
  expect(worths()).toEqual([false, false]);
});

// Four notices come from five kills, since the minion's dragon is not counted. In the first queue
// the elder is next after the fourth dragon of a team, in the second already after the third.
it.each([
  ['RANKED_SOLO', [false, false, false, true]],
  ['SWIFTPLAY', [false, false, true, true]],
] as const)(
  'in %s, tells of each dragon that a player kills and whether the elder is next',
  async (queueType, elders) => {
    const { poll, heard, world } = await live();
    world.companion.queueType = queueType;
    const notices = heard(Event.DRAGON_KILLED);
    const players = [livePlayer('Night Owl'), livePlayer('Foe', { team: 'RED' })];
    const gameEvents: LiveGameEvent[] = [];
    for (const killerGameName of ['Foe', 'Minion_T100', 'Foe', 'Foe', 'Foe']) {
      // The list grows from poll to poll and holds all kills so far. A baron goes with each dragon
      // to show that only dragons are counted.
      gameEvents.push(
        sparse({ eventName: 'DragonKill', killerGameName }),
        sparse({ eventName: 'BaronKill', killerGameName }),
      );
      poll(liveState(600, { players, gameEvents }));
    }
    expect(notices.map(({ isNextDrakeElder }) => isNextDrakeElder)).toEqual(elders);
  },
);

// The first row has other capitals than the player's name and still counts. The second names
// another player, and the third has the wrong role.
it.each([
  ['ADC', 'NIGHT OWL - bot quest complete!', [true]],
  ['ADC', 'Foe - Bot Quest Complete!', []],
  ['MID', 'Night Owl - Bot Quest Complete!', []],
] as const)('as %s, reads "%s" for the boots quest, which ends with the match', async (role, line, flags) => {
  const { poll, heard, world, bus, enter, overlay } = await live();
  world.companion.player.role = role;
  poll(liveState(900));
  const payloads = heard(WidgetDataEvent.goldToNextItemData);
  // The line is said twice, but the record is sent once: after completion further lines are
  // ignored.
  for (const said of [line, line]) bus.dispatchEvent(LolEventBusKeys.LOL_CHAT_MESSAGE, said);
  expect(payloads.map(({ adcBootsQuestComplete }) => adcBootsQuestComplete)).toEqual(flags);

  for (const phase of ['GameStart', 'InProgress'] as const) await enter(phase);
  poll(liveState(5));
  // The role is still the same and no quest line was said in the new match, so a true here could
  // only come from the old one.
  expect(overlay.getWidgetData('goldToNextItemData')?.adcBootsQuestComplete).toBe(false);
});

it('without chat lines, the boots in their own slot tell that the quest is done', async () => {
  const { poll, overlay } = await live();
  // The only item lies in the quest's slot. It is taken out of the list, and its absence there
  // marks the quest as done.
  const items = [sparse<LivePlayerItem>({ itemId: 1001, slot: QUEST_BOOTS_SLOT })];
  poll(liveState(900, { players: [livePlayer('Night Owl', { items })] }));
  expect(overlay.getWidgetData('goldToNextItemData')).toMatchObject({
    items: [],
    adcBootsQuestComplete: true,
  });
});

it('recommends no items of a build that was imported for another champion', async () => {
  const { poll, world, overlay } = await live();
  poll(liveState(300));
  expect(overlay.getWidgetData('goldToNextItemData')).not.toBeNull();
  // Only the played champion changes; the build stays. The first check shows that the record was
  // there before, so the null is due to the mismatch.
  world.companion.player.championId = 7;
  expect(overlay.getWidgetData('goldToNextItemData')).toBeNull();
});

it("takes the imported runes for the player's when the game does not tell those", async () => {
  const { poll, overlay } = await live();
  // Leaves the runes out altogether, since an empty list would count as told and no fallback would
  // happen.
  const { generalRunesIds: _, ...activePlayer } = liveState(300).activePlayer;
  poll(liveState(300, { activePlayer }));
  expect(overlay.getWidgetData('goldToNextItemData')?.playerRunesIds).toEqual([8304]);
});

it('hints at the skills of the imported build', async () => {
  const { poll, world, overlay } = await live();
  const { player } = world.companion;
  // The default build has id 5 and the other option id 1, so the id in the answer tells which of
  // them was chosen.
  player.defaultBuilds = [sparse({ id: 5, championSlug: 'ahri' })];
  player.buildOptions = [player.defaultBuilds[0]!, sparse({ id: 1, championSlug: 'ahri' })];
  poll(liveState(300));
  expect(overlay.getWidgetData('skillHighlighterData')?.build.id).toBe(5);
  // An import is matched by its id among the build options and goes before the default.
  player.importedBuild = sparse({ buildId: 1 });
  expect(overlay.getWidgetData('skillHighlighterData')?.build.id).toBe(1);
});

it('gives no runes in Mayhem, and no trackers while their goals load', async () => {
  const { poll, world, overlay, services } = await live();
  poll(liveState(300));
  // These are the runes that the game tells. The queue is then changed without a poll, and the
  // list becomes empty.
  expect(overlay.getWidgetData('goldToNextItemData')?.playerRunesIds).toEqual([8112]);
  world.companion.queueType = 'ARAM_MAYHEM';
  expect(overlay.getWidgetData('goldToNextItemData')?.playerRunesIds).toEqual([]);
  services.tierMetrics.isLoading.mockReturnValue(true);
  expect(overlay.getWidgetData('performanceTrackerData')).toEqual({
    isLoading: true,
    trackersList: null,
    tier: null,
  });
});

it("names an event's champion from the static data, and sends what those change only once", async () => {
  const { bus, world, heard, sent } = await live();
  world.staticData.championsBySlugDict = { ahri: sparse({ slug: 'ahri', name: 'Ahri' }) };
  // The same object is announced twice, and the second time is dropped by identity.
  // `inGameMatchData` is asked for too, but there has been no poll, so it is null and not sent.
  for (let times = 0; times < 2; times++)
    bus.dispatchEvent(LolEventBusKeys.LOL_STATIC_DATA, world.staticData);
  expect(sent).toEqual([WidgetDataEvent.generalMatchData]);

  const events = heard(Event.NEW_GAME_EVENT_HAPPENED);
  bus.dispatchEvent(LolEventBusKeys.LOL_NEW_EVENTS, [
    sparse<LiveOverlayEvent>({ championSlug: 'AHRI', level: 6 }),
    sparse<LiveOverlayEvent>({ championSlug: 'nobody' }),
  ]);
  // The slug is looked up in lower case, so `AHRI` is found and gets its name. The event whose
  // champion is unknown is left out.
  expect(events).toEqual([{ championSlug: 'ahri', championName: 'Ahri', level: 6 }]);
});
