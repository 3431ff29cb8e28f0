import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { TftWindowKey } from '@corvantile/game-tft/manifest';
import { publishFlow } from '@corvantile/stand-ins/lol/match/flow-track';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { bridgeMembersWithSecrets } from './harness/game-bridges';
import { untilClientFollowed } from './harness/lol';
import type { PageDriver } from './harness/page-driver';
import { signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

const { CORV_LC_TFT: COMPANION } = TftWindowKey;
const TFT_BRIDGE = `__DESKTOP__BRIDGE__.getGameBridge('tft')`;

/**
 * Returns a poll that still lacks its matcher, so a caller has to add one and await the result.
 */
const shows = (page: PageDriver, fact: string) => expect.poll(() => page.text(`#tft-${fact}`));
/**
 * Joins the keys into one string, so that a single pattern can rule out a whole family of windows.
 */
const windowKeys = async (story: Story) => (await story.windows()).map(({ key }) => key).join();
const liveData = <Result>(story: Story, getter: string) =>
  story.callService<Result>('tft-live-game-data-service', getter);
/**
 * Gives undefined as long as there are no competitors, which lets a poll go on instead of failing.
 */
const competitorCount = async (story: Story) =>
  (await story.callService<{ competitors?: unknown[] }>('tft-pre-game-data-service', 'getPreGameData'))
    .competitors?.length;
/**
 * Reads from the log which windows were to be shown, and so also catches one that was gone again
 * before anyone looked.
 */
const windowCalls = (story: Story) =>
  story.log('common').match(/› (restore|bringToFront for) CORV_(WEB|LC).*/g) ?? [];

test('two matches on two displays: the pages follow the session, and the companion comes and goes', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { tft, analytics, flagProxy } = story.standIns;
  flagProxy.flags.set(FeatureKey.TftGameWindowOCR, {});
  await story.start();
  await signIn(story);
  const main = await story.window();
  await main.ready();
  await shows(main, 'status').toBe('GAME_CLIENT_IS_NOT_RUNNING');

  await main.click('#tft-open-scene');
  await until('the menu', () => tft.match.scene === 'menu');
  // Capturing has to be under way before the setting is turned off, or the stop awaited below
  // would have nothing to stop.
  await expect.poll(() => story.log('TFT')).toContain('OCR capture started');
  await story.callService(
    'app-settings-service',
    'set',
    NGFSettingsKey.GAME_WINDOW_OCR_ENABLED,
    false,
    'tft',
  );
  await expect.poll(() => story.log('TFT')).toContain('OCR stopped');

  // The second round shows that the companion comes back after it has gone, and that nothing of
  // the first match stays behind.
  for (const round of [1, 2]) {
    await tft.match.open('search');
    const companion = await story.window(COMPANION);
    await companion.ready();
    await expect.poll(async () => (await companion.state())?.bounds.x).toBeGreaterThanOrEqual(1600);
    await shows(companion, 'phase').toBe('Matchmaking · INITIAL');
    await shows(companion, 'player').toBe('Night Owl#EUW (EUW)');
    await shows(companion, 'wait').toMatch(/\d+ s/);

    await tft.match.advanceTo('loading');
    await shows(companion, 'phase').toBe('InProgress · LOADING_SCREEN');
    await shows(companion, 'refresh').toBe('PREGAME');
    await until('the set', () =>
      companion.evaluate(
        `${TFT_BRIDGE}.staticDataService.getStaticData().then((data) => data.connectedChampions?.length)`,
      ),
    );
    await tft.match.advanceTo('shop');
    await shows(companion, 'round').toBe('3-2');
    // Seven names with a comma and one without make exactly eight owned champions.
    await shows(companion, 'owned').toMatch(/^(\w+, ){7}\w+$/);
    await expect.poll(() => competitorCount(story)).toBe(8);
    expect(await liveData(story, 'getAugmentsSelectionRoundNumber')).toBe(2);
    expect(await liveData(story, 'getPickedAugments')).toHaveLength(2);
    expect(await companion.evaluate(`${TFT_BRIDGE}.liveDataService.getShopChampions()`)).toContainEqual({
      slug: 'fenwick',
      slotNumber: 1,
      ownedHighestLvl: 2,
    });
    await tft.match.advanceTo('items');
    expect(await liveData(story, 'getItemShopItems')).toHaveLength(5);
    expect(await liveData(story, 'getIsShopVisible')).toBe(false);
    // What the bridge offers does not depend on the match, so one round is enough for these
    // checks.
    if (round === 1) {
      expect(await bridgeMembersWithSecrets(story)).toEqual([]);
      // Only the names of the members leave the page, since the members themselves may be
      // functions, which cannot be copied.
      const windowMembers = await companion.evaluate<string[]>(
        `${TFT_BRIDGE}.windowsManagerService.getWindow('${COMPANION}').then(Object.keys)`,
      );
      // Proves that the list really describes a window. Without it, the missing page could simply
      // mean an empty list.
      expect(windowMembers).toContain('isVisible');
      expect(windowMembers).not.toContain('page');
      await companion.evaluate(`document.querySelector('#tft-status').scrollIntoView({ block: 'center' })`);
      await companion.screenshot('tft-companion');
    }

    await tft.match.advanceTo('end-of-game');
    await shows(main, 'refresh').toBe('POSTGAME');
    await expect.poll(() => windowKeys(story)).not.toContain(COMPANION);
  }
  expect((await main.state())?.url).toContain('/tft');
  // One event for each match, in order: a repeated event would make the list longer and fail here.
  await expect
    .poll(() => analytics.events('TFT match started').map(({ properties }) => properties['Match ID']))
    .toEqual([7_500_000_001, 7_500_000_002]);
  await tft.match.quit();
  await shows(main, 'status').toBe('GAME_CLIENT_IS_NOT_RUNNING');
  expect(story.log('TFT')).not.toContain('[ERROR]');
  expect(story.log('LOL')).not.toContain('onGameLaunch');
});

