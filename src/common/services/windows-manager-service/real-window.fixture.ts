/*
 * Assembles the window manager over a real shared browser and returns it with helpers that act on
 * its page as a user or the browser would. The app folder's bundles are built first, then the
 * services are wired around one host, one clock and one list of running games. The bridge and the
 * crash watcher come last, since they take the registry and the manager. The manager, its store,
 * the bridge and the crash watcher go on one stack, which the caller's end hook disposes. The
 * helpers look the page up at the time of the call, so they go on working after a window was
 * closed or replaced.
 */
import { join } from 'node:path';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import { service } from '@corvantile/framework/keys';
import { createLogger } from '@corvantile/framework/log-levels';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { SystemClock } from '@corvantile/platform/clock/system-clock';
import { shareHost, type WhenFinished } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { bundleBridgeScript, bundleLocalPage } from '@corvantile/tools/build/bundles';
import { fromRoot } from '@corvantile/tools/project';
import type { Protocol } from 'devtools-protocol';
import { onTestFinished } from 'vitest';
import { watchPageCrashes } from '../../../start/page-crashes';
import { ManifestRegistry } from '../../core/manifests/manifest-registry';
import { Registry } from '../../core/registry/registry';
import { CommonServiceKey, CoreKey } from '../../service-keys';
import { startedSettings } from '../app-settings-service/app-settings-service.fixture';
import { DisplaysServiceImpl } from '../displays-service/displays-service.impl';
import { StoreServiceImpl } from '../store-service/store-service.impl';
import { WindowsBridgeServiceImpl } from '../windows-bridge-service/windows-bridge-service.impl';
import type { Games } from './unasked-windows';
import { WindowsManagerServiceImpl } from './windows-manager-service.impl';

/** What an app folder needs for the web app's windows. */
let built: Promise<unknown> | undefined;
/**
 * The promise is kept, not its result, so overlapping calls join one build. Later calls get that
 * same promise, and their folder is not looked at.
 */
const build = (appFolder: string) =>
  (built ??= Promise.all([
    bundleBridgeScript('pages/bridge-script/bridge-script.ts', join(appFolder, 'common/windows')),
    bundleLocalPage(fromRoot('pages/offline'), join(appFolder, 'common/windows/offline')),
  ]));

/** The main window as players have it: in the real browser, with all that looks after its page. */
export async function realWindow(whenFinished: WhenFinished = onTestFinished) {
  const host = await shareHost(whenFinished);
  await build(host.app.appFolder);
  const bed = testBed();
  const { bus } = bed;
  // Handed to the end hook while still empty, so a set-up that fails halfway still has its
  // finished parts disposed. Disposal runs backwards: crash watcher, bridge, manager, store.
  const parts = new AsyncDisposableStack();
  whenFinished(() => parts.disposeAsync());
  const clock = new SystemClock();
  const env = testEnv({ APP_ORIGIN: host.site.origin });
  const manifests = new ManifestRegistry([lolManifest, tftManifest]);
  // The manager reads this very array, so a test changes it in place, as in running[0] = game or
  // running.length = 0. As getGameWindowInfo below reports nothing, isPlayerAtGame holds for as
  // long as a played game is in it.
  const running: ReturnType<Games['getRunningGames']> = [];
  const manager = parts.use(
    new WindowsManagerServiceImpl(
      bus,
      await startedSettings(bed, host),
      env,
      new DisplaysServiceImpl(host),
      parts.use(new StoreServiceImpl(host, clock)),
      manifests,
      host,
      new ScriptedSystem(),
      clock,
      { getRunningGames: () => running, getGameWindowInfo: () => undefined },
    ),
  );
  const registry = new Registry();
  // The real manager goes in before the loop, which puts an empty object only under bridged keys
  // that are still free.
  registry.addInstance(CommonServiceKey.WindowsManagerService, manager);
  for (const key of Object.values(BridgedServiceKey))
    if (!registry.has(key)) registry.addInstance(service<object>(key), {});
  registry.addInstance(CoreKey.Manifests, manifests);
  parts.use(new WindowsBridgeServiceImpl(registry, host, clock, env)).init();
  const log = createLogger(() => () => {});
  parts.use(watchPageCrashes(host.windows, clock, log, (window) => manager.giveWayToGame(window)));

  /** A click on the tray's icon. */
  const open = () => manager.restore(manager.getActiveWindow());
  // Undefined while no main window is open; the other helpers rely on that.
  const page = () => manager.getWindow(WindowKey.CORV_WEB_ROOT)?.page;
  /** The title of the document that the window shows, as far as that is whole and answers within a second. */
  const shown = async (shownPage = page()) => {
    // A page that hangs gives 'no answer' after a second, and a failed evaluation gives its error
    // as text. A caller that polls can thus compare strings and need not handle rejections.
    const late = new Promise<string>((resolve) => setTimeout(resolve, 1000, 'no answer'));
    const title = shownPage?.evaluate<string>(`document.readyState === 'loading' ? '' : document.title`);
    // This tests the promise, not the title: a page with an empty title still gives '', and only a
    // missing page gives 'no window'.
    return title ? Promise.race([title.catch(String), late]) : 'no window';
  };
  /** As the browser does it for its user, also while the page answers nothing. Too late, it does nothing. */
  const asUser = async (method: string, params?: object) => {
    // Without a window isAttached() yields undefined, not false, so both attach and send are
    // skipped.
    const devTools = page()?.debugger;
    if (devTools?.isAttached() === false) await devTools.attach();
    await devTools?.send(method, params).catch(() => {});
  };
  const click = async () => {
    // The press alone sets off the handlers in THIEF. The point lies inside any frame that covers
    // the page.
    const at = { x: 50, y: 50, button: 'left', clickCount: 1 };
    for (const type of ['mousePressed', 'mouseReleased'])
      await asUser('Input.dispatchMouseEvent', { type, ...at });
  };
  const goBack = async () => {
    const devTools = page()!.debugger;
    if (!devTools.isAttached()) await devTools.attach();
    const { currentIndex, entries } =
      await devTools.send<Protocol.Page.GetNavigationHistoryResponse>('Page.getNavigationHistory');
    // On the first entry currentIndex is 0, entries[-1] is undefined and nothing happens. The
    // check is against undefined because an id of 0 would be falsy too.
    const entryId = entries[currentIndex - 1]?.id;
    if (entryId !== undefined) await devTools.send('Page.navigateToHistoryEntry', { entryId });
  };
  return {
    ...host,
    bus,
    clock,
    manager,
    running,
    open,
    page,
    shown,
    asUser,
    click,
    goBack,
  };
}

/** An advertisement that puts its own page into the window at a click, and then resists every way back. */
export const THIEF = `<script>
  const resist = 'onmousedown = () => setInterval(() => (location = "https://other.example/"), 1)';
  const page = '<title>your password, please</title><script>' + resist + '</' + 'script>';
  onmousedown = () => (top.location = URL.createObjectURL(new Blob([page], { type: 'text/html' })));
</script>`;
