/*
 * Runs the static data, live data and provider controllers together on one event bus, around the
 * real live game state service, and checks what ends up in the state, the settings and the calls
 * to the augment handlers. A test drives them only through bus events: phase changes, live
 * records, provider reports, companion state and setting changes. The bed starts the controllers
 * before it returns, so a test can report at once. A match has to begin with a phase change and
 * then a live record, which is what `beginMatch` does in that order.
 */
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import type { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { clientStateOf, liveGameBed, player, recordAt } from '../live-data.fixture';
import { AugmentRouter } from './augment-router';
import { LolLiveDataControllerImpl } from './live-data-controller';
import { LolProviderDataControllerImpl } from './provider-data-controller';
import { LolStaticDataControllerImpl, type StaticDataSource } from './static-data-controller';

/**
 * The launcher's class id matters: only for it does the provider controller ask for the snapshot
 * from which the streamer mode is seeded.
 */
const CLIENT = { classId: OwGameId.LCU_Launcher, name: 'client' };

/** The three controllers of a running client, around the real state service. */
async function controllersBed(snapshot: GameInfoSnapshot = {}, stored: Record<string, unknown> = {}) {
  const bed = liveGameBed();
  const { bus, own, service, storage, clock } = bed;
  // One log for both augment handlers, so that a test can check the order of calls across them and
  // not only within each.
  const calls: string[] = [];
  const augments = (mode: string) => ({
    onLiveAugmentsEvent: (offer: string) => calls.push(`${mode} offer ${offer}`),
    onPickedAugmentEvent: (name: string) => calls.push(`${mode} pick ${name}`),
    preload: () => calls.push(`${mode} preload`),
    reset: () => calls.push(`${mode} reset`),
  });
  // A copy, because `learnQueue` writes into it. The router reads the same object through
  // `viewState`, so it sees the queue type that the event announces.
  const companionState = { ...INITIAL_LC_STATE };
  const router = new AugmentRouter(augments('arena'), augments('mayhem'), {
    viewState: () => companionState,
  });
  // Empty but present static data are enough for a state to come about. Tests replace single
  // methods to play a failed load.
  const content: StaticDataSource = {
    ensureGameItems: async () => [],
    ensureGameOverlayCoreItems: async () => [],
    ensureGameOverlayItemsShowNotifications: async () => [],
    ensureChampions: async () => ({ championsDict: [], championsBySlugDict: {}, championsByIdDict: {} }),
  };
  const gameSettings = { getSettingsData: () => ({ flipMinimap: true }) as GameClientSettings };
  const settings = {
    // Reads and writes go straight to `stored`, so a test can look at the settings, change them
    // behind the controllers' back, or hand them on to another bed.
    get: (key: string) => stored[key] as never,
    set(key: string, data: unknown) {
      stored[key] = data;
      // Each write is announced, so the streamer mode hears its own writes as well as the
      // player's.
      bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key, data });
    },
  };
  const controllers = [
    own(new LolStaticDataControllerImpl(bus, content, gameSettings, service, storage)),
    own(new LolLiveDataControllerImpl(bus, service)),
    own(
      new LolProviderDataControllerImpl(bus, router, settings, {
        getInfoForActiveGame: async () => snapshot,
      }),
    ),
  ];
  // Started one after the other, so the listeners for a shared event are registered in the order
  // of the list.
  for (const controller of controllers) await controller.onGameStarted(CLIENT);

  async function move(from: Phase, to: Phase): Promise<void> {
    bus.dispatchEvent(LolEventBusKeys.LOL_PHASE_CHANGED, { from, to, state: clientStateOf('Me#EUW') });
    // The static data controller does not wait for its fetch when the phase changes. This lets the
    // pending promises settle before the test goes on.
    await clock.advance(0);
  }

  return {
    ...bed,
    calls,
    content,
    stored,
    move,
    async beginMatch() {
      // The phase change comes first because it empties the state. A record sent before it would
      // be lost.
      await move('GameStart', 'InProgress');
      bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA, recordAt(10));
    },
    report(feature: string, category: string, key: string, value: unknown) {
      bus.dispatchEvent(DesktopEventBusKeys.GAME_INFO, {
        gameId: OwGameId.LCU,
        feature,
        category,
        key,
        value,
      });
    },
    learnQueue(queueType: GameQueueType) {
      // Changes the shared companion state before the event is heard, so a reader of either one
      // finds the same queue type.
      bus.dispatchEvent(LolEventBusKeys.LOL_LC_STATE_CHANGED, Object.assign(companionState, { queueType }));
    },
  };
}

