/*
 * Runs the show-builds controller on a test bed and watches three outcomes: the paths sent as
 * navigation events, the stored initial path and the calls that restore a window. The cases cover
 * the choice of the path, the pages that are left alone, a signed-out user, a setting switched on
 * late and a game that ends early. Repeated launch reports stand in for the ones that arrive
 * during a run.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { expect, it, vi } from 'vitest';
import { reportOf } from '../../game-controllers/game-run.fixture';
import { GAME_ID, ngfBed } from '../ngf.fixture';
import { NGFShowBuildsControllerImpl } from './ngf-show-builds-controller.impl';

const FAVORITES = '/deadlock/profile?favorite=FAVORITE';

/**
 * The storage comes from the same context as the controller, so the tests read exactly what the
 * controller wrote. Navigations are collected from the bus in the order of their dispatch.
 */
async function setUp() {
  const bed = await ngfBed();
  const context = bed.featureContext();
  const navigations: string[] = [];
  bed.own(bed.bus.addEventListener(CommonEventBusKeys.ON_NAVIGATE, (path) => navigations.push(path)));
  return {
    ...bed,
    navigations,
    storage: context.storage,
    controller: bed.own(new NGFShowBuildsControllerImpl(context)),
    restore: vi.spyOn(bed.windows, 'restoreUnasked'),
    // Advancing by zero moves no time but gives the flow that the report set off a chance to
    // finish.
    reportAgain() {
      bed.bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, reportOf(GAME_ID));
      return bed.clock.advance(0);
    },
  };
}

it.each([
  ['/tracked', '/viewed', '/tracked'],
  ['', '/viewed', '/viewed'],
  [null, null, FAVORITES],
])('with the builds %j and %j, opens %s once a run', async (tracked, viewed, path) => {
  const { controller, settings, windows, storage, navigations, restore, reportAgain } = await setUp();
  settings.set(NGFSettingsKey.TRACKING_BUILD, tracked, 'deadlock');
  settings.set(NGFSettingsKey.LAST_VIEWED_BUILD, viewed, 'deadlock');
  // The first report overlaps the start, the second comes after the flow is done. They test the
  // shared flow and the applied flag in turn, and together must still give a single navigation.
  await Promise.all([controller.onGameStarted(), reportAgain()]);
  await reportAgain();
  expect([navigations, storage.getInitialPath(), windows.getActiveGame()]).toEqual([
    [path],
    path,
    'deadlock',
  ]);
  expect(restore.mock.calls).toEqual([['MAIN_WINDOW']]);

  await controller.onGameStopped();
  expect(storage.getInitialPath()).toBeNull();
  // The flag was reset by the stop, so the same path is sent a second time without any new report.
  await controller.onGameStarted();
  expect(navigations).toEqual([path, path]);
});

// The first two rows are builds of this game, with a query or a language prefix, and keep their
// page. A list of builds and a build of another game do not count. The window is restored in all
// four.
it.each([
  ['/deadlock/builds/7?tab=items', []],
  ['/de_de/de/Deadlock/builds/7/comments', []],
  ['/deadlock/builds', [FAVORITES]],
  ['/diablo-4/builds/7', [FAVORITES]],
])('from %s, navigates to %j', async (shown, expected) => {
  const { controller, windows, navigations, restore } = await setUp();
  vi.spyOn(windows, 'getWindowPath').mockReturnValue(`https://app.example${shown}`);
  await controller.onGameStarted();
  expect([navigations, restore.mock.calls.length]).toEqual([expected, 1]);
});

it('shows a signed-out user the root window', async () => {
  const { controller, auth, windows, navigations, restore } = await setUp();
  auth.isAuthorized = async () => false;
  // Makes the game active first, so that the null expected below proves a change and not just the
  // starting state.
  windows.changeActiveWindowByGame('deadlock');
  await controller.onGameStarted();
  expect([navigations, windows.getActiveGame(), restore.mock.calls]).toEqual([[], null, [['CORV_WEB_ROOT']]]);
});

it('waits for its setting to be switched on', async () => {
  const { controller, settings, navigations, reportAgain } = await setUp();
  settings.set(NGFSettingsKey.RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED, false, 'deadlock');
  await controller.onGameStarted();
  expect(navigations).toEqual([]);
  settings.set(NGFSettingsKey.RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED, true, 'deadlock');
  await reportAgain();
  expect(navigations).toEqual([FAVORITES]);
});

it('opens nothing when the game has ended during the sign-in check', async () => {
  const { controller, storage, restore } = await setUp();
  // The stop is called while the start still waits for the sign-in check, so the flow finds its
  // run over when it resumes.
  await Promise.all([controller.onGameStarted(), controller.onGameStopped()]);
  expect([storage.getInitialPath(), restore.mock.calls]).toEqual([null, []]);
});
