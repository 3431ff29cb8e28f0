import { isPublished } from '@corvantile/framework/bridge/published';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lcChampion } from '@corvantile/game-lol/live-companion/lc-team.fixture';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import { livePlayer, liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import type { LiveOverlayEvent } from '@corvantile/game-lol/live-data/overlay-events';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { expect, it } from 'vitest';
import { lolOverlayBed } from '../overlay.fixture';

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

it('sends five records with each poll, the skills only when they are news, and nothing after the match', async () => {
  const { poll, sent, heard, enter, overlay } = await live();
  const [times, skills] = [heard(Event.LIVE_GAME_TIME_CHANGED), heard(Event.SKILL_HIGHLIGHTER_WIDGET_DATA)];
  poll(liveState(0.9));
  sent.length = 0;
  poll(liveState(61.9));
  expect(sent).toEqual([
    Event.IN_GAME_MATCH_DATA_CHANGED,
    Event.PERFORMANCE_TRACKER_DATA_CHANGED,
    Event.LIVE_GAME_TIME_CHANGED,
    Event.GOLD_DIFFERENCE_DATA_CHANGED,
    Event.GOLD_TO_NEXT_ITEM_WIDGET_DATA,
  ]);
  for (const time of [62, 63])
    poll(liveState(time, { activePlayer: { ...liveState(0).activePlayer, level: 2 } }));
  await enter('EndOfGame');
  poll(liveState(64));
  expect(times.map(({ gameTime }) => gameTime)).toEqual([61, 62, 63]);
  expect(skills.map(({ level }) => level)).toEqual([1, 2, 2]);
  expect(overlay.data.getInGameMatchData()).toBeNull();
});

it("a player's items are the same published list from poll to poll, until they change", async () => {
  const { poll, heard, world } = await live();
  const champion = lcChampion();
  world.companion.alliesTeam = [{ champion }];
  const scoreboards = heard(Event.IN_GAME_MATCH_DATA_CHANGED);
  for (const count of [1, 1, 2])
    poll(
      liveState(60, { players: [livePlayer('Night Owl', { items: [sparse({ count, totalCost: 50 })] })] }),
    );
  const [first, same, more] = scoreboards.map(({ playersInfo }) => playersInfo[champion.slug]!.items);
  expect([isPublished(first!), same === first, more?.[0]?.count]).toEqual([true, true, 2]);
});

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
      gameEvents.push(
        sparse({ eventName: 'DragonKill', killerGameName }),
        sparse({ eventName: 'BaronKill', killerGameName }),
      );
      poll(liveState(600, { players, gameEvents }));
    }
    expect(notices.map(({ isNextDrakeElder }) => isNextDrakeElder)).toEqual(elders);
  },
);

it.each([
  ['ADC', 'NIGHT OWL - bot quest complete!', [true]],
  ['ADC', 'Foe - Bot Quest Complete!', []],
  ['MID', 'Night Owl - Bot Quest Complete!', []],
] as const)('as %s, reads "%s" for the boots quest, which ends with the match', async (role, line, flags) => {
  const { poll, heard, world, bus, enter, overlay } = await live();
  world.companion.player.role = role;
  poll(liveState(900));
  const payloads = heard(Event.GOLD_TO_NEXT_ITEM_WIDGET_DATA);
  for (const said of [line, line]) bus.dispatchEvent(LolEventBusKeys.LOL_CHAT_MESSAGE, said);
  expect(payloads.map(({ adcBootsQuestComplete }) => adcBootsQuestComplete)).toEqual(flags);

  for (const phase of ['GameStart', 'InProgress'] as const) await enter(phase);
  poll(liveState(5));
  expect(overlay.data.getGoldToNextItemData()?.adcBootsQuestComplete).toBe(false);
});

it('recommends no items of a build that was imported for another champion', async () => {
  const { poll, world, overlay } = await live();
  poll(liveState(300));
  expect(overlay.data.getGoldToNextItemData()).not.toBeNull();
  world.companion.player.championId = 7;
  expect(overlay.data.getGoldToNextItemData()).toBeNull();
});

it('hints at the skills of the imported build', async () => {
  const { poll, world, overlay } = await live();
  const { player } = world.companion;
  player.defaultBuilds = [sparse({ id: 5, championSlug: 'ahri' })];
  player.buildOptions = [player.defaultBuilds[0]!, sparse({ id: 1, championSlug: 'ahri' })];
  poll(liveState(300));
  expect(overlay.data.getSkillHighlighterData()?.build.id).toBe(5);
  player.importedBuild = sparse({ buildId: 1 });
  expect(overlay.data.getSkillHighlighterData()?.build.id).toBe(1);
});

it('gives no runes in Mayhem, and no trackers while their goals load', async () => {
  const { poll, world, overlay, services } = await live();
  poll(liveState(300));
  expect(overlay.data.getGoldToNextItemData()?.playerRunesIds).toEqual([8112]);
  world.companion.queueType = 'ARAM_MAYHEM';
  expect(overlay.data.getGoldToNextItemData()?.playerRunesIds).toEqual([]);
  services.tierMetrics.isLoading.mockReturnValue(true);
  expect(overlay.data.getPerformanceTrackerData()).toEqual({
    isLoading: true,
    trackersList: null,
    tier: null,
  });
});

it("names an event's champion from the static data, and sends what those change only once", async () => {
  const { bus, world, heard, sent } = await live();
  world.staticData.championsBySlugDict = { ahri: sparse({ slug: 'ahri', name: 'Ahri' }) };
  for (let times = 0; times < 2; times++)
    bus.dispatchEvent(LolEventBusKeys.LOL_STATIC_DATA, world.staticData);
  expect(sent).toEqual([Event.GENERAL_DATA_CHANGED]);

  const events = heard(Event.NEW_GAME_EVENT_HAPPENED);
  bus.dispatchEvent(LolEventBusKeys.LOL_NEW_EVENTS, [
    sparse<LiveOverlayEvent>({ championSlug: 'AHRI', level: 6 }),
    sparse<LiveOverlayEvent>({ championSlug: 'nobody' }),
  ]);
  expect(events).toEqual([{ championSlug: 'ahri', championName: 'Ahri', level: 6 }]);
});
