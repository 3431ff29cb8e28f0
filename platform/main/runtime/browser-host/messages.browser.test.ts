/*
 * Exercises the messages between the host and its pages: one-way sends, synchronous questions,
 * invocations with a later answer, and events sent to pages. Each test takes a host from
 * `shareHost`, puts its handlers on `messages` and its markup on `site.routes`, and then drives
 * the page's `host` object through `page.evaluate`. The evaluated scripts are text that runs in
 * the page, so they share no variables with the test, and results come back as the value of the
 * expression. Handlers and routes must be in place before the page action that needs them.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { published } from '@corvantile/framework/bridge/published';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import type { PageDocument } from '../page-document';
import { next, shareHost } from './testing/host.fixture';

/**
 * The policy stands before the markup, because a meta policy governs only what follows it. It
 * allows inline scripts and, through `default-src 'none'`, no connections. With an empty string
 * the page is nothing but its policy.
 */
const strictPolicy = (html: string) =>
  `<meta http-equiv="content-security-policy" content="default-src 'none'; script-src 'unsafe-inline'">${html}`;

test('the globals are there before the first script of a web page, a strict one and a local one', async () => {
  const { site, open } = await shareHost();
  // The script runs while the document is parsed, so `seen` holds what existed at that moment, not
  // what was added later. It is assigned without a declaration, which makes it a global that
  // `evaluate` can read afterwards.
  const html =
    '<script>seen = [host.greeting, host.argv, host.sendSync("greeting"), typeof __corvantilePost]</script>';
  site.routes['/plain'] = html;
  site.routes['/strict'] = (response) =>
    response.setHeader('content-security-policy', "default-src 'none'; script-src 'unsafe-inline'").end(html);
  // A file has no response headers, so the local page carries its policy in its markup, unlike
  // `/strict`.
  const file = join(tempFolder(), 'local.html');
  writeFileSync(file, strictPolicy(html));

  for (const address of ['/plain', '/strict', pathToFileURL(file).href]) {
    const { page } = await open(address, { pageArguments: ['--window_key=A'] });
    expect(await page.evaluate('seen'), address).toEqual([
      'welcome',
      ['--window_key=A'],
      'welcome',
      'undefined',
    ]);
  }
});

test('all three kinds of message carry structured values, in order, and name their sender', async () => {
  const { messages, open } = await shareHost();
  const received: unknown[] = [];
  // The comma expression makes the value itself the answer; `push` alone would answer with the new
  // length of the list.
  const echo =
    (kind: string) =>
    ({ page: { id } }: PageDocument, value: unknown) => (received.push([kind, id, value]), value);
  messages.on('one-way', echo('one-way'));
  messages.handleSync('sync', echo('sync'));
  messages.handle('invoke', echo('invoke'));
  const { page } = await open();

  // `tell` takes the answers apart inside the page, so that only arrays, booleans and numbers have
  // to come back through `evaluate`. For this value it gives `[true, [0, 255], true, 5]`; the
  // third item shows that a key holding undefined was kept.
  const answers = await page.evaluate(`(async () => {
    const value = { map: new Map([[1, new Set(['é'])]]), bytes: Uint8Array.of(0, 255), none: undefined, at: new Date(5) };
    const tell = (v) => [v.map.get(1).has('é'), [...v.bytes], 'none' in v, v.at.getTime()];
    host.send('one-way', value);
    return [tell(host.sendSync('sync', value)), tell(await host.invoke('invoke', value))];
  })()`);

  const value = {
    map: new Map([[1, new Set(['é'])]]),
    bytes: Uint8Array.of(0, 255),
    none: undefined,
    at: new Date(5),
  };
  // The strict comparison matters for `none: undefined`: `toEqual` would also accept a value that
  // had lost the key.
  expect(received).toStrictEqual(['one-way', 'sync', 'invoke'].map((kind) => [kind, page.id, value]));
  expect(answers).toEqual([
    [true, [0, 255], true, 5],
    [true, [0, 255], true, 5],
  ]);
});

