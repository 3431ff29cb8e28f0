import { TftInGameOverlayHotkeys } from '@corvantile/game-tft/overlay/hotkeys';
import { TftOverlayWidgetNameElectron as WindowKey } from '@corvantile/game-tft/overlay/widgets';
import { CURRENT_SET } from '@corvantile/stand-ins/tft/data-set/patches';
import { expect, test } from 'vitest';
import { beginTalkativeStory } from './harness/begin-story';
import { shownOverlay } from './harness/bridge-listener';
import { OverlayPlayer, shootScene } from './harness/overlay-player';
import { placesWithSecrets } from './harness/secrets';
import { signIn } from './harness/sign-in';
import { inComps, TftCompsList } from './harness/tft-comps-list';
import { untilSetLoaded, untilTftOverlaysGone, untilTftPhase } from './harness/tft-match';
import { inWidget } from './harness/tft-overlay';
import { until } from './harness/until';

test('on a real PC, where no provider tells of the match, log and launcher bring the overlay and its guides', async () => {
  const story = await beginTalkativeStory();
  const { tft, lol, games } = story.standIns;
  const { match, launcher, program } = tft;
  program.isOnRealPc = true;
  await launcher.start(lol.client.root);
  await story.start();
  await signIn(story);
  // The app's windows narrowed down to this game's overlays, so that the main window doesn't
  // count.
  const overlays = async () =>
    (await story.windows())
      .map(({ key }) => key)
      .filter((key) => Object.values<unknown>(WindowKey).includes(key));

  for (const hasLauncher of [true, false]) {
    if (!hasLauncher) {
      await match.quit();
      await launcher.quit();
    }
    await match.begin();
    await untilTftPhase(story, 'Lobby');
    await match.advanceTo('search');
    await untilTftPhase(story, 'Matchmaking');
    const player = () => story.callService<object | null>('tft-client-state-service', 'getCurrentSummoner');
    // Without the launcher nobody tells who the player is: the service answers null, which
    // `Boolean` turns into the expected false.
    await expect.poll(async () => Boolean(await player())).toBe(hasLauncher);
    expect(await overlays()).toEqual([]);

    await match.advanceTo('loading');
    const page = await shownOverlay(story, WindowKey.MAIN_WINDOW);
    const main = new OverlayPlayer(story, WindowKey.MAIN_WINDOW, page);
    await untilSetLoaded({ main: page });
    await match.advanceTo('shop');
    // Exact lists, here and for the hotkeys: a second overlay window or a further hotkey would
    // fail the test as well.
    expect(await overlays()).toEqual([WindowKey.MAIN_WINDOW]);
    await expect
      .poll(async () => (await games.inspect()).hotkeys)
      .toEqual([TftInGameOverlayHotkeys.OVERLAY_TOGGLE]);

    // Source text, not an object: it is put in front of the calls that the page itself evaluates.
    const bridge = `__DESKTOP__BRIDGE__.getGameBridge('tft')`;
    expect(await page.evaluate(`${bridge}.dataService.getGameSet()`)).toBe(CURRENT_SET);
    await page.evaluate(`${bridge}.settingsService.setSelectedTeamCompositionSlug('moonblade-vanguard')`);
    await main.untilShown(inComps('[data-champion=ysolde]'));
    await main.click(inComps('[aria-label=Information]'));
    await main.untilShown(inComps('section[aria-label=formation]'));
    await keepsItsTabsInPlace(new TftCompsList(main));
    await main.click(inWidget('MAIN_MENU', '[aria-label="Recommended Items"]'));
    await main.untilShown(inWidget('RECOMMENDED_ITEMS'));
    // The menu has just taken a click, so a missing box means that this button is absent, not that
    // the menu is hidden.
    expect(await main.boxOf(inWidget('MAIN_MENU', '[aria-label="Live companion"]'))).toBeNull();
    await shootScene(story, `tft-real-${hasLauncher ? 'with' : 'without'}-launcher`, [main]);

    await match.advanceTo('end-of-game');
    await untilTftOverlaysGone(story);
    await match.advanceTo('back-in-menu');
    // `untilTftPhase` is followed by `true` because `until` needs a truthy answer to stop waiting.
    await until('the lobby', () => untilTftPhase(story, 'Lobby').then(() => true));
  }
  expect(placesWithSecrets(story)).toEqual([]);
});

/** Only some of the tabs have a button above them here. */
async function keepsItsTabsInPlace(list: TftCompsList): Promise<void> {
  const tabs = inComps('[role=tablist]');
  await list.open();
  const before = await list.player.boxOf(tabs);
  await list.press('My Comps');
  // The comp shows that the other tab's content has arrived; measured earlier, the tabs might not
  // have had the chance to move.
  await list.player.untilShown(inComps('[data-comp=dragon-test]'));
  expect(await list.player.boxOf(tabs)).toEqual(before);
  await list.close();
}
