// An app that has a tray and nothing else, for a test to kill.
import { childPrograms } from '../programs/child-programs';
import { WindowsTray } from './windows-tray';

const [script = '', icon = '', tooltip = ''] = process.argv.slice(2);
new WindowsTray(childPrograms, script, { icon, tooltip }).setMenu([{ label: 'Exit' }]);
process.stdin.resume();