test("a match's state outlasts it, and the next begins empty without sending the old one again", async () => {
  const { service, beginMatch, move, report, heard } = await controllersBed();
  await beginMatch();
  report('minions', 'game_info', 'minionKills', '50');
  report('minions', 'game_info', 'neutralMinionKills', '12');
  // An empty text is no number, so the count stays at 50 and the creep score at 50 + 12 = 62.
  report('minions', 'game_info', 'minionKills', '');
  // The same phase told again must not empty anything. Leaving the match sets the provider
  // controller's counts to zero but sends no new score, so the state keeps 62.
  await move('InProgress', 'InProgress');
  await move('InProgress', 'WaitingForStats');
  expect(service.getState()).toMatchObject({
    activePlayerStats: { cs: 62 },
    gameSettings: { flipMinimap: true },
  });

  const states = heard(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED);
  await beginMatch();
  report('minions', 'game_info', 'minionKills', '1');
  // The 0 shows that the state was emptied before it was sent again. The 1 shows that the old
  // counts are gone too: with the 12 monsters of the last match it would be 13.
  expect(states.map(({ activePlayerStats }) => activePlayerStats.cs)).toEqual([0, 1]);
});

test('static data that could not be loaded are taken when they arrive later in the match', async () => {
  const { service, content, beginMatch, bus, clock } = await controllersBed();
  // Only the first call yields null. Later ones reach the bed's own method and get an empty list.
  const ensureGameItems = vi.spyOn(content, 'ensureGameItems').mockResolvedValueOnce(null);
  await beginMatch();
  expect(service.getState()?.gameData.gameTime).toBe(10);
  const arrived = sparse<LcStaticDataRecord>({});
  // The same object is sent twice. The first leads to a fetch, the second is recognised by
  // identity and skipped, which with the fetch at the start of the match makes two calls.
  for (const record of [arrived, arrived]) {
    bus.dispatchEvent(LolEventBusKeys.LOL_STATIC_DATA, record);
    await clock.advance(0);
  }
  expect(ensureGameItems).toHaveBeenCalledTimes(2);
});

test('damage, camps and chat are read from their texts, and what is broken is left out', async () => {
  const { service, beginMatch, report, heard } = await controllersBed();
  const lines = heard(LolEventBusKeys.LOL_CHAT_MESSAGE);
  await beginMatch();
  // Each report is an increase: 1234.5 is rounded to 1235, "much" and the empty text count as 0,
  // and 5 more make 1240.
  for (const amount of ['1234.5', 'much', '', '5']) report('damage', 'damage', 'total_damage_dealt', amount);
  report('damage', 'damage', 'unheard_of', '9');
  report('heal', 'heal', 'total_heal', '20');
  // The second text is cut off and cannot be parsed. The third parses, but to null, which is no
  // camp. Neither removes the camp that is already known.
  for (const camp of ['{"name":"Blue West"}', '{"name', 'null'])
    report('jungle_camps', 'jungle_camps', 'camp', camp);
  for (const line of ['hello', null]) report('chat', 'chat', 'chat', line);

  // The damage is found at 10 because that is the game time of the only record in this match.
  expect(service.getGameStateTimeLine().get(10)?.damageStats).toEqual({
    total_damage_dealt: 1240,
    total_heal: 20,
  });
  expect(service.getState()?.jungleCamps).toEqual({ 'Blue West': { name: 'Blue West' } });
  expect(loggedText()).toContain("can't parse jungle camp data");
  expect(lines).toEqual(['hello']);
});

test.each([
  [GameQueueType.ARAM_MAYHEM, 'mayhem', ['mayhem preload']],
  [GameQueueType.ARENA, 'arena', []],
])('augments wait until the queue is known: %s', async (queueType, mode, preloads) => {
  const { report, learnQueue, move, calls } = await controllersBed();
  // While the queue is unknown there is no telling which mode's handler is meant, so nothing may
  // be passed on yet.
  report('augments', 'me', 'picked_augment', 'A');
  report('augments', 'me', 'augments', 'first');
  report('augments', 'me', 'augments', 'second');
  expect(calls).toEqual([]);
  learnQueue(queueType);
  // Learning the same queue again must not send the held reports a second time.
  learnQueue(queueType);
  report('augments', 'me', 'augments', 'third');
  // Of the two offers held back, only the later one is passed on. `splice(0)` also empties the
  // log, so the next check sees nothing but the calls of the phase change.
  expect(calls.splice(0)).toEqual([`${mode} offer second`, `${mode} pick A`, `${mode} offer third`]);
  await move('GameStart', 'InProgress');
  // Both handlers are reset whatever the queue, and before the preload, which only Mayhem gets.
  expect(calls).toEqual(['arena reset', 'mayhem reset', ...preloads]);
});

