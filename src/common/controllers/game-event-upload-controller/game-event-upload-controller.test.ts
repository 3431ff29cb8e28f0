import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { inflateRawSync } from 'node:zlib';
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { type GameDataEvent, GameDateEventSources } from '@corvantile/corv-shared/desktop/events/game-events';
import { dispose } from '@corvantile/framework/disposable';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { jsonBody, Site } from '@corvantile/stand-ins/kit/site';
import { loggedText } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, it, vi } from 'vitest';
import { GAME_EVENTS_DB_FILE } from '../../core/files/user-data-files';
import { GameEventStore, MAX_ROWS } from './game-event-store';
import {
  BURST_WINDOW_MS,
  FLUSH_INTERVAL_MS,
  GameEventUploadControllerImpl,
  UPLOAD_LIMIT_MS,
} from './game-event-upload-controller.impl';

/**
 * The timestamp rises with the number, so a row's age tells which event it is: number 450 has
 * 1450.
 */
const eventNo = (n: number): GameDataEvent => {
  return {
    uuid: `id-${n}`,
    timestamp: 1000 + n,
    game: 'deadlock',
    type: GameDateEventSources.GEP,
    payload: { n },
  };
};
const events = (count: number) => Array.from({ length: count }, (_, n) => eventNo(n));

async function setUp() {
  const runtime = new ScriptedRuntime(tempFolder());
  const { clock, bus, own } = testBed();
  const site = own(await Site.start());
  const env = testEnv({ GAME_EVENTS_UPLOAD_API: site.route('/events', () => new Response()) });
  const file = join(runtime.app.paths.userData, GAME_EVENTS_DB_FILE);
  // Read anew at each call of the stubs in `start`, so a test can change the user while the
  // uploader runs.
  const user = { token: 'token' as string | null, uid: 'player-1' as string | null };
  mkdirSync(runtime.app.paths.userData);
  // Opens a connection of its own for each query, so it sees what is committed to the file and not
  // what the uploader holds in memory.
  const query = (sql: string) => {
    using db = new DatabaseSync(file);
    return db.prepare(sql).all();
  };
  return {
    bus,
    clock,
    site,
    file,
    user,
    query,
    pending: () => query('SELECT UUID FROM GameDataEvents WHERE status = 1').map(({ UUID }) => UUID),
    // Refused and stalled requests are in here too, so an event that is sent again shows up twice.
    batches: () => site.requests().map((request) => jsonBody<{ events: GameDataEvent[] }>(request).events),
    raise: (...raised: GameDataEvent[]) =>
      raised.forEach((event) => bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_EVENT, event)),
    // Stands for an earlier run: the store is closed on return, and the rows have no user, so
    // whoever is signed in may upload them.
    leaveBehind(stored: GameDataEvent[]) {
      using store = new GameEventStore(file);
      store.save(stored, null);
    },
    async start() {
      const auth = { getCurrentAuthCredentials: async () => user.token };
      const account = { getData: () => ({ uid: user.uid }) as AccountData };
      const uploader = own(new GameEventUploadControllerImpl(bus, auth, account, env, runtime, clock));
      await clock.advance(0);
      return uploader;
    },
  };
}

it('stores an event and uploads it at once, and only once', async () => {
  const { clock, site, query, pending, batches, raise, start } = await setUp();
  const uploader = await start();
  raise(eventNo(1));
  // Nothing is awaited since the event was raised, so the row has to be written during the
  // dispatch itself.
  expect(pending()).toEqual(['id-1']);
  await expect.poll(pending).toEqual([]);
  // With the event marked as uploaded this finds nothing to send; otherwise a second batch would
  // show below.
  await uploader.flush();

  expect(batches()).toEqual([[{ ...eventNo(1), sentAt: clock.now() }]]);
  expect(site.requests()[0]?.headers).toMatchObject({
    authorization: 'token',
    'content-type': 'application/json',
    'user-agent': 'corvantile-ow-electron',
  });
  const [row] = query('SELECT * FROM GameDataEvents');
  expect(row).toMatchObject({ UUID: 'id-1', game: 'deadlock', type: 'GEP', timestamp: 1001, status: 2 });
  expect(inflateRawSync(row?.payload as Uint8Array).toString()).toBe('{"n":1}');
  expect(query('PRAGMA auto_vacuum')).toEqual([{ auto_vacuum: 1 }]);
});

// Event 0 belongs to player-1 and event 1 to nobody. Both are refused, so both are still pending
// at the sign-out, after which only player-1 may send event 0 and no one event 1.
it("keeps what one user's game has told from the next user, and for himself if he is known", async () => {
  const { bus, clock, site, user, pending, raise, start } = await setUp();
  const uploader = await start();
  site.misbehave('refuse');
  for (const [n, uid] of ['player-1', null].entries()) {
    user.uid = uid;
    raise(eventNo(n));
    await expect.poll(() => site.requests()).toHaveLength(n + 1);
    // Lets the burst window pass, so that the next event gets a request of its own instead of
    // being gathered.
    await clock.advance(BURST_WINDOW_MS);
  }
  site.behave();
  // Until now the event without a user would have gone out with anybody's flush, as `pendingAfter`
  // also selects rows whose user is null.
  bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
  for (const uid of [null, 'player-2']) {
    user.uid = uid;
    await uploader.flush();
    expect(pending()).toEqual(['id-0', 'id-1']);
  }
  user.uid = 'player-1';
  await uploader.flush();
  expect(pending()).toEqual(['id-1']);
});

