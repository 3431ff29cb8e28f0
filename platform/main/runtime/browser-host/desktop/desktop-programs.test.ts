import { expect, test, vi } from 'vitest';
import { ScriptedSystem } from '../../../system/scripted/scripted-system';
import { chooseFolder, openExternal, showInFileManager } from './desktop-programs';

test('only an address reaches the opener, and its failure to start reaches the caller', async () => {
  const system = new ScriptedSystem('linux');
  const opened: unknown[] = [];
  system.programs.answer('xdg-open', ({ args }) => void opened.push(args));

  await openExternal(system, 'https://example.com/a b?c=1&d');
  await expect(openExternal(system, '--manual')).rejects.toThrow('Invalid URL');
  expect(opened).toEqual([['https://example.com/a%20b?c=1&d']]);

  system.programs.answer('xdg-open', { error: new Error('ENOENT') });
  await expect(openExternal(system, 'https://example.com')).rejects.toThrow('unable to start');
});

test("what the user is to see on Windows doesn't start hidden, and comes to the front if he asked for it", async () => {
  const system = new ScriptedSystem('win32');
  const claims = vi.spyOn(system.native, 'claimForeground');
  await openExternal(system, 'https://example.com', false);
  expect(claims).not.toHaveBeenCalled();
  await openExternal(system, 'https://example.com');
  expect(claims).toHaveBeenCalled();
  await showInFileManager(system, 'C:\\logs\\a.zip');
  void chooseFolder(system, 'app', 'C:\\');
  expect(system.programs.history.map(({ options }) => options.visible)).toEqual([true, true, true, true]);
});

test("the folder dialog gets its first folder in Windows' own spelling", async () => {
  const system = new ScriptedSystem('win32');
  void chooseFolder(system, 'app', 'C:\\Corvantile/highlights');
  expect(system.programs.history[0]?.args.at(-1)).toBe('C:\\Corvantile\\highlights');
});

test.each([
  ['win32', 'folder-dialog-script', { stdout: '["D:\\\\Clips é"]\r\n' }, ['D:\\Clips é']],
  ['win32', 'folder-dialog-script', { exitCode: 1 }, 'unsupported'],
  ['linux', 'zenity', { exitCode: 1 }, []],
  ['linux', 'zenity', { error: new Error('ENOENT') }, 'unsupported'],
] as const)(
  'the folder dialog on %s, when %s does %o, gives %o',
  async (platform, program, script, expected) => {
    const system = new ScriptedSystem(platform);
    system.programs.answer(program, script);
    expect(await chooseFolder(system, 'app', 'C:\\')).toEqual(expected);
  },
);
