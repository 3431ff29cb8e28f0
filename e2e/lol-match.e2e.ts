import { readFileSync } from 'node:fs';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import type { ModeName } from '@corvantile/stand-ins/lol/match/modes';
import { MASQUERADE } from '@corvantile/stand-ins/lol/match/quirks';
import { expect, it } from 'vitest';
import { beginStory } from './harness/begin-story';
import { bridgeMembersWithSecrets } from './harness/game-bridges';
import { importUsualBuild, openLolPage, untilClientFollowed } from './harness/lol';
import { OverlayListener } from './harness/overlay-listener';
import type { Story } from './harness/story';
import { until } from './harness/until';

const [TAB, CTRL, ALT] = [9, 17, 18];
const keyOf = (letter: string) => letter.charCodeAt(0);

async function loadMatch(story: Story, mode: ModeName): Promise<OverlayListener> {
  const { match } = story.standIns.lol;
  await match.begin(mode);
  await untilClientFollowed(story);
  if (mode === 'ranked') {
    await match.advanceTo('locked-in');
    await importUsualBuild(story);
  }
  await match.advanceTo('loading');
  return OverlayListener.join(story);
}

async function hotkeyNames({ standIns }: Story): Promise<string[]> {
  return (await standIns.games.inspect()).hotkeys;
}

const untilLevelUpKeys = (story: Story) =>
  until('the level-up keys', async () => (await hotkeyNames(story)).includes('lol-ability-lvlup-3-0'));

const untilOverlayGone = (story: Story) =>
  until('the end of the overlay', async () =>
    (await story.windows()).every(({ key }) => key !== LolWindowKey.OVERLAY_MAIN_ELECTRON),
  );

/**
 * Three kinds of errors are expected here: only Windows has `tasklist`, and a match that passes so quickly leaves no
 * clip and may end before its requests have.
 */
const errorsOf = (story: Story) =>
  story
    .log('LOL')
    .split('\n')
    .filter((line) => line.includes('[ERROR]') && !/tasklist|there are no highlights|was aborted/.test(line));