it('never waits for the disk, which may be busy for longer than the watchdog has patience', async () => {
  // Taken before the spy replaces it, as the mock would otherwise call itself.
  const { exec } = DatabaseSync.prototype;
  const waits: unknown[] = [];
  using _watched = vi.spyOn(DatabaseSync.prototype, 'exec').mockImplementation(function (
    this: DatabaseSync,
    sql,
  ) {
    exec.call(this, sql);
    // Reads the setting by `prepare`, since `exec` is being watched and would recurse. The reading
    // follows each statement, so even the first one has to have switched syncing off.
    waits.push(this.prepare('PRAGMA synchronous').get()?.synchronous);
  });
  const { leaveBehind } = await setUp();
  leaveBehind(events(1));
  // 0 is OFF. Comparing sets also fails when nothing was recorded, as the set would then be empty.
  expect(new Set(waits)).toEqual(new Set([0]));
});

it('gathers a burst into few requests, and stores what is still gathered when the app quits', async () => {
  const { clock, pending, batches, raise, start } = await setUp();
  const uploader = await start();
  raise(...events(131));
  await clock.advance(BURST_WINDOW_MS);
  await expect.poll(pending).toEqual([]);
  // The first event goes out at once and the other 130 are gathered, then split into 100 and 30.
  // These may arrive in either order, so only the lengths are compared.
  expect(batches().map(({ length }) => length)).toEqual(expect.arrayContaining([1, 100, 30]));

  raise(eventNo(200));
  dispose(uploader);
  // No await stands between raising and this check, so the row must be in the file by the time
  // `dispose` returns.
  expect(pending()).toEqual(['id-200']);
});

it('keeps events while nobody is signed in, then sends them oldest first in batches', async () => {
  const { clock, user, pending, batches, raise, start } = await setUp();
  user.token = null;
  await start();
  raise(...events(250));
  await clock.advance(FLUSH_INTERVAL_MS);
  expect(batches()).toEqual([]);

  user.token = 'token';
  await clock.advance(FLUSH_INTERVAL_MS);
  await expect.poll(pending).toEqual([]);
  // Here the order is fixed, unlike after a burst: one flush sends its batches one after another,
  // 100 + 100 + 50.
  expect(batches().map(({ length }) => length)).toEqual([100, 100, 50]);
  expect(batches().flat()).toMatchObject(events(250));
});

it('ends a flush at a batch that is refused, and keeps it', async () => {
  const { site, pending, batches, leaveBehind, start } = await setUp();
  leaveBehind(events(250));
  site.misbehave('refuse');
  await start();
  await expect
    .poll(loggedText)
    .toContain(
      '(100 items), will retry: Error: server responded 503 Service Unavailable: Service unavailable',
    );
  // The first 100 are refused, so the other 150 are not even tried, and all 250 stay pending.
  expect([batches().length, pending().length]).toEqual([1, 250]);
});

it('asks an endpoint that refuses everything more and more seldom', async () => {
  const { clock, site, batches, leaveBehind, start } = await setUp();
  leaveBehind(events(1));
  site.misbehave('refuse');
  await start();
  const failures = () => loggedText().split('will retry').length - 1;
  // Each step waits until every request so far has logged its failure. Otherwise the clock could
  // run ahead of an upload that is still open, and a retry would be missed.
  for (const end = clock.now() + HOUR; clock.now() < end; await clock.advance(FLUSH_INTERVAL_MS))
    await expect.poll(failures).toBe(batches().length);
  expect(batches().length).toBeLessThan(12);
});

// Event 0 hangs from the start and event 1 from one second before the first limit. When that limit
// ends, event 0 is free to be sent again, while event 1 is still on its way and must be left out.
it('is held up by no upload that hangs, and sends nothing that is still on its way', async () => {
  const { clock, site, pending, batches, raise, leaveBehind, start } = await setUp();
  leaveBehind([eventNo(0)]);
  site.misbehave('stall');
  const uploader = await start();
  await expect.poll(batches).toHaveLength(1);
  await clock.advance(UPLOAD_LIMIT_MS - 1000);
  raise(eventNo(1));
  await expect.poll(batches).toHaveLength(2);
  site.behave();

  await clock.advance(1000);
  raise(eventNo(2));
  await expect.poll(pending).toEqual(['id-0', 'id-1']);
  await uploader.flush();
  // Event 0 went with this flush; event 1 has most of its time left, and sending it now could
  // deliver it twice.
  expect(pending()).toEqual(['id-1']);
  await clock.advance(UPLOAD_LIMIT_MS);
  await uploader.flush();
  await expect.poll(pending).toEqual([]);
});

