import { hash } from 'node:crypto';
import { once } from 'node:events';
import { mkdirSync, rmSync, watch, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { ApplyUpdateStatus } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, onTestFinished, test } from 'vitest';
import { UpdateServiceImpl } from './update-service.impl';

const DIGEST_OF_NOTHING = hash('sha512', '', 'base64');
const { ALREADY_IN_PROGRESS, UNKNOWN_ERROR } = ApplyUpdateStatus;

function setUp({ version = '1.0.0', isPackaged = true } = {}) {
  const { bus, clock, own } = testBed();
  const runtime = new ScriptedRuntime(tempFolder());
  Object.assign(runtime.app, { version, isPackaged });
  const system = new ScriptedSystem();
  system.programs.answer('updater', { exitCode: 1 });
  const popups: boolean[] = [];
  own(
    bus.addEventListener(CommonEventBusKeys.UPDATE_AVAILABLE_POPUP_INFO, ({ visible }) =>
      popups.push(visible),
    ),
  );

  const { userData } = runtime.app.paths;
  const [installer, pendingFile] = [join(userData, 'setup.exe'), join(userData, 'pending-update.json')];
  function prepare(offered: string) {
    mkdirSync(userData, { recursive: true });
    writeFileSync(installer, '');
    const record = { appVersion: '0.1.0', path: installer, version: offered, sha512: DIGEST_OF_NOTHING };
    writeFileSync(pendingFile, JSON.stringify(record));
  }
  const games = new Set<string>();
  const service = own(
    new UpdateServiceImpl({ hasRunningGame: () => games.size > 0 }, bus, runtime, system, clock),
  );
  const { notifications } = runtime.desktop;
  return {
    service,
    games,
    bus,
    clock,
    programs: system.programs,
    notifications,
    popups,
    prepare,
    installer,
    pendingFile,
  };
}

test.each([
  ['1.0.0', '1.0.1', true],
  ['1.0.0', '1.0.0', false],
  ['1.0.0', '1.0.0-beta.1', false],
  ['1.0.0-beta.1', '1.0.0', true],
  ['0.0.0-dev', '', false],
])(
  'to version %s, a prepared "%s" is offered: %s, even by a run that failed',
  async (version, offered, isOffered) => {
    const { service, prepare, popups, notifications } = setUp({ version });
    prepare(offered);
    expect(await service.checkAndEmitPopupInfo()).toBe(isOffered);
    expect(popups).toEqual([isOffered]);
    expect(notifications).toHaveLength(Number(isOffered));
  },
);

test('a record that appears while the app runs is announced once, and a click installs it', async () => {
  const { service, prepare, clock, programs, popups, notifications, installer } = setUp();
  service.start();
  prepare('1.1.0');
  prepare('1.1.0');
  await expect.poll(() => popups).toEqual([true]);
  await clock.advance(999);
  await service.checkAndEmitPopupInfo();
  expect(notifications).toMatchObject([
    { body: 'Version 1.1.0 is available\nClick for install', silent: false },
  ]);

  await notifications[0]?.onClick?.();
  expect(programs.startsOf('setup')).toMatchObject([
    { file: installer, args: ['--updated'], options: { detached: true, visible: true } },
  ]);
});

test('a record that is reported again and again is offered once, until it tells of another version', async () => {
  const { service, prepare, clock, popups, notifications, pendingFile } = setUp();
  prepare('1.1.0');
  service.start();
  await expect.poll(() => clock.advance(15_000).then(() => popups)).toEqual([true]);
  const folder = watch(dirname(pendingFile));
  onTestFinished(() => folder.close());
  for (const version of [...Array(20).fill('1.1.0'), '1.2.0']) {
    await clock.advance(HOUR);
    prepare(version);
    await once(folder, 'change');
  }
  await expect.poll(() => notifications.at(-1)?.body).toContain('1.2.0');
  expect(popups).toEqual([true, true]);
});

test('a record from before the start is announced, and again when the web app asks later', async () => {
  const { service, prepare, bus, clock, popups } = setUp();
  prepare('1.1.0');
  service.start();
  await expect.poll(() => clock.advance(15_000).then(() => popups)).toEqual([true]);
  await clock.advance(1000);
  bus.dispatchEvent(CommonEventBusKeys.CHECK_UPDATE_AVAILABLE_POPUP_INFO);
  await expect.poll(() => popups).toEqual([true, true]);
});