test('a page that has replaced every built-in still calls and hears the host', async () => {
  const { messages, open } = await shareHost();
  // The event is sent before the answer is returned, so the page's listener should have set
  // `heard` by the time its `invoke` settles.
  messages.handle('echo', (page, value) => (messages.send([page], 'news', value), value));
  const { page } = await open();

  // The originals are collected first, symbol keys included; accessors are skipped, having no
  // `value`, and `owner ?? {}` covers `Reflect`, which has no prototype. While the replacements
  // stand, the script itself may use only syntax: index loops, literals and `await`. For the same
  // reason its promise is a plain object with a `then`. The `finally` block must restore
  // everything before the destructuring and `map` that follow, since both call replaced members.
  const outcome = await page.evaluate(`(async () => {
    const names = ['Array', 'ArrayBuffer', 'CustomEvent', 'Date', 'Error', 'EventTarget', 'FinalizationRegistry',
      'Function', 'Map', 'Object', 'Promise', 'Reflect', 'Set', 'String', 'WeakMap', 'WeakRef'];
    const membersOf = (owner) => Reflect.ownKeys(owner ?? {})
      .filter((key) => key !== 'constructor' && typeof Object.getOwnPropertyDescriptor(owner, key).value === 'function')
      .map((key) => [owner, key, owner[key]]);
    const builtIns = names.flatMap((name) =>
      [...membersOf(window[name]), ...membersOf(window[name].prototype), [window, name, window[name]]]);

    const value = { list: [1, { two: 2 }], map: new Map([['three', new Set([3])]]) };
    const promiseOfItsOwn = { then: (resolve) => resolve('settled') };
    let heard;
    host.on('news', (news) => { heard = news; });

    for (let i = 0; i < builtIns.length; i++) builtIns[i][0][builtIns[i][1]] = () => { throw 'replaced'; };
    try {
      const settled = await host.call(() => promiseOfItsOwn);
      const answer = await host.invoke('echo', value);
      value.outcome = [settled, answer, heard];
    } finally {
      for (let i = 0; i < builtIns.length; i++) builtIns[i][0][builtIns[i][1]] = builtIns[i][2];
    }
    const [settled, ...echoes] = value.outcome;
    return [settled, ...echoes.map(({ list, map }) => [list[1].two, map.get('three').has(3)])];
  })()`);
  expect(outcome).toEqual(['settled', [2, true], [2, true]]);
});

test('a failure reaches the page instead of leaving it waiting', async () => {
  const { messages, open } = await shareHost();
  messages.handle('fails', () => Promise.reject(new Error('no such match')));
  // The answer is itself a function, which structured cloning refuses, so the failure arises after
  // the handler has succeeded.
  messages.handle('uncloneable', () => () => {});
  messages.handleSync('fails', () => JSON.parse('{'));
  const { page } = await open();

  await expect(page.evaluate(`host.invoke('fails')`)).rejects.toThrow('no such match');
  await expect(page.evaluate(`host.invoke('uncloneable')`)).rejects.toThrow('could not be cloned');
  await expect(page.evaluate(`host.invoke('unknown')`)).rejects.toThrow("no handler for 'unknown'");
  await expect(page.evaluate(`host.sendSync('fails')`)).rejects.toThrow('JSON');
  // A one-way message has no answer that could bring the failure back, so `send` has to throw in
  // the page at once. In the other direction, `messages.send` throws to its caller in the host.
  await expect(page.evaluate(`host.send('any', () => {})`)).rejects.toThrow('could not be cloned');
  expect(() => messages.send([page], 'news', () => {})).toThrow('could not be cloned');
});

test('a broadcast reaches every live page, also one that is waiting for a synchronous answer', async () => {
  const { messages, site, open } = await shareHost();
  site.routes['/strict'] = strictPolicy('');
  const [plain, strict, gone] = await Promise.all([open(), open('/strict'), open()]);
  const pages = [plain.page, strict.page, gone.page];
  // The destroyed page stays in `pages`, so each broadcast must pass over it and still reach the
  // others.
  gone.window.destroy();
  messages.handleSync('spread', (_, text) => messages.send(pages, 'news', text, undefined));

  // The handler broadcasts before it answers, so the event is sent while this page is blocked. The
  // comma expression then counts what was heard within the same script: 0, because listeners must
  // not run in the middle of it.
  const heardMeanwhile = await strict.page.evaluate(`host.sendSync('spread', 'first'), host.heard().length`);
  messages.send(pages, 'news', 'second');

  expect(heardMeanwhile).toBe(0);
  for (const { page } of [plain, strict]) {
    // The lengths show that a trailing undefined argument counts: 'first' was sent with one and
    // arrives as two arguments, 'second' as one.
    await expect
      .poll(() => page.evaluate('host.heard().map((args) => [args[0], args.length])'))
      .toEqual([
        ['first', 2],
        ['second', 1],
      ]);
  }
});

