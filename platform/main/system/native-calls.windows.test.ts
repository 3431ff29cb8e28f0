import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { EventEmitter, on } from 'node:events';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { folderFor, until } from '@corvantile/testing/windows/helpers';
import { createSystem } from './create-system';
import { methodOf } from './native/com-objects';
import { MESSAGE_TIMEOUT_MS, SWP_NOACTIVATE, SWP_NOMOVE, SWP_NOSIZE } from './native/native-constants';
import { fillStore, I_PROPERTY_STORE } from './native/taskbar-identity';
import { declareIn, loadKoffi, win32 } from './native/win32';

const { native, programs, registry } = createSystem();
const WM_APP = 0x8000;
const SW_SHOWMINNOACTIVE = 7;

async function otherProgram(t: TestContext) {
  const name = `corvantile-test-${randomUUID()}`;
  const output = new EventEmitter();
  const lines = on(output, 'line');
  const script = join(import.meta.dirname, 'window-owner.windows.fixture.mjs');
  const program = programs.startScript(script, [name], { onLine: (line) => output.emit('line', line) });
  t.after(() => program.kill());
  void program.ended.then(() => output.emit('line', '"ended"'));
  const nextReport = async () => JSON.parse(String((await lines.next()).value));
  const windows: { visible: number; hidden: number } = await nextReport();
  return { name, program, nextReport, ...windows };
}

void test("finds another program's windows by title, by process and by class", async (t) => {
  const { name, program, visible, hidden } = await otherProgram(t);
  assert.equal(native.findWindowByTitleExact(name), visible);
  assert.equal(native.findWindowByTitleExact(`${name} größer 大`), hidden);
  assert.equal(native.findWindowByTitleExact(name.toUpperCase()), 0);
  assert.equal(native.findWindowByTitleExact(name.slice(1)), 0);
  assert.equal(native.findWindowByPid(program.pid!), visible);
  assert.equal(native.findWindowByPid(process.pid), 0);
  assert.equal(native.findWindowA('STATIC', name), visible);
  assert.equal(native.findWindowA('BUTTON', name), 0);
});

void test("tells the cursor, the idle time and a process's memory", () => {
  const before = native.processMemory(process.pid)!;
  const ballast = Buffer.alloc(200 * 1024 * 1024, 1);
  const after = native.processMemory(process.pid)!;
  assert.ok(after.workingSetKB - before.workingSetKB > ballast.length / 2048);
  assert.equal(native.processMemory(0x7ffffff0), null);
  assert.ok(Number.isInteger(native.cursorPosition()?.x));
  assert.ok(native.idleMilliseconds()! >= 0);
});

// On a real Windows it would move that of whoever runs the tests.
void test(
  'finds the downloads where the user has moved them',
  { skip: !process.env.WINEPREFIX },
  async (t) => {
    const key = String.raw`\Software\Microsoft\Windows\CurrentVersion\Explorer\User Shell Folders`;
    const name = '{374DE290-123F-4565-9164-39C4925E467B}';
    const before = native.downloadsFolder();
    assert.match(before ?? '', /\\Downloads$/);
    t.after(() => registry.setRegistryValue('HKCU', key, name, before!));
    await registry.setRegistryValue('HKCU', key, name, 'D:\\Größeres 大');
    assert.equal(native.downloadsFolder(), 'D:\\Größeres 大');
  },
);

void test('tells what a key types', () => {
  // Wine has the layout of its display, and a test machine may have any.
  assert.match(native.keyCharacter(221) ?? '', /^[^\s\w]$/);
  assert.equal(native.keyCharacter(0xff), null);
});

void test('a minimised window comes back without the focus', async (t) => {
  const { visible: window } = await otherProgram(t);
  // This one is in front.
  await otherProgram(t);
  win32().ShowWindowAsync(window, SW_SHOWMINNOACTIVE);
  await until(() => win32().IsIconic(window));
  native.showWithoutFocus(window);
  await until(() => !win32().IsIconic(window));
  // Its answer comes after all that the showing did.
  await native.sendMessageA(window, WM_APP);
  assert.notEqual(native.GetForegroundWindow(), window);
});

void test('messages arrive whole, and their answers come back', async (t) => {
  const { visible, nextReport } = await otherProgram(t);
  assert.equal(await native.sendDataMessage(visible, 'HB'), 7);
  assert.deepEqual(await nextReport(), { dwData: 24, cbData: 4, text: 'HB' });
  await native.sendDataMessage(visible, 'C:\\Clips\\大会');
  assert.deepEqual(await nextReport(), { dwData: 24, cbData: 22, text: 'C:\\Clips\\大会' });
  assert.equal(await native.sendMessageA(visible, WM_APP, 42), 42);
  assert.equal(await native.sendMessageA(visible, 2), 0);
});

void test('a hung window holds up no call for long, and never answers 0', async (t) => {
  const { visible, hidden, program } = await otherProgram(t);
  await native.sendDataMessage(visible, 'hang');
  const startedAt = performance.now();
  await assert.rejects(native.sendMessageA(visible, 2), /did not answer/);
  await assert.rejects(native.sendDataMessage(visible, 'HB'), /did not answer/);
  assert.ok(native.startSystemDrag(visible));
  assert.ok(native.SetWindowPos(visible, hidden));
  assert.equal(native.findWindowByPid(program.pid!), visible);
  assert.ok(performance.now() - startedAt < 3 * MESSAGE_TIMEOUT_MS);

  program.kill();
  await program.ended;
  await assert.rejects(native.sendMessageA(visible, 2), /did not answer/);
});

