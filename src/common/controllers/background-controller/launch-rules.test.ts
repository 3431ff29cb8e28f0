import { expect, test } from 'vitest';
import { describeLaunch, isSecondStartIgnored } from './launch-rules';

const EXECUTABLE = 'C:\\Users\\ann\\AppData\\Local\\Programs\\corvantile-desktop\\Corvantile.exe';
const LINK = '--parameters=corvantile-ow://open?refresh=1';

test.each([
  { args: [], first: 'shown', second: 'handled' },
  { args: ['--autostart'], first: 'shown', second: 'ignored' },
  { args: ['--ow-game-launch'], first: 'in the tray', second: 'ignored' },
  { args: ['--ow-game-launch', LINK], first: 'shown', second: 'handled' },
  {
    args: ['--ow-game-launch', '--parameters=CORVANTILE-OW://open'],
    first: 'in the tray',
    second: 'ignored',
  },
  { args: ['--ow-game-launch', '--source-shortcut=desktop'], first: 'shown', second: 'handled' },
  { args: [EXECUTABLE.replaceAll('\\', '/')], first: 'shown', second: 'ignored' },
  { args: ['--watchdog', LINK], first: 'shown', second: 'ignored' },
  { args: ['--service'], first: 'shown', second: 'ignored' },
])('with $args the app starts $first and a second start is $second', ({ args, first, second }) => {
  const argv = [EXECUTABLE, ...args];
  expect(describeLaunch(argv).shouldSkipRestore ? 'in the tray' : 'shown').toBe(first);
  expect(isSecondStartIgnored(argv) ? 'ignored' : 'handled').toBe(second);
});