test('a strict page whose listener asks at every event of a burst hears all of them, in order', async () => {
  const { messages, site, open } = await shareHost();
  site.routes['/strict'] = strictPolicy('');
  const { page } = await open('/strict');
  // The listener blocks on a synchronous question at each event, so further events can arrive
  // while it waits; they must neither be lost nor overtake each other. `void` keeps the result of
  // `host.on` out of the evaluation's result.
  await page.evaluate(`seen = [], void host.on('burst', ({ number }, record) => {
    host.sendSync('greeting');
    seen.push([number, record.name]);
  })`);
  const records = Array.from({ length: 4 }, (_, index) => published({ name: `record ${index}` }));
  // Each of the four records goes out ten times, as `number % 4` picks it. After numbers 9, 19, 29
  // and 39 a round trip to the page splits the burst, so that events come both in bulk and after a
  // rest.
  for (let number = 0; number < 40; number++) {
    messages.send([page], 'burst', { number }, records[number % 4]);
    if (number % 10 === 9) await page.evaluate('null');
  }
  const expected = Array.from({ length: 40 }, (_, number) => [number, `record ${number % 4}`]);
  await expect.poll(() => page.evaluate('seen')).toEqual(expected);
});

test('an answer that came during a pause settles before the event that came after it is told', async () => {
  const { messages, site, open } = await shareHost();
  site.routes['/strict'] = strictPolicy('');
  const { page } = await open('/strict');
  messages.handle('state', () => 'old');
  // The question is answered with undefined, and the event leaves only in a later turn, after that
  // answer.
  messages.handleSync('pause', (sender) => void setImmediate(() => messages.send([sender], 'state', 'new')));
  // The extra async step delays `show` by several microtasks after the answer has settled. The
  // order holds only if the event is told after those have run. `push` returns the new length, so
  // the second state resolves the promise.
  const states = await page.evaluate(`new Promise((resolve) => {
    const states = [];
    const show = (state) => states.push(state) === 2 && resolve(states);
    host.on('state', show);
    host.invoke('state').then(async (state) => state).then(show);
    host.sendSync('pause');
  })`);
  expect(states).toEqual(['old', 'new']);
});

test('a page gets its synchronous answer while a navigation is under way', async () => {
  const { site, messages, open } = await shareHost();
  const answered = new Promise((resolve) => messages.on('answered', (_, answer) => resolve(answer)));
  // The route's handler is `resolve` itself: it reports that the request came and never ends the
  // response, which keeps the navigation under way.
  const requested = new Promise((resolve) => (site.routes['/stalls'] = resolve));

  const { page } = await open();

  await page.evaluate(
    ` void setInterval(() => window.leaving && host.send('answered', host.sendSync('greeting')), 200)`,
  );
  // The timer lets this evaluation return before the navigation starts. The interval sends nothing
  // until `leaving` is set, so an answer that arrives was asked for after that.
  await page.evaluate(`void setTimeout(() => { location.href = '/stalls'; leaving = true })`);
  await requested;

  expect(await answered).toBe('welcome');
});

test('a strict page still gets synchronous answers after a navigation was prevented', async () => {
  const { site, open } = await shareHost();
  site.routes['/strict'] = strictPolicy('');
  const { page } = await open('/strict');
  page.on('will-navigate', (_, event) => event.preventDefault());

  // `next` comes first in the list, so it is already listening when the page assigns its location.
  await Promise.all([next(page, 'will-navigate'), page.evaluate(`location.href = '/elsewhere'`)]);

  await expect.poll(() => page.evaluate(`host.sendSync('greeting')`), { timeout: 3000 }).toBe('welcome');
});

