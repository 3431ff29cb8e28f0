import { mkdtempDisposableSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { ManualClock } from '../../clock/manual-clock';
import { listProcesses } from '../../system/native/process-list';
import { RunningGames } from '../packages/running-games';
import { type GameNews, GameWatch } from './games/game-watch';
import { windowsGames } from './windows-games';

vi.mock('../../system/native/process-list', () => ({
  listProcesses: vi.fn(),
  describeProcess: () => ({ fullPath: '', commandLine: '', isElevated: false }),
}));

/** The first of its kind finds a match and fails; the next tells of the match that it has inherited. */
const FAILING_WATCH = `
  const { parentPort, workerData } = require('node:worker_threads');
  const tellWindow = (classId) => parentPort.postMessage({ kind: 'window', classId, window: { focused: true } });
  if (workerData.length > 0) tellWindow(workerData[0].classId);
  else {
    parentPort.postMessage({ kind: 'launch', game: { classId: 5426, pid: 7 } });
    tellWindow(5426);
    throw new Error('no process list');
  }`;

test('a watch that fails is replaced, and its game counts as unfocused until then', async () => {
  using folder = mkdtempDisposableSync(join(tmpdir(), 'corvantile-'));
  const script = join(folder.path, 'watch.cjs');
  writeFileSync(script, FAILING_WATCH);
  const [clock, games, failure] = [new ManualClock(), new RunningGames(), Promise.withResolvers()];
  using _watch = windowsGames(script, clock, failure.resolve)(games);

  expect(await failure.promise).toMatchObject({ message: 'no process list' });
  expect(games.find(5426)?.window?.focused).toBe(false);
  await clock.advance(5000);
  await expect.poll(() => games.find(5426)?.window?.focused).toBe(true);
});

test.each([
  ['still runs', [7], []],
  ['has ended', [], ['exit']],
  ['was started anew', [8], ['exit', 'launch']],
])('the next watch tells only what is new of a game that %s', (_case, pids, expected) => {
  using timers = new DisposableStack();
  vi.useFakeTimers();
  timers.defer(() => vi.useRealTimers());
  vi.mocked(listProcesses).mockReturnValue(
    pids.map((pid) => ({ pid, parentPid: 0, createTime: 1n, executable: 'LeagueClientUx.exe' })),
  );
  const told: GameNews['kind'][] = [];
  new GameWatch(({ kind }) => told.push(kind), [{ classId: 10902, pid: 7 }]).start();
  vi.advanceTimersByTime(5000);
  expect(told).toEqual(expected);
});
