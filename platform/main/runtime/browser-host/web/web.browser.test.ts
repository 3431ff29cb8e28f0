/*
 * Drives a real browser host against a local site to check what becomes of requests: hooks, the
 * app scheme, bodies sent by foreign frames, long files and cookies. Each test starts its own
 * host, sets routes and handlers before it opens a page, and then runs script in that page. The
 * outcomes come from two sides, from what the page's script returns and from what the site or the
 * handler has recorded. Where a renderer might die of too much data, the test also records process
 * deaths and asks the page for a last sign of life.
 */
import { createHash, randomBytes } from 'node:crypto';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import { PART_BYTES } from '@corvantile/platform-page/host-protocol';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { next, record, type Route, startHost } from '../testing/host.fixture';

const SAMPLE_RATE = 48_000;

/** Silence, as one channel of 16 bits. */
function waveFile(seconds: number): Buffer<ArrayBuffer> {
  // 44 bytes of header, then two bytes a sample: seven seconds make 44 + 7 * 48,000 * 2 = 672,044
  // bytes. The buffer starts zeroed, which is the silence.
  const file = Buffer.alloc(44 + seconds * SAMPLE_RATE * 2);
  // The dots hold the places of the four numbers written below: the file's length without its
  // first 8 bytes at 4, the sample rate at 24, the bytes per second at 28 and the length of the
  // samples at 40. All are little-endian.
  file.write('RIFF....WAVEfmt \x10\0\0\0\x01\0\x01\0........\x02\0\x10\0data', 'latin1');
  file.writeUInt32LE(file.length - 8, 4);
  file.writeUInt32LE(SAMPLE_RATE, 24);
  file.writeUInt32LE(SAMPLE_RATE * 2, 28);
  file.writeUInt32LE(file.length - 44, 40);
  return file;
}

// The start address is redirected to `/onboarding`, `/blocked` is cancelled, and `/a` matches no
// pattern, so it succeeds without the hook seeing it. The list of seen addresses is compared
// whole, which also shows that the target of the redirect is not asked about again.
test('hooks redirect and cancel what they ask to see, and every request bears the suffix', async () => {
  const { site, web, open } = await startHost();
  const seen: string[] = [];
  // The question mark in the second pattern is escaped to stand for itself. As a wildcard for one
  // character it would take in `/a` and `/onboarding` as well, and the latter would be redirected
  // to itself.
  web.setRequestHooks({
    urlPatterns: [`${site.origin}/`, `${site.origin}/\\?*`, '*/blocked'],
    beforeRequest: ({ url }) => {
      seen.push(url.replace(site.origin, ''));
      return url.endsWith('blocked')
        ? { action: 'cancel' }
        : { action: 'redirect', url: `${site.origin}/onboarding` };
    },
    mainFrameResponseHeaders: { 'Referrer-Policy': 'no-referrer' },
  });
  site.routes['/onboarding'] = `<iframe src="${site.foreignOrigin}/frame"></iframe>`;
  site.routes['/frame'] = '<img src="/in-frame">';

  const { page } = await open('/?from=tray');
  const outcomes = await page.evaluate(
    `Promise.all(['/blocked', '/a'].map((path) => fetch(path).then(() => 'ok', () => 'failed')))`,
  );

  const headersOf = (path: string) => site.requests.find(({ url }) => url === path)?.headers;
  expect([page.getUrl(), outcomes, seen]).toEqual([
    `${site.origin}/onboarding`,
    ['failed', 'ok'],
    ['/?from=tray', '/blocked'],
  ]);
  // The foreign frame and the image inside it are checked too, since the suffix must reach
  // requests that the main page did not make.
  for (const path of ['/onboarding', '/a', '/frame', '/in-frame'])
    expect(headersOf(path)?.['user-agent']).toMatch(/Chrome.* test-agent$/);
  // The referrer policy is added to the response of the main frame only: `/a`, asked for by the
  // page, bears no referrer, while the image in the frame still names the frame's address.
  expect([headersOf('/a')?.referer, headersOf('/in-frame')?.referer]).toEqual([
    undefined,
    `${site.foreignOrigin}/frame`,
  ]);
});

