import { EventEmitter } from 'node:events';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { getLogger } from '@corvantile/common/core/logger/logger';
import { UpdateServiceImpl } from '@corvantile/common/services/update-service/update-service.impl';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, test } from 'vitest';
import { updateIfAvailable } from './pending-update';
import { startWatchdog } from './start-watchdog';
import { ensureUpdaterTask } from './updater-task';

function setUp() {
  const runtime = new ScriptedRuntime(tempFolder());
  const { app } = runtime;
  app.isPackaged = true;
  const system = new ScriptedSystem();
  const { clock, bus, own } = testBed();
  const main = new EventEmitter();
  const updates = own(new UpdateServiceImpl({ hasRunningGame: () => false }, bus, runtime, system, clock));
  const context = { app, system, clock, log: getLogger() };
  return { context, app, programs: system.programs, clock, main, updates };
}

describe('a pending update', () => {
  const due = { appVersion: '1.0.0', path: 'C:\\setup.exe', version: '1.1.0' };

  function withRecord(content: unknown) {
    const bed = setUp();
    const file = join(bed.app.paths.userData, 'pending-update.json');
    mkdirSync(bed.app.paths.userData);
    writeFileSync(file, typeof content === 'string' ? content : JSON.stringify(content));
    return { ...bed, record: () => readFileSync(file, 'utf8') };
  }

  test.each([due, { ...due, version: undefined }])('is installed silently, and once: %j', async (record) => {
    const { context, programs, clock } = withRecord(record);
    const isInstalling = () => updateIfAvailable(context, 0);
    expect([await isInstalling(), await isInstalling()]).toEqual([true, true]);
    expect(programs.history).toMatchObject([
      { file: due.path, args: ['/S', '--updated'], options: { detached: true } },
    ]);
    // A hung installer does not keep the app shut.
    await clock.advance(5 * 60_000);
    expect(await isInstalling()).toBe(false);
    expect(programs.history).toHaveLength(1);
  });

  test('waits while an installer that the player has opened is at work', async () => {
    const { context, programs, updates } = withRecord({ ...due, path: import.meta.filename });
    await updates.applyUpdate();
    expect([await updateIfAvailable(context, 0), programs.history.length]).toEqual([true, 1]);
    programs.history[0]?.exit();
    expect([await updateIfAvailable(context, 0), programs.history.length]).toEqual([true, 2]);
  });

  test.each([
    ['another program has its id', { path: 'C:\\other.exe' }],
    ['its start lies in the future', { startedAt: Date.UTC(2100, 0) }],
  ])('keeps the app shut no longer when %s', async (_case, change) => {
    const { context, app } = withRecord(due);
    expect([await updateIfAvailable(context, 0), await updateIfAvailable(context, 0)]).toEqual([true, true]);
    const file = join(app.paths.userData, 'started-installer.json');
    const note = JSON.parse(readFileSync(file, 'utf8')) as object;
    writeFileSync(file, JSON.stringify({ ...note, ...change }));
    expect(await updateIfAvailable(context, 0)).toBe(false);
  });

  test.each([
    { ...due, version: '1.0.0' },
    { ...due, appVersion: '0.9.0' },
    { ...due, path: '' },
    'null',
    '{"ver',
  ])('is left alone when its record is %j', async (record) => {
    const { context, programs, record: kept } = withRecord(record);
    const before = kept();
    expect([await updateIfAvailable(context, 0), programs.history, kept()]).toEqual([false, [], before]);
  });

  test.each([
    { restart: 0, isInGame: true, isInstalled: false },
    { restart: 1, isInGame: false, isInstalled: false },
    { restart: 2, isInGame: false, isInstalled: false },
    { restart: 3, isInGame: true, isInstalled: false },
    { restart: 3, isInGame: false, isInstalled: true },
    { restart: 4, isInGame: false, isInstalled: true },
  ])('never comes before a match, nor before an app that may recover: %j', async (scene) => {
    const { context, programs } = withRecord(due);
    context.system.native.isGameRunning = () => scene.isInGame;
    expect(await updateIfAvailable(context, scene.restart)).toBe(scene.isInstalled);
    expect(programs.history).toHaveLength(Number(scene.isInstalled));
  });

  test('is installed once more where the app crashes at every start, since nobody sees an offer', async () => {
    const { context, programs } = withRecord({ ...due, silentInstall: { version: due.version } });
    expect([await updateIfAvailable(context, 0), await updateIfAvailable(context, 3)]).toEqual([false, true]);
    expect(programs.history).toHaveLength(1);
    // While it works, no restart comes up.
    expect(await updateIfAvailable(context, 1)).toBe(true);
  });

  test('stays for the next start when its installer does not start', async () => {
    const { context, programs, record } = withRecord(due);
    programs.answer('setup', { error: new Error('EACCES') });
    expect([await updateIfAvailable(context, 0), record()]).toEqual([false, JSON.stringify(due)]);
    expect(loggedText()).toContain('EACCES');
  });
});

