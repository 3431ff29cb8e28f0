import { join } from 'node:path';
import { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { Registry } from '@corvantile/common/core/registry/registry';
import { WindowsBridgeServiceImpl } from '@corvantile/common/services/windows-bridge-service/windows-bridge-service.impl';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { event, service } from '@corvantile/framework/keys';
import { html } from '@corvantile/stand-ins/kit/site';
import { testEnv } from '@corvantile/testing/test-env';
import { bundleBridgeScript } from '@corvantile/tools/build/bundles';
import { Story } from '../e2e/harness/story';
import { medians, printRatio } from './figures';
import { startBareHost } from './probes/bare-host';

const TIMES = 500;
const LIVE_DATA = event<[unknown]>('LIVE_DATA');
const PAYLOAD = {
  players: Array.from({ length: 10 }, (_, id) => ({
    id,
    name: `Player ${id}`,
    items: [1001, 3020, 6655],
    gold: 1234.5,
  })),
};

const story = await Story.create();
Object.assign(process.env, story.processEnv);
await bundleBridgeScript('bench/probes/bare-channel-script.ts', story.root);
const { runtime, clock } = await startBareHost(story.appFolder);
const { messages, windows, app } = runtime;

const registry = new Registry();
for (const key of Object.values(BridgedServiceKey))
  registry.addInstance(service(key), { echo: (value: unknown) => value });
new WindowsBridgeServiceImpl(registry, runtime, clock, testEnv()).init();
const bus = new MainEventBus(messages);
messages.handle('echo', (_page, value) => value);

const [site] = story.standIns.sites.filter((candidate) => candidate !== story.standIns.webApp.site);
const address = site!.route('/bench', () => html('<p>bench'));
const pages = [1, 2, 3].map(
  () =>
    windows.create({
      size: { width: 400, height: 300 },
      bridgeScript: join(story.root, 'preload.js'),
      bridgeScope: [address],
    }).page,
);
for (const page of pages) {
  windows.fromPageId(page.id)?.show();
  await page.load(address);
  await page.evaluate(`{
    let heard = 0;
    const hear = () => ++heard % ${TIMES} === 0 && allHeard.resolve();
    __DESKTOP__BRIDGE__.eventBus.addEventListener('${LIVE_DATA}', hear);
    bare.listen(hear);
  }`);
}

const perCall = (caller: string) => () =>
  pages[0]!.evaluate<number>(`(async () => {
    const payload = ${JSON.stringify(PAYLOAD)};
    const startedAt = performance.now();
    for (let call = 0; call < ${TIMES}; call++) await ${caller}.echo(payload);
    return (performance.now() - startedAt) * 1000 / ${TIMES};
  })()`);

const perEvent = (send: () => void) => async () => {
  await Promise.all(
    pages.map((page) => page.evaluate('void (globalThis.allHeard = Promise.withResolvers())')),
  );
  const startedAt = performance.now();
  for (let sent = 0; sent < TIMES; sent++) send();
  await Promise.all(pages.map((page) => page.evaluate('allHeard.promise')));
  return ((performance.now() - startedAt) * 1000) / TIMES;
};

const figures = await medians(7, {
  call: perCall('__DESKTOP__BRIDGE__'),
  message: perCall('bare'),
  event: perEvent(() => bus.dispatchEvent(LIVE_DATA, PAYLOAD)),
  byHand: perEvent(() => messages.send(pages, 'by-hand', PAYLOAD)),
});
printRatio('a bridge call', 'µs', figures.call, {
  name: 'a bare message there and back',
  value: figures.message,
  aim: 1.5,
});
printRatio('an event to three windows', 'µs', figures.event, {
  name: 'sent by hand',
  value: figures.byHand,
  aim: 1.5,
});

app.on('will-quit', (quit) => {
  quit.preventDefault();
  void story[Symbol.asyncDispose]().then(() => process.exit(0));
});
app.quit();
