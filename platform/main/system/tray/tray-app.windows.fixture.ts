// An app that has a tray and nothing else, for a test to end.
import { childPrograms } from '../programs/child-programs';
import { WindowsTray } from './windows-tray';

const [script = '', icon = '', tooltip = ''] = process.argv.slice(2);
const tray = new WindowsTray(childPrograms, script, { icon, tooltip });
tray.setMenu([{ label: 'Exit' }]);
tray.on('session-end', () => process.exit());
process.stdin.resume();