void test('a drag ends the mouse capture, then starts the move', async (t) => {
  const { visible, nextReport } = await otherProgram(t);
  assert.ok(native.startSystemDrag(visible));
  assert.deepEqual(await nextReport(), { message: 0x1f, wParam: 0 });
  assert.deepEqual(await nextReport(), { message: 0x112, wParam: 0xf012 });
  assert.equal(native.startSystemDrag(0), false);
});

void test('a window goes directly below another', async (t) => {
  const game = await otherProgram(t);
  const app = await otherProgram(t);
  const below = (window: number) => win32().GetWindow(window, 2);
  assert.notEqual(below(game.visible), app.visible);
  assert.ok(native.SetWindowPos(app.visible, game.visible, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE));
  await until(() => below(game.visible) === app.visible);
});

void test('the taskbar hears how to show and start the app, and last that it is the app', async (t) => {
  const identity = { appId: 'test.app', name: 'Größe 大', command: '"C:\\a b.exe"', icon: 'C:\\a, b.ico' };
  await native.setTaskbarIdentity((await otherProgram(t)).visible, identity);

  // Wine's windows forget what they are told, but not its stores.
  const koffi = loadKoffi();
  const createStore = declareIn(koffi.load('propsys.dll'));
  const [store, key, value] = [8, 20, 24].map((size) => Buffer.alloc(size)) as [Buffer, Buffer, Buffer];
  createStore('uint32_t PSCreateMemoryPropertyStore(void *, void *)')(I_PROPERTY_STORE, store);
  const address = store.readBigUInt64LE();
  await fillStore(address, identity);

  const reader = koffi.proto('uint32_t __stdcall ReadStore(uintptr_t, uintptr_t, void *)');
  const told = [0, 1, 2, 3].map((index) => {
    koffi.call(methodOf(address, 4), reader, address, index, key);
    koffi.call(methodOf(address, 5), reader, address, koffi.address(key), value);
    return [key.readUInt32LE(16), koffi.decode.string16(value.readBigUInt64LE(8))];
  });
  assert.deepEqual(told, [
    [2, identity.command],
    [4, identity.name],
    [3, 'C:\\a, b.ico,0'],
    [5, identity.appId],
  ]);
});

void test('declares that it knows the scale of each monitor', () => {
  native.listMonitors();
  const declare = declareIn(loadKoffi().load('Shcore.dll'));
  const awareness = new Int32Array(1);
  declare<[number, Int32Array], number>('int GetProcessDpiAwareness(HANDLE, void *)')(0, awareness);
  assert.equal(awareness[0], 2);
});

void test('tells the monitor of a window', async (t) => {
  const { visible } = await otherProgram(t);
  const info = native.getMonitorInfoEx(native.monitorFromHwnd(visible));
  assert.ok(info);
  assert.match(info.szDevice, /^\\\\\.\\DISPLAY\d+$/);
  assert.deepEqual([info.rcMonitor.left, info.rcMonitor.top, info.dwFlags], [0, 0, 1]);
  assert.ok(info.rcMonitor.right > info.rcMonitor.bottom && info.rcMonitor.bottom >= info.rcWork.bottom);
  assert.match(native.friendlyNameFromSzDevice(info.szDevice) ?? '', /^[\w -]+$/);
  assert.deepEqual(
    native.listMonitors().filter(({ szDevice }) => szDevice === info.szDevice),
    [info],
  );
  assert.equal(native.getMonitorInfoEx(0), null);
  assert.equal(native.friendlyNameFromSzDevice('no such device'), null);
});

void test('a named event exists as long as its program, since we keep no handle of it', async (t) => {
  const { name, program } = await otherProgram(t);
  assert.equal(native.openEventExists(name), true);
  program.kill();
  await until(() => !native.openEventExists(name));
});

void test('protected data comes back whole, and damaged data is refused', () => {
  const secret = Buffer.from('{"AUTH":"sécret 大"}');
  const encrypted = native.dpapiProtectBuffer(secret);
  assert.ok(!encrypted.includes('AUTH'));
  assert.deepEqual(native.dpapiUnprotectBuffer(encrypted), secret);
  assert.equal(native.dpapiUnprotectBuffer(new Uint8Array()).length, 0);
  assert.throws(() => native.dpapiUnprotectBuffer(secret), { message: 'CryptUnprotectData failed' });
});

// A real Windows would ask whoever runs the tests.
void test('an elevated start gets folder and arguments', { skip: !process.env.WINEPREFIX }, async (t) => {
  const folder = folderFor(t);
  const [script, result] = [join(folder, 'echo.cjs'), join(folder, 'arguments.json')];
  writeFileSync(
    script,
    `const fs = require('fs');
     fs.writeFileSync(__filename, JSON.stringify([process.cwd(), ...process.argv.slice(2)]));
     fs.renameSync(__filename, ${JSON.stringify(result)});`,
  );
  const args = ['plain', 'two words', '', 'say "hi"', 'C:\\', 'back\\"slash', '大'];
  assert.equal(await native.runAsAdmin(process.execPath, [script, ...args], folder), true);
  await until(() => existsSync(result));
  assert.deepEqual(JSON.parse(readFileSync(result, 'utf8')), [folder, ...args]);
  assert.equal(await native.runAsAdmin(join(folder, 'missing.exe'), []), false);
  assert.equal(native.isCurrentProcessElevated(), true);
});

void test('the app runs on while a message box is open', async () => {
  const title = `corvantile-test-${randomUUID()}`;
  const pressed = native.MessageBoxW('Hello', title);
  await until(() => native.findWindowA('#32770', title));
  const [WM_COMMAND, IDOK] = [0x111, 1];
  win32().PostMessageW(native.findWindowA('#32770', title), WM_COMMAND, IDOK, 0);
  assert.equal(await pressed, IDOK);
});