test('an answer for the previous document never reaches the next', async () => {
  const { messages, open } = await shareHost();
  const questions: PromiseWithResolvers<string>[] = [];
  // `push` returns the new length, so the index less one is the question just added: the first
  // call returns 1 and uses entry 0.
  messages.handle('slow', () => questions[questions.push(Promise.withResolvers()) - 1]!.promise);
  const { page } = await open();
  await page.evaluate(`void host.invoke('slow')`);
  page.reload();
  await next(page, 'load-finished');

  const answer = page.evaluate(`host.invoke('slow')`);
  await expect.poll(() => questions.length).toBe(2);
  // The stale answer goes out first, so if it were matched to the new document's question, it
  // would win over the fresh one.
  questions[0]!.resolve('stale');
  questions[1]!.resolve('fresh');

  expect(await answer).toBe('fresh');
});

test('frames get no bridge, and "navigated" comes before the first message of a document', async () => {
  const { site, messages, create } = await shareHost();
  site.routes['/frame'] = '<script>parent.postMessage(typeof host, "*")</script>';
  // The listener stands before the frames in the markup, so neither frame's message can come too
  // early. One frame shares the page's origin, the other does not.
  site.routes['/page'] = `<script>kinds = []; onmessage = ({ data }) => kinds.push(data)</script>
    <iframe src="/frame"></iframe><iframe src="${site.foreignOrigin}/frame"></iframe>`;
  // `create` gives a page that has not been sent to the address yet, which leaves time to listen
  // for its first events.
  const { page } = create();
  const order: string[] = [];
  page.on('navigated', (url) => order.push(`navigated ${url}`));
  messages.on('hello', (_, url) => order.push(`hello ${String(url)}`));

  await page.load(`${site.origin}/page`);

  await expect.poll(() => page.evaluate('kinds')).toEqual(['undefined', 'undefined']);
  expect(order).toEqual([`navigated ${site.origin}/page`, `hello ${site.origin}/page`]);
});

test('functions and promises cross between the worlds, data is copied, and the page cannot listen in', async () => {
  const { site, open } = await shareHost();
  // The page swaps in counting versions of the functions with which events are dispatched.
  // `overheard` stays 0 only if calls across the worlds never go through them.
  site.routes['/page'] = `<script>
    overheard = 0;
    EventTarget.prototype.dispatchEvent = CustomEvent = function () { overheard++ };
  </script>`;
  const { page } = await open();

  // Pushing 'forged' changes only the list that this call of `host.heard()` returned, so the later
  // call still gives an empty one. `identity` checks that a function keeps its identity when it
  // crosses, and when it crosses and returns.
  const results = await page.evaluate(`(async () => {
    const listener = () => {};
    const failure = (run) => { try { run() } catch (error) { return error.message } };
    host.heard().push('forged');
    return {
      nested: host.call((tools) => tools.double(21), { double: (n) => n * 2 }),
      awaited: await host.call(async () => ({ later: () => 'yes' })).then(({ later }) => later()),
      rejected: await host.call(() => Promise.reject(new RangeError('far'))).catch((error) => error.name),
      thrown: failure(() => host.call(() => { throw new Error('mine') })),
      node: failure(() => host.call(listener, document.body)),
      identity: [host.isSame(listener, listener), host.call(() => listener) === listener],
      heard: host.heard(),
      overheard,
    };
  })()`);

  expect(results).toEqual({
    nested: 42,
    awaited: 'yes',
    rejected: 'RangeError',
    thrown: 'mine',
    node: 'An object could not be cloned.',
    identity: [true, true],
    heard: [],
    overheard: 0,
  });
});

test("the bridge script hears the page's errors and unhandled rejections", async () => {
  const { site, messages, open } = await shareHost();
  site.routes['/page'] =
    `<script>Promise.reject(new Error('late'))</script>\n<script>throw new Error('early')</script>`;
  const heard = (channel: string) =>
    new Promise((resolve) => messages.on(channel, (_, value) => resolve(value)));
  // Both channels need their listeners before the page opens, because its scripts fail while it
  // loads.
  const [error, rejection] = [heard('page-error'), heard('page-rejection')];

  await open();

  expect(await error).toMatchObject({
    message: 'Uncaught Error: early',
    stack: expect.stringContaining('/page:2'),
    lineno: 2,
  });
  expect(await rejection).toMatchObject({ message: 'late', stack: expect.stringContaining('/page:1') });
});
