/*
 * Runs the page's bridge script and the main process's service against each other over a scripted
 * runtime, with no browser and a clock that the tests move. Most tests open a page, act through
 * its globals and look at what reached the other side. Messages between the two take a turn of the
 * event loop, so tests that send one without awaiting an answer call settle before they look. The
 * groups cover calls in both directions, events, logs, stuck pages and the app scheme.
 */
import { setImmediate as settle } from 'node:timers/promises';
import { gameBridge, openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { BridgedServiceKey, type PageGlobals } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { UserNotification } from '@corvantile/corv-shared/desktop/events/user-delivery-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import { event, service, setting } from '@corvantile/framework/keys';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import type { ScriptedWindow } from '@corvantile/platform/runtime/scripted/scripted-window';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { describe, expect, expectTypeOf, test, vi } from 'vitest';
import { bootstrapWindow } from '../../../../pages/bridge-script/bootstrap-window';
import { MainEventBus } from '../../core/event-bus/main-event-bus';
import { getLogger } from '../../core/logger/logger';
import { ManifestRegistry } from '../../core/manifests/manifest-registry';
import { Registry } from '../../core/registry/registry';
import { CommonServiceKey, CoreKey } from '../../service-keys';
import { WindowsBridgeServiceImpl } from './windows-bridge-service.impl';

vi.spyOn(console, 'log').mockImplementation(() => {});

/** Both ends of the bridge, joined by the scripted runtime. */
function setUp() {
  const { clock, own } = testBed();
  const runtime = new ScriptedRuntime();
  const registry = new Registry();
  const bus = own(new MainEventBus(runtime.messages));
  const manager = { restoreUnasked: vi.fn(), minimize: vi.fn() };
  // These stubs echo their arguments, so an answer shows what the bridge script filled in. The
  // bridged services without a stub get an empty object below.
  const services: Record<string, object> = {
    [BridgedServiceKey.WindowsManagerService]: manager,
    [BridgedServiceKey.DesktopBridgeService]: { getOverlayWindowClientResolution: (key: string) => key },
    [BridgedServiceKey.AppSettingsService]: { get: (key: string, game: string) => `${key} of ${game}` },
  };
  for (const key of Object.values(BridgedServiceKey)) registry.addInstance(service(key), services[key] ?? {});
  // Exists in the registry but is not a bridged key, so a test can compare a withheld service with
  // one that does not exist.
  registry.addInstance(service('secure-store-service'), { get: () => 'credentials' });
  registry.addInstance(CoreKey.Manifests, new ManifestRegistry([]));
  // The service finds this bus in the registry when it has to announce a stuck overlay.
  bus.registerEventBus(registry, CommonServiceKey.CommonEventBus, DesktopEventBusKeys);
  const bridge = own(new WindowsBridgeServiceImpl(registry, runtime, clock, testEnv()));
  bridge.init();

  // Kept apart from opening, so that a test can load a second document into the same window.
  const load = (window: ScriptedWindow, key: string, path: string) => {
    bootstrapWindow(window.page.connect([`--window_key=${key}`, '--window_type=MAIN']), () => path);
    // A copy, so that a test can go on using the globals of this load after the page has moved on.
    const globals = { ...window.page.globals } as unknown as PageGlobals;
    return { window, page: window.page, globals, desktop: globals.__DESKTOP__BRIDGE__ };
  };
  const open = (key = 'CORV_WEB_ROOT', path = '/lol/builds') => {
    const window = runtime.windows.create();
    // The hang watch passes over windows that are not visible, so a page has to be shown to be
    // found stuck.
    window.show();
    return load(window, key, path);
  };
  return { clock, runtime, registry, bus, bridge, manager, open, load };
}

describe('calls', () => {
  test("fill in the page's own window and game", async () => {
    const { open, manager, bridge } = setUp();
    const { desktop } = open('CORV_LC_LOL', '/de_de/new-game/builds');
    await desktop.minimizeWindow();
    expect(manager.minimize).toHaveBeenCalledWith('CORV_LC_LOL');
    // The game comes from the second part of the path, after the language:
    // "/de_de/new-game/builds" gives "new-game". A game that is passed explicitly wins over it.
    const answers = [desktop.settingsV2().get(setting('a')), desktop.settingsV2().get(setting('a'), 'tft')];
    expect(await Promise.all(answers)).toEqual(['a of new-game', 'a of tft']);
    // A game's bridge has the desktop bridge's operations too, which it got for no page in particular.
    const key = gameBridge('new-game', ['MAIN']);
    // This operation has the same name as one of the desktop bridge. The page must still get its
    // own window's answer from both.
    bridge.bootstrapWindowBridge(key, { getOverlayWindowClientResolution: () => 'of no page' });
    for (const asked of [desktop, openGameBridge(desktop, key)])
      expect(await asked.getOverlayWindowClientResolution()).toBe('CORV_LC_LOL');
  });

  test.each<[string, (window: ScriptedWindow) => void]>([
    ['has been loaded anew', ({ page }) => page.reload()],
    ['has been closed', (window) => window.close()],
  ])('still arrive when the page %s', async (_, end) => {
    const { open, manager } = setUp();
    const { desktop, window } = open('CORV_WEB_ROOT');
    end(window);
    // These globals belong to the document that has just ended, so its connection must still know
    // the function's number.
    await desktop.minimizeWindow();
    expect(manager.minimize).toHaveBeenCalledWith('CORV_WEB_ROOT');
  });

  test('reach no service beyond those of the bridge script', () => {
    const { page } = setUp().open();
    // Sends the raw request past the bridge script, as that script asks for no such key. Both
    // refusals read alike, so a page cannot tell which services exist.
    const ask = (key: string) => () => page.connect().sendSync(Channel.ServiceRequest, key);
    expect(ask('secure-store-service')).toThrow('unknown service');
    expect(ask('nothing')).toThrow('unknown service');
  });

  test("reach a game bridge's functions and held services, never its data or its logger", async () => {
    const { open, bridge } = setUp();
    const { desktop } = open();
    const fail = vi.fn(() => Promise.reject(new Error('no build')));
    // One member of each kind: a function, plain data, a logger, and an object that mixes a
    // function with data. Just the functions, and the object reduced to its function, may reach
    // the page.
    const bound = { fail, secret: 'x', logger: getLogger(), stats: { read: () => 7, data: 1 } };
    const key = gameBridge<Omit<typeof bound, 'logger'>>('lol', ['LC', 'MAIN']);
    bridge.bootstrapWindowBridge(key, bound);
    const game = openGameBridge(desktop, key);
    // The two type expectations are settled by the compiler and check nothing when the test runs.
    expectTypeOf(game).not.toHaveProperty('secret');
    expectTypeOf(game.stats).toEqualTypeOf<{ read: () => Promise<number> }>();
    // The game's bridge also carries the desktop bridge's operations, so those names are taken out
    // before comparing.
    expect(Object.keys(game).filter((name) => !(name in desktop))).toEqual(['fail', 'stats']);
    expect([Object.keys(game.stats), await game.stats.read()]).toEqual([['read'], 7]);
    await expect(game.fail()).rejects.toThrow('no build');
    expect(fail).toHaveBeenCalledOnce();
    // Registering the key without a bridge removes it, and the page's next request no longer finds
    // the function.
    bridge.bootstrapWindowBridge(key);
    expect(desktop.getGameBridge()).not.toHaveProperty('fail');
  });
});

describe('calls back into a page', () => {
  type Callback = (value: number) => unknown;
  // Passes a callback from a page to the main process through a game bridge. What the bridge keeps
  // is the remote form of that callback, and awaiting the call makes sure that it has arrived
  // before it is returned.
  async function handOver({ bridge, open }: ReturnType<typeof setUp>, callback: Callback) {
    const kept: ((value: number) => Promise<unknown>)[] = [];
    const key = gameBridge<{ keep(callback: Callback): void }>('lol', ['MAIN']);
    bridge.bootstrapWindowBridge(key, { keep: (remote) => void kept.push(remote as (typeof kept)[0]) });
    const opened = open();
    await openGameBridge(opened.desktop, key).keep(callback);
    return { ...opened, call: kept[0]! };
  }

  test('get its answer', async () => {
    const { call } = await handOver(setUp(), (value) => value * 2);
    expect(await call(21)).toBe(42);
  });

  test('cannot be answered by another page, and time out', async () => {
    const bed = setUp();
    // A callback that never settles leaves just two ways out, a forged answer or the time limit.
    const { call, page } = await handOver(bed, () => new Promise(() => {}));
    // The rejection is caught at once, so it does not count as unhandled while the clock is being
    // moved.
    const outcome = call(1).catch(String);
    // The message carries the function's number, then the request's, then the arguments, so the
    // request number is at index 1.
    const requestId = page.received.find(({ channel }) => channel === Channel.WindowCall)!.args[1];
    // The number is a real one, but it is looked up among the other page's own calls, where it is
    // not found.
    bed.open('OTHER').page.connect().send(Channel.CallAnswer, requestId, 'forged');
    await bed.clock.advance(10_000);
    expect(await outcome).toContain('window response timeout');
  });

  test('fail at once when the page has reloaded, and never reach the new one', async () => {
    const { call, page } = await handOver(setUp(), () => new Promise(() => {}));
    const waiting = call(1).catch(String);
    page.reload();
    // The first call was waiting when the document ended and is rejected by that end. The second
    // is made afterwards and is refused before anything is sent.
    expect([await waiting, await call(2).catch(String)]).toEqual([
      'Error: the page has gone',
      'Error: the page has gone',
    ]);
  });
});

describe('events', () => {
  const { ON_NAVIGATE, CMP_SETTINGS_SET, USER_NOTIFICATION, SIGN_OUT } = CommonEventBusKeys;

  test('go to the pages that listen, whatever a listener throws, until they stop or reload', async () => {
    const { open, bus } = setUp();
    const [stays, stops, reloads, deaf] = [open(), open(), open(), open()];
    const heard: string[] = [];
    // The index marks who heard what, and only the second page's stop function is taken out of the
    // three.
    const [, stop] = [stays, stops, reloads].map(({ desktop }, index) =>
      desktop.eventBus.addRemoteEventListener(ON_NAVIGATE, (path) => heard.push(`${index}${path}`)),
    );
    // A subscription travels as a message, so an event dispatched before it arrives would find no
    // listening page.
    await settle();
    // The broken listener comes first, to show that the later listener and the pages are still
    // served before the error reaches the caller.
    using _broken = bus.addEventListener(ON_NAVIGATE, () => {
      throw new Error('broken listener');
    });
    using _later = bus.addEventListener(ON_NAVIGATE, (path) => heard.push(`main${path}`));
    expect(() => bus.dispatchEvent(ON_NAVIGATE, '/a')).toThrow('broken listener');
    await settle();
    expect(heard).toEqual(['main/a', '0/a', '1/a', '2/a']);

    stop!();
    reloads.page.reload();
    await settle();
    expect(() => bus.dispatchEvent(ON_NAVIGATE, '/b')).toThrow();
    // Counts the messages that reached each page, not what its listeners heard, so a needless send
    // would show as well. The page that stays gets both events, the two that leave off get the
    // first, and the deaf one gets none.
    const sent = [stays, stops, reloads, deaf].map(
      ({ page }) => page.received.filter(({ channel }) => channel === ON_NAVIGATE).length,
    );
    expect(sent).toEqual([2, 1, 1, 0]);
  });

  test('are taken from a page only when their type is allowed, and reach no other page', async () => {
    const { open, bus } = setUp();
    const [sender, other] = [open(), open()];
    // One type is admitted here by hand and one belongs to the bus but is not admitted. The
    // settings type in the loop passes without being admitted by this test.
    const [admitted, refused] = [event('TFT_GUIDE_SELECTED'), DesktopEventBusKeys.GAME_DATA_AVAILABLE];
    const heard: string[] = [];
    bus.registerAllowedIPCTypes([admitted]);
    for (const type of [CMP_SETTINGS_SET, admitted, refused]) {
      bus.addEventListener(type, () => heard.push(type));
      other.desktop.eventBus.addEventListener(type, () => heard.push('other page'));
      sender.desktop.eventBus.dispatchEvent(type);
    }
    await settle();
    expect(heard).toEqual([CMP_SETTINGS_SET, admitted]);
  });

  test("that are the user's wait for a page that stays, until he signs out", async () => {
    const { open, load, bus, runtime } = setUp();
    const notify = (id: string) => bus.dispatchEvent(USER_NOTIFICATION, { id } as UserNotification);
    const heard: string[] = [];
    const listen = async ({ desktop }: ReturnType<typeof open>) => {
      desktop.eventBus.addRemoteEventListener(USER_NOTIFICATION, ({ id }) => heard.push(id));
      await settle();
    };
    notify('of another user');
    // Signing out discards the notice that was waiting, so the next user's page does not hear it.
    bus.dispatchEvent(SIGN_OUT);
    notify('before the page');
    const { window, page, ...first } = open();
    await listen({ window, page, ...first });
    // From here the document is on its way out, and a notice sent to it would be lost.
    page.navigating = true;
    notify('while it leaves');
    // A subscription that arrives late from the leaving document must not draw out the waiting
    // notice.
    runtime.messages.deliver(page.document, Channel.Subscribe, USER_NOTIFICATION);
    await settle();
    // Taking the entries out also empties the list, so the last check sees just what the new
    // document hears.
    expect(heard.splice(0)).toEqual(['before the page']);

    page.navigating = false;
    page.reload();
    // The same window now holds a new document, which gets the kept notice first and the fresh one
    // after it.
    await listen(load(window, 'CORV_WEB_ROOT', '/lol'));
    notify('at last');
    await settle();
    expect(heard).toEqual(['while it leaves', 'at last']);
  });

  test('have one owner each', () => {
    const { bus, registry } = setUp();
    // The desktop events were registered in the set-up, so a second bus cannot claim one of their
    // types.
    expect(() => bus.registerEventBus(registry, service('lol-bus'), { A: event('GAME_LAUNCHED') })).toThrow(
      'Event type GAME_LAUNCHED already used',
    );
  });
});

test("a page's lines and failures land in its window's file", async () => {
  // The key tries to climb out of the log folder. The expected file name shows its slash turned
  // into an underscore.
  const { globals, page } = setUp().open('../CORV_LC_LOL');
  globals.__LOGGER__.warn('low', { hp: 1 });
  // A function cannot be sent as message data. Logging one must neither throw in the page nor stop
  // the failure below from being logged.
  globals.__LOGGER__.info(() => 'cannot cross');
  page.failures.emit('rejection', { message: 'no stack' });
  await settle();
  expect(loggedText()).toMatch(/^\.\._CORV_LC_LOL\.log .*\[WARN] .* low {"hp":1}$/m);
  expect(loggedText()).toContain('renderer-unhandled-rejection {"reason":"no stack"}');
});

describe('a page that has stopped answering', () => {
  async function hung(key: string) {
    const bed = setUp();
    const { window, page } = bed.open(key);
    // Lets the page's first heartbeat arrive, because the watch does not judge a page it has never
    // heard. After that the page ignores its pings.
    await settle();
    page.receive = () => {};
    // The path holds a user's folder, so the report can be checked for having cut it down to the
    // file name.
    page.callStack = 'at spin (file:///C:/Users/ann/app/build/page.js:1:1)';
    return { ...bed, window };
  }

  test('is reported and opened anew after 30 s, unlike one that answers', async () => {
    const { clock, window, manager, open } = await hung('CORV_WEB_ROOT');
    const healthy = open('ABOUT_WINDOW').window;
    // At 30 s the silence equals the limit but does not exceed it. The next check, at 35 s, finds
    // it too long, and the report gives that figure.
    await clock.advance(30_000);
    expect(window.isDestroyed()).toBe(false);
    await clock.advance(5000);
    expect([window.isDestroyed(), healthy.isDestroyed(), manager.restoreUnasked.mock.calls]).toEqual([
      true,
      false,
      [['CORV_WEB_ROOT']],
    ]);
    expect(sentReports()).toMatchObject([
      {
        message: 'window stuck, reopening',
        contexts: { hang: { stuckSec: 35, callStack: 'at spin (file:…/page.js:1:1)' } },
      },
    ]);
  });

  test('is left to its game when it is an overlay', async () => {
    const { clock, bus, manager } = await hung('CORV_DEBUG_OVERLAY');
    const stuck = vi.fn();
    bus.addEventListener(DesktopEventBusKeys.OVERLAY_WINDOW_STUCK, stuck);
    await clock.advance(35_000);
    // The overlay's key goes out with the event, and the windows manager is not asked to restore
    // it.
    expect([stuck.mock.calls, manager.restoreUnasked.mock.calls]).toEqual([
      [[{ windowKey: 'CORV_DEBUG_OVERLAY' }]],
      [],
    ]);
  });

  // In the first two cases 60 s pass, twice the limit, while the window is hidden or excused. The
  // unannounced sleep is a single jump of an hour, seen as a gap between two checks. The announced
  // one stops the checks until the resume.
  test.each<[string, (bed: Awaited<ReturnType<typeof hung>>) => unknown]>([
    ['while it is hidden', ({ window, clock }) => (window.hide(), clock.advance(60_000))],
    ['while it has a reason', ({ window, clock }) => ((window.page.silent = true), clock.advance(60_000))],
    ['after a sleep that nobody announced', ({ clock }) => clock.jump(3_600_000)],
    [
      'after a sleep',
      ({ clock }) => (clock.emit('suspend'), clock.advance(60_000).then(() => clock.emit('resume'))),
    ],
  ])('is left alone %s', async (_name, happen) => {
    const bed = await hung('CORV_WEB_ROOT');
    await happen(bed);
    // Allows two more checks, which would find the page stuck if the earlier silence still
    // counted. After a sleep the page has been silent for at most these few seconds.
    await bed.clock.advance(10_000);
    expect(bed.window.isDestroyed()).toBe(false);
  });
});

test('the app scheme answers by host, readable by the web app', async () => {
  const { bridge, runtime } = setUp();
  // A partial answer, because its status and range header have to survive the copying that adds
  // the CORS header.
  bridge.bootstrapWindowProtocol(
    'lol',
    () => new Response('clip', { status: 206, headers: { 'content-range': 'bytes 0-3/9' } }),
  );
  const ask = async (url: string) => runtime.web.appSchemeHandler!(new Request(url));
  const answer = await ask('app://lol/video/1/2');
  expect([answer.status, await answer.text()]).toEqual([206, 'clip']);
  expect(Object.fromEntries(answer.headers)).toMatchObject({
    'content-range': 'bytes 0-3/9',
    'access-control-allow-origin': 'https://app.example',
  });
  // No handler was registered for this host, so the service itself answers with 404.
  expect((await ask('app://tft/video/1/2')).status).toBe(404);
});