test('the streamer mode is taken at the start and at each change, unless it is malformed', async () => {
  const { report, stored } = await controllersBed({
    res: { game_info: { streamer_settings: '{"hide_my_name":true}' } },
  });
  // A wrong shape, a broken text and an empty one. Had the first been taken, its missing flags
  // would have counted as false and turned off the hiding of the player's own name.
  for (const text of ['{"hide_my_info":"yes"}', '{', ''])
    report('game_info', 'game_info', 'streamer_settings', text);
  expect(stored).toEqual({ 'lol-streamer-hide-my-name': true, 'lol-streamer-hide-player-names': false });
  report('game_info', 'game_info', 'streamer_settings', '{"hide_player_names":true}');
  // A report replaces both settings: the flag it does not mention becomes false, although it was
  // true before.
  expect(stored).toEqual({ 'lol-streamer-hide-my-name': false, 'lol-streamer-hide-player-names': true });
});

test("without a provider, the game's kills tell of the streamer mode", async () => {
  const { bus, report, stored } = await controllersBed();
  // Whoever hides his own name always goes by his champion, the user too.
  const hidden = player('', 'Gorrum', { summonerName: 'Gorrum' });
  // The user and Foe have Riot IDs, while the third player has none and goes by his champion.
  const players = [player('Me#EUW', 'Ysolde', { summonerName: 'Ysolde' }), player('Foe#EUW', 'Murk'), hidden];
  const hearKill = (KillerName: string, VictimName: string) => {
    const kill = { EventName: 'ChampionKill', EventTime: 80, KillerName, VictimName };
    bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA, recordAt(90, { players, events: [kill] }));
    // Undefined means that the kills have not settled anything yet, which differs from false,
    // where names are known to be shown.
    return stored['lol-streamer-hide-player-names'];
  };
  // Both names are champions, but these two players may go by them just because they hide their
  // own names, so this proves nothing.
  expect(hearKill('Gorrum', 'Ysolde')).toBeUndefined();
  // Foe has a Riot ID in the player list and is still called Murk in the kill, so the game hides
  // the names of others.
  expect(hearKill('Murk', 'Gorrum')).toBe(true);
  // The user resets all settings.
  delete stored['lol-streamer-hide-player-names'];
  // The calls run in this order and build on each other: a minion and the user's champion tell
  // nothing, Murk hides the names again, and Foe under his own name shows them.
  expect([hearKill('Minion', 'Ysolde'), hearKill('Murk', 'Gorrum'), hearKill('Ysolde', 'Foe')]).toEqual([
    undefined,
    true,
    false,
  ]);
  // Once the provider has told the streamer mode, kills no longer count, so Foe's plain name does
  // not undo the setting.
  report('game_info', 'game_info', 'streamer_settings', '{"hide_player_names":true}');
  expect(hearKill('Ysolde', 'Foe')).toBe(true);
});

test('the game shows only the names again that it has hidden itself, also after a restart of the app', async () => {
  const key = 'lol-streamer-hide-player-names';
  async function hearKill(KillerName: string, stored: Record<string, unknown>, { isTicked = false } = {}) {
    // A new bed stands for a restarted app: the controllers remember nothing, and only `stored` is
    // carried over.
    const { bus } = await controllersBed({}, stored);
    // Plays the player hiding the names himself while the app runs: the value is stored first and
    // then announced, which takes the game's mark off it.
    if (isTicked) {
      stored[key] = true;
      bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key, data: true });
    }
    const kill = { EventName: 'ChampionKill', EventTime: 80, KillerName, VictimName: 'Minion' };
    const players = [player('Me#EUW', 'Ysolde')];
    bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA, recordAt(90, { players, events: [kill] }));
    return stored[key];
  }
  const byPlayer = { [key]: true };
  // No mark says that the game hid these names, so a kill under the name Me does not show them
  // again.
  expect([await hearKill('Ysolde', byPlayer), await hearKill('Me', byPlayer)]).toEqual([true, true]);
  const byGame = {};
  // The first kill hides the names and stores the mark. After the restart the mark is still there,
  // so the second kill may show them.
  expect([await hearKill('Ysolde', byGame), await hearKill('Me', byGame)]).toEqual([true, false]);
  // Now he hides them himself.
  Object.assign(byGame, byPlayer);
  expect(await hearKill('Me', byGame)).toBe(true);
  const byBoth = {};
  // The game hides the names first, then the player does so too. His choice removes the mark, and
  // the names stay hidden although the kill shows one.
  expect([await hearKill('Ysolde', byBoth), await hearKill('Me', byBoth, { isTicked: true })]).toEqual([
    true,
    true,
  ]);
});
