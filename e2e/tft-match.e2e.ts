import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { TFT_IPC_MESSAGE, TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftWindowKey } from '@corvantile/game-tft/manifest';
import { TftNotificationsStage } from '@corvantile/game-tft/overlay/notifications';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { TFT_DATA_SET } from '@corvantile/stand-ins/tft/data-set/data-set';
import { CURRENT_SET, NEXT_SET, NEXT_SET_GAME_VERSION } from '@corvantile/stand-ins/tft/data-set/patches';
import { ALL_PLAYERS, OWN_PLAYER } from '@corvantile/stand-ins/tft/data-set/players';
import { AUGMENT_OFFERS, ITEM_OFFER, standingIn } from '@corvantile/stand-ins/tft/match/plot';
import { expect, it } from 'vitest';
import { beginStory } from './harness/begin-story';
import { bridgeMembersWithSecrets } from './harness/game-bridges';
import { expectOverGame, GAME_PLACES } from './harness/overlay';
import { signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import {
  finishTftMatch,
  listenInTftOverlay,
  loadTftMatch,
  type TftListener,
  type TftOverlays,
  tftOverlays,
  untilSetLoaded,
  untilTftOverlaysGone,
  untilTftPhase,
} from './harness/tft-match';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

const CURRENT = getStringByGameSet(CURRENT_SET);
/**
 * These are virtual key codes: 17 is Ctrl, and 88 and 90 are the letters X and Z, equal to their
 * character codes in upper case.
 */
const [CTRL, X, Z] = [17, 88, 90];
/**
 * CONTENT and METRICS pick requests out of the backends' traffic by query name. CONTENT is failed
 * or held back to delay the set, and the bodies of both show which set the app asked for.
 */
const CONTENT = 'TftOverlayCommonDataQuery';
const METRICS = 'TftOverlayCurrentSummonerSpecificDataQuery';

/**
 * A missing list gives undefined and not an empty list, so data that never came can't pass for
 * data that came empty.
 */
const slugsOf = (records?: readonly { slug?: string | null }[] | null) => records?.map(({ slug }) => slug);
/**
 * The m flag makes ^ and $ work on single lines, and the g flag gives whole lines. A log without a
 * match gives null, which becomes an empty list for the comparison at the end of a story.
 */
const errorsOf = (story: Story) => story.log('TFT').match(/^\S+ \[ERROR\].*$/gm) ?? [];

async function signedInStory(): Promise<Story> {
  const story = await beginStory({ processEnv: TWO_DISPLAYS, envTable: { APP_LOGGING_LEVEL: 'debug' } });
  // Statistics are those of gold until the player's profile has come, so the player must have another rank.
  const players = ALL_PLAYERS.map((player) =>
    player === OWN_PLAYER ? { ...player, rank: { ...player.rank!, tier: 'PLATINUM' as const } } : player,
  );
  // The data is swapped before the app starts, so its first request for the profile already finds
  // the platinum player. The spread makes a copy, which leaves the shared TFT_DATA_SET as it is
  // for other stories.
  story.standIns.tftBackends.dataSet = { ...TFT_DATA_SET, players };
  await story.start();
  await signIn(story);
  return story;
}

/** How much of the set a page gets. */
function setIn(page: TftListener) {
  // The state is boiled down in the page to a set, a count and a flag. Absent champions give 0 and
  // absent compositions give false, so a page that is still loading fails the comparison with
  // WHOLE_SET instead of throwing.
  return page.ask(async (bridge) => {
    const { staticDataService, dataService } = await bridge.getDefaultSerializableState();
    return {
      gameSet: dataService.gameSet,
      champions: staticDataService.staticData.connectedChampions?.length ?? 0,
      hasCompositions: Boolean(dataService.dynamicData.metaCompositions?.[0]?.compChampions.length),
    };
  });
}

/**
 * The flag is false when no statistics have come, and also when they have come but their first
 * composition has no champions. Polling it therefore covers statistics that arrive before the set.
 */
function metricsIn(page: TftListener) {
  return page.ask(async ({ currentSummonerSpecificDataService: service }) => ({
    hash: await service.getFiltersHash(),
    hasChampions: Boolean((await service.getMetricsData())?.compositionsStats?.[0]?.champions.length),
  }));
}

/**
 * The champion count serves both sets: the checks for NEXT_SET replace gameSet alone and expect
 * the same number of champions.
 */
const WHOLE_SET = { gameSet: CURRENT_SET, champions: TFT_DATA_SET.champions.length, hasCompositions: true };

const namesIn = (page: TftListener) =>
  page.ask(async (bridge) =>
    (await bridge.preGameDataService.getPreGameData()).competitors?.map(({ info }) => info?.gameName),
  );

/**
 * Names are compared in the order of the match's players, so the right names in another order fail
 * too.
 */
async function expectLobby({ standIns }: Story, page: TftListener): Promise<void> {
  const { players } = standIns.tft.match.current;
  await expect.poll(() => namesIn(page)).toEqual(players.map(({ gameName }) => gameName));
  // The hash begins with the player's rank, so PLATINUM shows that the profile has replaced the
  // initial GOLD. Polling lets the statistics for the new rank follow.
  await expect.poll(() => metricsIn(page)).toEqual({ hash: `PLATINUM-${CURRENT}-null`, hasChampions: true });
}

/** From the loading screen to the offer of items, every kind of data reaches the pages. */
async function expectWholeMatch(story: Story, overlays: TftOverlays): Promise<TftListener> {
  const { match } = story.standIns.tft;
  const main = await listenInTftOverlay(overlays.main);
  const companion = await listenInTftOverlay(overlays.liveCompanion);
  const highlights = await listenInTftOverlay(overlays.highlights);
  await untilSetLoaded(overlays);
  // The three windows are separate pages, and one could have the set while another lacks it, so
  // each is asked.
  for (const page of [main, companion, highlights]) expect(await setIn(page)).toEqual(WHOLE_SET);

  await match.advanceTo('lobby');
  await expectLobby(story, companion);
  const { gameName, tagLine, region, places } = match.current.players[2]!;
  // The summoner goes in as an argument of ask, as do the other outside values that ask callbacks
  // need in this suite. The predicates given to hears, by contrast, capture variables of the test.
  // Taking at(-1) relies on the last value being the one just fetched, so another fetch in between
  // could give the wrong history.
  const history = await companion.ask(
    async ({ competitorsMatchHistoryService: service }, summoner) => {
      await service.fetchData(summoner);
      return [...(await service.getMatchHistoryData()).values()].at(-1);
    },
    { riotId: `${gameName}#${tagLine}`, region },
  );
  expect(history?.matchHistoryData?.map(({ placement }) => placement)).toEqual(places);

  await match.advanceTo('recommend');
  await main.hears(
    Event.TFT_NOTIFICATION_STATE_CHANGED,
    ({ stage }) => stage === TftNotificationsStage.EARLY,
  );
  // The fetch is called on the service directly, so this check of the advice doesn't depend on a
  // click on the notification.
  await main.ask(
    ({ recommendedCompositionsService }, set) => recommendedCompositionsService.fetchData(set),
    CURRENT_SET,
  );
  const advice = await main.hears(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED, Boolean);
  expect(slugsOf(advice?.augments)).toEqual([AUGMENT_OFFERS[0]!.slugs[0]]);
  expect(slugsOf(advice?.compositionsByChampions?.[0]?.compChampions)).toContain('brannoch');

  await match.advanceTo('augments');
  const { board, shop } = standingIn('3-2');
  // The predicate waits for the first slug of the second offer, so data left from the first offer
  // can't end the wait. The remaining slugs are compared afterwards, where a mismatch shows the
  // difference.
  const offer = await main.hears(
    Event.TFT_AUGMENTS_LIVE_DATA_CHANGED,
    (offered) => offered?.augment1?.slug === AUGMENT_OFFERS[1]!.slugs[0],
  );
  expect(Object.values(offer ?? {}).map((augment) => augment?.slug)).toEqual(AUGMENT_OFFERS[1]!.slugs);
  // Rounds of selection count from one while AUGMENT_OFFERS counts from zero, so the offer at
  // index 1 is round 2.
  expect(await main.ask((bridge) => bridge.liveDataService.getAugmentsSelectionRoundNumber())).toBe(2);
  // Turning both lists into strings compares them slot by slot, as "a,b" differs from "b,a". The
  // order of the shop's slots matters here.
  await highlights.hears(
    Event.TFT_SHOP_CHAMPIONS_CHANGED,
    (slots) => String(slugsOf(slots)) === String(shop),
  );
  const pieces = await highlights.hears(
    Event.TFT_BOARD_CHAMPIONS_CHANGED,
    (champions) => champions?.length === board.length,
  );
  // The order in which the board's pieces are reported doesn't matter, so both sides are sorted. A
  // champion that stands there twice must still appear twice.
  expect(slugsOf(pieces)?.toSorted()).toEqual(board.map(([slug]) => slug).toSorted());

  await match.advanceTo('items');
  await highlights.hears(
    Event.TFT_ITEM_SHOP_ITEMS_CHANGED,
    (items) => items?.length === ITEM_OFFER.slugs.length,
  );
  // The wait for the shop to be reported as closed ends the run. The listener on the main page is
  // returned so that the caller can go on with it.
  await highlights.hears(Event.TFT_SHOP_VISIBLE_CHANGED, (isVisible) => !isVisible);
  return main;
}

async function expectWindowsFollow(
  story: Story,
  { main, liveCompanion, highlights }: TftOverlays,
): Promise<void> {
  const logical = { width: 1920, height: 1080 };
  // Each place is paired with the companion's expected bounds. In the full HD window the companion
  // is centred: 315 + 1290 / 2 = 960, half of 1920. Between the first and the moved place its size
  // stays 830 by 560 while it shifts by 140 to the right and 70 down.
  const places = [
    [
      { bounds: { x: 0, y: 0, ...logical }, logical, scale: 1 },
      { x: 315, y: 65, width: 1290, height: 870 },
    ],
    // It ends above the game's shop, and from here on the game's height limits it.
    [GAME_PLACES.first, { x: 325, y: 113, width: 830, height: 560 }],
    [GAME_PLACES.moved, { x: 465, y: 183, width: 830, height: 560 }],
    [GAME_PLACES.scaled, { x: 2011, y: 174, width: 979, height: 660 }],
  ] as const;
  for (const [place, companionBounds] of places) {
    // The two overlays must cover the game, while the companion has bounds of its own. These are
    // polled, since the window follows the game only after the game has moved.
    await story.standIns.games.setGameWindow(OwGameId.TFT_UNREAL, { bounds: place.bounds });
    for (const overlay of [main, highlights]) await expectOverGame(overlay, place);
    await expect.poll(async () => (await liveCompanion.state())?.bounds).toEqual(companionBounds);
  }
  // The game goes back to the first place, so the rest of the match doesn't run with the scaled
  // window.
  await story.standIns.games.setGameWindow(OwGameId.TFT_UNREAL, { bounds: GAME_PLACES.first.bounds });
}

async function expectHotkeys({ standIns }: Story, main: TftListener): Promise<void> {
  // The first press must switch the overlay off and the second on again. It has to be shown
  // beforehand, and it is left shown for the steps that follow.
  for (const isShown of [false, true]) {
    await standIns.games.pressKeys(CTRL, Z);
    await main.hears(Event.TFT_OVERLAY_TOGGLE_CHANGED, (toggle) => toggle === isShown);
  }
  await standIns.games.pressKeys(CTRL, X);
  await main.hears(Event.TFT_VISIBILITY_SETTINGS_CHANGED, (shown) => shown.isLiveCompanionShown);
}

/** The web app tells of a composition that the user has saved, and the overlay lists it. */
async function expectSavedComposition({ standIns }: Story, page: TftListener): Promise<void> {
  const { tftBackends } = standIns;
  const { dataSet } = tftBackends;
  const saved = dataSet.metaCompositions[0]!;
  // The backend must have the composition before the reload is asked for, or the reload would
  // bring the old list again. It comes from the meta compositions, so its slug belongs to the set.
  tftBackends.dataSet = { ...dataSet, ownCompositions: [saved, ...dataSet.ownCompositions] };
  await page.ask(
    ({ eventBus }, type) => eventBus.dispatchEvent(type),
    TFT_IPC_MESSAGE.TFT_OVERLAY_RELOAD_MY_TEAM_COMPS,
  );
  const own = () => page.ask(async ({ dataService }) => (await dataService.getDynamicData()).myCompositions);
  await expect.poll(async () => slugsOf(await own())).toContain(saved.slug);
}

it('two matches in a row: windows, data, hotkeys and notifications; then a new version brings a new set', async () => {
  const story = await signedInStory();
  const { backends, tft, games } = story.standIns;

  // The handler ends the misbehaviour as soon as it is called, so one content request gets a 500
  // and the retry gets a normal answer. The retry message in the log later proves that this path
  // was taken.
  backends.misbehave(CONTENT, {
    instead: () => {
      backends.behave();
      return new Response(null, { status: 500 });
    },
  });
  const first = await loadTftMatch(story);
  await expectWindowsFollow(story, first);
  let main = await expectWholeMatch(story, first);
  expect(story.log('TFT')).toContain('fetch tft overlay static data retry');
  await expectSavedComposition(story, main);
  await expectHotkeys(story, main);
  expect(await bridgeMembersWithSecrets(story)).toEqual([]);
  await finishTftMatch(story);

  // The statistics are asked for at once this time, and answered while the set is still missing.
  const metricsAnswers = () => story.log('TFT').split('current summoner specific data fetched').length;
  // Splitting gives one more than the number of messages. That does no harm, because the count is
  // only compared with an earlier one.
  const answersBefore = metricsAnswers();
  // The content is held before the match loads and released only after new statistics have been
  // logged. An earlier release would let the set win the race, and the order under test would not
  // occur.
  const releaseContent = backends.hold(CONTENT);
  const second = await loadTftMatch(story);
  await until('the early statistics', () => metricsAnswers() > answersBefore);
  releaseContent();
  await untilSetLoaded(second);
  const companion = await listenInTftOverlay(second.liveCompanion);
  // The lobby has not been reached, so the rank is GOLD again. The champions must have been filled
  // in once the set arrived, although the statistics came first.
  await expect.poll(() => metricsIn(companion)).toEqual({ hash: `GOLD-${CURRENT}-null`, hasChampions: true });
  main = await expectWholeMatch(story, second);
  await expectHotkeys(story, main);

  // A click on the notification, which the page reports, opens the compositions and withdraws the notification.
  await main.ask((bridge) => bridge.settingsService.setIsTeamCompPanelShown(false));
  await tft.program.report({ 'match_info/round_type': { stage: '3-3' } });
  await main.hears(Event.TFT_NOTIFICATION_STATE_CHANGED, ({ stage }) => stage === TftNotificationsStage.MID);
  await main.ask(
    ({ eventBus }, type, stage) => eventBus.dispatchEvent(type, stage),
    Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED,
    TftNotificationsStage.MID,
  );
  await main.hears(Event.TFT_VISIBILITY_SETTINGS_CHANGED, (shown) => shown.isTeamCompPanelShown);
  await main.hears(Event.TFT_NOTIFICATION_STATE_CHANGED, ({ state }) => !state);

  // The count is taken before the version changes. Data loaded for the old set therefore can't be
  // mistaken for the new load.
  const loads = await main.count(Event.TFT_DYNAMIC_DATA_CHANGED);
  await tft.program.setVersion(NEXT_SET_GAME_VERSION);
  await main.hears(Event.TFT_GAME_SET_CHANGED, (set) => set === NEXT_SET);
  await until('the new compositions', async () => (await main.count(Event.TFT_DYNAMIC_DATA_CHANGED)) > loads);
  expect(await setIn(main)).toEqual({ ...WHOLE_SET, gameSet: NEXT_SET });
  expect(String(backends.requests(CONTENT).at(-1)?.body)).toContain(`eq '${NEXT_SET}'`);
  await until('the statistics of the new set', () =>
    String(backends.requests(METRICS).at(-1)?.body).includes(
      `"currentSet":"${getStringByGameSet(NEXT_SET)}"`,
    ),
  );

  await tft.match.quit();
  await untilTftOverlaysGone(story);
  await until('the end of the hotkeys', async () => (await games.inspect()).hotkeys.length === 0);
  // The log spans both matches, so the request that was made to fail in the first one must not
  // have left an error line either.
  expect(errorsOf(story)).toEqual([]);
});

/** The match's own players, set, compositions and augments, and none of the match before. */
async function expectOwnMatch(story: Story, { main }: TftOverlays, gameSet: GameSet): Promise<void> {
  const { match } = story.standIns.tft;
  const page = await listenInTftOverlay(main);
  const picked = () =>
    page.ask(async (bridge) => (await bridge.liveDataService.getPickedAugments())?.map(({ slug }) => slug));
  await match.advanceTo('lobby');
  await until('the set, the players and their statistics', async () => {
    // Each try hurries the story on before it looks. The conditions run from left to right, so
    // statistics and names are asked for only once the compositions are there.
    await story.hurry(1000);
    const { hasCompositions } = await setIn(page);
    return hasCompositions && (await metricsIn(page)).hasChampions && (await namesIn(page))?.length === 8;
  });
  expect(await setIn(page)).toEqual({ ...WHOLE_SET, gameSet });
  expect(await namesIn(page)).toEqual(match.current.players.map(({ gameName }) => gameName));
  // Nothing has been picked in the lobby, so a value here would be left over from the match
  // before. At the shop stage two offers have passed, which gives the first slug of each.
  expect(await picked()).toBeUndefined();
  await match.advanceTo('shop');
  await expect.poll(picked).toEqual(AUGMENT_OFFERS.slice(0, 2).map(({ slugs }) => slugs[0]));
}

it('three matches in a row are each their own, the first after an outage and the second with a reconnect', async () => {
  const story = await signedInStory();
  const { backends, tft } = story.standIns;
  const isCompanionOpen = async () =>
    (await story.windows()).some(({ key }) => key === TftWindowKey.CORV_LC_TFT);

  backends.site.misbehave({ status: 503 });
  const first = await loadTftMatch(story);
  // The site answers again only after the app has logged its failure. If it recovered sooner, an
  // ordinary retry could succeed and the outage would not be tested to its end.
  await until('the last try', async () => {
    await story.hurry(1000);
    return story.log('TFT').includes("can't fetch tft overlay initial data");
  });
  backends.site.behave();
  await expectOwnMatch(story, first, CURRENT_SET);
  await finishTftMatch(story);

  const second = await loadTftMatch(story);
  await tft.match.advanceTo('lobby');
  await tft.match.dropOut();
  await untilTftPhase(story, 'Reconnect');
  // The companion is looked for after a delay, so a window that closes some time after the
  // drop-out would be noticed as well.
  await story.hurry(2000);
  expect(await isCompanionOpen()).toBe(true);
  await tft.match.reconnect();
  await expectOwnMatch(story, second, CURRENT_SET);
  // This time the match ends while the player is still out of it, and the next match must
  // nevertheless start with its own data.
  await tft.match.dropOut();
  await finishTftMatch(story);

  await tft.program.setVersion(NEXT_SET_GAME_VERSION);
  await expectOwnMatch(story, await loadTftMatch(story), NEXT_SET);
});

it('a set that never comes holds up no window, and an app that comes late finds the match', async () => {
  const story = await signedInStory();
  const { backends, tft } = story.standIns;

  // The windows close although their load never ends, and its late answer disturbs nothing.
  const release = backends.hold(CONTENT);
  await loadTftMatch(story);
  // The wait makes sure that a request is really being held when the match ends. Without it, the
  // windows could close before anything was asked, and the release would answer nothing.
  await until('the held request', () => backends.requests(CONTENT).length > 0);
  await finishTftMatch(story);
  release();
  await expectWholeMatch(story, await loadTftMatch(story));

  await story.quit();
  // The match moves on while the app is closed, so after the start the app has to find the state
  // of 4-1 without having seen how it came about.
  await tft.match.advanceTo('4-1');
  await story.start();
  const late = await tftOverlays(story);
  const page = await listenInTftOverlay(late.highlights);
  await untilSetLoaded(late);
  await expectLobby(story, page);
  const { board, bench } = standingIn('4-1');
  const owned = () =>
    page.ask(async (bridge) => (await bridge.liveDataService.getOwnedChampionSlugs()).toSorted());
  // Owned champions are those of the board and the bench together. Sorting ignores their places
  // but keeps duplicates.
  await expect.poll(owned).toEqual([...board, ...bench].map(([slug]) => slug).toSorted());
  expect(await page.ask((bridge) => bridge.dimensionsService.getGameScreenInfo())).toMatchObject({
    width: 1920,
  });

  // After catching up, the late app must also follow live changes. The offer at 4-2 is the third,
  // hence index 2.
  await tft.match.advanceTo('4-2');
  await page.hears(
    Event.TFT_SHOP_CHAMPIONS_CHANGED,
    (slots) => String(slugsOf(slots)) === String(standingIn('4-2').shop),
  );
  await page.hears(
    Event.TFT_AUGMENTS_LIVE_DATA_CHANGED,
    (offer) => offer?.augment1?.slug === AUGMENT_OFFERS[2]!.slugs[0],
  );
  await page.hears(Event.TFT_ROUND_REACHED, (round) => round === '4-2');
});
