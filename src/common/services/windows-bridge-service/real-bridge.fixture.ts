/*
 * Sets up the main process's side of the bridge on a shared browser host and returns ways to open
 * pages against it. The bridge script is bundled into a temporary folder before anything is
 * returned, so a page cannot be opened without it.
 */
import { join } from 'node:path';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { service } from '@corvantile/framework/keys';
import { shareHost } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { bundleBridgeScript } from '@corvantile/tools/build/bundles';
import { MainEventBus } from '../../core/event-bus/main-event-bus';
import { Registry } from '../../core/registry/registry';
import { WindowsBridgeServiceImpl } from './windows-bridge-service.impl';

/** A real browser's pages on the real bridge script. `operations` become those of each of its services. */
export async function startRealBridge(operations: object = {}) {
  const folder = tempFolder();
  const [host] = await Promise.all([
    shareHost(),
    bundleBridgeScript('pages/bridge-script/bridge-script.ts', folder),
  ]);
  const { clock, own } = testBed();
  const bus = own(new MainEventBus(host.messages));
  const registry = new Registry();
  for (const key of Object.values(BridgedServiceKey)) registry.addInstance(service(key), operations);
  // The message handlers have to be in place before a page loads, since the bridge script asks for
  // its services over them.
  own(new WindowsBridgeServiceImpl(registry, host, clock, testEnv())).init();
  const bridgeScript = join(folder, 'preload.js');
  const open = (address?: string) => host.open(address, { bridgeScript });
  // An offscreen window is made without an address, so the page is loaded here and the result
  // given the same shape as that of a plain open.
  const openOverlay = async () => {
    const window = host.createOffscreen({ bridgeScript });
    await window.page.load(`${host.site.origin}/page`);
    return { window, page: window.page };
  };
  return { folder, bus, open, openOverlay };
}
