import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { folderFor, until } from '@corvantile/testing/windows/helpers';
import { createSystem } from './create-system';

const { registry, programs } = createSystem();

void test('registry values are written, read back whole and deleted', async (t) => {
  const root = `\\Software\\corvantile-test-${randomUUID()}`;
  t.after(() => programs.run('REG', ['DELETE', `HKCU${root}`, '/f'], { timeoutMs: 10_000 }));
  const key = `${root}\\Install Path`;
  const command = '"C:\\Users\\Jürgen\\A & B %X%\\app.exe" -launchapp "C:\\\\" --parameters="%1"';

  assert.equal(await registry.getRegistryValue('HKCU', key, ''), null);
  await registry.setRegistryValue('HKCU', key, '', command);
  await registry.setRegistryValue('HKCU', key, 'Install Path', 'C:\\Riot Games\\');
  await registry.setRegistryValue('HKCU', key, 'URL Protocol', '');
  assert.equal(await registry.getRegistryValue('HKCU', key, ''), command);
  assert.equal(await registry.getRegistryValue('HKCU', key, 'Install Path'), 'C:\\Riot Games\\');
  assert.equal(await registry.getRegistryValue('HKCU', key, 'URL Protocol'), null);

  const foreign = 'D:\\Игры  大\\Riot Games';
  await registry.setRegistryValue('HKCU', key, 'Install Path', foreign);
  assert.equal(registry.readText('HKCU', key, 'Install Path'), foreign);
  assert.equal(registry.readText('HKCU', key, 'URL Protocol'), null);
  assert.equal(registry.readText('HKCU', key, 'Missing'), null);
  assert.equal(registry.readBytes('HKCU', key, 'Install Path'), null);

  await registry.deleteRegistryValue('HKCU', key, 'Install Path');
  assert.equal(await registry.getRegistryValue('HKCU', key, 'Install Path'), null);
  await assert.rejects(registry.deleteRegistryValue('HKCU', key, 'Install Path'), { exitCode: 1 });
});

void test('a program that overruns its limit is killed', async () => {
  const run = programs.run(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { timeoutMs: 500 });
  await assert.rejects(run, { name: 'ProgramError', timedOut: true });
});

// Wine's taskkill does not know /T, so a Node under its name records what it is told.
void test('a process tree is handed to taskkill', async (t) => {
  const folder = folderFor(t);
  const [recorder, record] = [join(folder, 'recorder.cjs'), join(folder, 'arguments.json')];
  copyFileSync(process.execPath, join(folder, 'taskkill.exe'));
  writeFileSync(
    recorder,
    `const { commandLine } = process.report.getReport().header;
     require('fs').writeFileSync(${JSON.stringify(record)}, JSON.stringify(commandLine.slice(1)));
     process.exit();`,
  );
  const { PATH } = process.env;
  Object.assign(process.env, { PATH: folder, NODE_OPTIONS: `--require ${JSON.stringify(recorder)}` });
  programs.killTree(1234567);
  Object.assign(process.env, { PATH, NODE_OPTIONS: '' });
  await until(() => existsSync(record) && readFileSync(record).length);
  assert.deepEqual(JSON.parse(readFileSync(record, 'utf8')), ['/PID', '1234567', '/T', '/F']);
});
