/*
 * Runs whole update checks against a feed that the tests publish to, and judges them by exit code,
 * last log line, stored files, pending record and the downloads that the feed has counted. State
 * carries over between the runs of one test, so a second run shows what the first has left behind.
 * Changes to the environment, the feed or the files between two runs stand for what may happen on
 * a player's computer meanwhile.
 */
import { hash } from 'node:crypto';
import fs, { existsSync, mkdirSync, readFileSync, rmSync, type StatsFs, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { PLAYED_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import { GAME_PROGRAMS as PROGRAMS } from '@corvantile/platform/overlay/windows/games/known-games';
import type { Fault } from '@corvantile/stand-ins/kit/site';
import type { Release } from '@corvantile/stand-ins/update-feed/update-feed';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { expect, test, vi } from 'vitest';
import { GAME_PROGRAMS } from './running-game';
import { setUpUpdater, write } from './updater.fixture';

test('a newer installer is stored and recorded once, and older ones go', async () => {
  const { env, feed, files, update, stored, record } = await setUpUpdater();
  const release = feed.publish('1.2.0');
  const path = join(files.installers, release.path);
  // Two leftovers that must go, one with its extension in capitals and one half-written, and a
  // foreign file that must stay.
  for (const name of ['Old.EXE', 'Killed.exe.part', 'notes.txt']) write(join(files.installers, name), '');

  expect(await update()).toEqual({ code: 0, lastLine: 'done' });
  expect(readFileSync(path)).toEqual(release.installer);
  const sha512 = hash('sha512', release.installer, 'base64');
  expect(record()).toEqual({ appVersion: '1.0.0', path, version: '1.2.0', sha512 });
  expect(stored()).toEqual([release.path, 'notes.txt']);

  // This field isn't the update check's own. The changed app version below forces the record to be
  // rewritten, and the field must survive that.
  const silentInstall = { version: '1.2.0' };
  write(files.pending, JSON.stringify({ ...record(), silentInstall }));
  env.APP_VERSION = '1.1.0';
  await update();
  expect(record()).toEqual({
    appVersion: '1.1.0',
    path,
    version: '1.2.0',
    sha512,
    silentInstall,
  });
  // One entry for two runs: the second only rewrote the record and loaded nothing.
  expect(feed.downloads().map(({ headers }) => headers['user-agent'])).toEqual(['corvantile-ow-electron']);
});

test('an installer that was replaced under its name is fetched anew; old ones go from folders too', async () => {
  const { feed, files, update } = await setUpUpdater();
  feed.publish('1.1.0', { path: 'old/setup.exe' });
  await update();
  const { path } = feed.publish('1.2.0', { path: 'new/setup.exe' });
  await update();
  // Version and path are those of the record, so only the digest tells that the file on the disk
  // is outdated.
  feed.publish('1.2.0', { path, installer: Buffer.from('a better one') });
  await update();
  expect(readFileSync(join(files.installers, path), 'utf8')).toBe('a better one');
  expect(existsSync(join(files.installers, 'old/setup.exe'))).toBe(false);
});

test('a release that its maker has taken back is not installed', async () => {
  const { feed, files, update } = await setUpUpdater();
  feed.publish('1.1.0');
  await update();
  // The app itself is 1.0.0, so nothing newer is on offer and the prepared 1.1.0 counts as
  // withdrawn.
  feed.publish('1.0.0');
  // While the feed can't be read, nobody knows of a withdrawal: the run aborts before it compares
  // versions, and the record stays.
  feed.site.misbehave('refuse');
  await update();
  expect(existsSync(files.pending)).toBe(true);
  feed.site.behave();
  expect((await update()).code).toBe(0);
  expect(existsSync(files.pending)).toBe(false);
});

test.each<[string, Partial<Release>, (installer: string) => void]>([
  ["isn't what the feed names", { fault: 'wrong-digest' }, () => {}],
  ['a virus scanner has taken', {}, (installer) => rmSync(installer)],
  ['the disk had no room for', {}, () => {}],
])('an installer that %s is left for hours, unless asked for or replaced', async (fault, details, spoil) => {
  const { env, feed, files, update } = await setUpUpdater();
  const statfs = spyOnNode(fs, 'statfsSync');
  // One free block of 4096 bytes is too little, so the download ends as soon as its size is
  // announced. The request has reached the feed all the same and counts as a download.
  if (fault.includes('room')) statfs.mockReturnValue({ bavail: 1, bsize: 4096 } as StatsFs);
  // Moves the end of the last download into the past instead of waiting, runs the updater, and
  // gives the number of downloads which that run has added.
  const lookAgainAfter = async (hours: number) => {
    const before = feed.downloads().length;
    const note = JSON.parse(readFileSync(files.lastDownload, 'utf8'));
    write(files.lastDownload, JSON.stringify({ ...note, endedAt: Date.now() - hours * 3_600_000 }));
    await update();
    return feed.downloads().length - before;
  };
  const { path } = feed.publish('1.1.0', details);
  await update();
  spoil(join(files.installers, path));
  expect(await lookAgainAfter(5)).toBe(0);
  env.ASKED_BY_USER = 'true';
  expect(await lookAgainAfter(5)).toBe(1);

  delete env.ASKED_BY_USER;
  // The download that was asked for may have stored the installer again, so it has to be spoilt
  // once more.
  spoil(join(files.installers, path));
  expect(await lookAgainAfter(5)).toBe(0);
  statfs.mockRestore();
  // The version is the same but the digest is new, so the bad experience with the old file doesn't
  // count, even with no time passed.
  feed.publish('1.1.0', { installer: Buffer.from('a sound one') });
  expect(await lookAgainAfter(0)).toBe(1);
  expect(readFileSync(join(files.installers, path), 'utf8')).toBe('a sound one');
});

test('an installer that lies on the disk is used, also when its record is gone', async () => {
  const { feed, files, update, record } = await setUpUpdater();
  feed.publish('1.1.0');
  await update();
  // The second run recognises the file by its digest and must write an equal record, with the
  // feed's count still at one.
  const before = record();
  rmSync(files.pending);
  await update();
  expect([record(), feed.downloads().length]).toEqual([before, 1]);
});

test('no installer is downloaded during a game, unless the player has asked', async () => {
  const { env, feed, computer, update } = await setUpUpdater();
  feed.publish('1.1.0');
  computer.isGameRunning = () => true;
  expect(await update()).toEqual({ code: 0, lastLine: 'a game is running, download put off' });
  expect(feed.downloads()).toEqual([]);
  env.ASKED_BY_USER = 'true';
  expect((await update()).lastLine).toBe('done');
});

test('a match that begins during a download gets the line, unless the player has asked', async () => {
  const { env, feed, files, computer, update, stored } = await setUpUpdater();
  const now = performance.now.bind(performance);
  // Time runs a hundred times faster, so the five seconds between progress reports pass in 50 ms.
  // The real clock is bound beforehand, or the replacement would call itself.
  vi.spyOn(performance, 'now').mockImplementation(() => now() * 100);
  feed.publish('1.1.0', { fault: 'trickles' });
  // The game starts once the feed has seen the request. The check before the download thus passes,
  // and the one at a progress report has to stop it.
  computer.isGameRunning = () => feed.downloads().length > 0;
  expect(await update()).toEqual({ code: 0, lastLine: 'a game is running, download put off' });
  expect([stored(), existsSync(files.pending)]).toEqual([[], false]);

  env.ASKED_BY_USER = 'true';
  expect((await update()).lastLine).toBe('done');
});

test('the updater knows every program that holds a match for the app', () => {
  // Sets compare in both directions: a program missing here fails the test, and so does one too
  // many, while order and repetition don't matter.
  const programs = PLAYED_GAME_IDS.flatMap((id) => PROGRAMS[id].executables);
  expect(new Set(GAME_PROGRAMS)).toEqual(new Set(programs));
});

test('the installed app names its version, its feed and its channel', async () => {
  const { env, feed, files, update } = await setUpUpdater();
  delete env.APP_VERSION;
  expect(await update()).toEqual({ code: 1, lastLine: 'cannot get current app version, abort' });

  write(files.packageDescription, '{"version":"2.0.0"}');
  write(files.updateConfig, `url: ${feed.site.origin}/next//\nchannel: beta`);
  // This route is hit only if the slashes at the end of the address are dropped and the channel
  // gives the file its name.
  feed.site.route('/next/beta.yml', () => Response.redirect(`${feed.url}latest.yml`));
  feed.publish('2.0.0-beta.1');
  // A pre-release ranks below its final version, so 2.0.0-beta.1 is no update for 2.0.0.
  expect(await update()).toEqual({
    code: 0,
    lastLine: 'no update needed (current 2.0.0 >= remote 2.0.0-beta.1)',
  });
  expect(existsSync(files.pending)).toBe(false);
});

test('without an address there is nothing to look at', async () => {
  const { env, update } = await setUpUpdater();
  delete env.UPDATE_URL;
  expect(await update()).toEqual({ code: 1, lastLine: 'no base url available, abort' });
});

test('a feed that is cut off in its digest causes no download', async () => {
  const { feed, files, update } = await setUpUpdater();
  write(files.updateConfig, `url: ${feed.site.origin}/cut`);
  // The digest has 4 characters, where a SHA-512 in base64 has 88. It must count as missing
  // instead of failing after a whole download.
  feed.site.route('/cut/latest.yml', () => new Response('version: 1.1.0\npath: a.exe\nsha512: q83v'));
  expect(await update()).toEqual({ code: 1, lastLine: expect.stringMatching(/missing required fields/) });
});

test.each<[Fault, RegExp]>([
  ['stall', /^failed to download latest.yml fetch timeout \(no response for http.* in 1000ms\)$/],
  ['refuse', /^failed to download latest.yml HTTP 503 for http/],
  ['garbage', /^latest.yml missing required fields {}$/],
  ['hang-up', /^failed to download latest.yml fetch failed: other side closed$/],
])('a feed with the fault %s fails the run', async (fault, lastLine) => {
  const { feed, update } = await setUpUpdater();
  feed.site.misbehave(fault);
  expect(await update({ requestTimeoutMs: 1000 })).toEqual({
    code: 1,
    lastLine: expect.stringMatching(lastLine),
  });
});

// The time limit is one of silence, restarted by each piece of data. The last case is refused for
// its path, before anything is requested.
test.each<[Partial<Release>, RegExp]>([
  [{ fault: 'wrong-digest' }, /^installer download failed Memory sha512 mismatch/],
  [{ fault: 'stalls-half-way' }, /^installer download failed download timeout \(no data for 1000ms\)$/],
  [{ fault: 'closes-half-way' }, /^installer download failed server sent \d+ bytes, expected \d+$/],
  [{ fault: 'longer-than-announced' }, /^installer download failed/],
  [{ path: '../Startup/evil.exe' }, /^installer path leaves the installer folder/],
])('a release with %j leaves nothing behind', async (details, lastLine) => {
  const { feed, files, update, stored } = await setUpUpdater();
  feed.publish('1.1.0', details);
  expect(await update({ requestTimeoutMs: 1000 })).toEqual({
    code: 1,
    lastLine: expect.stringMatching(lastLine),
  });
  expect([stored(), existsSync(files.pending)]).toEqual([[], false]);
});

test.runIf(existsSync('/dev/full'))(
  'a full disk leaves no half installer, and the next run succeeds',
  async () => {
    const { feed, files, update, stored } = await setUpUpdater();
    const { path } = feed.publish('1.1.0');
    mkdirSync(files.installers, { recursive: true });
    // Writing to this device fails with ENOSPC, and the link leads the half-written installer
    // there, so the disk seems to fill up while storing.
    symlinkSync('/dev/full', join(files.installers, `${path}.part`));

    expect(await update()).toEqual({ code: 1, lastLine: expect.stringContaining('ENOSPC') });
    expect([stored(), existsSync(files.pending)]).toEqual([[], false]);
    // Nobody has asked for this run, so it also shows that the failure noted before doesn't put
    // off the download here.
    await update();
    expect(stored()).toEqual([path]);
  },
);
