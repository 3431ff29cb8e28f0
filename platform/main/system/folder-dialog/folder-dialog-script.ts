// The process that owns the folder dialog, which holds its thread for as long as the user likes. It prints the
// chosen folders, of which there are none when the user cancelled.
import { writeSync } from 'node:fs';
import { showFolderDialog } from './folder-dialog';

const folder = showFolderDialog(process.argv[2] ?? '');
writeSync(1, `${JSON.stringify(folder === undefined ? [] : [folder])}\n`);
process.exit();