it('from the loading screen to the end, the overlay gets every kind of data; the next match starts clean', async () => {
  const story = await beginStory();
  const { games, backends, lol } = story.standIns;
  await story.start();
  const main = await openLolPage(story);
  const releasePerks = backends.hold('LolPerks');
  const overlay = await loadMatch(story, 'ranked');
  const champion = OWN_PLAYER.champion.slug;
  expect(await overlay.call('getGameClientResolution')).toMatchObject({ width: 1920, height: 1080 });

  releasePerks();
  const content = await overlay.hears(
    Event.STATIC_DATA_CHANGED_ELECTRON,
    (data) => Object.keys(data.richTextStaticData.perksByRiotId).length,
  );
  expect(content.championsDictBySlug[champion]?.abilities).not.toHaveLength(0);
  const viaLoader =
    'storyBridge.getStaticMatchData().then((data) => data.richTextStaticData.fetchChampionPerks())';
  expect(await overlay.page.evaluate(`${viaLoader}.then(([answer]) => answer.perks.length)`)).toBeGreaterThan(
    0,
  );

  await lol.match.advanceTo('live');
  await overlay.hears(Event.LIVE_GAME_TIME_CHANGED, ({ gameTime }) => gameTime === 2);
  const general = await overlay.hears(
    WidgetDataEvent.generalMatchData,
    (data) => data.matchupTipsByEnemyChampionAndRole,
  );
  expect(general).toMatchObject({
    queueType: 'RANKED_SOLO',
    currentPlayerRole: 'MID',
    currentPlayerChampionSlug: champion,
  });
  expect(general.currentPlayerRoleOpponent?.summoner?.role).toBe('MID');

  await lol.match.advanceTo('lane');
  await overlay.hears(Event.LIVE_GAME_TIME_CHANGED, ({ gameTime }) => gameTime === 14 * 60 + 32);
  const { playersInfo, teamsNetWorth } = await overlay.hears(WidgetDataEvent.inGameMatchData);
  expect(Object.keys(playersInfo)).toHaveLength(10);
  expect(playersInfo[champion]).toMatchObject({ level: 11, team: 'BLUE', riotId: 'Night Owl#EUW' });
  const netWorths = Object.values(playersInfo).map(({ netWorth }) => netWorth);
  expect(Math.min(...netWorths)).toBeGreaterThan(500);
  expect(teamsNetWorth.BLUE + teamsNetWorth.RED).toBe(netWorths.reduce((sum, gold) => sum + gold));
  const difference = await overlay.hears(
    WidgetDataEvent.goldDifferenceData,
    (data) => data.playersInfo[champion]?.level === 11,
  );
  expect(difference.enemiesTeam.filter((enemy) => enemy.champion && enemy.rolename)).toHaveLength(5);
  const nextItem = await overlay.hears(WidgetDataEvent.goldToNextItemData, ({ gameTime }) => gameTime > 870);
  expect(nextItem.items).toEqual(playersInfo[champion]?.items);
  expect(nextItem.gameItems.map(({ riotId }) => riotId)).toContain(nextItem.items[0]?.itemId);
  await overlay.hears(
    WidgetDataEvent.skillHighlighterData,
    ({ level, build }) => level === 11 && build.skillOrder,
  );
  await overlay.hears(WidgetDataEvent.performanceTrackerData, ({ trackersList }) =>
    trackersList?.every(({ value, goalValue }) => value && goalValue),
  );
  await overlay.call('setPerformanceTrackerTier', 'CHALLENGER');
  await overlay.hears(
    WidgetDataEvent.performanceTrackerData,
    ({ tier, trackersList }) => tier === 'CHALLENGER' && trackersList?.[0]?.goalValue,
  );
  await overlay.hears(Event.NEW_GAME_EVENT_HAPPENED);
  await overlay.hears(Event.DRAGON_KILLED, ({ isNextDrakeElder }) => !isNextDrakeElder);
  await overlay.hears(Event.JUNGLE_CAMPS_INFO_CHANGED);
  expect(await bridgeMembersWithSecrets(story)).toEqual([]);

  // A poll must not cost the web window a megabyte.
  await main.evaluate(`globalThis.resent = 0;
    __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('LOL_LC_STATIC_DATA', () => resent++), 0`);
  const polls = await overlay.count(Event.LIVE_GAME_TIME_CHANGED);
  await until('three polls', async () => (await overlay.count(Event.LIVE_GAME_TIME_CHANGED)) >= polls + 3);
  expect(await main.evaluate('resent')).toBe(0);

  await untilLevelUpKeys(story);
  expect(await games.pressKeys(CTRL, keyOf('R'))).toMatchObject({ reachedGame: true });
  await overlay.hears(Event.SKILL_LEVEL_UP, ({ skillKey }) => skillKey === 'R');

  // The player leaves a widget open, and binds another level-up key.
  await overlay.call('setWidgetToggle', WidgetName.SETTINGS, true);
  for (const file of ['Config/input.ini', 'Config/PersistedSettings.json'])
    lol.folder.write(file, readFileSync(lol.folder.locate(file), 'utf8').replace('[Ctrl][q]', '[Alt][1]'));
  await lol.match.advanceTo('end-of-game');
  await untilOverlayGone(story);
  await until(
    'the end of the level-up keys',
    async () => !(await hotkeyNames(story)).join().includes('lvlup'),
  );

  const next = await loadMatch(story, 'aram');
  await lol.match.advanceTo('live');
  await next.hears(Event.LIVE_GAME_TIME_CHANGED, ({ gameTime }) => gameTime === 2);
  const { overlayService: snapshot } = await next.call('getDefaultSerializableState');
  expect(snapshot.mainMenuAvailableWidgets).toEqual(['game-overview', 'matchup-info', 'settings']);
  expect(snapshot.gameTime).toBe(2);
  expect(snapshot.widgetToggleState).toEqual({});
  expect(snapshot.goldToNextItemData).toBeUndefined();
  const kills = Object.values(snapshot.inGameMatchData!.playersInfo).map(({ scores }) => scores.kills);
  expect(kills).toEqual(Array(10).fill(0));
  await untilLevelUpKeys(story);
  await games.pressKeys(ALT, keyOf('1'));
  await next.hears(Event.SKILL_LEVEL_UP, ({ skillKey }) => skillKey === 'Q');
  await next.call('getVersion');
  expect(await next.count(Event.SKILL_LEVEL_UP)).toBe(1);
  expect(errorsOf(story)).toEqual([]);
});

it('Tab and the widget keys toggle, and the switch in the web app closes and opens the overlay', async () => {
  const story = await beginStory();
  const { games, lol } = story.standIns;
  await story.start();
  const main = await openLolPage(story);
  const overlay = await loadMatch(story, 'ranked');
  await lol.match.advanceTo('lane');

  expect(await games.pressKeys(keyOf('W'))).toMatchObject({ reachedGame: true });
  expect(await games.keyDown(TAB)).toMatchObject({ reachedGame: true });
  await overlay.hears(Event.OVERLAY_TOGGLE_CHANGED, (isOn) => isOn);
  expect(await games.pressKeys(keyOf('W'))).toMatchObject({ reachedGame: false });
  await overlay.hears(Event.WIDGET_TOGGLE_CHANGED, ({ state }) => state['game-overview']);
  for (const letter of 'EQSG') await games.pressKeys(keyOf(letter));
  await overlay.hears(Event.WIDGET_ENABLED_CHANGED, ({ state }) => !state['gold-to-next-item']);
  expect(await overlay.hears(Event.WIDGET_TOGGLE_CHANGED)).toEqual({
    state: { 'game-overview': false, 'matchup-info': true, 'player-overview': true, settings: true },
  });
  await games.keyUp(TAB);
  await overlay.hears(Event.OVERLAY_TOGGLE_CHANGED, (isOn) => !isOn);
  expect(Object.values(await overlay.call('getWidgetToggleState'))).not.toContain(true);
  expect(await games.click({ x: 960, y: 540 })).toMatchObject({ reachedGame: true });

  const turn = (isOn: boolean) =>
    main.evaluate(`__DESKTOP__BRIDGE__.eventBus.dispatchEvent('LOL_OVERLAY_ENABLED', ${isOn})`);
  await turn(false);
  await untilOverlayGone(story);
  await turn(true);
  const again = await OverlayListener.join(story);
  await again.hears(WidgetDataEvent.inGameMatchData);
  expect(await again.call('isWidgetEnabled', WidgetName.GOLD_TO_NEXT_ITEM)).toBe(false);
});

