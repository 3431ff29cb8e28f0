/*
 * Exercises the registry and program tools against the registry and the processes of the machine
 * it runs on. The tests share one system, and undo through `t.after` what would outlive them, such
 * as a key, a changed search path or an endless process, so that a failed assertion leaves nothing
 * behind. The programs to be killed are Node itself with a line of code, which needs no further
 * files.
 */
import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { test } from 'node:test';
import { until } from '@corvantile/testing/windows/helpers';
import { createSystem } from './create-system';

const { registry, programs } = createSystem();

void test('registry values are written, read back whole and deleted', async (t) => {
  // A key of its own for this run, so that a run that was broken off cannot leave values that this
  // one would find.
  const root = `\\Software\\corvantile-test-${randomUUID()}`;
  t.after(() => programs.run('REG', ['DELETE', `HKCU${root}`, '/f'], { timeoutMs: 10_000 }));
  const key = `${root}\\Install Path`;
  // Quotes, an umlaut, an ampersand, percent signs and closing backslashes: what gets changed if
  // the value passes through a shell or a code page unescaped.
  const command = '"C:\\Users\\Jürgen\\A & B %X%\\app.exe" -launchapp "C:\\\\" --parameters="%1"';

  assert.equal(await registry.getRegistryValue('HKCU', key, ''), null);
  await registry.setRegistryValue('HKCU', key, '', command);
  await registry.setRegistryValue('HKCU', key, 'Install Path', 'C:\\Riot Games\\');
  await registry.setRegistryValue('HKCU', key, 'URL Protocol', '');
  assert.equal(await registry.getRegistryValue('HKCU', key, ''), command);
  assert.equal(await registry.getRegistryValue('HKCU', key, 'Install Path'), 'C:\\Riot Games\\');
  assert.equal(await registry.getRegistryValue('HKCU', key, 'URL Protocol'), null);

  // The two spaces in a row would be lost if the value were cut out of a printed table at its
  // blanks.
  const foreign = 'D:\\Игры  大\\Riot Games';
  await registry.setRegistryValue('HKCU', key, 'Install Path', foreign);
  assert.equal(registry.readText('HKCU', key, 'Install Path'), foreign);
  assert.equal(registry.readText('HKCU', key, 'URL Protocol'), null);
  assert.equal(registry.readText('HKCU', key, 'Missing'), null);
  assert.equal(registry.readBytes('HKCU', key, 'Install Path'), null);
  const number = ['/v', 'Count', '/t', 'REG_DWORD', '/d', '258', '/f'];
  await programs.run('REG', ['ADD', `HKCU${key}`, ...number], { timeoutMs: 10_000 });
  // 258 is 0x0102, and a REG_DWORD is stored with its lowest byte first: 02 01 00 00.
  assert.deepEqual([...(registry.readBytes('HKCU', key, 'Count') ?? [])], [2, 1, 0, 0]);

  await registry.deleteRegistryValue('HKCU', key, 'Install Path');
  assert.equal(await registry.getRegistryValue('HKCU', key, 'Install Path'), null);
  await assert.rejects(registry.deleteRegistryValue('HKCU', key, 'Install Path'), { exitCode: 1 });
});

void test("Windows' own tools are found without the search path", async (t) => {
  const { PATH } = process.env;
  t.after(() => (process.env.PATH = PATH));
  process.env.PATH = 'C:\\nowhere';
  assert.equal(await registry.getRegistryValue('HKCU', '\\Software', 'Missing'), null);
  assert.ok(await programs.start('rundll32.exe', []).started);
});

void test('a program that overruns its limit is killed', async () => {
  const run = programs.run(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { timeoutMs: 500 });
  await assert.rejects(run, { name: 'ProgramError', timedOut: true });
});

void test('a process tree is killed whole, and nothing else', async (t) => {
  const endless = 'setInterval(() => {}, 1000)';
  // The child is detached, so it would live on if only its parent were killed. The line feed after
  // its pid completes the line that `onLine` waits for.
  const code = `
    const child = require('child_process').spawn(process.execPath, ['-e', '${endless}'], { detached: true });
    require('fs').writeSync(1, child.pid + '\\n');
    ${endless}`;
  const { promise: childPid, resolve } = Promise.withResolvers<number>();
  const parent = programs.start(process.execPath, ['-e', code], { onLine: (line) => resolve(Number(line)) });
  const other = programs.start(process.execPath, ['-e', endless]);
  t.after(() => other.kill());
  const child = await childPid;
  assert.ok(programs.isRunning(child, process.execPath));
  // The pid alone is not enough: Windows gives it to another program once it is free.
  assert.ok(!programs.isRunning(child, 'C:\\Setup.exe'));

  programs.killTree(parent.pid!);
  await parent.ended;
  // The end of the parent says nothing about the child's, which may follow a moment later.
  await until(() => !programs.isRunning(child));
  assert.ok(programs.isRunning(other.pid!));
});
