/*
 * Tests how the watch for games decides which process is the running match or client, and how a
 * failed watch is replaced. The replacement test runs a small script in a real worker, with a
 * manual clock for the restart. The others run `GameWatch` in this thread over a mocked process
 * list and a mocked window order, with fake timers, and compare the news told between one step and
 * the next.
 */
import { mkdtempDisposableSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ManualClock } from '../../clock/manual-clock';
import { listProcesses } from '../../system/native/process-list';
import { RunningGames } from '../packages/running-games';
import { type GameNews, GameWatch, type ToldGame } from './games/game-watch';
import { windowsGames } from './windows-games';

vi.mock('../../system/native/process-list', () => ({
  listProcesses: vi.fn(),
  describeProcess: () => ({ fullPath: '', commandLine: '', isElevated: false }),
}));

/** The ids of the processes that have a window, which stands under the same number. */
let windows: number[] = [];
vi.mock('../../system/native/win32', () => ({
  win32: () => ({
    GetForegroundWindow: () => 0,
    GetDesktopWindow: () => 0,
    GetTopWindow: () => windows[0] ?? 0,
    // Walks the list in order. With windows 7 and 8, the one after 7 is 8, and after 8 comes 0,
    // which ends the walk.
    GetWindow: (window: number) => windows[windows.indexOf(window) + 1] ?? 0,
    // The native call writes the process id into the array it is handed, so the mock does too.
    // Window and process share one number here.
    GetWindowThreadProcessId: (window: number, pid: [number]) => (pid[0] = window),
    IsWindowVisible: (window: number) => Number(windows.includes(window)),
    IsIconic: () => 0,
    GetClientRect: () => 0,
  }),
}));

/** Starts a watch over these processes, and gives a way to run it on over others for some seconds. */
function startWatch(executable: string, pids: number[], inherited?: ToldGame[]) {
  // The timers must be faked before the watch starts, or its polling would run in real time.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let running = pids;
  // Reads `running` at each poll, so a later step can change the processes under a watch that is
  // already going. The start time is the same for all, which leaves the pid to tell them apart.
  vi.mocked(listProcesses).mockImplementation(() =>
    running.map((pid) => ({ pid, parentPid: 0, createTime: 1n, executable })),
  );
  const told: string[] = [];
  const tell = (news: GameNews) => told.push(news.kind === 'launch' ? `launch ${news.game.pid}` : news.kind);
  new GameWatch(tell, inherited).start();
  return (seconds: number, ...pids: number[]) => {
    running = pids;
    vi.advanceTimersByTime(seconds * 1000);
    // Takes the news out of the list, so each step sees its own. The first step also gets what
    // `start` told.
    return told.splice(0);
  };
}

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
  // The script had told a focused window before it threw, so the game is still listed here but its
  // focus has been taken back.
  expect(games.find(5426)?.window?.focused).toBe(false);
  await clock.advance(5000);
  // The manual clock starts the replacement, but its worker is a real thread, so its message
  // arrives in real time and has to be polled for.
  await expect.poll(() => games.find(5426)?.window?.focused).toBe(true);
});

test.each([
  ['still runs', [7], []],
  ['has ended', [], ['exit']],
  ['was started anew', [8], ['exit', 'launch 8']],
])('the next watch tells only what is new of a game that %s', (_case, pids, expected) => {
  const watch = startWatch('LeagueClientUx.exe', pids, [{ classId: 10902, pid: 7 }]);
  expect(watch(5, ...pids)).toEqual(expected);
});

test('a match that hangs on without a window gives way to the next one, and is not told again', () => {
  const [hung, second, third] = [7, 8, 9];
  windows = [hung];
  const watch = startWatch('League of Legends.exe', [hung]);
  windows = [];
  // A minute without a window is not enough for an exit: the match is given up only once another
  // one shows a window.
  expect(watch(60, hung)).toEqual(['launch 7']);
  windows = [second];
  expect(watch(3, hung, second)).toEqual(['exit', 'launch 8']);
  windows = [];
  // Process 8 has ended here, which explains the exit. Process 7 still runs, but it has given way
  // before and gets no second launch.
  expect(watch(60, hung)).toEqual(['exit']);
  windows = [third];
  expect(watch(3, hung, third)).toEqual(['launch 9']);
  // The end of 7 is not news either, since its exit was told when 8 took its place.
  expect(watch(3, third)).toEqual([]);
});

test.each([
  ['match that is between two windows', 'League of Legends.exe', 7],
  ['client that has hidden its window', 'LeagueClientUx.exe', 60],
])('a %s goes on beside another one', (_case, executable, seconds) => {
  windows = [7, 8];
  const watch = startWatch(executable, [7, 8]);
  windows = [8];
  // Process 7 has lost its window while 8 has one, for 7 seconds as a match or 60 as a client, and
  // still there is neither an exit nor a launch of 8.
  expect(watch(seconds, 7, 8)).toEqual(['launch 7']);
  windows = [7, 8];
  expect(watch(20, 7, 8)).toEqual([]);
});
