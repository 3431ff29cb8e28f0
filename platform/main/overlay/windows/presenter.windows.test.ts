// With Windows' own pipes, and its own ways to freeze and end a process. Picture and input: the Wine screen's test.
import assert from 'node:assert/strict';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import type { Size } from '@corvantile/framework/geometry';
import { until } from '@corvantile/testing/windows/helpers';
import { SystemClock } from '../../clock/system-clock';
import { createOwnWindow } from '../../system/native/own-windows';
import { declareIn, loadKoffi, win32 } from '../../system/native/win32';
import { getWindowThreadProcessId, topLevelWindows } from '../../system/native/window-search';
import { childPrograms } from '../../system/programs/child-programs';
import { paintPng } from '../png.fixture';
import { Painter } from './presenter/painter';
import { presenterCalls } from './presenter/presenter-calls';

const PROCESS_SUSPEND_RESUME = 0x800;
/**
 * The width doubles as the mark by which shownSurface knows the window, so no other visible
 * top-level window may be 211 wide inside.
 */
const BOUNDS = { x: 31, y: 47, width: 211, height: 113 };
const ntdll = declareIn(loadKoffi().load('ntdll.dll'));
/**
 * Both calls return an NTSTATUS, where 0 is success, so a process that could not be opened or
 * stopped fails the test here and not in a later wait.
 */
const [freeze, thaw] = ['NtSuspendProcess', 'NtResumeProcess'].map((name) => {
  const call = ntdll(`int ${name}(HANDLE)`);
  return (pid: number) => assert.equal(call(win32().OpenProcess(PROCESS_SUSPEND_RESUME, 0, pid)), 0);
}) as [(pid: number) => void, (pid: number) => void];

/**
 * A client rectangle starts at 0, 0, so its third number, the right edge, is the width. A hidden
 * surface counts as none.
 */
function shownSurface(): number | undefined {
  const rect = new Int32Array(4);
  return [...topLevelWindows(win32())].find(
    (window) =>
      win32().IsWindowVisible(window) && win32().GetClientRect(window, rect) && rect[2] === BOUNDS.width,
  );
}

async function startApp(t: TestContext) {
  const deaths: string[] = [];
  const script = join(import.meta.dirname, 'presenter-app.windows.fixture.mjs');
  const app = childPrograms.startScript(script, [JSON.stringify(BOUNDS)], {
    onLine: (line) => deaths.push(line),
  });
  // The next test searches by the same width, so it must not start while this one's window is
  // still there.
  t.after(() => (app.kill(), until(() => !shownSurface())));
  await until(shownSurface);
  return { app, deaths, window: shownSurface()! };
}

void test('a surface is a layered window on top, which takes neither the focus nor a place in the task bar', async (t) => {
  const { window } = await startApp(t);
  const extendedStyle = declareIn(loadKoffi().load('user32.dll'))('uint32_t GetWindowLongW(HANDLE, int)');
  const [topmost, toolWindow, layered, noActivate] = [0x8, 0x80, 0x80000, 0x8000000];
  assert.equal(extendedStyle(window, -20), topmost | toolWindow | layered | noActivate);
});

void test('a frozen presenter is ended', async (t) => {
  const { window, deaths } = await startApp(t);
  // The window belongs to the presenter's process, not to app.pid, so the app itself keeps running
  // and can notice the silence.
  freeze(getWindowThreadProcessId(win32(), window));
  await until(() => !shownSurface() && deaths.length > 0);
  assert.deepEqual(deaths, ['it did not answer']);
});

void test('the surfaces of a frozen app are withdrawn until it is back, and go when it is killed', async (t) => {
  const { app, window, deaths } = await startApp(t);
  freeze(app.pid!);
  await until(() => !shownSurface());
  thaw(app.pid!);
  // The same handle shows that the window was only hidden, and that no new presenter had to open
  // another.
  await until(() => shownSurface() === window);
  assert.deepEqual(deaths, []);

  app.kill();
  // A hidden window would still have an owner. Process id 0 means that the handle no longer names
  // a window.
  await until(() => getWindowThreadProcessId(win32(), window) === 0);
});

function startPainter(t: TestContext) {
  const calls = presenterCalls();
  const layered = 0x80000;
  const window = createOwnWindow(layered, calls.toCallback(calls.DefWindowProcW));
  t.after(() => calls.DestroyWindow(window));
  // A picture gives the window its size.
  const shownSize = () => {
    const rect = new Int32Array(4);
    win32().GetClientRect(window, rect);
    return [...rect.subarray(2)];
  };
  const painter = new Painter(new SystemClock(), () => {});
  painter.keep([{ id: 1, bounds: BOUNDS, isVisible: true, pointer: 'ignored' }]);
  // Only after keep, which makes the entry for id 1: attach ignores an id it does not know.
  painter.attach(1, window);
  const drawRed = (size: Size) =>
    painter.draw(
      1,
      paintPng(size, () => [255, 0, 0, 255]),
    );
  return { painter, drawRed, shownSize, calls };
}

void test('a picture that Windows has refused is shown later, though the page stands still', (t) => {
  const { painter, drawRed, shownSize, calls } = startPainter(t);
  // Canvas holds this same object, so the mock reaches it. 0 is Windows' refusal, and the canvas
  // then remembers that it is behind.
  const refusal = t.mock.method(calls, 'UpdateLayeredWindowIndirect', () => 0);
  // Nothing is awaited in this test, so the whole draw must end within this call: the window is
  // attached already, and 113 rows have to fit into the first portion.
  void drawRed(BOUNDS);
  painter.catchUp();
  assert.deepEqual(shownSize(), [0, 0]);

  refusal.mock.restore();
  painter.catchUp();
  assert.deepEqual(shownSize(), [BOUNDS.width, BOUNDS.height]);
});

void test('a large picture leaves time for others, and its surface may go meanwhile', async (t) => {
  const { painter, drawRed, shownSize } = startPainter(t);
  const large = { width: 64, height: 600 };
  const first = drawRed(large);
  assert.deepEqual(shownSize(), [0, 0]);
  await first;
  assert.deepEqual(shownSize(), [64, 600]);

  // 700 rows do not fit the canvas of 600, so a new one is begun. The window keeps its old size
  // until the last portion.
  const second = drawRed({ ...large, height: 700 });
  // Frees the canvas between two portions. The draw must then stop before it writes to that
  // memory, which leaves the height at 600.
  painter.keep([]);
  await second;
  assert.deepEqual(shownSize(), [64, 600]);
});