test("an app that starts in mid-match opens no window over it, and neither game wakes the other's help", async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { tft, lol, games } = story.standIns;
  await story.start();
  await signIn(story);
  // This run only stores the sign-in, so that the next start finds a player signed in and a match
  // already going on.
  await story.quit();
  await tft.match.open('guide');
  await story.start();
  await (await story.window()).ready();

  // The match was opened while the app was not running, so these eight can only come from catching
  // up with its present state.
  await expect.poll(() => liveData(story, 'getOwnedChampionSlugs')).toHaveLength(8);
  await expect.poll(() => competitorCount(story)).toBe(8);
  await lol.client.start();
  await untilClientFollowed(story);
  await tft.match.advanceTo('anomaly');
  // Later news of the same match shows that the app is following it, which gives the missing
  // windows below their meaning.
  await expect.poll(() => liveData(story, 'getCurrentRound')).toBe('4-6');
  await expect.poll(() => story.log('TFT')).toContain('"gold":54');
  const calls = windowCalls(story);
  // With no calls at all, the next check would pass without having seen anything.
  expect(calls.length).toBeGreaterThan(0);
  expect(calls.join()).not.toMatch(/TFT|LOL/);
  expect(await windowKeys(story)).not.toMatch(/CORV_LC|overlay-main/);
  await tft.match.quit();

  // The League client can host a TFT queue too, in LoL's own program.
  const queue = { id: 1100, type: 'RANKED_TFT', gameMode: 'TFT', mapId: 22, name: 'Ranked', isRanked: true };
  // The phases come in the order of a real queue, ending with the match itself.
  for (const phase of ['Lobby', 'Matchmaking', 'ReadyCheck', 'ChampSelect', 'InProgress'] as const)
    publishFlow(lol.client, phase, { queue, gameId: 7 });
  const window = { bounds: { x: 0, y: 0, width: 1920, height: 1080 } };
  await games.launchGame({ classId: OwGameId.LCU, name: 'League of Legends', window });
  const stateOf = (service: string) => story.callService<LcuState>(service, 'getState');
  await expect.poll(() => stateOf('lcu-state-service-impl')).toMatchObject({ flowPhase: 'InProgress' });
  // Gives a window that should not come the time to come, since its absence cannot be polled for.
  await story.hurry(5000);
  expect(await windowKeys(story)).not.toMatch(/CORV_LC|overlay/i);
  await games.exitGame(OwGameId.LCU);
  // It has crashed, so no closing phase comes.
  publishFlow(lol.client, 'None');

  await lol.match.open('locked-in');
  // The counterpart to the checks above: for a LoL match the companion does open, and later the
  // overlay, so their absence was no matter of windows that never work.
  await expect.poll(() => windowKeys(story)).toContain('CORV_LC_LOL');
  await lol.match.advanceTo('loading');
  await expect.poll(() => windowKeys(story)).toMatch(/overlay-main/);
  expect(await windowKeys(story)).not.toMatch(/(LC|OVERLAY)_TFT/);
  // After all that the League client went through, the state kept for TFT's own client has taken
  // over no phase from it.
  expect((await stateOf('tft-client-state-service')).flowPhase).toBeNull();
});
