/*
 * Plays two games at once on scripted overlays, and checks which pages lie over the game in front
 * and which game's hotkeys react. `playerOf` writes the manifests to the cache file and runs a
 * controller on them, with no download address set. The tests then launch, switch and exit games,
 * and look at the screen through `seen` between the steps.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { GAME, KEY, ON_FIRST_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { expect, it } from 'vitest';
import { manifestOf, ngfBed } from '../../ngf/ngf.fixture';
import { GameControllerImpl } from './game-controller.impl';

const [DEADLOCK, DIABLO] = [24482, 22700];
/**
 * The widths differ so that an overlay's width tells which game it covers.
 */
const WIDTHS = new Map([
  [DEADLOCK, 1280],
  [DIABLO, 800],
]);

function withOverlay(game: string, gameIds: number[], windowKey = `${game}-overlay`): GameManifest {
  const windows = { main: { URL: `/${game}` }, [windowKey]: { URL: `/${game}/overlay/doc` } };
  const features = { IN_GAME_OVERLAY: { enable: true, windowKey } };
  return manifestOf({ game, gameIds, mainWindow: 'main', windows, features });
}

/** A player of these manifests' games, on the real modules from the manifest file to the overlays. */
async function playerOf(...manifests: GameManifest[]) {
  const bed = await ngfBed();
  const { script, scripted } = bed.overlay.makeReady();
  const file = join(bed.runtime.app.paths.userData, 'manifest.json');
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify(manifests));
  const controller = bed.own(new GameControllerImpl(bed.registry));
  await controller.run([]);

  // Needs a class id from `WIDTHS`; any other would leave the width undefined.
  const windowOf = (classId: number) => ({ bounds: { ...ON_FIRST_DISPLAY, width: WIDTHS.get(classId)! } });
  return {
    ...bed,
    script,
    controller,
    launch: (classId: number, focused = true) =>
      script.launchGame({ ...GAME, classId, window: { ...windowOf(classId), focused } }),
    switchTo: (classId: number) => script.setGameWindow(classId, windowOf(classId)),
    /** The pages over the game in front, each with its width. */
    async seen() {
      // Lets the modules react to the last step without time passing. Some tests call `seen` for
      // this alone and ignore its answer.
      await bed.clock.advance(0);
      const onScreen = scripted.overlay.getAllWindows().filter((overlay) => overlay.isOnScreen);
      return onScreen.map(
        (overlay) => `${new URL(overlay.window.page.getUrl()).pathname} ${overlay.getBounds().width}`,
      );
    },
  };
}

it('one manifest of two games covers the one in front, until both have ended', async () => {
  const { launch, switchTo, seen, script } = await playerOf(withOverlay('both', [DEADLOCK, DIABLO]));
  const [overDeadlock, overDiablo] = [['/both/overlay/doc 1280'], ['/both/overlay/doc 800']];
  launch(DEADLOCK);
  // Launched without the focus, so Deadlock stays in front and the overlay keeps its width of
  // 1280.
  launch(DIABLO, false);
  expect(await seen()).toEqual(overDeadlock);
  switchTo(DIABLO);
  expect(await seen()).toEqual(overDiablo);
  // The game behind ends; the overlay must stay with the one in front.
  script.exitGame(DEADLOCK);
  expect(await seen()).toEqual(overDiablo);

  launch(DEADLOCK);
  expect(await seen()).toEqual(overDeadlock);
  script.exitGame(DEADLOCK);
  switchTo(DIABLO);
  expect(await seen()).toEqual(overDiablo);
  script.exitGame(DIABLO);
  await seen();
  // Both games have ended, so the window must be gone and not merely off the screen.
  expect(script.inspect().windows).toEqual([]);
});

it('two manifests with the same window keys have an overlay and a main window each', async () => {
  const { launch, switchTo, seen, script, windows, controller } = await playerOf(
    withOverlay('deadlock', [DEADLOCK], 'overlay'),
    withOverlay('diablo-4', [DIABLO], 'overlay'),
  );
  launch(DEADLOCK);
  expect(await seen()).toEqual(['/deadlock/overlay/doc 1280']);
  launch(DIABLO);
  expect(await seen()).toEqual(['/diablo-4/overlay/doc 800']);
  script.exitGame(DIABLO);
  switchTo(DEADLOCK);
  expect(await seen()).toEqual(['/deadlock/overlay/doc 1280']);

  // Both manifests call their main window 'main', so the key is taken from the manifest that the
  // controller runs.
  windows.restore(controller.getNgfManifest('diablo-4')!.mainWindow);
  await seen();
  expect(windows.getWindowPath('CORV_WEB_ROOT')).toMatch(/\/diablo-4$/);
});

it("a manifest that names another game's window has no overlay", async () => {
  const thief = withOverlay('diablo-4', [DIABLO]);
  // The manifest still has its own 'diablo-4-overlay' window, but its overlay feature now points
  // at a key that is not among its windows.
  thief.features!.IN_GAME_OVERLAY!.windowKey = 'deadlock-overlay';
  const { launch, switchTo, seen, script } = await playerOf(withOverlay('deadlock', [DEADLOCK]), thief);
  launch(DEADLOCK);
  launch(DIABLO);
  expect(await seen()).toEqual([]);
  script.exitGame(DIABLO);
  switchTo(DEADLOCK);
  expect(await seen()).toEqual(['/deadlock/overlay/doc 1280']);
});

it('each game has its own hotkeys, also after the other has crashed and come back', async () => {
  const { launch, switchTo, seen, script, bus, own } = await playerOf(
    withOverlay('deadlock', [DEADLOCK]),
    withOverlay('diablo-4', [DIABLO]),
  );
  const pressed: string[] = [];
  const { HOTKEY_CHANGED_STATE_ELECTRON, NGF_OL_HOTKEY_DEFAULTS_LOADED } = CommonEventBusKeys;
  own(
    bus.addEventListener(HOTKEY_CHANGED_STATE_ELECTRON, ({ menu }, game) => {
      if (menu === 'pressed') pressed.push(game);
    }),
  );
  const startPage = async (game: string, keyCode: number) => {
    // Gives the overlay time to come up before the event below takes the place of its page's
    // report of default hotkeys.
    await seen();
    const hotkeys = { menu: { title: '', keyCode } };
    bus.dispatchEvent(NGF_OL_HOTKEY_DEFAULTS_LOADED, { game, activationHotkeyName: 'menu', hotkeys });
  };
  // Presses the keys of both games, so a hotkey of the game behind would show up as well.
  // `splice(0)` empties the list, and the next call starts from nothing.
  const pressAll = () => {
    for (const key of [KEY.G, KEY.H]) {
      script.keyDown(key);
      script.keyUp(key);
    }
    return pressed.splice(0);
  };
  launch(DEADLOCK);
  await startPage('deadlock', KEY.G);
  launch(DIABLO);
  await startPage('diablo-4', KEY.H);
  expect(pressAll()).toEqual(['diablo-4']);

  script.exitGame(DIABLO);
  switchTo(DEADLOCK);
  await seen();
  expect(pressAll()).toEqual(['deadlock']);
  // Deadlock is still running behind, so its key must fall silent again.
  launch(DIABLO);
  await startPage('diablo-4', KEY.H);
  expect(pressAll()).toEqual(['diablo-4']);
});