// The same foreign frame is put into a page from a file, which has no referrer to send, and into a
// page of the site, which has one. The hook offers its referrer for both requests, but only the
// first may take it.
test('a hook names a referrer for a frame whose page has no address, and leaves that of others', async () => {
  const { site, web, create, open } = await startHost();
  web.setRequestHooks({
    urlPatterns: [`${site.foreignOrigin}/embed/*`],
    beforeRequest: () => ({ action: 'pass', referrer: 'https://app.example/' }),
    mainFrameResponseHeaders: {},
  });
  const [video, file] = [
    `<iframe src="${site.foreignOrigin}/embed/1"></iframe>`,
    join(tempFolder(), 'page.html'),
  ];
  writeFileSync(file, video);
  site.routes['/page'] = video;

  // The file's page is loaded before the site's, and the expected referrers stand in that order.
  await create().page.load(pathToFileURL(file).href);
  await open();

  // The second referrer is the bare origin, without `/page`, as browsers by default send no path
  // to another origin.
  const asked = site.requests.filter(({ url }) => url === '/embed/1');
  expect(asked.map(({ headers }) => headers.referer)).toEqual(['https://app.example/', `${site.origin}/`]);
});

// Each way of asking gives one entry in the answers, in the order of the calls. The handler echoes
// method and address, so a lost query or a changed host would show, and the image proves by its
// width of 7 that it was decoded. A `POST` is expected to reject, as is a request whose handler
// throws.
test('the app scheme answers fetch, XMLHttpRequest and images, and its failure fails the request', async () => {
  const { site, web, open } = await startHost();
  web.handleAppScheme((request) => {
    if (request.url.endsWith('fails')) throw new Error('unreadable');
    const isImage = request.url.endsWith('.svg');
    const body = isImage
      ? '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>'
      : `${request.method} ${request.url}`;
    return new Response(body, {
      headers: {
        'access-control-allow-origin': site.origin,
        'content-type': isImage ? 'image/svg+xml' : 'text/plain',
      },
    });
  });
  const { page } = await open();

  const answers = await page.evaluate(`Promise.all([
    fetch('app://lol/video/1?a=b').then((response) => response.text()),
    fetch('app://lol/notes', { method: 'POST', body: 'é' }).catch(() => 'only read'),
    new Promise((resolve) => { const r = new XMLHttpRequest(); r.open('GET', 'app://tft/x'); r.onload = () => resolve(r.response); r.send() }),
    new Promise((resolve) => Object.assign(new Image(), { src: 'app://lol/a.svg', onload() { resolve(this.width) } })),
    fetch('app://lol/fails').catch(() => 'failed'),
  ])`);

  expect(answers).toEqual(['GET app://lol/video/1?a=b', 'only read', 'GET app://tft/x', 7, 'failed']);
});

/**
 * Names neither the app scheme nor any kind of media, so images, sound and fetches fall under
 * `default-src` and a direct load from the app scheme would be refused.
 */
const OWN_ORIGIN_ONLY = "default-src 'self'; script-src 'self' 'unsafe-inline'";

