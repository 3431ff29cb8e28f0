/*
 * Plays random lives of server states, page accidents, player actions and game events against the
 * real window, and checks only at the end that the app's page is shown. Steps are picked from
 * WHAT, and play() either changes the server's routes or runs an event, then pauses.
 * expectHappyEnd() first makes the server well and ends the game, since a life can stop in any
 * state. All steps of a life share one world, so each acts on whatever the earlier ones left
 * behind.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { realTime } from '@corvantile/platform/runtime/browser-host/real-time';
import type { Route } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import { testLives } from '@corvantile/testing/random-lives';
import { expect } from 'vitest';
import { realWindow, THIEF } from './real-window.fixture';

type World = Awaited<ReturnType<typeof realWindow>>;

const GAME = { classId: OwGameId.LCU, name: 'League of Legends', pid: 1 };
const PATHS = ['/onboarding', '/lol', '/linked'];
/**
 * Its title differs from 'the app', so half a page cannot pass for the whole one; its link gives
 * the click event something to find.
 */
const BEGINNING = `<title>half a page</title><a href="/linked">a link</a>${'<p>the beginning'.repeat(200)}`;
const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * The frame comes from a foreign origin and covers the whole page, so a real click lands in the
 * advertisement. The link is therefore clicked by script.
 */
const well = ({ site }: World) =>
  `<title>the app</title><a href="/linked">a link</a>
  <iframe src="${site.foreignOrigin}/ad" style="position: fixed; inset: 0">`;
const fail =
  (status: number, headers: Record<string, string> = {}): Route =>
  (response) =>
    response.writeHead(status, headers).end(`<title>${status}</title>`);
/**
 * The browser may answer from its cache for 3600 seconds, so such an error can outlast the
 * server's recovery.
 */
const KEPT = { 'cache-control': 'max-age=3600' };

/**
 * Each key completes 'the server …' in WHAT. The values are functions of the world because the
 * foreign origin is known only once the host is there.
 */
const SERVER: Record<string, (world: World) => Route> = {
  'is well': well,
  'is down': () => (response) => response.socket?.resetAndDestroy(),
  'is slow': (world) => (response) => setTimeout(() => response.end(well(world)), 700),
  'falls silent': () => () => {},
  'sends half a page': () => (response) => response.write(BEGINNING),
  'breaks off': () => (response) => response.write(BEGINNING, () => response.destroy()),
  'sends a page that leaves': () => `${BEGINNING}<script>location = 'https://other.example/'</script>`,
  'has moved for good': ({ site }) => fail(301, { location: `${site.foreignOrigin}/elsewhere` }),
  'answers 403': () => fail(403),
  'answers 404 for an hour': () => fail(404, KEPT),
  'answers 429': () => fail(429),
  'answers 500': () => fail(500),
  'answers 503 for an hour': () => fail(503, KEPT),
};

/** In a page of a server: the blank one before it has no scripts. */
const inPage = (script: string) => (world: World) =>
  world.asUser('Runtime.evaluate', {
    expression: `location.host && setTimeout(() => { ${script} })`,
    userGesture: true,
  });

const EVENTS: Record<string, (world: World) => unknown> = {
  'the page hangs': inPage('for (;;);'),
  'the page hangs, and objects to its end': inPage('onbeforeunload = () => {}; for (;;);'),
  'the page crashes': ({ asUser }) => asUser('Page.crash'),
  'the page opens the mail program': inPage(`location = 'mailto:someone@example.com'`),
  'the page moves on by itself': inPage(
    `document.title === 'the app' && history.pushState(null, '', '/linked')`,
  ),
  'the player double-clicks the advertisement': async ({ click }) => {
    // The first click lets the advertisement put its own page into the window; the second, 100 ms
    // later, can meet that page and set off its resistance.
    await click();
    await sleep(100);
    await click();
  },
  'the player clicks a link': inPage(`document.querySelector('a').click()`),
  'the player presses Escape': ({ asUser }) => asUser('Page.stopLoading'),
  'the player presses F5': ({ asUser }) => asUser('Page.reload'),
  'the player goes back': ({ goBack }) => goBack(),
  'the player clicks the tray': ({ open }) => open(),
  'the player closes the window': ({ manager }) => manager.close(WindowKey.CORV_WEB_ROOT),
  'the client shows its page': ({ manager }) => manager.reveal(WindowKey.CORV_WEB_ROOT),
  'a champion is locked': ({ manager }) => {
    manager.changeActiveWindowByGame('lol');
    manager.restoreUnasked(LolWindowKey.CORV_WEB_LOL);
    manager.bringToFrontUnasked(LolWindowKey.CORV_WEB_LOL);
  },
  'a game starts': ({ running }) => (running[0] = GAME),
  'the game ends': endGame,
  'the browser is killed': async ({ app }) => {
    const [, browser] = await app.processMetrics();
    // SIGKILL cannot be caught, so the browser gets no chance to close its pages in order.
    if (browser) process.kill(browser.pid, 'SIGKILL');
  },
  'time passes': async ({ clock }) => {
    // Eight rounds of 5000 ms make 40 seconds on the clock in under a second of pauses. Each pause
    // lets the work that came due run before the next jump.
    for (let seconds = 0; seconds < 40; seconds += 5) {
      clock.jump(5000);
      await sleep(100);
    }
  },
};

