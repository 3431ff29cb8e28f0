import { join } from 'node:path';
import { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { Registry } from '@corvantile/common/core/registry/registry';
import { WindowsBridgeServiceImpl } from '@corvantile/common/services/windows-bridge-service/windows-bridge-service.impl';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { service } from '@corvantile/framework/keys';
import { html } from '@corvantile/stand-ins/kit/site';
import { testEnv } from '@corvantile/testing/test-env';
import { bundleBridgeScript } from '@corvantile/tools/build/bundles';
import { Story } from '../../e2e/harness/story';
import { startBareHost } from './bare-host';

/** Three pages on the real bridge and nothing else of the app. `operations` become those of the desktop bridge. */
export async function openBridgedPages(operations: object) {
  const story = await Story.create();
  // The host reads this process's environment, so the story's values must be set before it starts.
  Object.assign(process.env, story.processEnv);
  await bundleBridgeScript('bench/probes/bare-channel-script.ts', story.root);
  const { runtime, clock } = await startBareHost(story.appFolder);
  const { messages, windows, app } = runtime;

  const registry = new Registry();
  for (const key of Object.values(BridgedServiceKey)) registry.addInstance(service(key), operations);
  new WindowsBridgeServiceImpl(registry, runtime, clock, testEnv()).init();
  const bus = new MainEventBus(messages);

  const [site] = story.standIns.sites.filter((candidate) => candidate !== story.standIns.webApp.site);
  const address = site!.route('/bench', () => html('<p>bench'));
  const options = {
    size: { width: 400, height: 300 },
    bridgeScript: join(story.root, 'preload.js'),
    bridgeScope: [address],
  };
  const opened = [1, 2, 3].map(() => windows.create(options));
  for (const window of opened) {
    window.show();
    await window.page.load(address);
  }

  const quit = () => {
    // Disposing of the story takes time, so the quit is held back and the process ends itself
    // afterwards.
    app.on('will-quit', (event) => {
      event.preventDefault();
      void story[Symbol.asyncDispose]().then(() => process.exit(0));
    });
    app.quit();
  };
  return { pages: opened.map(({ page }) => page), bus, messages, quit };
}