describe('the hourly task', () => {
  test('is created, looked for and allowed to run on battery', async () => {
    const { context, programs } = setUp();
    await ensureUpdaterTask(context, { exePath: 'C:\\My "App"\\a.exe', args: ['--updater', 'a b'] });
    const command = '"C:\\My ""App""\\a.exe" --updater "a b"';
    expect(programs.history).toMatchObject([
      {
        file: 'schtasks',
        args: ['/Create', '/F', '/SC', 'MINUTE', '/MO', '60', '/TN', 'CorvUpdater', '/TR', command, '/IT'],
      },
      { args: ['/Query', '/TN', 'CorvUpdater'] },
      {
        file: 'powershell',
        args: [
          '-NoProfile',
          '-ExecutionPolicy',
          'Bypass',
          '-Command',
          expect.stringMatching(/"CorvUpdater".*OnBatteries = \$false/),
        ],
      },
    ]);
  });

  test.each([
    ['/Create', 1, 'unable to configure CorvUpdater task'],
    ['/Query', 11, 'task CorvUpdater not visible after create'],
  ])('does not cost the app its watchdog when %s fails', async (failing, toolRuns, line) => {
    const { context, app, programs, clock, main } = setUp();
    mkdirSync(app.paths.resources, { recursive: true });
    writeFileSync(join(app.paths.resources, 'app-update.yml'), 'url: https://updates.example');
    programs.answer('schtasks', ({ args }) => ({ exitCode: args[0] === failing ? 1 : 0 }));
    await Promise.all([startWatchdog(context, 0, main), clock.advance(3000)]);
    expect(programs.startsOf('schtasks')).toHaveLength(toolRuns);
    expect(programs.history.slice(toolRuns)).toEqual(programs.startsOf('watchdog'));
    expect(programs.startsOf('watchdog')).toHaveLength(1);
    expect(loggedText()).toContain(line);
    main.emit('exit', 0);
  });
});

describe('the watchdog', () => {
  test('of a deployment without updates has no task beside it', async () => {
    const { context, programs, main } = setUp();
    await startWatchdog(context, 0, main);
    expect(programs.history).toEqual(programs.startsOf('watchdog'));
    main.emit('exit', 0);
  });

  test('of a development run starts without a task, is fed, and goes with the app', async () => {
    const { context, app, programs, clock, main } = setUp();
    app.isPackaged = false;
    const watchdog = await startWatchdog(context, 2, main);
    await clock.advance(15_000);
    watchdog?.tellOfQuit();
    main.emit('exit', 0);
    expect(programs.history).toMatchObject([
      {
        file: join(app.appFolder, 'watchdog', 'watchdog.js'),
        args: ['--restart-attempt=2', `--user-data=${app.paths.userData}`],
        options: { detached: true, env: { APP_VERSION: '1.0.0', PACKAGED: 'false' } },
        written: ['.', '.', '.', 'q'],
        killed: true,
      },
    ]);
  });

  test('is not killed once it has ended, since its id may have passed on', async () => {
    const { context, programs, clock, main } = setUp();
    programs.answer('watchdog', { exitCode: 1 });
    await startWatchdog(context, 0, main);
    await clock.advance(5000);
    main.emit('exit', 0);
    expect(programs.killedTrees).toEqual([]);
  });

  test('is reported when it cannot start', async () => {
    const { context, programs, main } = setUp();
    const error = new Error('EPERM');
    programs.answer('watchdog', { error });
    await startWatchdog(context, 0, main);
    expect(sentReports()).toEqual([{ message: 'watchdog failed', extra: { originalData: error } }]);
  });
});