it("started in the middle of a match and without a provider, the overlay outlasts the game's API and the client", async () => {
  const story = await beginStory();
  const { lol } = story.standIns;
  lol.provider.isSilent = true;
  lol.match.quirks = MASQUERADE;
  await lol.match.open('lane', 'ranked');
  await story.start();
  const overlay = await OverlayListener.join(story);
  expect(await overlay.call('getGameClientResolution')).toMatchObject({ width: 1920, height: 1080 });
  const { playersInfo } = await overlay.hears(
    WidgetDataEvent.inGameMatchData,
    ({ teamsNetWorth }) => teamsNetWorth.BLUE && teamsNetWorth.RED,
  );
  expect(Object.values(playersInfo).map(({ championSlug, level }) => [championSlug, level > 1])).toEqual(
    lol.match.current.participants.map(({ account }) => [account.champion.slug, true]),
  );
  await overlay.hears(WidgetDataEvent.skillHighlighterData, ({ level }) => level === 11);
  const { trackersList } = await overlay.hears(
    WidgetDataEvent.performanceTrackerData,
    (data) => data.trackersList?.[0]?.goalValue,
  );
  expect(trackersList?.filter(({ value }) => !value)).toEqual([]);
  expect(await overlay.count(Event.NEW_GAME_EVENT_HAPPENED)).toBe(0);

  lol.liveApi.goAway();
  const asked = lol.liveApi.site.requests().length;
  await until('more tries than one poll makes', () => lol.liveApi.site.requests().length > asked + 7);
  await lol.match.advanceTo('20:00');
  lol.liveApi.comeBack();
  await overlay.hears(Event.LIVE_GAME_TIME_CHANGED, ({ gameTime }) => gameTime === 20 * 60);

  await lol.client.quit();
  await lol.match.advanceTo('25:00');
  await overlay.hears(Event.LIVE_GAME_TIME_CHANGED, ({ gameTime }) => gameTime === 25 * 60);
  expect(await overlay.page.state()).toMatchObject({ isVisible: true });
  await lol.match.advanceTo('end-of-game');
  await untilOverlayGone(story);
});

it('Arena and Mayhem bring advice on each offer of augments', async () => {
  const story = await beginStory();
  const { match } = story.standIns.lol;
  await story.start();
  const arena = await loadMatch(story, 'arena');
  await match.advanceTo('live');
  await arena.hears(Event.LIVE_GAME_TIME_CHANGED);
  await match.advanceTo('augment-offer');
  await arena.hears(Event.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES, ({ augment2 }) => augment2?.isPrismaticItem);
  await match.advanceTo('augment-picked');
  const prismatic = await arena.hears(Event.LOL_ARENA_FIRST_PICKED_PRISMATIC);
  await story.callService('windows-manager-service', 'close', LolWindowKey.CORV_WEB_LOL);
  await arena.call('selectAndShowArenaBuildByPrismatic', prismatic);
  const main = await story.window(LolWindowKey.CORV_WEB_LOL);
  await until('the build', async () => (await main.text('#lc-wanted-build')) === `Build with ${prismatic}`);
  await until('the end of the offer', () => arena.count(Event.LOL_ARENA_HIDE_AUGMENTS_PICK_RATES));
  await match.advanceTo('back-in-lobby');
  await untilOverlayGone(story);

  const mayhem = await loadMatch(story, 'mayhem');
  await match.advanceTo('live');
  await mayhem.hears(Event.LIVE_GAME_TIME_CHANGED);
  await match.advanceTo('augment-offer');
  const offer = await mayhem.hears(Event.LOL_MAYHEM_SHOW_AUGMENTS_TIERS);
  expect((await mayhem.call('getMayhemAugmentsTiers'))?.augment1?.name).toBe(offer.augment1!.name);
  await match.advanceTo('augment-picked');
  await until('the end of the offer', () => mayhem.count(Event.LOL_MAYHEM_HIDE_AUGMENTS_TIERS));
  expect(await mayhem.call('getMayhemAugmentsTiers')).toBeNull();
  expect(errorsOf(story)).toEqual([]);
});
