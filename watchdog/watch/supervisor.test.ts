import { expect, test } from 'vitest';
import { readOptions } from './options';
import { HB_CHECK_INTERVAL, Supervisor } from './supervisor';

function supervise(restartAttempt = 0, hasUpdate = false) {
  let now = 0;
  let hasExited = false;
  const deeds: string[] = [];
  const lines: string[] = [];
  const did = (deed: string) => deeds.push(`${deed} at ${now / 1000}`);
  const app = {
    alive: true,
    isAlive: () => app.alive,
    hasCrashed: async () => false,
    async kill() {
      did('kill');
      app.alive = false;
    },
    restart: async (attempt: number) => void did(`restart ${attempt}`),
    async replace(isRepeated: boolean) {
      if (hasUpdate) did(isRepeated ? 'replace once more' : 'replace');
      return hasUpdate;
    },
  };
  const supervisor = new Supervisor({
    app,
    restartAttempt,
    log: (...parts) => lines.push(parts.join(' ')),
    now: () => now,
    exit() {
      did('exit');
      hasExited = true;
    },
  });
  async function run(seconds: number, { beating = false } = {}) {
    for (const end = now + seconds * 1000; now < end && !hasExited; await supervisor.check()) {
      now += HB_CHECK_INTERVAL;
      if (beating) supervisor.onHeartbeat();
    }
  }
  return { supervisor, app, deeds, lines, run, sleep: (seconds: number) => (now += seconds * 1000) };
}

test.each([
  [0, false, 0, ['kill at 25', 'restart 1 at 25', 'exit at 25']],
  [1, true, 60, ['kill at 85', 'restart 2 at 85', 'exit at 85']],
  [2, false, 575, ['kill at 600', 'exit at 600']],
  [2, true, 575, ['kill at 600', 'replace at 600', 'exit at 600']],
  [2, true, 580, ['kill at 605', 'restart 1 at 605', 'exit at 605']],
])('after %i restarts (an update is ready: %s), a hang from second %i on ends in %j', async (...scene) => {
  const [restarts, hasUpdate, healthySeconds, expected] = scene;
  const { run, deeds } = supervise(restarts, hasUpdate);
  await run(healthySeconds, { beating: true });
  await run(60);
  expect(deeds).toEqual(expected);
});

test('a sleep is no hang, but a hang after it is', async () => {
  const { run, sleep, deeds, lines } = supervise();
  await run(10, { beating: true });
  sleep(3600);
  await run(60);
  expect(lines[0]).toBe('time gap 3605000ms (sleep or stall), heartbeat window reset');
  expect(deeds[0]).toBe('kill at 3640');
});

test.each([
  [false, true, ['exit at 5']],
  [true, false, ['restart 6 at 5', 'exit at 5']],
  [true, true, ['replace once more at 5', 'exit at 5']],
])('an app that has ended (crash dump: %s, update: %s) leads to %j, whatever the count', async (...scene) => {
  const [hasDump, hasUpdate, expected] = scene;
  const { supervisor, run, deeds, lines } = supervise(5, hasUpdate);
  if (hasDump) supervisor.onCrashDump('a.dmp');
  supervisor.onChannelClosed('end');
  supervisor.onChannelClosed('close');
  await run(60);
  expect(deeds).toEqual(expected);
  expect(lines.filter((line) => line.includes('channel'))).toEqual(['heartbeat channel closed (end)']);
});

test.each([
  [1, true, ['restart 2 at 5', 'exit at 5']],
  [2, false, ['exit at 5']],
  [2, true, ['replace at 5', 'exit at 5']],
])(
  'after %i restarts, a crash without a dump (an update is ready: %s) leads to %j',
  async (restarts, hasUpdate, expected) => {
    const { app, run, deeds } = supervise(restarts, hasUpdate);
    app.hasCrashed = async () => true;
    app.alive = false;
    await run(60);
    expect(deeds).toEqual(expected);
  },
);

test.each([
  ['crashes', ['exit at 10']],
  ['hangs', ['kill at 30', 'exit at 30']],
])('an app that %s while it quits stays closed', async (fate, expected) => {
  const { supervisor, app, run, deeds } = supervise();
  await run(5, { beating: true });
  supervisor.onQuit();
  if (fate === 'crashes') {
    app.hasCrashed = async () => true;
    app.alive = false;
    supervisor.onCrashDump('a.dmp');
  }
  await run(60);
  expect(deeds).toEqual(expected);
});

test('an app that outlives its kill is restarted only when it has gone; a failed start is tried again', async () => {
  const { app, run, deeds } = supervise();
  const { restart } = app;
  app.kill = async () => {};
  await run(30);
  expect(deeds).toEqual([]);

  app.alive = false;
  app.restart = () => Promise.reject(new Error('EBUSY'));
  await run(5);
  app.restart = restart;
  await run(5);
  expect(deeds).toEqual(['restart 1 at 40', 'exit at 40']);
});

test('a check that waits for the lock file is not entered twice', async () => {
  const { supervisor, app } = supervise();
  let starts = 0;
  app.restart = () => new Promise(() => starts++);
  app.alive = false;
  supervisor.onCrashDump('a.dmp');
  void supervisor.check();
  await supervisor.check();
  expect(starts).toBe(1);
});

test('the first of each option counts, without its quotes', () => {
  const args = ['--log-dir="a=b"', '--log-dir=c', '--restart-attempt=x', '--interval=7s'];
  expect(readOptions(args, { PACKAGED: 'TRUE' })).toMatchObject({
    logDir: 'a=b',
    restartAttempt: 0,
    updaterIntervalMs: 7000,
    updaterTimeoutMs: 600_000,
    runsUpdater: true,
  });
});
