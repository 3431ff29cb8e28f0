import { expect, test } from 'vitest';
import { ScriptedSystem } from '../../../system/scripted/scripted-system';
import { chooseFolder, openExternal } from './desktop-programs';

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

test.each([
  ['win32', 'powershell.exe', { stdout: 'D:\\Clips é\r\n' }, ['D:\\Clips é']],
  ['win32', 'powershell.exe', { stdout: '' }, []],
  ['win32', 'powershell.exe', { exitCode: 1 }, 'unsupported'],
  ['linux', 'zenity', { exitCode: 1 }, []],
  ['linux', 'zenity', { error: new Error('ENOENT') }, 'unsupported'],
] as const)(
  'the folder dialog on %s, when %s does %o, gives %o',
  async (platform, program, script, expected) => {
    const system = new ScriptedSystem(platform);
    system.programs.answer(program, script);
    expect(await chooseFolder(system, 'C:\\')).toEqual(expected);
  },
);
