/*
 * Checks when `installUpdate` starts a prepared installer, and which one. Each test gets an app at
 * 1.0.0 with 1.1.0 downloaded, then changes the feed, the app's version or the state of the
 * computer and sends requests one after another. The record and notes on disk carry over from one
 * request to the next, so the order of the calls within a test matters.
 */
import { existsSync, rmSync, writeFileSync } from 'node:fs';
import { INSTALLER_AT_WORK } from '@corvantile/installers/install-request';
import { hasHadItsStart } from '@corvantile/installers/pending-record';
import type { Release } from '@corvantile/stand-ins/update-feed/update-feed';
import { expect, test, vi } from 'vitest';
import { type InstallRequest, installUpdate } from './install';
import { releaseLock } from './lock';
import { setUpUpdater, write } from './updater.fixture';

const STARTING: InstallRequest = { occasion: 'starting', isUnasked: false };
const FAILING: InstallRequest = { occasion: 'failing', isUnasked: false };
const BROKEN: InstallRequest = { occasion: 'broken', isUnasked: false };

/** With an installer for 1.1.0 prepared. */
async function setUp(details?: Partial<Release>) {
  const bed = await setUpUpdater();
  const { run, feed, files, started } = bed;
  write(files.packageDescription, '{"version":"1.0.0"}');
  feed.publish('1.1.0', details);
  await bed.update();
  return {
    ...bed,
    /** The names of the installers that this has started. */
    async install(request: InstallRequest) {
      // `started` grows over the whole test, so only what this call adds is looked at.
      const before = started.length;
      const code = await installUpdate(run, request);
      // As at the end of its process.
      for (const lock of [files.lock, files.installLock]) releaseLock(lock, run.log);
      const names = started.slice(before).map((path) => path.slice(files.installers.length + 1));
      // Holds only as long as no earlier installer counts as running, for then the code would be
      // INSTALLER_AT_WORK without a new start.
      expect(code).toBe(names.length > 0 ? INSTALLER_AT_WORK : 0);
      // An empty string means that nothing was started.
      return names.join();
    },
  };
}

const SETUP = 'Corvantile-Setup-1.1.0.exe';

test('an installer runs once by itself, and again only where an app fails that the player has started', async () => {
  const { install } = await setUp();
  expect(await install({ ...STARTING, isUnasked: true })).toBe(SETUP);
  // Unasked, even a failing or broken app may not repeat an installer that has had its start. With
  // the player behind the request, `mayRunAgain` lets it through.
  const unasked = [FAILING, BROKEN].map((request) => ({ ...request, isUnasked: true }));
  for (const request of [STARTING, ...unasked]) expect(await install(request)).toBe('');
  for (const request of [FAILING, BROKEN]) expect(await install(request)).toBe(SETUP);
});

test('a start of an app that works takes what its maker has not taken back, though a later one is out', async () => {
  const { install, feed, update } = await setUp();
  // The feed has gone back below the prepared 1.1.0, so `isWithdrawn` holds.
  feed.publish('1.0.0');
  expect(await install(STARTING)).toBe('');
  // Same number but another digest: `isReplaced` holds, and an app that works waits until `update`
  // has fetched the new file.
  feed.publish('1.1.0', { installer: Buffer.from('a better one') });
  expect(await install(STARTING)).toBe('');
  await update();
  feed.publish('1.2.0');
  expect(await install(STARTING)).toBe(SETUP);
});

test('a feed that does not answer holds up no installer', async () => {
  const { install, feed } = await setUp();
  // The look at the feed gives up after its own short limit, and without an answer nothing counts
  // as taken back.
  feed.site.misbehave('stall');
  expect(await install(STARTING)).toBe(SETUP);
});

test('an app that fails at every start takes an older version too, which no look at the feed drops', async () => {
  const { install, feed, files, env, computer, update } = await setUp();
  const appIs = (version: string) => {
    write(files.packageDescription, JSON.stringify({ version }));
    // `installUpdate` reads the version with an empty environment and so from the file, while
    // `readAppVersion` prefers this variable wherever it is given one.
    env.APP_VERSION = version;
  };
  appIs('1.2.0');
  feed.site.misbehave('refuse');
  expect(await install(FAILING)).toBe('');
  feed.site.behave();
  const { startInstaller } = computer;
  // A refused start writes the record back without `silentInstall`, so the installer is still
  // unused when STARTING comes below.
  computer.startInstaller = () => Promise.reject(new Error('EACCES'));
  expect(await install(FAILING)).toBe('');
  computer.startInstaller = startInstaller;
  await update();
  expect(await install(STARTING)).toBe(SETUP);

  appIs('1.1.0');
  // The prepared version is now the failing one itself and has had its start, so running it again
  // would change nothing.
  expect(await install(FAILING)).toBe('');
  // Its maker may also replace it under the same number.
  feed.publish('1.1.0', { installer: Buffer.from('a better one') });
  expect(await install(FAILING)).toBe(SETUP);
});

