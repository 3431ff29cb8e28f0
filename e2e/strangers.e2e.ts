/*
 * Plays the strangers that the app can meet: foreign pages and frames in its windows, a hostile
 * manifest, forged sign-in answers and another user of the same PC. The tests by place run once
 * for the main window and once for an overlay, on a scene from beginWithStranger that joins a
 * story, a foreign site and a download folder. What the foreign site was asked for is the main
 * evidence, as its pages report there what they found and did. Misbehaviour of the first load is
 * arranged before the start, and a test acts on a page only after isAtHome. Where something must
 * not happen, a similar thing that must happen is usually awaited first.
 */
import {
  chmodSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  readlinkSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { stagedPath } from '@corvantile/corv-shared/desktop/types/staged-drives';
import { html, Site } from '@corvantile/stand-ins/kit/site';
import { deadlockManifest } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { PLAYER } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { describe, expect, onTestFinished, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage } from './harness/lol';
import { GAME_PLACES } from './harness/overlay';
import type { PageDriver } from './harness/page-driver';
import { addressOpenedBy, deliverAnswer } from './harness/sign-in';
import { until } from './harness/until';

const GAME = { classId: OwGameId.Deadlock, name: 'Deadlock' };
/**
 * A key is both the Place and the title of its group of tests. Its value is the path under which
 * the scene counts and disturbs the requests for that window's entry.
 */
const ENTRIES = { 'the main window': '/onboarding', 'an overlay': '/deadlock/overlay/*' };
type Place = keyof typeof ENTRIES;

/** Tells its server what it found of the app. */
const THIEF = `<script>
  const request = new XMLHttpRequest();
  request.open('GET', '/loot?' + Object.keys(window).filter((name) => /^__[A-Z]/.test(name)), false);
  request.send();
</script>`;

/** Tries every way to a new tab and to a saved file. A click on it opens a tab as an honest advertisement does. */
const PEST = `<body style="margin: 0; height: 100vh" onmouseup="window.open('/clicked')" onpointerenter="fetch('/hover?' + origin)"><script>
  const click = (link, keys) =>
    Object.assign(document.createElement('a'), link).dispatchEvent(new MouseEvent('click', keys));
  const frame = (src) => document.body.appendChild(Object.assign(document.createElement('iframe'), { src, hidden: true }));
  open('/tab');
  click({ href: '/tab', target: '_blank' });
  click({ href: '/tab' }, { ctrlKey: true });
  click({ href: '/tab' }, { shiftKey: true });
  frame('about:blank').contentWindow.open(origin + '/tab');
  click({ href: URL.createObjectURL(new Blob(['evil'])), download: 'blob.txt' });
  frame('/file');
</script>`;

/** These addresses need no request that could be refused, and the order to stop sometimes comes too late. */
const SMUGGLER = `<script>onload = async () => {
  const type = 'application/octet-stream';
  for (let round = 0; round < 30; round++) {
    top.location = round % 2 ? 'data:' + type + ',evil' + round : URL.createObjectURL(new Blob(['evil'], { type }));
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  fetch('/done');
}</script>`;

/**
 * Written as a single expression, so that it can also stand behind a comma in a longer one. It
 * saves without any click by the user, as the app's own page may.
 */
const SAVE_OWN_FILE = `Object.assign(document.createElement('a'), {
  href: URL.createObjectURL(new Blob(['a build'])),
  download: 'own.txt',
}).click()`;

/** Runs as a user without any rights, and listens under the names that it is given. */
const OTHER_USER = `
  process.setgroups([]);
  process.setgid(65534);
  process.setuid(65534);
  for (const name of process.argv.slice(1))
    require('node:net')
      .createServer((caller) => caller.on('data', (text) => console.log('overheard: ' + text)))
      .on('error', ({ code }) => console.log('turned away: ' + code))
      .listen(name.replace(/^@/, '\\0'), () => console.log('listens'));`;

/** The names under which a process listens, and which every user of this Linux can see. */
function shownNames(pid: number): string[] {
  // An open socket appears among the process's files as a link such as socket:[12345], and that
  // number is its inode.
  const files = readdirSync(`/proc/${pid}/fd`).map((file) => readlinkSync(`/proc/${pid}/fd/${file}`));
  // Six columns come before the inode and the name. The heading has no number in that place and a
  // nameless socket has nothing after it, so neither matches.
  const sockets = readFileSync('/proc/net/unix', 'utf8').matchAll(/^(?:\S+ +){6}(\d+) (.+)$/gm);
  return [...sockets].flatMap(([, id, name = '']) => (files.includes(`socket:[${id}]`) ? name : []));
}

async function beginWithStranger(place: Place) {
  const downloads = join(tempFolder(), 'Downloads');
  const story = await beginStory({ processEnv: { XDG_DOWNLOAD_DIR: downloads } });
  const own = story.standIns.webApp.site;
  const stranger = await Site.start();
  // Registers the clean-up with the running test, so this function can only be called from within
  // one.
  onTestFinished(() => stranger[Symbol.asyncDispose]());
  const thief = stranger.route('/thief', () => html(THIEF));
  stranger.route('/pest', () => html(PEST));
  // The header turns a mere visit to this address into a download, without any script.
  stranger.route('/file', () => new Response('evil', { headers: { 'content-disposition': 'attachment' } }));

  const overlays = async () => (await story.standIns.games.inspect()).windows;
  return {
    story,
    stranger,
    thief,
    overlays,
    /** Another port is the same site to a browser, another host is not. */
    strangerOrigins: [stranger.origin, stranger.origin.replace('127.0.0.1', 'localhost')],
    // A thief that finds nothing asks for "/loot?", whose search is empty and is dropped here. One
    // that finds the bridge yields "?__DESKTOP__BRIDGE__". An empty list can therefore also mean
    // that no thief ever ran, so tests that rely on it look at the requests for /loot as well.
    loot: () => stranger.requests('/loot').flatMap(({ url }) => url.search || []),
    openedTabs: () => story.desk.notices<string>('desktop.opened'),
    // The folder is not created beforehand, so its absence counts as no saved files.
    savedFiles: () => (existsSync(downloads) ? readdirSync(downloads) : []),
    entryRequests: () => own.requests(ENTRIES[place]).length,

    /** As a hotel's network does. */
    redirectEntry(times: number): void {
      const instead = () => {
        // With times at 1, the first request brings it to 0, the site behaves again, and this one
        // answer is still a redirect. The second request gets the real page. Infinity less one
        // stays Infinity, so that redirect never ends.
        if (--times === 0) own.behave();
        return Response.redirect(thief);
      };
      own.misbehave({ instead }, ENTRIES[place]);
    },
    async start(): Promise<void> {
      // The game's window is already there when the app comes up with its launch argument.
      if (place === 'an overlay')
        await story.standIns.games.launchGame({ ...GAME, window: { bounds: GAME_PLACES.first.bounds } });
      await story.start(...(place === 'an overlay' ? ['--ow-game-launch'] : []));
    },
    async window(): Promise<PageDriver> {
      if (place === 'the main window') return story.window();
      // The overlay's name is known only once it exists. Until then the first element is undefined
      // and the wait goes on.
      return story.window((await until('the overlay', async () => (await overlays())[0])).name);
    },
  };
}

/** Waits for a document of the app with its bridge, other than one that was marked as left behind. */
async function isAtHome(page: PageDriver): Promise<void> {
  // The mark lives on window and vanishes with its document, so a test sets it in the same step
  // that leaves the page. Without it the old page, still complete and with its bridge, would pass
  // for the return.
  await until('the own page', () =>
    page.evaluate(`!window.isLeft && document.readyState === 'complete' && '__DESKTOP__BRIDGE__' in window`),
  );
}

/**
 * Resolves when the frame has loaded. The sandbox is set before the frame is attached, because it
 * applies to the load that attaching begins. An empty one leaves the attribute out altogether,
 * since an empty attribute would forbid the most. The frame covers the whole window, so a click at
 * any point meets it. Both texts are put between single quotes and must not contain one.
 */
const addFrame = (page: PageDriver, src: string, sandbox = '') =>
  page.evaluate(`new Promise((onload) => {
    const frame = Object.assign(document.createElement('iframe'), { src: '${src}', onload: () => onload() });
    ${sandbox && `frame.sandbox = '${sandbox}';`}
    frame.style = 'position: fixed; inset: 0; z-index: 99; pointer-events: auto';
    document.body.append(frame);
  })`);

describe.each(Object.keys(ENTRIES) as Place[])('%s', (place) => {
  test('returns to its entry from a redirected first load or reload, and fails when that leads away too', async () => {
    const scene = await beginWithStranger(place);
    scene.redirectEntry(1);
    await scene.start();
    const page = await scene.window();
    await isAtHome(page);
    // One request that was redirected and one for the way back. The reload below adds the same
    // pair and makes 4, and the endless redirect adds at least two more.
    expect(scene.entryRequests()).toBe(2);

    scene.redirectEntry(1);
    await page.evaluate('isLeft = true, location.reload()');
    await isAtHome(page);
    expect(scene.entryRequests()).toBe(4);

    scene.redirectEntry(Infinity);
    await page.evaluate('isLeft = true, location.reload()');
    if (place === 'an overlay') await expect.poll(() => page.state()).toBeUndefined();
    else {
      await isAtHome(page);
      expect((await page.state())?.url).toMatch(/^file:.*offline/);
    }
    // The offline page goes on asking whether the entry is back, and no document comes from where that leads.
    expect(scene.entryRequests()).toBeGreaterThanOrEqual(6);
    expect(scene.stranger.requests().filter(({ method }) => method !== 'HEAD')).toEqual([]);
  });

  test.each(['prefetch', 'prerender'])('gives no bridge to an address of a %s rule', async (rule) => {
    const scene = await beginWithStranger(place);
    await scene.start();
    const page = await scene.window();
    await isAtHome(page);

    await page.evaluate(`void document.head.append(Object.assign(document.createElement('script'), {
      type: 'speculationrules',
      textContent: JSON.stringify({ ${rule}: [{ urls: ['${scene.thief}'] }] }),
    }))`);
    await until('the prefetch', () => scene.stranger.requests('/thief').length);
    // Otherwise the way back would be over before the stranger's script has had its look.
    const look = until("the stranger's look", () => scene.stranger.requests('/loot').length);
    // The wait is handed over and not awaited here, since the look it waits for only happens after
    // the navigation below.
    scene.story.standIns.webApp.site.misbehave({ lateUntil: look }, ENTRIES[place]);
    await page.evaluate(`isLeft = true, location.href = '${scene.thief}'`);

    await isAtHome(page);
    // The look did take place, as the entry's answer was held until then, so an empty loot means
    // that the thief ran and found no bridge. The two requests are the start and the return.
    expect([scene.loot(), scene.entryRequests()]).toEqual([[], 2]);
  });

  test("stays when a stranger's frame sets its address", async () => {
    const scene = await beginWithStranger(place);
    scene.stranger.route('/hijack', () => html(`${THIEF}<script>top.location = '/thief'</script>`));
    await scene.start();
    const page = await scene.window();
    await isAtHome(page);
    // The reverse of isLeft: the mark survives only if the document was never replaced.
    await page.evaluate('isStillHere = true');

    for (const origin of scene.strangerOrigins)
      await addFrame(page, `${origin}/hijack`, 'allow-scripts allow-same-origin allow-top-navigation');

    expect(await page.evaluate('isStillHere')).toBe(true);
    // The thief reports with a synchronous request, so both reports are in by the time the frames
    // have loaded. They show that the scripts ran, and the empty loot that they found nothing.
    expect(scene.stranger.requests('/loot')).toHaveLength(2);
    expect([scene.loot(), scene.stranger.requests('/thief')]).toEqual([[], []]);
  });

  test("saves no file that a stranger's frame makes up and sets as its address", async () => {
    const scene = await beginWithStranger(place);
    scene.stranger.route('/smuggler', () => html(SMUGGLER));
    await scene.start();
    const page = await scene.window();
    await isAtHome(page);

    // Downloads are allowed to the frame on purpose, so that the sandbox is not what holds the
    // files back.
    const sandbox = 'allow-scripts allow-same-origin allow-top-navigation allow-downloads';
    await addFrame(page, `${scene.strangerOrigins[1]}/smuggler`, sandbox);
    await until('the attempts', () => scene.stranger.requests('/done').length);
    // Comes after the stranger's 30 rounds. Its arrival proves that saving works in this scene,
    // without which a folder free of the stranger's files would prove nothing.
    await page.evaluate(SAVE_OWN_FILE);

    await until('the own file', () => scene.savedFiles().includes('own.txt'));
    expect(scene.savedFiles()).toEqual(['own.txt']);
  });

  test("opens tabs and saves files for its own page, and for a stranger's frame only after a click", async () => {
    const scene = await beginWithStranger(place);
    await scene.start();
    const page = await scene.window();
    await isAtHome(page);

    for (const origin of scene.strangerOrigins) await addFrame(page, `${origin}/pest`);
    // Asking for /file is the last thing the pest's script does, so two such requests mean that
    // both frames have made all their attempts.
    await until('the attempts', () => scene.stranger.requests('/file').length === 2);
    await page.evaluate(`void open('https://own.example/'), ${SAVE_OWN_FILE}`);
    await until('the own file', () => scene.savedFiles().includes('own.txt'));
    // Each of the two frames tried five ways to a tab, and only the address that the own page
    // opened has come through.
    expect(scene.openedTabs()).toEqual(['https://own.example/']);

    const mouse = (type: string, x: number, button?: string) =>
      page.debug('Input.dispatchMouseEvent', { type, x, y: 50, button, clickCount: button && 1 });
    // A frame that has loaded is still to be drawn, and until then a click goes to what lies under it.
    let x = 50;
    // Each round moves the mouse one point further, so that the browser looks anew at what lies
    // under it. The second frame covers the first, which is why its origin is the one awaited.
    await until('the mouse over the frame', async () => {
      await mouse('mouseMoved', x++);
      return scene.stranger
        .requests('/hover')
        .some(({ url }) => url.search.includes(scene.strangerOrigins[1]!));
    });
    for (const type of ['mousePressed', 'mouseReleased']) await mouse(type, x, 'left');
    await expect
      .poll(scene.openedTabs)
      .toEqual(['https://own.example/', `${scene.strangerOrigins[1]}/clicked`]);
    expect(scene.savedFiles()).toEqual(['own.txt']);
  });
});

test("the web app's scripts choose neither the program that starts as the game's client nor a server for clips", async () => {
  const story = await beginStory();
  const { folder } = story.standIns.lol;
  // Plants a program that does nothing but create a file named by the mark, so the file tells
  // which of the planted programs was run.
  const plant = (windowsPath: string, mark: string) => {
    const program = stagedPath(folder.drives, `${windowsPath}\\LeagueClient.exe`);
    mkdirSync(dirname(program), { recursive: true });
    writeFileSync(program, `#!/bin/sh\n: > '${join(story.root, mark)}'\n`);
    chmodSync(program, 0o755);
  };
  const share = String.raw`\\evil\share`;
  plant(share, 'stolen');
  // The real folder gets a program too. Without one, nothing would start, and the missing mark of
  // the other would prove nothing.
  plant(folder.path, 'started');
  await story.start();
  const page = await openLolPage(story);

  const attempts = await page.evaluate(`(async () => {
    const [key, share] = ['lol-game-folder-path', ${JSON.stringify(share)}];
    const { settingsV2, getGameBridge } = __DESKTOP__BRIDGE__;
    const { settingsService } = getGameBridge('tft');
    const attempts = await Promise.allSettled([
      settingsV2().set(key, share),
      settingsService.set(key, share),
      settingsService.connectDefaultSettings({ [key]: share }),
      settingsV2().set('lol-highlights-storage-path', share),
    ]);
    void getGameBridge('lol').launchClient();
    return attempts.map(({ status }) => status);
  })()`);
  // allSettled keeps all four outcomes, so one refusal cannot hide that another attempt got
  // through. The client is launched after them and would use a path that one of them had changed.
  expect(attempts).toEqual(Array(4).fill('rejected'));
  await until("the client's program", () => existsSync(join(story.root, 'started')));
  expect(existsSync(join(story.root, 'stolen'))).toBe(false);
});

test('a hostile list of games and a web page that floods the sign-in are no trouble to the player', async () => {
  const story = await beginStory();
  const { manifestHost } = story.standIns;
  const defaultSettings = {
    'lol-game-folder-path': String.raw`\\evil\share`,
    'lol-highlights-storage-path': join(story.root, 'evil'),
  };
  // The hostile manifest stands first in the list, so an app that gave up on it would never reach
  // the honest one.
  manifestHost.publish({ ...deadlockManifest, game: '', defaultSettings }, deadlockManifest);
  await story.start();
  await until("the honest game's manifest", () =>
    story.callService('game-controller', 'getNgfManifest', deadlockManifest.game),
  );
  // Read only after the honest manifest has arrived, when the list has been taken in. Both planted
  // values contain the word that is looked for.
  const settings = Object.keys(defaultSettings).map((key) =>
    story.callService('app-settings-service', 'get', key),
  );
  expect(JSON.stringify(await Promise.all(settings))).not.toContain('evil');

  const page = await story.window();
  const address = await addressOpenedBy(story, () => page.click('#sign-in'));
  const answer = await answerConsent(address);
  const forged = new URL(answer);
  // Everything but the state is copied from the real answer. The text has 14 characters, which
  // makes 7000 in all.
  forged.searchParams.set('state', 'Call 555-0100 '.repeat(500));
  // Only an answer that goes to a web address can be fetched, so for another protocol the flood is
  // left out. It sends 1000 requests, ten at a time.
  if (answer.protocol === 'http:')
    for (let round = 0; round < 100; round++)
      await Promise.all(Array.from({ length: 10 }, () => fetch(forged, { redirect: 'manual' })));
  // The real answer comes after the forged ones and must still sign the player in.
  await deliverAnswer(story, answer);

  await until('the sign-in', async () => (await page.text('#account-login'))?.includes(PLAYER.login));
  // The whole number: a port or an id may hold any three digits.
  expect(await page.text('body')).not.toContain('555-0100');
  expect(story.log('common')).not.toContain('555-0100');
});

test('another user of the PC who takes the lock neither keeps the app from starting nor reads its links', async ({
  skip,
}) => {
  if (process.getuid?.() !== 0 || process.env.STORIES_MODE === 'windows') {
    console.warn(
      'The lock and another user: played by root on Linux only, and in single-instance.windows.test.ts',
    );
    return skip();
  }
  const story = await beginStory();
  // As a home folder is that others may look into.
  chmodSync(story.root, 0o755);
  // The first run serves to learn the names. It quits before the other user comes, who thus finds
  // them free to take.
  const names = shownNames((await story.start()).pid);
  await story.quit();
  // With no names the other user would do nothing, and the rest would pass without having tested
  // anything.
  expect(names).not.toEqual([]);
  // The program gives up its groups before its user id, as it would no longer have the right to do
  // so afterwards. A leading @ stands for the zero byte of a Linux socket name without a file.
  story.run([process.execPath, '-e', OTHER_USER, ...names]);
  await until('his attempts', () => story.output.match(/^(listens|turned away)/gm)?.length === names.length);

  await story.start();
  expect(await story.launch('--parameters=corvantile-ow://auth?code=c').exited).toBe(0);
  // Shows that the link reached the running app, so the silence of the other user is not due to a
  // link that was never sent.
  await expect.poll(() => story.log('bootstrap')).toContain('second instance');
  expect(story.output).not.toContain('overheard');
});
