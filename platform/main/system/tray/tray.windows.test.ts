/*
 * Tests the tray from both of its ends: the app's, through `WindowsTray`, and the user's, through
 * messages to the icon's window. A test first starts the taskbar's double and waits for its
 * window, then creates the tray, whose own process sends its requests there. The double prints
 * them as JSON, and from the "add" request `userAt` learns which window and message to use. As
 * three or more processes take part, results are awaited with `until` rather than expected at
 * once.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, test, type TestContext } from 'node:test';
import { until } from '@corvantile/testing/windows/helpers';
import { createSystem } from '../create-system';
import { declareIn, loadKoffi, win32 } from '../native/win32';
import type { TaskbarRequest } from './taskbar.windows.fixture';
import { trayCalls } from './tray-calls';
import { WindowsTray } from './windows-tray';

const { native, programs } = createSystem();
const beside = (name: string) => join(import.meta.dirname, name);
const SCRIPT = beside('tray-script.windows.fixture.mjs');
/**
 * The tooltip leaves ASCII on purpose, so that a wrong encoding on the way to the taskbar shows.
 */
const OPTIONS = { icon: beside('../../assets/icon-multisize.ico'), tooltip: 'Corvantile größer 大' };

const [WM_CONTEXTMENU, WM_KEYDOWN, WM_MOUSEMOVE, NIN_SELECT] = [0x7b, 0x100, 0x200, 0x400];
const [VK_RETURN, VK_ESCAPE, VK_DOWN] = [0x0d, 0x1b, 0x28];
const [WM_QUERYENDSESSION, WM_ENDSESSION] = [0x11, 0x16];
const HWND_BROADCAST = 0xffff;
/** Waits for the answer as long as that takes, as Windows does at the end of a session. */
const sendAndWait = declareIn(loadKoffi().load('user32.dll'))<[number, number, number, number], number>(
  'intptr_t SendMessageW(HANDLE, uint32_t, uintptr_t, intptr_t)',
);

/**
 * Resolves once the double has printed its first line, which means that its window can take
 * requests.
 */
async function startTaskbar(t: TestContext, { refusals = 0 } = {}) {
  const requests: TaskbarRequest[] = [];
  const program = programs.startScript(beside('taskbar.windows.fixture.mjs'), [String(refusals)], {
    onLine: (line) => requests.push(JSON.parse(line)),
  });
  // Gives back the promise of the end, so that whoever awaits it knows the taskbar's window is
  // gone.
  const stop = () => (program.kill(), program.ended);
  t.after(stop);
  await until(() => requests.length > 0);
  // Finds the earliest such request, even one from before the call. To see a repeated one, use
  // `count`.
  async function got(wanted: string): Promise<TaskbarRequest> {
    const find = () => requests.find(({ command }) => command === wanted);
    await until(find);
    return find()!;
  }
  const count = (wanted: string) => requests.filter(({ command }) => command === wanted).length;
  return { got, count, stop };
}

function createTray(t: TestContext, options = OPTIONS, script = SCRIPT): WindowsTray {
  const tray = new WindowsTray(programs, script, options);
  t.after(() => tray[Symbol.dispose]());
  return tray;
}

/** What the user can do with an icon that the taskbar was given. */
function userAt({ window, message }: TaskbarRequest) {
  // The call writes the pid into this array, so it is read as `pid[0]` only afterwards.
  const pid: [number] = [0];
  win32().GetWindowThreadProcessId(window, pid);
  // The tray's own window is hidden and must not be found here; a hit means that the menu is open.
  const menuWindow = () => native.findWindowByPid(pid[0]);
  // Packed as the taskbar does it: the event in lParam, and the place in wParam with y = 300 in
  // the upper 16 bits and x = 200 in the lower.
  const send = (event: number) => win32().PostMessageW(window, message, (300 << 16) + 200, event);
  return {
    send,
    async openMenu() {
      send(WM_CONTEXTMENU);
      await until(menuWindow);
    },
    async closeMenuWith(...keys: number[]) {
      // Posted to the menu's owner, because the open menu takes its keys from the message queue of
      // that thread.
      for (const key of keys) win32().PostMessageW(window, WM_KEYDOWN, key, 0);
      await until(() => !menuWindow());
    },
    endProcess: () => process.kill(pid[0]),
    seesProcessEnd: () => until(() => !programs.isRunning(pid[0])),
  };
}

/** Whether the middle row of the small bitmap stands in the app's .ico file. */
function isAppIcon({ pixels }: TaskbarRequest): boolean {
  // 16 pixels of 4 bytes make a row of 64, and 16 rows 1024 bytes. Counted from the end, the row
  // compared runs from byte -512 to -448.
  const rowBytes = 16 * 4;
  const bitmap = Buffer.from(pixels, 'hex');
  // Without this check too short a bitmap would pass, since an empty piece is found in any file.
  assert.ok(bitmap.length >= 16 * rowBytes);
  return readFileSync(OPTIONS.icon).includes(bitmap.subarray(-8 * rowBytes, -7 * rowBytes));
}

