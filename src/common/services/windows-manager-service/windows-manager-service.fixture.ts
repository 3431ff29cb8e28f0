/*
 * Builds the windows manager for tests on a scripted runtime, system, overlay and clock, so that
 * windows, displays and time move only as a test says. A test opens a window with open, which
 * restores the key and lets due work run, then reads what the scripted window recorded. What is
 * passed to own belongs to the test bed.
 */
import type { EventKey } from '@corvantile/framework/keys';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { describeDisplay } from '@corvantile/platform/runtime/display-list';
import type { Display } from '@corvantile/platform/runtime/displays.types';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import type { ScriptedWindow } from '@corvantile/platform/runtime/scripted/scripted-window';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { ManifestRegistry } from '../../core/manifests/manifest-registry';
import { startedSettings } from '../app-settings-service/app-settings-service.fixture';
import { DisplaysServiceImpl } from '../displays-service/displays-service.impl';
import { GameManagerServiceImpl } from '../game-manager-service/game-manager-service.impl';
import { StoreServiceImpl } from '../store-service/store-service.impl';
import { WindowsManagerServiceImpl } from './windows-manager-service.impl';

/** With a taskbar of 40 at its bottom. */
export function display(id: number, x: number, width: number, height: number): Display {
  const bounds = { x, y: 0, width, height };
  // A height of 1080 gives a work area of 1040, with the same origin and width.
  return describeDisplay({ id, bounds, workArea: { ...bounds, height: height - 40 } });
}

/** The windows manager with its real collaborators, on two full-HD displays side by side. */
export async function windowsBed() {
  const runtime = new ScriptedRuntime(tempFolder());
  // The second display begins at x 1920, where the first one ends.
  runtime.displays.replace([display(1, 0, 1920, 1080), display(2, 1920, 1920, 1080)]);
  const bed = testBed();
  const { bus, clock, own } = bed;
  const system = new ScriptedSystem();
  const settings = await startedSettings(bed, runtime);
  const store = own(new StoreServiceImpl(runtime, clock));
  const manifests = new ManifestRegistry([lolManifest, tftManifest]);
  const displays = new DisplaysServiceImpl(runtime);
  const games = own(new GameManagerServiceImpl(bus, new ScriptedOverlayPlatform(runtime), clock));
  games.start();
  // Each call makes a further manager on the same settings and store, which is how a test plays
  // the next start of the app.
  const startManager = () =>
    own(
      new WindowsManagerServiceImpl(
        bus,
        settings,
        testEnv(),
        displays,
        store,
        manifests,
        runtime,
        system,
        clock,
        games,
      ),
    );
  const manager = startManager();
  // Runs what is already due without moving the time on.
  const settle = () => clock.advance(0);

  /** Restores the key and lets its page load. */
  async function open(key: string, focus?: boolean): Promise<ScriptedWindow> {
    manager.restore(key, focus);
    await settle();
    // The cast hides a miss: when restoring fails, the error is only logged and the result is
    // undefined.
    return manager.getWindow(key) as ScriptedWindow;
  }

  // The returned array fills as events arrive, so call this before the action that is to be heard.
  function heard<Payload>(type: EventKey<[Payload]>): Payload[] {
    const payloads: Payload[] = [];
    own(bus.addEventListener(type, (payload) => payloads.push(payload)));
    return payloads;
  }

  return { ...bed, runtime, system, settings, store, manifests, manager, startManager, open, heard, settle };
}