test('an update that appears during a game is offered after it, unless the player asks', async () => {
  const { service, games, prepare, clock, popups, notifications } = setUp();
  games.add('a match');
  service.start();
  prepare('1.1.0');
  await expect.poll(() => clock.pendingTimers).toBeGreaterThan(0);
  await clock.advance(60_000);
  expect([popups, notifications]).toEqual([[], []]);
  games.clear();
  await clock.advance(15_000);
  expect([popups, notifications.length]).toEqual([[true], 1]);

  games.add('the next match');
  await clock.advance(1000);
  await service.checkAndEmitPopupInfo();
  expect(notifications).toHaveLength(2);
});

test('the web app, which asks by itself, gets a no during a game, and the offer after it', async () => {
  const { service, games, bus, prepare, clock, programs, popups, notifications } = setUp();
  service.start();
  const ask = () => bus.dispatchEvent(CommonEventBusKeys.CHECK_UPDATE_AVAILABLE_POPUP_INFO);
  ask();
  await expect.poll(() => popups).toEqual([false]);
  expect(programs.history).toMatchObject([{ options: { env: { ASKED_BY_USER: undefined } } }]);

  games.add('a match');
  prepare('1.1.0');
  ask();
  await expect.poll(() => popups).toEqual([false, false]);
  expect([programs.history.length, notifications]).toEqual([1, []]);
  games.clear();
  await expect.poll(() => clock.advance(15_000).then(() => popups)).toEqual([false, false, true]);
  expect(notifications).toHaveLength(1);
});

test('checks at the same time share one updater, which is killed after ten minutes', async () => {
  const { service, prepare, clock, programs } = setUp();
  programs.answer('updater', { keepsRunning: true });
  const { checkForUpdate } = service;
  const checks = Promise.all([checkForUpdate(), checkForUpdate()]);
  prepare('1.1.0');
  await clock.advance(600_000);
  const found = { isUpdateAvailable: true, updateVersion: '1.1.0' };
  expect(await checks).toEqual([found, found]);
  expect(programs.history).toMatchObject([{ killed: true, options: { env: { APP_VERSION: '1.0.0' } } }]);
});

test('a second installer starts only when the first has ended or half a minute has passed', async () => {
  const { service, prepare, clock, programs } = setUp();
  prepare('1.1.0');
  const startsAfterApplying = async () => {
    await clock.advance(0);
    const statuses = await Promise.all([service.applyUpdate(), service.applyUpdate()]);
    expect(statuses).toEqual([ALREADY_IN_PROGRESS, ALREADY_IN_PROGRESS]);
    return programs.history.length;
  };
  expect(await startsAfterApplying()).toBe(1);
  await clock.advance(29_999);
  expect(await startsAfterApplying()).toBe(1);
  await clock.advance(1);
  expect(await startsAfterApplying()).toBe(2);
  programs.history[0]?.exit();
  expect(await startsAfterApplying()).toBe(2);
  programs.history[1]?.exit();
  expect(await startsAfterApplying()).toBe(3);
});

test.each<[string, (bed: ReturnType<typeof setUp>) => void]>([
  ['the record is gone', ({ pendingFile }) => rmSync(pendingFile)],
  ['the record is broken', ({ pendingFile }) => writeFileSync(pendingFile, '{"ver')],
  ['the installer is gone', ({ installer }) => rmSync(installer)],
  ['the installer was damaged', ({ installer }) => writeFileSync(installer, 'damaged')],
  [
    'the installer does not start',
    ({ programs }) => programs.answer('setup', { error: new Error('EACCES') }),
  ],
])('applying fails, and can be tried again, when %s', async (_case, spoil) => {
  const bed = setUp();
  bed.prepare('1.1.0');
  spoil(bed);
  expect([await bed.service.applyUpdate(), await bed.service.applyUpdate()]).toEqual([
    UNKNOWN_ERROR,
    UNKNOWN_ERROR,
  ]);
});

test('a development run neither listens nor offers', async () => {
  const { service, prepare, bus, programs, popups } = setUp({ isPackaged: false });
  prepare('1.1.0');
  service.start();
  expect(await service.checkAndEmitPopupInfo()).toBe(false);
  expect([
    bus.listenerCount(CommonEventBusKeys.CHECK_UPDATE_AVAILABLE_POPUP_INFO),
    programs.history,
    popups,
  ]).toEqual([0, [], []]);
});