it('opens few requests to a server that hangs, and sends later what came meanwhile', async () => {
  const { clock, site, pending, batches, raise, start } = await setUp();
  site.misbehave('stall');
  const uploader = await start();
  for (const event of events(20)) {
    raise(event);
    await clock.advance(BURST_WINDOW_MS);
  }
  await expect.poll(batches).not.toHaveLength(0);
  // Runs out the time of the hanging requests, so that the flush can take up their events again.
  await clock.advance(UPLOAD_LIMIT_MS);
  site.behave();

  await uploader.flush();
  await expect.poll(pending).toEqual([]);
  // A request for each event would make 20, so most events have to wait in the store while the
  // server hangs.
  expect(batches().length).toBeLessThan(10);
});

it('takes no redirect for a receipt', async () => {
  const { site, pending, raise, start } = await setUp();
  // The portal answers with status 200. A client that followed the redirect would take this for
  // success and mark the event as uploaded though the endpoint never got it.
  const portal = site.route('/portal', () => new Response('Welcome'));
  site.route('/events', () => Response.redirect(portal));
  await start();
  raise(eventNo(1));
  await expect.poll(loggedText).toContain('upload failed (1 items)');
  expect(pending()).toEqual(['id-1']);
});

it('gets a backlog through a line that is slower than the first limit', async () => {
  const { clock, site, pending, batches, leaveBehind, start } = await setUp();
  const { promise: lateUntil, resolve: answer } = Promise.withResolvers<void>();
  leaveBehind(events(3));
  site.misbehave({ lateUntil });
  await start();
  await expect.poll(batches).toHaveLength(1);
  await clock.advance(FLUSH_INTERVAL_MS);
  await expect.poll(batches).toHaveLength(2);
  // Longer than the limit that ended the first attempt, so a later attempt has to be granted more
  // time for the answer to count.
  await clock.advance(UPLOAD_LIMIT_MS + 2000);
  answer();
  await expect.poll(pending).toEqual([]);
});

it('prunes the oldest rows, uploaded or not', async () => {
  const { user, query, leaveBehind, start } = await setUp();
  user.token = null;
  leaveBehind(events(MAX_ROWS + 450));
  await start();
  // Of the events 0 to `MAX_ROWS` + 449 the first 450 go, which leaves 1000 + 450 as the oldest
  // timestamp. Without a token nothing was uploaded, so being pending does not protect a row.
  await expect
    .poll(() => query('SELECT count(*) AS count, min(timestamp) AS oldest FROM GameDataEvents'))
    .toEqual([{ count: MAX_ROWS, oldest: 1450 }]);
});

it('reclaims an old file, reads its plain payloads, and sends null for a damaged one', async () => {
  const { query, pending, batches, start } = await setUp();
  // The table exists before auto-vacuum is asked for, so the setting takes effect only through a
  // `VACUUM`. The `user` column is lacking and has to be added.
  query('CREATE TABLE GameDataEvents (UUID, game, type, timestamp, payload, status DEFAULT 1, created_at)');
  query(`INSERT INTO GameDataEvents (UUID, payload) VALUES ('plain', '{"a":1}'), ('damaged', x'ffff')`);
  await start();
  await expect.poll(pending).toEqual([]);
  expect(batches().flat()).toMatchObject([{ payload: { a: 1 } }, { payload: null }]);
  expect(query('PRAGMA auto_vacuum')).toEqual([{ auto_vacuum: 1 }]);
});

// Each row gives the bytes to overwrite, from the first number up to but without the second. The
// second case leaves the first 4096 bytes whole, so the damage lies behind an intact head.
it.for<[string, number, number]>([
  ['that is none', 0, 100_000],
  ['of which a part is damaged', 4096, 100_000],
  ['whose damaged head forbids to write', 18, 19],
  ['whose damaged head names an unknown format', 44, 48],
])('puts a database aside %s, and stores what comes then', async ([, from, to]) => {
  const { file, user, pending, raise, leaveBehind, start } = await setUp();
  user.token = null;
  // Makes the file longer than 100,000 bytes, as `fill` throws when its range ends beyond the
  // buffer.
  leaveBehind(events(3000));
  writeFileSync(file, readFileSync(file).fill('x', from, to));
  const uploader = await start();
  await uploader.flush();
  raise(eventNo(1));
  // Only the new event is pending: the 3000 old ones went with the file that was put aside.
  expect([pending(), existsSync(`${file}.unreadable`)]).toEqual([['id-1'], true]);
});

it('still uploads when the database cannot be opened', async () => {
  const { clock, file, batches, raise, start } = await setUp();
  // A folder in the place of the file makes opening fail.
  mkdirSync(file);
  await start();
  raise(eventNo(1));
  await expect.poll(batches).toMatchObject([[eventNo(1)]]);
  await clock.advance(UPLOAD_LIMIT_MS);
  expect(loggedText()).toContain('failed to init GameDataEvents DB: ');
});