test('an app that keeps failing has a damaged installer fetched anew soon, and then ever later', async () => {
  const { install, feed } = await setUp();
  feed.publish('1.2.0', { fault: 'wrong-digest' });
  const begin = Date.now();
  const now = vi.spyOn(Date, 'now');
  const fetchedAt: number[] = [];
  for (let minute = 0; minute < 40; minute++) {
    // The wait is measured with `Date.now`, so 40 minutes pass here at once.
    now.mockReturnValue(begin + minute * 60_000);
    const before = feed.downloads().length;
    await install({ ...FAILING, isUnasked: true });
    if (feed.downloads().length > before) fetchedAt.push(minute);
  }
  // The wait after each download doubles from 2 minutes: 0 + 2 = 2, + 4 = 6, + 8 = 14, + 16 = 30.
  // The next would be due at 62, after the loop has ended.
  expect(fetchedAt).toEqual([0, 2, 6, 14, 30]);
});

test("an app that can't load gets the latest version, its own too, or else what is prepared", async () => {
  const { install, feed, files } = await setUp();
  // The failed download leaves 1.1.0 prepared, and a later release in the feed doesn't take it
  // back.
  feed.publish('1.2.0', { fault: 'wrong-digest' });
  expect(await install(BROKEN)).toBe(SETUP);
  feed.publish('1.0.0');
  expect(await install(BROKEN)).toBe('Corvantile-Setup-1.0.0.exe');
  // An installer that was cut off has left nothing.
  rmSync(files.packageDescription);
  // Without a package description the app's version is unknown, which a broken app's request
  // doesn't need.
  feed.publish('0.9.0');
  expect(await install(BROKEN)).toBe('Corvantile-Setup-0.9.0.exe');
});

test('none starts beside a game, none where the app has come up after all, and none that was damaged', async () => {
  const { install, computer, files, feed, record } = await setUp();
  const requests = [STARTING, FAILING, BROKEN];
  computer.isGameRunning = () => true;
  // STARTING marks the record before it sees the game and then takes the mark back; otherwise the
  // later requests would find a used installer.
  for (const request of requests) expect(await install(request)).toBe('');
  computer.isGameRunning = () => false;
  computer.isAppRunning = async () => true;
  // STARTING is left out because the app is naturally running then, and `isFree` doesn't ask about
  // it.
  for (const request of requests.slice(1)) expect(await install(request)).toBe('');
  computer.isAppRunning = async () => false;
  writeFileSync(record().path, 'damaged');
  expect([await install(STARTING), existsSync(files.pending)]).toEqual(['', false]);
  // The elements are evaluated in order, so the count includes the download that BROKEN has just
  // made: one from `setUp` and this one.
  expect([await install(BROKEN), feed.downloads().length]).toEqual([SETUP, 2]);
});

test('an app that starts waits for one look at the programs, and if that takes too long, for no other', async () => {
  const { install, computer, record } = await setUp();
  const isGameRunning = vi.fn(() => true);
  computer.isGameRunning = isGameRunning;
  expect(await install(STARTING)).toBe('');
  const seen: boolean[] = [];
  isGameRunning.mockImplementation(() => {
    // What a kill at this moment leaves.
    seen.push(hasHadItsStart(record()));
    return false;
  });
  // A single entry proves that there was one look, and its `true` that the record was marked
  // before it. After a kill there, the next start wouldn't wait again.
  expect([await install(STARTING), seen]).toEqual([SETUP, [true]]);
});

// A first refusal is forgiven on either occasion. At the second, STARTING leaves the mark of a
// start in place, so tries three and four never happen, while a failing app goes on trying.
test.each([
  [STARTING, 2],
  [{ ...FAILING, isUnasked: true }, 4],
])('with %j, an installer that does not start is tried %i times out of four', async (request, tries) => {
  const { install, computer } = await setUp();
  const startInstaller = vi.fn(() => Promise.reject(new Error('EACCES')));
  computer.startInstaller = startInstaller;
  for (let times = 0; times < 4; times++) expect(await install(request)).toBe('');
  expect(startInstaller).toHaveBeenCalledTimes(tries);
});

test('while an installer works, none is started', async () => {
  const { install, computer, run, started } = await setUp();
  expect(await install(STARTING)).toBe(SETUP);
  computer.isRunning = () => true;
  // Calls `installUpdate` directly, since `install` expects code 0 when nothing new was started.
  expect([await installUpdate(run, BROKEN), started.length]).toEqual([INSTALLER_AT_WORK, 1]);
});
