import { EventEmitter } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import inspector from 'node:inspector';
import { join } from 'node:path';
import { getLogger } from '@corvantile/common/core/logger/logger';
import { UpdateServiceImpl } from '@corvantile/common/services/update-service/update-service.impl';
import { INSTALLER_AT_WORK } from '@corvantile/installers/install-request';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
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
  const due = { appVersion: '1.0.0', path: import.meta.filename, version: '1.1.0' };

  function withRecord(content: unknown) {
    const bed = setUp();
    mkdirSync(bed.app.paths.userData);
    const write = (file: string, text: string) => writeFileSync(join(bed.app.paths.userData, file), text);
    write('pending-update.json', typeof content === 'string' ? content : JSON.stringify(content));
    bed.programs.answer('updater', { exitCode: INSTALLER_AT_WORK });
    return { ...bed, write };
  }

  test('is installed by the updater before the app opens', async () => {
    const { context, app, programs } = withRecord(due);
    expect(await updateIfAvailable(context, 0)).toBe(true);
    expect(programs.history).toMatchObject([
      { file: join(app.appFolder, 'watchdog', 'updater.js'), args: ['--install', 'starting'] },
    ]);
  });

  test.each([{ exitCode: 0 }, { exitCode: 1 }, { error: new Error('EACCES') }])(
    'keeps no app shut whose updater ends with %j',
    async (end) => {
      const { context, programs } = withRecord(due);
      programs.answer('updater', end);
      expect(await updateIfAvailable(context, 0)).toBe(false);
    },
  );

  test('keeps no app shut whose updater hangs', async () => {
    const { context, programs, clock } = withRecord(due);
    programs.answer('updater', { keepsRunning: true });
    const isInstalling = updateIfAvailable(context, 0);
    await clock.advance(30_000);
    expect(await isInstalling).toBe(false);
    expect(programs.history).toMatchObject([{ killed: true }]);
  });

  test('waits while an installer that the player has opened is at work, but not for ever', async () => {
    const { context, app, programs, updates, clock, write } = withRecord(due);
    await updates.applyUpdate();
    const [installer] = programs.history;
    expect([await updateIfAvailable(context, 1), programs.history.length]).toEqual([true, 1]);
    await clock.advance(5 * 60_000);
    expect(await updateIfAvailable(context, 1)).toBe(false);

    const note = { path: installer?.file, pid: installer?.pid, startedAt: clock.now() };
    const isShutBy = async (change: object) => {
      write('started-installer.json', JSON.stringify({ ...note, ...change }));
      return updateIfAvailable(context, 1);
    };
    expect(await isShutBy({})).toBe(true);
    // It may bring back the version that runs.
    write('pending-update.json', JSON.stringify({ ...due, version: '1.0.0' }));
    expect(await isShutBy({})).toBe(true);
    app.argv = ['--updated'];
    expect([await updateIfAvailable(context, 0), await updateIfAvailable(context, 1)]).toEqual([false, true]);
    expect(await isShutBy({ path: 'C:\\other.exe' })).toBe(false);
    expect(await isShutBy({ startedAt: Date.UTC(2100, 0) })).toBe(false);
    installer?.exit();
    expect(await isShutBy({})).toBe(false);
  });

  test.each([
    { ...due, version: '1.0.0' },
    { ...due, appVersion: '0.9.0' },
    { ...due, path: '' },
    { ...due, path: 'C:\\taken by a virus scanner.exe' },
    { ...due, silentInstall: { version: due.version } },
    'null',
    '{"ver',
  ])('costs a start nothing when its record is %j', async (record) => {
    const { context, programs } = withRecord(record);
    expect([await updateIfAvailable(context, 0), programs.history]).toEqual([false, []]);
  });

  test.each([
    [0, true],
    [1, false],
    [3, false],
  ])('never comes after restart %i in a row, with a game: %s', async (restart, isInGame) => {
    const { context, programs } = withRecord(due);
    context.system.native.isGameRunning = () => isInGame;
    expect([await updateIfAvailable(context, restart), programs.history]).toEqual([false, []]);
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

  test('never watches an app with a debugger, whose breakpoints look like a hang', async () => {
    const { context, programs, clock, main } = setUp();
    const inspected = spyOnNode(inspector, 'url').mockReturnValue('ws://127.0.0.1:9229/');
    await startWatchdog(context, 0, main);
    expect(programs.startsOf('watchdog')).toEqual([]);

    inspected.mockReturnValue(undefined);
    await startWatchdog(context, 0, main);
    inspected.mockReturnValue('ws://127.0.0.1:9229/');
    await clock.advance(5000);
    expect(programs.startsOf('watchdog')).toMatchObject([{ killed: true }]);
    main.emit('exit', 0);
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
