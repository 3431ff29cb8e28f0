/*
 * Tests the way of an update from the feed through the pending file to the installer, and what
 * happens when a step on it breaks. The updater downloads and checks an installer and writes
 * `pending-update.json`; a later start or a click in the web app runs it. Stories publish
 * versions, damage files or kill processes in between, then read the receipt, where the installers
 * leave their version and arguments. As log and receipt grow through a story, counts and repeated
 * lines show how often something happened.
 */
import { hash } from 'node:crypto';
import { appendFileSync, existsSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { INSTALLER_WORK } from '@corvantile/stand-ins/update-feed/stand-in-installer';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { installerFolder, realInstaller, receipt } from './harness/installers';
import type { Story } from './harness/story';
import { until } from './harness/until';

/**
 * Each test gets its own installation of 1.0.0, so damage done in one can't reach another.
 */
const installed = () => beginStory({ isPackaged: true, version: '1.0.0' });
const pendingFile = (story: Story) => join(story.userData, 'pending-update.json');

async function openWebApp(story: Story) {
  await story.start();
  const page = await story.window();
  await page.ready();
  return page;
}

test('a newer version is downloaded, offered in the web app and installed by the next start', async () => {
  const story = await installed();
  const page = await openWebApp(story);
  // The first look must be over before the new version is published, or the start itself might
  // already find it.
  await expect.poll(() => story.log('updater')).toContain('no update needed');

  story.standIns.updateFeed.publish('1.1.0', { installer: realInstaller(story) });
  // As the hourly task does.
  expect(await story.launch('--updater').exited).toBe(0);
  await expect.poll(() => page.text('#update-state')).toBe('An update is ready');
  await page.evaluate(`document.querySelector('#update-state').scrollIntoView({ block: 'center' })`);
  await page.screenshot('update-offered');
  await story.quit();
  // Read after the app has quit: neither the download nor the end of the app may run the
  // installer.
  expect(receipt(story)).toBe('');

  expect(await story.launch().exited).toBe(0);
  await expect.poll(() => receipt(story)).toBe('1.1.0 /S --updated\n');
  // The launch that handed over to the installer doesn't count as a start of the app; the 1 is
  // from `openWebApp` above.
  expect(story.startCount()).toBe(1);

  const updated = await openWebApp(story);
  expect(await updated.text('#version')).toBe('1.1.0');
  await expect.poll(() => story.log('updater')).toContain('no update needed (current 1.1.0 >= remote 1.1.0)');
  // One download for the whole way: the start that installs uses the file the updater has fetched.
  expect(story.standIns.updateFeed.downloads()).toHaveLength(1);
});

// Case, file and new content; `undefined` stands for removing the file.
test.each([
  ['whose entry is gone', 'bootstrap.js', undefined],
  ['that was cut off', 'chunks/bootstrap.main.js', 'import {'],
  ['whose services fail', 'chunks/services.js', 'throw new Error("broken")'],
])('a version %s gives way to the next one at any click', async (_case, file, content) => {
  const story = await installed();
  story.standIns.updateFeed.publish('1.1.0', { installer: realInstaller(story) });
  const broken = join(story.appFolder, file);
  if (content === undefined) rmSync(broken);
  else writeFileSync(broken, content);

  // As the hourly task does.
  await story.launch('--updater').exited;
  await expect.poll(() => story.log('updater')).toContain('pending-update.json written');
  // The app folder stays broken, so the second click runs the installer again and the receipt
  // grows from one line to two.
  for (const clicks of [1, 2]) {
    await story.launch().exited;
    await expect.poll(() => receipt(story)).toBe('1.1.0 /S --updated\n'.repeat(clicks));
    // Otherwise the next launch could meet a process of this one that is still at work.
    await until('the end of all processes', () => story.processes().length === 0);
  }
  // Otherwise an installer whose version can't load would start itself again and again.
  await story.launch('--updated').exited;
  await until('the end of all processes', () => story.processes().length === 0);
  expect(receipt(story)).toBe('1.1.0 /S --updated\n'.repeat(2));

  // What broke it may have been that very version.
  story.standIns.updateFeed.publish('1.2.0', { installer: realInstaller(story) });
  await story.launch().exited;
  // Looks at the last two lines: 1.2.0 must come directly after a line of 1.1.0. What stands
  // before them is left open.
  await expect.poll(() => receipt(story)).toMatch(/1\.1\.0 \S+ --updated\n1\.2\.0 \S+ --updated\n$/);
});

// As a virus scanner takes it. Elsewhere than on Windows the app does without.
test.runIf(process.env.STORIES_MODE === 'windows')(
  'an app whose library for native calls is gone is installed anew at a click',
  async () => {
    const story = await installed();
    // The same version as the installed one: here the feed serves to repair, not to update.
    story.standIns.updateFeed.publish('1.0.0', { installer: realInstaller(story) });
    rmSync(join(story.appFolder, '../node_modules/@koromix'), { recursive: true });
    await story.launch().exited;
    await expect.poll(() => receipt(story)).toBe('1.0.0 /S --updated\n');
  },
);

test('a broken version that its maker has taken back gives way to the one before', async () => {
  const story = await beginStory({ isPackaged: true, version: '1.1.0' });
  // Lower than the installed 1.1.0, and no updater has run before, so the start itself has to
  // fetch it.
  story.standIns.updateFeed.publish('1.0.0', { installer: realInstaller(story) });
  rmSync(join(story.appFolder, 'chunks'), { recursive: true });
  await story.launch().exited;
  await expect.poll(() => receipt(story)).toBe('1.0.0 /S --updated\n');
});

test('a release that its maker has taken back is not installed by a start that comes before any look', async () => {
  const story = await installed();
  const { updateFeed } = story.standIns;
  updateFeed.publish('1.1.0', { installer: realInstaller(story) });
  await story.launch('--updater').exited;
  await expect.poll(() => story.log('updater')).toContain('pending-update.json written');
  // The pending file for 1.1.0 is still there, but the feed now offers 1.0.0; the start must ask
  // the feed before it trusts the file.
  updateFeed.publish('1.0.0');
  await story.start();
  expect(receipt(story)).toBe('');
});

test('two quick clicks on an app that cannot load start one installer', async () => {
  const story = await installed();
  story.standIns.updateFeed.publish('1.1.0', { installer: realInstaller(story) });
  await story.launch('--updater').exited;
  await expect.poll(() => story.log('updater')).toContain('pending-update.json written');
  rmSync(join(story.appFolder, 'bootstrap.js'));
  const work = join(installerFolder(story), INSTALLER_WORK);
  // Laid down before the clicks and taken away after both launches have logged their end, so the
  // first installer is still busy when the second click comes.
  writeFileSync(work, '');
  await Promise.all([story.launch().exited, story.launch().exited]);
  // Three ends: one of the updater run above and one for each click. The `m` flag lets `$` match
  // at the end of every line.
  await expect.poll(() => story.log('updater').match(/ exit$/gm)).toHaveLength(3);
  rmSync(work);
  await until('the end of all processes', () => story.processes().length === 0);
  expect(receipt(story)).toBe('1.1.0 /S --updated\n');
});

test('an installer that was damaged after its check is not run, but fetched anew', async () => {
  const story = await installed();
  const { updateFeed } = story.standIns;
  const { path } = updateFeed.publish('1.1.0', { installer: realInstaller(story) });
  // Counts over the whole log, so the numbers add up: 1 after the updater, 2 after the start.
  // Before the first entry `match` gives null, which fails the check and lets the poll try again.
  const isPrepared = (times: number) =>
    expect.poll(() => story.log('updater').match(/pending-update.json written/g)).toHaveLength(times);
  // It would still run.
  const damage = () => appendFileSync(join(installerFolder(story), path), '\n');

  await story.launch('--updater').exited;
  await isPrepared(1);
  damage();
  await story.start();
  await isPrepared(2);
  await story.quit();
  // Damaged a second time while nothing runs, and the app can't load either, so the bare launch
  // has to notice it and fetch for itself.
  damage();
  rmSync(join(story.appFolder, 'bootstrap.js'));
  await story.launch().exited;
  await expect.poll(() => receipt(story)).toBe('1.1.0 /S --updated\n');
  // One download each by the updater, by the start after the first damage and by the broken launch
  // after the second.
  expect(updateFeed.downloads()).toHaveLength(3);
});

test('an installer with a wrong digest is never offered; a sound one is installed on request', async () => {
  const story = await installed();
  const { updateFeed } = story.standIns;
  updateFeed.publish('1.1.0', { fault: 'wrong-digest' });
  const page = await openWebApp(story);
  await page.click('#check-for-update');
  await expect.poll(() => page.text('#update-state')).toBe('Up to date');
  expect(story.log('updater')).toContain('Memory sha512 mismatch');
  // Neither the rejected download nor a pending file may stay behind, or a later start could pick
  // it up.
  expect([globSync('*', { cwd: installerFolder(story) }), existsSync(pendingFile(story))]).toEqual([
    [],
    false,
  ]);

  updateFeed.publish('1.1.1', { installer: realInstaller(story) });
  await page.click('#check-for-update');
  await expect.poll(() => page.text('#update-state')).toMatch(/is ready$/);
  await page.click('#install-update');
  // Asked for in the web app, the installer gets no `/S`, unlike in the starts that install by
  // themselves.
  await expect.poll(() => receipt(story)).toBe('1.1.1 --updated\n');
});

test('an updater that is killed at any point leaves nothing broken, and the next run repairs it', async () => {
  const story = await installed();
  const { installer, path } = story.standIns.updateFeed.publish('1.1.0');
  const installerPath = join(installerFolder(story), path);
  const lock = join(story.userData, 'updater.lock');
  const updater = join(story.appFolder, 'watchdog', 'updater.js');
  const runUpdater = (env?: NodeJS.ProcessEnv) => story.runScript(updater, env).exited;
  // `--require` loads the killer into the updater's process before its own code, and the variable
  // tells it at which write to strike. The path is quoted, as it may contain spaces.
  const dyingAt = (write: number) => ({
    NODE_OPTIONS: `--require ${JSON.stringify(join(import.meta.dirname, 'programs', 'die-at-write.cjs'))}`,
    DIE_AT_WRITE: String(write),
  });

  let write = 1;
  // Kills the updater at its first write, then at its second, and so on. The loop ends with the
  // first run that exits with 0, which has fewer writes than the number asked for.
  for (; (await runUpdater(dyingAt(write))) !== 0; write++) {
    // A pending file or an installer in its final place promises a complete installer. If the
    // pending file came without one, the read would throw and fail the test too.
    if (existsSync(pendingFile(story)) || existsSync(installerPath)) {
      expect(readFileSync(installerPath), `killed at write ${write}`).toEqual(installer);
    }
    // The run after the kill gets no `dyingAt`, and must succeed on whatever the dead one left,
    // its lock included.
    expect(await runUpdater()).toBe(0);
    expect(JSON.parse(readFileSync(pendingFile(story), 'utf8'))).toEqual({
      appVersion: '1.0.0',
      path: story.computer.nameOf(installerPath),
      version: '1.1.0',
      sha512: hash('sha512', installer, 'base64'),
    });
    expect(readFileSync(installerPath)).toEqual(installer);
    // The installer is alone in its folder, so no partial download is left, and the lock has been
    // given back.
    expect([globSync('*', { cwd: installerFolder(story) }), existsSync(lock)]).toEqual([[path], false]);
    // Both results are removed, so the next round starts without an update and reaches the later
    // writes again.
    rmSync(pendingFile(story));
    rmSync(installerPath);
  }
  // At least 15 rounds must have been killed. If the killer never struck, the first run would exit
  // with 0 and the loop would have tested nothing.
  expect(write).toBeGreaterThan(15);
});

test('a second updater waits for the first, and takes over when that is killed in its download', async () => {
  const story = await installed();
  const { updateFeed } = story.standIns;
  updateFeed.publish('1.1.0', { fault: 'stalls-half-way' });
  // Not awaited, since its download stalls. The request seen at the feed shows that it has come
  // far enough to hold the lock before the second one starts.
  story.launch('--updater');
  await expect.poll(() => updateFeed.downloads()).toHaveLength(1);
  story.launch('--updater');
  await expect.poll(() => story.log('updater')).toContain('lock busy');

  // The same version without the fault, or the second updater would stall in its turn.
  updateFeed.publish('1.1.0');
  // The lock file holds the process number of its owner. It is read before the kill, as the second
  // updater removes the file afterwards.
  const first = Number(readFileSync(join(story.userData, 'updater.lock'), 'utf8'));
  story.computer.kill(first);
  await expect.poll(() => story.log('updater')).toContain('pending-update.json written');
  expect(story.log('updater')).toContain(`stale lock from pid ${first}, removing`);
});