/**
 * The list is emptied before the event goes out, so listeners already find no game running. As a
 * function declaration it can be named in EVENTS above.
 */
function endGame({ running, bus }: World): void {
  running.length = 0;
  bus.dispatchEvent(DesktopEventBusKeys.GAME_EXIT, GAME);
}

function setServer(world: World, state: string): void {
  for (const path of PATHS) world.site.routes[path] = SERVER[state]!(world);
}

interface Step {
  what: string;
  thenMs: number;
}

const WHAT = [...Object.keys(SERVER).map((state) => `the server ${state}`), ...Object.keys(EVENTS)];

testLives([1, 2, 3, 5], {
  length: 10,
  // A pause of 0 puts the next step on top of one still under way, while 1000 gives it time to
  // take effect.
  choose: ({ pick }) => ({ what: pick(WHAT), thenMs: pick([0, 3, 30, 300, 1000]) }),
  async live(steps) {
    const ends: (() => unknown)[] = [];
    // The end hooks are collected so that this life can run them itself in the finally block, last
    // one first, and wait for each.
    const world = await realWindow((end) => ends.push(end));
    try {
      // These paths are not in PATHS, so setServer() leaves them alone: the advertisement and the
      // target of the permanent move behave the same throughout.
      for (const path of ['/ad', '/elsewhere']) world.site.routes[path] = THIEF;
      setServer(world, 'is well');
      for (const [index, step] of steps.entries()) {
        await play(world, step);
        // The first step may find the server in any state.
        if (index === 0) world.open();
      }
      await expectHappyEnd(world);
    } finally {
      for (const end of ends.toReversed()) await end();
      // The host gives up after the third death of its browser in a minute.
      realTime.jump(60_000);
    }
  },
});

async function play(world: World, { what, thenMs }: Step): Promise<void> {
  // 'the server is down' becomes 'is down', a key of SERVER. 'the page hangs' stays as it is, is
  // not found there and is looked up in EVENTS.
  const state = what.replace('the server ', '');
  if (state in SERVER) setServer(world, state);
  // A page that hangs or is gone may never answer.
  else await Promise.race([Promise.try(EVENTS[what]!, world).catch(() => {}), sleep(1000)]);
  // Comes on top of the time the event took, which the race above limits to a second.
  await sleep(thenMs);
}

/** The server is well again and no game runs: does each window show the app's page within seconds? */
async function expectHappyEnd(world: World): Promise<void> {
  const { clock, manager, shown, open, site } = world;
  setServer(world, 'is well');
  site.restart();
  endGame(world);
  const look = async () => {
    // A page that hangs is given half a minute.
    clock.jump(4000);
    // A life may end with the window closed. Without opening it again the list would stay empty
    // and never match.
    if (manager.windowMap.size === 0) open();
    return Promise.all(manager.windowMap.values().map(({ page }) => shown(page)));
  };
  // The single entry also demands that exactly one window is open. Each look moves the clock by 4
  // seconds, so eight looks cover the half minute that a hanging page is given.
  await expect.poll(look, { timeout: 30_000, interval: 250 }).toEqual(['the app']);
}