// The taskbar's double speaks Wine's format, and on a real Windows it would catch other programs' icons.
void describe('the tray', { skip: !process.env.WINEPREFIX }, () => {
  void test('shows the icon with its tooltip, reports a click, and goes when disposed', async (t) => {
    const taskbar = await startTaskbar(t);
    const tray = createTray(t);
    let clicks = 0;
    tray.on('click', () => clicks++);
    const icon = await taskbar.got('add');
    assert.equal(icon.tooltip, OPTIONS.tooltip);
    assert.ok(isAppIcon(icon));
    await taskbar.got('version');

    const user = userAt(icon);
    // Sent before the click and handled before it, so a single click at the end shows that moving
    // the mouse was not reported.
    user.send(WM_MOUSEMOVE);
    user.send(NIN_SELECT);
    await until(() => clicks > 0);

    tray[Symbol.dispose]();
    assert.equal((await taskbar.got('delete')).window, icon.window);
    await user.seesProcessEnd();
    assert.equal(clicks, 1);
  });

  void test('runs the entry that the user saw, and neither a separator nor a disabled one', async (t) => {
    const taskbar = await startTaskbar(t);
    const tray = createTray(t);
    const chosen: string[] = [];
    const entry = (label: string, enabled?: boolean) => ({
      label,
      enabled,
      onClick: () => chosen.push(label),
    });
    tray.setMenu([entry('Show App'), 'separator', entry('Version 大'), entry('Create logs', false)]);
    const user = userAt(await taskbar.got('add'));

    await user.openMenu();
    // The keys go to "Show App", over the separator to "Version 大", and on to the disabled entry,
    // where Enter chooses nothing. Escape then closes the menu.
    await user.closeMenuWith(VK_DOWN, VK_DOWN, VK_DOWN, VK_RETURN, VK_ESCAPE);
    await user.openMenu();
    // Replaced while the old menu is open: index 2 must still run "Version 大", though the new menu
    // has one entry.
    tray.setMenu([entry('Exit')]);
    await user.closeMenuWith(VK_DOWN, VK_DOWN, VK_RETURN);
    await user.openMenu();
    await user.closeMenuWith(VK_DOWN, VK_RETURN);
    // Choices arrive in their order, so once "Exit" is there, any earlier one is too.
    await until(() => chosen.includes('Exit'));
    assert.deepEqual(chosen, ['Version 大', 'Exit']);

    await user.openMenu();
    tray[Symbol.dispose]();
    await user.seesProcessEnd();
  });

  void test('waits for a busy taskbar, and comes back on a new one', async (t) => {
    // Showing the icon tries to add and then to modify, which uses up both refusals. The "add"
    // that gets printed therefore comes from the retry timer.
    const busy = await startTaskbar(t, { refusals: 2 });
    createTray(t);
    const icon = await busy.got('add');
    await busy.got('version');
    await busy.stop();

    const fresh = await startTaskbar(t);
    win32().PostMessageW(HWND_BROADCAST, trayCalls().RegisterWindowMessageW('TaskbarCreated'), 0, 0);
    // The same window shows that the process lived on and was not started anew.
    assert.equal((await fresh.got('add')).window, icon.window);
  });

  void test('comes back when its process is killed', async (t) => {
    const taskbar = await startTaskbar(t);
    createTray(t);
    userAt(await taskbar.got('add')).endProcess();
    // The second "add" can only come from a new process, as the first one was killed.
    await until(() => taskbar.count('add') > 1);
  });

  // Both cases are needed: without a menu the wait on the app's process notices its end, but an
  // open menu runs a loop of its own, where a timer has to check.
  for (const isMenuOpen of [false, true]) {
    void test(`goes with a killed app, its menu ${isMenuOpen ? 'open' : 'closed'}`, async (t) => {
      const taskbar = await startTaskbar(t);
      const args = [SCRIPT, OPTIONS.icon, OPTIONS.tooltip];
      // The app is a process of its own here, since the test could not survive killing itself.
      const app = programs.startScript(beside('tray-app.windows.fixture.mjs'), args, { input: true });
      t.after(() => app.kill());
      const user = userAt(await taskbar.got('add'));
      if (isMenuOpen) await user.openMenu();

      app.kill();
      await taskbar.got('delete');
      await user.seesProcessEnd();
    });
  }

  void test('holds the end of the session up until the app has ended', async (t) => {
    const taskbar = await startTaskbar(t);
    const args = [SCRIPT, OPTIONS.icon, OPTIONS.tooltip];
    const app = programs.startScript(beside('tray-app.windows.fixture.mjs'), args, { input: true });
    t.after(() => app.kill());
    const { window } = await taskbar.got('add');

    assert.equal(sendAndWait(window, WM_QUERYENDSESSION, 0, 0), 1);
    // Another program has kept the session from ending.
    sendAndWait(window, WM_ENDSESSION, 0, 0);
    // A zero wParam means that the session goes on, so the app must not have been told to end.
    assert.ok(programs.isRunning(app.pid!));
    sendAndWait(window, WM_ENDSESSION, 1, 0);
    // Checked without `until`: the message returns only after the app has ended or the time limit
    // has passed, and that order is what is tested.
    assert.ok(!programs.isRunning(app.pid!));
  });

  void test('goes when it is disposed before it has come up', async (t) => {
    const taskbar = await startTaskbar(t);
    // Disposed in the same turn, before the new process can have reported its window.
    createTray(t)[Symbol.dispose]();
    await taskbar.got('delete');
  });

  void test("shows the system's icon where the app's is missing", async (t) => {
    const taskbar = await startTaskbar(t);
    createTray(t, { ...OPTIONS, icon: beside('missing.ico') });
    assert.ok(!isAppIcon(await taskbar.got('add')));
  });

  void test('reports a script that does not run, without throwing', async (t) => {
    const failures: string[] = [];
    // The listener is added after the constructor has returned, so the failure has to be reported
    // later than that to be heard.
    createTray(t, OPTIONS, beside('missing.mjs')).on('failed', ({ message }) => failures.push(message));
    await until(() => failures.length > 0);
    assert.deepEqual(failures, ['the tray ended with code 1']);
  });
});