// Goes through the ways in which markup and script can load a file: image, video, audio, `source`,
// `track`, an SVG image and a CSS background. The policy comes by header, by markup or not at all,
// and the outcomes must be the same in all three cases.
test.each([
  ['no policy', undefined, ''],
  ['a strict policy in its headers', OWN_ORIGIN_ONLY, ''],
  ['a strict policy in its markup', undefined, OWN_ORIGIN_ONLY],
])('whatever loads it, the app scheme is readable by a page with %s', async (_, header, meta) => {
  const { site, web, open } = await startHost();
  const files: Record<string, [type: string, content: string | Buffer<ArrayBuffer>]> = {
    svg: ['image/svg+xml', '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>'],
    wav: ['audio/wav', waveFile(7)],
    vtt: ['text/vtt', 'WEBVTT\n\n00:00.000 --> 00:07.000\nhello'],
  };
  const asked: string[] = [];
  web.handleAppScheme(({ url }) => {
    asked.push(url);
    const [type, content] = files[url.split('.').at(-1)!]!;
    return new Response(content, {
      headers: { 'access-control-allow-origin': site.origin, 'content-type': type },
    });
  });
  site.routes['/page'] = (response) => {
    if (header) response.setHeader('content-security-policy', header);
    response.end(`<meta http-equiv="content-security-policy" content="${meta}"><main></main>`);
  };
  const { page } = await open();

  // Each element reports the event it was waiting for, or 'refused' on an error. The address is
  // read back as property and as attribute, since the page must find there what it has set.
  // Reading a pixel throws on a canvas tainted by a foreign image, so the 1 in the results shows
  // that the image counts as readable. The track loads because its mode is set to 'showing'.
  const outcomes = await page.evaluate(`(async () => {
    const main = document.querySelector('main');
    const settled = (element, done) => new Promise((resolve) => {
      element.addEventListener(done, () => resolve(done));
      element.addEventListener('error', () => resolve('refused'));
    });
    const image = Object.assign(new Image(), { crossOrigin: 'anonymous', src: 'app://lol/a.svg' });
    const results = [await settled(image, 'load'), image.src, image.getAttribute('src')];
    const canvas = document.createElement('canvas').getContext('2d');
    canvas.drawImage(image, 0, 0);
    results.push(canvas.getImageData(0, 0, 1, 1).width);

    const video = document.createElement('video');
    video.setAttribute('crossorigin', 'anonymous');
    video.setAttribute('src', 'app://lol/b.wav');
    results.push(await settled(video, 'loadedmetadata'), await settled(new Audio('app://lol/c.wav'), 'loadedmetadata'));

    main.innerHTML = '<video crossorigin="anonymous"><source src="app://lol/d.wav"><track default src="app://lol/e.vtt"></video>';
    main.firstChild.textTracks[0].mode = 'showing';
    const loads = [settled(main.querySelector('track'), 'load'), settled(main.firstChild, 'loadedmetadata')];
    results.push(...(await Promise.all(loads)));
    const drawing = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
    const drawn = document.createElementNS('http://www.w3.org/2000/svg', 'image');
    drawn.setAttribute('href', 'app://lol/g.svg');
    const isDrawn = settled(drawn, 'load');
    drawing.append(drawn);
    main.append(drawing);
    results.push(await isDrawn);
    main.style.backgroundImage = 'url(app://lol/f.svg)';
    return results;
  })()`);

  const played = 'loadedmetadata';
  const expected = ['load', 'app://lol/a.svg', 'app://lol/a.svg', 1, played, played, 'load', played, 'load'];
  expect(outcomes).toEqual(expected);
  // A CSS background fires no event in the page, so the handler's own record has to tell that it
  // was asked for.
  await expect.poll(() => asked).toContain('app://lol/f.svg');
});

// A frame of a foreign origin posts 30 million characters to each of four addresses: one that a
// hook watches, two that merely resemble private paths, and a form's target. All four must arrive
// at the site, the app scheme must stay unreadable to the frame, and no process may die meanwhile.
test("a stranger's frame neither reads the app scheme nor holds up the browser with what it sends", async () => {
  const { app, site, web, open } = await startHost();
  web.setRequestHooks({
    urlPatterns: [`${site.origin}/`],
    beforeRequest: () => ({ action: 'pass' }),
    mainFrameResponseHeaders: {},
  });
  web.handleAppScheme(() => new Response('clip'));
  const deaths = record(app, 'child-process-gone');
  // Reads the body to its end before answering; without `resume` the stream would not flow and
  // `end` would not come.
  const takeAll: Route = (response, request) => request.resume().on('end', () => response.end('taken'));
  for (const path of ['/', '/form', '/corvantile-app/lol/a', '/corvantile-last-words'])
    site.routes[path] = takeAll;
  // The form goes last, after the frame has posted its message, because submitting it navigates
  // the frame away and ends its script.
  site.routes['/ad'] = `<body><script>
    const body = 'a'.repeat(30e6);
    for (const address of ['${site.origin}/', '/corvantile-app/lol/a', '/corvantile-last-words'])
      fetch(address, { method: 'POST', mode: 'no-cors', body });
    const form = Object.assign(document.createElement('form'), { method: 'post', action: '/form' });
    form.append(Object.assign(document.createElement('input'), { type: 'hidden', name: 'a', value: body }));
    const read = fetch('app://lol/a').then((answer) => answer.text(), () => 'refused');
    read.then((text) => (parent.postMessage(text, '*'), document.body.append(form), form.submit()));
  </script>`;
  const { page } = await open('/empty');
  // The listener is in place before the frame is added, so the message cannot be missed. The
  // promise stays in a global of the page for the next call to await.
  await page.evaluate(`answer = new Promise((resolve) => addEventListener('message', ({ data }) => resolve(data)));
    document.body.append(Object.assign(document.createElement('iframe'), { src: '${site.foreignOrigin}/ad' }))`);

  expect(await page.evaluate('answer')).toBe('refused');
  const sent = () => site.requests.flatMap(({ method, url }) => (method === 'POST' ? url : []));
  const all = new Set(['/', '/corvantile-app/lol/a', '/corvantile-last-words', '/form']);
  // Compared as sets, since the order in which the bodies arrive is not fixed.
  await expect.poll(() => new Set(sent())).toEqual(all);
  expect([await page.evaluate('1'), deaths]).toEqual([1, []]);
});

// The file lasts 1000 seconds and has 96,000,044 bytes; the player jumps to second 900, which
// begins at byte 44 + 900 * 96,000 = 86,400,044. Less than a third of the file may be read for
// that, about 32 million bytes.
test('a player seeks in a long file of the app scheme without reading it whole', async () => {
  const { site, web, open } = await startHost();
  const file = waveFile(1000);
  let bytesRead = 0;
  web.handleAppScheme((request) => {
    // The start of the range becomes the reading position that `pull` moves on. The headers below
    // are built while it still holds the start.
    let at = Number(/bytes=(\d+)-/.exec(request.headers.get('range') ?? '')?.[1]);
    const headers = {
      'access-control-allow-origin': site.origin,
      'accept-ranges': 'bytes',
      'content-type': 'audio/wav',
      'content-range': `bytes ${at}-${file.length - 1}/${file.length}`,
    };
    const body = new ReadableStream({
      pull(stream) {
        // Arguments are evaluated from left to right, so the slice begins at the old position and
        // ends at the new one. Past the end of the file `subarray` gives an empty slice, which
        // closes the stream.
        const chunk = file.subarray(at, (at += PART_BYTES / 4));
        // Counts only what has been pulled, so a stream that the browser gives up adds nothing
        // more.
        bytesRead += chunk.length;
        return chunk.length > 0 ? stream.enqueue(chunk) : stream.close();
      },
    });
    return new Response(body, { status: 206, headers });
  });
  const { page } = await open();

  const [duration, position] = await page.evaluate<number[]>(`new Promise((resolve, reject) => {
    const player = Object.assign(document.createElement('video'), { src: 'app://lol/video/1', preload: 'metadata' });
    player.onerror = () => reject(new Error(player.error.message));
    player.onloadedmetadata = () => (player.currentTime = 900);
    player.onseeked = () => resolve([player.duration, player.currentTime]);
  })`);

  expect([duration, position]).toEqual([1000, 900]);
  expect(bytesRead).toBeLessThan(file.length / 3);
});

// The clip is two and a half parts long and must arrive whole by `fetch` and by two simultaneous
// requests of the older kind. The film of 80 million bytes must fail for each way of asking, and
// the page must live on.
test('a long file of the app scheme is fetched in parts, and one that cannot be costs no window', async () => {
  const { app, site, web, open } = await startHost();
  const deaths = record(app, 'child-process-gone');
  // Random bytes make the digest tell a part that is missing, repeated or out of place; in a file
  // of zeros a swap would go unseen.
  const files: Record<string, Buffer<ArrayBuffer>> = {
    clip: randomBytes(2.5 * PART_BYTES),
    film: Buffer.alloc(80e6),
  };
  // How many bodies longer than one part are being read now, and the highest that number has been.
  let [running, atOnce] = [0, 0];
  web.handleAppScheme(({ url, method, headers }) => {
    const range = /^bytes=(\d+)-(\d*)$/.exec(headers.get('range') ?? '');
    // The last byte of a range is inclusive and the end of `subarray` is not, hence the 1:
    // `bytes=5-9` gives 5 and 10. An open range such as `bytes=0-` ends at infinity, which
    // `subarray` cuts to the length, and no range at all takes the whole file.
    const [first, end] = range ? [Number(range[1]), Number(range[2] || Infinity) + 1] : [];
    const part = files[url.split('/').at(-1)!]!.subarray(first, end);
    const body = new ReadableStream(
      {
        async pull(stream) {
          if (part.length > PART_BYTES) atOnce = Math.max(atOnce, ++running);
          // Gives other reads a chance to start while this one counts as running, or an overlap
          // could not show.
          await setImmediate();
          stream.enqueue(part);
          stream.close();
          if (part.length > PART_BYTES) running--;
        },
      },
      { highWaterMark: 0 },
    );
    return new Response(method === 'HEAD' ? null : body, {
      status: range ? 206 : 200,
      headers: { 'access-control-allow-origin': site.origin, 'content-length': String(part.length) },
    });
  });
  const { page } = await open();

  const outcomes = await page.evaluate(`(() => {
    const digest = async (bytes) => new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)).toHex();
    const ask = (path) => new Promise((resolve) => {
      const request = Object.assign(new XMLHttpRequest(), { responseType: 'arraybuffer' });
      request.open('GET', 'app://lol/' + path);
      request.onload = () => resolve(digest(request.response));
      request.onerror = () => resolve('failed');
      request.send();
    });
    return Promise.all([
      fetch('app://lol/clip').then(async (answer) => answer.status + (await digest(await answer.arrayBuffer()))),
      ask('clip'),
      ask('clip'),
      ask('film'),
      fetch('app://lol/film', { headers: { range: 'bytes=0-' } }).catch(() => 'failed'),
      new Promise((resolve) => Object.assign(new Image(), { src: 'app://lol/film', onerror: () => resolve('failed') })),
    ]);
  })()`);

  const digest = createHash('sha256').update(files['clip']!).digest('hex');
  // The page sees status 200 for the clip, however it was fetched.
  expect(outcomes).toEqual([`200${digest}`, digest, digest, 'failed', 'failed', 'failed']);
  expect([await page.evaluate('1'), deaths, atOnce]).toEqual([1, [], 1]);
});

// A cookie set by the page is read back for its own address and not for the foreign one, then
// expires, then is set again and looked for by a second host on the same data folder.
test('cookies are read by address and name, their changes are told, and they outlive a quit', async () => {
  const first = await startHost();
  const { site, web } = first;
  const theme = (host = first, url = site.origin) => host.web.cookies.get({ url, name: 'theme' });
  const { page } = await first.open();
  // The wait for the change begins before the page sets the cookie, so the event cannot slip by.
  const set = (cookie: string) =>
    Promise.all([next(web.cookies, 'changed'), page.evaluate(`document.cookie = '${cookie}'`)]);

  expect((await set('theme=light; max-age=1000'))[0]).toEqual(['theme']);
  expect([await theme(), await theme(first, site.foreignOrigin)]).toEqual([
    [{ name: 'theme', value: 'light' }],
    [],
  ]);
  await set('theme=; max-age=0');
  expect(await theme()).toEqual([]);

  // The age makes the cookie a lasting one; without it, it would end with the browser's session.
  await set('theme=dark; max-age=1000');
  first.app.quit();
  // The next host may use the folder only when the first has let go of it.
  await first.exited;
  expect(await theme(await startHost({ appData: first.appData }))).toEqual([
    { name: 'theme', value: 'dark' },
  ]);
});
